#include "demo/content/garments/model/model.h"

namespace ostrel::content::garments {

int PartBuilder::Add(const Corner& corner) {
    part.positions.push_back(corner.position);
    part.normals.push_back(corner.normal);
    part.coordinates.push_back(corner.sheet * m_scale);
    part.light.push_back(corner.light);
    return int(part.positions.size()) - 1;
}

void PartBuilder::AddQuad(int a, int b, int c, int d) {
    part.triangles.push_back({a, c, b});
    part.triangles.push_back({b, c, d});
}

std::vector<Part> FinishGarment(const Cloth& cloth, const Pattern& pattern) {
    WornCloth worn{cloth, ParticleNormals(cloth), {}};
    worn.light = BakeSkyLight(cloth, worn.normals);
    std::vector<PartBuilder> builders;
    for (size_t area = 0; area < cloth.areas.size(); ++area) builders.emplace_back(int(area), cloth.sheetSize);
    if (pattern.collar) AddFoldedCollar(worn, *pattern.collar, builders[pattern.collar->area]);
    std::vector<std::map<int, int>> known(builders.size());
    for (size_t f = 0; f < cloth.triangles.size(); ++f) {
        PartBuilder& builder = builders[cloth.area[f]];
        Triangle out{};
        for (int e = 0; e < 3; ++e) {
            const int corner = cloth.triangles[f][e], p = cloth.particle[corner];
            auto [at, isNew] = known[cloth.area[f]].try_emplace(corner, 0);
            if (isNew)
                at->second = builder.Add({cloth.position[p], worn.normals[p], cloth.sheet[corner], worn.light[p]});
            out[e] = at->second;
        }
        builder.part.triangles.push_back(out);
    }
    AddHems(worn, builders);
    for (const Trim& trim : pattern.trims) AddTrim(worn, trim, builders[trim.area]);
    for (const Layer& layer : pattern.layers) AddLayer(worn, layer, builders[layer.area]);
    std::vector<Part> parts;
    for (PartBuilder& builder : builders) parts.push_back(std::move(builder.part));
    return parts;
}

void PrintSheet(const Pattern& pattern, Cloth& cloth, std::vector<Part>& parts) {
    if (!pattern.print) return;
    for (Vec2& p : cloth.sheet) p = pattern.print(p);
    for (Part& part : parts) {
        for (Vec2& p : part.coordinates) p = pattern.print(p * pattern.sheetSize) / pattern.sheetSize;
    }
}

}  // namespace ostrel::content::garments
