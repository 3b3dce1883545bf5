#include "configurator3d/ui/template_template_behaviour.h"

#include <cmath>

#include "configurator3d/core/custom_configurator_manager.h"
#include "engine/core/guard.h"
#include "engine/core/text/text.h"
#include "refdata/products2d/filler_picture.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel {

void TemplateTemplateBehaviour::Compile(const CustomMetadata_Template& meta, bool isSelected, TemplateAction onClick) {
    templateID = meta.ID;
    OnTemplateSelected = std::move(onClick);
    button->onClick.RemoveAll();
    button->onClick.Add(this, [this] {
        ChangeButtonState(ButtonState::SELECTED);
        if (OnTemplateSelected) OnTemplateSelected(templateID);
    });
    ChangeButtonState(isSelected ? ButtonState::SELECTED : ButtonState::UNSELECTED);
    TemplateNameText->SetText(meta.ID + (meta.FrontBackWarning ? "*" : ""));
    SetTemplateIcon();
}

void TemplateTemplateBehaviour::CompilePreview(const std::string& id, std::function<void()> onClickPreview) {
    button->onClick.RemoveAll();
    button->onClick.Add(this, std::move(onClickPreview));
    // The icons are pictures of a shirt, which beside shorts or socks would read as another product.
    const auto* configurator = CustomConfiguratorManager::Self();
    const bool isShirt = !configurator || configurator->GetCurrentVisualizedProductType() == CustomProductType::SHIRT;
    if (isShirt && templateID == id && TemplateImage->GetTexture()) return;
    templateID = id;
    TemplateNameText->SetText(id);
    m_iconRequest.Drop();
    isShirt ? SetTemplateIcon() : CleanTexture();
}

void TemplateTemplateBehaviour::ChangeButtonState(ButtonState state) {
    if (state == m_state) return;
    m_state = state;
    SelectionSequence.Stop();
    const auto setScale = [this](float scale) { GetRect().SetScale(glm::vec2(scale)); };
    engine::Tween movement;
    if (state == ButtonState::SELECTED) {
        button->SetStyle("tile chosen");
        constexpr float kPunch = 0.3f, kSeconds = 0.2f;
        movement = engine::Tween(
            kSeconds, [=](float amount) { setScale(1 + kPunch * std::sin(amount * static_cast<float>(M_PI))); });
        movement.SetEase(engine::Ease::Linear);
    } else {
        button->SetStyle("tile");
        constexpr float kSeconds = 0.1f;
        movement = engine::Tween::To<float>([this] { return GetRect().Scale().x; }, setScale, 1, kSeconds);
    }
    SelectionSequence = GetWorld().GetTweens().Play(std::move(movement.Of(this)));
}

// --- the picture

void TemplateTemplateBehaviour::SetTemplateIcon() {
    ShowIcon(nullptr);
    if (engine::EqualIgnoringCase(templateID, "solid")) return;
    auto& bundles = *AssetBundleManager::Self();
    const std::string url = bundles.Get3DProductTemplateIconsAssetBundleURL();
    const auto onReady = [this, url](const TexturePtr& icon) {
        BundleUse use(url, true);
        ShowIcon(icon);
        m_iconBundle = std::move(use);
    };
    bundles.Get3DProductTemplateIcon(
        templateID, engine::Guard(m_iconRequest.Begin(), onReady, [url] { const BundleUse ended(url, true); }),
        [url] { BundleUse::EndFailed(url); });
}

// Without one, a plain garment.
void TemplateTemplateBehaviour::ShowIcon(engine::Shared<engine::Texture> texture) {
    FallbackImage->GetObject().SetActive(!texture);
    if (const auto* configurator = CustomConfiguratorManager::Self(); configurator && !texture)
        FallbackImage->Show(FillerPictureOf(configurator->GetCurrentVisualizedProductType()));
    TemplateImage->SetTexture(std::move(texture));
}

void TemplateTemplateBehaviour::CleanTexture() {
    ShowIcon(nullptr);
    m_iconBundle = {};
}

}  // namespace ostrel
