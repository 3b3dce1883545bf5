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
    const auto answer = [receive = version.Receiver()](ContentVersion found) {
        return [receive, found] { receive(found); };
    };
    if (Connection::Self().LoadedLatestVersion)
        answer(Latest)();
    else
        DownloaderManager::Self()->LatestVersionCheck(answer(Latest), answer(Outdated), answer(Unknown));
    return version;
}

}  // namespace ostrel
