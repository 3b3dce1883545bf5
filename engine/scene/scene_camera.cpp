#include "engine/scene/scene_camera.h"

#include "engine/gfx/render_target.h"
#include "engine/scene/renderers.h"
#include "engine/scene/space.h"
#include "engine/ui/interface.h"

namespace engine {

class SceneCamera::View : public Visual {
public:
    explicit View(SceneCamera& camera) : m_camera(&camera), m_scene(camera.GetWorld().Root()) {
        m_scene.ground = StageGround::None;
    }

    void Refresh() {
        m_scene.camera = m_camera->Lens();
        const bool hasMoved = m_scene.Update(m_camera->PixelSize().x, m_camera->PixelSize().y);
        const Extras extras{m_camera->VisibleLines(), m_camera->ground, m_camera->veil, m_camera->isMirrored};
        if (std::exchange(m_extras, extras) != extras || hasMoved) MarkDrawing();
    }

    void Draw(DrawList& list, const Box& box) override {
        const glm::vec2 bleed = Interface::Of(GetWorld()).Bleed();
        const Box screen{box.x - bleed.x, box.y - bleed.y, box.width + 2 * bleed.x, box.height + 2 * bleed.y};
        if (m_camera) m_camera->Compose(list, screen, m_scene.Colours(), true);
    }

private:
    using Extras = std::tuple<std::vector<DebugLine>, Colour, Colour, bool>;
    Ref<SceneCamera> m_camera;
    SceneView m_scene;
    Extras m_extras;
};

SceneCamera* SceneCamera::Main() {
    for (SceneCamera* camera : ComponentsBelow<SceneCamera>(World::Current().Root()))
        if (camera->isMain && camera->IsEnabled()) return camera;
    return nullptr;
}

Camera SceneCamera::Lens() const {
    const glm::quat about = glm::angleAxis(glm::pi<float>(), kUp);  // a lens looks along −z
    return {.position = PositionOf(GetObject()),
            .rotation = GetObject().GetTransform().WorldRotation() * about,
            .fieldOfView = fieldOfView,
            .nearest = nearest,
            .farthest = farthest,
            .layers = layers};
}

glm::ivec2 SceneCamera::PixelSize() const {
    return Interface::Of(GetWorld()).Screen();
}

glm::vec3 SceneCamera::ScreenToWorld(glm::vec2 pixel, float distance) const {
    const glm::vec2 size(PixelSize());
    return Lens().FromPicture({pixel / size, distance}, size.x / size.y);
}

void SceneCamera::OnEnable() {
    constexpr int kBehindPanels = -1000;
    // Not below its own object, which may lie in a panel.
    m_canvas = &Interface::Of(GetWorld()).AddCanvas(SceneSettings::Of(GetWorld()).GetObject(), "Camera", kBehindPanels);
    m_canvas->Add<View>(*this);
}

void SceneCamera::OnDisable() {
    if (m_canvas) m_canvas->Destroy();
}

void SceneCamera::OnLateFrame() {
    if (!m_canvas) return;
    m_canvas->Get<Canvas>()->SetDisplay(targetDisplay);
    m_canvas->Get<View>()->Refresh();
}

std::vector<DebugLine> SceneCamera::VisibleLines() const {
    std::vector<DebugLine> lines = SceneSettings::Of(GetWorld()).Lines();
    for (const LineRenderer* drawn : ComponentsBelow<LineRenderer>(GetWorld().Root())) {
        if (!drawn->IsEnabled() || !(layers >> drawn->GetObject().layer & 1)) continue;
        const glm::mat4 place = drawn->GetObject().GetTransform().ToWorld();
        const Colour tint = drawn->material ? drawn->material->GetColour("_Color") : kWhite;
        const size_t step = drawn->topology == LineRenderer::Topology::Strip ? 1 : 2;
        for (size_t i = 0; i + 1 < drawn->points.size(); i += step)
            lines.push_back({place * glm::vec4(drawn->points[i], 1), place * glm::vec4(drawn->points[i + 1], 1),
                             i < drawn->colours.size() ? drawn->colours[i] * tint : tint});
    }
    return lines;
}

void SceneCamera::Compose(DrawList& list, const Box& box, const Shared<Texture>& scene, bool withGround) const {
    constexpr float kLineWidth = 1.5f;
    if (withGround) list.FillBox(box, ground.WithAlpha(1));
    list.DrawPicture(scene, box, {.part = isMirrored ? Box{1, 0, -1, 1} : Box{0, 0, 1, 1}});
    const Camera lens = Lens();
    const auto place = [&](glm::vec3 seen) {
        return glm::vec2(box.x + (isMirrored ? 1 - seen.x : seen.x) * box.width, box.y + seen.y * box.height);
    };
    for (const DebugLine& line : VisibleLines()) {
        const float aspect = box.width / box.height;
        const glm::vec3 from = lens.ToPicture(line.from, aspect), to = lens.ToPicture(line.to, aspect);
        if (from.z >= nearest && to.z >= nearest) list.Line(place(from), place(to), kLineWidth, line.colour);
    }
    if (veil.a > 0) list.FillBox(box, veil);
}

void SceneCamera::Render(RenderTarget& target, bool withGround) const {
    SceneView view(GetWorld().Root());
    view.camera = Lens();
    view.ground = StageGround::None;
    RenderTarget scene(target.Width(), target.Height());
    view.Draw(scene);
    DrawList list;
    Compose(list, {0, 0, static_cast<float>(target.Width()), static_cast<float>(target.Height())}, scene.Colours(),
            withGround);
    target.Clear();
    engine::Render(list, target);
}

Picture SceneCamera::TakePicture(int width, int height, bool withGround) const {
    RenderTarget target(width, height);
    Render(target, withGround);
    return target.ReadBack();
}

}  // namespace engine
