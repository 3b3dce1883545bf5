#include "configurator3d/ui/ar/ar_manager.h"

#include "configurator3d/ui/ar/ar_platform.h"
#include "engine/ui/interface.h"

namespace ostrel {
namespace {

glm::quat TurnedTowards(glm::vec3 way) {
    constexpr float kNoWay = 1e-5f;
    if (glm::length(glm::vec2(way.x, way.z)) < kNoWay) return {1, 0, 0, 0};
    return glm::angleAxis(std::atan2(way.x, way.z), glm::vec3(0, 1, 0));
}

}  // namespace

void ArManager::Enable(engine::Object& model, float scale) {
    m_model = &model;
    m_scale = scale;
    m_view = std::make_unique<engine::SceneView>(model);
    m_view->ground = engine::StageGround::None;
    IArPlatform::Find()->SetTracking(true);
}

void ArManager::OnDestroy() {
    if (auto* platform = IArPlatform::Find(); platform && m_view) platform->SetTracking(false);
}

engine::Box ArManager::Extent() const {
    const engine::Box box = GetRect().Local();
    const glm::vec2 bleed = engine::Interface::Of(GetWorld()).Bleed();
    return {box.x - bleed.x, box.y - bleed.y, box.width + 2 * bleed.x, box.height + 2 * bleed.y};
}

void ArManager::Place(const engine::PointerEvent& event) {
    constexpr float kAboveFloor = 0.001f;
    auto* platform = IArPlatform::Find();
    const bool isOnButton = event.hit != &GetObject();
    if (!platform || isOnButton || engine::Interface::Of(GetWorld()).GetInput().Touches().size() > 1) return;

    const engine::Box all = Extent();
    const glm::vec2 point = GetRect().FromCanvas(event.position);
    const engine::Camera camera = platform->CameraPose();
    const engine::Ray ray =
        camera.RayThrough({(point.x - all.x) / all.width, (point.y - all.y) / all.height}, all.width / all.height);
    if (const auto hit = RayCastPlanes(ray, platform->Planes()))
        m_placement = Placement{*hit + glm::vec3(0, kAboveFloor, 0), TurnedTowards(camera.position - *hit)};
}

void ArManager::OnLateFrame() {
    MarkDrawing();  // the camera's picture never rests
    auto* platform = IArPlatform::Find();
    if (!platform || !m_model || !m_placement) return;

    const engine::Transform& stage = m_model->GetTransform();
    const glm::quat turn = stage.WorldRotation() * glm::inverse(m_placement->rotation);
    engine::Camera& camera = m_view->camera = platform->CameraPose();
    camera.position = stage.WorldPosition() + turn * (camera.position - m_placement->position) / m_scale;
    camera.rotation = turn * camera.rotation;
    const glm::ivec2 screen = engine::Interface::Of(GetWorld()).Screen();
    m_view->Update(screen.x, screen.y);
}

void ArManager::Draw(engine::DrawList& list, const engine::Box&) {
    list.FillBox(Extent(), engine::kBlack);
    auto* platform = IArPlatform::Find();
    if (const auto room = platform ? platform->CameraPicture() : nullptr) list.DrawPicture(room, Extent(), {});
    if (m_placement && m_view->Colours()) list.DrawPicture(m_view->Colours(), Extent(), {});
}

}  // namespace ostrel
