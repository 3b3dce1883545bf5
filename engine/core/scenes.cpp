#include "engine/core/scenes.h"

#include "engine/core/component.h"
#include "engine/core/log.h"

namespace engine {

namespace {
constexpr float kWaitingForActivation = 0.9f;
}

Scenes::Scenes(World& world) : m_world(world), m_kept(world.Root().AddChild("Kept")) {}

bool Scenes::Load(const std::string& name, SceneMode mode) {
    auto known = m_known.find(name);
    if (known == m_known.end()) {
        LogError("There is no scene \"" + name + "\".");
        return false;
    }
    Object* scene = m_world.Root().AddChild(name, false);
    for (const Part& part : known->second) m_world.Protect([&] { part(*scene); });
    Activate(*scene, mode);
    return true;
}

std::shared_ptr<SceneLoad> Scenes::LoadInBackground(const std::string& name, SceneMode mode) {
    auto load = std::make_shared<SceneLoad>();
    if (m_known.count(name)) {
        m_world.Routines().Start(m_kept.Get(), BuildSlowly(name, mode, load));
    } else {
        LogError("There is no scene \"" + name + "\".");
    }
    return load;
}

Routine Scenes::BuildSlowly(std::string name, SceneMode mode, std::shared_ptr<SceneLoad> load) {
    Ref<Object> scene = m_world.Root().AddChild(name, false);
    const std::vector<Part> parts = m_known[name];
    for (size_t i = 0; i < parts.size(); ++i) {
        co_await NextFrame();
        if (!scene) co_return;
        m_world.Protect([&] { parts[i](*scene); });
        load->m_progress = kWaitingForActivation * static_cast<float>(i + 1) / static_cast<float>(parts.size());
    }
    load->m_progress = kWaitingForActivation;
    co_await Until([&] { return load->allowActivation; });
    if (!scene) co_return;
    Activate(*scene, mode);
    load->m_progress = 1;
    load->m_done = true;
}

void Scenes::Activate(Object& scene, SceneMode mode) {
    if (mode == SceneMode::Replace)
        for (int i = m_world.Root().ChildCount() - 1; i >= 0; --i) {
            Object* other = m_world.Root().Child(i);
            // Inactive ones are still being made.
            if (other != &scene && m_kept != other && other->IsActive()) other->Destroy();
        }
    if (mode == SceneMode::Replace || m_activeName.empty()) m_activeName = scene.Name();
    const std::string name = scene.Name();
    scene.SetActive(true);
    m_onLoaded.Raise(name);
}

void Scenes::Unload(const std::string& name) {
    for (int i = m_world.Root().ChildCount() - 1; i >= 0; --i) {
        Object* scene = m_world.Root().Child(i);
        if (scene->Name() == name && m_kept != scene) scene->Destroy();
    }
}

void Scenes::Keep(Object& object) {
    Object* top = &object;
    while (top->Parent() && top->Parent()->Parent() != &m_world.Root()) top = top->Parent();
    if (top->Parent() && m_kept) top->SetParent(*m_kept);
}

}  // namespace engine
