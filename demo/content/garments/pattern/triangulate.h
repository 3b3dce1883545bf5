// Fills a paper piece with even triangles whose edges follow its outline and its design lines.
#pragma once
#include "demo/content/garments/pattern/geometry.h"

namespace ostrel::content::garments {

struct FlatMesh {
    Polyline points;                  // the outline first, in the order given
    std::vector<Triangle> triangles;  // counter-clockwise
};

// `outline` is closed and counter-clockwise; `lines` run inside it, and where they start or end on the outline they do
// so on one of its points. Throws std::runtime_error when an outline is too crooked for the spacing.
FlatMesh Triangulate(const Polyline& outline, const std::vector<Polyline>& lines, float spacing);

// Triangles over points in general position, none of whose circles holds another point.
std::vector<Triangle> Delaunay(const Polyline& points);

}  // namespace ostrel::content::garments
