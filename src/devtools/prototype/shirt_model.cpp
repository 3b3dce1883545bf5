#include "devtools/prototype/shirt_model.h"

#include "devtools/parts/tool_parts.h"
#include "engine/core/guard.h"
#include "engine/core/text/text.h"
#include "engine/gfx/stage/cloth_look.h"
#include "refdata/products3d/custom_metadata_manager.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel::prototype {

void ShirtModel::OnStart() {
    const CustomMetadataPtr product = CustomMetadataManager::Self()->GetCustomLiveMetadata(Get<Shirt>()->productID);
    if (!product) return;
    engine::ClothLook().Apply();
    m_logo = ShippedTexture("builtin/HERO.png");
    AssetBundleManager& bundles = *AssetBundleManager::Self();
    const std::string url = bundles.Get3DProductAssetBundleURL(*product);
    const auto release = [url] { BundleUse::EndFailed(url); };
    const auto show = [this, url](const ModelPtr& model) {
        m_uses.emplace_back(url);
        for (const auto& [part, cloth] : DressModel(*engine::AddModel(GetObject(), "Model", *model)))
            m_cloth[part.substr(part.find('_') + 1)] = cloth;
        LoadTemplates();
    };
    bundles.GetCustomPrefab(*product, engine::Guard(this, show, release), release);
}

void ShirtModel::LoadTemplates() {
    AssetBundleManager& bundles = *AssetBundleManager::Self();
    Shirt& shirt = *Get<Shirt>();
    const CustomMetadataPtr product = CustomMetadataManager::Self()->GetCustomLiveMetadata(shirt.productID);
    const auto release = [url = bundles.Get3DProductAssetBundleURL(*product)] { BundleUse::EndFailed(url); };
    const auto releaseIcons = [url = bundles.Get3DProductTemplateIconsAssetBundleURL()] { BundleUse::EndFailed(url); };
    for (ShirtTemplate& design : shirt.templates) {
        const auto takeIcon = [&design, releaseIcons](const TexturePtr& icon) {
            design.icon = icon;
            releaseIcons();
        };
        bundles.Get3DProductTemplateIcon(design.name, engine::Guard(this, takeIcon, releaseIcons), releaseIcons);
        if (design.colors.empty()) continue;
        const auto takeMask = [&shirt, &design,
                               release](const std::vector<AssetBundleManager::AssetRequestEntry>& found) {
            if (!found.empty()) design.templateMask = found.front().texture;
            shirt.SetupTemplate();
            release();
        };
        bundles.GetCustomTemplateTextures(*product, design.name, engine::Guard(this, takeMask, release), release);
    }
}

void ShirtModel::Paint(const ColorParameter& slot, const engine::Colour& color) {
    for (const std::string& area : slot.areas)
        if (const auto found = m_cloth.find(engine::ToUpper(area)); found != m_cloth.end())
            found->second->SetColour("_AreaColor", color);
}

void ShirtModel::OnLateFrame() {
    if (m_cloth.empty()) return;
    const Shirt& shirt = *Get<Shirt>();
    const engine::Material& source = *shirt.material;
    for (int i = 0; i < std::ssize(shirt.bodyColors); ++i) Paint(shirt.bodyColors[i], shirt.GetBodyColor(i));
    for (int i = 0; i < std::ssize(shirt.neckColors); ++i) Paint(shirt.neckColors[i], shirt.GetNeckColor(i));

    engine::PatchItem logo{.source = m_logo, .colour = shirt.GetLogoColor()};
    logo.Place({source.GetFloat("_OstrelOffsetX"), source.GetFloat("_OstrelOffsetY")}, {0.06f, 0.02f});
    m_layer.Draw({logo});
    for (const auto& [area, cloth] : m_cloth) {
        cloth->SetTexture("_TemplateMask_0", source.GetTexture("_TemplateMask"));
        cloth->SetVector("_TemplatePositionSize", {0, 0, 1, 1});
        for (int i = 0; i < std::ssize(shirt.currentTemplate().colors); ++i)
            cloth->SetColour("_TemplateColor_" + std::to_string(i), shirt.GetTemplateColor(i));
        cloth->SetTexture("_Loghi", m_layer.Colours());
        cloth->SetVector("_LoghiPlace", m_layer.Place());
    }
}

}  // namespace ostrel::prototype
