#include "engine/scene/shapes.h"

#include <glm/gtc/constants.hpp>

namespace engine {

Shared<Mesh> BoxMesh(glm::vec3 size, glm::vec3 centre) {
    std::vector<MeshVertex> vertices;
    MeshTriangles triangles;
    for (int face = 0; face < 6; ++face) {
        const int axis = face / 2;
        glm::vec3 out(0), across(0);
        out[axis] = face % 2 ? -1 : 1;
        across[(axis + 1) % 3] = 1;
        const glm::vec3 along = glm::cross(out, across);
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3})
            triangles.indices.push_back(static_cast<uint32_t>(vertices.size()) + corner);
        for (const glm::vec2 uv : {glm::vec2{0, 0}, {1, 0}, {1, 1}, {0, 1}})
            vertices.push_back(
                {centre + size * (out * 0.5f + across * (uv.x - 0.5f) + along * (uv.y - 0.5f)), out, uv});
    }
    return MakeShared<Mesh>(std::move(vertices), std::move(triangles));
}

Shared<Mesh> CapsuleMesh(float radius, float height, int axis, glm::vec3 centre) {
    constexpr uint32_t kAround = 24, kRingsOfCap = 7, kRings = 2 * kRingsOfCap;
    const float straight = std::max(height / 2 - radius, 0.0f);
    std::vector<MeshVertex> vertices;
    MeshTriangles triangles;
    for (uint32_t ring = 0; ring < kRings; ++ring) {
        const bool isUpper = ring >= kRingsOfCap;  // both caps have the equator
        const float share = static_cast<float>(ring - isUpper) / (kRings - 2);
        const float rise = glm::pi<float>() * (share - 0.5f), width = ring % (kRings - 1) ? std::cos(rise) : 0;
        for (uint32_t step = 0; step < kAround; ++step) {
            const float turn = glm::two_pi<float>() * static_cast<float>(step) / kAround;
            glm::vec3 out(0), shift(0);
            out[axis % 3] = std::sin(rise);
            out[(axis + 1) % 3] = width * std::cos(turn);
            out[(axis + 2) % 3] = width * std::sin(turn);
            shift[axis % 3] = isUpper ? straight : -straight;
            vertices.push_back({centre + shift + out * radius, out, {turn / glm::two_pi<float>(), share}});
            if (ring == kRings - 1) continue;
            const uint32_t here = ring * kAround + step, beside = ring * kAround + (step + 1) % kAround;
            triangles.indices.insert(triangles.indices.end(),
                                     {here, beside, beside + kAround, here, beside + kAround, here + kAround});
        }
    }
    return MakeShared<Mesh>(std::move(vertices), std::move(triangles));
}

Shared<Material> LitMaterial(const Colour& colour) {
    const auto material = MakeShared<Material>(Shader::Solid);
    material->SetColour("_Color", colour);
    return material;
}

Shared<Material> UnlitMaterial(const Colour& colour) {
    const auto material = MakeShared<Material>(Shader::Picture);
    material->SetColour("_Color", colour);
    material->SetTexture("_MainTex", MakeShared<Texture>(Picture(1, 1, ToPixel(kWhite))));
    return material;
}

}  // namespace engine
