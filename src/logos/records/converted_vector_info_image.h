#pragma once
#include "logos/records/logo_records.h"
#include "savedata/kit/mask_crop_data.h"

namespace ostrel {

struct NotConvertedServerColorData {
    std::string hex;
    float red = 0, green = 0, blue = 0, hue = 0, saturation = 0, lightness = 0, intensity = 0;
    JSON_FIELDS(hex, red, green, blue, hue, saturation, lightness, intensity)
};

struct ConvertedServerColorData {
    std::string color;  // its id in its palette
    std::string hex;
    float R = 0, G = 0, B = 0, area = 0;
    std::string match;
    JSON_FIELDS(color, hex, R, G, B, area, match)
};

// A vector file as a picture without its empty border, with the colours in it and their matches in our palettes.
struct ConvertedVectorInfoImage {
    std::string hash;
    std::string png;  // Base64
    float width = 0, height = 0;
    std::vector<NotConvertedServerColorData> colors;
    std::vector<ConvertedServerColorData> colorsOstrel, colorsPantone, colorsPantoneMadeira;
    int imagesCount = 0;
    std::shared_ptr<MaskCropData> mask;  // a logo of the library has none

    ConvertedVectorInfoImage() = default;
    explicit ConvertedVectorInfoImage(const LogoPreviewEncoded& preview);

    std::string PngBytes() const;  // empty when `png` is no Base64

    JSON_FIELDS(hash, png, width, height, colors, colorsOstrel, colorsPantone, colorsPantoneMadeira, imagesCount, mask)
};

}  // namespace ostrel
