// Which patches, areas and heroes there are. How patches get their pictures and how all is drawn: logo_manager_*.cpp.
#include "configurator3d/core/logo_manager.h"

#include "configurator3d/core/colour_tween.h"
#include "configurator3d/core/custom_configurator_manager.h"
#include "engine/core/files/files.h"
#include "engine/core/files/shipped.h"
#include "engine/core/guard.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "refdata/products3d/custom_metadata.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel {

using engine::Format;
using engine::Log;
using engine::LogError;
using engine::MemberName;

void LogoManager::Init() {
    if (_initDone) return;
    _initDone = true;
    if (!heroTexture)
        if (auto picture = engine::DecodePicture(engine::ReadFileOrEmpty(engine::ShippedPath("builtin/HERO.png"))))
            heroTexture =
                engine::MakeShared<engine::Texture>(std::move(*picture), engine::TextureOptions{.mipmaps = true});
    if (!areaTexture) areaTexture = engine::MakeShared<engine::Texture>(engine::Picture(1, 1, {255, 255, 255, 255}));

    auto& configurator = *CustomConfiguratorManager::Self();
    configurator.OnOpenCloseConfigurator.Add(this, [this](bool isOpen) { OnOpenCloseConfiguratorCallback(isOpen); });
    configurator.OnCustomProductAdded.Add(
        this, [this](CustomProductType type, engine::Object* model) { OnCustomProductAddedCallback(type, model); });
    configurator.OnCustomProductRemoved.Add(this,
                                            [this](CustomProductType type) { OnCustomProductRemovedCallback(type); });
    configurator.OnProductFocusChanged.Add(this, [this](CustomProductType type) { CompileAreaMapUI(type); });
    configurator.OnProductSwiped.Add(this, [this](CustomProductType type) { CompileAreaMapUI(type); });
}

void LogoManager::OnOpenCloseConfiguratorCallback(bool isOpen) {
    m_drawsEveryFrame = isOpen;
    if (isOpen) return;
    SetAreaMapImage({});
    m_pictures.clear();  // another design may have a file of the same name
    for (auto& [type, product] : m_products) {
        for (const auto& logo : product.loghi) logo->picture = {};
        for (const auto& text : product.testi) text->picture = {};
    }
}

void LogoManager::OnCustomProductAddedCallback(CustomProductType type, engine::Object* model) {
    m_products[type].model = model;
    InitProductPatches(type, *CustomConfiguratorManager::Self()->CurrentEditingCustom());
}

// Its pictures go at once: a material that products share may still hold one. Heroes come anew with the next model.
void LogoManager::OnCustomProductRemovedCallback(CustomProductType type) {
    const auto removed = m_products.extract(type);
    if (!removed) return;
    for (auto* layer : {&removed.mapped().layer, &removed.mapped().flatLogos, &removed.mapped().flatAreas}) {
        const TexturePtr picture = *layer ? (*layer)->Colours() : TexturePtr();
        layer->reset();
        if (picture) picture->Release();
    }
}

void LogoManager::InitProductPatches(CustomProductType type, const SavedataCustom& custom) {
    const auto meta = CustomConfiguratorManager::Self()->GetCurrentCustomMetadata(type);
    if (!meta) return;
    Log(Format("InitProductPatches {0} - {1} {2}", MemberName(type), meta->productName, meta->cartamodelloSizeMM.x));
    Product& product = m_products[type];
    product.aree.clear();
    product.loghi.clear();
    product.testi.clear();
    product.cartamodelloSizeMM = meta->cartamodelloSizeMM;
    for (const auto& area : meta->AreePatch)
        product.aree.push_back({area->Name, area->PatchType, area->Position, area->Size,
                                area->Position * meta->cartamodelloSizeMM.x, area->SizeMM, false,
                                area->NumberOfSupportedPatches, area->Camera});
    // Their pictures follow when each stored patch is compiled.
    for (const auto& patch : custom.GetAllPatchLogos(type, {})) Take(product.loghi, patch);
    for (const auto& patch : custom.GetAllPatchTexts(type)) Take(product.testi, patch);
    RenderAll();
}

// --- heroes

void LogoManager::AddHero(CustomProductType type, LogManHero hero) {
    auto& heroes = m_products[type].heroes;
    const auto present = std::ranges::find(heroes, hero.heroName, &LogManHero::heroName);
    if (present == heroes.end())
        heroes.push_back(std::move(hero));
    else
        *present = std::move(hero);
}

void LogoManager::DeleteHero(CustomProductType type, const std::string& heroName) {
    auto& heroes = m_products[type].heroes;
    const auto found = std::ranges::find(heroes, heroName, &LogManHero::heroName);
    if (found == heroes.end()) return LogError(Format("Hero {0} not present on {1}", heroName, MemberName(type)));
    heroes.erase(found);
}

LogManHero* LogoManager::FindHeroByName(CustomProductType type, const std::string& heroName) {
    for (LogManHero& hero : m_products[type].heroes)
        if (engine::EqualIgnoringCase(hero.heroName, heroName)) return &hero;
    Log("Hero : " + heroName + " not found");
    return nullptr;
}

void LogoManager::SetHeroColor(CustomProductType type, const std::string& heroName, const engine::Colour& color) {
    if (LogManHero* hero = FindHeroByName(type, heroName)) hero->color = color;
}

void LogoManager::ShowHero(CustomProductType type, const std::string& heroName, bool show) {
    if (LogManHero* hero = FindHeroByName(type, heroName)) hero->color.a = show ? 1 : 0;
}

void LogoManager::BlinkHeroColor(CustomProductType type, const std::string& heroName, const engine::Colour& blinkColor,
                                 float blinkDuration, int blinkLoops, Action onComplete) {
    const LogManHero* hero = FindHeroByName(type, heroName);
    if (!hero) return onComplete();
    const auto current = std::make_shared<engine::Colour>(hero->color);
    const GetColour get = [current] { return *current; };
    const SetColour set = [this, type, heroName, current](const engine::Colour& color) {
        *current = color;
        SetHeroColor(type, heroName, color);
    };
    m_heroBlinks.Start(heroName, BlinkTween(get, set, blinkColor, blinkDuration), blinkLoops, std::move(onComplete));
}

// --- the shown product

LogoManager::Product* LogoManager::Shown() {
    const auto found = m_products.find(CustomConfiguratorManager::Self()->GetCurrentVisualizedProductType());
    return found == m_products.end() ? nullptr : &found->second;
}

LogManArea* LogoManager::GetAreaByName(const std::string& areaName) {
    if (Product* product = Shown())
        for (LogManArea& area : product->aree)
            if (area.tag == areaName) return &area;
    return nullptr;
}

LogManArea* LogoManager::GetSelectedArea() {
    if (Product* product = Shown())
        for (LogManArea& area : product->aree)
            if (area.selected) return &area;
    return nullptr;
}

bool LogoManager::PassesFilter(const LogManArea& area) const {
    return currentFilterPatchArea == Enums::PatchTypeEnum::NONE || area.patchType == currentFilterPatchArea;
}

std::vector<LogManArea> LogoManager::GetSelectableAreas() {
    std::vector<LogManArea> areas = Shown() ? Shown()->aree : std::vector<LogManArea>();
    std::erase_if(areas, [this](const LogManArea& area) { return !PassesFilter(area); });
    return areas;
}

void LogoManager::ResetSelectedArea() {
    if (Product* product = Shown())
        for (LogManArea& area : product->aree) area.selected = false;
}

namespace {

std::vector<std::shared_ptr<CustomPatchInfo>> OnArea(const std::vector<std::unique_ptr<LogManPatch>>& patches,
                                                     const std::string& areaName) {
    std::vector<std::shared_ptr<CustomPatchInfo>> found;
    for (const auto& patch : patches)
        if (patch->patchInfo->AreaName == areaName) found.push_back(patch->patchInfo);
    return found;
}

template <class List>
typename List::value_type At(const List& list, int index) {
    return index >= 0 && index < static_cast<int>(list.size()) ? list[static_cast<size_t>(index)] : nullptr;
}

}  // namespace

LogoManager::Patches LogoManager::GetAllPatchLogosbyAreaName(const std::string& areaName) {
    const Product* product = Shown();
    return product ? OnArea(product->loghi, areaName) : Patches();
}

LogoManager::Patches LogoManager::GetAllPatchTextbyAreaName(const std::string& areaName) {
    const Product* product = Shown();
    return product ? OnArea(product->testi, areaName) : Patches();
}

LogoManager::Patch LogoManager::GetLogoPatchByAreaNameAndIndex(const std::string& areaName, int index) {
    return At(GetAllPatchLogosbyAreaName(areaName), index);
}

LogoManager::Patch LogoManager::GetTextPatchByAreaNameAndIndex(const std::string& areaName, int index) {
    return At(GetAllPatchTextbyAreaName(areaName), index);
}

glm::vec2 LogoManager::GetPaperSize(CustomProductType type) {
    const auto found = m_products.find(type);
    if (found != m_products.end() && found->second.cartamodelloSizeMM.x > 0) return found->second.cartamodelloSizeMM;
    Log(Format("Custom Product Type {0} not found in dictionary", MemberName(type)));
    return glm::vec2(2822.224f);
}

// --- the flat pattern

void LogoManager::PressPattern(glm::vec2 point) {
    const bool isAnyPresent =
        std::ranges::any_of(m_products, [](const auto& entry) { return entry.second.model != nullptr; });
    if (!canSelectArea || !isAnyPresent) return;
    const double now = GetWorld().GetClock().Time();
    const bool isDouble = now - lastClickTime < doubleClickThreshold;
    DetectClickedAreas(CustomConfiguratorManager::Self()->GetCurrentVisualizedProductType(),
                       glm::clamp(point, glm::vec2(0), glm::vec2(1)), isDouble);
    lastClickTime = now;
}

void LogoManager::DetectClickedAreas(CustomProductType type, glm::vec2 point, bool isDoubleClick) {
    if (type == CustomProductType::NONE) return;
    auto& configurator = *CustomConfiguratorManager::Self();
    std::vector<std::string> clicked;
    bool isOneSelected = false;
    for (LogManArea& area : m_products[type].aree) {
        const glm::vec2 distance = glm::abs(point - area.pos);
        if (distance.x > area.scale.x / 2 || distance.y > area.scale.y / 2) {
            area.selected = false;
            continue;
        }
        if (!PassesFilter(area)) continue;
        area.selected = !std::exchange(isOneSelected, true);  // the first of those that overlap
        clicked.push_back(area.tag);
    }
    for (const std::string& name : clicked) {
        if (const LogManArea* area = GetAreaByName(name)) configurator.OnCameraChanged.Raise(area->camera);
        if (isDoubleClick) OnDoubleClickAreaSelected.Raise();
    }
    OnAreaPatchSelected.Raise(!clicked.empty());
}

void LogoManager::CompileAreaMapUI(CustomProductType type) {
    const auto meta =
        type == CustomProductType::NONE ? nullptr : CustomConfiguratorManager::Self()->GetCurrentCustomMetadata(type);
    if (!meta || !areaMapImage) return;
    auto& bundles = *AssetBundleManager::Self();
    const std::string url = bundles.Get3DProductAssetBundleURL(*meta);
    const auto release = [url] { BundleUse::EndFailed(url); };  // the product holds it as long as it is shown
    const auto show = [this, release](const TexturePtr& texture) {
        SetAreaMapImage(texture);
        if (texture) showAreeOn2D = true;
        release();
    };
    bundles.Get3DProductAreaMapTexture(*meta, engine::Guard(m_areaMap.Begin(), show, release));
}

void LogoManager::SetAreaMapImage(const TexturePtr& texture) {
    paperMask = texture;  // opaque where there is cloth
    if (areaMapImage) areaMapImage->SetTexture(texture);
}

}  // namespace ostrel
