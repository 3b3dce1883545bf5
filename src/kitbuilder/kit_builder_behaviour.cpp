#include "kitbuilder/kit_builder_behaviour.h"

#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/store_edit.h"
#include "engine/core/log.h"
#include "engine/platform/application.h"
#include "foundation/log_manager.h"
#include "kitbuilder/screenshot_runs.h"
#include "kitbuilder/services.h"
#include "kitbuilder/tiles/catalogue_picture.h"
#include "kitbuilder/tiles/thumb_manager.h"

namespace ostrel {
namespace {

constexpr std::array<float, 4> kProductsCellSizeDimensions{100, 150, 200, 300};
constexpr const char* kUIElementsDimensionPlayerPref = "KitBuilderUIElementsDimensionLevel";

}  // namespace

void KitBuilderBehaviour::OnWake() {
    backButton->onClick.Add(this, [this] { QuitKitBuilder({}); });
    uiElementsDimensionPlusButton->onClick.Add(this,
                                               [this] { OnUIElementsDimensionChanged(uielementsdimensionlevel + 1); });
    uiElementsDimensionMinusButton->onClick.Add(this,
                                                [this] { OnUIElementsDimensionChanged(uielementsdimensionlevel - 1); });
    customizeButton->onClick.Add(this, &KitBuilderBehaviour::OnCustomizeButtonPressed);
    generateOrderButton->onClick.Add(this, &KitBuilderBehaviour::OnGenerateOrderButtonPressed);
    generateZipButton->onClick.Add(this, &KitBuilderBehaviour::OnGenerateZIPButtonPressed);
    sendToStoreButton->onClick.Add(this, &KitBuilderBehaviour::OnSendToStoreButtonPressed);
    removeFromKitButton->onClick.Add(this, &KitBuilderBehaviour::OnRemoveFromKitButtonPressed);
    addSubKitButton->onClick.Add(this, &KitBuilderBehaviour::OnAddSubKitButtonPressed);
    duplicateButton->onClick.Add(this, &KitBuilderBehaviour::OnDuplicateButtonPressed);
    openSidePanelButton->onClick.Add(this, [] { IKitBuilderHost::Find()->OpenSideMenuToSaveKit(); });
    addCustomProductToKitButton->onClick.Add(this, [] { IKitBuilderHost::Find()->OpenSideMenuToChooseCustom(); });
    catalogue->Products().onProductClicked.Add(this, &KitBuilderBehaviour::OnProductFromProductListPressed);
    catalogue->Products().onProductLifted.Add(this, &KitBuilderBehaviour::CreateNewProductForDragging);
    autoscrollUp->scrollRect = autoscrollDown->scrollRect = kitScrollRect;

    const engine::Preferences& preferences = engine::Application::Current().GetPreferences();
    if (preferences.Has(kUIElementsDimensionPlayerPref))
        OnUIElementsDimensionChanged(preferences.GetInt(kUIElementsDimensionPlayerPref));
}

bool KitBuilderBehaviour::OnCancel() {
    if (!IsOpen()) return false;
    IsDragging() ? CancelDrag() : QuitKitBuilder({});
    return true;
}

void KitBuilderBehaviour::StoreKit() {
    if (!m_kit->isTempKit) StoreEdit(m_kit);
}

void KitBuilderBehaviour::Log(std::string_view text) const {
    if (LogManager::Self().LogKitBuilderBehaviour) engine::Log("<color=orange> " + std::string(text) + " </color>");
}

// --- tiles and buttons

std::vector<KitBuilderSubkitBehaviour*> KitBuilderBehaviour::SubkitTiles() const {
    std::vector<SubkitTile*> tiles;
    const engine::Object& container = kitScrollRect->Content();
    for (int i = 0; i < container.ChildCount(); ++i) tiles.push_back(container.Child(i)->Get<SubkitTile>());
    return tiles;
}

std::vector<KitbuilderKitProductBehaviour*> KitBuilderBehaviour::ProductTiles() const {
    std::vector<ProductTile*> tiles;
    for (const SubkitTile* subkit : SubkitTiles()) std::ranges::copy(subkit->KitProducts(), std::back_inserter(tiles));
    return tiles;
}

void KitBuilderBehaviour::OnProductOrSubkitSelected(Tile* tile) {
    currentSelectedItem = tile;
    ResetMyKitElementsStatus();
}

void KitBuilderBehaviour::ResetMyKitElementsStatus() {
    const auto reset = [this](Tile* tile) {
        tile->SetStatus(currentSelectedItem == tile ? Tile::Status::SELECTED : Tile::Status::NORMAL);
    };
    for (SubkitTile* subkit : SubkitTiles()) {
        reset(subkit);
        subkit->ShowDropPlace(false);
    }
    std::ranges::for_each(ProductTiles(), reset);
    UpdateKitButtons();
}

void KitBuilderBehaviour::UpdateKitButtons() {
    const bool isAtRest = m_kit && !IsDragging();
    for (const auto& button : {generateOrderButton, generateZipButton, addCustomProductToKitButton, addSubKitButton})
        button->Interactable(isAtRest);
    customizeButton->Interactable(isAtRest && SelectedProduct());
    duplicateButton->Interactable(isAtRest && SelectedProduct());
    removeFromKitButton->Interactable(isAtRest && currentSelectedItem);
    openSidePanelButton->Interactable(isAtRest && m_kit->isTempKit);
    sendToStoreButton->Interactable(isAtRest && !m_kit->isTempKit);
    sendToStoreButton->GetObject().SetActive(OstrelUserManager::Self()->IsGuest());
}

void KitBuilderBehaviour::OnUIElementsDimensionChanged(int level) {
    constexpr int kLargest = kProductsCellSizeDimensions.size() - 1;
    uielementsdimensionlevel = level = std::clamp(level, 0, kLargest);
    const float width = kProductsCellSizeDimensions[size_t(level)];
    catalogue->Products().SetTileSize({width, width + 30});
    m_kitTileSize = {width, width + 30};
    auto& column = *kitScrollRect->Content().Get<engine::VerticalLayout>();
    column.SetPadding(KitBuilderSubkitBehaviour::WithSides(column.Padding(), width, 28, 10));
    for (SubkitTile* subkit : SubkitTiles()) subkit->SetKitProductsDimension(m_kitTileSize);
    engine::Application::Current().GetPreferences().SetInt(kUIElementsDimensionPlayerPref, level);
    uiElementsDimensionMinusButton->Get<engine::Group>()->SetOpacity(level == 0 ? 0.5f : 1);
    uiElementsDimensionPlusButton->Get<engine::Group>()->SetOpacity(level == kLargest ? 0.5f : 1);
}

// --- pictures

void KitBuilderBehaviour::GenerateUniformsScreenshots(Kit kit, Uniforms uniforms, bool smallSpinner,
                                                      bool resetAfterwards, Action onComplete) {
    const auto finish = [this, resetAfterwards, onComplete] {
        if (onComplete) onComplete();
        if (resetAfterwards && !m_kit) ResetKitBuilder();
    };
    ScreenshotRuns::Self()->Add({std::move(kit), std::move(uniforms), smallSpinner, engine::Guard(this, finish)});
}

void KitBuilderBehaviour::AddThumb(const std::string& uniformID, engine::Shared<engine::Texture> thumb) {
    if (m_kit && m_kit->ContainsUniformByID(uniformID))
        KitBuilderProductCustomThumbManager::Self()->AddThumb(uniformID, std::move(thumb));
}

void KitBuilderBehaviour::AddUniformToUpdate(const std::string& uniformID) {
    KitBuilderProductCustomThumbManager::Self()->AddUniformToUpdate(uniformID);
}

void KitBuilderBehaviour::UpdateEditedThumbs() {
    KitBuilderProductCustomThumbManager::Self()->UpdateEditedThumbs();
}

void KitBuilderBehaviour::UpdateAllThumbs() {
    KitBuilderProductCustomThumbManager::Self()->UpdateAllThumbs();
}

void KitBuilderBehaviour::SetLastYearInfoByVariantSKU(const Variant& variant, engine::Button& button) {
    ShowLastYearMarker(variant, button);
}

}  // namespace ostrel
