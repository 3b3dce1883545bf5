#pragma once
#include <string>

#include "engine/core/files/temporary_folder.h"
#include "engine/net/scripted_http_client.h"
#include "engine/platform/application.h"
#include "engine/platform/browser.h"
#include "engine/platform/desktop_window.h"
#include "engine/platform/pickers.h"
#include "engine/platform/secrets.h"
#include "engine/ui/interface.h"

namespace engine {

// Everything a program needs, without window, network or desktop, on time stepped by hand. For tests.
class Headless {
public:
    explicit Headless(std::string dataFolder = {});  // empty: a temporary one

    void Step(double seconds = 1.0 / 30) { world.Step(seconds); }
    void Run(double seconds);  // frame by frame

    TemporaryFolder temporary;
    Application application;
    ScriptedHttpClient& http;
    MemorySecrets& secrets;
    RecordingBrowser& browser;
    ScriptedPickers& pickers;
    RecordingShareSheet& shareSheet;
    RecordingWindow& window;
    World world;
    Interface interface{world};
    Object& scene;

private:
    Subscription m_poll;
};

}  // namespace engine
