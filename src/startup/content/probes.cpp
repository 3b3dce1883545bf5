#include "startup/content/probes.h"

#include "startup/content/downloader_manager.h"

namespace ostrel {

engine::Awaited<bool> ProbeConnection() {
    engine::Awaited<bool> isConnected;
    DownloaderManager::Self()->InternetConnectionAvailableCheck(isConnected.Receiver());
    return isConnected;
}

engine::Awaited<ContentVersion> ProbeContentVersion() {
    using enum ContentVersion;
    engine::Awaited<ContentVersion> version;
    if (Connection::Self().LoadedLatestVersion)
        version.Receiver()(Latest);
    else
        DownloaderManager::Self()->LatestVersionCheck(version.Receiver(Latest), version.Receiver(Outdated),
                                                      version.Receiver(Unknown));
    return version;
}

}  // namespace ostrel
