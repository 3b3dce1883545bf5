#include "configurator3d/core/video_recorder_canvas.h"

#include "configurator3d/core/configurator_camera_manager.h"

namespace ostrel {

void VideoRecorderCanvas::OnFrame() {
    const auto* cameras = ConfiguratorCameraManager::Self();
    const bool isRecording = cameras && cameras->IsRecordingVideo();
    if (content->IsActive() != isRecording) content->SetActive(isRecording);
    if (isRecording) SetProgressBar(cameras->RecordingProgress());
}

}  // namespace ostrel
