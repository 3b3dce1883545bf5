#include "central/outdated/outdated_notice.h"

#include "central/manager/is_stored.h"
#include "central/manager/newer_products.h"
#include "central/outdated/custom_outdated_handler.h"
#include "central/outdated/live_products.h"
#include "central/storage/design_pictures.h"
#include "engine/core/records/json.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "startup/content/connection.h"

namespace ostrel {

namespace {

engine::Awaited<bool> AskForRepair(SavedataCustom& design) {
    std::vector<ModalManager::OutdatedProduct> blocks;
    auto& handler = CustomOutdatedHandler::Of(design);
    for (const auto& findings : handler.GetDetectedProductOutdatedTypes()) {
        const auto live = LiveDescriptionOf(design, findings.ProductType());
        blocks.push_back({live ? live->productDisplayName : design.GetProductID(findings.ProductType())});
        if (handler.IsWithdrawn(findings.ProductType()))
            blocks.back().reasons.push_back(TextOf("OUTDATED_MODAL_PRODUCT_REMOVED"));
        else
            for (const auto& finding : findings.OutdatedInfo())
                blocks.back().reasons.push_back(finding.ToModalString());
    }
    engine::Awaited<bool> isWanted;
    ModalManager::Self()->ShowModalCustomOutdated(blocks, isWanted.Receiver(true), {});
    return isWanted;
}

}  // namespace

TentativeRepair::~TentativeRepair() {
    if (m_before) m_bundle->OverrideData(*m_before);
}

void TentativeRepair::Begin(SavedataCustom& design) {
    m_design = design.shared_from_this();
    m_bundle = design.GetBundle();
    m_before = engine::json::CopyShared(*m_bundle);
    CustomOutdatedHandler::Of(design).FixOutdatedCustom();
}

void TentativeRepair::Keep() {
    if (!std::exchange(m_before, nullptr)) return;
    DropPictures(*m_design);
    m_bundle->SetCloudSyncStatus(Enums::CloudSyncStatus::EditedLocally);
}

engine::Routine BringUpToDate(std::shared_ptr<SavedataCustom> design, TentativeRepair* repair, bool* mayOpen) {
    for (bool isRepaired = false;; isRepaired = true) {
        const engine::Awaited<bool> answer;
        design->IsOutdated(answer.Receiver());
        const bool isOutdated = co_await answer;
        if (!IsStored(design)) co_return;
        *mayOpen = !isOutdated;
        if (*mayOpen) co_return;
        if (isRepaired) break;
        bool areNewer = false;
        co_await LookForNewerProducts(Connection::Self().lacks3DCatalogue, &areNewer);
        if (areNewer || !IsStored(design)) co_return;
        const auto isWanted = AskForRepair(*design);
        if (!co_await isWanted || !IsStored(design)) co_return;
        repair->Begin(*design);
    }
    if (OstrelSport sport; !DownloadedSportABCheck(*design, sport)) co_return TellThatSportIsMissing(sport);
    if (!design->GetOutdatedHandler()->IsOutdatedForMaxLogosOnly())
        co_return Tell("OUTDATED", "CUSTOM_OUTDATED_FIX_NOT_POSSIBLE");
    const auto hasRead = Told("OUTDATED", "OUTDATED_REQUIRES_MANUAL_FIX");
    *mayOpen = co_await hasRead && IsStored(design);
}

}  // namespace ostrel
