#pragma once
#include <string>

#include "engine/core/event.h"
#include "foundation/enums.h"
#include "startup/content/platform_environment_data.h"

namespace ostrel {

// How this run stands to its servers: one record, which start-up fills and everybody reads.
//
//     if (Connection::Self().networkMode != Enums::NetworkModeEnum::ONLINE) return;
struct Connection {
    static Connection& Self();
    static void Reset();  // as at the start of the program

    Enums::NetworkModeEnum networkMode = Enums::NetworkModeEnum::OFFLINE;
    bool IsOnline() const { return networkMode == Enums::NetworkModeEnum::ONLINE; }

    // The configuration in use; after a launch from local data it holds only the two versions.
    PlatformEnvironmentData PlatformConfig;
    bool isConfigurationApplied = false;  // in this run, with its addresses

    std::string CurrentDatabaseVersion = "V_5_7";  // of the content: a folder of the content server
    std::string CurrentCSVVersion = "0";           // of the reference tables
    std::string StoreListVersion;
    bool LoadedLatestVersion = false;       // this run started on the latest content
    engine::Event<> OnOnlineUpdateApplied;  // new content has been downloaded: read it again

    // Addresses of services; empty until a configuration is applied.
    std::string PDFServiceURL, PDFThemesServiceURL, exportLogoServiceURL, notificationsServiceURL;
    std::string utilsServiceURL, dateServiceURL = "GetDate";  // to be joined
};

}  // namespace ostrel
