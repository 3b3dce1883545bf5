#include "engine/platform/headless.h"

#include <thread>

#include "engine/core/background.h"

namespace engine {

namespace {
template <class Double, class Interface>
Double& Put(std::unique_ptr<Interface>& place) {
    auto made = std::make_unique<Double>();
    Double& result = *made;
    place = std::move(made);
    return result;
}
}  // namespace

Headless::Headless(std::string dataFolder)
    : application(dataFolder.empty() ? temporary.Path() : std::move(dataFolder)),
      http(Put<ScriptedHttpClient>(application.http)),
      secrets(Put<MemorySecrets>(application.secrets)),
      browser(Put<RecordingBrowser>(application.browser)),
      pickers(Put<ScriptedPickers>(application.pickers)),
      shareSheet(Put<RecordingShareSheet>(application.shareSheet)),
      window(Put<RecordingWindow>(application.window)),
      scene(*world.Root().AddChild("Scene")),
      m_poll(world.At(FrameStep::Deliver, [this] { http.Poll(); })) {
    std::filesystem::create_directories(application.FilesFolder());
}

void Headless::Run(double seconds) {
    constexpr double kFrame = 1.0 / 30;
    for (double left = seconds; left > 1e-6; left -= kFrame) {
        while (Background::IsAnyAtWork()) std::this_thread::sleep_for(std::chrono::microseconds(200));
        Step(kFrame);
    }
}

}  // namespace engine
