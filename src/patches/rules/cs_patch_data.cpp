#include "patches/rules/cs_patch_data.h"

#include <algorithm>

#include "engine/core/log.h"
#include "savedata/kit/forbidden_areas.h"

namespace ostrel {

void PatchInfoResults::AddOrUpdate(const std::shared_ptr<SavedataUniform>& uniform,
                                   std::shared_ptr<PatchInfoSavedata> patchInfo) {
    auto found = std::ranges::find(results, uniform, &PatchInfoResult::uniform);
    if (found == results.end()) found = results.insert(found, PatchInfoResult{uniform});
    found->patchInfos.push_back(std::move(patchInfo));
}

CSPatchData::CSPatchData(std::shared_ptr<SavedataKit> kit, const UniformAreaSaveData& area)
    : patchInfo(area.patchProcessingData),
      areaLogoType(area.logoType),
      areaType(area.areaType),
      outline(area.fontOutlineId),
      ownerKit(std::move(kit)),
      logoLibraryOrigin(area.originFromLogoLibrary),
      vectorOrigin(area.originFromVector) {
    if (areaLogoType != Enums::PatchTypeEnum::logo) return;
    if (const auto file = ownerKit->GetRelatedFileInfoByFilename(OrEmpty(patchInfo->logoFilename)))
        logoFP = file->FingerPrint;
}

void CSPatchData::AddUniform(const Uniform& uniform) {
    if (std::ranges::none_of(allUniformSaveData, [&](const Uniform& listed) { return listed->ID == uniform->ID; }))
        allUniformSaveData.push_back(uniform);
}

bool CSPatchData::RemoveUniform(const Uniform& uniform) {
    return std::erase(allUniformSaveData, uniform) > 0;
}

// --- where it stands

std::vector<PatchPlace> CSPatchData::FindPlaces(bool withEmptyAreas) const {
    const auto kit = OwnerKit();
    std::vector<PatchPlace> places;
    for (const Uniform& uniform : allUniformSaveData)
        for (const auto& area : uniform->areas)
            if ((withEmptyAreas || !area->IsEmpty()) && !(kit && IsForbidden(*kit, *area)) && Carries(*area))
                places.push_back({uniform, area});
    return places;
}

std::vector<PatchPlace> CSPatchData::GetPlaces() const {
    return FindPlaces(false);
}

std::vector<CSPatchData::Record> CSPatchData::GetAllRelatedPatchInfoSavedataList() const {
    std::vector<Record> records;
    for (const PatchPlace& place : GetPlaces()) records.push_back(place.area->patchProcessingData);
    return records;
}

PatchInfoResults CSPatchData::GetAllRelatedPatchInfosByUniform() const {
    PatchInfoResults results;
    for (const PatchPlace& place : FindPlaces(true))
        results.AddOrUpdate(place.uniform, place.area->patchProcessingData);
    return results;
}

std::vector<std::shared_ptr<UniformAreaSaveData>> CSPatchData::GetRelatedUniformAreaList() const {
    std::vector<std::shared_ptr<UniformAreaSaveData>> areas;
    for (const PatchPlace& place : FindPlaces(true)) areas.push_back(place.area);
    return areas;
}

std::vector<UniformAreaPairing> CSPatchData::GenerateParings(const PatchInfoResults& results) {
    std::vector<UniformAreaPairing> pairings;
    for (const PatchInfoResult& result : results.results) {
        UniformAreaPairing& pairing = pairings.emplace_back();
        pairing.uniformID = result.uniform->ID;
        for (const Record& record : result.patchInfos) pairing.areas.push_back(OrEmpty(record->areaName));
    }
    return pairings;
}

// --- writing

void CSPatchData::SetPatchID(const std::string& ID) {
    for (const Record& record : GetAllRelatedPatchInfoSavedataList()) {
        record->patchID = ID;
        engine::Log("<color=orange> Patch ID set to: " + ID + " </color>");
    }
}

void CSPatchData::SetFontID(int id) {
    for (const Record& record : GetAllRelatedPatchInfoSavedataList()) record->fontID = id;
}

void CSPatchData::SetFontColorID(const std::string& id) {
    for (const Record& record : GetAllRelatedPatchInfoSavedataList()) record->fontColorID = id;
}

void CSPatchData::SetQuantityFromPatchInfo(int quantity) {
    for (const Record& record : GetAllRelatedPatchInfoSavedataList()) record->quantity = quantity;
}

void CSPatchData::SetLogoLibraryID(const std::string& logoLibraryID) {
    for (const Record& record : GetAllRelatedPatchInfoSavedataList()) record->logoLibraryID = logoLibraryID;
}

std::vector<CSPatchData::Record> CSPatchData::GetTargets(const PatchInfoSavedata& data, bool singlePatch) const {
    if (!singlePatch) return GetAllRelatedPatchInfoSavedataList();
    if (allUniformSaveData.size() != 1)
        engine::LogError("Error in GetSinglePatchInfo: more than one uniform");
    else if (const auto area = allUniformSaveData.front()->GetAreaByName(OrEmpty(data.areaName)))
        return {area->patchProcessingData};
    engine::LogError("Error retrieving SinglePatchInfo for patch " + OrEmpty(data.areaName));
    return {};
}

void CSPatchData::SetPrice(const PatchInfoSavedata& data, float price, bool singlePatch) {
    for (const Record& record : GetTargets(data, singlePatch)) record->price = price;
}

void CSPatchData::SetDataFromPatchInfo(const PatchInfoSavedata& data, bool singlePatch) {
    const std::vector<Record> targets = GetTargets(data, singlePatch);
    for (const Record& record : targets) record->SetData(data, false);
    const std::string vector = OrEmpty(data.vectorFileName);
    if (targets.empty() || vector.empty() || ownerKit->RelatedFileInfoContains(vector)) return;
    ownerKit->RelatedFileInfos.push_back(
        std::make_shared<RelatedFileInfo>(vector, data.TryGetOriginalVectorFileName()));
}

void CSPatchData::UpdateRelatedUniformAreaVectorInfo() {
    for (const auto& area : GetRelatedUniformAreaList()) {
        area->originFromVector = patchInfo->generatedFromVectorFile;
        area->originFromLogoLibrary = patchInfo->generatedFromLogoLibrary;
        area->vectorFileName = OrEmpty(patchInfo->vectorFileName);
        area->originalVectorFileName = OrEmpty(patchInfo->originalVectorFileName);
    }
}

std::shared_ptr<SerializedCSPatchData> CSPatchData::Serialize() const {
    auto snapshot = std::make_shared<SerializedCSPatchData>();
    snapshot->patchInfo = engine::json::CopyShared(*patchInfo);
    snapshot->areaLogoType = areaLogoType;
    snapshot->areaType = areaType;
    snapshot->uniformAreaPairings = GenerateParings(GetAllRelatedPatchInfosByUniform());
    return snapshot;
}

}  // namespace ostrel
