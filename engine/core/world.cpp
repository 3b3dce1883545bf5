#include "engine/core/world.h"

#include "engine/core/component.h"
#include "engine/core/current_world.h"
#include "engine/core/log.h"
#include "engine/core/scenes.h"

namespace engine {

namespace {
World* currentWorld = nullptr;
uint64_t lastChangeNumber = 0;  // never the same in two worlds
}  // namespace

World::World() : m_routines(m_clock), m_tweens(m_clock) {
    currentWorld = this;
    NoteChange();
    m_root = std::unique_ptr<Object>(new Object(*this, "Root"));
    m_scenes = std::make_unique<Scenes>(*this);
    m_routines.onError = m_tweens.onError = [](std::exception_ptr error) { LogException(error); };
}

World::~World() {
    m_root->DestroyChildren();
    FreeDestroyed();
    if (currentWorld == this) currentWorld = nullptr;
}

void MakeCurrent(World& world) {
    currentWorld = &world;
}

World& World::Current() {
    return *currentWorld;
}
World* World::CurrentOrNull() {
    return currentWorld;
}

void World::Step(double realSeconds) {
    currentWorld = this;  // several may take turns
    m_clock.Advance(realSeconds);
    const auto take = [this](FrameStep step) { m_steps[static_cast<size_t>(step)].Raise(); };
    take(FrameStep::Deliver);
    LogBook::Shared().Deliver();  // what other threads wrote
    RunQueue();
    take(FrameStep::Input);
    RunStartHooks();
    RunFrameHooks(false);
    m_routines.Update(FramePhase::Update);
    m_tweens.Update();
    RunFrameHooks(true);
    RunStartHooks();  // nothing is drawn before it has started
    take(FrameStep::Layout);
    take(FrameStep::Draw);
    m_routines.Update(FramePhase::EndOfFrame);
    FreeDestroyed();
}

Subscription World::At(FrameStep step, std::function<void()> work) {
    return m_steps[static_cast<size_t>(step)].Subscribe(std::move(work));
}

void World::Post(std::function<void()> action) {
    std::lock_guard lock(m_queueLock);
    m_queue.push_back(std::move(action));
}

void World::RunQueue() {
    std::vector<std::function<void()>> actions;
    {
        std::lock_guard lock(m_queueLock);
        actions.swap(m_queue);
    }
    for (const auto& action : actions) Protect(action);
}

void World::RunStartHooks() {
    // Start hooks make objects that want to start as well.
    for (size_t i = 0; i < m_toStart.size(); ++i) {
        Ref<Component> component = m_toStart[i];
        if (!component || component->m_started || !component->m_running) continue;
        component->m_started = true;
        Protect([&] { component->OnStart(); });
    }
    m_toStart.clear();
}

void World::RunFrameHooks(bool late) {
    const size_t count = m_components.size();
    for (size_t i = 0; i < count; ++i) {
        Component* component = m_components[i];
        if (!component || !(late ? component->m_hasLateFrame : component->m_hasFrame)) continue;
        if (!component->m_running || !component->m_started) continue;
        Protect([&] { late ? component->OnLateFrame() : component->OnFrame(); });
    }
}

bool World::IsFindable(const Component& component, bool alsoInactive) {
    return component.IsAlive() && (alsoInactive || component.GetObject().IsActiveInHierarchy());
}

void World::NoteChange() {
    m_changeNumber = ++lastChangeNumber;
}

void World::Register(Component& component) {
    component.m_registryIndex = m_components.size();
    m_components.push_back(&component);
    NoteChange();
}

void World::Unregister(Component& component) {
    m_components[component.m_registryIndex] = nullptr;
}

void World::Bury(std::unique_ptr<Object> object) {
    m_destroyedObjects.push_back(std::move(object));
}
void World::Bury(std::unique_ptr<Component> component) {
    m_destroyedComponents.push_back(std::move(component));
}

void World::FreeDestroyed() {
    while (!m_destroyedObjects.empty() || !m_destroyedComponents.empty()) {  // destructors may destroy others
        auto objects = std::exchange(m_destroyedObjects, {});
        auto components = std::exchange(m_destroyedComponents, {});
    }
    std::erase(m_components, nullptr);
    for (size_t i = 0; i < m_components.size(); ++i) m_components[i]->m_registryIndex = i;
}

bool World::IsMoving(double longestSeconds) const {
    return m_routines.IsAnyTimed(longestSeconds) || m_tweens.IsAnyFinite(longestSeconds);
}

}  // namespace engine
