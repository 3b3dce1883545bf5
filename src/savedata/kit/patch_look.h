#pragma once
#include "savedata/kit/uniform_area_save_data.h"

// What a patch looks like. Codes, drawings and the way it is made belong to one look, and go with it.
namespace ostrel {

// Of letters whose colour nobody has chosen, or whose colour is no longer made.
inline constexpr const char* kDefaultTextColor = "09";
inline constexpr const char* kDefaultOutlineColor = "01";

// The picker shows a logo all palettes at once, so the one that was looked at last tells nothing. Only the vector
// file's own colours are another choice.
bool IsSamePalette(Enums::PatchColorPalette a, Enums::PatchColorPalette b);
// "5,2" is "5.2" and "5.20".
bool IsSameSize(const std::optional<std::string>& a, const std::optional<std::string>& b);

bool HasSameSizes(const PatchInfoSavedata& a, const PatchInfoSavedata& b);
// As one sees them: "02" and "186 C" are one red, and a logo in both is not one in red and white.
bool HasSameColors(const PatchInfoSavedata& a, const PatchInfoSavedata& b);

// The outlines of two names or numbers, by what one wants to know. One that was never noted is empty, and …
bool IsSameOutline(const std::string& a, const std::string& b);  // … takes no code of another: it was not made for it
bool MayBeSameOutline(const std::string& a, const std::string& b);  // … may be any: nothing tells the two apart
bool IsOutlineAsSubmitted(const std::string& submitted, const std::string& now);  // … tells of no change, if submitted

// A code of the one makes the other, too.
bool HasSameLook(const PatchInfoSavedata& a, const PatchInfoSavedata& b);

// The area shows what `shown` does: everything is taken over but its patch record, which stays while it suits. Another
// logo, drawing or kind of content brings a record of its own in `shown`; another font or colour lets the codes go.
// Whoever knows what was made for the new look writes it afterwards.
void ChangeLook(UniformAreaSaveData& area, UniformAreaSaveData shown);

// The same for the way in which a patch is made: without the codes of `former`, where that looked otherwise.
void LetCodesGo(PatchInfoSavedata& patch, const PatchInfoSavedata& former);

}  // namespace ostrel
