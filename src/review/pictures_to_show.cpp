#include "review/pictures_to_show.h"

#include "central/manager/save_file_path.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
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

void PictureReader::Read(const ICloudSave& save, const std::string& fileName, int greatestEdge,
                         std::function<void(engine::Shared<engine::Texture>)> take) {
    const auto read = [path = PathOfSaveFile(save, fileName), greatestEdge] {
        return ReadPictureToShow(path, greatestEdge);
    };
    Run(read, [wish = std::weak_ptr(m_wish), fileName, take = std::move(take)](engine::Picture picture) {
        if (wish.expired()) return;
        if (picture.IsEmpty()) engine::Log("The picture " + fileName + " cannot be read");
        take(ToTextureToShow(std::move(picture)));
    });
}

}  // namespace ostrel
