#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "central/manager/services.h"
#include "configurator3d/ui/services.h"
#include "engine/core/fields.h"
#include "engine/core/guard.h"
#include "engine/core/tween.h"
#include "engine/ui/pointer.h"
#include "foundation/singleton.h"

namespace ostrel {

class SavedataBase;
class SavedataCustom;
class SavedataCustomBundle;
class SavedataKit;
class SavedataTeam;
class SideMenuTemplateButtonBehaviour;
struct PreviewSaveData;

// The panel that slides in over the side: all saves by team. It has three levels, called tabs: the teams; a team with
// its custom bundles and kits; a bundle with its designs. Whatever is made, changed or sent starts from here.
//
// The records belong to the central manager; the menu only points at them, and stores what is changed in its forms.
class SideMenuManager : public Singleton<SideMenuManager>,
                        public ISideMenu,
                        public ISavesMenu,
                        public engine::TakesCancel {
public:
    NAMED_MEMBER_ENUM(Tab, TEAMS = 0, TEAMCONTENT = 1, CUSTOMBUNDLE_CONTENT = 2, NONE = 99)
    NAMED_MEMBER_ENUM(OrderBy, Date = 0, Name = 1)

    using Action = std::function<void()>;
    using Save = std::shared_ptr<ICloudSave>;
    using Team = std::shared_ptr<SavedataTeam>;
    using Kit = std::shared_ptr<SavedataKit>;
    using CustomBundle = std::shared_ptr<SavedataCustomBundle>;
    using Custom = std::shared_ptr<SavedataCustom>;
    using Entry = std::variant<std::monostate, Kit, CustomBundle, Custom>;
    using EntryButton = engine::Ref<SideMenuTemplateButtonBehaviour>;
    using Category = std::pair<std::string, int>;  // text and number

    SideMenuManager();
    ~SideMenuManager() override;

    // --- showing
    Tab GetCurrentTab() const { return CurrentTab; }
    void ShowTab(Tab tab, Action onComplete = {});  // a bundle's content opens with CompileCustomBundleContentPanel
    void ToggleSideMenu() override;
    void ToggleSideMenuFromSideButton();  // and synchronises
    void ShowHide(bool show, bool immediate = false, Action onComplete = {});
    bool IsShowing() const { return m_isShowing; }
    void SideMenuToggleButtonShowHide(bool show, bool immediate = false);
    void OnBackSetupButtonPressed();
    void OnBackBundleButtonPressed();
    void SetLoading(bool loading);  // while set, the menu takes no input
    // Lets the content of the form be changed while nobody sees it, then shows the form, or leaves it hidden.
    void AnimateSelectionPanel(bool show, const Action& whenNotVisible, Action onComplete = {});
    void EnableSelectionPanel(engine::Object* panel);

    // --- what is chosen
    const Team& GetCurrentSelectedTeam() const { return CurrentSelectedTeam; }
    const Entry& GetCurrentSelectedSaveData() const { return CurrentSelectedSaveData; }
    const CustomBundle& GetCurrentSelectedBundle() const { return currentSelectedBundle; }
    template <class Record>
    std::shared_ptr<Record> Selected() const {  // Selected<SavedataKit>(): nothing when it is something else
        const auto* record = std::get_if<std::shared_ptr<Record>>(&CurrentSelectedSaveData);
        return record ? *record : nullptr;
    }

    // --- lists
    void CompileTeamSelectionPanel(bool isRefreshFromCloudSync = false);
    void CompileSelectedTeamContentPanel(bool isRefreshFromCloudSync = false);
    void CompileCustomBundleContentPanel(CustomBundle bundle, bool isRefreshFromCloudSync = false,
                                         bool applyAutomaticUpdate = false);
    void UpdateSelectedTeamContentPanel();
    void UpdateCustomBundleSelectionPanel();
    void UpdateSelectedButton();
    void UpdateSaveDataButtonsTemplate();
    bool VisibleInSideMenu(const SavedataTeam& team) const;
    static bool VisibleInSideMenu(const SavedataKit& kit);
    static bool VisibleInSideMenu(const SavedataCustomBundle& bundle);
    void SelectTeam(Team team);
    // With nothing, the selection is cleared.
    void SelectKit(Kit kit, EntryButton button = {}, Action onComplete = {});
    void SelectCustomBundle(CustomBundle bundle, EntryButton button = {}, Action onComplete = {});
    void SelectCustom(Custom custom, EntryButton button = {}, Action onComplete = {});
    void ToggleOrderByDate(bool toggle);
    void ToggleOrderByName(bool toggle) { ToggleOrderByDate(!toggle); }
    void OnTeamNameFilterChanged();
    void ApplyTeamNameFilter();
    Category SelectedCustomCategoryToText() const;
    std::vector<Category> CustomCategoryToText() const;  // what the category dialog offers

    // --- forms, and the edits made in them
    void CompileCustomBundleForm(const CustomBundle& bundle);
    void CompileCustomProductForm(const Custom& custom);
    void CompileKitForm(const Kit& kit);
    void OnTeamNameInputEdit(const std::string& text);
    void OnTeamInfoInputEdit(const std::string& text);
    void OnKitNameInputEdit(const std::string& text);
    void OnKitInfoInputEdit(const std::string& text);
    void OnKitDetailsInputEdit(const std::string& text);
    void OnEditBrochureName();  // asks for the name of a kit that has none
    void OnEditBundleName(const std::string& name);
    void OnEditBundleDetails(const std::string& details);
    void OnSetupDetailsInputEdit(const std::string& text);
    void OnEditCustomCategory();
    void OnEditTeamLogoButtonPressed();

    // --- editing
    void OnEditSetupButtonPressed();                 // the chosen design, in the 3D configurator
    void OnEditKitButtonPressed();                   // the chosen kit, in the kit builder
    void WantToLoadKitInKitBuilder(const Kit& kit);  // asks first, and repairs it where it is outdated
    void LoadKitInKitBuilder(const Kit& kit, bool isFixedKit);

    // --- making new saves
    void OnPlusTeamButtonPressed();
    void OnPlusSetupButtonPressed();
    void OnPlusKitButtonPressed();

    // --- copies that wait: the next team takes the kit, the next new bundle the design
    void OfferCopy(Kit copy, Team source) { m_copies.kit = std::move(copy), m_copies.kitTeam = std::move(source); }
    void OfferCopy(Custom source) { m_copies.custom = std::move(source); }
    bool HasOfferedCopy() const { return m_copies.IsAny(); }

    // --- choosing customs for a kit
    void EnableSelectionModeForAddToKit(bool enable);
    void ResetSelectionMode() override;
    bool IsSelectionMode() const { return m_isSelectionMode; }
    void OnPDFShareButtonPressed();

    // --- news of the synchronisation
    void OnCloudSyncStatusChanged(Save save, SaveUISyncStatus status) override;
    void OnCloudSyncOperationCompleted(Save save, const std::string& teamID) override;
    bool IsUserEditingSave(const ICloudSave& save) override;
    bool IsSelectedForPDF(const ICloudSave&) override { return false; }
    void ClearInstantiatedButtons() override;
    void ShowNoTab() override { ShowTab(Tab::NONE); }
    void Hide() override { ShowHide(false); }

    // --- the club shop, for the chosen kit
    void OnClubShopButtonPressed();
    void OnNewReviewButtonPressed();

    // --- the custom flow
    bool CanBeOpenedInCustomFlow(const CustomBundle& bundle) override;
    void OnCustomFlowButtonPressed(const CustomBundle& bundle) override;
    // Goes on at once when the team has a name, else after the user has given it one.
    void AskForMissingTeamName(const Team& team, Action then);

    // Settings of the scene.
    bool debug_ShowAllTeamsInDataFolder = false;
    float plusButtonCooldown = 0.25f;
    UI_FIELDS(debug_ShowAllTeamsInDataFolder, plusButtonCooldown)

    bool OnCancel() override;  // Escape

protected:
    void Init() override;

private:
    struct Parts;  // of the panel

    // A copy that waits for the place where it shall go.
    struct PendingCopies {
        Kit kit;
        Team kitTeam;
        Custom custom;
        CustomBundle bundle;
        bool IsAny() const { return kit || custom || bundle; }
    };

    void ConnectControls();
    void ShowTeams();
    engine::Object& TabPanel(Tab tab) const;
    void ReleasePendingCopies();
    void ShowSelectedButton();

    void CompileCustomBundlesInTeamContentPanel(const std::string& selectedID, bool isQuiet);
    void CompileKitsInTeamContentPanel(const std::string& selectedID, bool isQuiet);
    void ReorderBundlesAndKits();
    void CreateCustomButton(const Custom& custom, bool isQuiet);
    void CheckCustom(const CustomBundle& bundle, const Custom& custom, bool applyAutomaticUpdate, bool isQuiet);
    void UpdatePDFButton();
    void DownloadPreview(const std::shared_ptr<PreviewSaveData>& preview, const EntryButton& button);
    void CompileHeader(const std::string& name, const std::string& info, bool isTeam);
    void ShowTeamLogo();
    void ShowSetupsOrKit();
    void ShowCustomBundle();
    void Unselect(EntryButton button, Action onComplete);
    void OpenCustomBundle(const CustomBundle& bundle, bool applyAutomaticUpdate);
    template <class Record>
    void OpenForm(const std::shared_ptr<Record>& record, EntryButton button, Action onComplete);

    void Store(const Team& team);
    void Store(const Kit& kit);
    void Store(const CustomBundle& bundle);
    std::string GetDateLine(const SavedataBase& save, SaveUISyncStatus status) const;
    void AskForName(const char* titleKey, const char* messageKey, const char* placeholderKey, int limit,
                    std::function<void(const std::string&)> onNamed);
    void AskForCategory(std::function<void(Category)> onChosen);

    bool IsPlusInCooldown() const;
    void StartPlusButtonCooldown();
    void AddCustomToBundle();
    void CreateCustomBundle(const std::string& name);
    void CreateKit(const std::string& name);
    void FinishKit(const Kit& kit);
    void RepairAndLoadKit(const Kit& kit);

    std::unique_ptr<Parts> m_parts;
    Tab CurrentTab = Tab::NONE;
    OrderBy TeamsOrderBy = OrderBy::Date;
    bool m_isShowing = false;
    bool m_isSelectionMode = false;
    Team CurrentSelectedTeam;
    Entry CurrentSelectedSaveData;
    EntryButton CurrentSelectedButton;
    CustomBundle currentSelectedBundle;
    PendingCopies m_copies;
    bool _isEditingCustomProductCategory = false;
    bool IsEditingTeamLogo = false;
    engine::LatestRequest m_listing{this}, m_headerPicture{this}, m_designForm{this};
    double m_cooldownEnd = 0;
    engine::TweenHandle m_slide, m_form, m_tab, m_filterDelay;
};

}  // namespace ostrel
