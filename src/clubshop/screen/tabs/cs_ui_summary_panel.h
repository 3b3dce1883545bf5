#pragma once
#include "clubshop/rules/kit_entries.h"
#include "clubshop/screen/product_pictures.h"
#include "clubshop/screen/tabs/product_price.h"
#include "engine/ui/controls/scroll_view.h"
#include "review/frame/cs_ui_panel_base.h"

namespace ostrel {

class CSSummaryProduct : public engine::Component {
public:
    void Compile(const KitEntry& entry);
    void CompilePrice(const SavedataKit& kit);

private:
    UI_PARTS(ProductPictures, pictures);
    UI_PARTS(ProductPrice, price);
    UI_PARTS(UI_Text, nameText);
    UI_PARTS(UI_ButtonBase, lastYearImage);
    KitEntry m_entry;
};

// The heading of a subkit, and the place for its tiles.
class CSSummaryProductsContainer : public engine::Component {
public:
    void Compile(const SavedataKit& kit, const SavedataSubKit& subkit);
    engine::Object& Tiles() const { return *productsContainer; }

private:
    UI_PARTS(UI_Text, subkitNameText, productsCountText, kitPriceText);
    UI_PARTS(engine::Badge, categoryText);
    UI_PARTS(UI_ButtonBase, priceInfoButton);
    UI_PARTS(engine::Object, productsContainer);
};

// The tab with all products of the kit, subkit by subkit.
class CSUISummaryPanel : public CSUIPanelBase {
public:
    CSUISummaryPanel() : CSUIPanelBase(ReviewPanels::SUMMARY) {}
    void Compile() override;
    void RefreshPrices();
    void Clear();

private:
    UI_PARTS(engine::ScrollView, subkitContainersHolder);
    UI_PARTS(engine::Object, emptyKitInfo);
    UI_PARTS(engine::Template, subkitBlock, productTile);
    std::vector<engine::Ref<CSSummaryProduct>> m_tiles;
};

}  // namespace ostrel
