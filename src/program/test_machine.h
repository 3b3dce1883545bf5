#pragma once
#include "engine/platform/desktop_window.h"
#include "engine/platform/headless.h"
#include "program/program.h"

namespace ostrel {

// What a whole Program needs around it, without network or desktop.
struct TestMachine {
    engine::TemporaryFolder folder;
    engine::Application application{folder.Path()};

    TestMachine() {
        application.http = std::make_unique<engine::ScriptedHttpClient>();
        application.secrets = std::make_unique<engine::MemorySecrets>();
        application.browser = std::make_unique<engine::RecordingBrowser>();
        application.shareSheet = std::make_unique<engine::RecordingShareSheet>();
        application.pickers = std::make_unique<engine::ScriptedPickers>();
        application.window = std::make_unique<engine::RecordingWindow>();
    }
};

}  // namespace ostrel
