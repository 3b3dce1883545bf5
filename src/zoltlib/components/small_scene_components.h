#pragma once
#include "engine/gfx/render_target.h"
#include "engine/scene/scene_fields.h"

namespace ostrel {

// Shows the text of a catalog key on the label beside it.
class ZoltText : public engine::Component {
public:
    static inline std::vector<ZoltText*> texts;  // all that live, to be refreshed after a change of language
    std::string catalogKey;
    UI_FIELDS(catalogKey)
    bool refreshed = false;

    void Refresh();
    void OnWake() override { texts.push_back(this); }
    void OnStart() override { Refresh(); }
    void OnDestroy() override { std::erase(texts, this); }
};

class ParentingModifier : public engine::Component {
public:
    NAMED_MEMBER_ENUM(MODE, SetAsParentOf, SetAsChildOf)
    engine::Ref<engine::Object> target;
    MODE mode = MODE::SetAsParentOf;
    bool useWorldPosition = true, useWorldRotation = true;  // else, as a child, it takes the offsets
    glm::vec3 localPosOffset{0}, localRotOffset{0};
    std::string notes;
    SCENE_FIELDS(target, mode, useWorldPosition, useWorldRotation, localPosOffset, localRotOffset, notes)

    void ApplyModifier();
    void OnStart() override { ApplyModifier(); }
};

// Its object is there only while the scene is edited.
class DestroyOnPlay : public engine::Component {
public:
    void OnWake() override;
};

// The camera beside it shows left and right exchanged.
class ZoltCameraMirroring : public engine::Component {
public:
    bool editorPreview = false;
    UI_FIELDS(editorPreview)
    void OnFrame() override;
    void OnDisable() override { Mirror(false); }

private:
    void Mirror(bool isMirrored);
};

// What the camera beside it shows also goes into `rt`.
class ZoltCameraToRenderTexture : public engine::Component {
public:
    std::shared_ptr<engine::RenderTarget> rt;
    void OnLateFrame() override;
};

}  // namespace ostrel
