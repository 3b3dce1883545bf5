#include "demo/server/logos/seed_logos.h"

#include "demo/server/logos/drawing.h"
#include "engine/core/text/numbers.h"

namespace ostrel::server {

namespace {

constexpr uint32_t white = 0xFFFFFF, red = 0xC8102E, navy = 0x14284B, royal = 0x1F4FA3, yellow = 0xFFD100,
                   orange = 0xF57C00, sky = 0x6CB4EE, black = 0x000000, grey = 0x8A8D8F, gold = 0xB8973A;

// The white edge keeps it apart from a shirt of its own red.
std::vector<Shape> Wolf() {
    return {{white, "M 200 14 L 362 62 L 352 232 C 342 312 272 362 200 388 C 128 362 58 312 48 232 L 38 62 Z "},
            {red, "M 200 30 L 346 73 L 337 230 C 328 301 264 346 200 371 C 136 346 72 301 63 230 L 54 73 Z "},
            {navy, Polygon({{108, 78},
                            {164, 132},
                            {236, 132},
                            {292, 78},
                            {304, 196},
                            {270, 254},
                            {228, 306},
                            {200, 330},
                            {172, 306},
                            {130, 254},
                            {96, 196}})},
            {grey, Polygon({{120, 116}, {160, 150}, {186, 204}, {172, 284}, {136, 244}, {112, 196}})},
            {grey, Polygon({{280, 116}, {240, 150}, {214, 204}, {228, 284}, {264, 244}, {288, 196}})},
            {white, Polygon({{200, 164}, {226, 226}, {220, 288}, {200, 314}, {180, 288}, {174, 226}})},
            {yellow, Polygon({{132, 200}, {168, 214}, {154, 226}})},
            {yellow, Polygon({{268, 200}, {232, 214}, {246, 226}})},
            {navy, Polygon({{184, 284}, {216, 284}, {200, 306}})}};
}

std::vector<Shape> Aurora() {
    constexpr float horizon = 236;
    constexpr int rays = 10;
    std::vector<std::pair<float, float>> half;  // a star, cut at the horizon
    for (int i = -rays; i <= rays; ++i) {
        const float angle = 3.14159265f * static_cast<float>(i) / (2 * rays);
        const float radius = i % 2 == 0 ? 196 : 132;
        half.emplace_back(200 + radius * std::sin(angle), horizon - radius * std::cos(angle));
    }
    return {{orange, Polygon(half)},
            {yellow, "M 88 236 C 88 174 138 124 200 124 C 262 124 312 174 312 236 Z "},
            {royal, Polygon({{24, 246}, {376, 246}, {344, 284}, {56, 284}})},
            {sky, Polygon({{64, 296}, {336, 296}, {304, 330}, {96, 330}})},
            {royal, Polygon({{104, 342}, {296, 342}, {264, 372}, {136, 372}})}};
}

std::vector<Shape> Falcon() {
    return {
        {sky, Circle(200, 200, 180)},
        {navy,
         "M 16 108 C 90 108 150 136 186 176 L 200 140 L 214 176 C 250 136 310 108 384 108 C 370 176 318 226 244 240 "
         "L 226 330 L 200 300 L 174 330 L 156 240 C 82 226 30 176 16 108 Z "},
        {white, "M 62 134 C 110 142 152 166 178 204 L 170 216 C 124 208 84 180 62 134 Z "},
        {white, "M 338 134 C 290 142 248 166 222 204 L 230 216 C 276 208 316 180 338 134 Z "},
        {yellow, Polygon({{188, 172}, {212, 172}, {200, 212}})}};
}

std::vector<Shape> Lion() {
    return {{orange, Star(200, 200, 186, 138, 16)}, {gold, Star(200, 200, 150, 118, 16)},
            {yellow, Circle(200, 206, 100)},        {yellow, Circle(128, 128, 28)},
            {yellow, Circle(272, 128, 28)},         {white, Circle(178, 248, 34)},
            {white, Circle(222, 248, 34)},          {black, Circle(162, 188, 12)},
            {black, Circle(238, 188, 12)},          {black, Polygon({{176, 218}, {224, 218}, {200, 246}})}};
}

std::vector<Shape> FiveStar() {
    return {{black, Circle(200, 200, 188)},
            {gold, Circle(200, 200, 172)},
            {black, Circle(200, 200, 160)},
            {yellow, Star(200, 208, 140, 56, 5)}};
}

// A wordmark in one colour and without a ground: it takes the shirt's. The star is cut out of the O.
std::vector<Shape> Sponsor(uint32_t colour) {
    return {
        {colour, Polygon({{4, 244},
                          {4, 156},
                          {30, 156},
                          {68, 208},
                          {68, 156},
                          {93, 156},
                          {93, 244},
                          {67, 244},
                          {29, 192},
                          {29, 244}})},
        {colour,
         Circle(152, 200, 46) +
             Polygon({{152, 166}, {143, 191}, {118, 200}, {143, 209}, {152, 234}, {161, 209}, {186, 200}, {161, 191}})},
        {colour, Polygon({{202, 156}, {230, 156}, {251, 214}, {272, 156}, {300, 156}, {265, 244}, {237, 244}})},
        {colour, Polygon({{296, 244}, {331, 156}, {359, 156}, {394, 244}, {366, 244}, {345, 186}, {324, 244}})}};
}

ProfileColour Colour(const char* id, uint32_t colour) {
    const int r = static_cast<int>(colour >> 16 & 255), g = static_cast<int>(colour >> 8 & 255),
              b = static_cast<int>(colour & 255);
    const auto share = [](int channel) { return engine::RoundHalfAway(static_cast<float>(channel) / 255, 3); };
    char hex[8];
    std::snprintf(hex, sizeof hex, "%06X", colour);
    return {id,
            {share(r), share(g), share(b), 1},
            hex,
            engine::ToText(r) + ',' + engine::ToText(g) + ',' + engine::ToText(b)};
}

// A transfer in one size.
PatchProfile Transfer(int type, const char* hash, std::vector<ProfileColour> colours, const char* code,
                      const char* width, const char* height) {
    PatchProfile profile;
    profile.type = type;
    profile.applicationType = 1;
    profile.processingType = 1;
    profile.sku = "PT-TR-S";
    profile.dimension = 1;
    profile.colors = std::move(colours);
    profile.hash = hash;
    profile.size = 1;
    profile.code = code;
    profile.width = width;
    profile.height = height;
    return profile;
}

PatchProfile InTwoSizes(PatchProfile profile, const char* seniorCode) {
    profile.size = 2;
    profile.hashSR = profile.hash + "s";
    profile.codeJR = profile.code;
    profile.codeSR = seniorCode;
    profile.widthJunior = "5.0";
    profile.heightJunior = "5.0";
    profile.widthSenior = profile.width;
    profile.heightSenior = profile.height;
    profile.code = profile.width = profile.height = "";
    return profile;
}

}  // namespace

const std::vector<SeedLogo>& SeedLogos() {
    static const std::vector<SeedLogo> logos = [] {
        const std::string lupi = "11111111-1111-4111-8111-111111111111",
                          aurora = "b0000000-0000-4000-8000-000000000001",
                          falchi = "c0000000-0000-4000-8000-000000000001",
                          lions = "f0000000-0000-4000-8000-000000000001",
                          rovers = "f0000000-0000-4000-8000-000000000002";
        const std::vector<ProfileColour> wolf{Colour("02", red), Colour("03", navy)};
        const std::vector<ProfileColour> lion{Colour("06", orange), Colour("05", yellow)};
        PatchProfile embroidered = Transfer(2, "l3", lion, "LG-1032", "9.0", "9.0");
        embroidered.applicationType = 3;
        embroidered.processingType = 20;
        embroidered.sku = "PT-EM-M";
        embroidered.dimension = 2;
        // Sizes are written with a comma or with a point.
        return std::vector<SeedLogo>{
            {42,
             "Wolf",
             "pdf",
             ToPdf(Wolf()),
             {"1001"},
             {"77"},
             {lupi},
             {Transfer(2, "p1", wolf, "LG-1001", "5,2", "6.0"), Transfer(1, "p2", wolf, "", "7.0", "8,1")},
             "CL0000008",
             {"1", "2", "5"}},
            {43, "Aurora", "pdf", ToPdf(Aurora()), {"1001"}, {"78"}, {aurora}, {}, "CL0000011", {"2"}},
            {44,
             "Falcon",
             "svg",
             ToSvg(Falcon()),
             {"1001"},
             {"79"},
             {falchi},
             {InTwoSizes(Transfer(2, "f1", {Colour("03", navy), Colour("08", sky)}, "LG-1020", "6.0", "6.0"),
                         "LG-1021")},
             "CD0000024",
             {"1", "3"}},
            {45,
             "Lion",
             "pdf",
             ToPdf(Lion()),
             {"1002"},
             {"81"},
             {lions},
             {Transfer(2, "l1", lion, "LG-1030", "8.0", "8.0"), Transfer(1, "l2", lion, "", "7.0", "7.0"), embroidered},
             "CI0000021",
             {"1", "4"}},
            {46, "Star", "ai", ToPdf(FiveStar()), {"1001", "1002"}, {}, {rovers}, {}, "FS0000023", {"5"}},
            {47,
             "Sponsor",
             "pdf",
             ToPdf(Sponsor(navy)),
             {"1001"},
             {"77"},
             {lupi, aurora, falchi},
             {},
             "CL0000003",
             {"2", "3"}},
            {48,
             "Nova white",
             "pdf",
             ToPdf(Sponsor(white)),
             {"1001"},
             {"77"},
             {lupi, aurora, falchi},
             {},
             "",
             {"2", "3"}}};
    }();
    return logos;
}

}  // namespace ostrel::server
