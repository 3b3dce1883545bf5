#pragma once
#include "engine/scene/scene_camera.h"
#include "engine/scene/scene_fields.h"
#include "engine/ui/interface.h"

namespace ostrel {

// For installations with a display for the audience and one for the operator: sends cameras and canvases to theirs,
// and exchanges the two when the keys are held.
class ZoltScreensManager : public engine::Component, public engine::Findable<ZoltScreensManager> {
public:
    NAMED_MEMBER_ENUM(MONITORMODE, Single, Multi)
    NAMED_MEMBER_ENUM(DISPLAYTYPE, Game, Operator)
    enum class REGISTERMODE { Register, Unregister };

    MONITORMODE monitorMode = MONITORMODE::Multi;
    bool swapAtStart = false;
    std::vector<engine::Key> swapKeys{engine::Key::LeftAlt, engine::Key::S};
    SCENE_FIELDS(monitorMode, swapAtStart)
    std::vector<engine::Ref<engine::SceneCamera>> gameCameras, operatorCameras;
    std::vector<engine::Ref<engine::Canvas>> gameCanvases, operatorCanvases;

    int gameDisplay() const { return m_gameDisplay; }
    int operatorDisplay() const { return 1 - m_gameDisplay; }
    void SetGameDisplay(int display) { m_gameDisplay = std::clamp(display, 0, 1); }

    void RegisterCamera(engine::SceneCamera* camera, REGISTERMODE mode, DISPLAYTYPE type);
    void RegisterCanvas(engine::Canvas* canvas, REGISTERMODE mode, DISPLAYTYPE type);
    void SwapMonitors();
    bool detectAndActivateMonitors();  // whether there are two
    std::string GetSwapKeyString() const;

    void OnStart() override;
    void OnFrame() override;

private:
    int DisplayOf(DISPLAYTYPE type) const { return type == DISPLAYTYPE::Game ? gameDisplay() : operatorDisplay(); }
    void Retarget();
    int m_gameDisplay = 0;
    bool m_canSwapMonitors = true;
};

// Registers the camera, or else the canvas, beside it.
class ZoltMultiScreenElement : public engine::Component {
public:
    ZoltScreensManager::DISPLAYTYPE type = ZoltScreensManager::DISPLAYTYPE::Game;
    SCENE_FIELDS(type)
    void OnStart() override;
    void OnDestroy() override { Tell(ZoltScreensManager::REGISTERMODE::Unregister); }

private:
    void Tell(ZoltScreensManager::REGISTERMODE mode);
    engine::Ref<ZoltScreensManager> m_manager;
};

}  // namespace ostrel
