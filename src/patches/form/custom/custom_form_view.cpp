#include "patches/form/custom/custom_form_view.h"

#include "engine/core/text/culture.h"
#include "foundation/text_catalog.h"
#include "refdata/colors/color_manager.h"

namespace ostrel {
namespace {

std::string TextOfCentimetres(float size) {
    return size > 0 ? engine::Culture::Current().ToFixed(size, 2) + " cm" : "-";
}

void DescribeLettering(const CustomPatchInfo& lead, CustomFormView& view) {
    const ColorManager& palettes = *ColorManager::Self();
    const auto addColor = [&](const std::string& id) {
        view.colors.push_back(GetCFColorScollerDataFromColorData(palettes.GetCustomColorByID(id)));
        const std::string name = palettes.GetOstrelCFColorAndNameByColorID(id).second;
        return name.empty() ? id : name + " (" + id + ")";
    };
    view.font = engine::Format("{0} ({1})", lead.GetFontName(), engine::MemberName(lead.FontID));
    view.fontColor = addColor(lead.FontColorID);
    if (lead.HasOutline) view.outlineColor = addColor(lead.OutlineColor);
}

void DescribeColors(const CustomPatchDraft& draft, CustomFormView& view) {
    const CustomPatchInfo& lead = draft.Lead();
    view.canAddColors = draft.IsLogo() && draft.Rights().CanEditPatchDetails();
    view.colorsTitle = TextOf(view.canAddColors ? "CF_UI_PATCH_ADDCOLORS_LABEL" : "COLORS");
    view.colors.insert(view.colors.end(), lead.Colors.begin(), lead.Colors.end());
    if (!lead.GeneratedFromVectorFile && !lead.GeneratedFromLogoLibrary && lead.VectorFileName.empty()) return;
    for (const ColorData& color : lead.GetSuggestedColors())
        view.suggestedColors.push_back(GetCFColorScollerDataFromColorData(color));
}

void ListVectorFiles(const CustomPatchDraft& draft, CustomFormView& view) {
    auto& options = view.vectorOptions = {{"-", ""}, {TextOf("ADD_VECTOR"), ""}};
    for (const VectorFileLabel& file : LabelVectorFiles(draft.Bundle())) {
        if (file.fileName == draft.Lead().VectorFileName)
            view.currentDropDownVectorIndex = static_cast<int>(options.size());
        options.push_back({file.text, file.fileName});
    }
}

void DescribeVectorRow(const CustomPatchDraft& draft, CustomFormView& view) {
    const CustomPatchInfo& lead = draft.Lead();
    if (draft.CanEditVectorFile()) {
        ListVectorFiles(draft, view);
        view.canRemoveVectorFile = draft.CanDeleteVectorFile();
    } else {
        view.vectorFileName =
            lead.VectorFileName.empty() ? TextOf("PATCH_NO_VECTOR_FILE") : LabelOfVectorFile(draft.Bundle(), lead);
    }
    view.replacedVectorFile = NameOfReplacedVectorFile(draft.Bundle(), lead);
}

}  // namespace

CustomFormView DescribeForm(const CustomPatchDraft& draft) {
    CustomFormView view;
    view.isLogo = draft.IsLogo();
    view.isMerged = draft.Patch().IsMerged();
    view.height = TextOfCentimetres(draft.Lead().GetLogoHeightCM());
    if (view.isLogo) {
        view.width = TextOfCentimetres(draft.Lead().GetLogoWidthCM());
        DescribeVectorRow(draft, view);
    } else {
        DescribeLettering(draft.Lead(), view);
    }
    DescribeColors(draft, view);

    view.canEditNotes = draft.Rights().CanEditPatchNotes();
    const auto areas = PatchProfileApplicationResult::Count(draft.Patch().Pairings(),
                                                            [&](const auto& place) { return draft.Fits(*place); });
    if (draft.CheckConfirmButtonAvailable()) view.confirmText = TextOf("PWB_CONFIRM") + " " + areas.ToText();
    view.canConfirm = areas.AreaCompatibleNumber > 0;
    view.fitsEverywhere = areas.FitsAll();
    return view;
}

}  // namespace ostrel
