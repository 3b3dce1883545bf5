#include "engine/scene/scene_camera.h"
#include "zoltlib/authoring/inspector_attributes.h"
#include "zoltlib/authoring/markers.h"
#include "zoltlib/authoring/zolt_lod_generator.h"
#include "zoltlib/authoring/zolt_mesh_combiner.h"
#include "zoltlib/utilities/test_scene.h"

namespace ostrel {
namespace {

using glm::vec3;
using Authoring = SceneTest;

TEST_F(Authoring, MergedMeshesLieWhereTheirSourcesDo) {
    engine::Object& shelf = Node("shelf", {0, 10, 0});
    engine::Object &first = Cube({1, 0, 0}, &shelf), &red = Cube({0, 2, 0}, &Cube({5, 0, 0}, &shelf));
    red.Get<engine::MeshRenderer>()->SetMaterials({engine::LitMaterial({1, 0, 0, 1})});
    red.Add<engine::BoxCollider>();
    vec3 copied(0);
    engine::Object* merged = ZoltMeshCombiner::Merge(
        {&first, red.Parent()}, [&](auto&, auto& copy) { copied = engine::PositionOf(copy.GetObject()); });
    const auto renderers = engine::ComponentsBelow<engine::MeshRenderer>(*merged);
    ASSERT_EQ(renderers.size(), 1u);
    EXPECT_EQ(renderers[0]->GetMesh()->Triangles().parts, (std::vector<engine::SubMesh>{{0, 72}, {72, 36}}));
    EXPECT_THAT(engine::WorldBounds(renderers).Middle(), IsAt(vec3(3, 11, 0)));
    EXPECT_THAT(copied, IsAt(vec3(5, 12, 0)));
}

TEST_F(Authoring, MergedMeshesStayWithinSixteenBits) {
    constexpr uint32_t kVertices = 30000;
    engine::MeshTriangles triangles;
    for (uint32_t i = 0; i < kVertices; ++i) triangles.indices.push_back(i);
    const auto large = engine::MakeShared<engine::Mesh>(std::vector<engine::MeshVertex>(kVertices), triangles);
    std::vector<engine::Object*> sources;
    for (int i = 0; i < 3; ++i) {
        sources.push_back(&Node("large"));
        sources.back()->Add<engine::MeshRenderer>(large)->SetMaterials({white});
        sources.back()->GetOrAdd<engine::ObjectMarks>()->isStatic = true;
    }
    sources[0]->Add<engine::CapsuleCollider>()->radius = 3;
    sources[1]->Add<engine::MeshCollider>(large);
    engine::Object& merged = *ZoltMeshCombiner::Merge(sources);
    std::vector<size_t> sizes;
    for (const auto* renderer : engine::ComponentsBelow<engine::MeshRenderer>(merged))
        sizes.push_back(renderer->GetMesh()->Vertices().size());
    EXPECT_EQ(sizes, (std::vector<size_t>{2 * kVertices, kVertices}));
    EXPECT_TRUE(merged.Get<engine::ObjectMarks>()->isStatic);
    EXPECT_EQ(merged.GetInChildren<engine::CapsuleCollider>()->radius, 3);
    EXPECT_EQ(merged.GetInChildren<engine::MeshCollider>()->mesh, large);
}

TEST_F(Authoring, APartKeepsTheVerticesThatItUses) {
    std::vector<engine::MeshVertex> vertices(6);
    for (size_t i = 0; i < vertices.size(); ++i) vertices[i].position.x = static_cast<float>(i);
    const auto part =
        ZoltMeshCombiner::RemoveUnusedVertices(engine::Mesh(vertices, {{0, 1, 3, 5, 2, 5}, {{0, 3}, {3, 3}}}), 1);
    ASSERT_EQ(part->Vertices().size(), 2u);
    EXPECT_EQ(part->Vertices()[1].position.x, 2);
    EXPECT_EQ(part->Triangles().indices, (std::vector<uint32_t>{0, 1, 0}));
    EXPECT_EQ(ZoltMeshCombiner::GetTimestamp().size(), 10u);
}

TEST_F(Authoring, LevelsOfDetailFollowTheDistance) {
    engine::Object &tree = Node("tree"), &fine = Cube({}, &tree), &coarse = Cube({}, &tree), &eye = Node("eye");
    eye.Add<engine::SceneCamera>();
    auto& generator = *tree.Add<ZoltLodGenerator>();
    generator.autoAssignRenderers = generator.editorDrawLod = true;
    generator.lodLevels = {{0.3f}, {0.1f}, {0.01f}};
    generator.OnValidate();
    EXPECT_EQ(generator.lodLevels[0].label, "V: 0.3 | FTW: 0");
    generator.GenerateLODS();
    for (const auto& [distance, shown] : {std::pair{2, 1}, {5, 2}, {50, 2}, {500, 0}}) {
        eye.GetTransform().position.z = static_cast<float>(-distance);
        Step();
        EXPECT_EQ(fine.Get<engine::MeshRenderer>()->IsEnabled() + 2 * coarse.Get<engine::MeshRenderer>()->IsEnabled(),
                  shown)
            << distance;
    }
    EXPECT_THAT(engine::PositionOf(*machine.scene.Find("_textLOD")), IsAt(vec3(0, 0.5f, 0)));
}

TEST_F(Authoring, APivotAdoptsItsTargetAndAGizmoShowsWhileEdited) {
    engine::Object &cube = Cube({1, 2, 3}), &pivot = Node("pivot", {9, 9, 9});
    Add<EditorParentPivot>(pivot, [&](auto& tool) {
        tool.target = &cube;
        tool.pivotMode = EditorParentPivot::PivotMode::Bottom;
        tool.parentMode = EditorParentPivot::ParentingMode::SelfParentOfTarget;
    }).CenterAndParent();
    EXPECT_THAT(cube.GetTransform().position, IsAt(vec3(-8, 0.5f, -6)));
    EXPECT_FALSE(pivot.Get<EditorParentPivot>());

    engine::SceneSettings::Of(machine.world).isEdited = true;
    Add<ZoltDrawCustomGizmo>(pivot, [](auto& gizmo) { gizmo.drawAxis = gizmo.drawVerticalBeacon = true; });
    Step(2);
    EXPECT_EQ(engine::SceneSettings::Self()->Lines().size(), 4u);
    auto& gizmo = *Node("marked", {0, 7, 0}).Add<ZoltDrawCustomGizmo>();
    gizmo.drawText = gizmo.drawWireframe = true;
    gizmo.wireFrametype = ZoltDrawCustomGizmo::WireFrameType::Cube;
    gizmo.OnValidate();
    EXPECT_TRUE(gizmo.textIsObjName);
    Step(2);
    EXPECT_EQ(engine::SceneSettings::Self()->Lines().size(), 4u + 36);
    EXPECT_NEAR(engine::SceneSettings::Self()->Lines().back().from.y, 7, 0.5f + 1e-5f);
}

TEST_F(Authoring, AttributesTidyTheirArguments) {
    Node("sample").Add<InspectorButton_Sample>()->OnButtonClicked2();
    EXPECT_TRUE(Logged("Clicked2!"));
    EXPECT_EQ(InvertLabelAttribute(120).fieldWidthPercent, 95);
    EXPECT_EQ(SeparatorAttribute("debug").textCol, SeparatorAttribute::debugColor);
    EXPECT_FLOAT_EQ(SeparatorAttribute("", 300, 0, 0, 0).textCol.r, 44.0f / 255);
    EXPECT_EQ(ShowOnValueAttribute("mode", 2, "").showOnIntValues, std::vector{2});
    EXPECT_EQ(ShowOnValueAttribute("mode", "Speed", {1, 2}).showOnIntValues, (std::vector{1, 2}));
    EXPECT_TRUE(ShowOnValueAttribute("isOn", true, "").showOnBoolValue);
    EXPECT_EQ(InspectorButtonAttribute{"Reset"}.buttonTitle, "Reset");
}

}  // namespace
}  // namespace ostrel
