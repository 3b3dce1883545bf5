#include "foundation/utilities/ostrel_utilities.h"

#include "engine/core/files/digest.h"
#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "foundation/texts/catalog_manager.h"

namespace ostrel {

using engine::Pixel;
using TexturePtr = OstrelUtilities::TexturePtr;

namespace {

template <class Save>
std::string LoadAndEncode(const Save& save, const std::string& fileName) {
    auto* pictures = ISavePictures::Find();
    const TexturePtr texture = pictures ? pictures->LoadImage(save, fileName) : nullptr;
    if (!texture) return {};
    std::string text = engine::ToBase64(engine::EncodePng(texture->Pixels()));
    texture->Release();
    return text;
}

}  // namespace

std::string OstrelUtilities::getImageBase64Data(const SavedataCustom& custom, const std::string& fileName) {
    return LoadAndEncode(custom, fileName);
}
std::string OstrelUtilities::getImageBase64Data(const SavedataKit& kit, const std::string& fileName) {
    return LoadAndEncode(kit, fileName);
}

TexturePtr OstrelUtilities::GetWhiteTextureBackground(int width, int height) {
    return engine::MakeShared<engine::Texture>(engine::Picture(width, height, Pixel{255, 255, 255, 255}));
}

TexturePtr OstrelUtilities::MergeTextures(const TexturePtr& background, const TexturePtr& top, bool keepTopTexture) {
    if (background->Width() != top->Width() || background->Height() != top->Height()) {
        engine::Log(engine::Format("w {0}, h {1}, w {2}, h {3}", background->Width(), background->Height(),
                                   top->Width(), top->Height()));
        engine::LogError("Background and top dimensions are different");
        return nullptr;
    }
    const auto above = top->Pixels().Pixels();
    auto below = background->EditPixels().Pixels();
    for (size_t i = 0; i < below.size(); ++i) {
        const int alpha = above[i].a;
        const auto mix = [&](uint8_t from, uint8_t to) {
            return static_cast<uint8_t>((from * (255 - alpha) + to * alpha + 127) / 255);
        };
        below[i] = {mix(below[i].r, above[i].r), mix(below[i].g, above[i].g), mix(below[i].b, above[i].b),
                    mix(below[i].a, above[i].a)};
    }
    if (!keepTopTexture) top->Release();
    return background;
}

TexturePtr OstrelUtilities::MergeOnWhiteBackground(const TexturePtr& texture, bool keepOriginalTexture) {
    return MergeTextures(GetWhiteTextureBackground(texture->Width(), texture->Height()), texture, keepOriginalTexture);
}

TexturePtr OstrelUtilities::FillAlpha0WithWhite(const TexturePtr& texture) {
    constexpr int kLeastAlpha = 230;  // 0.9
    for (Pixel& pixel : texture->EditPixels().Pixels())
        if (pixel.a < kLeastAlpha) pixel = {255, 255, 255, 255};
    return texture;
}

std::string OstrelUtilities::RemoveWhitespaceAndTruncateBeforeLineSeparator(std::string_view text) {
    std::string code = engine::Replace(engine::Replace(text, " ", ""), "\\\\", "\\");
    for (const char* separator : {"\\n", "\\r", "\\t", "\n", "\r", "\t"})
        code.resize(std::min(code.find(separator), code.size()));
    return code;
}

std::vector<ExtensionFilter> OstrelUtilities::GetAllExtensionFilters(const std::vector<std::string>& extensions) {
    std::vector<ExtensionFilter> filters;
    if (extensions.size() > 1) filters.push_back({CatalogManager::GetValueByKey("ALL"), extensions});
    for (const std::string& extension : extensions) filters.push_back({engine::ToUpper(extension), {extension}});
    return filters;
}

}  // namespace ostrel
