#pragma once
#include "engine/scene/renderers.h"
#include "engine/scene/scene_fields.h"

namespace ostrel {

// Gives every bone below it a capsule that reaches to its parent.
class ZoltAutoColliderOnBones : public engine::Component {
public:
    float boneRadius = 0.01f;
    SCENE_FIELDS(boneRadius)

    void CollidersCreate();
    void CollidersDestroy();  // every object below it that has a collider, whoever made that
};

// Shows joints, bones and sockets while the scene is edited; in play it removes itself.
class ZoltDrawBones : public engine::Component {
public:
    engine::Colour colorJoint{1, 0.92156863f, 0.015686275f, 1}, colorBone = engine::kWhite;
    float sizeJoint = 0.005f;
    std::string socketSearchPattern = "socket";  // within the name in small letters
    float sizeSocketMultiplier = 0.5f;
    bool drawOnlyIfSelected = false, drawBoneButtons = false, drawSocketButtons = true;  // for an editor
    SCENE_FIELDS(colorJoint, colorBone, sizeJoint, socketSearchPattern, sizeSocketMultiplier, drawOnlyIfSelected,
                 drawBoneButtons, drawSocketButtons)

    int skinnedRenderers = 0, bones = 0, sockets = 0;
    std::vector<engine::Ref<engine::Object>> boneList, socketList;
    bool isInitDone = false;

    void Init();
    void OnStart() override;
    void OnFrame() override;
};

}  // namespace ostrel
