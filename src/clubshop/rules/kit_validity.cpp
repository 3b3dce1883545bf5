#include "clubshop/rules/kit_validity.h"

#include "accounts/users/last_year_date_handler.h"
#include "clubshop/rules/workflow_kinds.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/gfx/text/markup.h"
#include "foundation/configuration/app_config.h"
#include "foundation/text_catalog.h"
#include "refdata/products2d/sqlite_database_manager.h"
#include "savedata/kit/savedata_kit.h"
#include "savedata/save_clock.h"

namespace ostrel {

namespace {

DatabaseController* OpenCatalogue() {
    auto* database = SQLiteDatabaseManager::Self();
    return database ? database->controller.get() : nullptr;
}

bool HasSeasonEnded(const std::string& year) {
    const std::string date = LastYearDateHandler::GetLastYearDateByYear(year);
    if (date.empty()) engine::Log("Last Year Date missing for year " + year);
    return engine::ParseDateExact(date, AppConfig::Self().lastYearDateFormat).value_or(engine::Instant()) <= UtcNow();
}

bool HasLastYearProducts(const SavedataKit& kit) {
    DatabaseController* catalogue = OpenCatalogue();
    if (!IsLabWorkflow(kit.CSPatchWorkflow) || !catalogue || !catalogue->LastYearColumnExists()) return false;
    for (const auto& uniform : kit.GetAllUniforms()) {
        const auto record = catalogue->GetLastYearFieldFromSKU(uniform->SKU);
        if (!record) return false;
        if (!record->variantLastYear.empty() && HasSeasonEnded(record->variantLastYear)) return true;
    }
    return false;
}

std::string DescribeBrokenRule(const std::string& heading, const RuleResult& rule) {
    std::string text = "<size=125%><b>" + heading + "</b></size>\n\n";
    for (const std::string& line : rule.Info) text += "- " + engine::EscapeTags(line) + "\n\n";
    return text;
}

}  // namespace

bool KitValidity::Passes() const {
    return differentSubkits.Result && sameSubkit.Result && categories.Result && !hasProductsInDefaultSubkit &&
           FitsCatalogue();
}

std::string KitValidity::Describe() const {
    std::string text = TextOf("CS_RULE_CHECK_ERROR_MESSAGE") + "\n\n";
    if (hasLastYearProducts) text += TextOf("LASTYEAR_ERROR_MESSAGE") + "\n\n";
    for (const auto& variant : notYetAvailable)
        text += engine::EscapeTags(variant.GetLocalizedName() + " : " + variant.variantSKU + "\n" +
                                   TextOf("AVAILABLE_FROM") + " " + variant.availableFrom + "\n");
    if (!notYetAvailable.empty()) text += "\n";
    if (!differentSubkits.Result)
        text += DescribeBrokenRule(TextOf("CS_RULE_CHECK_HEADER_DIFFERENT_SUBKIT") + ":", differentSubkits);
    if (!sameSubkit.Result) text += DescribeBrokenRule(TextOf("CS_RULE_CHECK_HEADER_SAME_SUBKIT") + ":", sameSubkit);
    if (hasProductsInDefaultSubkit) text += TextOf("CS_DEFAULTKIT_ERROR_MESSAGE") + "\n\n";
    if (!categories.Result) text += DescribeBrokenRule(TextOf("CS_INVALID_SUBKIT_CATEGORY"), categories);
    if (!categories.Result || !differentSubkits.Result || !sameSubkit.Result || hasProductsInDefaultSubkit)
        text += TextOf("CS_CATEGORY_RULES");
    return engine::TrimEnd(text);
}

KitValidity CheckKitValidity(const SavedataKit& kit, const std::string& serverDate) {
    if (IsOnSale(kit.WFStatus) || IsOrdered(kit.CSPatchWorkflow, kit.WFStatus)) return {};
    return {.differentSubkits = RuleCheck_DifferentSubkitDuplicates(&kit),
            .sameSubkit = RuleCheck_SameSubkitDuplicates(&kit),
            .categories = RuleCheck_ValidSubkitCategories(&kit),
            .hasProductsInDefaultSubkit = kit.defaultSubkit->GetTotalUniformCount() > 0,
            .hasLastYearProducts = HasLastYearProducts(kit),
            .notYetAvailable = FindVariantsNotYetAvailable(kit, serverDate)};
}

std::vector<Ostrel2D::Model::FullVariant> FindVariantsNotYetAvailable(const SavedataKit& kit,
                                                                      const std::string& serverDate) {
    DatabaseController* catalogue = OpenCatalogue();
    if (!catalogue) return {};
    std::vector<std::string> skus;
    for (const auto& uniform : kit.GetAllUniforms()) skus.push_back(uniform->SKU);
    return DatabaseController::getVariantsWithoutSportsDuplicates(
        catalogue->getAllVariantsNotYetAvailable(skus, serverDate));
}

bool CanBeRefused(const SavedataKit& kit) {
    return !IsOnSale(kit.WFStatus) && !IsOrdered(kit.CSPatchWorkflow, kit.WFStatus) &&
           kit.WFStatus != WorkflowStatus::ARCHIVED;
}

bool MustBeUpdated(const SavedataKit& kit) {
    return kit.isOutdated && !IsOrdered(kit.CSPatchWorkflow, kit.WFStatus);
}

std::optional<std::string> ReadServerDate(std::string_view reply) {
    std::vector<std::string> parts = engine::Split(engine::Trim(reply, "\""), "-");
    if (parts.size() != 3) return std::nullopt;
    for (std::string& part : parts)
        if (part.size() == 1) part.insert(0, "0");
    return engine::Join(parts, "-");
}

}  // namespace ostrel
