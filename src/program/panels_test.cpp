#include <gtest/gtest.h>

#include "engine/core/files/temporary_folder.h"
#include "engine/core/log.h"
#include "engine/net/scripted_http_client.h"
#include "engine/platform/headless.h"
#include "engine/ui/panels/panels.h"
#include "program/program.h"

namespace ostrel {
namespace {

// The names, attributes, styles, icons and parts of every file in data/ui.
TEST(PanelFiles, LoadAndBind) {
    const engine::TemporaryFolder folder;
    engine::Application application(folder.Path());
    application.http = std::make_unique<engine::ScriptedHttpClient>();
    application.secrets = std::make_unique<engine::MemorySecrets>();
    application.browser = std::make_unique<engine::RecordingBrowser>();
    application.shareSheet = std::make_unique<engine::RecordingShareSheet>();
    application.pickers = std::make_unique<engine::ScriptedPickers>();
    Program program(application, {});
    const engine::Panels& panels = engine::Panels::Self();
    ASSERT_FALSE(panels.Names().empty());
    for (const std::string& name : panels.Names()) {
        const int before = panels.ErrorCount();
        engine::LogBook::Shared().Clear();
        EXPECT_TRUE(program.Show(name)) << name;
        program.GetWorld().Step(1.0 / 30);
        if (panels.ErrorCount() == before) continue;
        for (const engine::LogLine& line : engine::LogBook::Shared().Lines()) ADD_FAILURE() << line.text;
    }
}

}  // namespace
}  // namespace ostrel
