// Copies of kits, designs and custom bundles: beside the original, or in a place that the user opens next. Nothing is
// copied before that place is known, so a copy that is given up leaves nothing behind.
#include "central/manager/gameplay_manager.h"
#include "central/manager/kit_copy.h"
#include "central/manager/store_edit.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "navigation/side_menu/side_menu_parts.h"

namespace ostrel {
namespace {

// Where nothing of the original is missing, the copy found no room.
void TellThatCopyFailed(const std::shared_ptr<ICloudSave>& original) {
    GameplayManager& central = *GameplayManager::Self();
    const auto team = IsStored(original) ? central.CurrentSavedata().GetTeamBySaveID(original->GetID()) : nullptr;
    const bool isWhole = team && central.CurrentActiveSavedataAdapter->AllRelatedFilesExist(*original, team->ID);
    Tell("CUSTOMBUNDLE_DUPLICATION_ERROR",
         isWhole ? "WRITE_FAILED_DISK_FULL" : "CUSTOMBUNDLE_DUPLICATION_ERROR_MESSAGE");
}

void AskWhereToCopy(engine::Owner owner, const char* titleKey, const char* messageKey, std::function<void()> here,
                    std::function<void()> elsewhere) {
    ModalManager::Self()->ShowDuplicationModal(
        TextOf(titleKey), TextOf(messageKey), TextOf("DUPLICATION_DESTINATION_HERE"), Guard(owner, std::move(here)),
        TextOf("DUPLICATION_DESTINATION_OTHER"), Guard(owner, std::move(elsewhere)), TextOf("CANCEL"), {});
}

// The original may be gone by now, or half way through a download.
bool CanCopyFrom(const std::shared_ptr<ICloudSave>& original) {
    if (!IsStored(original)) return TellThatCopyFailed(original), false;
    return !RefuseWhileSyncing(original, "DUPLICATE_BROCHURE");
}

bool TakesDesigns(const SavedataCustomBundle& bundle) {
    const char* refusal = bundle.WFStatus != WorkflowStatus::DEFAULT ? "CUSTOMBUNDLE_DUPLICATION_ERROR_WFSTATUS"
                          : bundle.ContainsOldVersionCustom()        ? "CUSTOMBUNDLE_DUPLICATION_ERROR_OLD_VERSION"
                                                                     : nullptr;
    if (refusal) Tell("CUSTOMBUNDLE_DUPLICATION_ERROR", refusal);
    return !refusal;
}

bool CopyNeedsCategory(const SavedataCustom& original, const SavedataCustomBundle& destination) {
    const auto isAlike = [key = original.GetCustomCategoryCatalogKey()](const auto& other) {
        return !other->IsCategoryUndefined() && engine::Contains(other->GetCustomCategoryCatalogKey(), key);
    };
    return original.IsCategoryUndefined() || std::ranges::any_of(destination.Customs, isAlike);
}

}  // namespace

void SideMenuManager::OfferCopy(PendingCopies copy) {
    m_copies = std::move(copy);
    const char* hint = m_copies.kit      ? "COPY_CHOOSE_TEAM_FOR_KIT"
                       : m_copies.bundle ? "COPY_CHOOSE_TEAM_FOR_BUNDLE"
                                         : "COPY_CHOOSE_BUNDLE";
    m_parts->pendingCopyText->SetText(TextOf(hint));
    m_parts->pendingCopy->SetActive(m_copies.IsAny());
}

void SideMenuManager::ReleasePendingCopies() {
    if (!m_copies.IsAny()) return;
    OfferCopy({});
    Tell("DUPLICATION_END", "DUPLICATION_END_MESSAGE");
}

// --- kits

void SideMenuManager::OnDuplicateBrochureButtonPressed(const Kit& kit) {
    if (!CanCopyFrom(kit)) return;
    const auto here = [this, kit] { CopyKitToShownTeam(kit); };
    AskWhereToCopy(this, "DUPLICATE_BROCHURE", "DUPLICATE_BROCHURE_MESSAGE", here, [this, kit] {
        BackToTeams();
        OfferCopy({.kit = kit});
    });
}

// The copy is chosen, as a new kit is: among many it would not be seen.
void SideMenuManager::CopyKitToShownTeam(Kit original) {
    OfferCopy({});
    if (CanCopyFrom(original)) {
        const Kit copy = IsStored(CurrentSelectedTeam) ? DuplicateKitToTeam(original, CurrentSelectedTeam) : nullptr;
        if (copy)
            CurrentSelectedSaveData = copy;
        else
            TellThatCopyFailed(original);
    }
    CompileSelectedTeamContentPanel();
}

// --- designs

void SideMenuManager::OnDuplicateCustomButtonPressed(const Custom& custom) {
    if (!CanCopyFrom(custom->GetBundle())) return;
    const auto here = [this, custom] { CopyCustomToBundle(custom, custom->GetBundle()); };
    AskWhereToCopy(this, "DUPLICATE_CUSTOM", "DUPLICATE_CUSTOM_MESSAGE", here, [this, custom] {
        BackToTeams();
        OfferCopy({.custom = custom});
    });
}

// After a refusal, and after "cancel", a copy that waits for its place goes on waiting.
void SideMenuManager::CopyCustomToBundle(Custom original, CustomBundle destination) {
    const Action goBack = [this] { OnBackBundleButtonPressed(); };
    const auto copy = [this, original, destination, goBack](const std::optional<Category>& category) {
        const bool isThere = IsStored(original) && IsStored(destination);
        if (isThere && !TakesDesigns(*destination)) return goBack();
        if (isThere && RefuseWhileSyncing(original->GetBundle(), "DUPLICATE_BROCHURE")) return goBack();
        OfferCopy({});
        const Custom made =
            isThere ? GameplayManager::Self()->DuplicateCustomToBundle(original, destination, true) : nullptr;
        if (!made) return TellThatCopyFailed(original->GetBundle()), goBack();
        if (category) {
            made->SetCategory(static_cast<CustomCategory>(category->second));
            made->SetNumberByCategory(made->GetNumberByCategoryFromName(category->first));
            StoreEdit(destination);
        }
        CompileCustomBundleContentPanel(destination, true);
    };
    if (!IsStored(original) || !IsStored(destination)) return copy(std::nullopt);
    if (!TakesDesigns(*destination)) return goBack();
    Unselect({}, {});  // the question would offer the category of the chosen design
    CopyNeedsCategory(*original, *destination) ? AskForCategory(copy, goBack) : copy(std::nullopt);
}

// --- custom bundles

void SideMenuManager::OnDuplicateCustomBundleButtonPressed(const CustomBundle& bundle) {
    if (!CanCopyFrom(bundle)) return;
    const auto here = [this, bundle] { CopyBundleToShownTeam(bundle); };
    AskWhereToCopy(this, "DUPLICATE_CUSTOMBUNDLE", "DUPLICATE_CUSTOMBUNDLE_MESSAGE", here, [this, bundle] {
        BackToTeams();
        OfferCopy({.bundle = bundle});
    });
}

void SideMenuManager::CopyBundleToShownTeam(CustomBundle original) {
    OfferCopy({});
    if (CanCopyFrom(original) && (!IsStored(CurrentSelectedTeam) ||
                                  !GameplayManager::Self()->DuplicateCustomBundleToTeam(original, CurrentSelectedTeam)))
        TellThatCopyFailed(original);
    OnBackBundleButtonPressed();
}

void SideMenuManager::UpdateCustomBundleVersion5(const CustomBundle& bundle) {
    if (!CanCopyFrom(bundle)) return;
    Ask(this, {"UPDATE_CUSTOMBUNDLE_V_5_TITLE", "UPDATE_CUSTOMBUNDLE_V_5_CONTENT", "CONTINUE", "CANCEL"},
        [this, bundle] {
            if (CanCopyFrom(bundle) && !GameplayManager::Self()->CreateBundle6FromBundle5(bundle))
                TellThatCopyFailed(bundle);
            OnBackBundleButtonPressed();
        });
}

}  // namespace ostrel
