#pragma once
#include <functional>
#include <utility>

#include "engine/core/event.h"
#include "engine/core/guard.h"
#include "foundation/configuration/platform.h"
#include "foundation/singleton.h"
#include "startup/content/platform_environment_data.h"
#include "startup/content/services.h"

namespace ostrel {

// Brings the application from the loading scene to the main scene: with new content, with that of the last start, or
// with what ships. Then it goes on asking for newer content.
class Loader : public Singleton<Loader>, public ILauncher {
public:
    static Platform GetCurrentPlatform() { return kPlatform; }

    // From the beginning, also as the answer to every failure.
    void LoadingRoutine() override;
    void StartWithOnlineUpdateAvailable(const PlatformEnvironmentData& configuration) override;
    void LaunchAppWithLocalStorage() override;
    void LookForNewerContent() override;
    bool IsLaunching() const { return m_isLaunching; }  // until the main scene is there

    float periodicLatestVersionCheckDelaySeconds = 1800;

    void OnStart() override;

private:
    using Then = std::function<void()>;
    void After(float realSeconds, Then then);
    void FetchConfiguration();
    void DownloadContent(const PlatformEnvironmentData& configuration);
    void FetchManifest(const std::string& version, Then onCompared, Then onFail);
    void PrepareProductDatabase(Then onReady);
    void StartPreparation(Then onReady);
    void ShowRetryModal();
    void StartApplication();
    void SetupProductTexts();
    void EnterApplication();
    engine::Routine LoadMainScene();
    void PeriodicLatestVersionCheck();
    static engine::Routine TellOfNewerContent();

    engine::LatestRequest m_run{this};    // what was begun before a restart of the routine has no say any more
    engine::LatestRequest m_check{this};  // for newer content: one at a time, also while it waits
    engine::RoutineHandle m_notice;       // of newer content, until it has been read
    bool m_isLaunching = true;
    bool m_hasNewContent = false;  // which others have not been told of
    engine::Subscription m_catalogLoaded;
};

}  // namespace ostrel
