#include "central/storage/save_pictures.h"

#include "engine/gfx/codecs.h"
#include "foundation/configuration/app_config.h"

namespace ostrel {

engine::Shared<engine::Texture> ToTexture(const std::optional<std::string>& bytes) {
    if (!bytes || bytes->empty()) return nullptr;
    constexpr int kGreatestEdge = 2048;  // other people's pictures, several side by side: more would fill the memory
    return ToTexture(engine::DecodePictureWithin(*bytes, kGreatestEdge));
}

engine::Shared<engine::Texture> ToTexture(std::optional<engine::Picture> picture) {
    if (!picture) return nullptr;
    const engine::TextureOptions options{.mipmaps = true};  // most are shown much smaller than they are
    return engine::MakeShared<engine::Texture>(std::move(*picture), options);
}

engine::Shared<engine::Texture> ToTeamLogo(engine::Shared<engine::Texture> picture) {
    if (!picture) return nullptr;
    const glm::vec2 limits = AppConfig::Self().sideMenuMaxTeamLogoResolution;
    int width = picture->Width(), height = picture->Height();
    if (width <= int(limits.x) && height <= int(limits.y)) return picture;
    engine::FitInto(width, height, int(limits.x), int(limits.y));
    return engine::MakeShared<engine::Texture>(engine::Resized(picture->Pixels(), width, height), picture->Options());
}

}  // namespace ostrel
