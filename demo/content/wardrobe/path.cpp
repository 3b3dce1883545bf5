#include "demo/content/wardrobe/path.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <stdexcept>
#include <string>

namespace ostrel::wardrobe {

static float Area(const Line& line) {
    float sum = 0;
    for (size_t i = 0; i < line.size(); ++i) {
        Point a = line[i], b = line[(i + 1) % line.size()];
        sum += a.x * b.y - b.x * a.y;
    }
    return sum / 2;
}

static float Length(Point p) {
    return std::sqrt(p.x * p.x + p.y * p.y);
}

static void AddCurve(Line& line, Point a, Point b, Point c, Point d) {
    int steps = std::clamp(int((Length(b - a) + Length(c - b) + Length(d - c)) / 5), 4, 160);
    for (int i = 1; i <= steps; ++i) {
        float t = float(i) / steps, s = 1 - t;
        line.push_back(a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t));
    }
}

Path ParsePath(std::string_view data) {
    Path path;
    std::string text(data);
    char* at = text.data();
    auto number = [&] {
        char* end = at;
        float value = std::strtof(at, &end);
        if (end == at) throw std::runtime_error("a number is missing in the path: " + text);
        at = end;
        return value;
    };
    auto point = [&] {
        float x = number();
        return Point{x, number()};
    };
    char command = 'M';
    while (true) {
        while (*at == ' ' || *at == ',') ++at;
        if (!*at) return path;
        if (std::isalpha(static_cast<unsigned char>(*at))) command = *at++;
        if (command == 'Z') continue;
        if (command == 'M') {
            path.push_back({point()});
            command = 'L';
            continue;
        }
        if (path.empty()) throw std::runtime_error("a path starts with M: " + text);
        Line& line = path.back();
        if (command == 'L') {
            line.push_back(point());
        } else if (command == 'C') {
            Point b = point(), c = point();
            AddCurve(line, line.back(), b, c, point());
        } else {
            throw std::runtime_error("unknown path command in: " + text);
        }
    }
}

template <class Change>
static Path Changed(const Path& path, Change change) {
    Path result = path;
    for (Line& line : result)
        for (Point& p : line) p = change(p);
    return result;
}

Path Mirrored(const Path& path) {
    return Changed(path, [](Point p) { return Point{1000 - p.x, p.y}; });
}

Path Moved(const Path& path, Point by) {
    return Changed(path, [by](Point p) { return p + by; });
}

Path Placed(const Path& path, Point at, float scale, float slant) {
    return Changed(path, [=](Point p) { return at + Point{p.x - p.y * slant, p.y} * scale; });
}

Path Grown(const Path& path, float by) {
    float outer = 0;
    for (const Line& line : path)
        if (float area = Area(line); std::fabs(area) > std::fabs(outer)) outer = area;
    Path result;
    for (const Line& line : path) {
        Line clean;
        for (Point p : line)
            if (clean.empty() || Length(p - clean.back()) > 0.05f) clean.push_back(p);
        while (clean.size() > 1 && Length(clean.front() - clean.back()) <= 0.05f) clean.pop_back();
        Line& grown = result.emplace_back();
        for (size_t i = 0, n = clean.size(); i < n && n > 2; ++i) {
            Point in = clean[i] - clean[(i + n - 1) % n], out = clean[(i + 1) % n] - clean[i];
            in = in * (1 / Length(in));
            out = out * (1 / Length(out));
            Point across{in.y + out.y, -in.x - out.x};
            float size = Length(across) / 2;  // cosine of half the turn
            float reach = by / std::max(size * size, 0.35f) / 2 * (outer > 0 ? 1 : -1);
            grown.push_back(clean[i] + across * reach);
        }
    }
    return result;
}

Path Subdivided(const Path& path, float longest) {
    Path result;
    for (const Line& line : path) {
        Line& fine = result.emplace_back();
        for (size_t i = 0; i < line.size(); ++i) {
            Point a = line[i], step = line[(i + 1) % line.size()] - a;
            int pieces = std::max(1, int(std::ceil(Length(step) / longest)));
            for (int k = 0; k < pieces; ++k) fine.push_back(a + step * (float(k) / pieces));
        }
    }
    return result;
}

Path Circle(Point centre, float radius, int corners) {
    Line line;
    for (int i = 0; i < corners; ++i) {
        float angle = 6.2831853f * i / corners;
        line.push_back(centre + Point{std::cos(angle), std::sin(angle)} * radius);
    }
    return {line};
}

void AddAligned(Path& sum, const Path& path) {
    for (const Line& line : path) {
        sum.push_back(line);
        if (Area(line) < 0) std::reverse(sum.back().begin(), sum.back().end());
    }
}

}  // namespace ostrel::wardrobe
