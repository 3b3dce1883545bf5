#include "engine/scene/scene_camera.h"
#include "zoltlib/audio/players.h"
#include "zoltlib/audio/zolt_audio_manager.h"
#include "zoltlib/easing/easing_manager.h"
#include "zoltlib/utilities/test_scene.h"

namespace ostrel {
namespace {

using enum ZoltAudioManager::LoopType;

struct Sounds : SceneTest {
    Sounds() {
        machine.application.speakers.reset(speakers);
        Node("tweens").Add<EasingManager>();
    }
    // The loudest sample of one side in the next frame.
    float Peak(size_t side = 0) {
        speakers->heard.clear();
        Step();
        float peak = 0;
        for (size_t i = side; i < speakers->heard.size(); i += 2) peak = std::max(peak, speakers->heard[i]);
        return peak;
    }
    engine::RecordingSpeakers* speakers = new engine::RecordingSpeakers;
    ZoltAudioManager& audio = Add<ZoltAudioManager>(Node("audio"), [](ZoltAudioManager& manager) {
        manager.maxSfxChannels = 2;
        manager.GROUPS = {
            {" Fx",
             {{"short", {{engine::AudioClip::Tone("short", 400, 0.5f)}}},
              {"long", {{engine::AudioClip::Tone("long", 400, 4), 0.5f}}},
              {"hello",
               {{engine::AudioClip::Tone("EN_hello", 400, 1)}, {engine::AudioClip::Tone("IT_ciao", 400, 2)}}}}}};
        manager.MUSICS_old = {{"march", engine::AudioClip::Tone("march", 200, 3), 1, 120, 0.5f},
                              {"waltz", engine::AudioClip::Tone("waltz", 300, 3), 0.5f, 180}};
    });
};

TEST_F(Sounds, VolumesAndPlaceReachTheSpeakers) {
    audio.SetMasterAudioVolume(0.5f);
    audio.PlaySFXDuration("fx", "long", 2, 0.5f);
    EXPECT_NEAR(Peak(), 0.5 * 0.5 * 0.25, 0.001);
    Step();
    EXPECT_EQ(Peak(), 0);
    Node("ears").Add<engine::SceneCamera>();
    audio.PlaySFX3D("fx", "long", glm::vec3(1, 0, 0), NoLoop);  // to the left of one who looks along +z
    EXPECT_GT(Peak(0), 3 * Peak(1));
}

TEST_F(Sounds, GroupsAndMusicAreMutedApart) {
    audio.GROUPS[0].GroupName = "Fx";
    const auto peakOf = [&](int channel) {
        const float peak = Peak();
        audio.StopSFXbyID(channel, true);
        Step();
        return peak;
    };
    audio.SetSFXGroupVolume("fX", 0.5f);
    EXPECT_NEAR(peakOf(audio.PlaySFX("fx", "long")), 0.125, 0.001);
    audio.SetAllSfxGroupsMaxVolume(2);
    audio.MuteSFXsByGroup("FX", true);
    EXPECT_EQ(peakOf(audio.PlaySFX("fx", "long")), 0);
    audio.MuteSFXsByGroup("FX", false);
    audio.MuteAllSFXs(true);
    EXPECT_EQ(peakOf(audio.PlaySFX("fx", "long")), 0);
    audio.MuteAllSFXs(false);
    EXPECT_NEAR(peakOf(audio.PlaySFX("fx", "long")), 0.25, 0.001);

    audio.PlayMusic("march", true);
    audio.MuteMusic(true);
    EXPECT_EQ(Peak(), 0);
    audio.MuteMusic(false);
    audio.SetMusicVolume(2);
    EXPECT_NEAR(Peak(), 0.5, 0.001);
    audio.SetMaxMusicVolume(0.5f);
    EXPECT_NEAR(Peak(), 0.25, 0.001);
}

TEST_F(Sounds, AnEffectFadesInAndPlaysAtItsPitch) {
    audio.PlaySFX("fx", "long", {.fadeIN = 1, .absPitch = 1});
    Step(2);
    EXPECT_NEAR(Peak(), 0.25, 0.001);
    Step(3);
    EXPECT_NEAR(Peak(), 0.5, 0.001);
    Step(2);
    EXPECT_EQ(Peak(), 0) << "four seconds, twice as fast";
}

TEST_F(Sounds, AChannelFollowsItsObjectAndItsMixerGroup) {
    audio.masterMixer = engine::MakeShared<engine::AudioMixer>();
    audio.masterMixer->groups.emplace_back(engine::MakeShared<engine::AudioMixerGroup>())->name = " Fx";
    audio.masterMixer->groups[0]->volume = 0.5f;
    audio.Initialize();
    EXPECT_EQ(audio.MixerGroupExists("Fx"), -1);
    Node("ears").Add<engine::SceneCamera>();
    engine::Object& bee = Node("bee", {1, 0, 0});
    audio.PlaySFX3D("fx", "long", bee, LoopSameSound);
    EXPECT_GT(Peak(0), 3 * Peak(1));
    EXPECT_LT(Peak(0), 0.13f);
    bee.GetTransform().position.x = -1;
    Step();
    EXPECT_GT(Peak(1), 3 * Peak(0));

    audio.resources["sounds/bell"] = engine::AudioClip::Tone("bell", 900, 1);
    EXPECT_FALSE(audio.MyLoadAudioClipFromCache("elsewhere/", "bell"));
    EXPECT_TRUE(audio.MyLoadAudioClipFromCache("sounds/", "bell"));
    EXPECT_TRUE(audio.MyLoadAudioClipFromCache("elsewhere/", "bell")) << "the name is enough from then on";
}

TEST_F(Sounds, ChannelsGoRoundAndAFadeEndsWithItsClip) {
    EXPECT_EQ(audio.PlaySFX("fx", "hello"), -1);
    audio.currentLanguage = "IT";
    EXPECT_EQ(audio.PlaySFX("fx", "short"), 0);
    EXPECT_EQ(audio.GetAudioLengthForChannel(audio.PlaySFX("fx", "hello")), 2);
    EXPECT_EQ(audio.PlaySFX("fx", "short"), -1);
    audio.StopSFXbyID(0, true, 2);
    Step(3);
    EXPECT_EQ(audio.PlaySFX("fx", "long"), 0);
    Step(12);
    EXPECT_NEAR(Peak(), 0.25, 0.001);
}

TEST_F(Sounds, ALoopOfNewSoundsOutlivesStopAll) {
    audio.PlaySFX("fx", "short", LoopNewSound);
    audio.StopAllSounds();
    Step(5);
    EXPECT_GT(Peak(), 0.4);
    audio.StopSFXbyName("fx", "short", true);
    EXPECT_EQ(Peak(), 0);
    EXPECT_EQ(audio.freeSFXcount(), 2u);
}

TEST_F(Sounds, MusicBeatsAndItsEndMayStartTheNext) {
    std::string heard;
    audio.beatOne.Add(nullptr, [&] { heard += "1"; });
    audio.beatThree.Add(nullptr, [&] { heard += "3"; });
    audio.PlayMusic("march", false);
    audio.musicEndEvent.Add(nullptr, [&] {
        audio.PlayMusic("march", false);
        audio.musicEndEvent.Add(nullptr, [&] { heard += "."; });
    });
    Step(30);
    EXPECT_EQ(heard, "131131.");
    audio.PlayMusic("march", true);
    audio.StopMusic();
    EXPECT_GT(Peak(), 0.4);
    Step(6);
    EXPECT_EQ(Peak(), 0);
}

TEST_F(Sounds, ATrackFadesOutBeforeTheNext) {
    audio.PlayMusic("march", true);
    Step();
    audio.PlayMusic("march", true);  // plays on
    audio.PlayMusic("polka", true);
    EXPECT_TRUE(Logged("music audio clip polka not found"));
    EXPECT_NEAR(Peak(), 0.5, 0.001);
    audio.PlayMusic("waltz", true);
    Step(3);
    const float fading = Peak();
    EXPECT_TRUE(fading > 0 && fading < 0.1f) << fading;
    Step(3);
    EXPECT_NEAR(Peak(), 0.25, 0.001);
}

TEST_F(Sounds, ASpeakerKeepsItsSource) {
    const auto voices = engine::MakeShared<engine::AudioMixerGroup>();
    const engine::AudioSource& anna = audio.GetSpeakerSource("anna", voices);
    EXPECT_EQ(&audio.GetSpeakerSource("anna", {}), &anna);
    EXPECT_EQ(anna.output, voices);
    EXPECT_EQ(audio.GetSpeakerSource("ben", {}).GetObject().Name(), "VOICE_ben");
    EXPECT_TRUE(Logged("GetSpeakerSource: ben"));
}

TEST_F(Sounds, ReleasedDuringAFadeItIsSilentUntilInitializedAgain) {
    audio.StopSFXbyID(audio.PlaySFX("fx", "long"), true, 1);
    audio.ReleaseAllResources();
    EXPECT_EQ(audio.PlaySFX("fx", "long"), -1);
    audio.PlayMusic("march", true);
    EXPECT_EQ(Peak(), 0);
    audio.Initialize();
    audio.PlayMusic("march", true);
    Step(6);
    EXPECT_GT(Peak(), 0.4);
}

TEST_F(Sounds, PlayersKeepItGoing) {
    auto& player = Add<ZAMPlayRandomSounds>(Node("birds"), [](auto& birds) {
        birds.sounds = {{"fx", "short"}, {"fx", "long"}};
        birds.minPauseSecTime = birds.maxPauseSecTime = 1;
    });
    Step(3);
    EXPECT_EQ(player.currentSound, 1);
    player.SetEnabled(false);
    EXPECT_TRUE(Add<ZAMPlayRandomSounds>(Node("mute", {1, 2, 3}), [](auto&) {}).sounds.empty());
    Step();
    EXPECT_TRUE(Logged("ZAMPlayRandomSounds Sounds ERROR: mute at (1.00, 2.00, 3.00)"));
    audio.StopAllSounds();

    const auto level = engine::MakeShared<engine::AudioClip>();
    level->samples.assign(2 * engine::kSampleRate * 6 / 10, 0.25f);
    Node("loop").Add<LoopTester>()->music = level;
    speakers->heard.clear();
    Step(20, 0.125);
    EXPECT_LT(std::ranges::count_if(speakers->heard, [](float sample) { return sample != 0.25f; }), 20);
}

}  // namespace
}  // namespace ostrel
