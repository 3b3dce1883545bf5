// A custom bundle in the brochure: each design begins a page with its views; its garments follow with their colours.
#include "demo/server/pdf/brochure_pages.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace ostrel::server {

namespace {

std::array<const BrochureGarment*, 3> GarmentsOf(const BrochureCustom& custom) {
    return {&custom.Shirt, &custom.Shorts, &custom.Socks};
}

Decoration DecorationOf(const BrochureWords& words, const BrochureCustom& custom, const BrochurePatch& patch) {
    Decoration decoration;
    decoration.logo = patch.LogoFileName;
    decoration.place = patch.AreaDisplayName.empty() ? words.Area(patch.AreaName) : patch.AreaDisplayName;
    decoration.note = patch.PatchNotes;
    if (patch.LogoType != 0) {
        decoration.sample = patch.LogoType == 2 ? "10" : "Aa";
        const auto font =
            std::ranges::find(custom.NumberAndTextLogoInfos, patch.FontID, &BrochureCustom::Lettering::FontID);
        if (font != custom.NumberAndTextLogoInfos.end())
            decoration.facts = {words("Font ", "Carattere ") + font->TextFontName};
    }
    if (patch.LogoWidth > 0 && patch.LogoHeight > 0)
        decoration.facts.push_back(
            words.Size(engine::ToFixed(patch.LogoWidth, 1), engine::ToFixed(patch.LogoHeight, 1)));
    for (const BrochureColour& colour : patch.Colors)
        decoration.colours.push_back(words.SwatchOf(colour.pantoneID, colour.pantoneHex));
    return decoration;
}

std::string OptionsOf(const BrochureWords& words, const BrochureOrder& order) {
    constexpr const char* tiers[] = {"1–149", "150–299", "300–799", "800+"};
    const bool hasTier = order.ProductQuantity >= 1 && order.ProductQuantity <= std::ssize(tiers);
    std::vector<std::string> options = {hasTier ? words("Quantity ", "Quantità ") + tiers[order.ProductQuantity - 1]
                                                : ""};
    if (order.SleeveType == 1) options.push_back(words("Short sleeves", "Maniche corte"));
    if (order.SleeveType == 2) options.push_back(words("Long sleeves", "Maniche lunghe"));
    if (order.SocksType == 2) options.push_back(words("Footless", "Senza piede"));
    for (const auto& extra : order.ExtraInfo)
        if (extra.IsEnabled) options.push_back(words.Extra(extra.Code));
    return Joined(options, " · ");
}

std::vector<Swatch> SwatchesOf(const BrochureWords& words, const BrochureGarment& garment) {
    std::vector<Swatch> swatches;
    for (const auto* lines : {&garment.BodyColors, &garment.NeckColors, &garment.HeroColors})
        for (const std::string& line : *lines) swatches.push_back(words.SwatchOf(line));
    // The document counts them from 0.
    for (int number = 0; const std::string& line : garment.TemplateColors)
        swatches.push_back(words.SwatchOf(words("Pattern ", "Motivo ") + std::to_string(++number) +
                                          line.substr(std::min(line.find(": "), line.size()))));
    return swatches;
}

void AddGarment(BrochurePages& pages, const std::string& bundleId, const BrochureCustom& custom,
                const BrochureGarment& garment, const BrochureOrder& order) {
    constexpr float side = 88, x = BrochurePages::left + side + 14, colours = BrochurePages::left + 312,
                    room = colours - x - 12;
    const std::vector<Swatch> swatches = SwatchesOf(pages.words, garment);
    const float height = std::max(side, float(swatches.size()) * 12.2f + 4);
    std::vector<Decoration> decorations;
    for (const BrochurePatch& patch : order.LogoInfos) decorations.push_back(DecorationOf(pages.words, custom, patch));
    pages.NeedWith(height + 4, decorations);
    pages.Pictures(bundleId, {garment.views[0]}, pages.left, pages.y, side, side);
    float line = pages.Text(x, pages.y - 3, room, styles::heading, garment.ProductNAME);
    const bool hasPattern = !garment.TemplateColors.empty();
    line = pages.Text(x, line, room, styles::kicker,
                      Joined({garment.ProductID, hasPattern ? garment.TemplateNAME : ""}, " · "));
    line = pages.Text(x, line + 2, room, styles::label, OptionsOf(pages.words, order), 2);
    line = pages.Text(x, line + 2, room, styles::caption,
                      Joined({garment.Fitting, garment.Material, garment.Fabric, garment.Sizes}, " · "), 3);
    float swatchLine = pages.y + 2;
    for (const Swatch& swatch : swatches) swatchLine = pages.Colour(colours, swatchLine, pages.right - colours, swatch);
    pages.y = std::max(pages.y + height, line) + 4;
    pages.Decorations(bundleId, decorations, garment.views[0]);
}

}  // namespace

BrochureViews BestViewsOf(const BrochureCustom& custom) {
    if (!custom.Complete[0].empty() && custom.Complete[0] != custom.Shirt.views[0]) return custom.Complete;
    std::vector<const BrochureGarment*> shown;
    for (const BrochureGarment* garment : GarmentsOf(custom))
        if (!garment->views[0].empty()) shown.push_back(garment);
    if (shown.size() == 1) return shown.front()->views;
    BrochureViews fronts;  // where there is no true picture of them together
    std::ranges::transform(shown, fronts.begin(), [](const BrochureGarment* garment) { return garment->views[0]; });
    return fronts;
}

void AddBundlePages(BrochurePages& pages, const BrochureBundle& bundle) {
    constexpr float viewsHeight = 196;
    for (const BrochureCustom& custom : bundle.Customs) {
        pages.Begin(Joined({bundle.CodeFormatted, bundle.Name}, " - "),
                    pages.words.Category(custom.category, custom.numberByCategory));
        pages.TextToTheRight(pages.right, 41, styles::caption, engine::TextHead(bundle.Customer, 30));
        if (&custom == &bundle.Customs.front()) pages.Paragraph(bundle.Details, styles::quiet);
        pages.Need(viewsHeight);
        const BrochureViews views = BestViewsOf(custom);
        pages.Pictures(bundle.ID, {views.begin(), views.end()}, pages.left, pages.y, pages.width, viewsHeight);
        pages.y += viewsHeight + 18;
        const auto& orders = custom.CustomFlowInfo.ProductInfos;
        for (int type = 0; const BrochureGarment* garment : GarmentsOf(custom)) {
            const auto order = std::ranges::find(orders, ++type, &BrochureOrder::ProductType);
            if (!garment->ProductID.empty() || !garment->ProductNAME.empty())
                AddGarment(pages, bundle.ID, custom, *garment, order == orders.end() ? BrochureOrder() : *order);
        }
    }
}

}  // namespace ostrel::server
