#pragma once
#include "engine/gfx/stage/mesh.h"
#include "engine/gfx/texture.h"
#include "engine/scene/scene_fields.h"

namespace ostrel {

// Puts its object at the bottom, middle or top of what a target shows, to serve as its pivot.
class EditorParentPivot : public engine::Component {
public:
    NAMED_MEMBER_ENUM(PivotMode, Bottom, Center, Top)  // only Center also moves it sideways
    NAMED_MEMBER_ENUM(ParentingMode, None, TargetParentOfSelf, SelfParentOfTarget)
    engine::Ref<engine::Object> target;
    ParentingMode parentMode = ParentingMode::None;
    PivotMode pivotMode = PivotMode::Center;
    bool destroyScriptAfterExecution = true;
    SCENE_FIELDS(target, parentMode, pivotMode, destroyScriptAfterExecution)

    void CenterAndParent();
};

// Marks its object with lines while the scene is edited; in play it removes itself. Icon and text are for an editor.
class ZoltDrawCustomGizmo : public engine::Component {
public:
    NAMED_MEMBER_ENUM(WireFrameType, Sphere, Cube, Mesh)
    bool drawIcon = false, allowScaling = true;
    engine::Shared<engine::Texture> icon;
    bool drawText = false, textIsObjName = false;
    std::string text, textStyle;
    glm::vec2 textOffset{0, -0.01f};
    bool drawWireframe = false, wireFrameInPlay = false;
    WireFrameType wireFrametype = WireFrameType::Sphere;
    float wireframeRadius = 0.5f;
    engine::Colour wireFrameColor = engine::kWhite;
    engine::Shared<engine::Mesh> wireFrameMesh;
    glm::vec3 wireFramePosOffset{0}, wireFrameRotOffset{0};
    bool drawAxis = false;
    float axisSize = 0.5f;
    bool drawVerticalBeacon = false;
    glm::vec3 vbDestOffset{0, 25, 0};
    engine::Colour vbColor{1, 0.92156863f, 0.015686275f, 1};
    SCENE_FIELDS(drawText, text, drawWireframe, wireFrametype, wireframeRadius, wireFrameColor, wireFramePosOffset,
                 wireFrameRotOffset, drawAxis, axisSize, drawVerticalBeacon, vbDestOffset, vbColor)

    void OnValidate();
    void OnStart() override;
    void OnFrame() override;

private:
    void DrawWireframe() const;
};

class ZoltHierarchyStyler : public engine::Component {};

}  // namespace ostrel
