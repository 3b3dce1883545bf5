/*
 * Takes pictures of a camera and writes them as PNG files. Both components go through Shoot, which
 * works out the size and gives an empty picture when there is nothing to take, and through
 * SaveShot, which writes the file and logs the outcome. One works through a list of descriptors
 * with frames between them; the other takes a single picture at a key press and may change the
 * field of view for it.
 */
#include "zoltlib/debugging/screen_shotters.h"

#include <filesystem>

#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "engine/platform/application.h"
#include "engine/platform/browser.h"
#include "engine/ui/interface.h"
#include "zoltlib/utilities/delayer.h"
#include "zoltlib/utilities/zolt_utils.h"

namespace ostrel {
namespace {

// Empty without a camera or a size.
engine::Picture Shoot(const engine::SceneCamera* camera, const ScreenShotDescriptor& shot) {
    if (!camera) return {};
    glm::ivec2 size = shot.fixedResolution;
    // Here the camera's width sets the size and fixedResolution is ignored: 32 pixels with
    // superSize 2 and 16:9 give 64 by 36. A ratio without a width gives height 0, which avoids the
    // division and ends in an empty picture.
    if (shot.resMode == RESOLUTIONMODE::AspectRatio) {
        size.x = camera->PixelSize().x * shot.superSize;
        size.y = shot.aspectRatio.x > 0
                     ? static_cast<int>(static_cast<float>(size.x) * shot.aspectRatio.y / shot.aspectRatio.x)
                     : 0;
    }
    return size.x > 0 && size.y > 0 ? camera->TakePicture(size.x, size.y, !shot.withAlpha) : engine::Picture();
}

void SaveShot(const engine::Picture& picture, const std::string& path) {
    const engine::FileResult written = engine::WriteFileAtomically(path, engine::EncodePng(picture));
    written ? engine::Log("Saved: " + path) : engine::LogError(written.message);
}

std::string ShotFileName(const ScreenShotDescriptor& shot) {
    std::string name = shot.filename;
    if (shot.appendSizeInFilename)
        name += shot.resMode == RESOLUTIONMODE::FixedResolution
                    ? engine::Format("_{0}x{1}", shot.fixedResolution.x, shot.fixedResolution.y)
                    : engine::Format("_{0}by{1}", shot.aspectRatio.x, shot.aspectRatio.y);
    // A shot without a name gets the time stamp even if the flag is off, or its file would be
    // named by its size alone. A named 8 by 6 shot becomes "shot_8x6.png".
    if (shot.filename.empty() || shot.appendTimestampInFilename) name += "_" + ZoltUtils::GetIsoDate(true, true, true);
    return engine::ToPlainName(name) + ".png";
}

}  // namespace

void ZoltMobileScreenShotter::OnStart() {
    // Removal waits for OnStart, so worksInBuild can still be set after the component is added.
    if (!worksInBuild) GetObject().DestroyComponent(*this);
}

void ZoltMobileScreenShotter::SaveScreenshotToFile(const ScreenShotDescriptor& shot) {
    const engine::Picture picture = Shoot(camera ? camera.Get() : engine::SceneCamera::Main(), shot);
    if (picture.IsEmpty()) return;
    const std::string path = engine::JoinPath(saveDirFullPath(), ShotFileName(shot));
    // Only a notice: the old file is replaced all the same.
    if (engine::FileExists(path)) engine::LogError("SCREENSHOT OVERWRITTEN " + path);
    SaveShot(picture, path);
}

void ZoltMobileScreenShotter::CMD_MAKESCREENSHOT() {
    SaveScreenshotToFile({.filename = "SingleScreenshot",
                          .appendSizeInFilename = false,
                          .appendTimestampInFilename = true,
                          .withAlpha = true});
}

void ZoltMobileScreenShotter::CMD_MAKESCREENSHOTSLIST() {
    m_nextInList = 0;
    if (!ScreenShotsList.empty()) CMD_MAKESCREENSHOTFROMLIST();
}

void ZoltMobileScreenShotter::CMD_MAKESCREENSHOTFROMLIST() {
    // Each callback takes one entry and then schedules the next. With two entries they are taken
    // after 3 and 6 frames, and the callback at 9 finds the index at the end and stops the chain.
    // An entry that gives no picture still advances the index.
    Delayer::Frames(this, 3, [this] {
        if (m_nextInList >= ScreenShotsList.size()) return;
        SaveScreenshotToFile(ScreenShotsList[m_nextInList++]);
        CMD_MAKESCREENSHOTFROMLIST();
    });
}

void ZoltMobileScreenShotter::DBGCMD_OPENDIR() {
    if (!engine::FolderExists(saveDirFullPath())) return engine::LogError("Folder does not exists");
    engine::Application::Current().GetBrowser().Open(std::filesystem::absolute(saveDirFullPath()).string());
}

void ScreenShotterWithAlpha::OnStart() {
    if (!worksInBuild) GetObject().DestroyComponent(*this);
}

void ScreenShotterWithAlpha::OnFrame() {
    if (engine::Interface::Of(GetWorld()).GetInput().WasPressed(engine::Key::Tab))
        SaveScreenshotToFile(engine::JoinPath(saveDir, ZoltUtils::GetIsoDate(true, true, true) + ".png"), withAlpha);
}

engine::Picture ScreenShotterWithAlpha::SaveScreenshotToFile(const std::string& path, bool isTransparent) {
    auto* camera = engine::SceneCamera::Main();
    if (!camera) return {};
    // The exchange sets the new angle and keeps the old one, which is put back right after the
    // picture, so the game's own view is unchanged. Without changeFov it writes back the same
    // value.
    const float fieldOfView = std::exchange(camera->fieldOfView, changeFov ? newFov : camera->fieldOfView);
    engine::Picture picture = Shoot(camera, {.resMode = resMode,
                                             .aspectRatio = aspectRatio,
                                             .superSize = superSize,
                                             .fixedResolution = fixedResolution,
                                             .withAlpha = isTransparent});
    camera->fieldOfView = fieldOfView;
    if (!picture.IsEmpty()) SaveShot(picture, path);
    return picture;
}

}  // namespace ostrel
