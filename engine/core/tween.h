#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/clock.h"
#include "engine/core/ref.h"

namespace engine {

enum class Ease { QuadraticOut, Linear, CubicOut, QuinticOut, ExponentialOut, BackOut, BackIn, Flash };
// `amount` runs from 0 to 1; the result may leave that range on the way.
float ApplyEase(Ease ease, float amount);

enum class Loop { Restart, BackAndForth, Incremental };

// A movement over time, or several of them put together:
//
//     tweens.Play(Tween::To(opacity, setOpacity, 1.0f, 0.2f).OnDone(enable));
//     tweens.Play(Tween().Append(grow).Join(fadeIn).Interval(0.1f).Call(next));
class Tween {
public:
    Tween() = default;  // empty: a sequence to append to
    // `apply` gets the eased amount, `begin` runs when this part begins (to read the value it starts from).
    Tween(float seconds, std::function<void(float)> apply, std::function<void()> begin = {});
    // From the value at the beginning of this part to `target`.
    template <class T>
    static Tween To(std::function<T()> get, std::function<void(const T&)> set, T target, float seconds) {
        auto start = std::make_shared<T>(target);
        return Tween(
            seconds, [start, set, target](float amount) { set(*start + (target - *start) * amount); },
            [start, get] { *start = get(); });
    }
    static Tween Delay(float seconds, std::function<void()> call);

    Tween& Append(Tween other);      // begins when all before has ended
    Tween& Join(Tween other);        // begins together with the part appended last
    Tween& Interval(float seconds);  // a pause
    Tween& Call(std::function<void()> call);
    Tween& SetEase(Ease ease);                              // of all parts so far
    Tween& SetLoops(int count, Loop loop = Loop::Restart);  // kEndless: until it is stopped
    Tween& SetRealTime() { return m_realTime = true, *this; }
    // Ends without a callback when this target is gone; StopOf(target) finds it.
    Tween& Of(const Referable* target);
    // Replaces the running tween of the same target and channel.
    Tween& On(const void* channel) { return m_channel = channel, *this; }
    Tween& OnDone(std::function<void()> done) { return m_done = std::move(done), *this; }

    static constexpr int kEndless = -1;

private:
    friend class Tweens;
    friend class TweenHandle;
    struct Part {
        float start = 0;
        float seconds = 0;
        Ease ease = Ease::QuadraticOut;
        std::function<void()> begin;
        std::function<void(float)> apply;
        bool begun = false;
        bool ended = false;
    };
    void Reach(float time, bool backwards);
    void Restart();

    std::vector<Part> m_parts;
    float m_length = 0;
    float m_lastStart = 0;
    int m_loops = 1;
    Loop m_loop = Loop::Restart;
    bool m_realTime = false;
    bool m_hasTarget = false;
    Ref<Referable> m_target;
    const void* m_channel = nullptr;
    std::function<void()> m_done;
};

class TweenHandle {
public:
    TweenHandle() = default;
    bool IsRunning() const;
    void Stop();      // without its callback
    void Complete();  // jumps to its end, then the callback, inside this call

private:
    friend class Tweens;
    struct Entry;
    explicit TweenHandle(std::weak_ptr<Entry> entry) : m_entry(std::move(entry)) {}
    std::weak_ptr<Entry> m_entry;
};

// Advances every tween and delayed call once a frame, in the order in which they were started.
class Tweens {
public:
    explicit Tweens(const Clock& clock) : m_clock(clock) {}
    // A tween of zero length is applied, and answers, inside the call.
    TweenHandle Play(Tween tween);
    TweenHandle Delay(float seconds, std::function<void()> call) {
        return Play(Tween::Delay(seconds, std::move(call)));
    }
    void StopOf(const Referable* target);
    void CompleteOf(const Referable* target);
    void Update();
    // Whether a finite one is under way that has at most so long to go.
    bool IsAnyFinite(double longestSeconds) const;

    std::function<void(std::exception_ptr)> onError = [](std::exception_ptr) {};

private:
    using Entry = TweenHandle::Entry;
    void Advance(Entry& entry, float seconds);
    std::vector<std::shared_ptr<Entry>> Of(const Referable* target) const;
    const Clock& m_clock;
    std::vector<std::shared_ptr<Entry>> m_entries;
};

}  // namespace engine
