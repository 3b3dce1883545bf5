#include "engine/scene/scene_settings.h"

#include "engine/gfx/stage/material.h"

namespace engine {

SceneSettings& SceneSettings::Of(World& world) {
    if (SceneSettings* known = Self()) return *known;
    return *world.Root().Find("Kept")->AddChild("Scene settings")->Add<SceneSettings>();
}

void SceneSettings::OnWake() {
    m_frameBegins = GetWorld().At(FrameStep::Deliver, [this] { m_lines.clear(); });
}

void SceneSettings::SetFog(bool hasFog, const Colour& colour) {
    constexpr float kDensity = 0.05f;  // for each metre
    m_hasFog = hasFog;
    m_fogColour = colour;
    Material::SetGlobalVector("_Fog", {colour.r, colour.g, colour.b, hasFog ? kDensity : 0});
}

}  // namespace engine
