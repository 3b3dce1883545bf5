#include "zoltlib/game/zolt_game_settings.h"

#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/guard.h"
#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "engine/scene/scene_settings.h"
#include "zoltlib/audio/zolt_audio_manager.h"
#include "zoltlib/game/zolt_camera_fader.h"
#include "zoltlib/game/zolt_scene_manager.h"

namespace ostrel {

void ZoltGameSettings::OnWake() {
    if (s_self && s_self != this) return GetObject().Destroy();
    s_self = this;
    SetLang(language);
}

void ZoltGameSettings::SetLang(CatalogManager::LANGUAGE wanted) {
    language = wanted;
    engine::Log("<color=lime>• new language: " + engine::MemberName(language) + "</color>\n");
    CatalogManager::LoadCatalogLanguage(language);
    if (auto* audio = ZoltAudioManager::Self()) audio->currentLanguage = engine::ToUpper(engine::MemberName(language));
}

bool ZoltGameSettings::SetLang(std::string_view name) {
    for (const auto known : engine::AllMembers<CatalogManager::LANGUAGE>())
        if (engine::EqualIgnoringCase(engine::MemberName(known), name)) return SetLang(known), true;
    return false;
}

std::string ZoltGameSettings::VersionText(int major, int minor, int daysSince2000, int doubleSeconds) {
    const engine::Instant built =
        *engine::MakeInstant(2000, 1, 1) + std::chrono::days(daysSince2000) + std::chrono::seconds(2 * doubleSeconds);
    return engine::Format("v{0}.{1}.{2}", major, minor, engine::FormatDate(built, "yyyyMMdd.HHmm"));
}

std::string ZoltGameSettings::GetVersionNumber() const {
    const auto numbers = engine::Split(engine::Application::Current().version + ".0", ".");
    const engine::Ticks age = engine::FileChangeTime(engine::ProgramPath()) - *engine::MakeInstant(2000, 1, 1);
    return VersionText(engine::IntOrZero(numbers[0]), engine::IntOrZero(numbers[1]),
                       static_cast<int>(engine::ToDays(age)),
                       static_cast<int>(engine::ToSeconds(age % std::chrono::days(1)) / 2));
}

void ZoltGameSettings::ResetGame() {
    constexpr float kSeconds = 2;
    if (!ZoltCameraFader::Self() || std::exchange(m_resetting, true)) return;
    ZoltCameraFader::Self()->FadeOut(kSeconds, {}, engine::Guard(this, [this] {
                                         onGameReset.Raise();
                                         m_resetting = false;
                                         if (const auto* scenes = ZoltSceneManager::Self())
                                             GetWorld().GetScenes().Load(engine::MemberName(scenes->startingScene));
                                         if (auto* fader = ZoltCameraFader::Self()) fader->FadeIn(kSeconds, {});
                                     }));
}

void ZoltGameSettings::QuitGame() {
    engine::Application::Current().Quit();
}

void ZoltGameSettings::SetFogMode(FogMode mode) {
    engine::SceneSettings& scene = engine::SceneSettings::Of(GetWorld());
    if (mode == FogMode::None) return scene.SetFog(false, scene.FogColour());
    scene.SetFog(true, mode == FogMode::GridRoom ? engine::kBlack : engine::Colour{0.5f, 0.5f, 0.5f, 1});
}

}  // namespace ostrel
