#include "zoltlib/authoring/markers.h"

#include "engine/core/log.h"
#include "engine/scene/scene_settings.h"
#include "engine/scene/shapes.h"
#include "engine/scene/space.h"

namespace ostrel {

void EditorParentPivot::CenterAndParent() {
    if (!target) return engine::LogError("No target selected");
    const engine::Bounds bounds = engine::WorldBounds(engine::ComponentsBelow<engine::MeshRenderer>(*target));
    if (bounds.isEmpty) return engine::LogError("No meshes found to calc the bounds");
    engine::Object& own = GetObject();
    glm::vec3 place = engine::PositionOf(own);
    place.y = pivotMode == PivotMode::Bottom ? bounds.min.y : bounds.max.y;
    own.GetTransform().SetWorldPosition(pivotMode == PivotMode::Center ? bounds.Middle() : place);
    if (parentMode == ParentingMode::TargetParentOfSelf) engine::Reparent(own, *target);
    if (parentMode == ParentingMode::SelfParentOfTarget) engine::Reparent(*target, own);
    if (destroyScriptAfterExecution) own.DestroyComponent(*this);
}

void ZoltDrawCustomGizmo::OnValidate() {
    if (drawText) textIsObjName = text.empty();
}

void ZoltDrawCustomGizmo::OnStart() {
    if (!engine::SceneSettings::IsEdited()) GetObject().DestroyComponent(*this);
}

void ZoltDrawCustomGizmo::OnFrame() {
    engine::SceneSettings& scene = engine::SceneSettings::Of(GetWorld());
    const glm::vec3 at = engine::PositionOf(GetObject());
    if (drawWireframe) DrawWireframe();
    if (drawVerticalBeacon) scene.DrawLine(at, at + vbDestOffset, vbColor);
    if (!drawAxis) return;
    for (const glm::vec3 axis : {glm::vec3(1, 0, 0), engine::kUp, engine::kForward})
        scene.DrawLine(at, at + GetObject().GetTransform().WorldRotation() * axis * axisSize,
                       {axis.x, axis.y, axis.z, 1});
}

void ZoltDrawCustomGizmo::DrawWireframe() const {
    engine::Shared<engine::Mesh> mesh = wireFrameMesh;
    if (wireFrametype == WireFrameType::Sphere) mesh = engine::CapsuleMesh(wireframeRadius, 0);
    if (wireFrametype == WireFrameType::Cube) mesh = engine::BoxMesh(glm::vec3(2 * wireframeRadius));
    if (!mesh) return;
    const glm::vec3 at = engine::PositionOf(GetObject()) + wireFramePosOffset;
    const glm::quat turn = GetObject().GetTransform().WorldRotation() * engine::FromEulerDegrees(wireFrameRotOffset);
    const std::vector<uint32_t>& indices = mesh->Triangles().indices;
    const auto corner = [&](size_t i) { return at + turn * mesh->Vertices()[indices[i]].position; };
    for (size_t i = 0; i < indices.size(); ++i)
        engine::SceneSettings::Of(GetWorld()).DrawLine(corner(i), corner(i - i % 3 + (i + 1) % 3), wireFrameColor);
}

}  // namespace ostrel
