#pragma once
#include <cstdint>
#include <span>
#include <vector>

namespace engine {

// Sound is pairs of samples, left and right, from −1 to 1.
inline constexpr int kSampleRate = 48000;

class Speakers {
public:
    virtual ~Speakers() = default;
    virtual void Play(std::span<const float> samples) = 0;  // after what it was given before
};

// Looks for a sound card at the first sound; without one it is silent.
class DesktopSpeakers : public Speakers {
public:
    ~DesktopSpeakers() override;
    void Play(std::span<const float> samples) override;

private:
    void Open();
    bool m_hasLooked = false;
    uint32_t m_device = 0;
    std::vector<float> m_waiting;  // the card's thread takes from it
};

// For tests.
class RecordingSpeakers : public Speakers {
public:
    std::vector<float> heard;
    void Play(std::span<const float> samples) override { heard.insert(heard.end(), samples.begin(), samples.end()); }
};

}  // namespace engine
