#include "central/storage/save_pictures.h"

#include "engine/gfx/codecs.h"
#include "foundation/configuration/app_config.h"

namespace ostrel {

engine::Shared<engine::Texture> ToTexture(const std::optional<std::string>& bytes) {
    if (!bytes || bytes->empty()) return nullptr;
    constexpr int kGreatestEdge = 2048;  // other people's pictures, several side by side: more would fill the memory
    auto picture = engine::DecodePictureWithin(*bytes, kGreatestEdge);
    if (!picture) return nullptr;
    const engine::TextureOptions options{.mipmaps = true};  // most are shown much smaller than they are
    return engine::MakeShared<engine::Texture>(std::move(*picture), options);
}

engine::Shared<engine::Texture> ToTeamLogo(const std::optional<std::string>& bytes) {
    auto logo = ToTexture(bytes);
    if (!logo) return nullptr;
    const glm::vec2 limits = AppConfig::Self().sideMenuMaxTeamLogoResolution;
    int width = logo->Width(), height = logo->Height();
    if (width > int(limits.x) || height > int(limits.y)) {
        engine::FitInto(width, height, int(limits.x), int(limits.y));
        logo->SetPixels(engine::Resized(logo->Pixels(), width, height));
    }
    return logo;
}

}  // namespace ostrel
