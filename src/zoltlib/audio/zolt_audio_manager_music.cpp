#include "engine/core/log.h"
#include "zoltlib/audio/zolt_audio_manager.h"

namespace ostrel {

float ZoltAudioManager::realMusicVolume() const {
    return m_mutedMusic ? 0 : maxMusicVolume() * std::clamp(m_track.volume, 0.0f, 1.0f);
}

void ZoltAudioManager::ApplyMusicVolume() {
    if (m_music) m_music->volume = realMusicVolume();
}

void ZoltAudioManager::MuteMusic(bool isMuted) {
    m_mutedMusic = isMuted;
    ApplyMusicVolume();
}

void ZoltAudioManager::SetMusicVolume(float volume) {
    m_track.volume = volume;
    ApplyMusicVolume();
}

void ZoltAudioManager::SetMaxMusicVolume(float volume) {
    m_maxMusicVolume = std::clamp(volume, 0.0f, 1.0f);
    ApplyMusicVolume();
}

void ZoltAudioManager::PlayMusic(Name name, bool forceLoop) {
    musicEndEvent = {};
    m_musicEnded = false;
    const auto track = std::ranges::find(MUSICS_old, name, &MusicClass::NAME);
    if (track == MUSICS_old.end() || !track->music)
        return engine::LogError("ZoltAudioManager: music audio clip " + name + " not found");
    if (!m_music || !m_music->IsEnabled()) return engine::LogError("ZoltAudioManager: lost musicAudioSource");
    m_track = *track;
    m_isLooping = forceLoop;
    m_beats = {};
    if (!m_music->IsPlaying()) return MyCustomPlayMusic();
    if (m_music->Clip() == m_track.music && !m_musicFade) return;
    EndFade(m_musicFade);
    m_musicFade = FadeOut(*m_music, musicFadeTime, EasingType::OutCubic, [this] { MyCustomPlayMusic(); });
}

void ZoltAudioManager::MyCustomPlayMusic() {
    EndFade(m_musicFade);
    ApplyMusicVolume();
    m_music->SetClip(m_track.music);
    m_music->loops = m_isLooping;
    m_music->Play();
}

void ZoltAudioManager::StopMusic() {
    musicEndEvent = {};
    m_musicEnded = true;
    EndFade(m_musicFade);
    if (!m_music || !m_music->IsPlaying()) return;
    m_musicFade = FadeOut(*m_music, musicFadeTime, EasingType::OutCubic, [this] { m_music->SetClip({}); });
}

void ZoltAudioManager::TrackMusic() {
    beatOneFrame = beatTwoFrame = beatThreeFrame = beatFourFrame = false;
    if (!m_music || (!m_music->IsPlaying() && m_musicEnded)) return;
    if (m_musicFade && !m_musicEnded) return;  // what is heard is still the track before
    const float before = std::exchange(m_beats.timer, m_music->Time() - m_track.syncDelay);
    if (m_isLooping && m_beats.timer < before) m_beats = {m_beats.timer};
    if (m_isLooping || m_music->IsPlaying()) return CountBeats();
    m_musicEnded = true;
    m_track.NAME.clear();
    std::exchange(musicEndEvent, {}).Raise();  // a listener may start the next track, and listen to that
}

// After a slow frame they catch up, one a frame.
void ZoltAudioManager::CountBeats() {
    const float beats = m_beats.timer * m_track.tempoBpm / 60;
    if (beats * 8 > static_cast<float>(m_beats.eighths)) {
        ++m_beats.eighths;
        beat32.Raise();
    }
    if (beats <= static_cast<float>(m_beats.beats)) return;
    const auto inBar = static_cast<size_t>(m_beats.beats++ % 4);
    *std::array{&beatOneFrame, &beatTwoFrame, &beatThreeFrame, &beatFourFrame}[inBar] = true;
    std::array{&beatOne, &beatTwo, &beatThree, &beatFour}[inBar]->Raise();
}

}  // namespace ostrel
