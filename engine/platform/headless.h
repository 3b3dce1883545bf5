#pragma once
#include <filesystem>
#include <string>

#include "engine/net/scripted_http_client.h"
#include "engine/platform/application.h"
#include "engine/platform/browser.h"
#include "engine/platform/pickers.h"
#include "engine/platform/secrets.h"
#include "engine/ui/interface.h"

namespace engine {

// A folder of its own for a test, gone with it.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    const std::string& Path() const { return m_path; }

private:
    std::string m_path;
};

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
    World world;
    Interface interface { world };
    Object& scene;

private:
    Subscription m_poll;
};

}  // namespace engine
