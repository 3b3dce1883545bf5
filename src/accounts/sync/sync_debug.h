#pragma once
#include <string>

namespace ostrel {

// Switches for a developer who wants to watch the synchronisation, or to make its line bad. No code turns them on.
struct SyncDebugSwitches {
    bool OverrideCloudSyncEndpoint = false;
    std::string overrideCloudSyncEndpoint = "http://127.0.0.1:8080/sync/";

    bool debugMode = false;  // off at each start; without it none of those below acts
    bool debug_PauseSyncOpRetrieval = false;
    bool debug_AutoPauseOpRetrieval = false;  // pauses again after each frame: one operation at a time
    bool debug_DisableBackgroundSyncProcedure = false;
    std::string debug_triggerConflictSaveID;

    // Seconds, drawn between the two bounds.
    bool debug_DelayInRequests = false, debug_LogDelays = false;
    float debug_RequestMinDelay = 0, debug_RequestMaxDelay = 0;
    bool debug_DelayInTOCRequest = false, debug_DelayInTOCResponse = false;
    float debug_TOCMinDelay = 0, debug_TOCMaxDelay = 0;
    bool debug_AcceptFromInboxRequestDelay = false, debug_AcceptFromInboxResponseDelay = false;
    float debug_AcceptFromInboxMinDelay = 0, debug_AcceptFromInboxMaxDelay = 0;

    // After the service has answered; chances from 0 to 1.
    bool debug_RandomNetworkError = false, debug_RandomFailInRequest = false;
    float debug_NetworkErrorChance = 0, debug_RandomFailChance = 0;
    int debug_RandomFailErrorCode = 500;
};

}  // namespace ostrel
