#include "configurator3d/core/video_recorder_canvas.h"

#include "configurator3d/core/configurator_camera_manager.h"

namespace ostrel {

void VideoRecorderCanvas::OnFrame() {
    if (const auto* cameras = ConfiguratorCameraManager::Self()) SetProgressBar(cameras->RecordingProgress());
}

}  // namespace ostrel
