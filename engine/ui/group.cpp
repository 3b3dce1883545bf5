#include "engine/ui/group.h"

#include "engine/gfx/draw_list.h"
#include "engine/ui/theme.h"

namespace engine {

namespace {
template <class Test>
bool AllAbove(const Object& object, Test test) {
    for (const Object* above = &object; above; above = above->Parent())
        if (const Group* group = above->Get<Group>(); group && !test(*group)) return false;
    return true;
}
}  // namespace

void Group::SetOpacity(float opacity) {
    if (std::exchange(m_opacity, opacity) != opacity) MarkDrawing();
}

void Group::SetInteractive(bool interactive) {
    if (std::exchange(m_interactive, interactive) != interactive) MarkDrawing();  // controls below look different
}

void Group::SetAll(float opacity, bool interactive, bool takesHits) {
    GetWorld().GetTweens().StopOf(this);
    SetOpacity(opacity);
    SetInteractive(interactive);
    SetTakesHits(takesHits);
}

TweenHandle Group::FadeTo(float opacity, float seconds, std::function<void()> done) {
    auto get = [this] { return m_opacity; };
    auto set = [this](const float& value) { SetOpacity(value); };
    return GetWorld().GetTweens().Play(
        Tween::To<float>(get, set, opacity, seconds).Of(this).On(&m_opacity).OnDone(std::move(done)));
}

void Group::SetOpen(bool open, float seconds, std::function<void()> done) {
    if (open == IsOpen()) m_openingOrClosing.Complete();  // whoever asked first hears of the end, too
    if (!IsAlive()) return;
    Object& object = GetObject();
    if (seconds < 0) seconds = Theme::Self().GetNumber(open ? "seconds.normal" : "seconds.quick");
    if (!object.IsActive()) SetOpacity(0);
    if (m_opacity == (open ? 1.0f : 0.0f)) seconds = 0;
    m_isLeaving = !open;
    if (open) {
        m_openingOrClosing.Stop();
        object.SetActive(true);
        if (!IsAlive() || m_isLeaving) return;  // by a hook
    }
    const TweenHandle fade = FadeTo(open ? 1 : 0, seconds, [&object, open, done = std::move(done)] {
        if (!open) object.SetActive(false);
        if (done) done();
    });
    if (fade.IsRunning()) m_openingOrClosing = fade;  // else `done` has run, and may have begun the next one
}

bool Group::IsClosing(const Object& object) {
    return !AllAbove(object, [](const Group& group) { return !group.IsClosing(); });
}

bool Group::IsInteractive(const Object& object) {
    return AllAbove(object, [](const Group& group) { return group.m_interactive; });
}

bool Group::TakesHits(const Object& object) {
    return AllAbove(object, [](const Group& group) { return group.TakesHits(); });
}

float Group::Opacity(const Object& object) {
    float opacity = 1;
    AllAbove(object, [&](const Group& group) { return opacity *= group.m_opacity, true; });
    return opacity;
}

void Group::Draw(DrawList& list, const Box&) {
    list.Save();
    list.Fade(m_opacity);
}

void Group::DrawAfter(DrawList& list, const Box&) {
    list.Restore();
}

void ClipChildren::Draw(DrawList& list, const Box& box) {
    list.Save();
    list.Clip(box, cornerRadius);
}

void ClipChildren::DrawAfter(DrawList& list, const Box&) {
    list.Restore();
}

}  // namespace engine
