// ostrel: the program in a window.
#include <csignal>

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/scenes.h"
#include "engine/core/text/numbers.h"
#include "engine/net/curl_http_client.h"
#include "engine/platform/browser.h"
#include "engine/platform/pickers.h"
#include "engine/platform/secrets.h"
#include "engine/platform/this_device.h"
#include "engine/platform/window.h"
#include "foundation/dialogs/file_picker.h"
#include "navigation/ui_manager.h"
#include "program/program.h"

namespace {

constexpr double kFrame = 1.0 / 30;
volatile std::sig_atomic_t isEnded = 0;

}  // namespace

int main(int count, char** words) {
    const auto options = ostrel::Options::Read(count, words);
    if (!options) return 2;
    if (options->wantsHelp) return 0;
    if (!ostrel::IsShippedDataThere()) return 1;
    if (options->seed) engine::Random::Shared().Seed(*options->seed);

    const std::string dataFolder = options->dataFolder.empty() ? ostrel::UserDataFolder() : options->dataFolder;
    const auto lock = ostrel::LockDataFolder(dataFolder);
    if (!lock) return 1;
    engine::Application application(dataFolder);
    if (!engine::MakeFolder(application.FilesFolder())) return 1;
    engine::LogBook::Shared().OpenFile(engine::JoinPath(application.DataFolder(), "log.txt"));
    application.deviceName = engine::DeviceName();
    application.deviceLanguage = options->language.empty() ? engine::DeviceLanguage() : options->language;
    application.http = std::make_unique<engine::CurlHttpClient>();
    application.secrets = engine::OpenDesktopSecrets(application.name);
    application.browser = std::make_unique<engine::DesktopBrowser>();
    application.pickers = std::make_unique<ostrel::PanelPickers>();
    application.shareSheet = std::make_unique<ostrel::PanelShareSheet>();

    auto opened = engine::Window::Open({.title = application.name, .size = options->size});
    if (!opened) return 1;
    engine::Window* window = opened.get();
    application.window = std::move(opened);
    application.quit = [] { isEnded = 1; };
    std::signal(SIGTERM, [](int) { isEnded = 1; });
    std::signal(SIGINT, [](int) { isEnded = 1; });

    ostrel::Program program(application, *options);
    window->onClose = [&] { application.RequestQuit(); };
    engine::Interface& interface = program.GetInterface();
    engine::Pointer& pointer = interface.GetPointer();
    const int threshold = static_cast<int>(pointer.dragThreshold * interface.Scale());
    const int wider = ostrel::UIManager::GetDragThreshold(threshold, window->Dpi());
    if (wider > threshold) pointer.dragThreshold = static_cast<float>(wider) / interface.Scale();
    std::string shownScene;
    double lastFrame = program.GetWorld().GetClock().workMilliseconds();
    while (!isEnded) {
        const double spent = (program.GetWorld().GetClock().workMilliseconds() - lastFrame) / 1000;
        window->ReadEvents(interface.GetInput(), std::max(0.0, kFrame - spent));
        const double now = program.GetWorld().GetClock().workMilliseconds();
        constexpr double kLongestFrame = 0.25;  // after the machine slept, time goes on where it was
        const double seconds = std::min((now - lastFrame) / 1000, kLongestFrame);
        if (seconds < kFrame * 0.9) continue;
        lastFrame = now;
        if (window->PixelSize() != interface.Screen())
            interface.SetScreen(window->PixelSize().x, window->PixelSize().y);
        program.GetWorld().Step(seconds);
        if (!window->TakeNeedsDrawing() && !interface.IsChanged()) continue;
        interface.Draw(nullptr);
        window->Present();
        if (const std::string& scene = program.GetWorld().GetScenes().ActiveName(); scene != shownScene) {
            shownScene = scene;
            engine::Log(scene + " is shown " + engine::ToFixed(engine::SecondsSinceStart(), 2) + " s after the start");
        }
    }
    return 0;
}
