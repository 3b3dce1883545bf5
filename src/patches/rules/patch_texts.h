#pragma once
#include <string>

#include "foundation/enums.h"

// The choices of a patch in the user's language.
namespace ostrel {

std::string NameOfChoice(Enums::PatchApplicationTypeEnum application);
std::string NameOfChoice(Enums::PatchProcessingTypeEnum processing);
std::string NameOfChoice(Enums::PatchDimension dimension);
std::string NameOfChoice(Enums::PatchSize size);
std::string NameOfChoice(Enums::PatchColorPalette palette);

// Of the names and numbers on a kit's products; empty for an unknown one.
std::string ClubShopFontName(int fontID);

}  // namespace ostrel
