#include "logos/records/converted_vector_info_image.h"

#include "engine/core/files/digest.h"
#include "engine/core/records/json.h"

JSON_INSTANTIATE(ostrel::ConvertedVectorInfoImage)

namespace ostrel {
namespace {

std::vector<ConvertedServerColorData> ToMatches(const std::vector<LogoLibraryResponse::PaletteColor>& colors) {
    std::vector<ConvertedServerColorData> matches;
    for (const auto& c : colors)
        matches.push_back({c.color, c.hex, float(c.R), float(c.G), float(c.B), float(c.area), c.match});
    return matches;
}

}  // namespace

ConvertedVectorInfoImage::ConvertedVectorInfoImage(const LogoPreviewEncoded& preview)
    : hash(preview.hash),
      png(preview.png),
      width(float(preview.width)),
      height(float(preview.height)),
      colorsOstrel(ToMatches(preview.colorsOstrel)),
      colorsPantone(ToMatches(preview.colorsPantone)),
      colorsPantoneMadeira(ToMatches(preview.colorsPantoneMadeira)) {
    for (const auto& c : preview.colors)
        colors.push_back({c.hex, float(c.red), float(c.green), float(c.blue), float(c.hue), float(c.saturation),
                          float(c.lightness), float(c.intensity)});
}

std::string ConvertedVectorInfoImage::PngBytes() const {
    return engine::FromBase64(png).value_or("");
}

}  // namespace ostrel
