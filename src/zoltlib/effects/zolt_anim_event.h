#pragma once
#include "engine/scene/animator.h"
#include "engine/scene/renderers.h"

namespace ostrel {

// The stretches of one state during which something is on.
struct AnimationEvent {
    int layerIndex = 0;
    std::string stateName;
    std::vector<glm::vec2> activeRanges;  // within one loop, without their ends
    glm::vec2 effectRange{0, 1};
    bool invertEffect = false;

    bool isOn = false, isOn_previous = false, frameChanged = false;
    float progress01 = 0;  // through the first range that holds the time

    void Follow(const engine::Animator& animator);
    std::string Label() const;
};

// Watches the animator below `animContainer` for ranges; without one it removes itself.
class ZoltAnimEvent : public engine::Component {
public:
    engine::Ref<engine::Object> animContainer;  // none: its own object
    std::vector<AnimationEvent> events;
    bool isEnabled = true;

    void SetEnabled(bool enabled);  // the watching, not the component
    void OnWake() final;
    void OnFrame() final;

protected:
    virtual void Init() {}
    virtual void React(const AnimationEvent&) {}
    virtual void OnSwitchedOff() {}

private:
    engine::Ref<engine::Animator> m_animator;
};

class ZoltAnimEvent_Delegate : public ZoltAnimEvent {
public:
    engine::Event<> onEnable, onDisable;
    bool isEventEnabled = false;

private:
    void React(const AnimationEvent& watched) override;
    void OnSwitchedOff() override;
};

// Outside the ranges the value stays as it is.
class ZoltAnimEvent_MatFloat : public ZoltAnimEvent {
public:
    engine::Ref<engine::MeshRenderer> rend;
    size_t matIndex = 0;
    std::string matParamName = "_Cutoff";

private:
    void React(const AnimationEvent& watched) override;
};

class ZoltAnimEvent_Particle : public ZoltAnimEvent {
    void Init() override;
    void React(const AnimationEvent& watched) override;
    void OnSwitchedOff() override;
    engine::Ref<engine::ParticleSystem> m_particles;
};

}  // namespace ostrel
