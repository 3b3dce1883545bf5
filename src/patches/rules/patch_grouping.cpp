#include "patches/rules/patch_grouping.h"

#include <algorithm>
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

// Nothing for letters. Patches with another one are never alike.
std::string LogoOf(const CSPatchData& patch) {
    if (patch.LogoType() != Enums::PatchTypeEnum::logo) return {};
    return patch.LogoFP().empty() ? OrEmpty(patch.PatchInfo()->logoFilename) : patch.LogoFP();
}

bool HasSameOutline(const UniformAreaSaveData& a, const UniformAreaSaveData& b) {
    return !IsLettering(a.logoType) || a.fontOutlineId == b.fontOutlineId;
}

// Of what looks alike, before it is grouped: one without a code would else join others that have another code, or
// another outline and none either, and bring them the code of its own.
void ShareCodesOfLooks(const std::shared_ptr<SavedataKit>& kit) {
    using Place = std::pair<std::shared_ptr<UniformAreaSaveData>, CSPatchData>;
    std::unordered_map<std::string, std::vector<Place>> withSameLogo;
    for (const auto& uniform : kit->GetAllUniforms())
        for (const auto& area : uniform->areas) {
            if (area->IsEmpty() || IsForbidden(*kit, *area)) continue;
            CSPatchData patch(kit, *area);
            withSameLogo[LogoOf(patch)].emplace_back(area, std::move(patch));
        }
    const auto codeOf = [](const auto& area) -> auto& {
        return area->patchProcessingData->personalizationCodeJRTU;
    };
    for (const auto& [logo, places] : withSameLogo)
        for (const auto& [coded, patch] : places) {
            if (OrEmpty(codeOf(coded)).empty()) continue;
            for (const auto& [area, own] : places)
                if (OrEmpty(codeOf(area)).empty() && HasSameOutline(*area, *coded) && patch.Carries(*area))
                    codeOf(area) = codeOf(coded);
        }
}

using Record = CSPatchData::Record;
using Records = std::vector<Record>;

std::vector<Records> RecordsByPatch(const std::shared_ptr<SavedataKit>& kit) {
    std::vector<Records> patches;
    for (const auto& patch : GroupPatchesAsStored(kit)) patches.push_back(patch->GetAllRelatedPatchInfoSavedataList());
    return patches;
}

bool Has(const Records& records, const Record& record) {
    return std::ranges::count(records, record) > 0;
}

bool HasPieces(const Record& record) {
    return record->quantity > 0;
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
    std::unordered_map<std::string, CSPatchList> withSameLogo;
    for (const auto& uniform : kit->GetAllUniforms()) {
        for (const auto& area : uniform->areas) {
            if (area->IsEmpty() || IsForbidden(*kit, *area)) continue;
            const auto own = std::make_shared<CSPatchData>(kit, *area);
            CSPatchList& alike = withSameLogo[LogoOf(*own)];
            auto found = std::ranges::find_if(alike, [&](const auto& patch) { return patch->Carries(*area); });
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
    ShareCodesOfLooks(kit);
    CSPatchList patches = GroupPatchesAsStored(kit);
    for (const auto& patch : patches) {
        const auto records = patch->GetAllRelatedPatchInfoSavedataList();
        ShareCode(records, &PatchInfoSavedata::personalizationCodeJRTU);
        ShareCode(records, &PatchInfoSavedata::personalizationCodeSR);
    }
    return patches;
}

void EditPatches(const std::shared_ptr<SavedataKit>& kit, const std::function<void()>& edit) {
    std::vector<Records> formers = RecordsByPatch(kit);
    if (std::ranges::none_of(formers, [](const Records& former) { return HasPieces(former.front()); })) return edit();
    std::unordered_map<Record, PatchInfoSavedata> before;
    for (const Records& former : formers)
        for (const Record& record : former) before.try_emplace(record, *record);
    const auto isAsBefore = [&](const Record& record) {
        return before.contains(record) && engine::json::Equal(*record, before.at(record));
    };
    edit();

    // The pieces stay with an area that is as it was, or else with the first one. What has left their patch has none.
    const std::vector<Records> patches = RecordsByPatch(kit);
    const auto patchOf = [&](const Record& record) {
        return std::ranges::find_if(patches, [&](const Records& patch) { return Has(patch, record); });
    };
    for (Records& former : formers) {
        std::erase_if(former, [&](const Record& record) { return patchOf(record) == patches.end(); });
        if (former.empty()) continue;
        const auto unchanged = std::ranges::find_if(former, isAsBefore);
        const auto home = patchOf(unchanged == former.end() ? former.front() : *unchanged);
        for (const Record& record : former)
            if (!Has(*home, record) && !isAsBefore(record)) record->quantity = 0;
    }

    // Equal patches are one from now on, with the pieces of all.
    std::vector<std::pair<Record, int>> sums;
    for (const Records& patch : patches) {
        const auto parts = std::ranges::count_if(formers, [&](const Records& former) {
            return std::ranges::any_of(patch, [&](auto& record) { return HasPieces(record) && Has(former, record); });
        });
        for (const Record& record : patch)
            if (parts > 1 && HasPieces(record)) sums.emplace_back(record, record->quantity * int(parts));
    }
    if (!sums.empty())
        EditPatches(kit, [&] {  // a sum may be the quantity of one more
            for (const auto& [record, sum] : sums) record->quantity = sum;
        });

    // What has no pieces is one with an ordered patch that looks like it, as soon as either was edited.
    const CSPatchList after = GroupPatchesAsStored(kit);
    for (const auto& patch : after) {
        const Record& own = patch->PatchInfo();
        UniformAreaSaveData area = *patch->GetPlaces().front().area;
        const auto isSame = [&](const auto& other) {
            area.patchProcessingData = std::make_shared<PatchInfoSavedata>(*own);
            area.patchProcessingData->quantity = other->GetQuantity();
            return HasPieces(other->PatchInfo()) && !(isAsBefore(own) && isAsBefore(other->PatchInfo())) &&
                   other->Carries(area);
        };
        const auto ordered = HasPieces(own) ? after.end() : std::ranges::find_if(after, isSame);
        if (ordered != after.end()) patch->SetQuantityFromPatchInfo((*ordered)->GetQuantity());
    }
}

PatchSteps::PatchSteps(std::shared_ptr<SavedataKit> kit, const SavedataUniform& edited) : m_kit(std::move(kit)) {
    for (const auto& uniform : m_kit->GetAllUniforms())
        for (const auto& area : uniform->areas)
            m_atFirst.push_back({area, *area, *area->patchProcessingData, uniform->ID == edited.ID});
}

void PatchSteps::Edit(const std::function<void()>& edit) const {
    for (const AtFirst& first : m_atFirst) {
        if (!first.isEdited) {
            first.area->patchProcessingData->quantity = first.record.quantity;
            continue;
        }
        const std::string name = first.area->areaName;  // free areas are numbered anew
        *first.area = first.shown;
        first.area->areaName = name;
        *first.area->patchProcessingData = first.record;
    }
    EditPatches(m_kit, edit);
}

PatchInfoSavedata ClonePatchInfoSavedata(const PatchInfoSavedata& patchInfoSavedata) {
    PatchInfoSavedata copy = patchInfoSavedata;
    copy.originalVectorFileName = patchInfoSavedata.TryGetOriginalVectorFileName();
    copy.suggestedColor = patchInfoSavedata.GetSuggestedColors();
    return copy;
}

}  // namespace ostrel
