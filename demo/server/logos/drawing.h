#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace ostrel::server {

/// A closed outline in the notation of SVG (M, L, C and Z with absolute numbers), filled with one colour.
struct Shape {
    uint32_t colour;
    std::string path;
};

std::string Circle(float x, float y, float radius);
std::string Star(float x, float y, float outer, float inner, int points);
std::string Polygon(const std::vector<std::pair<float, float>>& corners);

/// The same drawing as a file of either kind, on a square of 400 units whose y axis points down.
std::string ToSvg(const std::vector<Shape>& shapes);
std::string ToPdf(const std::vector<Shape>& shapes);

}  // namespace ostrel::server
