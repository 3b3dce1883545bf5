#include "zoltlib/audio/players.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "engine/scene/space.h"
#include "engine/ui/interface.h"
#include "zoltlib/audio/zolt_audio_manager.h"

namespace ostrel {
namespace {

int RandomBelow(int least, int limit) {
    return engine::Random::Shared().Between(least, std::max(limit - 1, least));
}

}  // namespace

void ZAMPlayRandomSounds::OnStart() {
    m_nextPlay = GetWorld().GetClock().Time() + RandomBelow(startDelaySecMin, startDelaySecMax);
    const auto complain = [this](const char* about) {
        const glm::vec3 at = engine::PositionOf(GetObject());
        error = true;
        engine::LogError(engine::Format("ZAMPlayRandomSounds {0} ERROR: {1} at ({2}, {3}, {4})", about,
                                        GetObject().Name(), engine::ToFixed(at.x, 2), engine::ToFixed(at.y, 2),
                                        engine::ToFixed(at.z, 2)));
    };
    if (minPauseSecTime < 1 || maxPauseSecTime < 1) complain("Pause");
    if (sounds.empty()) complain("Sounds");
}

void ZAMPlayRandomSounds::OnFrame() {
    if (error || !ZoltAudioManager::Self()) return;
    if (key != engine::Key::None && engine::Interface::Of(GetWorld()).GetInput().WasPressed(key)) PlaySound();
    const double now = GetWorld().GetClock().Time();
    if (now < m_nextPlay) return;
    const int channel = PlaySound();
    m_nextPlay = now + (nextSoundMode == nextSoundModeEnum::WithPause
                            ? static_cast<float>(RandomBelow(minPauseSecTime, maxPauseSecTime))
                            : ZoltAudioManager::Self()->GetAudioLengthForChannel(channel));
}

int ZAMPlayRandomSounds::PlaySound() {
    ZoltAudioManager* audio = ZoltAudioManager::Self();
    if (!audio || nextSound >= std::ssize(sounds)) return -1;
    const soundData& sound = sounds[static_cast<size_t>(currentSound = nextSound)];
    ChooseNextSound();
    constexpr auto kOnce = ZoltAudioManager::LoopType::NoLoop;
    return play3D ? audio->PlaySFX3D(sound.audioGroup, sound.audioName, GetObject(), kOnce, volumeMUL)
                  : audio->PlaySFX(sound.audioGroup, sound.audioName, kOnce, volumeMUL);
}

void ZAMPlayRandomSounds::ChooseNextSound() {
    const auto count = static_cast<int>(sounds.size());
    nextSound = sequenceMode == sequenceModeNeum::RandomSound ? RandomBelow(0, count) : (currentSound + 1) % count;
}

void LoopTester::OnStart() {
    if (!music) return SetEnabled(false);
    for (auto& source : m_sources) {
        source = GetObject().Add<engine::AudioSource>();
        source->SetClip(music);
    }
    loopEnd = music->Length();
    m_sources[0]->Play();
    m_nextEventTime = engine::Audio::Of(GetWorld()).Time() + loopEnd;
}

void LoopTester::OnFrame() {
    loopStart = std::max(loopStart, 0.0f);
    if (loopStart >= loopEnd) loopEnd = loopStart + 0.01f;
    if (std::exchange(bringMeToTheEnd, false)) m_sources[1 - m_current]->Seek(loopEnd - 2);
    const double now = engine::Audio::Of(GetWorld()).Time();
    // The turn that was scheduled has begun. Waiting for its end as well would leave a gap of a frame.
    if (m_isScheduled && now > m_previousEventTime) {
        m_isScheduled = false;
        engine::Log("Scheduled = false");
    }
    if (m_isScheduled) return;
    engine::Log("Ok, playing soon at: " + engine::ToText(m_nextEventTime));
    m_sources[m_current]->SetScheduledEnd(m_nextEventTime);
    m_current = 1 - m_current;
    m_sources[m_current]->PlayScheduled(m_nextEventTime);
    m_sources[m_current]->Seek(loopStart);
    m_isScheduled = true;
    m_previousEventTime = std::exchange(m_nextEventTime, m_nextEventTime + loopEnd - loopStart);
}

}  // namespace ostrel
