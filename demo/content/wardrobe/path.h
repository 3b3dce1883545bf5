// Closed polygons in garment units: the picture is 1000 wide and 1000 high, y points down.
#pragma once
#include <string_view>
#include <vector>

namespace ostrel::wardrobe {

struct Point {
    float x = 0, y = 0;
};
inline Point operator+(Point a, Point b) {
    return {a.x + b.x, a.y + b.y};
}
inline Point operator-(Point a, Point b) {
    return {a.x - b.x, a.y - b.y};
}
inline bool operator==(Point a, Point b) {
    return a.x == b.x && a.y == b.y;
}
inline Point operator*(Point a, float s) {
    return {a.x * s, a.y * s};
}

using Line = std::vector<Point>;
using Path = std::vector<Line>;

// "M x y L x y C x y x y x y Z", absolute coordinates, curves flattened.
Path ParsePath(std::string_view data);

Path Mirrored(const Path& path);  // left and right exchanged
Path Moved(const Path& path, Point by);
Path Placed(const Path& path, Point at, float scale, float slant = 0);
Path Grown(const Path& path, float by);  // a border for letters: every contour moves outwards
Path Subdivided(const Path& path, float longest);
Path Circle(Point centre, float radius, int corners = 16);

// All contours turn the same way, so that shapes which touch or overlap become one area.
void AddAligned(Path& sum, const Path& path);

}  // namespace ostrel::wardrobe
