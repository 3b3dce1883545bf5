#include "patches/form/draft_profiles.h"

#include "engine/gfx/text/tags.h"
#include "foundation/text_catalog.h"
#include "patches/rules/patch_size_utils.h"
#include "patches/rules/patch_texts.h"
#include "patches/rules/product_advice.h"
#include "savedata/kit/patch_look.h"

namespace ostrel {
namespace {

std::string InColor(const char* color, const std::string& text) {
    return std::string("<color=") + color + ">" + engine::EscapeTags(text) + "</color>";
}

// The profile's value in red, that of the patch in blue.
std::string Difference(std::string_view key, const std::string& ofProfile, const std::string& local) {
    const auto line = [&](const char* whoseKey, const std::string& value) {
        return TextOf(key) + ": " + value + " (" + TextOf(whoseKey) + ")";
    };
    return "\n\n" + InColor("red", line("PATCHPROFILE_OF_PROFILE", ofProfile)) + "\n" +
           InColor("blue", line("PATCHPROFILE_OF_PATCH", local));
}

std::string ListOfColors(const std::vector<CSColorScrollerData>& colors, Enums::PatchColorPalette palette) {
    if (colors.empty())
        return palette == Enums::PatchColorPalette::UseVectorFileColors ? NameOfChoice(palette) : std::string("-");
    std::vector<std::string> ids;
    for (const CSColorScrollerData& color : colors) ids.push_back(color.pantoneID);
    return engine::Join(ids, ", ");
}

std::string DifferenceOfSizes(const PatchInfoSavedata& local, const PatchProfile& profile) {
    const auto side = [](const char* key, const std::string& ofProfile, const std::optional<std::string>& own) {
        if (IsSameSize(ofProfile, own)) return std::string();
        return Difference(key, PatchSizeUtils::ToShown(ofProfile), PatchSizeUtils::ToShown(OrEmpty(own)));
    };
    if (local.size != Enums::PatchSize::JuniorAndSenior)
        return side("WIDTH", profile.width, local.widthTagliaUnica) +
               side("HEIGHT", profile.height, local.heightTagliaUnica);
    return side("WIDTH JR", profile.widthJunior, local.widthJunior) +
           side("HEIGHT JR", profile.heightJunior, local.heightJunior) +
           side("WIDTH SR", profile.widthSenior, local.widthSenior) +
           side("HEIGHT SR", profile.heightSenior, local.heightSenior);
}

// The colours, then the first choice that differs; when none does, the sizes.
std::string GenerateTextInfoForPersonalizationCodeConflict(const PatchInfoSavedata& local,
                                                           const PatchProfile& profile) {
    std::string text;
    if (local.usedColors.size() != profile.colors.size())
        text = Difference("PATCH_COLORS_QUANTITY", std::to_string(profile.colors.size()),
                          std::to_string(local.usedColors.size()));
    else if (!ColorsMatch(local.usedColors, profile.colors) ||
             !IsSamePalette(local.patchColorPalette, profile.colorPalette))
        text = Difference("COLORS", ListOfColors(profile.colors, profile.colorPalette),
                          ListOfColors(local.usedColors, local.patchColorPalette));

    const auto differs = [&](const char* key, auto ofProfile, auto own) {
        const auto name = [](auto value) { return value == decltype(value)::None ? "-" : NameOfChoice(value); };
        if (ofProfile != own) text += Difference(key, name(ofProfile), name(own));
        return ofProfile != own;
    };
    if (differs("TYPE_APPLICATION", profile.applicationType, local.patchApplicationType) ||
        differs("TYPE_PROCESSING", profile.processingType, local.patchProcessingType) ||
        differs("DIMENSION", profile.dimension, local.dimension) || differs("SIZE", profile.size, local.size))
        return text;
    return text + DifferenceOfSizes(local, profile);
}

// Nothing: the code is free to use.
std::optional<std::string> FindConflict(const std::string& code, const PatchInfoSavedata& record,
                                        const PatchProfiles& profiles) {
    for (const PatchProfile& profile : profiles) {
        const bool hasCode =
            !code.empty() && (code == profile.code || code == profile.codeJR || code == profile.codeSR);
        if (hasCode && !CompareLocalPatchWithLogoLibraryPatch(record, profile, true))
            return "<align=left>" + GenerateTextInfoForPersonalizationCodeConflict(record, profile) + "</align>";
    }
    return std::nullopt;
}

}  // namespace

bool IsProfileOffered(const PatchDraft& draft, const PatchProfile& profile) {
    using enum Enums::CSPatchWorkflow;
    const auto workflow = draft.Kit().CSPatchWorkflow;
    const bool isPrintedOrEmbroidered = profile.applicationType == Enums::PatchApplicationTypeEnum::Serigrafia ||
                                        profile.applicationType == Enums::PatchApplicationTypeEnum::Ricamo;
    if (isPrintedOrEmbroidered && (workflow == CSLAB || workflow == CSDIRETTO)) return false;
    if (profile.dimension != Enums::PatchDimension::LogoUnicoFronte) return true;
    return workflow == FORNITURA && std::ranges::any_of(draft.Patch().GetPlaces(), [](const PatchPlace& place) {
               const auto row = FindProductArea(place.uniform->SKU, place.area->areaName);
               return row && row->IsLogoUnicoFronte();
           });
}

int ChooseMatchingProfile(const PatchDraft& draft, const PatchProfiles& profiles) {
    using enum Enums::CSPatchWorkflow;
    const auto workflow = draft.Kit().CSPatchWorkflow;
    const auto isPreferred = [&](const PatchProfile& profile) {
        const bool hasTwoCodes = !profile.codeJR.empty() || !profile.codeSR.empty();
        if (workflow == CSDIRETTO || workflow == FORNITURAOSTRELSTORE) return profile.code.empty() && !hasTwoCodes;
        return profile.size == Enums::PatchSize::JuniorAndSenior ? hasTwoCodes : !profile.code.empty();
    };
    int first = -1;
    for (int i = 0; i < std::ssize(profiles); ++i) {
        const PatchProfile& profile = profiles[static_cast<size_t>(i)];
        if (!CompareLocalPatchWithLogoLibraryPatch(draft.Record(), profile, !draft.Rights().canEditCodes)) continue;
        if (isPreferred(profile)) return i;
        if (first < 0) first = i;
    }
    return first;
}

std::string DescribeCodeConflicts(const PatchInfoSavedata& record, const PatchProfiles& profiles) {
    if (FindMatchingProfile(record, profiles, false) >= 0) return {};
    const std::string first = OrEmpty(record.personalizationCodeJRTU), second = OrEmpty(record.personalizationCodeSR);
    std::optional<std::string> ofFirst, ofSecond;
    if (record.size == Enums::PatchSize::JuniorAndSenior) {
        const auto isApprovedAlone = [&](auto compare) {
            return std::ranges::any_of(profiles, [&](const PatchProfile& profile) {
                return profile.size == Enums::PatchSize::TagliaUnica && compare(record, profile);
            });
        };
        if (!isApprovedAlone(CompareLocalPatchJRDatasWithLogoLibrarySinglePatch))
            ofFirst = FindConflict(first, record, profiles);
        if (!isApprovedAlone(CompareLocalPatchSRDatasWithLogoLibrarySinglePatch))
            ofSecond = FindConflict(second, record, profiles);
    } else if (!engine::Contains(first, "|") && !AllPossiblePatchDescriptors().IsGenericCode(first)) {
        ofFirst = FindConflict(first, record, profiles);
    }
    if (ofFirst && ofSecond)
        return TextOf("ERROR_LAB_OSCODE_ALREADY_PRESENT_MULTIPLE", InColor("red", first), InColor("red", second)) +
               *ofFirst + *ofSecond;
    if (!ofFirst && !ofSecond) return {};
    return TextOf("ERROR_LAB_OSCODE_ALREADY_PRESENT", InColor("red", ofFirst ? first : second)) +
           (ofFirst ? *ofFirst : *ofSecond);
}

}  // namespace ostrel
