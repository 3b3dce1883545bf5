#include "central/storage/design_pictures.h"

#include "engine/core/records/json.h"
#include "savedata/custom/savedata_custom_bundle.h"

namespace ostrel {

void DropPictures(SavedataCustom& design) {
    for (const auto position : engine::AllMembers<ScreenshotPosition>()) {
        design.SetCompleteScreenshotName(position, {});
        for (const auto product : engine::AllMembers<CustomProductType>())
            design.SetScreenshotName(product, position, {});
    }
}

std::string TextToKeep(const SavedataCustomBundle& bundle) {
    auto* designer = IDesigner::Find();
    const auto isOld = [&](const auto& design) { return designer && designer->HasOldPictures(*design); };
    const auto open = std::ranges::find_if(bundle.Customs, isOld);
    if (open == bundle.Customs.end()) return engine::json::Write(bundle);
    const auto kept = engine::json::CopyShared(bundle);
    DropPictures(*kept->Customs[static_cast<size_t>(open - bundle.Customs.begin())]);
    return engine::json::Write(*kept);
}

}  // namespace ostrel
