// The buttons that hand the kit to other screens. It leaves with all its pictures, and stored.
#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/gameplay_manager.h"
#include "central/manager/kit_screenshots.h"
#include "central/manager/newer_products.h"
#include "central/manager/old_version.h"
#include "engine/core/log.h"
#include "export/services.h"
#include "export/upload_first.h"
#include "foundation/dialogs/dialogs.h"
#include "kitbuilder/kit_builder_behaviour.h"
#include "kitbuilder/services.h"
#include "savedata/ostrel_savedata.h"
#include "startup/content/log_time.h"

namespace ostrel {

void KitBuilderBehaviour::OnCustomizeButtonPressed() {
    const ProductTile* product = SelectedProduct();
    if (!product) return engine::LogError(LogTime() + " - OnCustomizeButtonPressed CurrentSelectedItem is NULL");
    IKitBuilderHost::Find()->GoToConfigurator2D(
        product->item.uniform, engine::Guard(m_opening.Current(), [this] { OnExitFromConfigurator(); }));
}

// --- exports

void KitBuilderBehaviour::OnGenerateOrderButtonPressed() {
    if (m_kit->isTempKit) return Tell("KITBUILDER", "NEED_TO_SAVE_KIT_PDF");
    if (RefuseIfVersionTooOld()) return;
    // A lightweight brochure is made from the cloud's copy of the kit, which lacks the pictures that are made now.
    const bool isInCloud = m_kit->GetCloudSyncStatus() == Enums::CloudSyncStatus::Synced &&
                           GetUniformsPendingOrMissingScreenshots(*m_kit).empty();
    if (OstrelUserManager::Self()->LightweightPDFGenerationEnabled() && !isInCloud) {
        const auto upload = [this] { UploadThen(m_opening.Current(), m_kit, [this] { OpenPDF(); }); };
        return Ask(m_opening.Current(),
                   {"MODAL_WARINING_TITLE", "PDF_SHARE_BROCHURE_NOT_SYNCED_FORCE", "CONFIRM", "CANCEL"},
                   [this, upload] { MakeMissingScreenshots(upload); });
    }
    MakeMissingScreenshots([this] { OpenPDF(); });
}

void KitBuilderBehaviour::OpenPDF() {
    const bool isShop = !OstrelUserManager::Self()->GetCurrentUserData()->StoreID.empty();
    IBrochurePanel::Find()->Show(
        {.team = GameplayManager::Self()->CurrentSavedata().GetTeamByKitID(m_kit->ID),
         .kits = {m_kit},
         .version = isShop ? IBrochurePanel::PDFVersion::ClubShop : IBrochurePanel::PDFVersion::Default});
}

void KitBuilderBehaviour::OnGenerateZIPButtonPressed() {
    if (m_kit->isTempKit) return Tell("KITBUILDER", "NEED_TO_SAVE_KIT_ZIP");
    IImageExport::Find()->ExportLogoInSavedata(m_kit);
}

// --- a guest's request to a shop

void KitBuilderBehaviour::OnSendToStoreButtonPressed() {
    if (!OstrelUserManager::Self()->IsGuest()) {
        engine::LogError("STS is disabled for non guest user. This button should not be visible & interactable");
        return Tell("OSTREL_CUSTOM", "SERVICE_UNAVAILAVLE_STS_GUEST_ONLY");
    }
    if (m_kit->isTempKit) return QuitKitBuilder({});
    if (RefuseIfVersionTooOld()) return;
    if (m_kit->isOutdated) return RefuseForProducts(m_kit->ID, "ERROR_GENERIC", "ERROR_STS_OUTDATED_KIT");
    QuitKitBuilder([kit = m_kit] { ISendToStore::Find()->Setup(kit); });
}

}  // namespace ostrel
