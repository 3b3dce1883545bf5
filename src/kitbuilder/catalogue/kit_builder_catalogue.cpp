#include "kitbuilder/catalogue/kit_builder_catalogue.h"

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/text/text.h"
#include "engine/ui/interface.h"
#include "engine/ui/motion.h"
#include "foundation/analytics/ostrel_analytics.h"
#include "foundation/text_catalog.h"
#include "prices/price_manager.h"
#include "refdata/products2d/sqlite_database_manager.h"

namespace ostrel {

void KitBuilderCatalogue::OnWake() {
    openFilters->onChanged.Add(this, [this](bool isOn) { OpenFilters(isOn, false); });
    resetFiltersButton->onClick.Add(this, &KitBuilderCatalogue::OnResetFiltersButtonPressed);
    resetSearchNameFilterButton->onClick.Add(this, &KitBuilderCatalogue::OnResetSearchNameFilter);
    searchFilterInput->onChanged.Add(this, [this](const std::string&) { OnNameFilterChanged(); });
}

void KitBuilderCatalogue::Compile() {
    CreateFilters();
    OpenFilters(!engine::Interface::Of(GetWorld()).IsNarrow(), true);
    CheckFiltersAndCompileProducts();
    if (OstrelUserManager::Self()->GetOwnUserType() != OstrelUserData::UserType::Store) return;
    PriceManager::Self()->SetCurrentCurrency();
    PopulateProductPrices();
    m_otherPrices = PriceManager::Self()->onProductPricesCleared.Subscribe([this] { PopulateProductPrices(); });
}

void KitBuilderCatalogue::Clear() {
    m_writing.Stop();
    m_searching.Stop();
    m_prices.Drop();
    m_otherPrices.End();
    searchFilterInput->SetTextWithoutNotify({});
    filtersContainer->Content().DestroyChildren();
    filtersContainer->SetOffset({0, 0});
    instantiatedCollapsibleFilters.clear();
    products->Show({});
}

// Listing every SKU takes a while: the screen comes first.
void KitBuilderCatalogue::PopulateProductPrices() {
    const auto ask = [this] {
        PriceManager::Self()->PopulateProductPrices(SQLiteDatabaseManager::Self()->controller->getAllSKUs(),
                                                    engine::Guard(this, [this] { products->RefreshProductPrices(); }));
    };
    engine::Play(engine::Tween::Delay(0.05f, engine::Guard(m_prices.Begin(), ask)));
}

// --- filters

void KitBuilderCatalogue::CreateFilters() {
    using enum FilterType;
    DatabaseController& catalogue = *SQLiteDatabaseManager::Self()->controller;
    for (const FilterType type : {SPORT, GENDER, CATEGORY, COLOR, TOTALLOOK}) {
        auto* group = engine::Instantiate(*filterTemplate, filtersContainer->Content())
                          ->Get<KitbuilderCollapsibleFilterBehaviour>();
        group->CompileCollapsibleFilter(type, GetFilterOptions(type, GetFiltersFromDB(catalogue, type)),
                                        [this] { CheckFiltersAndCompileProducts(); });
        instantiatedCollapsibleFilters[type] = group;
    }
}

// The products slide over the filters.
void KitBuilderCatalogue::OpenFilters(bool open, bool immediate) {
    openFilters->SetOnWithoutNotify(open);
    filtersPanel->SetActive(true);
    engine::Rect& rect = productsPanel->GetRect();
    engine::Rect& grid = products->GetRect();
    constexpr float kMenuTab = 32;  // the side menu's button stands on that edge
    const glm::vec4 margins = rect.Margins();
    const float target = open ? filtersPanel->GetRect().Size().x : 0;
    const float before = grid.Margins().x, room = open ? 0 : kMenuTab;
    const auto slide = [&rect, &grid, margins, target, before, room](float amount) {
        rect.SetMargins(margins.x + (target - margins.x) * amount, margins.y, margins.z, margins.w);
        grid.SetMargins(before + (room - before) * amount, 0, 0, 0);
    };
    engine::Play(engine::Tween(immediate ? 0 : openFilterTabTime, slide).Of(this).On(&rect).OnDone([this, open] {
        filtersPanel->SetActive(open);
    }));
}

void KitBuilderCatalogue::CheckFiltersAndCompileProducts() {
    using enum FilterType;
    const auto chosen = [this](FilterType type) {
        return instantiatedCollapsibleFilters.at(type)->GetActiveFiltersForQuery();
    };
    const DatabaseController::Filter filter{.genres = chosen(GENDER),
                                            .categories = chosen(CATEGORY),
                                            .colors = chosen(COLOR),
                                            .name = engine::Trim(searchFilterInput->Text()),
                                            .totalLooks = chosen(TOTALLOOK),
                                            .sports = chosen(SPORT)};
    auto variants = SQLiteDatabaseManager::Self()->controller->getFilteredVariants(filter);
    if (filter.colors.size() == 1) RankByColor(variants, filter.colors.front());

    noProductsLabel->SetActive(variants.empty());
    productCount->SetText(TextOf("KITBUILDER_PRODUCT_COUNT", variants.size()));
    resetSearchNameFilterButton->GetObject().SetActive(!searchFilterInput->Text().empty());
    resetFiltersButton->GetObject().SetActive(
        std::ranges::any_of(instantiatedCollapsibleFilters,
                            [](const auto& group) { return group.second->GetActiveFiltersRawCount() > 0; }));
    products->Show(std::move(variants));
}

void KitBuilderCatalogue::OnResetFiltersButtonPressed() {
    for (const auto& [type, group] : instantiatedCollapsibleFilters) group->ResetFiltersWithoutNotify();
    CheckFiltersAndCompileProducts();
}

// --- the search by name waits for a pause in the typing

void KitBuilderCatalogue::OnNameFilterChanged() {
    m_writing.Stop();
    const auto paused = [this] { m_searching.IsRunning() ? OnNameFilterChanged() : OnFilterSearch(); };
    m_writing = engine::Play(engine::Tween::Delay(searchTimer, paused).Of(this));
}

void KitBuilderCatalogue::OnFilterSearch() {
    const auto search = [this] {
        OstrelAnalytics::SendAnalyticEvent(OstrelAnalytics::OstrelAnalyticCategory::CatalogueProducts,
                                           OstrelAnalytics::OstrelAnalyticAction::Filter_Search,
                                           searchFilterInput->Text());
        CheckFiltersAndCompileProducts();
    };
    m_searching = engine::Play(engine::Tween::Delay(nameFilterCooldownTime, search).SetRealTime().Of(this));
}

void KitBuilderCatalogue::OnResetSearchNameFilter() {
    searchFilterInput->SetTextWithoutNotify({});
    CheckFiltersAndCompileProducts();
    searchFilterInput->StartEditing();
}

}  // namespace ostrel
