#include "demo/content/wardrobe/relief.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <map>
#include <mutex>
#include <sstream>

#include "demo/content/wardrobe/seams.h"

namespace ostrel::wardrobe {
namespace {

using Vector = std::array<float, 3>;

float Dot(const Vector& a, const Vector& b) {
    return a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
}

Vector Unit(Vector v) {
    float length = std::sqrt(Dot(v, v));
    return {v[0] / length, v[1] / length, v[2] / length};
}

template <class Change>
void ForEachPixel(int size, Change change) {
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) change(x, y, size_t(y) * size + x);
}

struct Builder {
    const Shape& shape;
    const int size;
    const float unit;  // pixels in one garment unit
    std::vector<Mask> masks;
    std::vector<int> owner;  // the region that is seen at a pixel, -1 outside
    Field whole;             // 1 inside the garment
    Field folds, height;     // in pixels

    Builder(const Shape& shape, int size)
        : shape(shape), size(size), unit(size / 1000.0f), owner(size_t(size) * size, -1) {
        Path sum;
        for (size_t i = 0; i < shape.regions.size(); ++i) {
            const Path& area = shape.regions[i].area;
            AddAligned(sum, area);
            const Mask& mask = masks.emplace_back(Fill(area, size));
            for (int y = mask.top; y < mask.top + mask.height; ++y)
                for (int x = 0; x < mask.width; ++x)
                    if (mask.Row(y)[x] > 127) owner[size_t(y) * size + mask.left + x] = int(i);
        }
        whole = ToField(Fill(sum, size), size);
    }

    Field Seen(const std::string& start) const {  // where regions with such a name are seen
        Field field(size);
        std::vector<bool> chosen;
        for (const Region& region : shape.regions) chosen.push_back(region.name.starts_with(start));
        for (size_t i = 0; i < owner.size(); ++i) field.values[i] = owner[i] >= 0 && chosen[owner[i]];
        return field;
    }

    void AddVolumes() {
        height = Field(size);
        for (const Volume& volume : shape.volumes) {
            Path area;
            std::istringstream names(volume.regions);
            for (std::string name; names >> name;)
                for (const Region& region : shape.regions)
                    if (name == "*" || name == region.name) AddAligned(area, region.area);
            Field mask = ToField(Fill(area, size), size), near = mask, own = Inflated(area, size);
            if (volume.margin > 0) near = Blurred(mask, volume.margin * unit);
            for (size_t i = 0; i < mask.values.size(); ++i) {
                float pressed = volume.replaces * std::max(mask.values[i], std::min(1.0f, 2 * near.values[i]));
                height.values[i] =
                    height.values[i] * (1 - pressed) + mask.values[i] * own.values[i] * volume.height * unit;
            }
        }
        height = Blurred(height, 3 * unit);
    }

    void AddFold(const Fold& fold) {
        constexpr int kSteps = 20;
        struct Knot {
            Point at;
            float reach, rise;
        } knots[kSteps + 1];
        Point bend = fold.over * 2 - (fold.from + fold.to) * 0.5f;
        float left = 1e9f, right = 0, top = 1e9f, bottom = 0;
        for (int i = 0; i <= kSteps; ++i) {
            float t = float(i) / kSteps, s = 1 - t, taper = std::sin(3.1415927f * (0.05f + 0.9f * t));
            Knot& knot = knots[i];
            knot.at = (fold.from * (s * s) + bend * (2 * s * t) + fold.to * (t * t)) * unit;
            knot.reach = fold.width * unit * (0.55f + 0.5f * taper);
            knot.rise = fold.height * fold.width * 0.21f * unit * taper;
            left = std::min(left, knot.at.x - knot.reach), right = std::max(right, knot.at.x + knot.reach);
            top = std::min(top, knot.at.y - knot.reach), bottom = std::max(bottom, knot.at.y + knot.reach);
        }
        for (int y = std::max(0, int(top)); y <= std::min(size - 1, int(bottom)); ++y)
            for (int x = std::max(0, int(left)); x <= std::min(size - 1, int(right)); ++x) {
                float nearest = 1e9f, reach = 1, rise = 0;
                for (int i = 0; i < kSteps; ++i) {
                    Point a = knots[i].at, d = knots[i + 1].at - a, p = Point{float(x), float(y)} - a;
                    float t = std::clamp((p.x * d.x + p.y * d.y) / (d.x * d.x + d.y * d.y), 0.0f, 1.0f);
                    Point off = p - d * t;
                    float distance = off.x * off.x + off.y * off.y;
                    if (distance >= nearest) continue;
                    nearest = distance;
                    reach = knots[i].reach + (knots[i + 1].reach - knots[i].reach) * t;
                    rise = knots[i].rise + (knots[i + 1].rise - knots[i].rise) * t;
                }
                float rest = std::max(0.0f, 1 - nearest / (reach * reach));
                folds.Row(y)[x] += rise * rest * rest * rest;
            }
    }

    void AddFolds() {
        folds = Field(size);
        int number = 0;
        for (Fold fold : shape.folds) {
            AddFold(fold);
            if (!fold.mirrored) continue;
            ++number;  // the other side differs a little
            for (Point* p : {&fold.from, &fold.over, &fold.to})
                *p = {1000 - p->x + 9 * std::sin(number * 2.1f + fold.width),
                      p->y + 9 * std::cos(number + fold.height)};
            fold.width *= 1.08f;
            fold.height *= 0.92f;
            AddFold(fold);
        }
        unsigned seed = unsigned(shape.regions.size() * 7 + shape.folds.size());
        Field soft = Noise(size, 40 * unit, 70 * unit, seed), ridges = Noise(size, 26 * unit, 46 * unit, seed + 1),
              fine = Noise(size, 9 * unit, 14 * unit, seed + 2);
        for (float& v : ridges.values) v = 1 - std::sqrt(v * v + .06f);
        ridges = Blurred(ridges, 5 * unit);
        for (size_t i = 0; i < folds.values.size(); ++i)
            folds.values[i] += (soft.values[i] * 2.2f + ridges.values[i] * 2.6f + fine.values[i] * 0.28f) * unit;
        for (float& v : folds.values) v *= shape.softness;
    }
};

constexpr int kPushStep = 8;  // pixels between two values of the push

// Knitted ribs on cuffs and hems.
float Ribs(Point ribs, float x, float y) {
    if (ribs.x == 0) return 1;
    float turn = ribs.x * x + ribs.y * y, wave = std::fabs(turn - std::floor(turn) - .5f) * 2;
    return 1 + .16f * (wave * wave * (3 - 2 * wave) - .6f);
}

// Darkening where something lies above: the blurred, shifted shape of what casts the shadow.
Field Shadow(const Field& caster, float sigma, int right, int down) {
    Field soft = Blurred(caster, sigma), moved(caster.size);
    ForEachPixel(caster.size, [&](int x, int y, size_t i) { moved.values[i] = soft.At(x - right, y - down); });
    return moved;
}

}  // namespace

Point Relief::Push(Point at) const {
    at = at * (size / 1000.0f / kPushStep);
    return {pushX.Between(at.x, at.y), pushY.Between(at.x, at.y)};
}

std::shared_ptr<const Relief> MakeRelief(const Shape& shape, int size) {
    Builder cloth(shape, size);
    const float unit = cloth.unit;
    cloth.AddVolumes();
    cloth.AddFolds();
    Seams seams = SewSeams(shape, cloth.owner, size);

    auto relief = std::make_shared<Relief>();
    relief->shape = &shape;
    relief->size = size;

    Field fade = Blurred(cloth.whole, 5 * unit), rim = Blurred(cloth.whole, 22 * unit);
    Field total = cloth.height;
    for (size_t i = 0; i < total.values.size(); ++i) {
        cloth.folds.values[i] += seams.height.values[i];
        total.values[i] += cloth.folds.values[i] * std::clamp(fade.values[i] * 1.3f - 0.3f, 0.0f, 1.0f);
    }
    Field around = Blurred(cloth.folds, 16 * unit), smooth = Blurred(cloth.folds, 5 * unit);

    Field inner = cloth.Seen("inner"), collar = cloth.Seen("collar"), front = cloth.Seen("tubeA");
    for (const char* name : {"topA", "toeA", "heelA"}) {
        Field more = cloth.Seen(name);
        for (size_t i = 0; i < front.values.size(); ++i) front.values[i] += more.values[i];
    }
    Field others = cloth.whole;
    for (size_t i = 0; i < others.values.size(); ++i) others.values[i] *= 1 - inner.values[i];
    Field underCollar = Shadow(collar, 6 * unit, 0, int(5 * unit));
    Field intoNeck = Shadow(others, 12 * unit, 0, -int(6 * unit));
    Field behindSock = Shadow(front, 16 * unit, int(12 * unit), 0);

    const Vector key = Unit({-.55f, -.62f, .85f}), fill = Unit({.8f, -.05f, .62f}), top = Unit({0, -1, .35f});
    const Vector half = Unit({key[0], key[1], key[2] + 1});
    relief->light = relief->gloss = Field(size);
    relief->pushX = relief->pushY = Field(size / kPushStep + 1);
    std::vector<float> flat;
    ForEachPixel(size, [&](int x, int y, size_t i) {
        if (cloth.whole.values[i] <= 0) return;
        auto slope = [&](const Field& f, int dx, int dy) { return (f.At(x + dx, y + dy) - f.At(x - dx, y - dy)) / 2; };
        Vector normal = Unit({-slope(total, 1, 0), -slope(total, 0, 1), 1.35f});
        auto lit = [&](const Vector& from) { return std::max(0.0f, Dot(normal, from)); };
        float shade = .26f + .54f * lit(key) / key[2] + .17f * lit(fill) + .10f * lit(top);
        shade *= std::clamp(1 + (cloth.folds.values[i] - around.values[i]) * .030f / unit, .72f, 1.10f);
        shade *= std::min(1.0f, .70f + .34f * rim.values[i]);
        shade *= 1 - .55f * behindSock.values[i] * (1 - front.values[i]);
        if (inner.values[i] > 0)
            shade = (shade * .56f + .14f * y / size) * (1 - .45f * intoNeck.values[i]);
        else if (collar.values[i] <= 0)
            shade *= 1 - .22f * underCollar.values[i];
        shade *= 1 - seams.dark.values[i];
        if (cloth.owner[i] >= 0) shade *= Ribs(shape.regions[cloth.owner[i]].ribs, x / unit, y / unit);

        float shine = std::max(0.0f, Dot(normal, half)), turned = 1 - normal[2];
        shine *= shine, shine *= shine, shine *= shine;  // to the 24th power
        relief->gloss.values[i] =
            inner.values[i] > 0 ? 0 : .030f * shine * shine * shine + .05f * turned * turned * turned * lit(fill);
        relief->light.values[i] = shade;
        if (x % kPushStep == 0 && y % kPushStep == 0) {
            relief->pushX.Row(y / kPushStep)[x / kPushStep] = slope(smooth, 1, 0) * 8;
            relief->pushY.Row(y / kPushStep)[x / kPushStep] = slope(smooth, 0, 1) * 8;
        }
        if (inner.values[i] <= 0) flat.push_back(shade);
    });
    if (!flat.empty()) {
        auto middle = flat.begin() + std::ptrdiff_t(flat.size() / 2);
        std::nth_element(flat.begin(), middle, flat.end());
        float scale = 1 / *middle;
        for (float& v : relief->light.values) v = std::pow(std::min(v * scale, 1.6f), 1.55f);
    }
    relief->outline.resize(cloth.whole.values.size());
    for (size_t i = 0; i < relief->outline.size(); ++i)
        relief->outline[i] = uint8_t(cloth.whole.values[i] * 255 + 0.5f);
    relief->regions = std::move(cloth.masks);
    return relief;
}

std::shared_ptr<const Relief> SharedRelief(const std::string& shape, int size) {
    struct Entry {
        std::once_flag made;
        std::shared_ptr<const Relief> relief;
    };
    static std::mutex mutex;
    static std::map<std::pair<std::string, int>, Entry> entries;
    Entry* entry;
    {
        std::lock_guard lock(mutex);
        entry = &entries[{shape, size}];
    }
    std::call_once(entry->made, [&] { entry->relief = MakeRelief(FindShape(shape), size); });
    return entry->relief;
}

}  // namespace ostrel::wardrobe
