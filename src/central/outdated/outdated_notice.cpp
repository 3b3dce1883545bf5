#include "central/outdated/outdated_notice.h"

#include "central/manager/gameplay_manager.h"
#include "central/outdated/custom_outdated_handler.h"
#include "central/outdated/live_products.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"

namespace ostrel {

namespace {

using Design = std::shared_ptr<SavedataCustom>;

Design StoredDesign(const std::string& bundleID, const std::string& customID) {
    const auto bundle = GameplayManager::Self()->CurrentSavedata().GetCustomBundleByID(bundleID);
    if (!bundle) return nullptr;
    const auto found = std::ranges::find(bundle->Customs, customID, &SavedataCustom::customID);
    return found == bundle->Customs.end() ? nullptr : *found;
}

engine::Awaited<bool> AskForRepair(SavedataCustom& design) {
    std::vector<ModalManager::OutdatedProduct> blocks;
    for (const auto& findings : CustomOutdatedHandler::Of(design).GetDetectedProductOutdatedTypes()) {
        const auto live = LiveDescriptionOf(design, findings.ProductType());
        blocks.push_back({live ? live->productDisplayName : design.GetProductID(findings.ProductType())});
        for (const auto& finding : findings.OutdatedInfo()) blocks.back().reasons.push_back(finding.ToModalString());
    }
    engine::Awaited<bool> isWanted;
    ModalManager::Self()->ShowModalCustomOutdated(blocks, [receive = isWanted.Receiver()] { receive(true); }, {});
    return isWanted;
}

}  // namespace

engine::Routine BringUpToDate(std::shared_ptr<SavedataCustom>* design, bool* mayOpen) {
    const auto bundle = (*design)->GetBundle();
    const std::string bundleID = bundle ? bundle->ID : std::string(), customID = (*design)->customID;
    for (bool isRepaired = false;;) {
        const engine::Awaited<bool> isOutdated;
        (*design)->IsOutdated(isOutdated.Receiver());
        co_await isOutdated.Arrival();
        const Design checked = std::exchange(*design, StoredDesign(bundleID, customID));
        if (!*design) co_return;
        if (*design != checked) continue;
        *mayOpen = !*isOutdated;
        if (*mayOpen || isRepaired) break;

        const auto isWanted = AskForRepair(*checked);
        co_await isWanted.Arrival();
        if (!*isWanted) co_return;
        isRepaired = StoredDesign(bundleID, customID) == checked;
        if (isRepaired) CustomOutdatedHandler::Of(*checked).FixOutdatedCustom();
    }
    if (*mayOpen) co_return;
    if (OstrelSport sport; !DownloadedSportABCheck(**design, sport)) co_return TellThatSportIsMissing(sport);
    if (!(*design)->GetOutdatedHandler()->IsOutdatedForMaxLogosOnly())
        co_return Tell("OUTDATED", "CUSTOM_OUTDATED_FIX_NOT_POSSIBLE");
    const auto hasRead = Told("OUTDATED", "OUTDATED_REQUIRES_MANUAL_FIX");
    co_await hasRead.Arrival();
    *design = StoredDesign(bundleID, customID);
    *mayOpen = *hasRead && *design;
}

}  // namespace ostrel
