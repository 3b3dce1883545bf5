#pragma once
#include <array>
#include <map>

#include "engine/core/colour.h"
#include "engine/core/findable.h"

namespace engine {

struct DebugLine {
    glm::vec3 from, to;
    Colour colour;
    friend bool operator==(const DebugLine&, const DebugLine&) = default;
};

// What holds for all 3D scenes of a world. A program that never asks has none.
class SceneSettings : public Component, public Findable<SceneSettings> {
public:
    static SceneSettings& Of(World& world);
    static bool IsEdited() { return Self() && Self()->isEdited; }

    // Authoring components then show their previews, where they would otherwise rest or remove themselves.
    bool isEdited = false;
    std::array<std::string, 32> layerNames;  // a layer without a name is free
    // What components find by name.
    std::map<std::string, std::shared_ptr<const Template>> templates;

    bool HasFog() const { return m_hasFog; }
    const Colour& FogColour() const { return m_fogColour; }
    void SetFog(bool hasFog, const Colour& colour);

    // Cameras show it over their picture, for this frame.
    void DrawLine(glm::vec3 from, glm::vec3 to, const Colour& colour) { m_lines.push_back({from, to, colour}); }
    const std::vector<DebugLine>& Lines() const { return m_lines; }

    void OnWake() override;
    void OnDestroy() override { SetFog(false, m_fogColour); }

private:
    bool m_hasFog = false;
    Colour m_fogColour{0.5f, 0.5f, 0.5f, 1};
    std::vector<DebugLine> m_lines;
    Subscription m_frameBegins;
};

// What tools note about an object.
class ObjectMarks : public Component {
public:
    bool isStatic = false;  // it never moves
    std::string tag;
};

}  // namespace engine
