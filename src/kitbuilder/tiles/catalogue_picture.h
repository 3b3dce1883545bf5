#pragma once
#include <functional>

#include "engine/core/guard.h"
#include "engine/gfx/texture.h"
#include "refdata/products2d/full_variant.h"

namespace engine {
class Button;
}

// What the tiles of the catalogue and of the kit show alike.
namespace ostrel {

// Its front, else its back. Answers with none where there is no picture, and only while `request` waits.
void LoadCataloguePicture(const Ostrel2D::Model::FullVariant& variant, engine::Owner request,
                          std::function<void(engine::Shared<engine::Texture>)> show);

// Shows the button only for a product that leaves the catalogue; a press says when.
void ShowLastYearMarker(const Ostrel2D::Model::FullVariant& variant, engine::Button& button);

}  // namespace ostrel
