#include "engine/core/routine.h"

namespace engine {

struct RoutineEntry {
    Ref<Referable> owner;
    std::shared_ptr<void> closure;  // outlives the routine: declared before it
    Routine routine;
    uint64_t frame = 0;
    double wake = 0;
    bool running = false;
    bool stopped = false;

    void Stop() {
        if (std::exchange(stopped, true)) return;
        if (!running) Release();
    }
    // Destroys the coroutine with its locals; one that is running is released after its step.
    void Release() { Routine ended = std::move(routine); }
};

bool RoutineHandle::IsRunning() const {
    auto entry = m_entry.lock();
    return entry && !entry->stopped && entry->owner;
}

void RoutineHandle::Stop() {
    if (auto entry = m_entry.lock()) entry->Stop();
}

RoutineScheduler::~RoutineScheduler() {
    for (size_t i = 0; i < m_entries.size(); ++i) {
        auto entry = m_entries[i];
        entry->Stop();
    }
}

RoutineHandle RoutineScheduler::Start(const Referable* owner, Routine routine) {
    return Launch(owner, {}, std::move(routine));
}

RoutineHandle RoutineScheduler::Launch(const Referable* owner, std::shared_ptr<void> closure, Routine routine) {
    auto entry = std::make_shared<RoutineEntry>(
        RoutineEntry{const_cast<Referable*>(owner), std::move(closure), std::move(routine)});
    auto& promise = entry->routine.m_handle.promise();
    promise.leaf = entry->routine.m_handle;
    m_entries.push_back(entry);
    Step(entry);
    return RoutineHandle(entry);
}

void RoutineScheduler::StopAllOf(const Referable* owner) {
    const size_t count = m_entries.size();
    for (size_t i = 0; i < count; ++i) {
        auto entry = m_entries[i];
        if (entry->owner == owner) entry->Stop();
    }
}

bool RoutineScheduler::IsReady(const RoutineEntry& entry, FramePhase phase) const {
    const auto& wait = entry.routine.m_handle.promise().wait;
    if (wait.phase != phase || (phase == FramePhase::Update && entry.frame == m_clock.Frame())) return false;
    constexpr double kRounding = 1e-6;  // sums of frame times fall short of the whole by this much
    if (wait.seconds > 0 && Now(wait) + kRounding < entry.wake) return false;
    return !wait.condition || wait.condition();
}

void RoutineScheduler::Update(FramePhase phase) {
    const size_t count = m_entries.size();  // what starts now is not resumed in this round
    for (size_t i = 0; i < count; ++i) {
        auto entry = m_entries[i];
        if (entry->stopped || entry->running) continue;
        if (!entry->owner) {
            entry->Stop();
        } else {
            try {
                if (IsReady(*entry, phase) && !entry->stopped) Step(entry);
            } catch (...) {  // a condition failed: the routine cannot go on
                onError(std::current_exception());
                entry->Stop();
            }
        }
    }
    std::erase_if(m_entries, [](const auto& entry) { return entry->stopped && !entry->running; });
}

void RoutineScheduler::Step(const std::shared_ptr<RoutineEntry>& entry) {
    auto& promise = entry->routine.m_handle.promise();
    entry->running = true;
    do {  // a loop: symmetric transfer overflows the stack in debug builds
        promise.again = false;
        promise.leaf.resume();
    } while (promise.again && !entry->stopped);
    entry->running = false;
    if (promise.error) onError(promise.error);
    if (entry->routine.m_handle.done() || !entry->owner) entry->stopped = true;
    if (entry->stopped) return entry->Release();
    entry->frame = m_clock.Frame();
    entry->wake = Now(promise.wait) + promise.wait.seconds;
}

bool RoutineScheduler::IsAnyTimed(double longestSeconds) const {
    return std::any_of(m_entries.begin(), m_entries.end(), [&](const auto& entry) {
        if (entry->stopped || !entry->owner) return false;
        const double seconds = entry->routine.m_handle.promise().wait.seconds;
        return seconds > 0 && seconds <= longestSeconds;
    });
}

}  // namespace engine
