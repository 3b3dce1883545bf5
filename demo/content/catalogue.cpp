#include "demo/content/catalogue.h"

#include <stdexcept>

#include "demo/content/table.h"
#include "demo/content/work.h"

namespace ostrel::content {
namespace {

struct Palette {
    Table colours, italian;
    Palette(const std::filesystem::path& folder, const std::filesystem::path& reference)
        : colours(reference / "Colors.csv"), italian(folder / "lists/colours_it.csv") {}
};

std::string Lower(std::string text) {
    for (char& c : text)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return text;
}

// "Aria shirt navy", "Maglia Aria blu navy".
Translated NameOf(const Table& list, size_t row, const std::string& colour, const Palette& palette) {
    std::string name = list.At(row, "name"), kind = list.At(row, "kind_it");
    const std::string& english = palette.colours.At(palette.colours.Find("COLORNUMBER", colour), "COLORNAME_en");
    const std::string& italian = palette.italian.At(palette.italian.Find("number", colour), list.At(row, "agreement"));
    return {name + " " + list.At(row, "kind_en") + " " + Lower(english),
            (kind.empty() ? "" : kind + " ") + name + " " + italian};
}

void Adjust(Variant& variant, const std::string& column, const std::string& value) {
    if (column == "Order")
        variant.order = std::stoi(value);
    else if (column == "Warning")
        variant.warning = value;
    else if (column == "AvailableFrom")
        variant.availableFrom = value;
    else if (column == "LastYear")
        variant.lastYear = value;
    else
        throw std::runtime_error("variants2d.csv: there is no column " + column + " to change");
}

void AddVariants(Catalogue& catalogue, const Table& list, size_t row, const Palette& palette) {
    Family& family = catalogue.families.back();
    for (const std::string& colour : Pieces(list.At(row, "colours"), '|')) {
        Variant variant{list.At(row, "prefix") + "-" + PlainColour(colour), catalogue.families.size() - 1, colour};
        variant.secondColour = colour == "09" ? "01" : "09";
        variant.name = NameOf(list, row, colour, palette);
        variant.order = int(catalogue.variants.size() + 1) * 10;
        variant.front = variant.sku + "_front.png";
        if (family.picture.find("view=front") == std::string::npos) variant.back = variant.sku + "_back.png";
        if (family.mainSku.empty()) family.mainSku = variant.sku;
        catalogue.variants.push_back(variant);
    }
}

}  // namespace

std::string PlainColour(const std::string& number) {
    return number.substr(0, number.find('*'));
}

Catalogue ReadCatalogue(const Sources& sources) {
    const std::filesystem::path& folder = sources.content;
    Catalogue catalogue;
    Palette palette(sources.content, sources.reference);
    for (size_t row = 0; row < palette.colours.Rows(); ++row)
        catalogue.colours.push_back(palette.colours.At(row, "COLORNUMBER"));

    Table list(folder / "lists/products2d.csv");
    for (size_t row = 0; row < list.Rows(); ++row) {
        Family family{list.At(row, "id"), list.At(row, "name"), list.At(row, "garment")};
        family.category = list.At(row, "category");
        family.genre = list.At(row, "genre");
        family.legacyCategory = list.At(row, "legacy");
        family.picture = list.At(row, "picture");
        family.sports = Pieces(list.At(row, "sports"), '|');
        family.looks = Pieces(list.At(row, "looks"), '|');
        family.text = {list.At(row, "text_en"), list.At(row, "text_it")};
        family.sizes = {list.At(row, "sizes_en"), list.At(row, "sizes_it")};
        catalogue.families.push_back(family);
        AddVariants(catalogue, list, row, palette);
    }

    Table changes(folder / "lists/variants2d.csv");
    for (size_t row = 0; row < changes.Rows(); ++row) {
        auto variant = std::ranges::find(catalogue.variants, changes.At(row, "sku"), &Variant::sku);
        if (variant == catalogue.variants.end())
            throw std::runtime_error("variants2d.csv: there is no " + changes.At(row, "sku"));
        Adjust(*variant, changes.At(row, "column"), changes.At(row, "value"));
    }

    Table areas(folder / "lists/areas2d.csv");
    for (size_t row = 0; row < areas.Rows(); ++row)
        catalogue.areas.push_back({areas.At(row, "garment"), areas.At(row, "name"), areas.At(row, "type"),
                                   areas.At(row, "centre"), areas.At(row, "size"), areas.At(row, "width"),
                                   areas.At(row, "height"), areas.At(row, "single") == "1"});
    return catalogue;
}

}  // namespace ostrel::content
