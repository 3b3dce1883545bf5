/*
 * Puts capsule colliders along the bones of skinned models and draws the same bones as lines while
 * a scene is edited. Both components take their bones from the skinned renderers below their
 * object. Capsules are made anew on request, after the old ones are destroyed; the display gathers
 * bones and sockets once and then draws from its lists.
 */
#include "zoltlib/colliders/bones.h"

#include "engine/core/text/text.h"
#include "engine/scene/colliders.h"
#include "engine/scene/scene_settings.h"
#include "engine/scene/space.h"

namespace ostrel {
namespace {

// A bone that several renderers share is there once for each.
std::vector<engine::Ref<engine::Object>> BonesBelow(engine::Object& model) {
    std::vector<engine::Ref<engine::Object>> bones;
    for (const auto* renderer : engine::ComponentsBelow<engine::SkinnedMeshRenderer>(model))
        bones.insert(bones.end(), renderer->bones.begin(), renderer->bones.end());
    return bones;
}

}  // namespace

void ZoltAutoColliderOnBones::CollidersDestroy() {
    // The search takes in this object too, so a collider on it takes this component along;
    // CollidersCreate() therefore asks IsAlive() afterwards.
    for (const auto* collider : engine::ComponentsBelow<engine::Collider>(GetObject(), engine::Inactive::With))
        collider->GetObject().Destroy();
}

void ZoltAutoColliderOnBones::CollidersCreate() {
    CollidersDestroy();
    if (!IsAlive()) return;
    const auto boneList = BonesBelow(GetObject());
    for (const auto& bone : boneList) {
        // Children of the list's first bone get no capsule. In a chain of hip, knee and foot below
        // the model, hip and foot get one and knee does not.
        if (!bone || !bone->Parent() || boneList.front() == bone->Parent()) continue;
        const glm::vec3 segment = engine::PositionOf(*bone->Parent()) - engine::PositionOf(*bone);
        engine::Object& holder = *bone->AddChild("_coll_" + bone->Name());
        // Skeletons are often scaled. The capsule is measured in the world.
        const glm::vec3 scale = engine::WorldScale(holder);
        // Under a model scaled by 100 the holder gets 1 / 100 = 0.01, so radius and height count
        // in world units. An axis scaled to 0 can't be divided out and stays.
        for (int axis = 0; axis < 3; ++axis)
            if (scale[axis] != 0) holder.GetTransform().scale[axis] /= scale[axis];
        holder.GetTransform().SetWorldRotation(engine::LookRotation(segment));
        auto& capsule = *holder.Add<engine::CapsuleCollider>();
        capsule.radius = boneRadius;
        capsule.height = glm::length(segment);
        capsule.centre = {0, 0, capsule.height / 2};
        capsule.axis = 2;
        // Comes last: the pose was set from the bone's place, and the holder keeps it in the world
        // while it changes over to the parent.
        engine::Reparent(holder, *bone->Parent());
    }
}

void ZoltDrawBones::Init() {
    boneList = BonesBelow(GetObject());
    socketList.clear();
    // An empty pattern would be found in every name, so it selects no sockets at all.
    for (engine::Object* node : engine::ObjectsBelow(GetObject()))
        if (!socketSearchPattern.empty() && engine::Contains(engine::ToLower(node->Name()), socketSearchPattern))
            socketList.emplace_back(node);
    skinnedRenderers = static_cast<int>(engine::ComponentsBelow<engine::SkinnedMeshRenderer>(GetObject()).size());
    bones = static_cast<int>(boneList.size());
    sockets = static_cast<int>(socketList.size());
    isInitDone = true;
}

void ZoltDrawBones::OnStart() {
    if (!engine::SceneSettings::IsEdited()) GetObject().DestroyComponent(*this);
}

void ZoltDrawBones::OnFrame() {
    if (!isInitDone) Init();
    engine::SceneSettings& scene = engine::SceneSettings::Of(GetWorld());
    const auto drawCross = [&](const engine::Object& node, float size) {
        const glm::vec3 at = engine::PositionOf(node);
        for (const glm::vec3 arm : {glm::vec3(1, 0, 0), engine::kUp, engine::kForward})
            scene.DrawLine(at - arm * size, at + arm * size, colorJoint);
    };
    for (const auto& bone : boneList) {
        if (!bone) continue;
        drawCross(*bone, sizeJoint);
        scene.DrawLine(engine::PositionOf(*bone), engine::PositionOf(*bone->Parent()), colorBone);
    }
    for (const auto& socket : socketList)
        if (socket) drawCross(*socket, sizeJoint * sizeSocketMultiplier);
}

}  // namespace ostrel
