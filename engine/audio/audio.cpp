#include "engine/audio/audio.h"

#include "engine/platform/application.h"
#include "engine/scene/scene_camera.h"
#include "engine/scene/space.h"

namespace engine {

Shared<AudioClip> AudioClip::Tone(std::string name, float hertz, float seconds) {
    constexpr float kLoudness = 0.5f, kEdgeSeconds = 0.005f;  // hard edges would click
    const auto clip = MakeShared<AudioClip>();
    clip->name = std::move(name);
    for (long frame = 0; frame < std::lround(seconds * kSampleRate); ++frame) {
        const float time = static_cast<float>(frame) / kSampleRate;
        const float edge = std::min(std::min(time, seconds - time) / kEdgeSeconds, 1.0f);
        clip->samples.insert(clip->samples.end(), 2, kLoudness * edge * std::sin(glm::two_pi<float>() * hertz * time));
    }
    return clip;
}

void AudioSource::SetClip(Shared<AudioClip> clip) {
    Stop();
    m_clip = std::move(clip);
}

void AudioSource::PlayScheduled(double time) {
    if (!m_clip || !IsActive()) return;
    m_isPlaying = true;
    m_position = 0;
    m_startsAt = time;
    m_endsAt = std::numeric_limits<double>::infinity();
    auto& playing = Audio::Of(GetWorld()).m_playing;
    if (std::find(playing.begin(), playing.end(), this) == playing.end()) playing.emplace_back(this);
}

void AudioSource::Stop() {
    m_isPlaying = false;
    m_position = 0;
}

glm::vec2 AudioSource::Gain() const {
    const glm::vec2 flat(std::clamp(volume, 0.0f, 1.0f) * (output ? output->volume : 1));
    const SceneCamera* listener = spatialBlend > 0 ? SceneCamera::Main() : nullptr;
    if (!listener) return flat;
    const Camera ears = listener->Lens();
    const glm::vec3 way = glm::inverse(ears.rotation) * (PositionOf(GetObject()) - ears.position);
    const float nearest = std::max(minDistance, 1e-3f), farthest = std::max(maxDistance, nearest + 1e-3f);
    const float distance = std::clamp(glm::length(way), nearest, farthest);
    const float loudness =
        rolloff == Rolloff::Linear ? (farthest - distance) / (farthest - nearest) : nearest / distance;
    const float right = DirectionOrZero(way).x * (1 - spread / 180);
    return glm::mix(flat, flat * loudness * glm::min(glm::vec2(1 - right, 1 + right), 1.0f),
                    std::min(spatialBlend, 1.0f));
}

bool AudioSource::AddTo(std::span<float> samples, double& position) const {
    const size_t frames = m_clip ? m_clip->Frames() : 0;
    if (frames == 0) return false;
    const auto end = static_cast<double>(frames);
    const glm::vec2 gain = Gain();
    for (size_t i = 0; i < samples.size(); i += 2, position += std::max(pitch, 0.0f)) {
        if (position >= end && !loops) break;
        if (position >= end) position = std::fmod(position, end);
        const auto frame = static_cast<size_t>(position);
        const float* here = &m_clip->samples[2 * frame];
        const float* next = &m_clip->samples[2 * ((frame + 1) % frames)];
        const auto between = static_cast<float>(glm::fract(position));
        samples[i] += gain.x * glm::mix(here[0], next[0], between);
        samples[i + 1] += gain.y * glm::mix(here[1], next[1], between);
    }
    return loops || position < end;
}

void AudioSource::Mix(std::span<float> samples, double from) {
    const auto sampleAt = [&](double time) {
        return 2 * static_cast<size_t>(std::clamp(std::round((time - from) * kSampleRate), 0.0,
                                                  static_cast<double>(samples.size() / 2)));
    };
    const size_t first = sampleAt(m_startsAt), last = std::max(sampleAt(m_endsAt), first);
    m_isPlaying = AddTo(samples.subspan(first, last - first), m_position) && last == samples.size();
}

std::vector<float> AudioSource::Render(double seconds) const {
    std::vector<float> samples(2 * static_cast<size_t>(std::lround(seconds * kSampleRate)));
    double position = 0;
    AddTo(samples, position);
    return samples;
}

Audio& Audio::Of(World& world) {
    if (Audio* known = Self()) return *known;
    return *SceneSettings::Of(world).GetObject().Add<Audio>();
}

void Audio::OnWake() {
    m_step = GetWorld().At(FrameStep::Draw, [this] { MixFrame(); });
}

void Audio::MixFrame() {
    m_elapsed += GetWorld().GetClock().RealDelta();
    const double from = Time();
    const int64_t frames = std::llround(m_elapsed * kSampleRate) - m_mixedFrames;
    m_mixedFrames += frames;
    std::erase_if(m_playing, [](const Ref<AudioSource>& source) { return !source || !source->IsPlaying(); });
    if (m_playing.empty()) return;
    std::vector<float> samples(2 * static_cast<size_t>(frames));
    for (const auto& source : m_playing) source->Mix(samples, from);
    for (float& sample : samples) sample = std::clamp(sample, -1.0f, 1.0f);
    if (const auto& speakers = Application::Current().speakers) speakers->Play(samples);
}

}  // namespace engine
