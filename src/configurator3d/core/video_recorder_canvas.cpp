#include "configurator3d/core/video_recorder_canvas.h"

#include "configurator3d/core/configurator_camera_manager.h"
#include "engine/ui/interface.h"

namespace ostrel {

void VideoRecorderCanvas::OnWake() {
    engine::Interface::Of(GetWorld()).GetFocus().Select(nullptr);
}

void VideoRecorderCanvas::OnFrame() {
    if (const auto* cameras = ConfiguratorCameraManager::Self()) SetProgressBar(cameras->RecordingProgress());
}

}  // namespace ostrel
