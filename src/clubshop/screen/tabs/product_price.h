#pragma once
#include "engine/core/fields.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

struct SavedataUniform;

// The price of a product of the open kit; in its place, while it cannot be ordered yet, a button that tells from when.
class ProductPrice : public engine::Component {
public:
    void ShowProduct(const SavedataUniform& uniform, engine::Button& lastYearMark);
    void ShowPrice(std::optional<float> price);

private:
    UI_PARTS(UI_Text, priceText);
    UI_PARTS(UI_ButtonBase, tWDateModalButton);
};

}  // namespace ostrel
