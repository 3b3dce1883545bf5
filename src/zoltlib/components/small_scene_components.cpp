/*
 * Small components that each act on their own object or on a neighbour on it: a label, a camera or
 * the object's place in the tree. They do their work in the start, wake and frame calls and share
 * no state.
 */
#include "zoltlib/components/small_scene_components.h"

#include "engine/core/log.h"
#include "engine/scene/scene_camera.h"
#include "engine/scene/space.h"
#include "engine/ui/controls/label.h"
#include "foundation/texts/catalog_manager.h"

namespace ostrel {

void ZoltText::Refresh() {
    // Set before the checks, so it is also true when the key is empty or the label is missing.
    refreshed = true;
    if (catalogKey.empty()) return;
    auto* label = Get<engine::Label>();
    if (!label) return engine::LogError("• Unable to load catalog key: " + GetObject().Name() + " has no label");
    label->SetText(CatalogManager::GetValueByKey(catalogKey));
}

void ParentingModifier::ApplyModifier() {
    if (!target) return;
    if (mode == MODE::SetAsParentOf) return void(engine::Reparent(*target, GetObject()));
    // The parent is changed first, because the offsets are local to the new one.
    engine::Reparent(GetObject(), *target);
    if (!useWorldPosition) GetObject().GetTransform().position = localPosOffset;
    if (!useWorldRotation) GetObject().GetTransform().SetEulerDegrees(localRotOffset);
}

void DestroyOnPlay::OnWake() {
    if (!engine::SceneSettings::IsEdited()) GetObject().Destroy();
}

void ZoltCameraMirroring::OnFrame() {
    Mirror(editorPreview || !engine::SceneSettings::IsEdited());
}

void ZoltCameraMirroring::Mirror(bool isMirrored) {
    if (auto* camera = Get<engine::SceneCamera>()) camera->isMirrored = isMirrored;
}

void ZoltCameraToRenderTexture::OnLateFrame() {
    if (const auto* camera = Get<engine::SceneCamera>(); camera && rt) camera->Render(*rt);
}

}  // namespace ostrel
