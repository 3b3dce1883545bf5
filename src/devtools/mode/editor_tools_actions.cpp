// What the entries of the panel do.
#include "accounts/sync/cloud_sync_manager.h"
#include "accounts/sync/team_previews.h"
#include "accounts/users/ostrel_user_manager.h"
#include "accounts/workflow/workflow_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/store_edit.h"
#include "central/outdated/custom_outdated_handler.h"
#include "central/outdated/live_products.h"
#include "clubshop/screen/club_shop_manager.h"
#include "clubshop/screen/publishing/club_shop_publication_manager.h"
#include "devtools/mode/editor_tools_panel.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "navigation/side_menu/actions/stored_saves.h"
#include "navigation/side_menu/side_menu_manager.h"

namespace ostrel {
namespace {

using namespace std::string_literals;
using Tab = SideMenuManager::Tab;

// Rebuilds the list that the current tab shows. If the selected team or bundle is no longer
// stored, it goes back to a list that still exists.
void RebuildSideMenu() {
    SideMenuManager& menu = *SideMenuManager::Self();
    const Tab tab = menu.GetCurrentTab();
    if (tab == Tab::TEAMS) return menu.CompileTeamSelectionPanel();
    if (!IsStored(menu.GetCurrentSelectedTeam())) {
        menu.CompileTeamSelectionPanel();
        return menu.ShowTab(Tab::TEAMS);
    }
    if (tab == Tab::TEAMCONTENT) return menu.CompileSelectedTeamContentPanel();
    const auto bundle = menu.GetCurrentSelectedBundle();
    // A bundle that has just been deleted cannot be compiled, so the menu steps back out of it.
    IsStored(bundle) ? menu.CompileCustomBundleContentPanel(bundle, true) : menu.OnBackBundleButtonPressed();
}

}  // namespace

// Asks before a risky action. The answer may come much later, so the save is looked up again
// before the action runs.
void EditorToolsPanel::Confirm(const char* title, const char* message, Action action, bool deletes) {
    Question question{std::string(title), std::string(message), "SI"s, "No"s};
    question.isDeleting = deletes;
    const auto act = [this, action] {
        if (Save()) action();
    };
    // The question belongs to this opening of the panel; `Reset` and `ClosePanel` drop it, so that
    // an old answer cannot act on a save opened afterwards.
    Ask(m_opening.Current(), question, act);
}

// --- the save

bool EditorToolsPanel::RefuseToDelete() const {
    // Returns true after telling the user why the save must stay, and false without a message if
    // deletion may go on.
    if (IsOpenAnywhere(Save()))
        Tell("OSTREL_CUSTOM", "Il salvataggio è in uso e non è stato eliminato."s);
    else if (CloudSyncManager::Self()->HasTransfer(m_saveID))  // the marks "disabled" and "failed" hide a transfer
        Tell("OSTREL_CUSTOM", "WAIT_FOR_SYNC_ON_THIS_SAVE_TO_FINISH");
    else
        return false;
    return true;
}

void EditorToolsPanel::Delete() {
    if (RefuseToDelete()) return;
    // For a single design `Save()` is the bundle around it, so this case must come first, or the
    // whole bundle would be deleted.
    if (const auto custom = Custom())
        GameplayManager::Self()->DeleteCustomProductSavedata(custom, TeamHolding(*Save()));
    else
        DeleteEverywhere(Save());
    // The menu still lists what was just deleted until it is rebuilt.
    RebuildSideMenu();
}

void EditorToolsPanel::LocalDelete() {
    // A single design has no local deletion of its own; going on would remove its whole bundle
    // from the device.
    if (Custom() || RefuseToDelete()) return;
    DeleteOnThisDevice(Save());
    RebuildSideMenu();
}

void EditorToolsPanel::DownloadTeamContent() {
    // The lookup takes the ID of the open save, so the entry also works from a kit or bundle and
    // still covers the whole team.
    const auto team = GameplayManager::Self()->CurrentSavedata().GetTeamBySaveID(m_saveID);
    // The team is filled with its related previews first, so that the download after it can
    // include them.
    if (auto* sync = ICloudSync::Find()) sync->FillTeamWithRelatedPreviewSaveData(team->ID);
    DownloadAllTeamPreviews(*team);
    // Selecting another team changes the list by itself; if the team is already selected, the list
    // has to be rebuilt here.
    if (SideMenuManager& menu = *SideMenuManager::Self(); menu.GetCurrentSelectedTeam() != team)
        menu.SelectTeam(team);
    else
        RebuildSideMenu();
}

// --- workflows

void EditorToolsPanel::SetPatchWorkflow(Enums::CSPatchWorkflow target) {
    if (!Kit()) return;
    // Put together before the assignment below, because the message needs the old workflow as well
    // as the new one.
    const std::string change = "da " + engine::MemberName(Kit()->CSPatchWorkflow) + " a " + engine::MemberName(target);
    // With no workflow chosen yet there is no patch data to keep or reset, so the change is made
    // without a question and undone if it cannot be stored.
    if (Kit()->CSPatchWorkflow == Enums::CSPatchWorkflow::NONE) {
        Kit()->CSPatchWorkflow = target;
        if (StoreEdit(Kit()))
            Tell(this, "Cambio Patch Workflow Completato"s, "Il patch workflow della brochure è cambiato " + change, {},
                 "OK"s);
        else
            Kit()->CSPatchWorkflow = Enums::CSPatchWorkflow::NONE;
        return ShowDescription();
    }
    ClubShopManager::Self()->PopulateCodePrefixDictionary();
    const auto confirm = [this, target] {
        // The kit may have gone while the dialog was open.
        if (!Kit()) return;
        // The toggle means "keep the data", so it is inverted: switched on, it passes false. It is
        // read here, when the user confirms, and not when the dialog opens.
        ClubShopManager::Self()->SetPatchWorkflow(Kit(), target, !ModalManager::Self()->IsToggleOn());
        ShowDescription();
    };
    ModalManager::Self()->ShowModalToggle(
        "Conferma Cambio Workflow",
        change +
            "\nSe il flag è attivo le informazioni patch non valide nel flusso selezionato, non verranno resettate",
        "Conferma", "Cancella", "Mantieni i dati", false, engine::Guard(m_opening.Current(), confirm), {});
}

void EditorToolsPanel::SetWorkflowStatus(WorkflowStatus status) {
    // Statuses apply to kits and whole bundles. A single design also has a bundle as its save, so
    // the type must be checked too.
    if (!Save() || (!Kit() && currentSaveDataType != SaveDataType::Bundle)) return;
    const auto onFail = [] { engine::LogError("THIS SHOULD NEVER HAPPEN WOOT"); };
    WorkflowManager::Self()->ChangeWorkflowStatus(Save(), status, {}, onFail, {}, true, true);
    RebuildSideMenu();
}

// --- checks

void EditorToolsPanel::CheckOutdated() {
    if (const auto custom = Custom()) {
        // Holds the design by shared pointer, so that it still exists when the check answers. The
        // result itself is ignored, since the log lists the details.
        const auto log = [custom](bool) { CustomOutdatedHandler::Of(*custom).LogOutdatedDictionary(); };
        return CustomOutdatedHandler::Of(*custom).IsOutdated(log, true);
    }
    // `AddOutdatedSection` offers this entry only for a design or a bundle, so what is left here
    // is a bundle and the cast holds.
    const auto bundle = std::static_pointer_cast<SavedataCustomBundle>(Save());
    const auto log = [bundle](bool) {
        for (const auto& custom : bundle->Customs) CustomOutdatedHandler::Of(*custom).LogOutdatedDictionary();
    };
    bundle->ContainsOutdatedCustom(log, true);
}

void EditorToolsPanel::FixOutdated() {
    // Dereferenced without a test: the entry exists only for a design, and `AddEntry` has just
    // confirmed through `Save()` that its bundle still contains it.
    CustomOutdatedHandler::Of(*Custom()).FixOutdatedCustom();
    // The check fills in `sport`, which the message then names if the check fails.
    if (OstrelSport sport{}; !DownloadedSportABCheck(*Custom(), sport)) TellThatSportIsMissing(sport);
}

void EditorToolsPanel::CheckIsPublished() {
    // The name is copied now, so that the answer does not depend on the kit still being there.
    ClubShopPublicationManager::Self()->AskOnlineShop(
        KitActions::Question::IsKitPublished, Kit(), [name = Kit()->GetName(false)](bool isPublished) {
            engine::Log(engine::Format("{0} published state: {1}", name, isPublished));
        });
}

// --- presets

void EditorToolsPanel::SaveAsPreset() {
    if (!Save()) return;
    const auto team = std::dynamic_pointer_cast<SavedataTeam>(Save());
    // The order matters: a design must be tried before the bundle, because `Save()` returns the
    // bundle for both. After the first three cases only a bundle remains, which makes the cast
    // valid.
    const bool isMade = team       ? CreateTeamPreset(team)
                        : Kit()    ? CreateKitPreset(Kit())
                        : Custom() ? CreateCustomPreset(*Custom())
                                   : CreateCustomBundlePreset(std::static_pointer_cast<SavedataCustomBundle>(Save()));
    if (!isMade) return;
    const std::string hint = team ? "Clicca con il tasto destro nel pannello  per utilizzare il tuo Preset"
                                  : "Clicca con il tasto destro nel pannello di un team per utilizzare il tuo Preset";
    Tell(this, "Nuovo Preset Creato!"s, hint, {}, "OK"s);
}

// Taken by value, because `RefreshPresets` at the end destroys the rows whose callbacks hold the
// original.
void EditorToolsPanel::CopyPreset(PresetDataEntry preset) {
    GameplayManager& central = *GameplayManager::Self();
    SideMenuManager& menu = *SideMenuManager::Self();
    // Yields the selected save only if its tab is showing and it is still stored. The two calls
    // ask for different tabs, so at most one of `team` and `target` is set.
    const auto shownIn = [&](Tab tab, auto save) {
        return menu.GetCurrentTab() == tab && IsStored(save) ? save : nullptr;
    };
    const auto team = shownIn(Tab::TEAMCONTENT, menu.GetCurrentSelectedTeam());
    const auto target = shownIn(Tab::CUSTOMBUNDLE_CONTENT, menu.GetCurrentSelectedBundle());
    if (const auto bundle = std::dynamic_pointer_cast<SavedataCustomBundle>(preset.savedata)) {
        if (!team && !target)
            return engine::Log(
                "Impossibile creare un nuovo Custom da Preset, selezionare prima un team o un CustomBundle valido");
        // A team receives the preset as a new bundle, while an open bundle receives each of its
        // designs separately.
        if (team)
            central.DuplicateCustomBundleToTeam(bundle, team, preset.path);
        else
            for (const auto& custom : bundle->Customs)
                central.DuplicateCustomToBundle(custom, target, true, preset.path);
    } else {
        // A kit can only go into a team, so an open bundle is no target for it.
        if (!team) return engine::Log("Impossibile creare un nuovo Kit da Preset, selezionare prima un team valido");
        if (const auto kit = CopyKitPresetToTeam(static_cast<SavedataKit&>(*preset.savedata), preset.path, team))
            menu.OnCloudSyncOperationCompleted(kit, team->ID);
    }
    RefreshPresets();
}

}  // namespace ostrel
