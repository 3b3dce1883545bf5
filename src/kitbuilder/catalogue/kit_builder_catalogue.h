#pragma once
#include "engine/core/guard.h"
#include "engine/ui/controls/input_field.h"
#include "kitbuilder/catalogue/collapsible_filter.h"
#include "kitbuilder/catalogue/product_grid.h"

namespace ostrel {

// The left side of the kit builder: filters, the search by name, and the products that they find.
class KitBuilderCatalogue : public engine::Component {
public:
    void Compile();  // all products, with their prices for a shop
    void Clear();
    ProductGrid& Products() const { return *products; }

    void OnWake() override;

private:
    void CreateFilters();
    void OpenFilters(bool open, bool immediate);
    void CheckFiltersAndCompileProducts();
    void PopulateProductPrices();
    void OnResetFiltersButtonPressed();
    void OnResetSearchNameFilter();
    void OnNameFilterChanged();
    void OnFilterSearch();

    UI_PARTS(ProductGrid, products);
    UI_PARTS(engine::Object, filtersPanel, productsPanel, noProductsLabel);
    UI_PARTS(engine::ScrollView, filtersContainer);
    UI_PARTS(engine::Toggle, openFilters);
    UI_PARTS(engine::InputField, searchFilterInput);
    UI_PARTS(UI_ButtonBase, resetFiltersButton, resetSearchNameFilterButton);
    UI_PARTS(UI_Text, productCount);
    UI_PARTS(engine::Template, filterTemplate);
    // Seconds.
    float searchTimer = 0.5f, nameFilterCooldownTime = 0.5f, openFilterTabTime = 0.2f;
    UI_FIELDS(searchTimer, nameFilterCooldownTime, openFilterTabTime)

    std::map<FilterType, engine::Ref<KitbuilderCollapsibleFilterBehaviour>> instantiatedCollapsibleFilters;
    engine::TweenHandle m_writing, m_searching;
    engine::LatestRequest m_prices{this};
    engine::Subscription m_otherPrices;
};

}  // namespace ostrel
