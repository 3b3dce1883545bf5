#pragma once
#include "configurator2d/artwork/area_class.h"
#include "engine/core/fields.h"
#include "engine/core/findable.h"
#include "engine/gfx/texture.h"
#include "engine/ui/visual.h"

namespace ostrel {

class LogoAreaRect;

// The side of the product that the editor shows, as a square: its picture, the layers on it, and the markers of its
// areas. Layers are drawn as for the stored picture, each again only when it has changed.
class ProductView2D : public engine::Graphic, public engine::Findable<ProductView2D> {
public:
    using TexturePtr = engine::Shared<engine::Texture>;

    void DisplayProductInViewer(TexturePtr front, TexturePtr back);
    const TexturePtr& PictureOf(FaceEnum face) const { return m_pictures[size_t(face)]; }
    void ShowMarkers(bool show) { areasContainer->SetActive(show); }

    void OnWake() override;
    void Draw(engine::DrawList& list, const engine::Box& box) override;

private:
    struct Shown {
        engine::Ref<LogoAreaRect> marker;
        // What the tile was drawn from.
        LayerPicturePtr picture;
        LayerPose pose;
        glm::quat rotation{};
        bool isDraft = false;
        TexturePtr tile;
        engine::Box place;  // in parts of the view
    };
    void SpawnUIAreas();
    void Refresh();
    static void UpdateTile(Shown& shown, const AreaClass& area, bool isMoving);

    UI_PARTS(engine::Object, areasContainer);
    TexturePtr m_pictures[2], m_shadow;
    std::vector<Shown> m_shown;  // by the id of the area
};

}  // namespace ostrel
