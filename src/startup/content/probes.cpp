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
    if (auto* downloader = DownloaderManager::Self())
        downloader->LatestVersionCheck(version.Receiver(Latest), version.Receiver(Outdated), version.Receiver(Unknown));
    return version;
}

}  // namespace ostrel
