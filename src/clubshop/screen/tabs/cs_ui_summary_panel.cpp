#include "clubshop/screen/tabs/cs_ui_summary_panel.h"

#include "central/manager/kit_rules.h"
#include "clubshop/rules/kit_prices.h"
#include "clubshop/screen/club_shop_manager.h"
#include "foundation/dialogs/dialogs.h"
#include "prices/price_manager.h"

namespace ostrel {

namespace {

std::string BundlePriceText(const SavedataKit& kit, const SavedataSubKit& subkit) {
    PriceManager& prices = *PriceManager::Self();
    if (!SellsAtFinalPrices(kit)) return {};
    if (subkit.GetFinalPublishPrice() != 0) return prices.GetPriceString(subkit.GetFinalPublishPrice());
    if (subkit.GetFinalPublishPriceJR() == 0) return {};
    return " | " + prices.GetPriceString(subkit.GetFinalPublishPriceJR()) + " JR";
}

}  // namespace

void CSSummaryProduct::Compile(const KitEntry& entry) {
    m_entry = entry;
    nameText->SetText(engine::ToUpper(GetProductName(*entry.uniform)));
    pictures->Show(*entry.uniform);
    price->ShowProduct(*entry.uniform, *lastYearImage);
}

void CSSummaryProduct::CompilePrice(const SavedataKit& kit) {
    const KitPriceList& list = ClubShopManager::Self()->Prices().Prices();
    price->ShowPrice(m_entry.IsRef() ? GetFinalOrTotalPriceForUniformRef(kit, *m_entry.reference, list)
                                     : GetFinalOrTotalPriceForUniform(kit, *m_entry.uniform, list));
}

void CSSummaryProductsContainer::Compile(const SavedataKit& kit, const SavedataSubKit& subkit) {
    const std::string name = NameOfSubkit(subkit.subkitName);
    subkitNameText->SetText(name);
    categoryText->SetText(GetSubkitCategoryText(subkit.GetCSSubkitCategory()));
    categoryText->GetObject().SetActive(!subkit.subkitName.empty() && name != categoryText->Text());
    productsCountText->SetText(GetProductCountText(subkit.GetTotalUniformCount()));
    kitPriceText->SetText(BundlePriceText(kit, subkit));
    priceInfoButton->GetObject().SetActive(!kitPriceText->Text().empty());
    priceInfoButton->onClick.Add(this, [] { Tell("DOZU_PRICE_INFO_TITLE", "DOZU_PRICE_INFO_MESSAGE"); });
}

void CSUISummaryPanel::Compile() {
    Clear();
    const auto kit = ClubShopManager::Self()->GetSelectedKit();
    for (const auto& subkit : kit->GetAllSubkits()) {
        std::vector<KitEntry> entries = GetEntries(*kit, subkit);
        if (entries.empty()) continue;
        auto* block =
            engine::Instantiate(*subkitBlock, subkitContainersHolder->Content())->Get<CSSummaryProductsContainer>();
        block->Compile(*kit, *subkit);
        std::ranges::stable_sort(entries, {}, &KitEntry::Position);
        for (const KitEntry& entry : entries) {
            m_tiles.push_back(engine::Instantiate(*productTile, block->Tiles())->Get<CSSummaryProduct>());
            m_tiles.back()->Compile(entry);
        }
    }
    emptyKitInfo->SetActive(m_tiles.empty());
    RefreshPrices();
}

void CSUISummaryPanel::RefreshPrices() {
    const auto kit = ClubShopManager::Self()->GetSelectedKit();
    for (const auto& tile : m_tiles) tile->CompilePrice(*kit);
}

void CSUISummaryPanel::Clear() {
    m_tiles.clear();
    subkitContainersHolder->Content().DestroyChildren();
    subkitContainersHolder->SetOffset({0, 0});
}

}  // namespace ostrel
