#include "demo/server/logos/drawing.h"

#include "demo/server/pdf/pdf_writer.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"

namespace ostrel::server {

namespace {

constexpr int side = 400;

std::string Point(float x, float y) {
    return engine::ToText(engine::RoundHalfAway(x, 2)) + ' ' + engine::ToText(engine::RoundHalfAway(y, 2)) + ' ';
}

std::string ToPdfPath(const std::string& path) {
    std::string out, numbers;
    char command = 0;
    const auto finish = [&] {
        if (command == 'M') out += numbers + "m ";
        if (command == 'L') out += numbers + "l ";
        if (command == 'C') out += numbers + "c ";
        numbers.clear();
    };
    for (const std::string& word : engine::Split(path, " ")) {
        if (word.empty()) continue;
        if (!std::isalpha(word[0])) {
            numbers += word + ' ';
            continue;
        }
        finish();
        command = word[0];
        if (command == 'Z') out += "h ";
    }
    return out;
}

}  // namespace

std::string Polygon(const std::vector<std::pair<float, float>>& corners) {
    std::string path;
    for (const auto& [x, y] : corners) path += (path.empty() ? "M " : "L ") + Point(x, y);
    return path + "Z ";
}

std::string Circle(float x, float y, float radius) {
    const float handle = radius * 0.5523f;  // brings a curve within a thousandth of a quarter circle
    return "M " + Point(x, y - radius) + "C " + Point(x + handle, y - radius) + Point(x + radius, y - handle) +
           Point(x + radius, y) + "C " + Point(x + radius, y + handle) + Point(x + handle, y + radius) +
           Point(x, y + radius) + "C " + Point(x - handle, y + radius) + Point(x - radius, y + handle) +
           Point(x - radius, y) + "C " + Point(x - radius, y - handle) + Point(x - handle, y - radius) +
           Point(x, y - radius) + "Z ";
}

std::string Star(float x, float y, float outer, float inner, int points) {
    std::vector<std::pair<float, float>> corners;
    for (int i = 0; i < 2 * points; ++i) {
        const float angle = 3.14159265f * static_cast<float>(i) / static_cast<float>(points);
        const float radius = i % 2 == 0 ? outer : inner;
        corners.emplace_back(x + radius * std::sin(angle), y - radius * std::cos(angle));
    }
    return Polygon(corners);
}

std::string ToSvg(const std::vector<Shape>& shapes) {
    std::string out = R"(<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400" viewBox="0 0 400 400">)";
    for (const Shape& shape : shapes) {
        char colour[8];
        std::snprintf(colour, sizeof colour, "#%06X", shape.colour & 0xFFFFFF);
        out += std::string("\n<path fill=\"") + colour + "\" d=\"" + engine::TrimEnd(shape.path) + "\"/>";
    }
    return out + "\n</svg>\n";
}

std::string ToPdf(const std::vector<Shape>& shapes) {
    std::string content = "1 0 0 -1 0 400 cm\n";
    for (const Shape& shape : shapes) content += PdfWriter::Fill(shape.colour) + ToPdfPath(shape.path) + "f\n";
    PdfWriter writer;
    writer.AddPage(side, side, content);
    return writer.Finish();
}

}  // namespace ostrel::server
