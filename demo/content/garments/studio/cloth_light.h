// How painted cloth looks in the studio: one large soft key light with a shadow, a bright room, a little fuzz.
#pragma once
#include "demo/content/garments/studio/studio.h"

namespace ostrel::content::garments {

struct Surface {
    Vec3 position, normal;    // the normal points to the viewer's side
    Vec3 tangent, bitangent;  // along the sheet's axes
    Vec2 uv;
    float open = 1;  // how much of the sky it sees
    bool isInside = false;
    float pixelSize = 1;  // millimetres
};

struct Lights {
    Vec3 eye, key;
};

// Straight colour of the cloth as the eye sees it, without shadows: `keyShare` is how much of the key light arrives.
Vec3 LightCloth(const Surface&, const Look&, const engine::Colour& area, const Lights&, float keyShare);

}  // namespace ostrel::content::garments
