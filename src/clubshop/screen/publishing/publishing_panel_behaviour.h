#pragma once
#include "central/manager/open_work.h"
#include "clubshop/rules/publishing/registered_clubs.h"
#include "clubshop/screen/publishing/final_price_rows.h"
#include "engine/core/guard.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/pointer.h"
#include "foundation/screens/screen.h"

namespace ostrel {

class CSRegisteredClubButton : public engine::Component {
public:
    void Compile(const InfoClubZaruvev& club, std::function<void()> onClick);
    void RefreshSelectedUI(const std::string& selectedID, bool isFixed, UI_ButtonBase& goOn);

private:
    UI_PARTS(UI_Text, clubName);
    UI_PARTS(engine::Object, notVisibleIcon);
    std::string m_clubID;
};

// Publishing in two steps: the club, then the final prices. What is chosen and typed is stored with the publication.
class PublishingPanelBehaviour : public Screen<PublishingPanelBehaviour>, public engine::TakesCancel, public IOpenWork {
public:
    void Show(std::shared_ptr<SavedataKit> kit, std::shared_ptr<SavedataKit> revisionParent);
    void Dismiss();
    // While the online shop takes the kit. The loading panel is not enough: any dialog takes its place.
    void SetWaiting(bool isWaiting);

    void StoreAndClose() override { Dismiss(); }
    bool WouldLoseWork() override { return IsOpen() && (m_isWaiting || m_prices->HasTypedPrices()); }

    void OnWake() override;
    void OnClose() override { m_suggestions.Drop(); }
    std::string UnsavedWork() const override;
    bool OnCancel() override { return OnLowerBackPressed(), true; }

private:
    enum class PublishingPanel { ClubList, Summary };
    void PanelNavigation(PublishingPanel panel);
    void OnContinuePressed();
    void OnLowerBackPressed();

    void CompileRegisteredStoreList(const RegisteredClubs& clubs);
    void OnClubSelected(const InfoClubZaruvev& club);
    void RefreshRegisteredClubsPanel();

    void CompileProducts(const std::shared_ptr<SavedataKit>& revisionParent);
    engine::Object& AddSection(const char* titleKey);
    void AskForSuggestedPrices();
    void RefreshRows();
    void Publish();

    UI_PARTS(engine::Group, steps);
    UI_PARTS(UI_Text, wizardTitle, wizardSubtitle);
    UI_PARTS(engine::Object, clubPanel, loadingText, noClubsText, revisionAlertText, inactiveClubDisclaimer,
             clubsFailure, pricesFailure);
    UI_PARTS(engine::ScrollView, clubList, summaryPanel);
    UI_PARTS(engine::Template, clubButton, priceSection, bundleRow, productRow);
    UI_PARTS(UI_ButtonBase, continuePublishing, lowerBackButton, closePublishing);

    std::shared_ptr<SavedataKit> m_kit;
    std::optional<InfoClubZaruvev> m_club;  // as the list of this opening has it
    bool m_isClubFixed = false;
    bool m_isWaiting = false;
    std::optional<FinalPrices> m_prices;
    std::vector<engine::Ref<CSRegisteredClubButton>> m_clubButtons;
    std::vector<engine::Ref<CSFinalSummaryRow>> m_rows;
    PublishingPanel m_panel = PublishingPanel::ClubList;
    engine::LatestRequest m_suggestions{this};
};

}  // namespace ostrel
