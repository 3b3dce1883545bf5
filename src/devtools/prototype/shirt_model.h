#pragma once
#include "configurator3d/core/bundle_use.h"
#include "devtools/prototype/shirt.h"
#include "engine/gfx/stage/patch_layer.h"

namespace ostrel::prototype {

// Beside a Shirt. Its own model and shader are gone: this shows its material on a shirt of today.
class ShirtModel : public engine::Component {
public:
    void OnStart() override;
    void OnLateFrame() override;

private:
    void LoadTemplates();
    void Paint(const ColorParameter& slot, const engine::Colour& color);

    std::vector<BundleUse> m_uses;
    std::map<std::string, engine::Shared<engine::Material>> m_cloth;  // by area, in capitals
    engine::Shared<engine::Texture> m_logo;
    engine::PatchLayer m_layer{1024, 4, engine::PatchLayer::Extent::Items};
};

}  // namespace ostrel::prototype
