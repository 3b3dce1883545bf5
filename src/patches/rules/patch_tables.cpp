#include "patches/rules/patch_tables.h"

#include <algorithm>
#include <ranges>

#include "engine/core/text/text.h"
#include "foundation/configuration/shipped_table.h"

namespace ostrel {
namespace {

struct PatchWorkflowTable {
    std::vector<PatchWorkflowDescriptor> workflows;
    JSON_FIELDS(workflows)
};

}  // namespace

std::optional<std::string> PatchProcessingType::GetSKU(Enums::PatchDimension dimension) const {
    for (const auto& subType : patchSubTypes)
        if (patchSubTypes.size() == 1 || subType.dimension == dimension) return subType.SKU;
    return std::nullopt;
}

const PatchProcessingType* PatchesProcessingDescriptor::Find(Enums::PatchApplicationTypeEnum application,
                                                             Enums::PatchProcessingTypeEnum processing) const {
    for (const auto& type : patchTypes)
        for (const auto& candidate : type.patchProcessingTypes)
            if (type.patchApplication == application && candidate.processingType == processing) return &candidate;
    return nullptr;
}

std::optional<PatchProcess> PatchesProcessingDescriptor::FindProcessOf(const std::string& sku) const {
    for (const auto& type : patchTypes)
        for (const auto& processing : type.patchProcessingTypes)
            for (const auto& subType : processing.patchSubTypes)
                if (subType.SKU == sku)
                    return PatchProcess{type.patchApplication, processing.processingType, subType.dimension};
    return std::nullopt;
}

std::vector<std::string> PatchesProcessingDescriptor::GetAllPossiblePatchSKU(Enums::PatchTypeEnum logoType,
                                                                             const PatchProcess& process) const {
    std::vector<std::string> skus;
    for (const auto& type : patchTypes) {
        if (type.patchApplication != process.application) continue;
        for (const auto& processing : type.patchProcessingTypes) {
            if (std::ranges::count(processing.allowedLogoTypes, logoType) == 0) continue;
            if (process.processing && process.processing != processing.processingType) continue;
            for (const auto& subType : processing.patchSubTypes)
                if (!process.dimension || process.dimension == subType.dimension) skus.push_back(subType.SKU);
        }
    }
    return skus;
}

std::vector<std::string> PatchesProcessingDescriptor::GetAllDefaultPatchSKUs(bool trimSKUString) const {
    std::vector<std::string> skus;
    for (const auto& type : patchTypes)
        for (const auto& processing : type.patchProcessingTypes)
            for (const auto& subType : processing.patchSubTypes)
                skus.push_back(trimSKUString ? engine::Trim(subType.SKU) : subType.SKU);
    return skus;
}

bool PatchesProcessingDescriptor::IsGenericCode(const std::string& code) const {
    return std::ranges::count(GetAllDefaultPatchSKUs(true), engine::Trim(code)) > 0;
}

const PatchesProcessingDescriptor& AllPossiblePatchDescriptors() {
    static const auto catalogue = ReadShippedTable<PatchesProcessingDescriptor>("PatchProcessing.json");
    return catalogue;
}

const std::vector<PatchWorkflowEntry>& PatchWorkflowDescriptor::EntriesOf(
    Enums::PatchApplicationTypeEnum application) const {
    static const std::vector<PatchWorkflowEntry> none;
    switch (application) {
        case Enums::PatchApplicationTypeEnum::StampaACaldo:
            return patchWorkflowEntriesSAC;
        case Enums::PatchApplicationTypeEnum::Serigrafia:
            return patchWorkflowEntriesSER;
        case Enums::PatchApplicationTypeEnum::Ricamo:
            return patchWorkflowEntriesRIC;
        default:
            return none;
    }
}

const PatchWorkflowDescriptor* GetWFDescriptor(Enums::CSPatchWorkflow workflow) {
    static const auto table = ReadShippedTable<PatchWorkflowTable>("PatchWorkflows.json");
    const auto found = std::ranges::find(table.workflows, workflow, &PatchWorkflowDescriptor::patchWorkflowType);
    return found == table.workflows.end() ? nullptr : &*found;
}

const PatchWorkflowEntry* GetPatchWorkflowEntry(Enums::CSPatchWorkflow workflow,
                                                Enums::PatchApplicationTypeEnum application,
                                                Enums::PatchProcessingTypeEnum processing) {
    if (const auto* descriptor = GetWFDescriptor(workflow))
        for (const auto& entry : descriptor->EntriesOf(application) | std::views::reverse)
            if (entry.processingType == processing) return &entry;
    return nullptr;
}

}  // namespace ostrel
