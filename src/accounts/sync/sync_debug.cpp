// What the developer's switches and aids do to the synchronisation.
#include "accounts/sync/cloud_sync_manager.h"
#include "central/manager/gameplay_manager.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/text/text.h"

namespace ostrel {

engine::Routine CloudSyncManager::DebugDelay(RequestKind kind, bool isResponse) {
    const auto draw = [](float least, float most) { return least + (most - least) * engine::Random::Shared().Unit(); };
    std::optional<float> seconds;
    std::string what = isResponse ? "response" : "request";
    if (kind == RequestKind::Transfer && !isResponse && debug_DelayInRequests)
        seconds = draw(debug_RequestMinDelay, debug_RequestMaxDelay);
    if (kind == RequestKind::Contents && (isResponse ? debug_DelayInTOCResponse : debug_DelayInTOCRequest)) {
        seconds = draw(debug_TOCMinDelay, debug_TOCMaxDelay);
        what = "TOC " + what;
    }
    if (kind == RequestKind::Inbox &&
        (isResponse ? debug_AcceptFromInboxResponseDelay : debug_AcceptFromInboxRequestDelay))
        seconds = draw(debug_AcceptFromInboxMinDelay, debug_AcceptFromInboxMaxDelay);
    if (!seconds) co_return;
    if (debug_LogDelays) engine::Log(engine::Format("Delay {0} by: {1} seconds", what, *seconds));
    co_await engine::Seconds(*seconds);
}

void CloudSyncManager::DebugSpoil(engine::HttpReply& reply) const {
    if (reply.outcome == engine::HttpOutcome::ConnectionError) return;
    if (debug_RandomNetworkError && engine::Random::Shared().Unit() < debug_NetworkErrorChance) {
        engine::Log("Random Network Error");
        reply = engine::HttpReply::Failure("Random Network Error");
    } else if (debug_RandomFailInRequest && engine::Random::Shared().Unit() < debug_RandomFailChance) {
        engine::Log("Random Reponse Code");
        reply = engine::HttpReply::Answer(debug_RandomFailErrorCode);
    }
}

void CloudSyncManager::Debug_TriggerConflictOnSavedata() {
    if (const Save save = GameplayManager::Self()->CurrentSavedata().GetSaveByID(debug_triggerConflictSaveID))
        Start(HandleConflictInSaveData(save));
}

void CloudSyncManager::PrintAllOperationsToPerform() const {
    engine::Log(engine::Format("<color=orange> Sync Operations to Perform: {0}</color>",
                               m_operations.OperationsToPerformCount()));
    for (const auto& [place, operation] : m_operations.OperationsToPerform())
        engine::Log(engine::Format("{0} - {1} - {2}", engine::MemberName(operation->operation),
                                   engine::MemberName(operation->saveType), operation->saveID));
}

void CloudSyncManager::RetryFailedOperation(const std::string& saveID) {
    engine::Log("Retry Failed Operation - " + saveID);
    const Operation failed = m_operations.GetFailedOperation(saveID);
    if (!failed) return engine::LogError("OperationsFailed doesn't contain " + saveID + " - Retry Operation failed");
    // Without the files, the transaction and the callbacks of the first attempt.
    const auto again = std::make_shared<CloudSyncOperation>(saveID, failed->teamID, failed->saveType, failed->localSave,
                                                            failed->operation);
    again->cloudFingerprint = failed->cloudFingerprint;
    again->localContent = failed->localContent;
    again->replacesEdits = failed->replacesEdits;
    if (!failed->isSendToStore && !failed->isNewRevisionFirstSync) AddToPerform(again);
    m_operations.RemoveFromFailed(saveID);
}

}  // namespace ostrel
