#include "demo/content/drawing_export.h"

#include "engine/core/files/digest.h"
#include "engine/core/records/json.h"

namespace ostrel::content {
namespace {

std::string NamingCodeOf(const CustomMetadata_AreaPatch& area) {
    if (area.PatchType == Enums::PatchTypeEnum::numbers) return "C_NUMERO";
    if (area.PatchType == Enums::PatchTypeEnum::text) return "C_NOME";
    return "L" + std::to_string(area.NumberOfSupportedPatches);
}

}  // namespace

CustomMetaFromIllustrator DrawingExportOf(const CustomMetadata& product) {
    CustomMetaFromIllustrator drawing;
    drawing.productID = product.productID;
    drawing.cartamodelloSizeMM = product.cartamodelloSizeMM;
    for (const auto& area : product.AreeColore) drawing.areeColore.push_back({area->Name});
    for (const auto& design : product.Templates)
        if (design->Category != Enums::TemplateCategory::SOLID)
            drawing.templates.push_back({design->ID, design->NumberOfColors, int(design->Category),
                                         design->TemplateCenterPositionInIllustrator,
                                         design->TemplateSizeInIllustrator});
    for (const auto& hero : product.GetAllHeroesMeta())
        drawing.heroes.push_back({hero->Name, hero->Position, hero->Size});
    for (const auto& area : product.AreePatch)
        drawing.areePatch.push_back({area->Name + "_" + NamingCodeOf(*area), area->Position, area->Size});
    drawing.illustratorMD5 = engine::Md5Upper(engine::json::Write(drawing));
    return drawing;
}

}  // namespace ostrel::content
