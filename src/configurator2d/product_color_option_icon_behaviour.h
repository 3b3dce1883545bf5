#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/image.h"
#include "foundation/widgets/ui_button.h"
#include "refdata/products2d/full_variant.h"

namespace ostrel {

// The product in one of its colours, to press. Stands on a button.
class ProductColorOptionIconBehaviour : public engine::Component {
public:
    void Compile(const Ostrel2D::Model::FullVariant& variant);
    const Ostrel2D::Model::FullVariant& Variant() const { return m_variant; }
    void SetHighlight(bool isHighlighted) { Get<UI_Button>()->SetStyle(isHighlighted ? "tile chosen" : "tile"); }

private:
    UI_PARTS(engine::Image, image);
    UI_PARTS(engine::Object, noPicture);
    UI_PARTS(UI_Button, lastYearImage);
    Ostrel2D::Model::FullVariant m_variant;
};

}  // namespace ostrel
