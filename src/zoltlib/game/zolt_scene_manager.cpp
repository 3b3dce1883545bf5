#include "zoltlib/game/zolt_scene_manager.h"

#include "engine/core/guard.h"
#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "zoltlib/audio/zolt_audio_manager.h"
#include "zoltlib/game/zolt_camera_fader.h"
#include "zoltlib/utilities/delayer.h"

namespace ostrel {
namespace {

constexpr float kSceneFadeSeconds = 2;

}  // namespace

void ZoltSceneManager::OnWake() {
    GetWorld().GetScenes().OnLoaded().Add(this, [this](const std::string& name) {
        const auto scene = engine::MemberNamed<GAMESCENE>(name);
        if (scene && name != loadingSceneName) onSceneLoaded.Raise(curScene = *scene);
    });
}

void ZoltSceneManager::OnStart() {
    Delayer::Frames(this, 1, [this] { LoadScene(startingScene); });
}

void ZoltSceneManager::LoadScene(GAMESCENE target, bool force) {
    if (isChangingScene || (target == curScene && !force)) return;
    if (!ZoltCameraFader::Self()) return engine::LogError("A change of scene needs a camera fader");
    isChangingScene = true;
    m_percent = 0;
    if (auto* audio = ZoltAudioManager::Self(); audio && sfxChannel_music != -1)
        audio->StopSFXbyID(std::exchange(sfxChannel_music, -1), true);
    engine::Log("Changing to scene: " + engine::MemberName(target));
    if (!useLoadingRoom) onChangeSceneStart.Raise();
    ZoltCameraFader::Self()->FadeOut(kSceneFadeSeconds, {}, engine::Guard(this, [this, target] {
                                         if (useLoadingRoom)
                                             Start(ChangeThroughLoadingRoom(target));
                                         else
                                             ChangeDirectly(target);
                                     }));
}

void ZoltSceneManager::ChangeDirectly(GAMESCENE target) {
    GetWorld().GetScenes().Load(engine::MemberName(target));
    Arrive(target);
}

engine::Routine ZoltSceneManager::ChangeThroughLoadingRoom(GAMESCENE target) {
    onChangeSceneStart.Raise();
    co_await WaitFor(loadingSceneName, engine::SceneMode::Replace);
    if (auto* fader = ZoltCameraFader::Self()) fader->FadeIn(0, {});
    co_await WaitFor(engine::MemberName(target), engine::SceneMode::Add);
    GetWorld().GetScenes().Unload(loadingSceneName);
    if (auto* fader = ZoltCameraFader::Self()) fader->FadeOut(0, {});
    Arrive(target);
}

engine::Routine ZoltSceneManager::WaitFor(std::string scene, engine::SceneMode mode) {
    const auto load = GetWorld().GetScenes().LoadInBackground(scene, mode);
    for (int idleFrames = 0; !load->IsDone();) {
        m_percent = static_cast<int>(engine::RoundHalfEven(load->Progress() * 100));
        co_await engine::NextFrame();
        if (load->Progress() == 0 && ++idleFrames > 1) co_return;  // there is no such scene
    }
}

void ZoltSceneManager::Arrive(GAMESCENE target) {
    curScene = target;
    isChangingScene = false;
    Delayer::Frames(this, 5, [this] {
        if (auto* fader = ZoltCameraFader::Self(); fader && !isChangingScene) fader->FadeIn(kSceneFadeSeconds, {});
    });
}

}  // namespace ostrel
