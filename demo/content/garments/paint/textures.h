// What is painted on the sheet or woven into the cloth.
#pragma once
#include "demo/content/garments/paint/sheet.h"

namespace ostrel::content::garments {

// How a normal map stores a direction.
inline engine::Pixel NormalPixel(Vec3 n) {
    return ToPixel(engine::Colour{n.x * 0.5f + 0.5f, n.y * 0.5f + 0.5f, n.z * 0.5f + 0.5f, 1});
}

engine::Picture PaintAreaMap(const Sheet&);      // the flat pattern for choosing an area
engine::Picture PaintAreaOutline(const Sheet&);  // its lines alone, on nothing

struct SewingMaps {
    engine::Picture seams;      // normal map of seams, hems and gathers
    engine::Picture stitching;  // thread: its shade, opaque where there is any
};
SewingMaps PaintSewing(const Sheet&);

// A colour slot of the design in each channel. Throws std::runtime_error when a slot stays empty.
engine::Picture PaintTemplate(const std::string& id, int colours, const Sheet&);

// A tileable normal map for each production fabric, 1 to 14.
constexpr int kTextiles = 14;
engine::Picture WeaveTextile(int type, int size);
float TextileTiling(int type);  // how often it repeats over a pattern sheet

engine::Picture PaintHero(int height);  // white ornament on nothing, twice as wide, tinted when drawn

}  // namespace ostrel::content::garments
