#pragma once
#include <functional>

#include "configurator3d/core/bundle_use.h"
#include "engine/core/fields.h"
#include "engine/ui/controls/badge.h"
#include "engine/ui/controls/image.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"
#include "refdata/products3d/custom_metadata_manager.h"

namespace ostrel {

// The tile of a product of the 3D range: data/ui/ProductTile.xml.
class CustomProductButtonBehaviour : public engine::Component {
public:
    using PressAction = std::function<void(const CustomMetadataPtr&)>;
    void Compile(CustomMetadataPtr product, PressAction onPressed);
    void OnProductPressed();
    const CustomMetadataPtr& Product() const { return customMetadata; }

private:
    void SetFallbackImage();

    UI_PARTS(UI_ButtonBase, button);
    UI_PARTS(engine::Image, ProductImage);
    UI_PARTS(UI_Text, ProductName);
    UI_PARTS(engine::Badge, FemaleOutfitLabel);

    CustomMetadataPtr customMetadata;
    PressAction OnProductPressedCallback;
    BundleUse m_iconUse;
};

}  // namespace ostrel
