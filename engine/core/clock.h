#pragma once
#include <chrono>
#include <cstdint>
#include <functional>

namespace engine {

// The only source of time for behaviour. The world advances it once a frame; tests and films step it by hand.
class Clock {
public:
    double Time() const { return m_time; }          // seconds of game time: scaled, 0 at the start
    double RealTime() const { return m_realTime; }  // seconds of real time
    float Delta() const { return m_delta; }         // game seconds of this frame
    float RealDelta() const { return m_realDelta; }
    uint64_t Frame() const { return m_frame; }

    float TimeScale() const { return m_scale; }
    void SetTimeScale(float scale) { m_scale = scale < 0 ? 0 : scale; }

    // Calendar time, and milliseconds of work for time slices; both can be replaced.
    std::chrono::system_clock::time_point UtcNow() const { return utcNow(); }
    double WorkMilliseconds() const { return workMilliseconds(); }
    std::function<std::chrono::system_clock::time_point()> utcNow = [] { return std::chrono::system_clock::now(); };
    std::function<double()> workMilliseconds = [] {
        return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
    };

    void Advance(double realSeconds) {
        ++m_frame;
        m_realDelta = static_cast<float>(realSeconds);
        m_delta = m_realDelta * m_scale;
        m_realTime += realSeconds;
        m_time += realSeconds * m_scale;
    }

private:
    double m_time = 0;
    double m_realTime = 0;
    float m_delta = 0;
    float m_realDelta = 0;
    float m_scale = 1;
    uint64_t m_frame = 0;
};

}  // namespace engine
