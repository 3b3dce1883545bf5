#include "logos/library/chosen_logo.h"

#include "engine/core/files/files.h"

namespace ostrel {

std::string ChosenLogo::VectorPath() const {
    if (conversion) return convertedFile;
    return selectedLogo ? selectedLogo->VectorPath : std::string();
}

std::string ChosenLogo::OriginalVectorFileName() const {
    if (conversion) return engine::FileName(convertedFile);
    return IsFromVector() ? selectedLogo->TryGetOriginalVectorFileName() : std::string();
}

std::vector<ColorData> ChosenLogo::SuggestedColors(ColorMapping mapping) const {
    if (conversion) return mapping(*conversion);
    return selectedLogo ? selectedLogo->SuggestedColors : std::vector<ColorData>();
}

}  // namespace ostrel
