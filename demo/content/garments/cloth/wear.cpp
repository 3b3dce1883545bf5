#include "demo/content/garments/cloth/drape.h"

namespace ostrel::content::garments {

Cloth Wear(const Pattern& pattern, const Cut& cut, FittingRoom& room) {
    const bool isTight = cut.kind == Kind::Socks, isQuick = cut.coarseness > 1;
    Cloth cloth = Sew(pattern);
    const Body& body = room.BodyFor(cut.kind, cut.figure, false);
    // Stiff and slippery first, so that the cloth slides into place before it may crease.
    DrapeOptions drape;
    drape.pressure = isTight ? 0.0f : 180.0f;
    drape.gravity = isTight ? 120.0f : 1200.0f;
    drape.skin = isTight ? 1.5f : 3.0f;
    drape.seconds = isQuick ? 1.0f : 2.5f, drape.bending = 40, drape.friction = 0, drape.selfDistance = 9;
    Drape(cloth, body, drape);
    if (!isQuick) {
        drape.seconds = 3, drape.bending = 0.6f, drape.friction = 0.05f;
        Drape(cloth, body, drape);
        cloth = Refine(cloth);
        drape.seconds = 2.5f, drape.bending = 0.18f, drape.friction = 0.1f, drape.selfDistance = 5;
        drape.pressure = isTight ? 0.0f : cut.kind == Kind::Shirt ? 72.0f : 56.0f;
        Drape(cloth, room.BodyFor(cut.kind, cut.figure, true), drape);
    }
    EvenOut(cloth);
    if (pattern.twinDistance > 0) AddTwin(cloth, pattern.twinDistance);
    return cloth;
}

}  // namespace ostrel::content::garments
