#pragma once
#include <memory>
#include <string>
#include <vector>

#include "savedata/kit/savedata_kit.h"

// A kit against the catalogue of today: products, colours and areas come and go with every update of the content.
namespace ostrel {

// Replaces the kit's findings and sets its two flags; answers `isOutdated`. Without a catalogue nothing changes.
bool CheckOutdatedKit(SavedataKit& kit);

// What the user is told of the findings, a line each.
std::vector<std::string> OutdatedInfo(const SavedataKit& kit);

struct KitRepair {
    bool isComplete = true;        // else it stopped half-way, and the kit's flags stay
    bool hasResetPatches = false;  // some lost a size that their area no longer allows
    std::vector<std::shared_ptr<SavedataUniform>> needScreenshots;
};

// Brings the record in line with the findings of its last check, in memory.
KitRepair RepairOutdatedKit(SavedataKit& kit);

// The findings of one kind: SKUs, or areas of products.
struct OutdatedArea {
    std::string uniformID, areaName;
};
std::vector<std::string> GetOutdatedEntries(const SavedataKit& kit, SavedataKit::KitOutdateType type);
std::vector<OutdatedArea> GetOutdatedAreas(const SavedataKit& kit, SavedataKit::KitOutdateType type);

}  // namespace ostrel
