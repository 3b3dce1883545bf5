// What the application itself ships: fabrics, mannequins, the ornament.
#include "demo/content/garments/paint/textures.h"
#include "demo/content/garments/workshop.h"
#include "engine/core/records/json.h"

namespace ostrel::content::garments {
namespace {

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

}  // namespace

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
    FillFiller(model, {SculptMannequin(figure, m_options.quick ? 40.0f : 6.5f)});
    model.nodes[0].name = "MANNEQUIN";
    Write("shipped/mannequins/" + name + ".glb", engine::WriteGlb(model));
}

void Workshop::MakeHero() {
    Write("shipped/HERO.png", PaintHero(Pixels(512)));
}

}  // namespace ostrel::content::garments
