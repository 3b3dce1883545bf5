#include "engine/platform/speakers.h"

#include <SDL.h>

#include "engine/core/log.h"

namespace engine {

DesktopSpeakers::~DesktopSpeakers() {
    if (m_device == 0) return;
    SDL_CloseAudioDevice(m_device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void DesktopSpeakers::Open() {
    const SDL_AudioSpec format{.freq = kSampleRate, .format = AUDIO_F32SYS, .channels = 2, .samples = 1024};
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) m_device = SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
    if (m_device == 0) return Log(std::string("There is no sound: ") + SDL_GetError());
    SDL_PauseAudioDevice(m_device, 0);
}

void DesktopSpeakers::Play(std::span<const float> samples) {
    if (!std::exchange(m_hasLooked, true)) Open();
    if (m_device == 0) return;
    // Frames come unevenly, so the card is kept a little behind them; never so far that one would notice.
    constexpr uint32_t kLead = kSampleRate / 15 * 2 * sizeof(float), kMostWaiting = 6 * kLead;
    const uint32_t waiting = SDL_GetQueuedAudioSize(m_device);
    if (waiting > kMostWaiting) return;
    if (waiting == 0) SDL_QueueAudio(m_device, std::vector<char>(kLead).data(), kLead);
    SDL_QueueAudio(m_device, samples.data(), static_cast<uint32_t>(samples.size_bytes()));
}

}  // namespace engine
