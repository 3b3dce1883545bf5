#pragma once
#include "engine/core/fields.h"
#include "foundation/product_enums.h"
#include "foundation/widgets/zolt_dropdown_wrapper.h"

namespace ostrel {

// Looks at the product from any of the configurator's cameras.
class CustomCameraSelector : public engine::Component {
public:
    void UpdateCameraNamesDropdown(CustomProductType type);  // keeps those of that type
    void OnWake() override;

private:
    UI_PARTS(ZoltDropdownWrapper, camerasDropdown);
};

}  // namespace ostrel
