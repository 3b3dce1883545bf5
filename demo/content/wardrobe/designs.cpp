#include "demo/content/wardrobe/designs.h"

#include <algorithm>
#include <stdexcept>

namespace ostrel::wardrobe {
namespace {

constexpr bool kSleeves = true, kBodyOnly = false;

Motif Draw(const char* data, float ink, float opacity = 1) {
    return {ParsePath(data), ink, opacity};
}

// Facets lie edge to edge: a little overlap keeps the ground from shining through.
Motif Facet(const char* data, float ink) {
    return {Grown(ParsePath(data), .6f), ink};
}

Path Bar(float left, float top, float width, float height) {
    return {{{left, top}, {left + width, top}, {left + width, top + height}, {left, top + height}}};
}

Motif Repeated(const Path& area, Point step, int times, float ink = kSecond) {
    Motif motif{{}, ink};
    for (int i = 0; i < times; ++i)
        for (const Line& line : Moved(area, step * float(i))) motif.area.push_back(line);
    return motif;
}

// Dots that grow towards the hem until they flow together.
std::vector<Motif> Halftone() {
    Motif dots, hem{Bar(0, 932, 1000, 90)};
    for (int row = 0; row < 26; ++row)
        for (int i = 12; i < 52; ++i)
            AddAligned(dots.area,
                       Circle({i * 16.0f + row % 2 * 8, 560 + row * 16.0f}, std::min(1.2f + row * .40f, 11.5f), 14));
    return {dots, hem};
}

// Parallel streaks below the numbers, which start at different places and grow wider towards the hem.
std::vector<Motif> Streaks() {
    constexpr float kRise = .27f;
    std::vector<Motif> streaks;
    for (int i = 0; i < 14; ++i) {
        float x = 230.0f + (i * 97) % 210, end = 560.0f + i * 32, start = end + (1000 - x) * kRise,
              thick = 5 + i * 1.7f;
        streaks.push_back({{{{x, start}, {1000, end}, {1000, end + thick}, {x + 20, start + thick - 20 * kRise}}},
                           i % 3 ? kSecond : kThird,
                           std::min(1.0f, .35f + .06f * i)});
    }
    return streaks;
}

const std::vector<Design>& Designs() {
    static const std::vector<Design> designs{
        {"plain", kBodyOnly, {}},
        {"hoops", kSleeves, {Repeated(Bar(0, 144, 1000, 62), {0, 124}, 7)}},
        {"stripes", kBodyOnly, {Repeated(Bar(123, 0, 58, 1000), {116, 0}, 7)}},
        {"stripes-back", kBodyOnly, {Repeated(Bar(239, 0, 58, 1000), {464, 0}, 2)}},  // only those of the sides
        {"pins", kBodyOnly, {Repeated(Bar(17.5f, 0, 5, 1000), {40, 0}, 25)}},
        {"sash",  // below the maker's mark
         kBodyOnly,
         {Draw("M 200 457 L 820 85 L 900 186 L 200 606 Z", kSecond),
          Draw("M 200 628 L 900 208 L 900 228 L 200 648 Z", kThird)}},
        // Nothing, but still a print: the sides stay in the main colour.
        {"sash-back", kBodyOnly, {Motif()}},
        {"chevron",  // above a sponsor, and on the back above a name
         kBodyOnly,
         {Draw("M 0 75 L 500 300 L 1000 75 L 1000 165 L 500 390 L 0 165 Z", kSecond),
          Draw("M 0 179 L 500 404 L 1000 179 L 1000 195 L 500 420 L 0 195 Z", kThird)}},
        {"chevron-back",
         kBodyOnly,
         {Draw("M 0 -60 L 500 165 L 1000 -60 L 1000 -20 L 500 205 L 0 -20 Z", kSecond),
          Draw("M 0 -10 L 500 215 L 1000 -10 L 1000 0 L 500 225 L 0 0 Z", kThird)}},
        {"halves", kSleeves, {{Bar(500, 0, 500, 1000)}}},
        {"fade", kBodyOnly, Halftone()},
        {"speed", kSleeves, Streaks()},
        {"shards",
         kSleeves,
         {Facet("M 240 950 L 250 620 L 470 950 Z", kSecond), Facet("M 250 620 L 390 560 L 560 950 L 470 950 Z", .45f),
          Facet("M 250 500 L 390 560 L 250 640 Z", .75f), Facet("M 560 950 L 470 740 L 640 640 L 700 950 Z", .75f),
          Facet("M 640 640 L 760 520 L 760 950 L 700 950 Z", kSecond), Facet("M 390 560 L 520 480 L 470 740 Z", .22f),
          Facet("M 640 640 L 600 520 L 760 430 L 760 520 Z", .45f), Facet("M 250 330 L 340 420 L 250 500 Z", .45f),
          Facet("M 700 250 L 760 330 L 760 430 L 650 470 Z", .25f),
          Facet("M 0 380 L 130 300 L 190 520 L 0 520 Z", kSecond),
          Facet("M 130 300 L 260 230 L 260 420 L 170 440 Z", .45f),
          Facet("M 1000 380 L 870 300 L 810 520 L 1000 520 Z", kSecond),
          Facet("M 870 300 L 740 230 L 740 420 L 830 440 Z", .45f)}},
        {"waves",
         kBodyOnly,
         {Draw("M 0 520 C 200 450 300 580 500 520 C 700 460 820 580 1000 500 L 1000 1000 L 0 1000 Z", .22f),
          Draw("M 0 620 C 200 550 300 680 500 620 C 700 560 820 680 1000 600 L 1000 1000 L 0 1000 Z", .45f),
          Draw("M 0 720 C 200 650 300 780 500 720 C 700 660 820 780 1000 700 L 1000 1000 L 0 1000 Z", .70f),
          Draw("M 0 820 C 200 750 300 880 500 820 C 700 760 820 880 1000 800 L 1000 1000 L 0 1000 Z", kSecond)}},
        {"rings", kBodyOnly, {Repeated(Bar(0, 213, 1000, 16), {0, 32}, 2)}},  // below the top of a sock
    };
    return designs;
}

}  // namespace

const Design& FindDesign(const std::string& name, bool isBack) {
    if (isBack)
        for (const Design& design : Designs())
            if (design.name == name + "-back") return design;
    for (const Design& design : Designs())
        if (design.name == name) return design;
    throw std::runtime_error("there is no design " + name);
}

}  // namespace ostrel::wardrobe
