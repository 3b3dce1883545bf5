#include "foundation/widgets/zolt_dropdown_wrapper.h"

#include "engine/core/log.h"

namespace ostrel {

engine::DropDown& ZoltDropdownWrapper::DropDown() {
    if (!m_dropDown) {
        m_dropDown = Get<engine::DropDown>();
        m_dropDown->onChanged.RemoveAll();
        m_dropDown->onChanged.AddPersistent(this, [this](int) { OnValueChangedInvoke(); });
        m_dropDown->SetIndexWithoutNotify(-1);
    }
    return *m_dropDown;
}

void ZoltDropdownWrapper::AddOption(std::string label, OptionValue value) {
    const int key = static_cast<int>(DropDown().Options().size());
    DropDown().AddOption(std::move(label));
    m_optionsDict[key] = std::move(value);
}

void ZoltDropdownWrapper::ClearOptions() {
    DropDown().ClearOptions();
    DropDown().RefreshCaption();
    m_optionsDict.clear();
}

void ZoltDropdownWrapper::EditLabelOption(std::string newLabel, int index) {
    if (index >= 0 && index < static_cast<int>(DropDown().Options().size()))
        DropDown().SetOptionText(index, std::move(newLabel));
}

OptionValue ZoltDropdownWrapper::Value() {
    const auto found = m_optionsDict.find(DropDown().Index());
    return found == m_optionsDict.end() ? OptionValue() : found->second;
}

void ZoltDropdownWrapper::SelectWithoutNotify(const OptionValue& value) {
    for (const auto& [index, own] : m_optionsDict) {
        if (!(own == value)) continue;
        if (index >= static_cast<int>(DropDown().Options().size())) return engine::Log("Index out of range");
        return DropDown().SetIndexWithoutNotify(index);
    }
    engine::Log("Object not found in dropdown");
}

void ZoltDropdownWrapper::SetValueWithoutNotify(int index) {
    DropDown().SetIndexWithoutNotify(index);
}

void ZoltDropdownWrapper::OnValueChangedInvoke() {
    const int index = DropDown().Index();
    const auto found = m_optionsDict.find(index);
    if (found == m_optionsDict.end())
        return engine::LogError("Key \"" + std::to_string(index) + "\" not found in dropdown dictionary");
    const OptionValue value = found->second;  // the callback may fill the list anew
    if (const auto callback = OnValueChangedCallback) callback(value);
}

void ZoltDropdownWrapper::SetInteractable(bool interactable) {
    DropDown().SetInteractable(interactable);
}
void ZoltDropdownWrapper::SetLabel(std::string caption) {
    DropDown().SetShownCaption(std::move(caption));
}

}  // namespace ostrel
