#include "central/outdated/outdated_notice.h"

#include "central/manager/gameplay_manager.h"
#include "central/outdated/custom_outdated_handler.h"
#include "central/outdated/live_products.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"

namespace ostrel {

namespace {

struct Opening {
    engine::Owner owner;
    std::shared_ptr<SavedataCustom> custom;
    std::string bundleID;
    std::function<void(std::shared_ptr<SavedataCustom>)> open;

    // What follows each wait, unless the design has been replaced or deleted during it.
    template <class Step>
    auto Then(Step step) const {
        return engine::Guard(owner, [self = *this, step](auto... answer) {
            const auto bundle = GameplayManager::Self()->CurrentSavedata().GetCustomBundleByID(self.bundleID);
            if (!bundle) return;
            if (std::ranges::count(bundle->Customs, self.custom)) return (self.*step)(answer...);
            for (const auto& newer : bundle->Customs)
                if (newer->customID == self.custom->customID) return OpenWhenUpToDate(self.owner, newer, self.open);
        });
    }

    void Open() const { open(custom); }

    void OnChecked(bool isOutdated) const {
        if (!isOutdated) return Open();
        std::vector<ModalManager::OutdatedProduct> blocks;
        for (const auto& findings : CustomOutdatedHandler::Of(*custom).GetDetectedProductOutdatedTypes()) {
            const auto live = LiveDescriptionOf(*custom, findings.ProductType());
            blocks.push_back({live ? live->productDisplayName : custom->GetProductID(findings.ProductType())});
            for (const auto& finding : findings.OutdatedInfo())
                blocks.back().reasons.push_back(finding.ToModalString());
        }
        ModalManager::Self()->ShowModalCustomOutdated(blocks, Then(&Opening::Repair), {});
    }

    void Repair() const {
        CustomOutdatedHandler::Of(*custom).FixOutdatedCustom();
        custom->IsOutdated(Then(&Opening::OnRepaired));
    }

    void OnRepaired(bool isStillOutdated) const {
        if (!isStillOutdated) return Open();
        if (OstrelSport sport; !DownloadedSportABCheck(*custom, sport)) return TellThatSportIsMissing(sport);
        if (!custom->GetOutdatedHandler()->IsOutdatedForMaxLogosOnly())
            return Tell("OUTDATED", "CUSTOM_OUTDATED_FIX_NOT_POSSIBLE");
        Tell(owner, "OUTDATED", "OUTDATED_REQUIRES_MANUAL_FIX", Then(&Opening::Open));
    }
};

}  // namespace

void OpenWhenUpToDate(engine::Owner owner, std::shared_ptr<SavedataCustom> custom,
                      std::function<void(std::shared_ptr<SavedataCustom>)> open) {
    const auto bundle = custom->GetBundle();
    if (!bundle) return;
    const Opening opening{owner, custom, bundle->ID, std::move(open)};
    custom->IsOutdated(opening.Then(&Opening::OnChecked));
}

}  // namespace ostrel
