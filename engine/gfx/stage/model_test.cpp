#include "engine/gfx/stage/model.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

Shared<Mesh> Hill(int edge) {  // a bumpy sheet in two parts
    std::vector<MeshVertex> vertices;
    MeshTriangles triangles;
    for (int y = 0; y <= edge; ++y)
        for (int x = 0; x <= edge; ++x) {
            const glm::vec2 uv = glm::vec2(x, y) / static_cast<float>(edge);
            vertices.push_back({{uv.x, uv.y, 0.1f * std::sin(uv.x * 5) * uv.y}, {0, 0, 1}, uv, {x, y, 0, 255}});
        }
    for (int y = 0; y < edge; ++y)
        for (int x = 0; x < edge; ++x) {
            const auto a = static_cast<uint32_t>(y * (edge + 1) + x), b = a + static_cast<uint32_t>(edge) + 1;
            for (uint32_t corner : {a, a + 1, b + 1, a, b + 1, b}) triangles.indices.push_back(corner);
        }
    const auto half = static_cast<uint32_t>(triangles.indices.size() / 6 * 3);
    triangles.parts = {{0, half}, {half, static_cast<uint32_t>(triangles.indices.size()) - half}};
    return MakeShared<Mesh>(std::move(vertices), std::move(triangles));
}

void Fill(Model& model) {
    model.nodes.push_back({"SHIRT_BODY", -1, {0, 1.25f, -0.5f}, {0.5f, 0.5f, 0.5f, 0.5f}, {1, 2, 1}, Hill(8)});
    model.nodes.push_back({"SHIRT_\"È\"", 0, {}, {1, 0, 0, 0}, glm::vec3(1), Mesh::Quad(2, 1)});
    model.nodes.push_back({"SHIRT_CUFFS", -1, {}, {1, 0, 0, 0}, glm::vec3(1), model.nodes[0].mesh});
    model.nodes.push_back({"EMPTY", 2});
}

TEST(Model, SurvivesARoundTrip) {
    Model model;
    Fill(model);
    const std::string file = WriteGlb(model);
    std::string error;
    const Shared<Model> read = ReadGlb(file, &error);
    ASSERT_TRUE(read) << error;
    ASSERT_EQ(read->nodes.size(), 4u);
    for (size_t i = 0; i < 4; ++i) {
        const ModelNode &was = model.nodes[i], &is = read->nodes[i];
        EXPECT_EQ(is.name, was.name);
        EXPECT_EQ(is.parent, was.parent);
        EXPECT_EQ(read->PlaceOf(is), model.PlaceOf(was));
        ASSERT_EQ(bool(is.mesh), bool(was.mesh));
        if (!was.mesh) continue;
        EXPECT_EQ(is.mesh->Triangles(), was.mesh->Triangles());
        for (size_t v = 0; v < was.mesh->Vertices().size(); ++v) {
            const MeshVertex &a = is.mesh->Vertices()[v], &b = was.mesh->Vertices()[v];
            EXPECT_EQ(std::tie(a.position, a.normal, a.colour), std::tie(b.position, b.normal, b.colour));
            EXPECT_NEAR(glm::distance(a.uv, b.uv), 0, 1e-6f);
        }
    }
    EXPECT_EQ(read->nodes[0].mesh, read->nodes[2].mesh) << "one mesh, used twice";
    EXPECT_EQ(WriteGlb(*read), file);
}

// Files come from a server: whatever is in them, reading ends with a model that can be drawn or with a reason.
TEST(Model, SurvivesDamagedFiles) {
    Model model;
    Fill(model);
    const std::string file = WriteGlb(model);
    uint32_t random = 7;
    auto next = [&](size_t below) { return (random = random * 1664525 + 1013904223) / 65536 % below; };
    int refused = 0;
    for (int round = 0; round < 4000; ++round) {
        std::string damaged = file;
        const size_t description = 20 + 1500;  // most of the JSON: that is where the traps are
        for (size_t hits = 1 + next(3); hits--;) {
            const size_t at = next(round % 4 ? description : damaged.size());
            if (next(3))
                damaged[at] = "0123456789-,\"]}"[next(15)];
            else
                damaged[at] = static_cast<char>(next(256));
        }
        if (round % 5 == 0) damaged.resize(next(damaged.size()));
        std::string error;
        const Shared<Model> read = ReadGlb(damaged, &error);
        refused += !read;
        EXPECT_EQ(error.empty(), bool(read));
        if (!read) continue;
        for (const ModelNode& node : read->nodes)
            if (node.mesh) {
                for (uint32_t index : node.mesh->Triangles().indices) ASSERT_LT(index, node.mesh->Vertices().size());
                node.mesh->LightTriangles();
            }
    }
    EXPECT_GT(refused, 1000);
    EXPECT_FALSE(ReadGlb(""));
}

TEST(Mesh, HasALighterShapeWithTheSameEdges) {
    const Shared<Mesh> mesh = Hill(40);
    const MeshTriangles& light = mesh->LightTriangles();
    EXPECT_LT(light.indices.size(), mesh->Triangles().indices.size() / 2);
    ASSERT_EQ(light.parts.size(), 2u);
    EXPECT_EQ(light.parts[1].first + light.parts[1].count, light.indices.size());
    Bounds bounds;
    for (uint32_t index : light.indices) bounds.Add(mesh->Vertices()[index].position);
    EXPECT_NEAR(glm::distance(bounds.min, mesh->GetBounds().min), 0, 0.01f);
}

TEST(Mesh, IsHitByRays) {
    const Shared<Mesh> quad = Mesh::Quad(2, 1);
    struct Case {
        const char* name;
        Ray ray;
        float farthest;
        std::optional<glm::vec2> uv;
    };
    const Case cases[] = {
        {"from the front", {{0.5f, 0.25f, 3}, {0, 0, -1}}, 10, glm::vec2{0.75f, 0.75f}},
        {"from behind", {{-1, 0, -3}, {0, 0, 1}}, 10, glm::vec2{0, 0.5f}},
        {"beside it", {{1.1f, 0, 3}, {0, 0, -1}}, 10, {}},
        {"away from it", {{0, 0, 3}, {0, 0, 1}}, 10, {}},
        {"too far", {{0, 0, 3}, {0, 0, -1}}, 2.9f, {}},
        {"along it", {{-3, 0, 0}, {1, 0, 0}}, 10, {}},
    };
    for (const Case& c : cases) {
        const auto hit = quad->Hit(c.ray, c.farthest);
        ASSERT_EQ(bool(hit), bool(c.uv)) << c.name;
        if (!hit) continue;
        EXPECT_NEAR(glm::distance(hit->uv, *c.uv), 0, 1e-5f) << c.name;
        EXPECT_FLOAT_EQ(hit->distance, 3) << c.name;
        EXPECT_EQ(hit->normal, glm::vec3(0, 0, 1)) << c.name;
    }
}

}  // namespace
}  // namespace engine
