#include "patches/rules/patch_texts.h"

#include <array>

#include "engine/core/text/text.h"
#include "foundation/text_catalog.h"

namespace ostrel {
namespace {

// Saves and profiles of others may hold numbers that have no name here.
template <class Enum>
std::string TextOfMember(const std::string& prefix, Enum value) {
    const std::string name = engine::MemberName(value);
    return engine::MemberNamed<Enum>(name) ? TextOf(prefix + engine::ToUpper(name)) : std::string();
}

}  // namespace

std::string NameOfChoice(Enums::PatchApplicationTypeEnum application) {
    return TextOfMember("", application);
}
std::string NameOfChoice(Enums::PatchProcessingTypeEnum processing) {
    return TextOfMember("PROCESSING_", processing);
}
std::string NameOfChoice(Enums::PatchDimension dimension) {
    return TextOfMember("DIMENSION_", dimension);
}
std::string NameOfChoice(Enums::PatchSize size) {
    return TextOfMember("SIZE_", size);
}
std::string NameOfChoice(Enums::PatchColorPalette palette) {
    return TextOfMember("COLORPALETTE_", palette);
}

std::string ClubShopFontName(int fontID) {
    constexpr std::array kNames{"Century", "Birch", "Machine", "New Athletic", "Libel", "Barca", "Agency"};
    return fontID >= 0 && fontID < std::ssize(kNames) ? kNames[static_cast<size_t>(fontID)] : "";
}

}  // namespace ostrel
