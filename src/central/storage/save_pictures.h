#pragma once
#include <optional>
#include <string>

#include "engine/gfx/texture.h"

namespace ostrel {

// Nothing for bytes that are no picture.
engine::Shared<engine::Texture> ToTexture(const std::optional<std::string>& bytes);
engine::Shared<engine::Texture> ToTexture(std::optional<engine::Picture> picture);
// No larger than the side menu shows it.
engine::Shared<engine::Texture> ToTeamLogo(engine::Shared<engine::Texture> picture);

}  // namespace ostrel
