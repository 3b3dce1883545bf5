#include "configurator3d/core/custom_product_behaviour.h"

#include "configurator3d/core/colour_tween.h"
#include "configurator3d/core/custom_configurator_manager.h"
#include "configurator3d/core/logo_manager.h"
#include "engine/core/guard.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "refdata/colors/color_manager.h"
#include "refdata/products3d/custom_metadata.h"

namespace ostrel {

using engine::Log;
using engine::LogError;

namespace {

bool IsRibbed(TextileType textile) {
    return textile == TextileType::RIB || textile == TextileType::RIB_SOCKS;
}

std::string NameOfSlot(int slot) {
    return "_TemplateColor_" + std::to_string(slot);
}

TexturePtr FindLast(const CustomProductBehaviour::Textures& textures, Enums::ABTextureType type) {
    for (auto entry = textures.rbegin(); entry != textures.rend(); ++entry)
        if (entry->textureType == type) return entry->textureIsNull ? TexturePtr() : entry->texture;
    return {};
}

}  // namespace

const engine::Colour& ColourOf(const std::string& colorID) {
    return ColorManager::Self()->GetCustomColorByID(colorID).color;
}

void CustomProductBehaviour::AreaColoreData::SetColour(const std::string& name, const engine::Colour& color) const {
    mat->SetColour(name, color);
    if (backfaceMat) backfaceMat->SetColour(name, color);
}

void CustomProductBehaviour::AreaColoreData::SetTexture(const std::string& name, const TexturePtr& texture) const {
    mat->SetTexture(name, texture);
    if (backfaceMat) backfaceMat->SetTexture(name, texture);
}

void CustomProductBehaviour::AreaColoreData::SetVector(const std::string& name, glm::vec4 value) const {
    mat->SetVector(name, value);
    if (backfaceMat) backfaceMat->SetVector(name, value);
}

void CustomProductBehaviour::AreaColoreData::SetTextile() {
    const auto& configurator = *CustomConfiguratorManager::Self();
    SetTexture("_Textile", configurator.GetTextileNormalTexture(textileType));
    SetVector("_TextileTiling", glm::vec4(configurator.GetTextileUVTiling(textileType), 0, 0));
    SetVector("_Rib", glm::vec4(IsRibbed(textileType) ? 1 : 0, 0, 0, 0));
}

void CustomProductBehaviour::AreaColoreData::SetAreaColor(const engine::Colour& color) {
    areaColor = color;
    SetColour("_AreaColor", color);
}

void CustomProductBehaviour::Init(const std::shared_ptr<SavedataCustom>& custom, const CustomMetadataPtr& meta,
                                  const Textures& textures, Action onComplete) {
    _meta = meta;
    areeColoreData.clear();
    const TexturePtr seams = FindLast(textures, Enums::ABTextureType::SEAMS);
    const TexturePtr stitching = FindLast(textures, Enums::ABTextureType::STITCHING);
    for (const auto& area : meta->AreeColore) {
        AddArea(*area, seams, stitching);
        const auto stored = custom->GetAreaColore(meta->productType, area->Name);
        if (stored)
            SetAreaColoreColor(area->Name, ColourOf(stored->GetColorID()));
        else
            LogError(
                "Error: Custom Outdated precondition has probably been violated. Caught Exception: the custom has no "
                "area " +
                area->Name);
    }
    const std::string templateID = custom->GetTemplateID(meta->productType);
    ShowInternal(meta->productType == CustomProductType::SOCKS ? InternalMatTypeEnum::FullMaterial
                                                               : InternalMatTypeEnum::SimpleMaterial);

    const auto metaTemplate = meta->GetTemplateMeta(templateID);
    if (engine::Contains(engine::ToUpper(templateID), "SOLID") || !metaTemplate) {
        if (!metaTemplate) LogError("Template " + templateID + " not found for product " + meta->productID);
        SetSolidTemplate();
        return onComplete();
    }
    auto& bundles = *AssetBundleManager::Self();
    const std::string url = bundles.Get3DProductAssetBundleURL(*meta);
    const auto show = engine::Guard(this, [this, custom, metaTemplate](const Textures& entries) {
        std::vector<TexturePtr> loaded;
        for (const auto& entry : entries)
            if (!entry.textureIsNull) loaded.push_back(entry.texture);
        SetTemplate(loaded, *metaTemplate);
        const auto& colors = custom->GetTemplateColorIDs(_meta->productType);
        for (size_t slot = 0; slot < colors.size(); ++slot)
            SetTemplateColor(static_cast<int>(slot), ColourOf(colors[slot]));
    });
    const auto onReady = [show, url, onComplete](const Textures& entries) {
        const BundleUse use(url);
        show(entries);
        onComplete();
    };
    bundles.GetCustomTemplateTextures(*meta, templateID, onReady, [url, onComplete] {
        BundleUse::EndFailed(url);
        LogError("Loading template textures failed");
        onComplete();
    });
}

// The model holds a part for each colour area, directly below it.
void CustomProductBehaviour::AddArea(const CustomMetadata_AreaColore& area, const TexturePtr& seams,
                                     const TexturePtr& stitching) {
    const auto& configurator = *CustomConfiguratorManager::Self();
    const std::string partName = engine::ToUpper(_meta->productName + "_" + area.Name);
    const bool isNeckTape = !area.IsConfigurable && engine::Contains(engine::ToLower(area.Name), "lunetta");
    bool isFound = false;
    for (int i = 0; i < GetObject().ChildCount(); ++i) {
        const engine::Object& part = *GetObject().Child(i);
        auto* renderer = part.Name() == partName ? part.Get<engine::MeshRenderer>() : nullptr;
        if (!renderer) continue;
        isFound = true;
        AreaColoreData data;
        data.areaColoreName = area.Name;
        data.meshRenderer = renderer;
        data.textileType = area.TextileType;
        data.mat =
            isNeckTape ? configurator.GetLunettaMaterial() : configurator.GetProductDefaultMaterial_NewInstance();
        renderer->SetMaterials({data.mat});
        data.SetTextile();
        if (seams) data.mat->SetTexture("_NormalMap", seams);
        if (stitching) data.mat->SetTexture("_Cuciture", stitching);
        areeColoreData.push_back(std::move(data));
    }
    if (!isFound) LogError("Error: No GO Area Colore Found named \"" + partName + "\"");
}

void CustomProductBehaviour::InitHeroes(const SavedataCustom& custom) const {
    auto* logos = LogoManager::Self();
    if (!logos) return;
    const CustomProductType type = _meta->productType;
    logos->ClearHeroes(type);
    const auto known = _meta->GetHeroesMeta(custom.GetTemplateID(type));
    for (const auto& hero : custom.GetAllHeroesData(type)) {
        const auto found = std::ranges::find(known, hero->GetHeroName(), &CustomMetadata_Hero::Name);
        if (found == known.end()) {
            Log("Hero Meta not found for hero: " + hero->GetHeroName());
            continue;
        }
        logos->AddHero(type, {hero->GetHeroName(), (*found)->Position, (*found)->Size});
        logos->SetHeroColor(type, hero->GetHeroName(), ColourOf(hero->GetColor()));
        logos->ShowHero(type, hero->GetHeroName(), true);
    }
}

CustomProductBehaviour::AreaColoreData* CustomProductBehaviour::FindArea(const std::string& areaName) {
    const auto found = std::ranges::find(areeColoreData, areaName, &AreaColoreData::areaColoreName);
    return found == areeColoreData.end() ? nullptr : &*found;
}

void CustomProductBehaviour::SetAreaColoreColor(const std::string& areaName, const engine::Colour& color) {
    if (AreaColoreData* area = FindArea(areaName))
        area->SetAreaColor(color);
    else
        Log("AreaColore " + areaName + " not found");
}

void CustomProductBehaviour::SetTemplate(const std::vector<TexturePtr>& textures,
                                         const CustomMetadata_Template& metaTemplate) {
    if (textures.empty()) return SetSolidTemplate();
    const glm::vec2 centre = metaTemplate.TemplateCenterPositionInIllustrator;
    const glm::vec2 size = metaTemplate.TemplateSizeInIllustrator;
    const glm::vec4 place(0.5f - centre.x / size.x, 0.5f - centre.y / size.y, 1 / size.x, 1 / size.y);
    for (const AreaColoreData& area : areeColoreData) {
        area.SetTexture("_TemplateMask_0", textures[0]);
        area.SetVector("_TemplatePositionSize", place);
    }
}

void CustomProductBehaviour::SetSolidTemplate() {
    for (const AreaColoreData& area : areeColoreData)
        area.SetTexture("_TemplateMask_0", CustomConfiguratorManager::Self()->blackTex);
}

void CustomProductBehaviour::SetTemplateColor(int slot, const engine::Colour& color) {
    for (const AreaColoreData& area : areeColoreData) area.SetColour(NameOfSlot(slot), color);
}

void CustomProductBehaviour::ShowInternal(InternalMatTypeEnum type) {
    const auto& configurator = *CustomConfiguratorManager::Self();
    for (AreaColoreData& area : areeColoreData) {
        area.backfaceMat = {};
        if (type == InternalMatTypeEnum::SimpleMaterial) area.backfaceMat = configurator.GetProductInternalMaterial();
        if (type == InternalMatTypeEnum::FullMaterial)
            area.backfaceMat = configurator.GetProductDefaultMaterialBackface_NewInstance();
        std::vector<MaterialPtr> materials{area.mat};
        if (area.backfaceMat) materials.push_back(area.backfaceMat);
        if (area.meshRenderer) area.meshRenderer->SetMaterials(std::move(materials));
        area.SetTextile();
        area.SetAreaColor(area.areaColor);
    }
}

void CustomProductBehaviour::HandleProductMeshRenderer(bool active) {
    for (int i = 0; i < GetObject().ChildCount(); ++i)
        if (auto* renderer = GetObject().Child(i)->Get<engine::MeshRenderer>()) renderer->SetEnabled(active);
}

// --- blinks

void CustomProductBehaviour::BlinkAreaColore(const std::string& areaName, const engine::Colour& color, float duration,
                                             int loops, Action onComplete) {
    if (!FindArea(areaName)) {
        Log("AreaColore " + areaName + " not found");
        return onComplete();
    }
    const GetColour get = [this, areaName] { return FindArea(areaName)->areaColor; };
    const SetColour set = [this, areaName](const engine::Colour& value) { FindArea(areaName)->SetAreaColor(value); };
    m_blinks.Start(areaName, BlinkTween(get, set, color, duration), loops, std::move(onComplete));
}

void CustomProductBehaviour::BlinkTemplateColor(int slot, const engine::Colour& baseColor, const engine::Colour& color,
                                                float duration, int loops, Action onComplete) {
    const GetColour get = [baseColor] { return baseColor; };
    const SetColour set = [this, slot](const engine::Colour& value) { SetTemplateColor(slot, value); };
    m_blinks.Start(NameOfSlot(slot), BlinkTween(get, set, color, duration), loops, std::move(onComplete));
}

void CustomProductBehaviour::FlashColorArea(const std::string& areaName) {
    const bool isSame = areaName == lastFlashedAreaName;
    if (isSame && flashTween.IsRunning()) return;
    const AreaColoreData* area = FindArea(areaName);
    if (!area) return LogError("ERROR: AreaColore named " + areaName + " not found");
    flashTween.Complete();
    lastFlashedAreaName = areaName;
    const MaterialPtr material = area->mat;
    const GetColour get = [material] { return material->GetColour("_Color"); };
    const SetColour set = [material](const engine::Colour& value) { material->SetColour("_Color", value); };
    engine::Tween flash;
    if (!isSame) flash.Interval(0.7f);
    flash.Append(ColourTween(get, set, flashcolor, 1).SetEase(engine::Ease::Flash));
    flashTween = GetWorld().GetTweens().Play(flash.Of(this));
}

}  // namespace ostrel
