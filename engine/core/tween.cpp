#include "engine/core/tween.h"

namespace engine {

namespace {
constexpr float kRounding = 1e-5f;  // sums of frame times fall short of the whole by less
}

float ApplyEase(Ease ease, float t) {
    constexpr float kBack = 1.70158f;
    const float u = t - 1;
    switch (ease) {
        case Ease::Linear:
            return t;
        case Ease::QuadraticOut:
            return t * (2 - t);
        case Ease::CubicOut:
            return u * u * u + 1;
        case Ease::QuinticOut:
            return u * u * u * u * u + 1;
        case Ease::ExponentialOut:
            return t >= 1 ? 1 : 1 - std::exp2(-10 * t);
        case Ease::BackOut:
            return u * u * ((kBack + 1) * u + kBack) + 1;
        case Ease::BackIn:
            return t * t * ((kBack + 1) * t - kBack);
        case Ease::Flash: {  // four flashes, back to the start
            const float phase = t * 4 - std::floor(t * 4);
            return t >= 1 ? 0 : 1 - std::abs(2 * phase - 1);
        }
    }
    return t;
}

Tween::Tween(float seconds, std::function<void(float)> apply, std::function<void()> begin) {
    m_parts.push_back({.seconds = seconds, .begin = std::move(begin), .apply = std::move(apply)});
    m_length = seconds;
}

Tween Tween::Delay(float seconds, std::function<void()> call) {
    Tween tween;
    tween.m_length = seconds;
    tween.m_done = std::move(call);
    return tween;
}

Tween& Tween::Append(Tween other) {
    m_lastStart = m_length;
    return Join(std::move(other));
}

Tween& Tween::Join(Tween other) {
    for (Part& part : other.m_parts) {
        part.start += m_lastStart;
        m_parts.push_back(std::move(part));
    }
    const float end = m_lastStart + other.m_length;
    if (other.m_done) m_parts.push_back({.start = end, .begin = std::move(other.m_done)});
    m_length = std::max(m_length, end);
    return *this;
}

Tween& Tween::Interval(float seconds) {
    m_lastStart = m_length;
    m_length += seconds;
    return *this;
}

Tween& Tween::Call(std::function<void()> call) {
    m_lastStart = m_length;
    m_parts.push_back({.start = m_length, .begin = std::move(call)});
    return *this;
}

Tween& Tween::SetEase(Ease ease) {
    for (Part& part : m_parts) part.ease = ease;
    return *this;
}

Tween& Tween::SetLoops(int count, Loop loop) {
    m_loops = count;
    m_loop = loop;
    return *this;
}

Tween& Tween::Of(const Referable* target) {
    m_target = const_cast<Referable*>(target);
    m_hasTarget = true;
    return *this;
}

void Tween::Reach(float time, bool backwards) {
    // Of parts that move the same thing, the one that is reached last has the last word.
    for (size_t step = 0; step < m_parts.size(); ++step) {
        const size_t i = backwards ? m_parts.size() - 1 - step : step;
        const float start = m_parts[i].start;
        const float seconds = m_parts[i].seconds;
        const bool isAhead = backwards ? time - kRounding > start + seconds : time + kRounding < start;
        if (isAhead || (!backwards && m_parts[i].ended)) continue;
        if (!std::exchange(m_parts[i].begun, true) && m_parts[i].begin) m_parts[i].begin();
        const float elapsed = time - start + (backwards ? -kRounding : kRounding);
        const float amount = seconds > 0 ? std::clamp(elapsed / seconds, 0.0f, 1.0f) : 1;
        m_parts[i].ended = !backwards && amount >= 1;
        if (m_parts[i].apply) m_parts[i].apply(ApplyEase(m_parts[i].ease, amount));
    }
}

void Tween::Restart() {
    for (Part& part : m_parts) {
        part.ended = false;
        // Each round of an incremental loop starts from where the last one ended.
        if (m_loop == Loop::Incremental || !part.apply) part.begun = false;
    }
}

struct TweenHandle::Entry {
    Tween tween;
    float time = 0;
    int round = 0;
    bool ended = false;
    bool IsEndless() const { return tween.m_loops == Tween::kEndless; }
    bool IsOrphan() const { return tween.m_hasTarget && !tween.m_target; }
};

bool TweenHandle::IsRunning() const {
    auto entry = m_entry.lock();
    return entry && !entry->ended && !entry->IsOrphan();
}

void TweenHandle::Stop() {
    if (auto entry = m_entry.lock()) entry->ended = true;
}

void TweenHandle::Complete() {
    auto entry = m_entry.lock();
    if (!entry || entry->ended || entry->IsOrphan()) return;
    entry->ended = true;
    if (entry->IsEndless()) return;
    const bool endsAtStart = entry->tween.m_loop == Loop::BackAndForth && entry->tween.m_loops % 2 == 0;
    entry->tween.Reach(endsAtStart ? 0 : entry->tween.m_length, endsAtStart);
    if (entry->tween.m_done) entry->tween.m_done();
}

TweenHandle Tweens::Play(Tween tween) {
    auto entry = std::make_shared<Entry>(Entry{std::move(tween)});
    const Tween& added = entry->tween;
    if (added.m_channel)
        for (const auto& other : Of(added.m_target.Get()))
            if (other->tween.m_channel == added.m_channel) other->ended = true;
    if (added.m_length <= 0 && !entry->IsEndless()) {
        TweenHandle(std::weak_ptr(entry)).Complete();
        return {};
    }
    m_entries.push_back(entry);
    return TweenHandle(entry);
}

std::vector<std::shared_ptr<Tweens::Entry>> Tweens::Of(const Referable* target) const {
    std::vector<std::shared_ptr<Entry>> found;
    for (const auto& entry : m_entries)
        if (!entry->ended && entry->tween.m_hasTarget && entry->tween.m_target == target) found.push_back(entry);
    return found;
}

void Tweens::StopOf(const Referable* target) {
    for (const auto& entry : Of(target)) entry->ended = true;
}

void Tweens::CompleteOf(const Referable* target) {
    for (const auto& entry : Of(target)) TweenHandle(std::weak_ptr(entry)).Complete();
}

void Tweens::Advance(Entry& entry, float seconds) {
    Tween& tween = entry.tween;
    entry.time += seconds;
    while (entry.time + kRounding >= tween.m_length && !entry.ended) {
        const bool backwards = tween.m_loop == Loop::BackAndForth && entry.round % 2 == 1;
        tween.Reach(backwards ? 0 : tween.m_length, backwards);
        if (entry.ended) return;
        if (++entry.round == tween.m_loops) {
            entry.ended = true;
            if (tween.m_done) tween.m_done();
            return;
        }
        if (tween.m_length <= 0) return;
        entry.time -= tween.m_length;
        tween.Restart();
    }
    if (entry.ended) return;
    const bool backwards = tween.m_loop == Loop::BackAndForth && entry.round % 2 == 1;
    tween.Reach(backwards ? tween.m_length - entry.time : entry.time, backwards);
}

void Tweens::Update() {
    const size_t count = m_entries.size();  // what starts now begins to move in the next frame
    for (size_t i = 0; i < count; ++i) {
        auto entry = m_entries[i];
        if (entry->IsOrphan()) entry->ended = true;
        if (entry->ended) continue;
        try {
            Advance(*entry, entry->tween.m_realTime ? m_clock.RealDelta() : m_clock.Delta());
        } catch (...) {
            entry->ended = true;
            onError(std::current_exception());
        }
    }
    std::erase_if(m_entries, [](const auto& entry) { return entry->ended; });
}

bool Tweens::IsAnyFinite(double longestSeconds) const {
    return std::any_of(m_entries.begin(), m_entries.end(), [&](const auto& entry) {
        const double left = entry->tween.m_length * (entry->tween.m_loops - entry->round) - entry->time;
        return !entry->ended && !entry->IsOrphan() && !entry->IsEndless() && left <= longestSeconds;
    });
}

}  // namespace engine
