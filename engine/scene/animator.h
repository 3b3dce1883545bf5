#pragma once
#include <map>
#include <string>
#include <variant>

#include "engine/core/component.h"

namespace engine {

struct AnimatorState {
    std::string name;
    float seconds = 1;
    bool loops = false;
    std::function<void(float)> pose;  // in every frame, with the place in the state from 0 to 1
    std::string next;                 // follows at its end; without one the last pose stays
};

struct AnimatorStateInfo {
    int nameHash = 0;
    float normalizedTime = 0;  // 1 at the end of the first run, and growing on
    bool IsName(std::string_view name) const;
};

// Named states in layers, each layer in one of them, on game time.
class Animator : public Component {
public:
    using Parameter = std::variant<bool, int, float>;
    static int StringToHash(std::string_view name);

    void AddState(AnimatorState state, int layer = 0);  // a layer begins in its first
    // An unknown name is a warning, and changes nothing.
    void Play(std::string_view name, int layer = 0, float normalizedTime = 0);
    AnimatorStateInfo CurrentState(int layer = 0) const;

    void SetParameter(std::string_view name, Parameter value) { m_parameters[StringToHash(name)] = value; }
    const Parameter* FindParameter(int nameHash) const;

    void OnFrame() override;

private:
    struct Layer {
        std::vector<AnimatorState> states;
        size_t current = 0;
        float time = 0;
    };
    std::map<int, Layer> m_layers;
    std::map<int, Parameter> m_parameters;
};

}  // namespace engine
