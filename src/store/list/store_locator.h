#pragma once
#include "store/list/area_selector.h"

namespace ostrel {

// Continent, country, region, shop: a choice in one list fills the next.
class StoreLocator : public engine::Component {
public:
    using Shop = OstrelStoreListUtilities::Shop;

    engine::Event<> onStoreSelection;

    void Show(OstrelStoreListUtilities::AreaList tree);
    void Clear();
    const Shop* SelectedStore() const { return m_selected < 0 ? nullptr : &m_shops[static_cast<size_t>(m_selected)]; }

    void OnWake() override;

private:
    void CompileCountries();
    void CompileRegions();
    void CompileStores();
    void OnStoreSelection(int index);

    UI_PARTS(AreaSelector, continents, countries, regions, stores);
    UI_PARTS(engine::Object, storesHint);

    OstrelStoreListUtilities::AreaList m_tree;
    std::vector<Shop> m_shops;
    int m_selected = -1;
};

}  // namespace ostrel
