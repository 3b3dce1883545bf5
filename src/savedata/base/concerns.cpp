#include "savedata/base/concerns.h"

#include <algorithm>
#include <unordered_map>

namespace ostrel {
namespace {

struct Fields {
    std::string_view record;
    Concern concern;
    std::string_view names;
};

constexpr std::string_view kSave, kPatch = "patchProcessingData", kProduct = "uniforms", kCopy = "uniformReferences",
                                  kSubkit = "CSInfo", kOrdered3D = "ProductInfos", kPatch3D = "LogoInfos";

constexpr Fields kFields[] = {
    {kSave, Concern::Identity,
     "ID Code CodePrefix CodeFormatted RevisionData CreationDate ModificationDate FingerPrint LastSyncFingerprint "
     "LastFailedSyncDate Status AvoidDeletionIfLocalOnly __v __vServerAtLastSync isTempKit"},
    {kSave, Concern::Stamps,
     "OwnerID CreationUser CreationDeviceID ModificationUser ModificationDeviceID ModificationDeviceName"},

    {kSave, Concern::Customer, "STSInfo FromInbox PDFNotes"},
    {kSave, Concern::Attachments, "Attachments"},
    {kSave, Concern::Recipient, "RecipientBPID RecipientCompanyName"},
    {kSave, Concern::Order, "FollowSuggestions"},
    {kOrdered3D, Concern::Order, "ProductQuantity ExtraInfo"},
    {kPatch, Concern::Order, "quantity"},

    {kPatch, Concern::Making,
     "patchID patchApplicationType patchProcessingType SKU size dimension widthJunior heightJunior widthSenior "
     "heightSenior widthTagliaUnica heightTagliaUnica fontID fontColorID price patchColorPalette usedColors "
     "patchOptional"},
    {kPatch, Concern::Codes, "personalizationCodeJRTU personalizationCodeSR"},
    {kProduct, Concern::Making, "Price"},

    {kSave, Concern::Round, "WFStatus MessageHistory SerializedPatchDataOnSubmit"},
    {kPatch3D, Concern::Round, "ReplacedVectorFile"},
    {kSave, Concern::Permission, "freeCustomizationLabEnabled"},

    {kSave, Concern::Sale, "CSPatchWorkflow CSWorflow_StoreName CSCurrency CSTargetClubInfo"},
    {kSubkit, Concern::Sale, "SellAsKit HasJunior VisibleInCS"},
    {kProduct, Concern::Sale, "HasJunior VisibleInCS"},
    {kCopy, Concern::Sale, "HasJunior VisibleInCS"},
    {kSubkit, Concern::FinalPrices, "finalSubkitPrice finalSubkitPriceJR"},
    {kProduct, Concern::FinalPrices, "FinalPublishPrice FinalPublishPriceJR"},
    {kCopy, Concern::FinalPrices, "FinalPublishPrice FinalPublishPriceJR"},
};

using ByName = std::unordered_map<std::string_view, Concern>;

const std::unordered_map<std::string_view, ByName>& ByRecord() {
    static const auto concerns = [] {
        std::unordered_map<std::string_view, ByName> byRecord;
        for (const Fields& fields : kFields)
            for (std::string_view rest = fields.names; !rest.empty();) {
                const size_t length = std::min(rest.find(' '), rest.size());
                byRecord[fields.record][rest.substr(0, length)] = fields.concern;
                rest.remove_prefix(std::min(length + 1, rest.size()));
            }
        return byRecord;
    }();
    return concerns;
}

}  // namespace

Concern ConcernOf(std::string_view record, std::string_view field) {
    const auto fields = ByRecord().find(record);
    if (fields == ByRecord().end()) return Concern::Design;
    const auto found = fields->second.find(field);
    return found == fields->second.end() ? Concern::Design : found->second;
}

}  // namespace ostrel
