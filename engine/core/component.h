#pragma once
#include <functional>
#include <vector>

#include "engine/core/object.h"
#include "engine/core/ref.h"
#include "engine/core/routine.h"

namespace engine {

class FieldBinder;

// What may declare UI_PARTS (fields.h): a component, or a struct in which it keeps them out of its header.
class HasParts {
public:
    HasParts() = default;
    HasParts(const HasParts&) = delete;
    HasParts& operator=(const HasParts&) = delete;
    void BindParts(FieldBinder& binder) {
        for (const auto& bind : std::exchange(m_unbound, {})) bind(binder);
    }

protected:
    void AddParts(HasParts& parts) {  // in the constructor
        DeclareParts([&parts](FieldBinder& binder) { parts.BindParts(binder); });
    }
    bool DeclareParts(std::function<void(FieldBinder&)> bind) {
        m_unbound.push_back(std::move(bind));
        return true;
    }

private:
    std::vector<std::function<void(FieldBinder&)>> m_unbound;
};

// A part of an object. Hooks are public, because the object that adds a component looks at which of them it has.
class Component : public Referable, public HasParts {
public:
    Object& GetObject() const { return *m_object; }
    World& GetWorld() const { return m_object->GetWorld(); }
    template <class T>
    T* Get() const {
        return m_object->Get<T>();
    }
    Rect& GetRect() const { return m_object->GetRect(); }

    bool IsEnabled() const { return m_enabled; }
    void SetEnabled(bool enabled);
    // Enabled, and its object active in the hierarchy.
    bool IsActive() const { return m_enabled && m_object->IsActiveInHierarchy(); }

    // Runs the first part at once. Starts nothing on an inactive object.
    RoutineHandle Start(Routine routine);
    template <class F>
    requires std::is_invocable_r_v<Routine, F&>
    RoutineHandle Start(F function);
    void StopAllRoutines();

    virtual void OnWake() {}         // once, inside the call that makes or first activates it
    virtual void OnEnable() {}       // each time it becomes active
    virtual void OnStart() {}        // once, before its first frame
    virtual void OnFrame() {}        // every frame
    virtual void OnLateFrame() {}    // every frame, after all OnFrame, routines and tweens
    virtual void OnDisable() {}      // each time it stops being active
    virtual void OnDestroy() {}      // every Ref to it reads empty already
    virtual void OnSizeChanged() {}  // its rectangle has another size after layout

    // UI_FIELDS in fields.h writes this.
    virtual void BindFields(FieldBinder&) {}

private:
    friend class Object;
    friend class World;
    bool CanStartRoutine() const;
    Object* m_object = nullptr;
    bool m_enabled = true;
    bool m_woken = false;
    bool m_running = false;  // between OnEnable and OnDisable
    bool m_started = false;
    bool m_hasFrame = false;
    bool m_hasLateFrame = false;
    bool m_hasRoutines = false;
    size_t m_registryIndex = 0;
};

template <class T, class... Args>
T* Object::Add(Args&&... args) {
    auto component = std::make_unique<T>(std::forward<Args>(args)...);
    T* added = component.get();
    // Only components that override a frame hook are visited every frame.
    const bool hasFrame = !std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>;
    const bool hasLateFrame = !std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>;
    Attach(std::move(component), hasFrame, hasLateFrame);
    return added;
}

}  // namespace engine

#include "engine/core/world.h"

namespace engine {

template <class F>
requires std::is_invocable_r_v<Routine, F&>
RoutineHandle Component::Start(F function) {
    if (!CanStartRoutine()) return {};
    m_hasRoutines = true;
    return GetWorld().Routines().Start(this, std::move(function));
}

}  // namespace engine
