#include "logos/library/logo_files.h"

#include "central/storage/save_data_adapter.h"
#include "central/storage/services.h"
#include "engine/core/files/digest.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/gfx/codecs.h"

namespace ostrel {
namespace {

// The decoder keeps what it could read of such a file; half a logo must not go to production. Segments are stepped
// over because one of them may hold a whole thumbnail.
bool IsJpegCutShort(std::string_view bytes) {
    const auto at = [&](size_t i) { return static_cast<unsigned char>(bytes[i]); };
    constexpr unsigned char kMarker = 0xFF, kStartOfScan = 0xDA;
    size_t place = 2;
    while (place + 4 <= bytes.size() && at(place) == kMarker && at(place + 1) != kStartOfScan)
        place += at(place + 1) == kMarker ? 1 : 2 + at(place + 2) * 256 + at(place + 3);
    return bytes.find("\xFF\xD9", place) == std::string_view::npos;
}

}  // namespace

engine::Picture DecodeLogo(std::string_view bytes) {
    constexpr int kLongestEdge = 16'384;  // of a texture
    const auto info = engine::ReadPictureInfo(bytes);
    if (!info || std::max(info->width, info->height) > kLongestEdge) return {};
    if (info->format == engine::PictureFormat::Jpeg && IsJpegCutShort(bytes)) return {};
    return engine::DecodePicture(bytes).value_or(engine::Picture());
}

engine::Shared<engine::Texture> ToLogoTexture(engine::Picture picture) {
    if (picture.IsEmpty()) return {};
    return engine::MakeShared<engine::Texture>(std::move(picture), engine::TextureOptions{.mipmaps = true});
}

std::string ComputeFileHash(const std::string& path) {
    const std::string digest = engine::Md5UpperOfFile(path);
    if (digest.empty()) return engine::LogError("The file at path " + path + " was not found."), std::string();
    return digest + engine::FileExtension(path);
}

std::string BaseFolderOfSaves() {
    auto* saves = IActiveSaves::Find();
    const auto layout = saves ? saves->GetCurrentActiveSavedataAdapter() : nullptr;
    return layout ? layout->GetBaseFolder() : std::string();
}

}  // namespace ostrel
