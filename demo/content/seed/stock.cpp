#include "demo/content/seed/stock.h"

#include "demo/content/work.h"
#include "demo/server/logos/colours.h"
#include "demo/server/logos/vector_picture.h"
#include "engine/core/files/digest.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "refdata/lettering/font_manager.h"

namespace ostrel::content {

Stock::Stock(const PackOptions& options)
    : m_options(options),
      m_colours(options.sources.reference / "Colors.csv"),
      m_catalogue(ReadCatalogue(options.sources)),
      m_catalog(JoinCatalog(Table(options.sources.reference / "Products.csv"), options.garments / "descriptions")),
      m_earlier(EarlierCatalog(m_catalog)) {}

const Variant* Stock::FindVariant(const std::string& sku) const {
    for (const Variant& variant : m_catalogue.variants)
        if (variant.sku == sku) return &variant;
    return nullptr;
}

std::optional<Ostrel2D::Model::FullVariant> Stock::getFullVariantWithSKU(const std::string& sku) {
    const Variant* variant = FindVariant(sku);
    if (!variant) return std::nullopt;
    Ostrel2D::Model::FullVariant row;
    row.variantSKU = sku;
    row.variantImageFront = variant->front;
    row.variantImageBack = variant->back;
    row.variantNameIT = variant->name.it;
    row.variantNameEN = variant->name.en;
    row.variantColor1Code = variant->colour;
    row.variantColor2Code = variant->secondColour;
    row.variantLegacyCategory = m_catalogue.families[variant->family].legacyCategory;
    row.variantMD5Front = engine::Md5Upper(ReadPicture(variant->front));
    if (!variant->back.empty()) row.variantMD5Back = engine::Md5Upper(ReadPicture(variant->back));
    return row;
}

std::vector<Ostrel2D::Model::VariantArea> Stock::getAreasFromSKU(const std::string& sku) {
    const Variant* variant = FindVariant(sku);
    std::vector<Ostrel2D::Model::VariantArea> rows;
    for (const Area& area : m_catalogue.areas)
        if (variant && area.garment == m_catalogue.families[variant->family].garment)
            rows.push_back({area.name, area.type, area.centre, area.size, "0|0|0", "C"});
    return rows;
}

std::string Stock::ReadPicture(const std::string& fileName) const {
    return ReadText(m_options.pictures / fileName);
}

const CustomMetadata& Stock::GetProduct(const std::string& id, bool isEarlier) const {
    for (const CatalogEntry& entry : (isEarlier ? m_earlier : m_catalog).customProducts)
        if (entry.metadata->productID == id) return *entry.metadata;
    throw std::runtime_error("the catalog has no " + id);
}

static std::string SportFolder(const CustomMetadata& product) {
    return product.sportID == OstrelSport::RUGBY ? "products3d/rugby" : "products3d/football";
}

std::string Stock::ReadGarmentFile(const CustomMetadata& product, const std::string& ending) const {
    return ReadText(m_options.garments / SportFolder(product) / engine::ToLower(product.productName) /
                    (product.productID + ending));
}

std::string Stock::BundleHash(const CustomMetadata& product) const {
    const std::string name = engine::ToLower(product.productName);
    for (const auto& version : std::filesystem::directory_iterator(m_options.output / "pkgs")) {
        const auto file = version.path() / "AB_ANDROID" / SportFolder(product) / (name + ".bundle");
        if (std::filesystem::exists(file)) return Md5Lower(ReadText(file));
    }
    throw std::runtime_error("the pack has no bundle " + name);
}

const Stock::Logo& Stock::GetLogo(int code) {
    Logo& logo = m_logos[code];
    if (logo.code == code) return logo;
    for (const server::SeedLogo& seed : server::SeedLogos()) {
        if (seed.code != code) continue;
        const auto drawn = server::DrawVector(seed.file, seed.extension);
        if (!drawn) throw std::runtime_error("logo " + seed.name + " cannot be drawn");
        const engine::Picture& picture = drawn->picture;
        std::vector<CSColorScrollerData> colours;
        for (const auto& match : server::Match(server::FindColours(picture), server::Palette::Brand))
            colours.push_back(GetPatchColour(match.color));
        return logo = {code,
                       seed.name,
                       seed.extension,
                       seed.file,
                       engine::EncodePng(picture),
                       float(picture.Width()) / float(picture.Height()),
                       colours,
                       seed.profiles};
    }
    throw std::runtime_error("there is no logo " + std::to_string(code));
}

LayerStock::Font Stock::GetFont(int id) const {
    const auto catalog = engine::json::Read<FontCatalog>(ReadText("data/lettering/fonts.json"));
    if (!catalog) throw std::runtime_error("the list of fonts cannot be read");
    for (const auto& entry : catalog->fonts)
        if (int(entry.fontType) == id) return {FontData(entry).FontAsset(), entry.outlineAvailable};
    return {};
}

std::optional<engine::Colour> Stock::GetColour(const std::string& number) const {
    return engine::Colour::FromHex(m_colours.At(m_colours.Find("COLORNUMBER", number), "HEX"));
}

CSColorScrollerData Stock::GetPatchColour(const std::string& number) const {
    const std::string hex = m_colours.At(m_colours.Find("COLORNUMBER", number), "HEX");
    const engine::Colour colour = engine::Colour::FromHex(hex).value();
    const engine::Pixel pixel = engine::ToPixel(colour);
    return {number, colour, hex, engine::Format("{0},{1},{2}", int(pixel.r), int(pixel.g), int(pixel.b))};
}

}  // namespace ostrel::content
