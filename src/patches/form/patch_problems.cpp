/*
 * Checks a draft against the areas and the not recommended processes of its products, and returns
 * what does not fit as data or as ready text. Two checks, for sizes and for dimension, find the
 * places in conflict, and DescribeIncompatibilities turns their results into lines with colour
 * tags. The recommendation checks are separate and go through the draft's products instead of its
 * places. No result is kept, so each call works from the draft as it is at that moment.
 */
#include "patches/form/patch_problems.h"

#include "engine/core/text/culture.h"
#include "engine/gfx/text/tags.h"
#include "foundation/text_catalog.h"
#include "patches/rules/patch_size_utils.h"
#include "patches/rules/patch_texts.h"
#include "refdata/products2d/area_title.h"

namespace ostrel {
namespace {

// Every size but JuniorAndSenior, None included, is measured by the single pair of fields.
std::vector<SizeField> SizeFieldsOf(Enums::PatchSize size) {
    using Record = PatchInfoSavedata;
    if (size != Enums::PatchSize::JuniorAndSenior) return {&Record::widthTagliaUnica, &Record::heightTagliaUnica};
    return {&Record::widthJunior, &Record::heightJunior, &Record::widthSenior, &Record::heightSenior};
}

// An empty field or a missing limit passes, as there is nothing to compare. Otherwise the size
// must be above the limit in no case and must not read as 0: with a limit of 10, "10" passes while
// "12" and "0" fail.
bool PassesLimit(const std::string& typed, const std::string& limit) {
    const float size = PatchSizeUtils::OrZero(typed);
    return typed.empty() || limit.empty() || (size != 0 && size <= PatchSizeUtils::OrZero(limit));
}

std::string NameOfArea(const std::string& product, const std::string& area, AreaType type) {
    // Escaping covers names and title, so that characters in them are not read as tags. The colour
    // tags are added by the callers outside this text and keep working.
    return engine::EscapeTags(product + ", " + TextOf("CS_AREA_SIDE") + ": " + TitleOfArea(area, type)) + ", ";
}

}  // namespace

bool IsWidth(SizeField field) {
    using Record = PatchInfoSavedata;
    return field == &Record::widthTagliaUnica || field == &Record::widthJunior || field == &Record::widthSenior;
}

std::string SizeInfoIncompatibility::CompileSizesErrors(bool isWidth) const {
    const std::string& limit = isWidth ? MaxWidth : MaxHeight;
    if (limit.empty()) return "-";
    const std::string text = engine::Culture::Current().ToText(PatchSizeUtils::OrZero(limit)) + " cm max";
    // Junior and senior share the area's limit, so one failing field turns it red: if only the
    // senior width is too large, the width limit is red and the height limit stays plain.
    const bool fails = std::ranges::any_of(failing, [&](SizeField field) { return IsWidth(field) == isWidth; });
    return fails ? "<color=red>" + text + "</color>" : text;
}

std::vector<SizeInfoIncompatibility> CheckIncompatibleSizes(const PatchDraft& draft) {
    const PatchWorkflowEntry* entry = draft.Entry();
    if (!entry) return {};
    const auto& [width, height] = entry->heightWidthSettings;
    // One mandatory measure is enough to go on, and then both width and height are compared with
    // their limits.
    if (!IsMandatory(width) && !IsMandatory(height)) return {};

    std::vector<SizeInfoIncompatibility> problems;
    for (const auto& [uniform, area] : draft.Places()) {
        const auto row = FindProductArea(uniform->SKU, area->areaName);
        // Areas that the product does not list, or that are not of the Variant type, have no limit
        // to check here and cause no problem.
        if (!row || area->areaType != AreaType::Variant) continue;
        SizeInfoIncompatibility problem{GetProductName(*uniform), area->areaName, row->MaxWidth, row->MaxHeight};
        for (const SizeField field : SizeFieldsOf(draft.Record().size))
            if (!PassesLimit(OrEmpty(draft.Record().*field), IsWidth(field) ? row->MaxWidth : row->MaxHeight))
                problem.failing.push_back(field);
        // Several uniforms can share a product name and area, which would give the user the same
        // line twice. The first one found is kept, with its own limits. The search has to come
        // before the move, which takes the names out of problem.
        const bool isListed = std::ranges::any_of(problems, [&](const auto& other) {
            return other.product == problem.product && other.AreaPosition == problem.AreaPosition;
        });
        if (!problem.failing.empty() && !isListed) problems.push_back(std::move(problem));
    }
    return problems;
}

std::vector<PatchPlace> CheckDimensionTypeCompatibility(const PatchDraft& draft) {
    if (draft.Record().dimension != Enums::PatchDimension::LogoUnicoFronte) return {};
    // Filters a copy, so the draft keeps all its places. What remains are areas known to the
    // product that do not take this dimension; unknown areas are dropped without complaint.
    std::vector<PatchPlace> places = draft.Places();
    std::erase_if(places, [](const PatchPlace& place) {
        const auto row = FindProductArea(place.uniform->SKU, place.area->areaName);
        return !row || row->IsLogoUnicoFronte();
    });
    return places;
}

std::vector<std::string> DescribeIncompatibilities(const PatchDraft& draft) {
    std::vector<std::string> lines;
    // A single patch gets no lines here, as the form shows its errors at the fields themselves.
    if (draft.IsEditingSinglePatch()) return lines;
    for (const SizeInfoIncompatibility& problem : CheckIncompatibleSizes(draft))
        lines.push_back(NameOfArea(problem.product, problem.AreaPosition, AreaType::Variant) + TextOf("WIDTH") + ": " +
                        problem.CompileSizesErrors(true) + ", " + TextOf("HEIGHT") + ": " +
                        problem.CompileSizesErrors(false));
    for (const auto& [uniform, area] : CheckDimensionTypeCompatibility(draft))
        lines.push_back(NameOfArea(GetProductName(*uniform), area->areaName, area->areaType) +
                        TextOf("NOT_COMPATIBLE_WITH_LFU_DIMENSION") + " <color=red>" +
                        NameOfChoice(Enums::PatchDimension::LogoUnicoFronte) + "</color>");
    return lines;
}

// The choice may be partly filled, for example with an application alone, and then stands for all
// SKUs still reachable from it. One product is enough to mark it, but only if that product lists
// every one of them: with three possible SKUs and two listed, there is no mark. If no SKU is
// possible, the test holds for any product.
bool IsChoiceNotRecommended(const PatchDraft& draft, const PatchProcess& choice) {
    const auto possible = AllPossiblePatchDescriptors().GetAllPossiblePatchSKU(draft.Patch().LogoType(), choice);
    return std::ranges::any_of(draft.Products(), [&](const auto& product) {
        const auto listed = GetNotRecommendedPatchProcesses(product->SKU);
        return std::ranges::all_of(possible, [&](const auto& sku) { return std::ranges::count(listed, sku) > 0; });
    });
}

// Unlike IsChoiceNotRecommended, this judges one finished SKU, and again a single product
// suffices.
bool IsSKUNotRecommended(const PatchDraft& draft, const std::string& patchSKU) {
    return std::ranges::any_of(draft.Products(), [&](const auto& product) {
        return CheckNotRecommendedPatchProcessForProduct(patchSKU, product->SKU);
    });
}

std::vector<NotRecommendedProduct> GetWarningModalNotRecommendedData(const PatchDraft& draft) {
    std::vector<NotRecommendedProduct> products;
    // Uniforms with the same product name appear once, with the processes listed for the first of
    // them that matched.
    for (const auto& uniform : draft.Products())
        if (CheckNotRecommendedPatchProcessForProduct(draft.GetTempSKU(), uniform->SKU) &&
            std::ranges::count(products, GetProductName(*uniform), &NotRecommendedProduct::product) == 0)
            products.push_back(
                {GetProductName(*uniform), GetReadablePatchData(GetNotRecommendedPatchProcesses(uniform->SKU))});
    return products;
}

}  // namespace ostrel
