#pragma once
#include "engine/gfx/stage/mesh_renderer.h"
#include "engine/scene/scene_fields.h"

namespace ostrel {

// Named states for the four glowing channels of a material, "_EmissionColor1" to 4.
class ZoltLightMaskController : public engine::Component {
public:
    NAMED_MEMBER_ENUM(LIGHTSTATE, Fixed, Pulsing)
    struct LIGHTMODE {
        std::string name;
        std::vector<int> channels;  // 0 to 3
        engine::Colour color{1, 0.92156863f, 0.015686275f, 1};
        LIGHTSTATE state = LIGHTSTATE::Fixed;
        float frequency = 1;
        std::string label;
    };

    engine::Ref<engine::MeshRenderer> rendLight;
    int materialIndex = 0, setStateAtStart = -1, debugStateIndex = 0;
    std::vector<LIGHTMODE> states;
    SCENE_FIELDS(rendLight, materialIndex, setStateAtStart, debugStateIndex)

    // One that is not there only darkens the present one.
    void SetState(int index);
    void SetState(std::string_view name);
    void DBGCMD_SETSTATE();

    void OnValidate();
    void OnStart() override;
    void OnFrame() override;

private:
    void Light(const engine::Colour& colour);
    std::optional<LIGHTMODE> m_current;
};

}  // namespace ostrel
