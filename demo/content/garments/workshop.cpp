#include "demo/content/garments/workshop.h"

#include "demo/content/garments/cloth/drape.h"
#include "demo/content/garments/description.h"
#include "demo/content/garments/paint/textures.h"
#include "demo/content/garments/studio/studio.h"
#include "demo/content/work.h"
#include "engine/core/files/digest.h"
#include "engine/core/records/json.h"
#include "engine/gfx/codecs.h"

namespace ostrel::content::garments {
namespace {

// Which product lends its shape to the neutral garments beside a product of either sport.
struct Filler {
    std::string product, name;
};
const Filler kFillers[] = {
    {"SH199", "FOOTBALL_SHIRT_M"},  {"SH104", "FOOTBALL_SHIRT_F"}, {"ST201", "FOOTBALL_SHORTS_M"},
    {"ST203", "FOOTBALL_SHORTS_F"}, {"SH111", "RUGBY_SHIRT_M"},    {"SH104", "RUGBY_SHIRT_F"},
    {"ST211", "RUGBY_SHORTS_M"},    {"ST203", "RUGBY_SHORTS_F"},
};
// The lists that go with the shipped files.
struct TextileEntry {
    int TextileType = 0;
    std::string normalTexture;
    Vec2 uvTiling{1, 1};
    JSON_FIELDS(TextileType, normalTexture, uvTiling)
};
struct TextileCatalog {
    std::vector<TextileEntry> textiles;
    TextileEntry defaultTextile;
    JSON_FIELDS(textiles, defaultTextile)
};
struct MannequinEntry {
    int sport = 0;
    std::string mannequinMaleModel, mannequinFemaleModel;
    JSON_FIELDS(sport, mannequinMaleModel, mannequinFemaleModel)
};
struct MannequinCatalog {
    std::vector<MannequinEntry> mannequins;
    MannequinEntry defaultMannequins;
    JSON_FIELDS(mannequins, defaultMannequins)
};

const std::string kIconShirt = "SH199";  // wears every design for the icons of the templates

Look LookOf(const Product& product, size_t areas, int colours) {
    Look look;
    for (size_t i = 0; i < areas; ++i) look.areas.push_back(BrandColour(product.colours.at(i)));
    for (int slot = 0; slot < colours; ++slot) look.slots[slot] = BrandColour(product.colours.at(areas + slot));
    return look;
}

// Shades of grey that let any design show.
Look PlainLook(size_t areas) {
    Look look;
    look.areas.assign(areas, {0.88f, 0.89f, 0.90f, 1});
    look.slots = {{{0.36f, 0.39f, 0.43f, 1}, {0.56f, 0.59f, 0.63f, 1}, {0.70f, 0.72f, 0.75f, 1}, {0, 0, 0, 1}}};
    return look;
}

}  // namespace

Workshop::Workshop(const GarmentOptions& options) : m_options(options), m_room(options.quick ? 2.0f : 1.0f) {}

void Workshop::Write(const std::string& path, const std::string& bytes) const {
    WriteText(m_options.output / path, bytes);
}

void Workshop::Write(const std::string& path, const engine::Picture& picture) const {
    Write(path, engine::EncodePng(picture));
}

void Workshop::MakeProduct(Product product) {
    product.cut.isRough = m_options.quick;
    const Pattern pattern = DrawPattern(product.cut);
    const WornGarment worn = Wear(pattern, product.cut, m_room);
    const Cloth& cloth = worn.cloth;
    const std::vector<Part> parts = FinishGarment(cloth, pattern);
    const std::string sport = "products3d/" + SportName(product.sport) + "/", icons = sport + "producticons/";
    const std::string folder = sport + LowerCase(product.name) + "/" + product.id;
    CustomMetadata description = Describe(product, pattern);

    engine::Model model, filler;
    FillModel(model, parts, cloth, product.name);
    const std::string bytes = engine::WriteGlb(model);
    description.meshMD5 = engine::Md5Upper(bytes);
    Write(folder + "_PREFAB.glb", bytes);
    FillFiller(filler, parts);
    for (const auto& [source, name] : kFillers) {
        if (source != product.id) continue;
        const std::string place = name.starts_with("RUGBY") ? "rugby" : "football";
        Write("products3d/" + place + "/producticons/" + name + "_FILLER.glb", engine::WriteGlb(filler));
    }

    const Sheet sheet(cloth, Pixels(2048));
    const SewingMaps sewing =
        PaintSewing(sheet, worn.creased.triangles.empty() ? std::vector<Vec2>{} : FindCreases(sheet, worn.creased));
    Write(folder + "_AREAMAP.png", PaintAreaMap(sheet));
    Write(folder + "_AREAMAP_OUTLINE.png", PaintAreaOutline(sheet));
    if (product.kind != Kind::Socks) Write(folder + "_SEAMS.png", sewing.seams);
    if (product.sport == OstrelSport::RUGBY) Write(folder + "_STITCHING.png", sewing.stitching);

    Look look = LookOf(product, pattern.areas.size(), ColoursOf(product.design));
    look.seams = &sewing.seams;
    engine::Picture ornaments(sheet.size, sheet.size);
    for (const auto& hero : description.DefaultHeroesData) {
        if (hero->DefaultActive) AddHero(ornaments, hero->Position, hero->Size, BrandColour(hero->DefaultColorID));
    }
    look.patches = &ornaments;
    engine::Picture defaultMask;
    for (const auto& design : description.Templates) {
        if (design->NumberOfColors == 0) continue;
        engine::Picture mask = PaintTemplate(design->ID, design->NumberOfColors, sheet);
        const std::string bytes = engine::EncodePng(mask);
        design->textureMD5 = engine::Md5Upper(bytes);
        Write(folder + "_" + design->ID + "_RGBA.png", bytes);
        if (design->ID == product.design) defaultMask = std::move(mask), look.mask = &defaultMask;
    }
    Write("descriptions/" + product.id + ".json", engine::json::Write(description));

    const int iconSize = Pixels(512);
    const std::string icon =
        engine::EncodePng(Photograph({{&parts, look}}, FrontView(product.kind), iconSize, iconSize));
    Write(icons + product.id + "_ICON.png", icon);
    Write(icons + UpperCase(product.name + "_" + SportName(product.sport)) + "_ICON.png", icon);

    if (product.id != kIconShirt) return;
    for (const char* id : {"SOLID", "STRIPE", "CHEVRON", "HOOP", "SASH"}) {
        Look plain = PlainLook(pattern.areas.size());
        engine::Picture mask;
        if (ColoursOf(id) > 0) mask = PaintTemplate(id, ColoursOf(id), sheet), plain.mask = &mask;
        plain.seams = &sewing.seams;
        Write(std::string("products3d/templateicons/") + id + "_TEMPLATE_ICON.png",
              Photograph({{&parts, plain}}, FrontView(product.kind), Pixels(256), Pixels(256)));
    }
}

void Workshop::MakeTextiles() {
    TextileCatalog catalog;
    for (int type = 1; type <= kTextiles; ++type) {
        const std::string file = "textiles/TEXTILE_" + std::to_string(type) + ".png";
        Write("shipped/" + file, WeaveTextile(type, Pixels(512)));
        catalog.textiles.push_back({type, file, Vec2(TextileTiling(type))});
    }
    catalog.defaultTextile = {0, catalog.textiles[0].normalTexture, catalog.textiles[0].uvTiling};
    Write("shipped/textiles.json", engine::json::Write(catalog));
    const MannequinEntry pair{0, "mannequins/m.glb", "mannequins/f.glb"};
    Write("shipped/mannequins.json", engine::json::Write(MannequinCatalog{{}, pair}));
}

void Workshop::MakeMannequin(Figure figure) {
    const std::string name = figure == Figure::Male ? "m" : "f";
    engine::Model model;
    FillFiller(model, {SculptMannequin(figure, m_options.quick ? 40.0f : 12.0f)});
    model.nodes[0].name = "MANNEQUIN";
    Write("shipped/mannequins/" + name + ".glb", engine::WriteGlb(model));
}

void Workshop::MakeHero() {
    Write("shipped/HERO.png", PaintHero(Pixels(512)));
}

}  // namespace ostrel::content::garments
