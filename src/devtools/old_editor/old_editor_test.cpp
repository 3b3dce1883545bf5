#include <gmock/gmock.h>

#include "central/manager/manager_test.h"
#include "devtools/old_editor/area_rows.h"
#include "devtools/old_editor/logo_manager_old.h"
#include "devtools/old_editor/old_logo_files.h"
#include "engine/core/log.h"
#include "engine/gfx/codecs.h"
#include "engine/gfx/device.h"
#include "engine/gfx/stage/mesh_renderer.h"
#include "engine/gfx/stage/scene_view.h"
#include "foundation/configuration/app_config.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/foundation_panels.h"
#include "foundation/test_texts.h"
#include "refdata/lettering/font_manager.h"

namespace ostrel {
namespace {

using testing::ElementsAre;
using Kind = Enums::PatchTypeEnum;
using Tool = LogoManagerOLD::State;
using OldLogoFiles::OriginLogoType;
using OldLogoFiles::SetupImageType;

// A flat product of one square metre, with an area in its middle, one at the upper right and one behind.
struct OldEditor : ManagerTest {
    AskedTexts texts;
    LogoManagerOLD& editor = *machine.scene.AddChild("Editor")->Add<LogoManagerOLD>();
    ModalManager* dialogs = nullptr;
    const std::vector<OstrelAreaDescriptor> rows{
        {"X_F1",
         {0, 0, 100, 50},
         "LT",
         "Libel",
         {"Nothing", "Libel"},
         {0, 0, 1, 0, 1, 0, 0, 0.4f, 1},
         {0, 0, 0.2f, 0.2f, 2}},
        {"Y_F1"},
        {"X_F2", {10, 20.5f, 50, 50}, "L", "Nothing", {}, {0.3f, 0.3f, 1, 0, 1, 0, 0, 0.2f, 0}},
        {"X_B1", {0, 0, 50, 50}, "", "", {}, {0, 0, -1, 0, 1, 0, 0, 0.2f, 0}}};

    OldEditor() {
        RegisterFoundationPanels();
        dialogs = ModalManager::Create(machine.scene);
        machine.scene.AddChild("Fonts")->Add<FontManager>();
        editor.isInsideEditingSquare = [](glm::vec2) { return true; };
        Load();
    }
    void Load() {
        engine::Object& model = *machine.scene.AddChild("X");
        model.Add<engine::MeshRenderer>(engine::Mesh::Quad())
            ->SetMaterials({engine::MakeShared<engine::Material>(engine::Shader::Cloth)});
        editor.InitializeItem(model, OstrelType::SHIRT, AreasOfProduct("X", rows), {}, {}, true, nullptr);
        editor.InstantiateProjectors();
        editor.TurnProjectorsOnOff(true);
    }
    ProjectedArea& Area(int id) { return editor.Item()->areas[id]; }
    const std::vector<engine::PatchItem>& Decals() const { return editor.logoProjectorMain.Decals(); }
    void Upload(int id) {
        const std::string path = machine.temporary.Path() + "/logo.png";
        ASSERT_TRUE(engine::WriteFileAtomically(path, engine::EncodePng({8, 8, {255, 0, 0, 255}})));
        machine.pickers.AnswerNext(path);
        editor.AreaClick(id);
        editor.UploadClicked();
        machine.Run(0.2);
    }
    void Point(engine::InputEvent::Kind kind, glm::vec2 partOfScreen) {
        machine.interface.GetInput().Add(
            {.kind = kind, .position = partOfScreen * glm::vec2(machine.interface.Screen())});
        machine.Step();
    }
    void Answer(bool yes) {
        machine.Run(1);
        ASSERT_TRUE(dialogs->IsAsking());
        yes ? dialogs->OnConfirmPressed() : dialogs->OnCancelPressed();
        machine.Run(0.5);
    }
    void EraseAll() {
        editor.GetEraser()->BeginTouch({0.5f, 0.5f});
        editor.GetEraser()->SetTolerance(0.5f);
    }
};

TEST_F(OldEditor, RowsBecomeAreasAndAreasColumns) {
    EXPECT_THAT(editor.Item()->GetAreaNames(), ElementsAre("F1", "F2", "B1"));
    EXPECT_EQ(Area(2).face, FaceEnum::back);
    EXPECT_EQ(Area(0).baseFontId, 4);
    EXPECT_EQ(Area(1).baseFontId, -1);
    EXPECT_THAT(Area(0).availableFonts, ElementsAre(1));
    const AreaColumns columns = ColumnsOf({&Area(1), 1});
    EXPECT_EQ(columns.areas, "10|20.5|50|50\n");
    EXPECT_EQ(columns.projectors, "0.30|0.30|1.00|0.00|1.00|0.00|0.00|0.2|0\n");

    const engine::Picture grid = GridPicture(3, engine::kWhite, engine::kBlack);
    ASSERT_EQ(grid.Height(), 66);
    EXPECT_EQ(grid.At(199, 3).r + grid.At(3, 65).r + grid.At(25, 3).r, 0);
    EXPECT_EQ(grid.At(26, 26).r, 255);
}

TEST_F(OldEditor, OverlappingAreasAreNotGoneThrough) {
    for (int click = 0; click < 2; ++click) {
        editor.DetectClickedAreas({{0, 100}, {1, 105}, {2, 200}});
        EXPECT_THAT(editor.AreasUnderPointer(), ElementsAre(1, 0));
        EXPECT_EQ(editor.SelectedAreaId(), 1);
    }
    editor.DetectClickedAreas({});
    EXPECT_EQ(editor.SelectedAreaId(), 1);
}

TEST_F(OldEditor, ALogoLandsWhereItsProjectorPointsTwoFramesAfterTheRequest) {
    Upload(1);
    ASSERT_EQ(Decals().size(), 1u);
    EXPECT_LT(glm::distance(Decals()[0].clampRect, {0.7f, 0.9f, 0.7f, 0.9f}), 1e-3f);

    const glm::vec4 before = Decals()[0].offScale;
    editor.ApplyZoomStep(-50);
    machine.Step();
    EXPECT_EQ(Decals()[0].offScale, before);
    editor.SetLogosDirty();  // changes nothing
    machine.Step();
    EXPECT_FLOAT_EQ(Decals()[0].offScale.z, 2 * before.z);

    editor.DeleteClicked();
    Upload(2);  // its ray meets nothing
    EXPECT_TRUE(Decals().empty());
}

TEST_F(OldEditor, ALogoShowsOnTheModel) {
    const auto device = engine::Device::CreateOffscreen();
    if (!device) GTEST_SKIP() << "no device";
    Upload(1);
    engine::SceneView view(*editor.Item()->itemObject);
    view.camera = {.position = {0, 0, 2}, .isOrthographic = true, .size = 0.5f};
    const engine::Picture picture = view.TakePicture(100, 100);
    EXPECT_GT(picture.At(80, 80).r, 2 * picture.At(80, 80).g);
    EXPECT_NEAR(picture.At(20, 80).r, picture.At(20, 80).g, 10);
}

TEST_F(OldEditor, ADragCountsTwiceAndEndsAtTheEdge) {
    using Input = engine::InputEvent::Kind;
    Upload(1);
    ASSERT_EQ(editor.GetState(), Tool::move);
    Point(Input::PointerDown, {0.5f, 0.5f});
    Point(Input::PointerMove, {0.55f, 0.5f});
    EXPECT_NEAR(Area(1).pose.position.x, 2 * editor.dragMouseSpeed * 0.05f, 1e-3f);
    Point(Input::PointerMove, {0.95f, 0.5f});
    EXPECT_FLOAT_EQ(Area(1).pose.position.x, 5);
}

TEST_F(OldEditor, OnlyOkKeepsWhatWasErasedAndEveryWayOutEndsTheLoadingMark) {
    int marks = 0;
    editor.onLoading.Add(nullptr, [&](bool isOn) { marks += isOn ? 1 : -1; });
    Upload(1);
    editor.MagicEraserClicked();
    editor.ColorEraserClicked();
    EXPECT_EQ(marks, 1);
    EraseAll();
    editor.ColorEraserClicked();
    EXPECT_EQ(marks, 0);
    EXPECT_TRUE(Area(1).EditedPicture()->Full().IsOpaque());

    editor.MagicEraserClicked();
    EraseAll();
    editor.ColorPickerOkClicked();
    EXPECT_EQ(Area(1).EditedPicture()->Full().At(0, 0).a, 0);

    editor.MagicEraserClicked();
    editor.ColorPickerResetClicked();
    Answer(true);
    editor.ColorPickerOkClicked();
    EXPECT_TRUE(Area(1).EditedPicture()->Full().IsOpaque());
    EXPECT_EQ(marks, 0);
}

TEST_F(OldEditor, SwitchingTheKindAsksWhenSomethingWouldBeLost) {
    Upload(0);
    editor.LayerTypeClick(Kind::text);
    Answer(false);
    EXPECT_TRUE(Area(0).hasLogoGenerated);
    editor.LayerTypeClick(Kind::text);
    Answer(true);
    EXPECT_FALSE(Area(0).EditedPicture());

    editor.LayerTypeClick(Kind::logo);
    editor.LayerTypeClick(Kind::text);  // an empty one takes its base font
    machine.Run(0.3);
    EXPECT_EQ(Area(0).currentFontId, 4);
    EXPECT_EQ(glm::vec2(Area(0).pose.scale), glm::vec2(12, 6));
    EXPECT_EQ(glm::vec2(Area(0).pose.position), glm::vec2(0, 2));  // at the top

    editor.FontClick(13);
    EXPECT_EQ(Area(0).currentFontId, 4);
    editor.FontClick(9);
    EXPECT_FALSE(editor.CheckFontOutlineSupported());
}

TEST_F(OldEditor, ALogoAndATextAreStoredAndComeBack) {
    editor.AreaClick(0);
    editor.LayerTypeClick(Kind::text);
    machine.Run(0.3);
    editor.FontColorClick({.ColorNumber = "02"});
    Upload(1);
    editor.ApplyZoomStep(-30);
    machine.Run(0.2);
    const std::vector<engine::PatchItem> shown = Decals();
    ASSERT_EQ(shown.size(), 2u);

    const ItemClass saved = *editor.Item();
    custom->customID = "abc";
    OldLogoFiles::SaveLogosAndGetFilenames(*editor.Item(), custom, SetupImageType::SHIRT, OriginLogoType::Vector,
                                           &Area(1));
    const std::vector<std::string> files = custom->ShirtLogoFilenames, names = saved.GetAreaNames();
    ASSERT_THAT(files,
                ElementsAre("abc_logo_shirt_gtxt_f1_0.png",
                            AppConfig::Self().identificator_convertedFromVector + "abc_logo_shirt_f2_1.png", ""));

    editor.ResetItemFromScratch(true);
    Load();
    ItemClass& item = *editor.Item();
    item.SetLogoPositions(names, saved.GetLogoPositions());
    item.SetLogoScales(names, saved.GetLogoScales());
    item.SetHasTexts(names, saved.GetHasTexts());
    item.SetFontsIds(names, saved.GetFontIds());
    item.SetFontsTextColorsIds(names, saved.GetFontTextColorIds());
    item.SetLastEditedTypes(names, saved.GetLastEditedType());
    for (int id : {0, 1}) {
        const auto picture = engine::DecodePicture(manager->ReadFile(*bundle, files[id]).bytes);
        editor.ProcessTextureAfterUpload(Area(id), &picture.value(), false, true);
    }
    editor.SetLogosDirty();
    machine.Run(0.2);
    ASSERT_EQ(Decals().size(), 2u);
    for (int id : {0, 1}) {
        EXPECT_EQ(Decals()[id].offScale, shown[id].offScale);
        EXPECT_TRUE(Decals()[id].source->Pixels() == shown[id].source->Pixels());
    }
    EXPECT_TRUE(Area(0).hasTextGenerated);
    EXPECT_EQ(Area(0).currentFontId, 4);
    EXPECT_EQ(Area(0).currentFontTextColorId, "02");
}

TEST_F(OldEditor, RestoredValuesAreCorrected) {
    editor.Item()->SetLastEditedTypes({"F2", "B1", "gone", "F1"}, {Kind::text, Kind::text, Kind::logo});
    EXPECT_THAT(editor.Item()->GetLastEditedType(), ElementsAre(Kind::NONE, Kind::logo, Kind::text));
    editor.Item()->SetFontsIds({"F1", "F2"}, {"3", "x"});
    EXPECT_THAT(editor.Item()->GetFontIds(), ElementsAre("3", "-1", "-1"));
}

TEST_F(OldEditor, ADuplicateGetsFilesUnderItsOwnID) {
    ASSERT_TRUE(manager->SaveLogoCustom(custom, "abc_logo_shirt_f1_0.png", "picture", ""));
    const auto copy = std::make_shared<SavedataCustom>();
    copy->customID = "xyz";
    const std::vector<std::string> names{"ABC_logo_shirt_f1_0.png", "", "xyz_kept.png", "abc_../../out.png"};
    EXPECT_TRUE(OldLogoFiles::Logos_UpdateFilenamesAndCopyFile(custom, names, copy).empty());  // it has no bundle
    bundle->AddCustom(copy);
    EXPECT_THAT(OldLogoFiles::Logos_UpdateFilenamesAndCopyFile(custom, names, copy),
                ElementsAre("xyz_logo_shirt_f1_0.png", "", "xyz_kept.png", ""));
    EXPECT_EQ(manager->ReadFile(*bundle, "xyz_logo_shirt_f1_0.png").bytes, "picture");
}

}  // namespace
}  // namespace ostrel
