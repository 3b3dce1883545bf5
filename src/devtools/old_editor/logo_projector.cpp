#include "devtools/old_editor/logo_projector.h"

#include "engine/scene/space.h"

namespace ostrel {

const std::optional<LogoProjector::Landing>& LogoProjector::LandingOn(engine::Object& model, uint32_t layers) {
    if (!std::exchange(m_hasCast, true)) m_landing = Cast(model, layers);
    return m_landing;
}

std::optional<LogoProjector::Landing> LogoProjector::Cast(engine::Object& model, uint32_t layers) const {
    constexpr float kReach = 100, kStep = 0.01f;
    const glm::quat rotation = GetObject().GetTransform().WorldRotation();
    const auto cast = [&](float up) {
        const engine::Ray ray{engine::PositionOf(GetObject()) + rotation * engine::kUp * up,
                              rotation * engine::kForward};
        const auto hit = engine::HitScene(model, ray, layers);
        return hit && hit->distance <= kReach ? hit : std::nullopt;
    };
    const auto hit = cast(0);
    if (!hit) return std::nullopt;
    // A second ray beside it tells the scale. One of two may miss, or land beyond a seam, far away on the pattern.
    std::optional<float> least;
    for (const float step : {kStep, -kStep}) {
        const auto beside = cast(step);
        if (!beside) continue;
        const float metres = glm::mix(kStep, glm::distance(hit->position, beside->position), wrapping);
        const float units = glm::distance(hit->uv, beside->uv) / metres;
        least = std::min(least.value_or(units), units);
    }
    if (!least) return std::nullopt;
    return Landing{hit->uv, *least};
}

void LogoProjectorMain::PaintIT(LogoProjector& projector, const ProjectedArea& area, engine::Object& model) {
    if (!area.snapshot.texture) return;
    const auto& landing = projector.LandingOn(model, layers);
    if (!landing) return;
    const glm::vec2 proportions = glm::vec2(area.Aspect(), 1) / std::max(area.Aspect(), 1.0f);
    const glm::vec2 size = proportions * projector.scale * landing->unitsPerMetre;
    const glm::vec2 low = landing->centre - size / 2.0f, high = landing->centre + size / 2.0f;
    const engine::Box& box = area.snapshot.box;

    engine::PatchItem& decal = m_decals.emplace_back();
    decal.source = area.snapshot.texture;
    decal.colour = engine::kWhite.WithAlpha(opacity);
    decal.Place(landing->centre + box.Centre() * size, glm::vec2(box.width, box.height) * size);
    decal.clampRect = {low.x, high.x, low.y, high.y};
}

void LogoProjectorMain::ShowOn(engine::Object& model) {
    paintableTexture.Draw(m_decals);
    for (const auto* renderer : engine::ComponentsBelow<engine::MeshRenderer>(model))
        if (engine::Material* material = renderer->SharedMaterial()) {
            material->SetTexture("_Loghi", paintableTexture.Colours());
            material->SetVector("_LoghiPlace", paintableTexture.Place());
        }
}

}  // namespace ostrel
