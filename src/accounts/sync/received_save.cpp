#include "accounts/sync/received_save.h"

#include "accounts/sync/cloud_sync_operation.h"
#include "accounts/sync/sync_records.h"
#include "central/storage/own_names.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "foundation/text_catalog.h"
#include "savedata/kit/club_prices.h"

namespace ostrel {
namespace {

// As json::ReadWithin counts. A guest sends a few dozen products: more of anything would only keep the shop waiting.
constexpr size_t kLargestSave = 32 << 20, kLargestRequest = 1 << 20;
constexpr size_t kMostProducts = 1000;  // or designs: each takes its pictures into memory
// Of one design in a request. The 3D designer draws a text in 40 ms and 10 MB, and the design anew for each colour.
constexpr size_t kMostPatches = 60, kMostColours = 300;
constexpr size_t kMostOrderEntries = 10;  // one a product; the review shows a row for each

// An accepted request that no device has edited yet: the service does not mark it.
template <class SaveRecord>
bool WasSentTo(const SaveRecord& save, const std::string& shop) {
    return !shop.empty() && save.STSInfo && save.STSInfo->targetStoreID == shop && save.OwnerID != shop &&
           !IsInInbox(save.WFStatus);
}

// What the service has was made, and belongs to whom the service says.
void SetAnew(SavedataTeam& team, const std::string&) {
    team.Kits.clear();  // what lies in a team is sent by itself
    team.Setups.clear();
}
void SetAnew(SavedataCustomBundle& bundle, const std::string& shop) {
    bundle.FromInbox |= WasSentTo(bundle, shop);
    if (bundle.IsRevision()) bundle.RevisionData->SetRevisionCreationProcedureSucceded();
}
void SetAnew(SavedataKit& kit, const std::string& shop) {
    kit.FromInbox |= WasSentTo(kit, shop);
    if (kit.IsRevision()) kit.RevisionData->SetRevisionCreationProcedureSucceded();
    kit.isTempKit = false;  // those are stored in no team
}

// What the shop settles in the club shop: prices, and how each patch is made.
void ForgetOrder(SavedataKit& kit) {
    kit.SerializedPatchDataOnSubmit = nullptr;
    for (const auto& subkit : kit.GetAllSubkits()) {
        const Enums::SubkitCategory category = subkit->GetCSSubkitCategory();
        subkit->CSInfo = std::make_shared<SubkitCSInfo>();
        subkit->SetCSSubkitCategory(category);  // the customer has chosen it, in the kit builder
    }
    ClearFinalPrices(kit);
    for (const auto& uniform : kit.GetAllUniforms()) {
        uniform->Price = 0;
        for (const auto& area : uniform->areas) area->patchProcessingData->ResetPatchInfoKeepData(true, false);
    }
}

// A request brings a design. A stranger says neither what it revises, nor how it is made, what it costs and who gets
// the order.
void SetAnewInRequest(SavedataTeam&) {}
void SetAnewInRequest(SavedataCustomBundle& bundle) {
    bundle.RevisionData = nullptr;
}
void SetAnewInRequest(SavedataKit& kit) {
    kit.RevisionData = nullptr;
    kit.CSPatchWorkflow = Enums::CSPatchWorkflow::NONE;
    kit.CSTargetClubInfo = nullptr;
    kit.RecipientBPID.clear();
    kit.RecipientCompanyName.clear();
    ForgetOrder(kit);
    kit.SetFreeCustomizationLabEnabled(false);
}

size_t CountProducts(const SavedataTeam&) {
    return 0;
}
size_t CountProducts(const SavedataCustomBundle& bundle) {
    return bundle.Customs.size();
}
size_t CountProducts(const SavedataKit& kit) {
    return kit.GetAllUniforms().size() + kit.GetAllUniformRefs().size();
}

bool HasTooManyParts(const SavedataCustom& design) {
    using D = SavedataCustom;
    size_t colours = 0;
    for (const auto list :
         {&D::ShirtAreaNames, &D::ShirtTemplateColors, &D::ShirtAreaColoreNames, &D::ShirtHeroAreaNames,
          &D::ShortsAreaNames, &D::ShortsTemplateColors, &D::ShortsAreaColoreNames, &D::ShortsHeroAreaNames,
          &D::SocksTemplateColors, &D::SocksAreaColoreNames, &D::SocksHeroAreaNames})
        colours += (design.*list).size();
    const size_t orderEntries = design.CustomFlowInfo ? design.CustomFlowInfo->ProductInfos.size() : 0;
    return design.AllPatches().size() > kMostPatches || colours > kMostColours || orderEntries > kMostOrderEntries;
}

bool HasTooManyParts(const ICloudSave&) {
    return false;
}
bool HasTooManyParts(const SavedataCustomBundle& bundle) {
    return std::ranges::any_of(bundle.Customs, [](const auto& design) { return HasTooManyParts(*design); });
}

template <class SaveRecord>
std::shared_ptr<SaveRecord> ReadUsable(const std::string& reply, const SaveFileInfo& file, std::string& reason) {
    const bool isRequest = IsInInbox(WorkflowStatus(file.WFStatus));
    const size_t largest = isRequest ? kLargestRequest : kLargestSave;
    const auto read = engine::json::ReadWithin<SaveReply<SaveRecord>>(largest, reply, &reason);
    if (!read) return nullptr;
    const std::shared_ptr<SaveRecord> save = read->Payload;
    if (!save || save->ID != file.SaveID) {
        reason = "no record of this save";
        return nullptr;
    }
    for (const auto& related : save->RelatedFileInfos) {
        if (own_names::IsUsableFile(related->FileName, save->ID)) continue;
        reason = "no file can have the name \"" + related->FileName + "\"";
        return nullptr;
    }
    if (CountProducts(*save) > kMostProducts) {
        reason = "it has too many products";
        return nullptr;
    }
    if (isRequest && HasTooManyParts(*save)) {
        reason = "a design has too many products, logos, texts or colours";
        return nullptr;
    }
    return save;
}

// Only that it is there, and since when. It names no shop: it can be refused, not accepted.
template <class SaveRecord>
std::shared_ptr<SaveRecord> WithoutContent(const SaveFileInfo& file) {
    const auto save = std::make_shared<SaveRecord>();
    save->ID = file.SaveID;
    if constexpr (requires { save->STSInfo; }) {
        save->STSInfo = std::make_shared<SendToStoreInfo>();
        save->STSInfo->user_Name = TextOf("STS_INBOX_UNREADABLE");
        save->STSInfo->sendDate = file.CreationDate;
    }
    return save;
}

template <class SaveRecord>
std::shared_ptr<ICloudSave> Read(const std::string& reply, const SaveFileInfo& file, std::string& reason) {
    std::shared_ptr<SaveRecord> save = ReadUsable<SaveRecord>(reply, file, reason);
    const bool isRequest = IsInInbox(WorkflowStatus(file.WFStatus));
    if (!save && !isRequest) return nullptr;
    if (!save) {
        engine::LogWarning("The request " + file.SaveID + " cannot be used: " + std::exchange(reason, {}));
        save = WithoutContent<SaveRecord>(file);
    }
    if (isRequest) {
        SetAnewInRequest(*save);
        save->ClearAllAttachmentsData();
        // Until the shop has answered, all messages are the stranger's, whoever he says has written them.
        if (file.WFStatus == int(WorkflowStatus::INBOX)) save->MessageHistory = std::make_shared<SaveMessageHistory>();
        save->SetWorkflowStatus(WorkflowStatus(file.WFStatus));  // else it would lie in the inbox and not show
    }
    SetAnew(*save, file.ShopID);
    save->SetAvoidDeletionIfLocalOnly(false);  // another device has fetched it to look at it, not this one
    save->FingerPrint = file.FingerPrint;
    save->SetOwnerUserID(file.ShopID, true);
    save->SetSyncVersion(file.syncVersion);
    save->SetServerOverrideSyncVersion(file.serverVersion);
    return save;
}

}  // namespace

std::shared_ptr<ICloudSave> ReadReceivedSave(const std::string& reply, const SaveFileInfo& file, std::string& reason) {
    if (!own_names::IsUsableID(file.SaveID)) {
        reason = "no folder can be named after this ID";
        return nullptr;
    }
    switch (Enums::CloudSaveType(file.SaveType)) {
        case Enums::CloudSaveType::TEAM:
            return Read<SavedataTeam>(reply, file, reason);
        case Enums::CloudSaveType::CUSTOMBUNDLE:
            return Read<SavedataCustomBundle>(reply, file, reason);
        case Enums::CloudSaveType::KIT:
            return Read<SavedataKit>(reply, file, reason);
    }
    reason = "TYPE UNSUPPORTED";
    return nullptr;
}

}  // namespace ostrel
