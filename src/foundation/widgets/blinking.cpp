#include "foundation/widgets/blinking.h"

#include "engine/core/log.h"
#include "engine/gfx/stage/mesh_renderer.h"
#include "engine/ui/group.h"

namespace ostrel {

namespace {

float VisibilityOf(const engine::Component& part) {
    if (const auto* group = dynamic_cast<const engine::Group*>(&part)) return group->Opacity();
    return part.IsEnabled() ? 1 : 0;
}

void Show(engine::Component& part, float visibility) {
    if (auto* group = dynamic_cast<engine::Group*>(&part))
        group->SetOpacity(visibility);
    else
        part.SetEnabled(visibility != 0);
}

void AddActiveRenderers(const engine::Object& object, std::vector<engine::Component*>& found) {
    if (!object.IsActiveInHierarchy()) return;
    if (auto* renderer = object.Get<engine::MeshRenderer>()) found.push_back(renderer);
    for (int i = 0; i < object.ChildCount(); ++i) AddActiveRenderers(*object.Child(i), found);
}

}  // namespace

bool BlinkingObjectBase::HasParts(const Parts& parts) {
    if (!parts.empty()) return true;
    engine::LogError("BlinkingObject script requires a Renderer component. There is none on " + GetObject().Name());
    SetEnabled(false);
    return false;
}

void BlinkingObjectBase::OnStart() {
    if (HasParts(FindParts()) && BlinkOnStart) StartBlinking();
}

void BlinkingObjectBase::StartBlinking(float delay) {
    if (!IsEnabled()) return;
    StopBlinking();
    const Parts parts = FindParts();
    if (!HasParts(parts)) return;
    for (engine::Component* part : parts) m_parts.push_back({part, VisibilityOf(*part)});
    m_blinking = Start(Blink(delay));
}

void BlinkingObjectBase::StopBlinking() {
    m_blinking.Stop();
    for (const Part& part : std::exchange(m_parts, {}))
        if (part.what) Show(*part.what, part.visibility);
}

engine::Routine BlinkingObjectBase::Blink(float delay) {
    if (delay > 0) co_await engine::Seconds(delay);
    for (float elapsed = 0; elapsed < BlinkDuration; elapsed += BlinkInterval) {
        for (const Part& part : m_parts)
            if (part.what) Show(*part.what, VisibilityOf(*part.what) > 0.5f ? 0 : 1);
        co_await engine::Seconds(BlinkInterval);
    }
    m_blinking = {};  // it ends by itself
    StopBlinking();
}

BlinkingObjectBase::Parts BlinkingObject::FindParts() const {
    if (auto* renderer = Get<engine::MeshRenderer>()) return {renderer};
    return {};
}

BlinkingObjectBase::Parts BlinkingUI::FindParts() const {
    if (GetObject().HasRect()) return {GetObject().GetOrAdd<engine::Group>()};
    return {};
}

BlinkingObjectBase::Parts BlinkingGroup::FindParts() const {
    Parts parts;
    AddActiveRenderers(GetObject(), parts);
    if (GetObject().HasRect()) parts.push_back(GetObject().GetOrAdd<engine::Group>());
    return parts;
}

}  // namespace ostrel
