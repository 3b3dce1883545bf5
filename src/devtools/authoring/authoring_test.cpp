#include <gmock/gmock.h>

#include "devtools/authoring/custom_metadata_editor_manager.h"
#include "devtools/authoring/drawing_import.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/platform/headless.h"

namespace ostrel {
namespace {

using testing::ElementsAre;
using Type = Enums::PatchTypeEnum;
using Alignment = Enums::PatchAlignment;
using Group = CustomMetadata_Hero::HeroGroup;

struct DrawingImport : testing::Test {
    CustomMetadata shirt;
    CustomMetaFromIllustrator drawing;

    DrawingImport() {
        shirt.productType = CustomProductType::SHIRT;
        drawing.productID = "S1";
        drawing.cartamodelloSizeMM = {1000, 500};
    }
    int Import() {  // how many errors there were
        engine::LogBook::Shared().Clear();
        CompileFromIllustratorMeta(shirt, drawing);
        return int(
            std::ranges::count(engine::LogBook::Shared().Lines(), engine::LogLevel::Error, &engine::LogLine::level));
    }
};

TEST_F(DrawingImport, ReadsPatchAreasFromTheirNames) {
    struct Case {
        const char *name, *area;
        Type type;
        Alignment alignment;
        int patches, errors;
    };
    for (const Case& c :
         {Case{"FRONT_L2", "FRONT", Type::logo, Alignment::NONE, 2, 0},
          Case{"BACKNOME_C", "BACKNOME", Type::text, Alignment::CENTER, 1, 0},
          Case{"BACK_NUMERO_R", "BACK", Type::numbers, Alignment::NONE, 1, 0},
          Case{"Leg_r_numero", "Leg", Type::numbers, Alignment::RIGHT, 1, 0},
          Case{"A_TN12", "A", Type::numbers, Alignment::NONE, 12, 0},
          Case{"A_TL", "A", Type::logo, Alignment::NONE, 0, 1}, Case{"A_X1", "A", Type::NONE, Alignment::NONE, 1, 1},
          Case{"FRONT", "FRONT", Type::NONE, Alignment::NONE, 0, 2}}) {
        SCOPED_TRACE(c.name);
        drawing.areePatch = {{c.name, {0.5f, 0.5f}, {0.25f, 0.5f}}};
        EXPECT_EQ(Import(), c.errors);
        ASSERT_EQ(shirt.AreePatch.size(), 1u);
        const CustomMetadata_AreaPatch& area = *shirt.AreePatch[0];
        EXPECT_EQ(area.Name, c.area);
        EXPECT_EQ(area.PatchType, c.type);
        EXPECT_EQ(area.PatchAlignment, c.alignment);
        EXPECT_EQ(area.NumberOfSupportedPatches, c.patches);
        EXPECT_EQ(area.SizeMM, glm::vec2(250, 250));
    }
}

TEST_F(DrawingImport, KeepsWhatWasSetByHandAsLongAsItsNameStays) {
    drawing.areeColore = {{"Body"}, {"Neck"}};
    drawing.heroes = {{"hero_default_bar"}};
    Import();
    for (const auto& area : shirt.AreeColore) area->DefaultColorID = "14";
    shirt.DefaultHeroesData[0]->DefaultColorID = "03";
    shirt.DefaultHeroesData[0]->Group = Group::SIDES;

    drawing.areeColore = {{"Collar_NonConfigurabile"}, {"Body"}};
    drawing.heroes = {{"HERO_DEFAULT_BAR"}};
    EXPECT_EQ(Import(), 0);
    ASSERT_EQ(shirt.AreeColore.size(), 2u);
    EXPECT_EQ(shirt.AreeColore[0]->DefaultColorID, "14");
    EXPECT_TRUE(shirt.AreeColore[0]->IsConfigurable);
    EXPECT_EQ(shirt.AreeColore[1]->DefaultColorID, "01");
    EXPECT_FALSE(shirt.AreeColore[1]->IsConfigurable);
    EXPECT_EQ(shirt.DefaultHeroesData[0]->DefaultColorID, "03");
    EXPECT_EQ(shirt.DefaultHeroesData[0]->Group, Group::BACK);
}

TEST_F(DrawingImport, BuildsTemplatesAnew) {
    shirt.defaultTemplateID = "GONE";
    drawing.templates = {{"SASH", 6, 100}, {"HOOP", 1, 7}};
    drawing.heroes = {{"hero_sash_bar"}};
    EXPECT_EQ(Import(), 2);  // a sixth colour, and no such category
    ASSERT_EQ(shirt.Templates.size(), 3u);
    EXPECT_EQ(shirt.defaultTemplateID, "SOLID");
    EXPECT_TRUE(engine::LogBook::Shared().Has(engine::LogLevel::Warning, "was \"GONE\""));
    EXPECT_THAT(shirt.Templates[1]->DefaultColors, ElementsAre("02", "03", "04", "05", "06", "09"));
    EXPECT_TRUE(shirt.Templates[1]->FrontBackWarning);
    EXPECT_EQ(shirt.Templates[1]->HeroOverrides.size(), 1u);
    EXPECT_EQ(shirt.Templates[2]->Category, Enums::TemplateCategory::NONE);

    shirt.productType = CustomProductType::SOCKS;
    drawing.templates.clear();
    EXPECT_EQ(Import(), 1);
    EXPECT_TRUE(shirt.Templates.empty());
}

TEST_F(DrawingImport, TheManagerAddsWhatNamesSayAndStopsAtABrokenExport) {
    using Category = Enums::AreaColoreCategory;
    engine::Headless machine;
    auto& manager = *machine.scene.Add<CustomMetadataEditorManager>();
    manager.areaColoreAutoCategoryByNameEntries = {{Category::MAIN, {"x", "BODY"}}, {Category::DETAILS, {"bodyside"}}};
    manager.defaultAvailableFonts = {OstrelFontType::LIBEL, OstrelFontType::BIRCH};
    drawing.areeColore = {{"bodySide"}, {"UpperBody"}};
    drawing.heroes = {{"DEFAULT_MANICA"}, {"DEFAULT_manica_fronte"}, {"DEFAULT_other"}};
    drawing.areePatch = {{"A_L1"}, {"B_N1"}};
    const std::string text = engine::json::Write(drawing);
    for (const std::string& each : {text, std::string("{"), text})
        manager.metadataBuildPairing.push_back({engine::json::CopyShared(shirt), each});

    manager.UpdateCustomMetadataFromIllustrator();
    const CustomMetadata& built = *manager.GetMetadataSO("unknown");
    EXPECT_EQ(built.AreeColore[0]->Category, Category::MAIN);
    EXPECT_EQ(built.AreeColore[1]->Category, Category::NONE);
    EXPECT_TRUE(engine::LogBook::Shared().Has(engine::LogLevel::Error, "NONE for area S1 - UpperBody"));
    EXPECT_EQ(built.DefaultHeroesData[0]->Group, Group::SLEEVE);
    EXPECT_EQ(built.DefaultHeroesData[1]->Group, Group::FRONT);
    EXPECT_EQ(built.DefaultHeroesData[2]->Group, Group::BACK);
    EXPECT_TRUE(built.AreePatch[0]->AvailableFonts.empty());
    EXPECT_EQ(built.AreePatch[1]->AvailableFonts, manager.defaultAvailableFonts);
    EXPECT_EQ(built.AreePatch[1]->DefaultFont, OstrelFontType::LIBEL);
    EXPECT_TRUE(manager.metadataBuildPairing[2].metadataSO->AreeColore.empty());
}

}  // namespace
}  // namespace ostrel
