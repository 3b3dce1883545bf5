// One picture for each product, laid over its cloth, and for the patch tabs two more of the flat pattern.
#include "configurator3d/core/custom_configurator_manager.h"
#include "configurator3d/core/logo_manager.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/gfx/stage/mesh_renderer.h"
#include "engine/gfx/stage/scene_view.h"
#include "engine/platform/application.h"

namespace ostrel {
namespace {

int EdgeOf(CustomProductType type) {
    const bool isLarge = engine::Contains(engine::ToLower(engine::Application::Current().qualityLevel), "pc");
    const int shirt = isLarge ? 8192 : 4096;
    if (type == CustomProductType::SHIRT) return shirt;
    return type == CustomProductType::SHORTS ? shirt / 2 : shirt / 4;
}

void Show(const engine::Ref<engine::RawImage>& image, const std::unique_ptr<engine::PatchLayer>& layer) {
    if (image) image->SetTexture(layer ? layer->Colours() : engine::Shared<engine::Texture>());
}

void SetLogos(const engine::Object& object, const engine::PatchLayer* layer) {
    if (const auto* renderer = object.Get<engine::MeshRenderer>())
        if (auto* material = renderer->SharedMaterial()) {
            material->SetTexture("_Loghi", layer ? layer->Colours() : engine::Shared<engine::Texture>());
            if (layer) material->SetVector("_LoghiPlace", layer->Place());
        }
    for (int i = 0; i < object.ChildCount(); ++i) SetLogos(*object.Child(i), layer);
}

}  // namespace

void LogoManager::OnLateFrame() {
    if (!m_drawsEveryFrame) return;
    const auto* cameras = ConfiguratorCameraManager::Self();
    const bool isFilm = cameras && cameras->IsRecordingVideo();
    m_turns = {.areAwaited = engine::SceneView::IsWatched() && !isFilm, .isNextFree = m_turns.isAnyWaiting};
    RenderAll();
    m_turns.areAwaited = false;
}

// Most products have few patches or none: their layer is made with the first one.
void LogoManager::DrawLayer(std::unique_ptr<engine::PatchLayer>& layer, int edge, int mipLevels,
                            engine::PatchLayer::Extent extent, Items items) {
    const bool needsRoom = layer ? layer->NeedsRoomFor(items) : !items.empty();
    if (needsRoom && m_turns.areAwaited && !std::exchange(m_turns.isNextFree, false)) {
        m_turns.isAnyWaiting = true;  // its last picture stays until then
        return;
    }
    if (!layer && !items.empty()) layer = std::make_unique<engine::PatchLayer>(edge, mipLevels, extent);
    if (layer) layer->Draw(std::move(items));
}

void LogoManager::RenderAll() {
    for (auto& [type, product] : m_products)
        if (product.model) RenderProduct(type, product);
}

void LogoManager::RenderProduct(CustomProductType type, Product& product) {
    constexpr int kMipLevels = 4;
    Items onModel;
    RenderHeroes(product, onModel);
    if (showAreeOn3D) RenderAreas(product, View::Model, onModel);
    if (showLoghiOn3D) RenderPatches(product, product.loghi, onModel);
    RenderPatches(product, product.testi, onModel);
    using Extent = engine::PatchLayer::Extent;
    DrawLayer(product.layer, EdgeOf(type), kMipLevels, Extent::Items, std::move(onModel));
    SetLogos(*product.model, product.layer.get());

    const bool isShown = CustomConfiguratorManager::Self()->GetCurrentVisualizedProductType() == type;
    if (!m_showsFlatPattern || !isShown) {
        product.flatLogos.reset();
        product.flatAreas.reset();
        return;
    }
    Items logos, areas;
    if (showLoghiOn2D) {
        RenderPatches(product, product.loghi, logos);
        RenderPatches(product, product.testi, logos);
    }
    if (showAreeOn2D) RenderAreas(product, View::Flat, areas);
    // On the model they end with the cloth.
    for (engine::PatchItem& item : logos) item.mask = loghiPaperMaskEnable ? paperMask : TexturePtr();
    for (engine::PatchItem& item : areas) item.mask = areePaperMaskEnable ? paperMask : TexturePtr();
    DrawLayer(product.flatLogos, EdgeOf(type) / 2, 1, Extent::Whole, std::move(logos));
    DrawLayer(product.flatAreas, EdgeOf(type) / 2, 1, Extent::Whole, std::move(areas));
    Show(rawLoghi, product.flatLogos);
    Show(rawAree, product.flatAreas);
}

void LogoManager::ShowFlatPattern(bool show) {
    m_showsFlatPattern = show;
    if (show) return;
    Show(rawLoghi, nullptr);
    Show(rawAree, nullptr);
}

// The selected area lies on top.
void LogoManager::RenderAreas(const Product& product, View view, Items& items) const {
    const bool onlySelected = view == View::Model ? areeShowOnlySel3D : areeShowOnlySel2D;
    for (const bool selected : {false, true}) {
        if (onlySelected && !selected) continue;
        for (const LogManArea& area : product.aree) {
            if (area.selected != selected || !PassesFilter(area)) continue;
            const bool lacksVector = !selected && std::ranges::count(areePatchWithoutVector, area.tag) > 0;
            engine::PatchItem item;
            item.source = areaTexture;
            item.Place(area.pos, area.scale);
            item.colour = selected ? areaColorSelected : areaColorUnselected;
            item.fillColour = areaFillColor;
            item.borderColour = lacksVector ? AreaLogoWhitoutVector : areaBorderColor;
            item.borderThickness = (view == View::Model ? areaBorderSize3D : areaBorderSize2D) * (selected ? 2 : 1);
            if (view == View::Model) {  // a white line on both sides: the accent alone is lost on blue cloth
                engine::PatchItem sides = item;
                sides.Place(area.pos, area.scale + 2 * item.borderThickness);
                sides.colour = sides.fillColour = engine::kTransparent;
                sides.borderColour = engine::kWhite;
                sides.borderThickness *= 3;
                items.push_back(std::move(sides));
            }
            items.push_back(std::move(item));
        }
    }
}

void LogoManager::RenderHeroes(Product& product, Items& items) const {
    for (LogManHero& hero : product.heroes) {
        engine::PatchItem item;
        item.source = heroTexture;
        item.Place(hero.pos, hero.scale);
        item.colour = hero.color;
        items.push_back(std::move(item));
        hero.posInSheetMM = hero.pos * product.cartamodelloSizeMM;
        hero.sizeMM = hero.scale * product.cartamodelloSizeMM;
    }
}

void LogoManager::RenderPatches(Product& product, std::vector<std::unique_ptr<LogManPatch>>& patches,
                                Items& items) const {
    for (const auto& patch : patches) {
        const auto area = std::ranges::find(product.aree, patch->patchInfo->AreaName, &LogManArea::tag);
        if (area == product.aree.end() || !patch->picture) continue;
        engine::PatchItem item;
        item.source = patch->picture;
        item.Place(area->pos + patch->pos, patch->scale);
        if (clampLogosInsideAreas)
            item.clampRect = {area->pos.x - area->scale.x / 2, area->pos.x + area->scale.x / 2,
                              area->pos.y - area->scale.y / 2, area->pos.y + area->scale.y / 2};
        items.push_back(std::move(item));
        patch->posInAreaMM = patch->pos * product.cartamodelloSizeMM;
        patch->posInSheetMM = area->posMM + patch->posInAreaMM;
        patch->sizeMM = patch->scale * product.cartamodelloSizeMM;
    }
}

}  // namespace ostrel
