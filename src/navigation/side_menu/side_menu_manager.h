#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "central/manager/services.h"
#include "engine/core/fields.h"
#include "engine/core/tween.h"
#include "foundation/singleton.h"

namespace ostrel {

class SavedataCustom;
class SavedataCustomBundle;
class SavedataKit;
class SavedataTeam;
class SideMenuTemplateButtonBehaviour;
class TeamButtonBehaviour;
class KitTemplateButtonBehaviour;
class SideMenuCustomOrCustomBundleButtonBehaviour;

// The panel that slides in over the side: all saves by team. It has three levels, called tabs: the teams; a team with
// its custom bundles and kits; a bundle with its customs. Whatever is made, changed or sent starts from here.
//
// The records belong to the central manager; the menu only points at them, and stores what is changed in its forms.
class SideMenuManager : public Singleton<SideMenuManager>, public ISideMenu {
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
    void ToggleSideMenu();
    void ToggleSideMenuFromSideButton();
    void ShowHide(bool show, bool immediate = false, Action onComplete = {});
    bool IsShowing() const { return m_isShowing; }
    void SideMenuToggleButtonShowHide(bool show, bool immediate = false);
    void OnBackSetupButtonPressed();
    void OnBackBundleButtonPressed();
    void SetLoading(bool loading);  // while set, the menu takes no input
    // Hides the form, lets its content be changed, and shows it again when asked to.
    void AnimateSelectionPanel(bool show, Action whenNotVisible, Action onComplete = {});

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
    void ToggleOrderByName(bool toggle);
    void OnTeamNameFilterChanged();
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
    void OnEditBrochureName();
    void OnEditBundleName(const std::string& name);
    void OnEditBundleDetails(const std::string& details);
    void OnSetupDetailsInputEdit(const std::string& text);
    void OnEditCustomCategory();
    void OnEditTeamLogoButtonPressed();

    // --- making new saves
    void OnPlusTeamButtonPressed();
    void OnPlusSetupButtonPressed();
    void OnPlusKitButtonPressed();

    // --- choosing saves for a brochure, or customs for a kit
    void EnableSelectionModeForPDF(bool enable);
    void EnableSelectionModeForAddToKit(bool enable);
    void ResetSelectionMode() override;
    bool IsSelectionMode() const { return m_isSelectionMode; }
    void OnPDFShareButtonPressed();
    void OnCancelSelectionModeButtonPressed() { EnableSelectionModeForPDF(false); }
    void OnConfirmSelectionModeButtonPressed();

    // --- news of the synchronisation
    void OnCloudSyncStatusChanged(Save save, SaveUISyncStatus status) override;
    void OnCloudSyncOperationCompleted(Save save, const std::string& teamID) override;
    bool IsUserEditingSave(const ICloudSave& save) override;
    bool IsSelectedForPDF(const ICloudSave& save) override;
    void ClearInstantiatedButtons() override;
    void ShowNoTab() override { ShowTab(Tab::NONE); }
    void Hide() override { ShowHide(false); }

    // Settings of the scene.
    bool debug_ShowAllTeamsInDataFolder = false;
    float plusButtonCooldown = 0.25f;

    void BindFields(engine::FieldBinder& binder) override;

protected:
    void Init() override;

private:
    struct Parts;  // of the panel

    std::unique_ptr<Parts> m_parts;
    Tab CurrentTab = Tab::NONE;
    OrderBy TeamsOrderBy = OrderBy::Date;
    bool m_isShowing = false;
    bool m_isSelectionMode = false;
    Team CurrentSelectedTeam;
    Entry CurrentSelectedSaveData;
    EntryButton CurrentSelectedButton;
    CustomBundle currentSelectedBundle;
};

}  // namespace ostrel
