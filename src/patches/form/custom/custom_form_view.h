#pragma once
#include "patches/form/custom/custom_patch_draft.h"

namespace ostrel {

// All that the custom flow's form shows of a draft. An empty text or list means that its row is not there.
struct CustomFormView {
    static constexpr int kNoVectorFile = 0, kAddVectorFile = 1;  // the entries before the bundle's files

    bool isLogo = false, isMerged = false;
    std::string font, fontColor, outlineColor;
    std::string width, height;

    std::string colorsTitle;
    std::vector<CFColorScrollerData> colors, suggestedColors;
    bool canAddColors = false;

    struct VectorOption {
        std::string text, fileName;
    };
    std::vector<VectorOption> vectorOptions;  // for those who may choose
    int currentDropDownVectorIndex = kNoVectorFile;
    std::string vectorFileName;  // for all others
    std::string replacedVectorFile;
    bool canRemoveVectorFile = false;

    bool canEditNotes = false;
    std::string confirmText;
    bool canConfirm = false, fitsEverywhere = true;
};

CustomFormView DescribeForm(const CustomPatchDraft& draft);

}  // namespace ostrel
