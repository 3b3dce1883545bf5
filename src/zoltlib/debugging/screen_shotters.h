#pragma once
#include "engine/scene/scene_camera.h"
#include "engine/scene/scene_fields.h"
#include "zoltlib/components/zolt_data_path.h"

// Pictures of a camera at any size, as PNG files. Both remove themselves unless `worksInBuild` is set.
namespace ostrel {

NAMED_ENUM(RESOLUTIONMODE, FixedResolution, AspectRatio)

struct ScreenShotDescriptor {
    std::string filename;  // without one it has a time stamp
    bool appendSizeInFilename = true, appendTimestampInFilename = false;
    RESOLUTIONMODE resMode = RESOLUTIONMODE::FixedResolution;
    glm::vec2 aspectRatio{16, 9};
    int superSize = 2;  // times the camera's width
    glm::ivec2 fixedResolution{1920, 1080};
    bool withAlpha = false;
};

class ZoltMobileScreenShotter : public engine::Component {
public:
    engine::Ref<engine::SceneCamera> camera;  // none: the main one
    bool worksInBuild = false;
    ZoltDataPath saveDir{ZoltDataPath::Root::PersistentData, "Screenshots"};
    std::vector<ScreenShotDescriptor> ScreenShotsList;
    SCENE_FIELDS(camera, worksInBuild)

    std::string saveDirFullPath() const { return saveDir.GetFullPath(); }
    void SaveScreenshotToFile(const ScreenShotDescriptor& shot);  // one without a size is passed over
    void CMD_MAKESCREENSHOT();
    void CMD_MAKESCREENSHOTSLIST();
    void CMD_MAKESCREENSHOTFROMLIST();  // the rest of the list, three frames apart
    void DBGCMD_OPENDIR();
    void OnStart() override;

private:
    size_t m_nextInList = 0;
};

// The main camera, at the Tab key.
class ScreenShotterWithAlpha : public engine::Component {
public:
    bool worksInBuild = false, withAlpha = false;
    RESOLUTIONMODE resMode = RESOLUTIONMODE::AspectRatio;
    glm::ivec2 aspectRatio{16, 9}, fixedResolution{1920, 1080};
    int superSize = 2;
    bool changeFov = true;
    float newFov = 60;
    std::string saveDir = ZoltDataPath{ZoltDataPath::Root::PersistentData, "Screenshots"}.GetFullPath();
    SCENE_FIELDS(worksInBuild, withAlpha, resMode, aspectRatio, fixedResolution, superSize, changeFov, newFov, saveDir)

    engine::Picture SaveScreenshotToFile(const std::string& path, bool isTransparent);
    void OnStart() override;
    void OnFrame() override;
};

class ZoltScreenShotter : public engine::Component {};

}  // namespace ostrel
