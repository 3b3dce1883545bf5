#include "engine/gfx/codecs.h"

#include "engine/core/log.h"
#include "engine/gfx/jpeg.h"
#include "engine/gfx/png.h"

namespace engine {
namespace {

// Four bytes a pixel: 400 MB at most, and never because of a few lying bytes in a header.
constexpr int kGreatestEdge = 32'768;
constexpr int64_t kGreatestArea = 100'000'000;

}  // namespace

PictureFormat FormatOf(std::string_view bytes) {
    if (bytes.starts_with("\x89PNG\r\n\x1a\n")) return PictureFormat::Png;
    if (bytes.starts_with("\xff\xd8\xff")) return PictureFormat::Jpeg;
    return PictureFormat::Unknown;
}

std::optional<PictureInfo> ReadPictureInfo(std::string_view bytes) {
    switch (FormatOf(bytes)) {
        case PictureFormat::Png:
            return png::ReadInfo(bytes);
        case PictureFormat::Jpeg:
            return jpeg::ReadInfo(bytes);
        default:
            return std::nullopt;
    }
}

std::optional<Picture> DecodePicture(std::string_view bytes) {
    std::string error;
    std::optional<Picture> picture;
    const std::optional<PictureInfo> info = ReadPictureInfo(bytes);
    if (!info)
        error = bytes.empty() ? "it is empty" : "neither PNG nor JPEG, or its head is broken";
    else if (info->width > kGreatestEdge || info->height > kGreatestEdge ||
             int64_t(info->width) * info->height > kGreatestArea)
        error = "too large, " + std::to_string(info->width) + " × " + std::to_string(info->height);
    else
        picture = info->format == PictureFormat::Png ? png::Decode(bytes, error) : jpeg::Decode(bytes, error);
    if (!picture) LogError("A picture of " + std::to_string(bytes.size()) + " bytes cannot be read: " + error);
    return picture;
}

std::optional<Picture> DecodePictureWithin(std::string_view bytes, int greatestEdge) {
    std::optional<Picture> picture = DecodePicture(bytes);
    if (!picture || std::max(picture->Width(), picture->Height()) <= greatestEdge) return picture;
    int width = picture->Width(), height = picture->Height();
    FitInto(width, height, greatestEdge, greatestEdge);
    return Resized(*picture, width, height);
}

std::string EncodePng(const Picture& picture) {
    return picture.IsEmpty() ? std::string() : png::Encode(picture);
}

std::string EncodeJpeg(const Picture& picture, int quality) {
    return picture.IsEmpty() ? std::string() : jpeg::Encode(picture, std::clamp(quality, 1, 100));
}

}  // namespace engine
