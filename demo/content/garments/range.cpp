#include "demo/content/garments/range.h"

namespace ostrel::content::garments {
namespace {

constexpr OstrelSport football = OstrelSport::FOOTBALL, rugby = OstrelSport::RUGBY;
constexpr Kind shirt = Kind::Shirt, shorts = Kind::Shorts, socks = Kind::Socks;
constexpr OstrelGender male = OstrelGender::M, female = OstrelGender::F;
constexpr DesignRules none = DesignRules::NONE;

Cut ShirtCut(Neck neck, Fit fit, Piping piping) {
    Cut cut;
    cut.neck = neck, cut.fit = fit, cut.piping = piping;
    return cut;
}

Cut OtherCut(Fit fit) {
    Cut cut;
    cut.fit = fit;
    return cut;
}

std::vector<Product> MakeRange() {
    const Cut regular = OtherCut(Fit::Regular), slim = OtherCut(Fit::Slim);
    const Cut vRaglan = ShirtCut(Neck::V, Fit::Regular, Piping::Raglan);
    const Cut crewSlim = ShirtCut(Neck::Crew, Fit::Slim, Piping::Armhole);
    const Cut crewFlank = ShirtCut(Neck::Crew, Fit::Regular, Piping::Flank);
    const Cut crewArmhole = ShirtCut(Neck::Crew, Fit::Regular, Piping::Armhole);
    const Cut poloArmhole = ShirtCut(Neck::Polo, Fit::Slim, Piping::Armhole);
    const Cut poloRaglan = ShirtCut(Neck::Polo, Fit::Regular, Piping::Raglan);
    // Areas of a shirt: body, right and left sleeve, collar, cuffs, piping, half moon. Of shorts: body, side, waist,
    // piping. Of socks: leg, top. Then up to three colours for designs.
    std::vector<Product> range{
        {"SH101",
         "Aurora",
         football,
         shirt,
         male,
         none,
         8,
         "SOLID",
         {"01", "01", "01", "09", "09", "02", "10", "02", "09", "10"},
         vRaglan},
        {"SH102",
         "Borea",
         football,
         shirt,
         male,
         DesignRules::ONLYFIXED,
         6,
         "STRIPE",
         {"04", "04", "04", "03", "03", "01", "10", "03", "08", "01"},
         crewSlim},
        {"SH103",
         "Cometa",
         football,
         shirt,
         female,
         none,
         8,
         "CHEVRON",
         {"15", "15", "15", "01", "01", "01", "10", "16", "01", "03"},
         vRaglan},
        {"SH104",
         "Delta",
         football,
         shirt,
         female,
         DesignRules::ONLYOPEN,
         8,
         "SASH",
         {"01", "01", "01", "04", "04", "04", "10", "08", "04", "03"},
         crewFlank},
        {"SH199",
         "Vecchia",
         football,
         shirt,
         male,
         none,
         8,
         "SOLID",
         {"11", "08", "08", "11", "11", "08", "10", "08", "01", "14"},
         crewArmhole},
        {"ST201", "Onda", football, shorts, male, none, 4, "SOLID", {"09", "09", "09", "02"}, regular},
        {"ST202", "Prisma", football, shorts, male, none, 4, "SOLID", {"03", "04", "03", "01"}, slim},
        {"ST203", "Quarzo", football, shorts, female, none, 4, "SOLID", {"15", "15", "15", "16"}, regular},
        {"ST204", "Riva", football, shorts, female, none, 4, "SOLID", {"01", "04", "01", "04"}, slim},
        {"SK301", "Sfera", football, socks, male, none, 2, "HOOP", {"09", "02", "02", "01", "02"}, regular},
        {"SK302", "Terra", football, socks, female, none, 2, "HOOP", {"01", "09", "02", "09", "02"}, slim},
        {"SH111",
         "Fortis",
         rugby,
         shirt,
         male,
         none,
         8,
         "HOOP",
         {"09", "09", "09", "01", "02", "01", "10", "02", "01", "02"},
         poloArmhole},
        {"SH112",
         "Gladio",
         rugby,
         shirt,
         male,
         none,
         8,
         "CHEVRON",
         {"09", "09", "09", "14", "14", "14", "10", "14", "01", "10"},
         poloRaglan},
        {"ST211", "Roccia", rugby, shorts, male, none, 4, "SOLID", {"09", "02", "09", "01"}, regular},
        {"ST212", "Scudo", rugby, shorts, male, none, 4, "SOLID", {"09", "09", "09", "14"}, slim},
        {"SK311", "Torre", rugby, socks, male, none, 2, "HOOP", {"09", "02", "02", "01", "02"}, regular},
    };
    for (Product& product : range) {
        product.cut.kind = product.kind;
        if (product.sport == rugby) product.cut.textile = 2;  // a plain strong knit
        if (product.gender == female) product.cut.figure = Figure::Female;
    }
    return range;
}

}  // namespace

const std::vector<Product>& Range() {
    static const std::vector<Product> range = MakeRange();
    return range;
}

std::vector<std::string> TemplatesOf(const Product& product) {
    if (product.kind == Kind::Shorts) return {"SOLID"};
    if (product.kind == Kind::Socks) return {"HOOP", "CHEVRON"};
    if (product.sport == OstrelSport::RUGBY) return {"SOLID", "HOOP", "CHEVRON"};
    return {"SOLID", "STRIPE", "CHEVRON", "SASH"};
}

int ColoursOf(const std::string& design) {
    static const std::map<std::string, int> colours{{"STRIPE", 2}, {"CHEVRON", 2}, {"HOOP", 3}, {"SASH", 1}};
    auto found = colours.find(design);
    return found == colours.end() ? 0 : found->second;
}

std::string SportName(OstrelSport sport) {
    return sport == OstrelSport::FOOTBALL ? "football" : "rugby";
}

engine::Colour BrandColour(const std::string& number) {
    static constexpr std::array<uint32_t, 16> colours{0xFFFFFF, 0xC8102E, 0x14284B, 0x1F4FA3, 0xFFD100, 0xF57C00,
                                                      0x00843D, 0x6CB4EE, 0x000000, 0x8A8D8F, 0x6F1D2C, 0xE6FF00,
                                                      0xFF3EA5, 0xB8973A, 0x5C2D91, 0x00A3AD};
    const uint32_t c = colours.at(size_t(std::stoi(number)) - 1);
    return {float(c >> 16) / 255, float(c >> 8 & 255) / 255, float(c & 255) / 255, 1};
}

}  // namespace ostrel::content::garments
