#include "patches/rules/submitted_patches.h"

#include <tuple>

#include "engine/core/log.h"
#include "foundation/log_manager.h"

namespace ostrel {
namespace {

// In the kit's snapshot; null when it has no such entry.
template <class Test>
const SerializedCSPatchData* FindSnapshot(const SavedataKit& kit, Test test) {
    if (!kit.SerializedPatchDataOnSubmit) return nullptr;
    for (const auto& snapshot : kit.SerializedPatchDataOnSubmit->allSerializedCSPatchData)
        if (test(*snapshot)) return snapshot.get();
    return nullptr;
}

const SerializedCSPatchData* GetOriginalPatchDataByPatchID(const CSPatchData& patchData) {
    const std::string id = patchData.GetPatchID();
    engine::Log("Patch data ID: \"" + id + "\"");
    if (id.empty()) {
        engine::Log("Patch data ID is EMPTY or null. Return NULL");
        return nullptr;
    }
    return FindSnapshot(*patchData.OwnerKit(), [&](const auto& snapshot) { return snapshot.patchInfo->patchID == id; });
}

const SerializedCSPatchData* GetOriginalPatchDataByPairing(const SavedataKit& kit, const std::string& uniformID,
                                                           const std::string& areaName) {
    return FindSnapshot(kit,
                        [&](const auto& snapshot) { return snapshot.ContainsUniformAreaPairing(uniformID, areaName); });
}

std::shared_ptr<UniformAreaSaveData> RestoreArea(const SerializedCSPatchData& snapshot, const std::string& areaName) {
    auto area = std::make_shared<UniformAreaSaveData>();
    area->areaName = areaName;
    area->areaType = snapshot.areaType;
    return area;
}

void MakePicturesDue(SavedataUniform& uniform) {
    uniform.MD5FigurinoFront = uniform.MD5FigurinoBack = "";
}

void ApplyToArea(SavedataUniform& uniform, const std::string& areaName, const SerializedCSPatchData& snapshot) {
    auto area = uniform.GetAreaByName(areaName);
    if (!area) area = uniform.areas.emplace_back(RestoreArea(snapshot, areaName));
    PatchInfoSavedata& record = *area->patchProcessingData;
    record.SetData(*snapshot.patchInfo, true);
    record.patchID = snapshot.patchInfo->patchID;  // gone with what stood there, as the area's name
    record.areaName = areaName;
    if (LogManager::Self().EditedByLabVerboseLog)
        engine::Log("ApplyPatchData - Override FileName: " + area->logoFileName + " -> " +
                    OrEmpty(record.logoFilename));
    // What stands there now may be of another kind, or in another font, which the area would give to its record again.
    const auto looks = [&] { return std::tuple(area->logoType, area->fontId, area->fontColorId, area->logoFileName); };
    const auto before = looks();
    if (area->logoFileName != OrEmpty(record.logoFilename)) area->logoScale = {0, 0, 0};  // placed as a new logo is
    area->logoType = snapshot.areaLogoType;
    area->fontId = record.fontID;
    area->fontColorId = OrEmpty(record.fontColorID);
    area->logoFileName = OrEmpty(record.logoFilename);
    if (looks() != before) MakePicturesDue(uniform);
    area->originFromVector = record.generatedFromVectorFile;
    area->originFromLogoLibrary = record.generatedFromLogoLibrary;
    area->vectorFileName = OrEmpty(record.vectorFileName);
    area->originalVectorFileName = OrEmpty(record.originalVectorFileName);
}

void ApplyPatchData(SavedataKit& kit, const SerializedCSPatchData& snapshot) {
    for (const UniformAreaPairing& pairing : snapshot.uniformAreaPairings)
        if (const auto uniform = kit.GetUniformByID(pairing.uniformID))
            for (const std::string& areaName : pairing.areas) ApplyToArea(*uniform, areaName, snapshot);
}

}  // namespace

std::shared_ptr<SerializedKitPatchData> SerializePatches(const CSPatchList& patches) {
    auto snapshot = std::make_shared<SerializedKitPatchData>();
    for (const auto& patch : patches) snapshot->allSerializedCSPatchData.push_back(patch->Serialize());
    return snapshot;
}

void ResetAllPatchesToOriginal(SavedataKit& kit) {
    for (const auto& uniform : kit.GetAllUniforms()) {
        const auto isAdded = [&](const auto& area) {
            return !area->IsEmpty() && !GetOriginalPatchDataByPairing(kit, uniform->ID, area->areaName);
        };
        if (std::erase_if(uniform->areas, isAdded) > 0) MakePicturesDue(*uniform);
    }
    for (const auto& snapshot : kit.SerializedPatchDataOnSubmit->allSerializedCSPatchData) {
        if (snapshot->areaType == AreaType::FreeAreaLab) kit.SetFreeCustomizationLabEnabled(true);  // as it was then
        ApplyPatchData(kit, *snapshot);
    }
}

bool ResetSinglePatchToOriginal(const CSPatchData& patch) {
    const SerializedCSPatchData* snapshot = GetOriginalPatchDataByPatchID(patch);
    if (!snapshot) return false;
    SavedataKit& kit = *patch.OwnerKit();
    const std::vector<PatchPlace> places = patch.GetPlaces();  // before the lead changes
    ApplyPatchData(kit, *snapshot);
    for (const auto& [uniform, area] : places) {
        if (snapshot->ContainsUniformAreaPairing(uniform->ID, area->areaName)) continue;
        if (const auto* former = GetOriginalPatchDataByPairing(kit, uniform->ID, area->areaName))
            ApplyToArea(*uniform, area->areaName, *former);
    }
    return true;
}

}  // namespace ostrel
