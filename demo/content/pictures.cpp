#include "demo/content/pictures.h"

#include "demo/content/table.h"
#include "demo/content/wardrobe/list.h"
#include "demo/content/work.h"

namespace ostrel::content {
namespace {

// The wardrobe's list: the brand's colours, a style for each family and a line for each colourway, then what else is
// to be drawn.
std::string ListOf(const Sources& sources) {
    std::string list;
    Table colours(sources.reference / "Colors.csv");
    for (size_t row = 0; row < colours.Rows(); ++row)
        list += "colour " + PlainColour(colours.At(row, "COLORNUMBER")) + " " + colours.At(row, "HEX") + "\n";
    Catalogue catalogue = ReadCatalogue(sources);
    for (const Family& family : catalogue.families) list += "style " + family.id + " " + family.picture + "\n";
    for (const Variant& variant : catalogue.variants) {
        list += variant.sku + (variant.back.empty() ? "_front " : " ") + catalogue.families[variant.family].id;
        list += " main=" + PlainColour(variant.colour) + " second=" + variant.secondColour + "\n";
    }
    return list + ReadText(sources.content / "lists/pictures.list");
}

}  // namespace

void DrawPictures(const Sources& sources, const std::filesystem::path& output, int threads, int size) {
    std::vector<wardrobe::Order> orders = wardrobe::ReadList("pictures", ListOf(sources));
    std::filesystem::create_directories(output);
    InParallel(orders.size(), threads, [&](size_t i) {
        if (size) orders[i].size = size;
        WriteText(output / orders[i].file, wardrobe::ToPng(wardrobe::Draw(orders[i])));
    });
}

}  // namespace ostrel::content
