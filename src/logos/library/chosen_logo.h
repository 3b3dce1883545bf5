#pragma once
#include <optional>

#include "engine/gfx/texture.h"
#include "logos/library/local_logos.h"
#include "logos/records/converted_vector_info_image.h"

namespace ostrel {

// What the logo browser and the import hand to an editor: a picture, and all that is known of where it came from.
// Its files are not the save's yet: copy them.
struct ChosenLogo {
    using ColorMapping = std::vector<ColorData> (*)(const ConvertedVectorInfoImage&);

    std::string path;  // the picture's whole path
    engine::Shared<engine::Texture> texture;
    std::shared_ptr<const std::string> png;  // of the texture, for those who asked for it

    // It was made from a vector file just now: the user's, an attachment, or the library's.
    std::shared_ptr<const ConvertedVectorInfoImage> conversion;
    std::string convertedFile;
    std::string libraryID;

    std::optional<LogoInfo> selectedLogo;  // it is one of those that the team uses already

    // At most one of them; neither for a plain picture, which has none of the things below.
    bool IsFromLibrary() const { return !libraryID.empty(); }
    bool IsFromVector() const { return !IsFromLibrary() && !VectorPath().empty(); }

    std::string Png() const;
    std::string VectorPath() const;
    std::string OriginalVectorFileName() const;
    std::vector<ColorData> SuggestedColors(ColorMapping mapping) const;  // one of VectorToImageConverter
    std::shared_ptr<MaskCropData> Mask() const { return conversion ? conversion->mask : nullptr; }
};

}  // namespace ostrel
