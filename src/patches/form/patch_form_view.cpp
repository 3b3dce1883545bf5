/*
 * Turns a patch draft into plain data that a form can show: captions, options, errors, access
 * levels and summary lines. DescribeForm creates the view and passes it through the Describe
 * steps, which read the draft and write only into the view. A question that does not apply yet is
 * left at its empty default, which the form takes as not shown. The steps share the summary, so
 * its lines follow the order of the calls, and the confirm step relies on canEdit having been set
 * when the view was created.
 */
#include "patches/form/patch_form_view.h"

#include "foundation/text_catalog.h"
#include "patches/form/patch_problems.h"
#include "patches/profiles/patch_compatibility_manager.h"
#include "patches/rules/mandatory_info.h"
#include "patches/rules/patch_size_utils.h"
#include "patches/rules/patch_texts.h"
#include "savedata/kit/patch_look.h"

namespace ostrel {
namespace {

using Access = PatchFormView::Access;

// Runs parallel to kSizeFields and to the view's sizes: one index means the same field in all
// three, so a change of order has to be made in each. The first two are for the single size, the
// other four for junior and senior.
constexpr std::array kSizeCaptions{"PWB_SUMMARY_TUWIDTH",      "PWB_SUMMARY_TUHEIGHT",    "PWB_SUMMARY_JUNIORWIDTH",
                                   "PWB_SUMMARY_JUNIORHEIGHT", "PWB_SUMMARY_SENIORWIDTH", "PWB_SUMMARY_SENIORHEIGHT"};

std::string Caption(std::string_view key, bool isMandatory) {
    return TextOf(key) + (isMandatory ? "*" : "");
}

void AddToSummary(PatchFormView& view, std::string_view key, const std::string& value) {
    view.summary.push_back(TextOf(key) + ": " + value);
}

// "-" comes first. The choice also goes into the summary.
template <class Value, class Advice>
PatchFormView::Choice Offer(PatchFormView& view, std::string caption, const char* summaryKey,
                            const std::vector<Value>& values, Value chosen, Advice isNotRecommended) {
    // The "-" option keeps the default value 0, while the others carry the number of their
    // enumeration value.
    PatchFormView::Choice choice{std::move(caption), {{"-"}}, static_cast<int>(chosen)};
    for (const Value value : values)
        choice.options.push_back(
            {NameOfChoice(value) + (isNotRecommended(value) ? "**" : ""), static_cast<int>(value)});
    if (chosen != Value::None) AddToSummary(view, summaryKey, NameOfChoice(chosen));
    return choice;
}

// The questions build on each other: the application opens the processing, and both together lead
// to a workflow entry that decides whether minimum quantity, dimension and size are asked.
void DescribeProduction(const PatchDraft& draft, PatchFormView& view) {
    const PatchInfoSavedata& record = draft.Record();
    const auto application = record.patchApplicationType;
    const auto processing = record.patchProcessingType;
    view.application = Offer(view, Caption("TYPE_APPLICATION", true), "PWB_SUMMARY_APPLICATION", draft.Applications(),
                             application, [&](auto value) { return IsChoiceNotRecommended(draft, {value}); });
    // Leaving here keeps the processing without options, so the user sees nothing but the
    // application until one is chosen.
    if (application == Enums::PatchApplicationTypeEnum::None) return;
    view.processing =
        Offer(view, Caption("TYPE_PROCESSING", true), "PWB_SUMMARY_PROCESSING", draft.Processings(), processing,
              [&](auto value) { return IsChoiceNotRecommended(draft, {application, value}); });
    if (IsSKUNotRecommended(draft, draft.GetTempSKU()))
        view.notRecommended = TextOf(draft.IsEditingSinglePatch() ? "PATCH_ALERT_NOTRECOMMENDED_SINGLE"
                                                                  : "PATCH_ALERT_NOTRECOMMENDED_MULTI");
    const PatchWorkflowEntry* entry = draft.Entry();
    // No entry is an error only once a processing is chosen. Before that the user has simply not
    // finished, and no text is shown.
    if (!entry) {
        if (processing != Enums::PatchProcessingTypeEnum::None) view.processing.error = TextOf("PATCH_NOT_IN_WORKFLOW");
        return;
    }
    if (IsAsked(entry->minQuantityRequirement))
        view.minQuantityDisclaimer = TextOf("MINQUANTITYDISCLAIMER") + " " + std::to_string(entry->minQuantity);
    if (IsAsked(entry->dimensionRequirement)) {
        // For Serigrafia the same record field is presented as a quantity. Only the caption and
        // the summary key change; values and storage stay those of the dimension.
        const bool isQuantity = entry->applicationType == Enums::PatchApplicationTypeEnum::Serigrafia;
        view.dimension =
            Offer(view, Caption(isQuantity ? "QUANTITY" : "DIMENSION", true),
                  isQuantity ? "PWB_SUMMARY_QUANTITY" : "PWB_SUMMARY_DIMENSION", draft.Dimensions(), record.dimension,
                  [&](auto value) { return IsChoiceNotRecommended(draft, {application, processing, value}); });
        // One place that cannot take the chosen dimension is enough for the error, even if the
        // others can.
        if (!CheckDimensionTypeCompatibility(draft).empty())
            view.dimension.error = TextOf("PATCH_ONLY_ON_FRONT_LOGO_AREA");
    }
    if (IsAsked(entry->sizeRequirement))
        view.size = Offer(view, Caption("SIZE", IsMandatory(entry->sizeRequirement)), "PWB_SUMMARY_SIZE",
                          std::vector{Enums::PatchSize::TagliaUnica, Enums::PatchSize::JuniorAndSenior}, record.size,
                          [](auto) { return false; });
}

void DescribeSizes(const PatchDraft& draft, PatchFormView& view) {
    // Entry() can be null and is dereferenced below without a further check, so this relies on
    // readiness implying an entry.
    if (!draft.IsReadyForSizes()) return;
    const PatchWorkflowEntry& entry = *draft.Entry();
    // When the size is not asked, the fields of the single size are used whatever the record
    // holds. When it is asked but still None, no field matches and no input appears.
    const auto kind = IsAsked(entry.sizeRequirement) ? draft.Record().size : Enums::PatchSize::TagliaUnica;
    const auto problems = CheckIncompatibleSizes(draft);
    view.isTooLargeSomewhere = !problems.empty() && !draft.IsEditingSinglePatch();
    // A limit can be named under a field only if there is exactly one place and it is a Variant
    // area. With several places the limits may differ, so this stays empty and the neutral
    // placeholder is used.
    std::optional<Ostrel2D::Model::VariantArea> onlyArea;
    if (draft.Places().size() == 1 && draft.Places().front().area->areaType == AreaType::Variant)
        onlyArea = FindProductArea(draft.Places().front().uniform->SKU, draft.Places().front().area->areaName);

    for (size_t i = 0; i < view.sizes.size(); ++i) {
        const SizeField field = PatchFormView::kSizeFields[i];
        // The first element is read as the requirement of the width, the second as that of the
        // height. CheckIncompatibleSizes unpacks them in the same order.
        const auto& [width, height] = entry.heightWidthSettings;
        const auto requirement = IsWidth(field) ? width : height;
        const auto kindOfField = i < 2 ? Enums::PatchSize::TagliaUnica : Enums::PatchSize::JuniorAndSenior;
        // A skipped input keeps its empty caption and so stays hidden. For JuniorAndSenior,
        // indexes 0 and 1 are skipped and 2 to 5 are filled if their requirement asks for them.
        if (kindOfField != kind || !IsAsked(requirement)) continue;

        PatchFormView::SizeInput& input = view.sizes[i];
        const std::string limit =
            onlyArea ? PatchSizeUtils::ToShown(IsWidth(field) ? onlyArea->MaxWidth : onlyArea->MaxHeight) : "";
        input.caption = Caption(kSizeCaptions[i], IsMandatory(requirement));
        input.text = PatchSizeUtils::ToShown(OrEmpty(draft.Record().*field));
        input.placeholder = limit.empty() ? TextOf("PLACEHOLDER_INPUTFIELD") : "max " + limit;
        input.isWrong = std::ranges::any_of(
            problems, [&](const auto& problem) { return std::ranges::count(problem.failing, field) > 0; });
        if (input.isWrong && onlyArea) input.error = TextOf("INVALID_VALUE") + " " + limit + "cm Max";
        // For a single patch, one failing field keeps all sizes out of the summary: with a wrong
        // width and a fitting height, neither is listed. With several areas they stay in, since
        // the sizes may still fit elsewhere.
        const bool isRefused = !problems.empty() && draft.IsEditingSinglePatch();
        if (!input.text.empty() && !isRefused) AddToSummary(view, kSizeCaptions[i], input.text + " cm");
    }
}

void DescribeColorsOrOptional(const PatchDraft& draft, PatchFormView& view) {
    if (!draft.IsReadyForColors()) return;
    const PatchInfoSavedata& record = draft.Record();
    // Patches that are not logos get a yes or no question in place of the palette. It is built
    // without Offer, so the answer adds no line to the summary.
    if (!draft.IsLogo()) {
        using enum Enums::PatchOptional;
        view.optional = {Caption("PATCH_OPTIONAL", true),
                         {{"-"}, {TextOf("YES"), static_cast<int>(Yes)}, {TextOf("NO"), static_cast<int>(No)}},
                         static_cast<int>(record.patchOptional)};
        return;
    }
    view.palette.caption = Caption("COLORS", IsMandatory(draft.Entry()->colorRequirement));
    view.palette.chosen = static_cast<int>(record.patchColorPalette);
    for (const auto palette : draft.Palettes())
        view.palette.options.push_back({NameOfChoice(palette), static_cast<int>(palette)});
}

// A logo that was made from its vector file keeps it; only the laboratory may replace one that is not the library's.
Access AccessToVectorFile(const PatchDraft& draft) {
    if (!draft.IsLogo()) return Access::Hidden;
    const bool isFixed =
        draft.Patch().CheckLogoLibraryOrigin() || (draft.Patch().CheckLogoVectorOrigin() && !draft.Rights().IsLab());
    // The whole "isFixed or no right to edit" is the condition here, because || binds tighter than
    // the conditional operator. A user without the right to edit details can still see the file of
    // a logo.
    return isFixed || !draft.Rights().canEditDetails ? Access::ReadOnly : Access::Editable;
}

void DescribeCodes(const PatchDraft& draft, PatchFormView& view) {
    const PatchInfoSavedata& record = draft.Record();
    const PatchRights& rights = draft.Rights();
    // The single size and junior share one code field in the record, so code[0] serves both and
    // only its caption changes. code[1] gets a caption only for JuniorAndSenior and is hidden
    // otherwise.
    view.code[0] = {
        TextOf(record.size == Enums::PatchSize::None ? "PERSONALIZATION_CODE_NONE" : "PERSONALIZATION_CODE_TU"),
        OrEmpty(record.personalizationCodeJRTU)};
    if (record.size == Enums::PatchSize::JuniorAndSenior) {
        view.code[0].caption = TextOf("PERSONALIZATION_CODE_JR");
        view.code[1] = {TextOf("PERSONALIZATION_CODE_SR"), OrEmpty(record.personalizationCodeSR)};
    }
    const bool isRequired = AreCodesRequiredOnSubmit(draft.Kit()) || (rights.IsLab() && rights.canEditCodes);
    for (auto& code : view.code) {
        // Done before hasCode is worked out, so a code made up of nothing but carriage returns
        // counts as empty. Only the shown text changes, not the record.
        std::erase(code.text, '\r');
        if (!code.caption.empty() && isRequired) code.caption += "*";
    }

    const bool hasCode = !view.code[0].text.empty() || !view.code[1].text.empty();
    // The laboratory sees the codes even without the right to edit them. Others without that right
    // see them only when they can no longer edit the details and a code exists; in the remaining
    // cases the codes stay hidden.
    if (rights.canEditCodes)
        view.codes = Access::Editable;
    else if (rights.IsLab() || (!rights.canEditDetails && hasCode))
        view.codes = Access::ReadOnly;
    view.offersCodeList = rights.IsLab() && rights.canEditCodes;
    view.offersGenericCode = view.offersCodeList && draft.Kit().CSPatchWorkflow == Enums::CSPatchWorkflow::FORNITURA;
}

// What was ordered still gets its code when the catalogue has dropped its area, or lets it take only smaller ones.
bool IsAsOrdered(const PatchDraft& draft) {
    const bool canBeMade =
        PatchCompatibilityManager::IsPatchCompatibleWithCurrentWorkflow(draft.Record(), draft.Kit().CSPatchWorkflow);
    // An order still in the DEFAULT status never qualifies. Otherwise one place suffices: a
    // missing product area counts by itself, while an existing one also needs a patch that fits
    // the workflow and has unchanged sizes.
    return draft.Kit().WFStatus != WorkflowStatus::DEFAULT &&
           std::ranges::any_of(draft.Places(), [&](const PatchPlace& place) {
               return !FindProductArea(place.uniform->SKU, place.area->areaName) ||
                      (canBeMade && HasSameSizes(*place.area->patchProcessingData, draft.Record()));
           });
}

void DescribeConfirm(const PatchDraft& draft, PatchFormView& view) {
    const auto areas =
        PatchCompatibilityManager::CountCompatible(draft.Record(), draft.Places(), draft.Kit().CSPatchWorkflow);
    // Matters to the laboratory alone, which cannot confirm without an SKU and the mandatory code
    // information. For other users the value is ignored below.
    const bool canBeBooked = !draft.GetTempSKU().empty() && PersonalizationCode_MandatoryInfoFilled(draft.Record());
    view.confirmText = TextOf("PWB_CONFIRM") + " " + areas.ToText();
    view.canConfirm = view.canEdit && (areas.AreaCompatibleNumber > 0 || IsAsOrdered(draft)) &&
                      (!draft.Rights().IsLab() || canBeBooked);
}

}  // namespace

PatchFormView DescribeForm(const PatchDraft& draft) {
    PatchFormView view{.canEdit = draft.Rights().canEditDetails,
                       .vector = AccessToVectorFile(draft),
                       .vectorFileName = draft.Record().TryGetOriginalVectorFileName()};
    DescribeProduction(draft, view);
    DescribeSizes(draft, view);
    DescribeColorsOrOptional(draft, view);
    DescribeCodes(draft, view);
    DescribeConfirm(draft, view);
    // Comes last so that the font lines close the summary. The colour depends on the font: without
    // a font name, neither line is added.
    if (const std::string font = ClubShopFontName(draft.Patch().GetFontID()); !draft.IsLogo() && !font.empty()) {
        AddToSummary(view, "PATCH_FONT", font);
        AddToSummary(view, "PATCH_FONT_COLOR", draft.Patch().GetFontColorID());
    }
    return view;
}

}  // namespace ostrel
