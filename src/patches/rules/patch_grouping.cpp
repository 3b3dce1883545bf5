#include "patches/rules/patch_grouping.h"

#include <algorithm>
#include <set>
#include <unordered_map>

#include "engine/core/log.h"
#include "foundation/log_manager.h"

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
            if (area->IsEmpty()) continue;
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
            if (area->IsEmpty()) continue;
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
    std::unordered_map<CSPatchData::Record, const CSPatchData*> patchOf;  // before the edit
    const CSPatchList before = GroupPatchesAsStored(kit);
    for (const auto& patch : before)
        for (const auto& record : patch->GetAllRelatedPatchInfoSavedataList()) patchOf.try_emplace(record, patch.get());
    edit();

    CSPatchList joined;
    std::vector<int> quantities;
    for (const auto& patch : GroupPatchesAsStored(kit)) {
        std::set<const CSPatchData*> parts;
        for (const auto& record : patch->GetAllRelatedPatchInfoSavedataList()) parts.insert(patchOf[record]);
        if (parts.size() < 2 || patch->GetQuantity() <= 0) continue;
        joined.push_back(patch);
        quantities.push_back(patch->GetQuantity() * int(parts.size()));
    }
    if (joined.empty()) return;
    EditPatches(kit, [&] {  // with its new quantity it may equal one more
        for (size_t i = 0; i < joined.size(); ++i) joined[i]->SetQuantityFromPatchInfo(quantities[i]);
    });
}

PatchInfoSavedata ClonePatchInfoSavedata(const PatchInfoSavedata& patchInfoSavedata) {
    PatchInfoSavedata copy = patchInfoSavedata;
    copy.originalVectorFileName = patchInfoSavedata.TryGetOriginalVectorFileName();
    copy.suggestedColor = patchInfoSavedata.GetSuggestedColors();
    return copy;
}

}  // namespace ostrel
