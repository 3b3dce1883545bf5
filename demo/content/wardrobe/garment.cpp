#include "demo/content/wardrobe/garment.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "demo/content/wardrobe/designs.h"
#include "demo/content/wardrobe/lettering.h"
#include "demo/content/wardrobe/relief.h"

namespace ostrel::wardrobe {
namespace {

constexpr Colour kBlack{0, 0, 0}, kWhite{255, 255, 255}, kInk{16, 21, 28};

float Linear(float c) {
    return c <= .04045f ? c / 12.92f : std::pow((c + .055f) / 1.055f, 2.4f);
}

struct Tables {
    static constexpr int kSteps = 8192;     // for each unit of light; there are two
    std::array<float, 256> cloth, sheen;    // how much light cloth of a colour gives back
    std::array<uint8_t, 2 * kSteps> shown;  // light to 8-bit value, highlights rolled off

    Tables() {
        for (int i = 0; i < 256; ++i) {
            cloth[i] = .91f * Linear(i / 255.0f);
            sheen[i] = .35f + .65f * std::sqrt(cloth[i]);
        }
        for (int i = 0; i < 2 * kSteps; ++i) {
            float c = float(i) / kSteps;
            if (c > .8f) c = .8f + (1 - std::exp(-(c - .8f) / .2f)) * .2f;
            c = c <= .0031308f ? c * 12.92f : 1.055f * std::pow(c, 1 / 2.4f) - .055f;
            shown[i] = uint8_t(std::clamp(c, 0.0f, 1.0f) * 255 + .5f);
        }
    }
};

class Tailor {
public:
    Tailor(const Garment& garment, int size)
        : garment(garment), relief(SharedRelief(garment.shape, size)), places(relief->shape->places), art(size) {
        main = Named("main", {0xE3, 0xE6, 0xEA});
        second = Named("second", main);
        third = Named("third", second);
    }

    Picture Work() {
        PaintRegions();
        if (garment.mark) PaintMark(places.mark);
        if (!garment.crest.empty()) PaintCrest(places.crest);
        PaintText(garment.sponsor, places.sponsor, Face::BoldItalic, 1, .014f);
        if (!garment.sponsor.empty())
            PaintText(garment.tagline, {places.sponsor.x, places.sponsor.y + 27, places.sponsor.size / 3}, Face::Bold,
                      6, 0);
        PaintText(garment.name, places.name, Face::Bold, 3, 0);
        PaintNumber(places.number);
        Light();
        return std::move(art);
    }

private:
    const Garment& garment;
    std::shared_ptr<const Relief> relief;
    const Places& places;
    Picture art;
    Colour main, second, third;

    // Even black cloth gives back some light, or its folds would not be seen.
    static Colour Dyed(Colour colour) {
        constexpr int kDarkest = 44;
        int brightest = std::max({colour.r, colour.g, colour.b});
        return brightest >= kDarkest ? colour : Mix({27, 28, 32}, colour, float(brightest) / kDarkest);
    }

    Colour Named(const std::string& name, Colour otherwise) const {
        auto found = garment.colours.find(name);
        return found == garment.colours.end() ? otherwise : Dyed(found->second);
    }

    Colour DyeOf(const Region& region, bool printed) const {
        Colour colour = main;
        if (!printed && region.dye == Dye::Second) colour = second;
        if (region.dye == Dye::Third) colour = third;
        if (region.dye == Dye::Inside) colour = Mix(main, kBlack, .25f);
        if (region.dye == Dye::Dark) colour = Mix(main, kBlack, .3f);
        std::string pair = region.name.substr(0, region.name.find_last_not_of("LRAB") + 1);
        if (pair == "innerband") pair = "collar";  // the same piece, seen from inside
        if (auto found = garment.like.find(pair); found != garment.like.end())
            colour = found->second == "main" ? main : found->second == "second" ? second : third;
        return Named(region.name, Named(pair, colour));
    }

    // The colour of texts and marks: as the list says, else what stands out from the cloth there.
    Colour InkAt(Place place) const {
        int x = int(place.x * relief->size / 1000), y = int(place.y * relief->size / 1000);
        const uint8_t* cloth = art.At(std::clamp(x, 0, art.size - 1), std::clamp(y, 0, art.size - 1));
        return Named("ink", .3f * cloth[0] + .59f * cloth[1] + .11f * cloth[2] > 150 ? kInk : kWhite);
    }

    // What lies on cloth follows its folds.
    Mask OnCloth(const Path& path) const {
        Path pushed = Subdivided(path, 5);
        for (Line& line : pushed)
            for (Point& p : line) p = p - relief->Push(p);
        return Fill(pushed, relief->size);
    }

    static void Paint(Picture& ground, const Mask& mask, Colour colour, float opacity = 1) {
        int strength = int(opacity * 256 + .5f);
        for (int y = mask.top; y < mask.top + mask.height; ++y)
            for (int x = 0; x < mask.width; ++x)
                if (int covered = mask.Row(y)[x]) Blend(ground.At(mask.left + x, y), colour, covered * strength >> 8);
    }

    void Paint(const Path& path, Colour colour) { Paint(art, OnCloth(path), colour); }

    Picture PrintDesign(const Design& design, Point origin) const {
        Picture print(relief->size);
        for (const Motif& motif : design.motifs)
            Paint(print, OnCloth(Moved(motif.area, origin)), motif.ink == kThird ? third : Mix(main, second, motif.ink),
                  motif.opacity);
        return print;
    }

    void PaintRegions() {
        const Design& design = FindDesign(garment.design, garment.shape.ends_with("-back"));
        Picture print;
        Point origin;
        for (size_t i = 0; i < relief->regions.size(); ++i) {
            const Region& region = relief->shape->regions[i];
            const Mask& mask = relief->regions[i];
            bool printed = !design.motifs.empty() && (region.print == Print::Always || region.print == Print::Panel ||
                                                      (region.print == Print::Sleeve && design.sleeves));
            Colour dye = DyeOf(region, printed);
            if (!printed) {
                Paint(art, mask, dye);
                continue;
            }
            if (!print.size || !(origin == region.origin)) print = PrintDesign(design, origin = region.origin);
            for (int y = mask.top; y < mask.top + mask.height; ++y)
                for (int x = 0; x < mask.width; ++x) {
                    int covered = mask.Row(y)[x];
                    if (!covered) continue;
                    const uint8_t* p = print.At(mask.left + x, y);
                    uint8_t cloth[4] = {dye.r, dye.g, dye.b, 255};
                    Blend(cloth, {p[0], p[1], p[2]}, p[3]);
                    Blend(art.At(mask.left + x, y), {cloth[0], cloth[1], cloth[2]}, covered);
                }
        }
    }

    void PaintMark(Place place) {  // a ring cut on the slant
        if (place.size == 0) return;
        Path ring;
        for (float start : {1.063f, 4.206f}) {
            Line piece;
            for (int i = 0; i <= 48; ++i) {
                float angle = start + 2.519f * (i <= 24 ? i : 48 - i) / 24, radius = i <= 24 ? 21.5f : 10.5f;
                piece.push_back({radius * std::cos(angle), radius * std::sin(angle)});
            }
            ring.push_back(piece);
        }
        Paint(Placed(ring, {place.x, place.y}, place.size, .2126f), InkAt(place));
    }

    void PaintCrest(Place place) {
        if (place.size == 0) return;
        auto put = [&](const Path& path, Colour colour) {
            Paint(Placed(path, {place.x, place.y}, place.size), colour);
        };
        Colour field = Named("crest", main), ink = InkAt(place);
        put(ParsePath("M 0 -44 L 36 -34 C 38 0 30 30 0 48 C -30 30 -38 0 -36 -34 Z"), ink);
        put(ParsePath("M 0 -37 L 30 -28 C 31 0 25 24 0 40 C -25 24 -31 0 -30 -28 Z"), field);
        put(ParsePath("M -29 -12 L 29 -26 L 30 -15 L -28 1 Z"), ink);
        put(Moved(Letters(garment.crest, Face::Bold, 32), {0, 26}), ink);
    }

    void PaintText(const std::string& text, Place place, Face face, float spacing, float weight) {
        if (text.empty() || place.size == 0) return;
        Path letters = Moved(Letters(text, face, place.size, spacing), {place.x, place.y});
        Paint(weight > 0 ? Grown(letters, weight * place.size) : letters, InkAt(place));
    }

    void PaintNumber(Place place) {
        if (garment.number.empty() || place.size == 0) return;
        Colour ink = InkAt(place);
        Path digits = Moved(Letters(garment.number, Face::Bold, place.size), {place.x, place.y});
        Paint(Grown(digits, place.size * .026f), Named("border", Mix(main, kBlack, .35f)));
        Paint(digits, ink);
    }

    void Light() {
        static const Tables tables;
        for (size_t i = 0; i < relief->outline.size(); ++i) {
            uint8_t* pixel = &art.pixels[i * 4];
            pixel[3] = relief->outline[i];
            if (!pixel[3]) {
                pixel[0] = pixel[1] = pixel[2] = 0;
                continue;
            }
            float light = relief->light.values[i],
                  gloss = relief->gloss.values[i] * (.5f + .9f * std::min(light, 1.3f));
            for (int k = 0; k < 3; ++k) {
                float shown = tables.cloth[pixel[k]] * light + gloss * tables.sheen[pixel[k]] + .004f;
                pixel[k] = tables.shown[std::min(int(shown * Tables::kSteps), 2 * Tables::kSteps - 1)];
            }
        }
    }
};

}  // namespace

Picture Dress(const Garment& garment, int size) {
    return Tailor(garment, size).Work();
}

}  // namespace ostrel::wardrobe
