#include "logos/library/chosen_logo.h"

#include "engine/core/files/files.h"
#include "engine/gfx/codecs.h"

namespace ostrel {

std::string ChosenLogo::Png() const {
    return png ? *png : engine::EncodePng(texture->Pixels());
}

std::string ChosenLogo::VectorPath() const {
    if (conversion) return convertedFile;
    return selectedLogo ? selectedLogo->VectorPath : std::string();
}

std::string ChosenLogo::OriginalVectorFileName() const {
    // An attachment is stored under its fingerprint, which tells nobody what it is.
    if (conversion && selectedLogo && !selectedLogo->OriginalVectorFileName.empty())
        return selectedLogo->OriginalVectorFileName;
    if (conversion) return engine::FileName(convertedFile);
    return IsFromVector() ? selectedLogo->TryGetOriginalVectorFileName() : std::string();
}

std::vector<ColorData> ChosenLogo::SuggestedColors(ColorMapping mapping) const {
    if (conversion) return mapping(*conversion);
    return selectedLogo ? selectedLogo->SuggestedColors : std::vector<ColorData>();
}

}  // namespace ostrel
