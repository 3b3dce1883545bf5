#pragma once
#include "engine/core/findable.h"
#include "engine/core/scenes.h"
#include "engine/scene/scene_fields.h"

namespace ostrel {

// By the names under which the scenes are registered.
NAMED_ENUM(GAMESCENE, Showcase, ShowcaseCurves)

// Changes scenes behind a fade of the camera. It and the fader must be kept when scenes change.
class ZoltSceneManager : public engine::Component, public engine::Findable<ZoltSceneManager> {
public:
    std::string loadingSceneName = "S99_Loading";
    GAMESCENE startingScene{};
    bool useLoadingRoom = false;
    int sfxChannel_music = 0;  // is stopped by the next change; −1: none
    SCENE_FIELDS(loadingSceneName, startingScene, useLoadingRoom, sfxChannel_music)

    GAMESCENE curScene{};
    bool isChangingScene = false;
    engine::Event<> onChangeSceneStart;
    engine::Event<> onChangeSceneEnd;  // for others to raise
    engine::Event<GAMESCENE> onSceneLoaded;
    int loadProgressPercent() const { return m_percent; }

    void LoadScene(GAMESCENE target, bool force = false);  // nothing during a change, or for the present scene
    void OnWake() override;
    void OnStart() override;

private:
    void ChangeDirectly(GAMESCENE target);
    engine::Routine ChangeThroughLoadingRoom(GAMESCENE target);
    engine::Routine WaitFor(std::string scene, engine::SceneMode mode);
    void Arrive(GAMESCENE target);
    int m_percent = 0;
};

class StartCleanFromThisScene : public engine::Component {
public:
    GAMESCENE thisScene{};
    SCENE_FIELDS(thisScene)
    void OnWake() override { GetObject().Destroy(); }
};

}  // namespace ostrel
