#include "configurator2d/product_color_option_icon_behaviour.h"

#include "central/manager/kit_builder.h"
#include "configurator2d/family_pictures.h"
#include "engine/core/guard.h"

namespace ostrel {

void ProductColorOptionIconBehaviour::Compile(const Ostrel2D::Model::FullVariant& variant) {
    m_variant = variant;
    GetObject().SetName("color_" + variant.variantSKU);
    if (auto* builder = IKitBuilder::Find()) builder->SetLastYearInfoByVariantSKU(variant, *lastYearImage);
    LoadFamilyTextures(variant.variantFamilyID, {variant.variantImageFront},
                       engine::Guard(this, [this](const auto& textures) {
                           if (textures) image->SetTexture(textures->front());
                           noPicture->SetActive(!image->GetTexture());
                       }));
}

}  // namespace ostrel
