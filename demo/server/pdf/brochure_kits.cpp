// A kit in the brochure: each section begins a page, each product is a block with what is printed on it below.
#include <cmath>

#include "demo/server/pdf/brochure_pages.h"

namespace ostrel::server {

namespace {

std::string IfShown(const BrochurePages& pages, const std::string& price) {
    return pages.document.ShowPrices && AmountOf(price) > 0 ? price : "";
}

std::string Labelled(const std::string& label, const std::string& value) {
    return value.empty() ? value : label + " " + value;
}

Decoration DecorationOf(const BrochurePages& pages, const BrochureArea& area) {
    const BrochureWords& words = pages.words;
    const BrochureArea::Patch& patch = area.PatchData;
    const bool isLettering = !area.AreaColors.empty();
    Decoration decoration;
    decoration.logo = area.LogoImage;
    if (isLettering) decoration.sample = area.AreaType == "numbers" ? "10" : "Aa";
    decoration.place = words.Area(area.AreaName);
    decoration.note = Joined({patch.optional ? words("Optional", "Facoltativa") : "", area.AreaNote}, " · ");
    const std::string processing = patch.patchProcessingTypeEnum > 0 ? patch.patchProcessingType : "";
    const std::string application = patch.patchApplicationTypeEnum > 0 ? patch.patchApplicationType : "";
    const bool hasTwoSizes = patch.sizeEnum == 2;
    const auto sizeAndCode = [&](const std::string& width, const std::string& height, const std::string& code) {
        return Joined({words.Size(width, height), code}, " · ");
    };
    const std::string& code = patch.personalizationCodeJRTU;  // of the junior size, or of the only one
    decoration.facts = {
        Joined({processing, application == processing ? "" : application}, " · "),
        isLettering ? Labelled(words("Font", "Carattere"), patch.fontName) : "",
        sizeAndCode(patch.widthTagliaUnica, patch.heightTagliaUnica, hasTwoSizes ? "" : code),
        Labelled("Senior", sizeAndCode(patch.widthSenior, patch.heightSenior, patch.personalizationCodeSR)),
        Labelled("Junior", sizeAndCode(patch.widthJunior, patch.heightJunior, hasTwoSizes ? code : "")),
        patch.SKU};
    std::erase(decoration.facts, "");
    for (const std::string& line : area.AreaColors) decoration.colours.push_back(words.SwatchOf(line));
    if (!isLettering)
        for (const auto& colour : patch.usedColors)
            decoration.colours.push_back(words.SwatchOf(colour.pantoneID, colour.pantoneHex));
    decoration.price = IfShown(pages, patch.price);
    return decoration;
}

// The total of a product that has no stored price is that of its patches alone: then the list price says more.
void AddPrices(BrochurePages& pages, const BrochureProduct& product, float x, float low) {
    if (!pages.document.ShowPrices) return;
    double patches = 0;
    for (const BrochureArea& area : product.Areas) patches += AmountOf(area.PatchData.price);
    const double total = AmountOf(product.TotalPrice);
    const bool hasTotal = total > 0 && std::abs(total - patches) > 0.005;
    const std::string listPrice = IfShown(pages, product.Price), shown = hasTotal ? product.TotalPrice : listPrice;
    const std::string remarks =
        Joined({Labelled("Junior", IfShown(pages, product.TotalPriceJR)),
                shown == listPrice ? "" : Labelled(pages.words("Garment alone", "Solo capo"), listPrice),
                shown.empty() ? pages.words("Price on request", "Prezzo su richiesta")
                : hasTotal    ? ""
                              : pages.words("List price, without printing", "Listino, senza stampe")},
               "  ·  ");
    pages.Text(x, low - 38, pages.right - x, styles::price, shown);
    pages.Text(x, low - 15, pages.right - x, styles::caption, remarks);
}

void AddProduct(BrochurePages& pages, const std::string& kitId, const BrochureProduct& product) {
    constexpr float cardWidth = 272, height = 136, x = BrochurePages::left + cardWidth + 18,
                    room = BrochurePages::right - x;
    std::vector<Decoration> decorations;
    for (const BrochureArea& area : product.Areas)
        if (!area.IsEmpty) decorations.push_back(DecorationOf(pages, area));
    pages.NeedWith(height + 4, decorations);
    pages.Pictures(kitId, {product.ScreenshotFRONT, product.ScreenshotBACK}, pages.left, pages.y, cardWidth, height);
    const bool hasOwnName = pages.document.useUserDefinedNames && !product.UserDefinedName.empty();
    float line = pages.Text(x, pages.y, room, styles::heading, hasOwnName ? product.UserDefinedName : product.Name, 2);
    line = pages.Text(x, line, room, styles::kicker, product.SKU);
    pages.Text(x, line + 4, room, styles::quiet, product.Description, line - pages.y > 40 ? 2 : 4);
    pages.y += height;
    AddPrices(pages, product, x, pages.y);
    pages.y += 4;
    pages.Decorations(kitId, decorations, product.ScreenshotFRONT);
}

void AddTotal(BrochurePages& pages, const BrochureSection& section) {
    const std::string total = IfShown(pages, section.SubkitTotalPrice);
    if (total.empty()) return;
    pages.TextToTheRight(pages.right, 41, styles::caption, pages.words("Price of the kit", "Prezzo del kit"));
    pages.TextToTheRight(pages.right, 54, {styles::figures, 24}, total);
    pages.TextToTheRight(pages.right, 86, styles::caption,
                         Labelled("Junior", IfShown(pages, section.SubkitTotalPriceJunior)));
}

}  // namespace

void AddKitPages(BrochurePages& pages, const BrochureKit& kit) {
    for (const BrochureSection& section : kit.SubKits) {
        pages.Begin(kit.Name, section.Name == "default" ? pages.words("Products", "Prodotti") : section.Name);
        AddTotal(pages, section);
        if (&section == &kit.SubKits.front()) pages.Paragraph(Joined({kit.Info, kit.Details}, "\n"), styles::quiet);
        for (const BrochureProduct& product : section.Uniforms) AddProduct(pages, kit.ID, product);
    }
}

}  // namespace ostrel::server
