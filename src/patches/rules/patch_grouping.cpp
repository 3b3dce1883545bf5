#include "patches/rules/patch_grouping.h"

#include <algorithm>
#include <map>
#include <set>
#include <unordered_map>

#include "engine/core/log.h"
#include "foundation/log_manager.h"
#include "savedata/kit/forbidden_areas.h"

namespace ostrel {
namespace {

// The last area that has one decides.
void ShareCode(const std::vector<CSPatchData::Record>& records, std::optional<std::string> PatchInfoSavedata::*code) {
    std::string shared;
    for (const auto& record : records)
        if (!OrEmpty(*record.*code).empty()) shared = *(*record.*code);
    if (shared.empty()) return;
    for (const auto& record : records) *record.*code = shared;
}

std::string LogoOf(const CSPatchData& patch) {
    if (patch.LogoType() != Enums::PatchTypeEnum::logo) return {};
    return patch.LogoFP().empty() ? OrEmpty(patch.PatchInfo()->logoFilename) : patch.LogoFP();
}

}  // namespace

void PrecompilePatchInfoSaveData(UniformAreaSaveData& area) {
    if (!area.patchProcessingData) area.patchProcessingData = std::make_shared<PatchInfoSavedata>();
    PatchInfoSavedata& record = *area.patchProcessingData;
    record.areaName = area.areaName;
    if (area.logoType != Enums::PatchTypeEnum::logo) return;
    record.logoFilename = area.logoFileName;
    record.generatedFromVectorFile = area.originFromVector;
    record.generatedFromLogoLibrary = area.originFromLogoLibrary;
    if (record.TryGetOriginalVectorFileName().empty() && !area.TryGetOriginalVectorFileName().empty())
        record.originalVectorFileName = area.TryGetOriginalVectorFileName();
    if (OrEmpty(record.vectorFileName).empty() && !area.vectorFileName.empty())
        record.vectorFileName = area.vectorFileName;
}

CSPatchList GroupPatchesAsStored(const std::shared_ptr<SavedataKit>& kit) {
    CSPatchList patches;
    std::unordered_map<std::string, CSPatchList> withSameLogo;  // no others can be one patch
    for (const auto& uniform : kit->GetAllUniforms()) {
        for (const auto& area : uniform->areas) {
            if (area->IsEmpty() || IsForbidden(*kit, *area)) continue;
            const auto own = std::make_shared<CSPatchData>(kit, *area);
            CSPatchList& alike = withSameLogo[LogoOf(*own)];
            auto found = std::ranges::find_if(
                alike, [&](const auto& patch) { return patch->IsEqual(*own->PatchInfo(), area->logoType); });
            if (found == alike.end()) {
                patches.push_back(own);
                found = alike.insert(found, own);
            }
            (*found)->AddUniform(uniform);
        }
    }
    return patches;
}

CSPatchList GroupPatches(const std::shared_ptr<SavedataKit>& kit) {
    for (const auto& uniform : kit->GetAllUniforms()) {
        for (const auto& area : uniform->areas) {
            if (area->IsEmpty() || IsForbidden(*kit, *area)) continue;
            if (LogManager::Self().LogCSPatchDataCreation)
                engine::Log("Precompile PatchInfoSavedata in " + uniform->LongSkuName + " : " + area->areaName);
            PrecompilePatchInfoSaveData(*area);
        }
    }
    CSPatchList patches = GroupPatchesAsStored(kit);
    for (const auto& patch : patches) {
        const auto records = patch->GetAllRelatedPatchInfoSavedataList();
        ShareCode(records, &PatchInfoSavedata::personalizationCodeJRTU);
        ShareCode(records, &PatchInfoSavedata::personalizationCodeSR);
    }
    return patches;
}

void EditPatches(const std::shared_ptr<SavedataKit>& kit, const std::function<void()>& edit) {
    using Records = std::vector<CSPatchData::Record>;
    struct Former {
        const CSPatchData* patch;
        PatchInfoSavedata record;
    };
    std::unordered_map<CSPatchData::Record, Former> formers;
    const auto isAsBefore = [&](const CSPatchData::Record& record) {
        return formers.contains(record) && engine::json::Equal(*record, formers.at(record).record);
    };
    const CSPatchList before = GroupPatchesAsStored(kit);
    if (std::ranges::none_of(before, [](const auto& patch) { return patch->GetQuantity() > 0; })) return edit();
    for (const auto& patch : before)
        for (const auto& record : patch->GetAllRelatedPatchInfoSavedataList())
            formers.try_emplace(record, patch.get(), *record);
    edit();

    // The pieces stay with the areas that are as they were. What has left them has none yet.
    std::map<const CSPatchData*, std::set<CSPatchData::Record>> staying;
    for (const auto& patch : GroupPatchesAsStored(kit)) {
        const Records records = patch->GetAllRelatedPatchInfoSavedataList();
        for (const auto& record : records)
            if (isAsBefore(record)) staying[formers.at(record).patch].insert(records.begin(), records.end());
    }
    for (const auto& [record, former] : formers)
        if (const auto rest = staying.find(former.patch); rest != staying.end() && !rest->second.contains(record))
            record->quantity = 0;

    // Equal patches are one from now on.
    std::vector<std::pair<std::shared_ptr<CSPatchData>, int>> sums;
    for (const auto& patch : GroupPatchesAsStored(kit)) {
        std::set<const CSPatchData*> parts;
        for (const auto& record : patch->GetAllRelatedPatchInfoSavedataList())
            if (formers.contains(record)) parts.insert(formers.at(record).patch);
        if (patch->GetQuantity() > 0 && parts.size() > 1)
            sums.emplace_back(patch, patch->GetQuantity() * int(parts.size()));
    }
    if (!sums.empty())
        EditPatches(kit, [&] {  // a sum may be the quantity of one more
            for (const auto& [patch, sum] : sums) patch->SetQuantityFromPatchInfo(sum);
        });
    const CSPatchList after = GroupPatchesAsStored(kit);
    for (const auto& patch : after) {
        if (patch->GetQuantity() > 0 || isAsBefore(patch->PatchInfo())) continue;
        for (const auto& other : after) {
            PatchInfoSavedata record = *patch->PatchInfo();
            record.quantity = other->GetQuantity();
            if (record.quantity > 0 && other->IsEqual(record, patch->LogoType())) {
                patch->SetQuantityFromPatchInfo(record.quantity);
                break;
            }
        }
    }
}

PatchInfoSavedata ClonePatchInfoSavedata(const PatchInfoSavedata& patchInfoSavedata) {
    PatchInfoSavedata copy = patchInfoSavedata;
    copy.originalVectorFileName = patchInfoSavedata.TryGetOriginalVectorFileName();
    copy.suggestedColor = patchInfoSavedata.GetSuggestedColors();
    return copy;
}

}  // namespace ostrel
