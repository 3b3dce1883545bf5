#include "devtools/authoring/custom_camera_selector.h"

#include "configurator3d/core/configurator_camera_manager.h"

namespace ostrel {

void CustomCameraSelector::OnWake() {
    for (const auto position : engine::AllMembers<CameraPositionEnum>())
        camerasDropdown->AddOption(engine::MemberName(position), position);
    camerasDropdown->OnValueChangedCallback = [](const OptionValue& value) {
        if (auto* cameras = ConfiguratorCameraManager::Self())
            cameras->EnableCameraPosition(value.Or(CameraPositionEnum{}));
    };
    camerasDropdown->SetValueWithoutNotify(0);
    camerasDropdown->OnValueChangedInvoke();
}

void CustomCameraSelector::UpdateCameraNamesDropdown(CustomProductType type) {
    const auto names = ConfiguratorCameraManager::Self()->GetAllCameraNameByProductType(type);
    camerasDropdown->ClearOptions();
    for (const auto position : engine::AllMembers<CameraPositionEnum>())
        if (const std::string name = engine::MemberName(position); std::ranges::count(names, name) > 0)
            camerasDropdown->AddOption(name, position);
    if (!camerasDropdown->Options().empty()) camerasDropdown->SetValueWithoutNotify(0);
}

}  // namespace ostrel
