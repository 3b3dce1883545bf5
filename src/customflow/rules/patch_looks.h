#pragma once
#include <string>

#include "engine/core/colour.h"
#include "engine/core/ref.h"
#include "foundation/enums.h"
#include "foundation/product_enums.h"

namespace engine {
class Texture;
}

// How a patch of the custom flow is named and pictured, in its row and in the editor alike.
namespace ostrel {

class CFPatchData;
class CustomPairing;
struct CustomMetadata;
struct CustomPatchInfo;
class SavedataCustom;

// The product's id when it has left the range.
std::string GetProductNameByProductType(const SavedataCustom& custom, CustomProductType type);

// Records call every lettering a text: this tells names, numbers and initials apart.
Enums::PatchTypeEnum KindOfPatch(const CustomPatchInfo& patch);

// `product` describes the product of the first pairing; without one the side is left out.
std::string TitleOfPatch(const CFPatchData& patch, const CustomMetadata* product);

// White letters would not show on a white card: a patch lies on the main colour of its product.
engine::Colour ColourOfCloth(const CustomPairing& place);

// "PLAYER" or "10" in the font and colours of the patch.
engine::Shared<engine::Texture> DrawSampleText(const CustomPatchInfo& patch, const CustomMetadata* product);

}  // namespace ostrel
