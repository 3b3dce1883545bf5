#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/records/record.h"
#include "foundation/enums.h"
#include "foundation/product_enums.h"

// How a club-shop patch can be produced, and which questions each workflow asks about it. Both are tables in
// data/tables, read at first use.
namespace ostrel {

inline constexpr int kDefaultMaxPatchColors = 10;

// --- the processing catalogue

struct PatchProcessingSubTypeDescriptor {
    Enums::PatchDimension dimension = Enums::PatchDimension::None;
    std::string SKU;
    JSON_FIELDS(dimension, SKU)
};

struct PatchProcessingType {
    Enums::PatchProcessingTypeEnum processingType = Enums::PatchProcessingTypeEnum::None;
    std::string processingName;
    std::vector<Enums::PatchTypeEnum> allowedLogoTypes;
    std::vector<PatchProcessingSubTypeDescriptor> patchSubTypes;

    // A single sub-type serves every dimension.
    std::optional<std::string> GetSKU(Enums::PatchDimension dimension) const;
    JSON_FIELDS(processingType, processingName, allowedLogoTypes, patchSubTypes)
};

struct PatchApplicationType {
    Enums::PatchApplicationTypeEnum patchApplication = Enums::PatchApplicationTypeEnum::None;
    std::string applicationName;
    std::vector<PatchProcessingType> patchProcessingTypes;
    JSON_FIELDS(patchApplication, applicationName, patchProcessingTypes)
};

// The choices made so far; what is left out is still open.
struct PatchProcess {
    Enums::PatchApplicationTypeEnum application = Enums::PatchApplicationTypeEnum::None;
    std::optional<Enums::PatchProcessingTypeEnum> processing;
    std::optional<Enums::PatchDimension> dimension;
};

struct PatchesProcessingDescriptor {
    std::vector<PatchApplicationType> patchTypes;

    const PatchProcessingType* Find(Enums::PatchApplicationTypeEnum application,
                                    Enums::PatchProcessingTypeEnum processing) const;
    std::optional<PatchProcess> FindProcessOf(const std::string& sku) const;
    // Every SKU to which these choices can still lead.
    std::vector<std::string> GetAllPossiblePatchSKU(Enums::PatchTypeEnum logoType, const PatchProcess& process) const;
    std::vector<std::string> GetAllDefaultPatchSKUs(bool trimSKUString) const;
    // A SKU in place of a personalisation code: neither the library nor the server has to know it.
    bool IsGenericCode(const std::string& code) const;
    JSON_FIELDS(patchTypes)
};

const PatchesProcessingDescriptor& AllPossiblePatchDescriptors();

// --- the workflows

struct PatchWorkflowEntry {
    NAMED_MEMBER_ENUM(PatchRequirement, Mandatory = 0, Optional = 1, Missing = 2)  // Missing: not asked

    struct HeightWidthSettings {
        PatchRequirement widthRequirement = PatchRequirement::Missing;
        PatchRequirement heightRequirement = PatchRequirement::Missing;
        JSON_FIELDS(widthRequirement, heightRequirement)
    };

    Enums::PatchApplicationTypeEnum applicationType = Enums::PatchApplicationTypeEnum::None;
    Enums::PatchProcessingTypeEnum processingType = Enums::PatchProcessingTypeEnum::None;
    PatchRequirement dimensionRequirement = PatchRequirement::Missing;
    std::vector<Enums::PatchDimension> availableDimensions;
    PatchRequirement sizeRequirement = PatchRequirement::Missing;  // one size, or junior and senior
    HeightWidthSettings heightWidthSettings;
    std::vector<OstrelFontType> AvailableFontID;
    PatchRequirement colorRequirement = PatchRequirement::Missing;
    bool overrideMaxC = false;
    int overrideMaxColorNumber = 0;
    PatchRequirement minQuantityRequirement = PatchRequirement::Missing;
    int minQuantity = 0;

    int MaxColors() const { return overrideMaxC ? overrideMaxColorNumber : kDefaultMaxPatchColors; }
    JSON_FIELDS(applicationType, processingType, dimensionRequirement, availableDimensions, sizeRequirement,
                heightWidthSettings, AvailableFontID, colorRequirement, overrideMaxC, overrideMaxColorNumber,
                minQuantityRequirement, minQuantity)
};

inline bool IsMandatory(PatchWorkflowEntry::PatchRequirement requirement) {
    return requirement == PatchWorkflowEntry::PatchRequirement::Mandatory;
}
inline bool IsAsked(PatchWorkflowEntry::PatchRequirement requirement) {
    return requirement != PatchWorkflowEntry::PatchRequirement::Missing;
}

struct PatchWorkflowDescriptor {
    Enums::CSPatchWorkflow patchWorkflowType = Enums::CSPatchWorkflow::NONE;
    std::vector<PatchWorkflowEntry> patchWorkflowEntriesSAC;  // heat transfer
    std::vector<PatchWorkflowEntry> patchWorkflowEntriesSER;  // screen print
    std::vector<PatchWorkflowEntry> patchWorkflowEntriesRIC;  // embroidery

    const std::vector<PatchWorkflowEntry>& EntriesOf(Enums::PatchApplicationTypeEnum application) const;
    JSON_FIELDS(patchWorkflowType, patchWorkflowEntriesSAC, patchWorkflowEntriesSER, patchWorkflowEntriesRIC)
};

// Null for NONE, and for what the workflow does not produce.
const PatchWorkflowDescriptor* GetWFDescriptor(Enums::CSPatchWorkflow workflow);
const PatchWorkflowEntry* GetPatchWorkflowEntry(Enums::CSPatchWorkflow workflow,
                                                Enums::PatchApplicationTypeEnum application,
                                                Enums::PatchProcessingTypeEnum processing);

}  // namespace ostrel
