#pragma once
#include "customflow/screen/details/cf_product_info_ui.h"

namespace ostrel {

// One custom of the bundle: its category, and a row for each of its products.
class CFFullCustomInfoUI : public engine::Component {
public:
    void Compile(std::shared_ptr<SavedataCustom> shown);
    const std::vector<engine::Ref<CFProductInfoUI>>& ProductInfoUIs() const { return productInfoUIs; }
    // While the column is narrowed, only listed rows show, without the strip above them.
    void RefreshFromSelection(bool isNarrowed, const std::function<bool(const CFProductInfoUI&)>& isListed);

private:
    static bool IsInReview();
    void OnOutdatedCheck(bool isOutdated);
    engine::Routine TakeOverVersions();

    UI_PARTS(engine::Label, UI_CategoryText, UI_ProductNamesText);
    UI_PARTS(engine::Button, UI_EditCustomButton);
    UI_PARTS(engine::Object, UI_InfoContainer, UI_CategoryErrorIcon, UI_EditCustomOutdatedIcon);
    UI_PARTS(engine::Template, productRow);

    std::shared_ptr<SavedataCustom> custom;
    std::vector<engine::Ref<CFProductInfoUI>> productInfoUIs;
};

}  // namespace ostrel
