#include "configurator3d/core/video_recorder_canvas.h"

#include "configurator3d/core/configurator_camera_manager.h"
#include "foundation/screens/layers.h"

namespace ostrel {

void VideoRecorderCanvas::OnWake() {
    auto& interface = engine::Interface::Of(GetWorld());
    interface.GetFocus().Select(nullptr);
    for (engine::Canvas* canvas : interface.CanvasesBackToFront()) {
        if (canvas->order <= layers::kConfigurator || canvas->order >= layers::kFilm || !canvas->IsShown()) continue;
        canvas->SetShown(false);
        m_hiddenCanvases.emplace_back(canvas);
    }
}

void VideoRecorderCanvas::OnDestroy() {
    for (const auto& canvas : m_hiddenCanvases)
        if (canvas) canvas->SetShown(true);
}

void VideoRecorderCanvas::OnFrame() {
    if (const auto* cameras = ConfiguratorCameraManager::Self()) SetProgressBar(cameras->RecordingProgress());
}

}  // namespace ostrel
