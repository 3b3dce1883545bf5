// The cut cloth of one garment: flat triangles on the pattern sheet, sewn by sharing particles.
#pragma once
#include "demo/content/garments/pattern/pattern.h"

namespace ostrel::content::garments {

struct Cloth {
    float sheetSize = 0;              // edge of the square pattern sheet
    std::vector<Vec2> sheet;          // corners of triangles on the sheet, from its lower left
    std::vector<int> particle;        // the point of cloth that a corner belongs to; sewn edges share it
    std::vector<Triangle> triangles;  // corners, counter-clockwise seen from outside the garment
    std::vector<int> area;            // colour area of each triangle
    std::vector<int> piece;           // paper piece of each triangle
    std::vector<ColourArea> areas;
    std::vector<PieceFrame> frames;  // of each piece
    std::vector<Vec3> position;      // of each particle
    std::vector<float> stiffness;    // of each particle against bending: 1 jersey, more for ribs
    std::vector<char> held;          // particles that stay at their height: a waistband does not slip

    Vec3 At(int corner) const { return position[particle[corner]]; }
    std::pair<int, int> Edge(const Triangle& t, int e) const {  // as particles, the lower number first
        return std::minmax(particle[t[e]], particle[t[(e + 1) % 3]]);
    }
};

Cloth Sew(const Pattern&);

// Splits every triangle into four: a first drape on few triangles finds the shape, later ones its folds.
Cloth Refine(const Cloth& coarse);

// Adds the mirrored garment beside this one, both on the sheet and in the world: a pair of socks.
void AddTwin(Cloth&, float distance);

// Takes the solver's last unevenness out of the cloth, so that stripes run straight over it, and irons pleats that are
// too sharp for the triangles.
void EvenOut(Cloth&);

// Takes folds out of the cloth and keeps its roundness; `share` tells for each particle how much of that it gets.
void Soften(Cloth&, const std::vector<float>& share);

std::vector<Vec3> ParticleNormals(const Cloth&);

}  // namespace ostrel::content::garments
