#include "configurator2d/artwork/product_areas.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <glm/common.hpp>

#include "configurator2d/artwork/text_layer.h"
#include "engine/core/records/json.h"
#include "engine/gfx/codecs.h"
#include "engine/gfx/text/font.h"

namespace ostrel {
namespace {

struct ProductAreas : testing::Test {
    using Kind = AreaClass::Kind;

    std::vector<Ostrel2D::Model::VariantArea> rows{{"FRONT", "LT", "0|0", "1|0.5", "0|0|0"},
                                                   {"HIDDEN", "L", "0|0", "0|0", "0|0|0"},
                                                   {"BACK", "N", "0|0.5", "0.9|0.3", "0|0|0"}};
    SavedataUniform uniform;
    std::shared_ptr<engine::FontFace> face = engine::FontFace::Load("data/lettering/NationalPark-Heavy.otf");
    LayerStock stock{
        [](const std::string& name) {
            return DecodeLogoLayer(name == "GONE.png" ? "" : engine::EncodePng(engine::Picture(4, 4)));
        },
        [this](int id) { return LayerStock::Font{id < 7 ? face : nullptr, id != 5}; },
        [](const std::string& number) {
            return number == "09" ? engine::kBlack : number == "01" ? engine::kWhite : std::optional<engine::Colour>();
        }};

    UniformAreaSaveData& Add(const std::string& name, AreaType type, Kind kind = Kind::logo) {
        UniformAreaSaveData& record = *uniform.areas.emplace_back(std::make_shared<UniformAreaSaveData>());
        record.areaName = name;
        record.areaType = type;
        record.logoType = kind;
        return record;
    }
    std::vector<AreaClass> Build(FreeAreaRights rights = {true, true}) {
        return BuildAreas(uniform, rows, rights, stock);
    }
    std::string RecordNames() const {
        std::string names;
        for (const auto& record : uniform.areas) names += record->areaName + " ";
        return names;
    }
};

TEST_F(ProductAreas, RecordsFollowTheCatalogueButFreeAreasAreNeverLost) {
    Add("DROPPED", AreaType::Variant);
    Add("HIDDEN", AreaType::Variant);
    auto& others = Add("FE3", AreaType::FreeArea);
    others.logoFileName = "A.png";
    Add("FE7", AreaType::FreeAreaLab, Kind::NONE);
    Add("BE4", AreaType::FreeArea);
    auto areas = Build({.ofLaboratory = true});
    EXPECT_EQ(RecordNames(), "HIDDEN FE0 FE1 BE0 FRONT BACK ");
    ASSERT_EQ(areas.size(), 5u);
    EXPECT_EQ(areas[1].face, FaceEnum::back);
    EXPECT_TRUE(areas[2].isLocked && areas[2].HasLogo()) << "pictures show it, whoever makes them";
    EXPECT_EQ(areas[3].tag, "FE1");
    EXPECT_FALSE(areas[3].isLocked);
    EXPECT_EQ(areas[3].lastEditedLogoType, Kind::numbers);
    EXPECT_EQ(areas[3].currentFontId, 4);
    EXPECT_NEAR(uniform.GetAreaByName("BACK")->areaPositionInScreenshot.y, 0.645, 0.001);
    const std::string before = engine::json::Write(others);
    areas[2].Clear();
    WriteBack(areas, uniform);
    EXPECT_EQ(engine::json::Write(others), before);
    EXPECT_EQ(Build({.ofUser = true}).size(), 4u) << "the laboratory has withdrawn its areas";

    AddFreeArea(uniform, FaceEnum::front, Kind::text, AreaType::FreeArea);
    EXPECT_EQ(CountFreeAreas(uniform, FaceEnum::front), 3);
    EXPECT_EQ(CountFreeAreas(uniform, FaceEnum::back), 1);

    rows = {rows[1]};
    EXPECT_THAT(Build(), testing::IsEmpty());
    EXPECT_EQ(RecordNames(), "HIDDEN FE0 FE1 BE0 FE2 ");

    for (int i = 0; i < 1000; ++i) Add("FE", AreaType::FreeArea);
    Build();
    EXPECT_EQ(CountFreeAreas(uniform, FaceEnum::front), kMostFreeAreas);
}

TEST_F(ProductAreas, AKindThatIsNotAllowedFallsBack) {
    struct Case {
        const char* letters;
        Kind saved, kind;
    };
    for (const Case& c : {Case{"L", Kind::numbers, Kind::logo}, Case{"NT", Kind::logo, Kind::text},
                          Case{"LI", Kind::text, Kind::initials}, Case{"LTN", Kind::NONE, Kind::numbers},
                          Case{"LT", Kind::logo, Kind::logo}, Case{"", Kind::text, Kind::text}}) {
        uniform = {};
        rows[0].AreaType = c.letters;
        Add("FRONT", AreaType::Variant, c.saved);
        EXPECT_EQ(Build()[0].lastEditedLogoType, c.kind) << c.letters;
    }
}

TEST_F(ProductAreas, PatchDataHoldsForOneLogoAndOneFont) {
    auto areas = Build();
    PlaceLogo(areas[0], engine::Picture(8, 2), "A.png", {false, true, "V.pdf", "crest.pdf", {{}}, "42"});
    GenerateFontTexture(areas[1], 4, stock);
    WriteBack(areas, uniform);
    UniformAreaSaveData &logo = *uniform.areas[0], &number = *uniform.areas[1];
    EXPECT_EQ(logo.logoScale, glm::vec3(20, 5, 1));
    EXPECT_EQ(logo.patchProcessingData->logoLibraryID, "42");
    EXPECT_EQ(logo.patchProcessingData->vectorFileName, "V.pdf");

    logo.patchProcessingData->SKU = "PT-1";
    logo.logoNotes = "Gold thread";
    number.patchProcessingData->fontID = 4;
    number.patchProcessingData->personalizationCodeSR = "LG-1";
    const std::string stored = engine::json::Write(uniform);
    WriteBack(areas = Build(), uniform);
    EXPECT_EQ(engine::json::Write(uniform), stored) << "opened again, and nothing changed";

    PlaceLogo(areas[0], engine::Picture(8, 2), "B.png", {});
    GenerateFontTexture(areas[1], 3, stock);
    WriteBack(areas, uniform);
    EXPECT_FALSE(logo.patchProcessingData->SKU);
    EXPECT_EQ(logo.logoNotes, "");
    EXPECT_EQ(logo.vectorFileName, "");
    EXPECT_EQ(number.patchProcessingData->personalizationCodeSR, "");
    EXPECT_EQ(number.patchProcessingData->fontID, 4);
}

TEST_F(ProductAreas, CodesHoldForOneFontAndItsColours) {
    const struct {
        const char* name;
        std::function<void(AreaClass&)> change;
        bool keepsCode;
    } cases[] = {
        {"nothing", [](auto&) {}, true},
        {"turned", [](auto& area) { area.planeLocalRot = {0, 1, 0, 0}; }, true},
        {"another font", [](auto& area) { area.currentFontId = 6; }, false},
        {"another colour", [](auto& area) { area.currentFontTextColorId = "01"; }, false},
        {"another outline", [](auto& area) { area.currentFontOutlineColorId = "09"; }, false},
        {"no outline, as the font has none", [](auto& area) { area.currentFontOutlineColorId = ""; }, true},
    };
    for (const auto& c : cases) {
        uniform = {};
        UniformAreaSaveData& number = Add("BACK", AreaType::Variant, Kind::numbers);
        number.fontId = 3, number.fontColorId = "09", number.fontOutlineId = "01";
        *number.patchProcessingData = {.fontID = 3, .fontColorID = "09", .personalizationCodeJRTU = "LG-1"};
        auto areas = Build();
        c.change(areas[1]);
        WriteBack(areas, uniform);
        EXPECT_EQ(number.patchProcessingData->personalizationCodeJRTU == "LG-1", c.keepsCode) << c.name;
    }
}

TEST_F(ProductAreas, ALookAtAColourThatLacksAnAreaTakesNothingFromIt) {
    for (const char* area : {"FRONT", "BACK"}) Add(area, AreaType::Variant).logoFileName = "A.png";
    const std::string stored = engine::json::Write(uniform);
    rows = {rows[2]};  // numbers only
    auto areas = Build();
    EXPECT_FALSE(areas[0].HasContent());
    WriteBack(areas, uniform);
    EXPECT_EQ(engine::json::Write(uniform), stored);

    GenerateFontTexture(areas[0], 4, stock);
    WriteBack(areas, uniform);
    EXPECT_EQ(uniform.GetAreaByName("BACK")->logoFileName, "") << "a number has taken its place";
}

TEST_F(ProductAreas, AMissingFileKeepsItsName) {
    Add("FRONT", AreaType::Variant).logoFileName = "GONE.png";
    const auto areas = Build();
    EXPECT_FALSE(areas[0].HasContent());
    WriteBack(areas, uniform);
    EXPECT_EQ(uniform.areas[0]->logoFileName, "GONE.png");
}

TEST_F(ProductAreas, SamplesHaveTheSizeAndColoursOfTheirFont) {
    AreaClass name{.lastEditedLogoType = Kind::text};
    EXPECT_EQ(SampleOf(name, 4).fontSize, 280);
    EXPECT_EQ(SampleOf(name, 3).fontSize, 210);
    name.areaType = AreaType::FreeArea;
    EXPECT_EQ(SampleOf(name, 4).fontSize, 140);
    EXPECT_EQ(SampleOf(name, 3).fontSize, 70);
    EXPECT_FALSE(GenerateFontTexture(name, 7, stock));

    struct Case {
        int font;
        const char *color, *outline, *storedOutline;
        bool hasOutline;
    };
    for (const Case& c : {Case{3, "", "", "01", true}, Case{4, "09", "01", "01", false}, Case{5, "09", "01", "", false},
                          Case{3, "77", "77", "77", false}}) {
        AreaClass area{.lastEditedLogoType = Kind::text,
                       .currentFontTextColorId = c.color,
                       .currentFontOutlineColorId = c.outline};
        ASSERT_TRUE(GenerateFontTexture(area, c.font, stock));
        const engine::Picture& picture = area.logoTexModified->Full();
        EXPECT_GT(std::ranges::count(picture.Pixels(), engine::Pixel{0, 0, 0, 255}), 0) << c.font;
        EXPECT_EQ(std::ranges::count(picture.Pixels(), engine::Pixel{255, 255, 255, 255}) > 0, c.hasOutline) << c.font;
        EXPECT_EQ(area.currentFontOutlineColorId, c.storedOutline) << c.font;
        for (int y = 0; y < picture.Height(); ++y) ASSERT_EQ(picture.At(0, y).a, 0) << "the text is cut";
    }
}

// The shop orders a height. Only what would be wider than its area is lower.
TEST(TextLayer, ANumberIsAsHighAsItsAreaOrAsWide) {
    AreaClass area{.place = {.areaSize = {0.62f, 0.5f}}};
    for (const auto& file : std::filesystem::directory_iterator("data/lettering")) {
        if (file.path().extension() != ".otf" && file.path().extension() != ".ttf") continue;
        const auto font = engine::FontFace::Load(file.path().string());
        for (const char* number : {"1", "7", "10", "88"}) {
            const engine::Picture picture = DrawSample({number, 280}, *font, area, {});
            glm::ivec2 first(picture.Width(), picture.Height()), last(0);
            for (int y = 0; y < picture.Height(); ++y)
                for (int x = 0; x < picture.Width(); ++x)
                    if (picture.At(x, y).a > 0) first = glm::min(first, {x, y}), last = glm::max(last, {x, y});
            const glm::vec2 part = glm::vec2(last - first) / glm::vec2(picture.Width(), picture.Height());
            EXPECT_GT(std::max(part.x, part.y), 0.93f) << file.path() << number;
            EXPECT_TRUE(first.x > 0 && last.x < picture.Width() - 1) << file.path() << number << " is cut";
        }
    }
}

}  // namespace
}  // namespace ostrel
