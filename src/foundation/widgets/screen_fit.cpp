#include "foundation/widgets/screen_fit.h"

#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/platform/application.h"
#include "engine/platform/desktop_window.h"
#include "engine/ui/interface.h"
#include "engine/ui/layout.h"
#include "zoltlib/utilities/delayer.h"

namespace ostrel {

namespace {

constexpr const char* kLaunched = "Launched";
constexpr int kLaunchedValue = 666;

float AspectOf(glm::ivec2 size) {
    return static_cast<float>(size.x) / static_cast<float>(size.y);
}

engine::DesktopWindow& TheWindow() {
    return engine::Application::Current().GetWindow();
}

}  // namespace

float AspectRatioFixer::Limited(glm::ivec2 screen) {
    return std::clamp(AspectOf(screen), 1.333333f, 1.777777f);
}

void AspectRatioFixer::OnWake() {
    auto* fit = Get<engine::AspectFit>();
    if (isEnabled && fit) fit->ratio = Limited(engine::Interface::Of(GetWorld()).Screen());
}

void CameraScaler::SetCamera(engine::Camera& camera) {
    cam = &camera;
    orthoSize = camera.size;
    m_lastScreen = {0, 0};
}

void CameraScaler::OnFrame() {
    const glm::ivec2 screen = engine::Interface::Of(GetWorld()).Screen();
    if (!cam || std::exchange(m_lastScreen, screen) == screen) return;
    const float shape = AspectOf(screen);
    float target = AspectOf({targetWidth, targetHeight});
    if (useDynamicWidth && shape >= target) target = std::min(shape, AspectOf({dynamicMaxWidth, targetHeight}));
    const float tallest = AspectOf({targetWidth, dynamicMaxHeight});
    glm::vec2 part{1, 1};
    float divisor = 1;
    if (shape >= target) {
        part.x = target / shape;
    } else if (!useDynamicHeight) {
        part.y = shape / target;
    } else if (shape >= tallest) {
        divisor = shape / target;
    } else {
        part.y = shape / tallest;
        divisor = tallest / target;
    }
    cam->size = orthoSize / divisor;
    cam->viewportMin = (1.0f - part) * 0.5f;
    cam->viewportMax = cam->viewportMin + part;
}

void FullscreenHandler::OnWake() {
    const auto& window = TheWindow();
    m_lastResolution = window.DisplaySize();
    lastFullscreen = window.IsFullScreen();
}

void FullscreenHandler::OnFrame() {
    auto& window = TheWindow();
    const bool isFullScreen = window.IsFullScreen();
    if (isFullScreen && !lastFullscreen) window.FillScreen(m_lastResolution);
    lastFullscreen = isFullScreen;
    if (!isFullScreen) m_lastResolution = window.DisplaySize();
}

void WindowController::OnStart() {
    auto& window = TheWindow();
    const glm::ivec2 usual = window.DisplaySize() * 80 / 100;
    if (engine::Application::Current().GetPreferences().GetInt(kLaunched) == kLaunchedValue) {
        engine::Log("KEY FOUND");
        if (maximumWidth * 80 / 100 < usual.x || maximumHeight * 80 / 100 < usual.y) window.Resize(usual);
    } else {
        engine::Log("KEY NOT FOUND");
        window.Resize(glm::max(usual, glm::ivec2(minimumWidth, minimumHeight)));
    }
    SavePlayerSettings();
    m_quit = GetWorld().OnQuit().Subscribe([this] { SavePlayerSettings(); });
}

void WindowController::OnFrame() {
    auto& window = TheWindow();
    const glm::ivec2 size = window.Size();
    const float height = static_cast<float>(size.x) * aspectRatioHeight / aspectRatioWidth;
    const glm::ivec2 wanted{size.x, static_cast<int>(engine::RoundHalfEven(height))};
    if (wanted != size) window.Resize(wanted);
}

void WindowController::SavePlayerSettings() {
    engine::Application::Current().GetPreferences().SetInt(kLaunched, kLaunchedValue);
}

void WindowController::DeletePlayerSettings() {
    engine::Application::Current().GetPreferences().Delete(kLaunched);
    engine::Log("Key deleted");
}

void PCWindowLauncherController::OnWake() {
    if (hideTitleBarOnStart) ShowWindowBorders(false);
}

void PCWindowLauncherController::ShowWindowBorders(bool value) {
    constexpr glm::ivec2 kSize{300, 350};
    auto& window = TheWindow();
    window.Resize(kSize);
    // The window takes its new size first.
    Delayer::Frames(this, 1, [value] { TheWindow().ShowBorders(value); });
}

}  // namespace ostrel
