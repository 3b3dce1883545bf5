#include "engine/core/component.h"

#include "engine/core/log.h"

namespace engine {

void Component::SetEnabled(bool enabled) {
    if (m_enabled == enabled) return;
    m_enabled = enabled;
    m_object->Touch(Object::kLayout | Object::kDrawing);
    if (enabled && m_woken && !m_running && m_object->IsActiveInHierarchy()) {
        m_running = true;
        if (!m_started) GetWorld().m_toStart.push_back(this);
        GetWorld().Protect([&] { OnEnable(); });
    } else if (!enabled && std::exchange(m_running, false)) {
        GetWorld().Protect([&] { OnDisable(); });
    }
}

bool Component::CanStartRoutine() const {
    if (IsAlive() && m_object->IsActiveInHierarchy()) return true;
    LogError("A routine was not started: the object \"" + m_object->Name() + "\" is inactive.");
    return false;
}

RoutineHandle Component::Start(Routine routine) {
    if (!CanStartRoutine()) return {};
    m_hasRoutines = true;
    return GetWorld().Routines().Start(this, std::move(routine));
}

void Component::StopAllRoutines() {
    if (std::exchange(m_hasRoutines, false)) GetWorld().Routines().StopAllOf(this);
}

}  // namespace engine
