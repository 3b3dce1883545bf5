#include "engine/gfx/stage/scene_view.h"

#include "engine/gfx/device.h"
#include "engine/gfx/render_target.h"
#include "engine/gfx/stage/mesh_renderer.h"
#include "engine/gfx/stage/stage_renderer.h"

namespace engine {
namespace {

// So many frames without a change count as rest: a slow drag has still ones in between.
constexpr int kStillFrames = 2;

std::vector<SceneView*> s_views;
bool s_isWatched = true;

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
    std::unique_ptr<RenderTarget> target;
    unsigned generation = 0;  // of the device that drew the picture
    StageScene scene;         // what the picture shows, or will show when somebody looks
    std::vector<unsigned> versions;
    int stillFrames = 0;
    bool isFull = false;
};

SceneView::SceneView(Object& root) : m_root(&root), m_screen(std::make_unique<Screen>()) {
    s_views.push_back(this);
}
SceneView::~SceneView() {
    std::erase(s_views, this);
}

const Shared<Texture>& SceneView::Colours() const {
    static const Shared<Texture> none;
    return m_screen->target ? m_screen->target->Colours() : none;
}
bool SceneView::IsAtRest() const {
    return m_screen->isFull;
}

void SceneView::SetWatched(bool isWatched) {
    s_isWatched = isWatched;
}

void SceneView::FinishAll() {
    for (SceneView* view : s_views)
        if (view->m_screen->target && !view->m_screen->isFull) view->DrawScreen(StageQuality::Full);
}

StageScene SceneView::Gather() const {
    StageScene scene{{}, camera, lights, ground};
    if (m_root && m_root->IsActiveInHierarchy()) Collect(*m_root, camera.layers, scene.items);
    return scene;
}

bool SceneView::Update(int width, int height) {
    if (!Device::Current() || width <= 0 || height <= 0) return false;
    Screen& screen = *m_screen;
    StageScene scene = Gather();
    std::vector<unsigned> versions = VersionsOf(scene);
    const bool isFirst = screen.generation != Device::Current()->Generation() || screen.target->Width() != width ||
                         screen.target->Height() != height;
    const bool hasMoved = isFirst || !IsSameView(scene, screen.scene);
    const bool hasChanged = hasMoved || versions != screen.versions || !HasSameMaterials(scene, screen.scene);
    const bool wasStill = screen.stillFrames >= kStillFrames;
    screen.stillFrames = hasChanged ? 0 : screen.stillFrames + 1;
    if (!hasChanged && (screen.isFull || screen.stillFrames < kStillFrames)) return false;

    if (isFirst) screen.target = std::make_unique<RenderTarget>(width, height);
    screen.generation = Device::Current()->Generation();
    screen.scene = std::move(scene);
    screen.versions = std::move(versions);
    screen.isFull = false;
    if (!s_isWatched) return hasChanged;

    const bool isSlow =
        Device::Current()->IsSoftware() && std::ranges::any_of(screen.scene.items, [](const auto& item) {
            return item.material->GetShader() != Shader::Picture;
        });
    // A single change of colour goes straight to the full picture; one in every frame is a movement too.
    const bool isLight = isSlow && hasChanged && !isFirst && (hasMoved || !wasStill);
    DrawScreen(isLight ? StageQuality::Moving : StageQuality::Full);
    return true;
}

void SceneView::DrawScreen(StageQuality quality) {
    m_screen->renderer = StageRenderer::Get();
    if (!m_screen->renderer) return;
    m_screen->renderer->Draw(m_screen->scene, *m_screen->target, quality);
    m_screen->isFull = quality == StageQuality::Full;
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
