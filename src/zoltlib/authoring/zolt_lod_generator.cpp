#include "zoltlib/authoring/zolt_lod_generator.h"

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/scene/space.h"
#include "zoltlib/effects/movers.h"

namespace ostrel {

engine::Object* ZoltLodGenerator::ContainerOf(int level) const {
    if (!autoAssignRenderers) return lodLevels[static_cast<size_t>(level)].rendContainer.Get();
    engine::Object& own = GetObject();
    return own.ChildCount() == 0 ? &own : own.Child(std::min(level, own.ChildCount() - 1));
}

void ZoltLodGenerator::GenerateLODS() {
    if (lodLevels.empty()) return engine::Log("<color=red>• NO LOD LEVLES PROVIDED</color>\n");
    engine::Log("<color=yellow>• LOD GENERATION:</color>\n");
    auto& group = *GetObject().GetOrAdd<engine::LodGroup>();
    group.fadeMode = fadeMode;
    group.animatesCrossFading = animateCrossFading;
    group.levels.clear();
    for (const LODLEVEL& wanted : lodLevels) {
        const auto number = static_cast<int>(group.levels.size());
        auto& level = group.levels.emplace_back(engine::LodGroup::Level{wanted.value});
        engine::Object* container = ContainerOf(number);
        if (!container) continue;
        container->SetActive(true);
        engine::Log(engine::Format("<color=yellow>\t→ LOD {0}: {1}</color>\n", number, container->Name()));
        for (auto* renderer : engine::ComponentsBelow<engine::MeshRenderer>(*container))
            level.renderers.emplace_back(renderer);
    }
}

void ZoltLodGenerator::OnValidate() {
    for (LODLEVEL& level : lodLevels)
        level.label = engine::Format("V: {0} | FTW: {1}", level.value, level.fadeTransitionWidth);
}

void ZoltLodGenerator::OnStart() {
    if (!editorDrawLod) return;
    const auto* group = Get<engine::LodGroup>();
    if (!group) return GetObject().DestroyComponent(*this);
    for (const auto& level : group->levels)
        lodRends.push_back(level.renderers.empty() ? nullptr : level.renderers.front());

    engine::Bounds bounds;
    for (const LODLEVEL& level : lodLevels)
        if (engine::Object* measured = autoAssignRenderers ? &GetObject() : level.rendContainer.Get())
            bounds.Add(engine::WorldBounds(engine::ComponentsBelow<engine::MeshRenderer>(*measured)));
    m_label = GetObject().Parent()->AddChild("_textLOD");
    m_label->GetTransform().SetWorldPosition({bounds.Middle().x, bounds.max.y, bounds.Middle().z});
    m_label->Add<ZoltLookAtCamera>()->invertDirection = true;
    auto& text = *m_label->Add<engine::TextMesh>();
    text.anchor = {0.5f, 0};
    text.characterSize = 0.05f;
    text.style.size = 40;
}

void ZoltLodGenerator::RemoveEditorLodTextMesh() {
    if (m_label) m_label->Destroy();
    editorDrawLod = false;
}

}  // namespace ostrel
