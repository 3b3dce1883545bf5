#pragma once
#include <array>

#include "patches/form/patch_draft.h"

namespace ostrel {

// All that the club shop's form shows of a draft, in the user's language.
struct PatchFormView {
    // Without options it is not shown.
    struct Choice {
        struct Option {
            std::string text;  // "**" at its end: not recommended
            int value = 0;     // of the enumeration
        };
        std::string caption;  // "*" at its end: mandatory
        std::vector<Option> options;
        int chosen = 0;
        std::string error;
    };
    // Without a caption it is not shown.
    struct SizeInput {
        std::string caption, text, placeholder, error;
        bool isWrong = false;
    };
    struct CodeInput {
        std::string caption, text;
    };
    enum class Access { Hidden, ReadOnly, Editable };

    static constexpr std::array<SizeField, 6> kSizeFields{
        &PatchInfoSavedata::widthTagliaUnica, &PatchInfoSavedata::heightTagliaUnica, &PatchInfoSavedata::widthJunior,
        &PatchInfoSavedata::heightJunior,     &PatchInfoSavedata::widthSenior,       &PatchInfoSavedata::heightSenior};
    static constexpr std::array<CodeField, 2> kCodeFields{&PatchInfoSavedata::personalizationCodeJRTU,
                                                          &PatchInfoSavedata::personalizationCodeSR};

    bool canEdit = false;
    Choice application, processing, dimension, size, optional;
    std::string minQuantityDisclaimer;
    std::string notRecommended;

    std::array<SizeInput, kSizeFields.size()> sizes;
    bool isTooLargeSomewhere = false;  // on one of several areas; a single area has its limit under the field

    Choice palette;  // shown with the colours

    Access vector = Access::Hidden;
    std::string vectorFileName;

    Access codes = Access::Hidden;
    std::array<CodeInput, kCodeFields.size()> code;
    bool offersGenericCode = false, offersCodeList = false;

    std::vector<std::string> summary;
    std::string confirmText;
    bool canConfirm = false;
};

PatchFormView DescribeForm(const PatchDraft& draft);

}  // namespace ostrel
