#include <gmock/gmock.h>

#include "devtools/aids/color_picker_controller.h"
#include "devtools/aids/data_asset_to_json_converter.h"
#include "devtools/aids/debug_aids.h"
#include "devtools/aids/web_view_folder_management.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/platform/headless.h"

namespace ostrel {
namespace {

struct Aids : testing::Test {
    engine::Headless machine;

    std::string Path(const std::string& name) { return engine::JoinPath(machine.application.FilesFolder(), name); }
    void Write(const std::string& name, const std::string& text) {
        ASSERT_TRUE(engine::WriteFileAtomically(Path(name), text));
    }
};

TEST_F(Aids, ColourTablesAreReadAtTheStart) {
    Write("PantoneC.csv", "100 C|F6EB61|246 235 97\r\n101 C|nonsense|0 0 0\nshort|line\n");
    Write("Madeira.csv", " 100 C \r\n100 C\n999 C\n");
    Write("OstrelColors.csv",
          "Id,Name,Hex,RGB,,\n01,\"White, \"\"pure\"\"\",FFFFFF,255 255 255,,\n02,,FF0000,255 0 0\n03,Short\n");
    auto& tables = *machine.scene.Add<ColorPickerController>();
    tables.compilePantoneSO = tables.compileOstrelSO = true;
    machine.Step();

    ASSERT_EQ(tables.pantoneCColorsList.size(), 2u);
    EXPECT_EQ(tables.pantoneCColorsList[0]->colorPalette, Enums::PatchColorPalette::Madeira);
    EXPECT_EQ(tables.pantoneCColorsList[1]->color, engine::kTransparent);
    EXPECT_EQ(tables.pantoneCColorsList[1]->hex, "nonsense");
    EXPECT_EQ(tables.pantoneMadeiraColorsList.size(), 2u);
    ASSERT_EQ(tables.ostrelColorsList.size(), 2u);
    EXPECT_EQ(tables.ostrelColorsList[0]->color, engine::kWhite);  // the comma in its name shifts nothing
    EXPECT_EQ(tables.ostrelColorsList[1]->rgb, "255 0 0");
    EXPECT_THAT(ColorPickerController::SplitCsvGrid("\"a \"\"b\"\"\",,c")[0], testing::ElementsAre("a \"b\"", "", "c"));
}

TEST_F(Aids, APaletteIsExportedInBothForms) {
    auto& converter = *machine.scene.Add<DataAssetToJsonConverter>();
    converter.SaveIntoJson();
    EXPECT_TRUE(engine::LogBook::Shared().Has(engine::LogLevel::Error, "No scriptable to convert."));

    ColorPaletteSO palette;
    palette.colorsList.push_back({Enums::PatchColorPalette::PantoneC, "151 C", {1, 0.5f, -1, 1}, "FF8000", ""});
    converter.asset = {"Warm", palette};
    converter.customPaletteExportFormat = true;
    Write("Warm.json", "earlier");
    converter.SaveIntoJson();
    EXPECT_EQ(engine::ReadFileOrEmpty(Path("Warm_CustomExport.json")),
              R"({"colorsList":[{"color":"151 C","hex":"#FF8000","R":255,"G":127,"B":0}]})");
    EXPECT_THAT(engine::ReadFileOrEmpty(Path("Warm.json")), testing::HasSubstr(R"("pantoneId":"151 C")"));
    EXPECT_EQ(DataAssetToJsonConverter::ToRGBHex({1, 0.5f, 0, 0.2f}), "#FF7F00");
}

TEST_F(Aids, DeleteCacheClearsOnlyWhatItIsToldTo) {
    const std::string cached = engine::JoinPath(machine.application.DataFolder(), "cache/bundles/a/1");
    auto& label = *machine.interface.AddCanvas(machine.scene, "Canvas").Add<engine::Label>();
    for (const bool cache : {false, true})
        for (const bool preferences : {false, true}) {
            ASSERT_TRUE(engine::WriteFileAtomically(cached, "bundle"));
            machine.application.GetPreferences().SetInt("key", 1);
            machine.scene.Add<DeleteCache>(cache, preferences, label);
            EXPECT_EQ(engine::FileExists(cached), !cache);
            EXPECT_EQ(machine.application.GetPreferences().Has("key"), !preferences);
            machine.Run(4.8);
            EXPECT_EQ(label.Text(), "CLEARING");
            machine.Run(0.4);
            EXPECT_EQ(label.Text(), "CLEAR");
        }
}

TEST_F(Aids, TheWebViewsFolderMovesOnlyOverAnEmptyOne) {
    Write("WebView/plugin", "1");
    ASSERT_TRUE(engine::MakeFolder(Path("WebView~")));
    EXPECT_TRUE(WebViewFolderManagement::ExcludeDirectory(Path("WebView")));
    EXPECT_FALSE(engine::FolderExists(Path("WebView")));

    Write("WebView/newer", "2");
    EXPECT_FALSE(WebViewFolderManagement::IncludeDirectory(Path("WebView")));
    ASSERT_TRUE(engine::DeleteFile(Path("WebView/newer")));
    EXPECT_TRUE(WebViewFolderManagement::IncludeDirectory(Path("WebView")));
    EXPECT_EQ(engine::ReadFileOrEmpty(Path("WebView/plugin")), "1");
}

}  // namespace
}  // namespace ostrel
