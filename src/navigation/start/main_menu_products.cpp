// The sports, the products of a sport, and what scrolls them.
#include "configurator3d/core/design_openings.h"
#include "configurator3d/ui/custom_product_button_behaviour.h"
#include "engine/core/text/text.h"
#include "engine/ui/layout.h"
#include "foundation/text_catalog.h"
#include "navigation/start/main_menu_parts.h"
#include "navigation/start/sport_button_behaviour.h"
#include "refdata/products3d/custom_metadata_manager.h"

namespace ostrel {

namespace {

void CentreWhatFits(engine::ScrollView& row) {
    constexpr float kLeastMargin = 96;
    auto& layout = *row.Content().Get<engine::Layout>();
    const glm::vec4 padding = layout.Padding();
    const float tiles = row.Content().GetRect().Size().x - padding.x - padding.z;
    const float margin = std::max(kLeastMargin, std::floor((row.GetRect().Size().x - tiles) / 2));
    if (margin == padding.x) return;
    layout.SetPadding({margin, padding.y, margin, padding.w});
    engine::RebuildLayoutNow(row.GetObject());
}

}  // namespace

void MainMenuBehaviour::CompileSports() {
    engine::Object& container = m_parts->SportsContainer();
    container.DestroyChildren();
    auto* products = CustomMetadataManager::Self();
    if (!products) return;
    for (const OstrelSport sport : products->GetAllSportsInCustomCatalogWithCustomOrder())
        engine::Instantiate(*m_parts->sportTile, container)->Get<SportButtonBehaviour>()->Compile(sport);
    m_parts->sportsScroll->SetOffset({0, 0});
    engine::RebuildLayoutNow(m_parts->sportsScroll->GetObject());
}

void MainMenuBehaviour::CompileSportProducts(OstrelSport sport, Action onComplete) {
    currentOpenedSport = sport;
    m_products.Drop();
    m_parts->SportName->SetText(engine::ToUpper(TextOf(engine::MemberName(sport))));
    engine::Object& container = m_parts->ProductsContainer();
    container.DestroyChildren();
    for (const CustomProductType type : kCustomProducts) {
        auto list = CustomMetadataManager::Self()->GetAllCustomMetadata(sport, type, OstrelGender::ANY);
        if (list.empty()) continue;
        std::stable_sort(list.begin(), list.end(), [](const CustomMetadataPtr& a, const CustomMetadataPtr& b) {
            return std::pair(a->productGender, a->productDisplayOrder) <
                   std::pair(b->productGender, b->productDisplayOrder);
        });
        engine::Object& section = *engine::Instantiate(*m_parts->productSection, container);
        section.FindDeep("title")->Get<UI_Text>()->SetText(
            engine::ToUpper(TextOf("MAINMENU_PRODUCTS_SECTION_" + engine::MemberName(type))));
        engine::Object& grid = *section.FindDeep("grid");
        for (const CustomMetadataPtr& product : list) {
            auto* tile = engine::Instantiate(*m_parts->productTile, grid)->Get<CustomProductButtonBehaviour>();
            tile->Compile(product, OpenNewDesign);
        }
    }
    m_parts->productsScroll->SetOffset({0, 0});
    engine::RebuildLayoutNow(m_parts->productsScroll->GetObject());
    if (onComplete) onComplete();
    m_parts->arrowFadeGroup->SetAll(0, false, false);
}

void MainMenuBehaviour::FadeArrows(bool show) {
    engine::Group& arrows = *m_parts->arrowFadeGroup;
    arrows.SetInteractive(show);
    arrows.SetTakesHits(show);
    arrows.FadeTo(show, TransitionTimeOUT);
}

void MainMenuBehaviour::ShowArrow() {
    if (CurrentPanel != MenuPanels::SPORT3D) return;  // the only one that scrolls sideways
    const engine::ScrollView& view = *m_parts->sportsScroll;
    const bool scrolls = view.Room().x > 1;
    const float position = view.HorizontalPosition();
    const auto fade = [](engine::Group& arrow, bool show) {
        arrow.SetTakesHits(show);
        arrow.SetInteractive(show);
        arrow.FadeTo(show, 0.2f);
    };
    fade(*m_parts->leftArrow, scrolls && position > 0.2f);
    fade(*m_parts->rightArrow, scrolls && position < 0.9f);
}

void MainMenuBehaviour::ScrollViewMovement(int direction) {
    m_scrollDirection = direction;
}

void MainMenuBehaviour::ScrollByTiles(int count) {
    constexpr float kTile = 424, kSeconds = 0.3f;
    engine::ScrollView& view = *m_parts->sportsScroll;
    const float target = std::clamp(view.Offset().x + kTile * static_cast<float>(count), 0.0f, view.Room().x);
    view.ScrollToOffset({target, 0}, kSeconds, engine::Ease::CubicOut);
}

void MainMenuBehaviour::OnFrame() {
    PlaceTools();
    if (CurrentPanel == MenuPanels::SPORT3D) CentreWhatFits(*m_parts->sportsScroll);
    if (m_scrollDirection == 0 || CurrentPanel != MenuPanels::SPORT3D) return;
    engine::ScrollView& view = *m_parts->sportsScroll;
    view.SetHorizontalPosition(view.HorizontalPosition() + static_cast<float>(m_scrollDirection) * 0.01f);
}

}  // namespace ostrel
