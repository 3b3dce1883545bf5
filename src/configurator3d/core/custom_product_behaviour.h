#pragma once
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "configurator3d/core/running_blinks.h"
#include "engine/core/component.h"
#include "engine/core/tween.h"
#include "engine/gfx/stage/mesh_renderer.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel {

class SavedataCustom;
struct CustomMetadata;
struct CustomMetadata_AreaColore;
struct CustomMetadata_Template;
using CustomMetadataPtr = std::shared_ptr<const CustomMetadata>;

// Paints a product's model: colour areas, fabric, seams, template. Logos, texts and heroes: LogoManager.
class CustomProductBehaviour : public engine::Component {
public:
    using Action = std::function<void()>;
    using MaterialPtr = engine::Shared<engine::Material>;
    using Textures = std::vector<AssetBundleManager::AssetRequestEntry>;
    enum class InternalMatTypeEnum { DoNotShow = 0, SimpleMaterial = 1, FullMaterial = 2 };

    struct AreaColoreData {
        std::string areaColoreName;
        engine::Ref<engine::MeshRenderer> meshRenderer;
        TextileType textileType = TextileType::UNDEFINED;
        MaterialPtr mat, backfaceMat;
        engine::Colour areaColor = engine::kTransparent;

        void SetTextile();
        void SetAreaColor(const engine::Colour& color);
        // On the outside, and on the inside where there is one.
        void SetColour(const std::string& name, const engine::Colour& color) const;
        void SetTexture(const std::string& name, const TexturePtr& texture) const;
        void SetVector(const std::string& name, glm::vec4 value) const;
    };

    // Paints what the custom holds; answers when the template is on the model.
    void Init(const std::shared_ptr<SavedataCustom>& custom, const CustomMetadataPtr& meta, const Textures& textures,
              Action onComplete);
    void InitHeroes(const SavedataCustom& custom) const;  // when the model takes its place
    const CustomMetadataPtr& Meta() const { return _meta; }

    void SetAreaColoreColor(const std::string& areaName, const engine::Colour& color);
    void SetTemplate(const std::vector<TexturePtr>& textures, const CustomMetadata_Template& metaTemplate);
    void SetSolidTemplate();
    void SetTemplateColor(int slot, const engine::Colour& color);
    void ShowInternal(InternalMatTypeEnum type);
    void HandleProductMeshRenderer(bool active);

    // A blink answers once, always: also when it is refused or its product goes.
    void BlinkAreaColore(const std::string& areaName, const engine::Colour& color, float duration, int loops,
                         Action onComplete);
    void BlinkTemplateColor(int slot, const engine::Colour& baseColor, const engine::Colour& color, float duration,
                            int loops, Action onComplete);
    void FlashColorArea(const std::string& areaName);
    void EndBlinks() { m_blinks.End(); }  // at once

    engine::Colour flashcolor{0.5424f, 0.9f, 1, 1};
    std::vector<AreaColoreData> areeColoreData;

    void OnDestroy() override { m_blinks.AnswerForDestroy(); }

private:
    AreaColoreData* FindArea(const std::string& areaName);
    void AddArea(const CustomMetadata_AreaColore& area, const TexturePtr& seams, const TexturePtr& stitching);

    CustomMetadataPtr _meta;
    RunningBlinks m_blinks{*this};
    engine::TweenHandle flashTween;
    std::string lastFlashedAreaName;
};

// What a colour number of the custom palettes looks like.
const engine::Colour& ColourOf(const std::string& colorID);

}  // namespace ostrel
