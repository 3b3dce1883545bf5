#include "engine/gfx/stage/scene_view.h"

#include "engine/gfx/device.h"
#include "engine/gfx/render_target.h"
#include "engine/gfx/stage/mesh_renderer.h"
#include "engine/gfx/stage/stage_renderer.h"

namespace engine {
namespace {

// So many frames without a change count as rest: a slow drag has still ones in between.
constexpr int kStillFrames = 2;

void Collect(const Object& object, uint32_t layers, std::vector<StageItem>& items) {
    if (!object.IsActive()) return;
    const auto* renderer = object.Get<MeshRenderer>();
    if (renderer && renderer->IsEnabled() && renderer->GetMesh() && (layers >> object.layer & 1)) {
        const glm::mat4 place = object.GetTransform().ToWorld();
        const size_t parts = renderer->GetMesh()->Triangles().parts.size();
        for (size_t i = 0; i < renderer->Materials().size(); ++i)
            if (const Shared<Material>& material = renderer->Materials()[i])
                items.push_back({renderer->GetMesh(), material, std::min(i, parts - 1), place});
    }
    for (int i = 0; i < object.ChildCount(); ++i) Collect(*object.Child(i), layers, items);
}

// What the colours of a scene depend on, beside the objects that it names.
std::vector<unsigned> VersionsOf(const StageScene& scene) {
    std::vector<unsigned> versions;
    for (const StageItem& item : scene.items) {
        versions.push_back(item.material->Version());
        versions.push_back(item.material->TextureVersions());
    }
    return versions;
}

bool IsSameView(const StageScene& a, const StageScene& b) {
    const auto same = [](const StageItem& x, const StageItem& y) {
        return x.mesh == y.mesh && x.part == y.part && x.place == y.place;
    };
    return a.camera == b.camera && a.lights == b.lights && a.ground == b.ground &&
           std::ranges::equal(a.items, b.items, same);
}

bool HasSameMaterials(const StageScene& a, const StageScene& b) {
    return std::ranges::equal(a.items, b.items, {}, &StageItem::material, &StageItem::material);
}

}  // namespace

struct SceneView::Screen {
    std::shared_ptr<StageRenderer> renderer;
    unsigned generation = 0;  // of the device that drew the picture
    std::unique_ptr<RenderTarget> full, moving;
    Shared<Texture> colours;
    StageScene drawn;
    std::vector<unsigned> versions;
    int stillFrames = 0;
    bool isFull = false;

    // The target of that size, made anew when it changes.
    static RenderTarget& Sized(std::unique_ptr<RenderTarget>& target, int width, int height) {
        if (!target || target->Width() != width || target->Height() != height)
            target = std::make_unique<RenderTarget>(width, height);
        return *target;
    }
};

SceneView::SceneView(Object& root) : m_root(&root), m_screen(std::make_unique<Screen>()) {}
SceneView::~SceneView() = default;

const Shared<Texture>& SceneView::Colours() const {
    return m_screen->colours;
}
bool SceneView::IsAtRest() const {
    return m_screen->isFull;
}

StageScene SceneView::Gather() const {
    StageScene scene{{}, camera, lights, ground};
    if (m_root && m_root->IsActiveInHierarchy()) Collect(*m_root, camera.layers, scene.items);
    return scene;
}

bool SceneView::Update(int width, int height) {
    Screen& screen = *m_screen;
    const std::shared_ptr<StageRenderer> renderer = StageRenderer::Get();
    if (!renderer || width <= 0 || height <= 0) return false;

    StageScene scene = Gather();
    std::vector<unsigned> versions = VersionsOf(scene);
    const bool isOtherSize = !screen.full || screen.full->Width() != width || screen.full->Height() != height;
    const bool isFirst = screen.generation != Device::Current()->Generation() || isOtherSize;
    const bool hasMoved = isFirst || !IsSameView(scene, screen.drawn);
    const bool hasChanged = hasMoved || versions != screen.versions || !HasSameMaterials(scene, screen.drawn);
    const bool wasStill = screen.stillFrames >= kStillFrames;
    screen.stillFrames = hasChanged ? 0 : screen.stillFrames + 1;
    if (!hasChanged && (screen.isFull || screen.stillFrames < kStillFrames)) return false;

    const bool isSlow = Device::Current()->IsSoftware() && std::ranges::any_of(scene.items, [](const StageItem& item) {
                            return item.material->GetShader() != Shader::Picture;
                        });
    // A single change of colour goes straight to the full picture; one in every frame is a movement too.
    const bool isLight = isSlow && hasChanged && !isFirst && (hasMoved || !wasStill);
    screen.renderer = renderer;
    screen.generation = Device::Current()->Generation();
    screen.drawn = std::move(scene);
    screen.versions = std::move(versions);
    screen.isFull = !isLight;
    RenderTarget& full = Screen::Sized(screen.full, width, height);
    RenderTarget& target = isLight ? Screen::Sized(screen.moving, (width + 1) / 2, (height + 1) / 2) : full;
    renderer->Draw(screen.drawn, target, isLight ? StageQuality::Moving : StageQuality::Full);
    screen.colours = target.Colours();
    return true;
}

bool SceneView::Draw(RenderTarget& target, StageQuality quality) const {
    m_screen->renderer = StageRenderer::Get();  // kept: it is costly to make
    if (m_screen->renderer) m_screen->renderer->Draw(Gather(), target, quality);
    return m_screen->renderer != nullptr;
}

Picture SceneView::TakePicture(int width, int height) const {
    RenderTarget target(width, height);
    return Draw(target) ? target.ReadBack() : Picture();
}

}  // namespace engine
