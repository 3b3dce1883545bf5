#include "review/pictures_to_show.h"

#include "engine/core/files/files.h"
#include "engine/gfx/codecs.h"

namespace ostrel {

engine::Picture ReadPictureToShow(const std::string& path, int greatestEdge) {
    const std::string bytes = engine::ReadFileOrEmpty(path);
    if (bytes.empty()) return {};
    return engine::DecodePictureWithin(bytes, greatestEdge).value_or(engine::Picture());
}

engine::Shared<engine::Texture> ToTextureToShow(engine::Picture picture) {
    if (picture.IsEmpty()) return nullptr;
    return engine::MakeShared<engine::Texture>(std::move(picture),
                                               engine::TextureOptions{.mipmaps = true, .keepPixels = false});
}

}  // namespace ostrel
