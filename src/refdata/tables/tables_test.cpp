#include <gmock/gmock.h>

#include "refdata/test_world.h"

namespace ostrel {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

using Helper = DatabaseDictionariesHelper;

class ReferenceTablesTest : public testing::Test, public ReferenceWorld {};

TEST_F(ReferenceTablesTest, ShippedRowsCanBeLookedUp) {
    EXPECT_FALSE(HasError("")) << engine::LogBook::Shared().Lines().back().text;
    ASSERT_TRUE(Helper::ProductsDictionary().Contains("SH101"));
    const OstrelProductDescriptor& shirt = *Helper::GetProductDescriptorFromID("SH101");
    EXPECT_EQ(shirt.SportID, OstrelSport::FOOTBALL);
    EXPECT_EQ(shirt.GetCustomProductType(), CustomProductType::SHIRT);
    EXPECT_FALSE(Helper::GetProductDescriptorFromID(""));
    EXPECT_EQ(Helper::TotalLooksDictionary().Find("TL1")->DefaultVariants.Get("FAM01"), "AR-02");
    EXPECT_EQ(Helper::CustomFlowExtraInfoDictionary().Find("SH101")->GetExtraInfoEntryByCode("AM-0757")->IsAvailable,
              true);
    EXPECT_THAT(Helper::GetAreasByProductID("sh101"), Not(IsEmpty()));
    EXPECT_EQ(Helper::FontName("7"), "Final Frontier");
    EXPECT_EQ(Helper::FontName("13"), "");
}

TEST_F(ReferenceTablesTest, ARepeatedIdKeepsItsFirstRow) {
    EXPECT_EQ(Fill("Colors", "COLORNUMBER,HEX,RGB\n01,FFFFFF,255|255|255\n02,AA0000,1|2\n01,000000,0|0|0"), "");
    EXPECT_EQ(Helper::ColorsDictionary().Find("01")->HEX, "FFFFFF");
    EXPECT_THAT(Helper::ColorsDictionary().Find("02")->RGB, ElementsAre(0, 0, 0)) << "two numbers are no colour";
    EXPECT_TRUE(HasError("Key 01 already present."));
}

TEST_F(ReferenceTablesTest, CellsOfProducts) {
    const std::string columns =
        "ProductID,Name,NameText,Status,SportID,TypeID,Gender,DefaultCamera,ScreenshotType,BodyColors,"
        "BodyColorPalettes,"
        "BodyCameras,BodyNames,NeckColors,NeckColorPalettes,NeckCameras,NeckNames,HeroColors,HeroColorPalettes,"
        "HeroNames,HeroCameras,TemplateIDs,Fitting,Material,Fabric,Neck,Size,BasicColors,Areas,DesignLimitType,"
        "MaxLogos\n";
    const auto row = [](const std::string& sport, const std::string& maxLogos) {
        return " P1 ,N,T,Online," + sport + ",POLO,2,,SHIRTNORMAL,3| 5 |x,05 | 06,,,,,,,,,,,,F,M,F,N,S,01,,NONE," +
               maxLogos;
    };
    struct Case {
        const char* sport;
        OstrelSport read;
    };
    for (const Case& c : {Case{"SOCCER", OstrelSport::FOOTBALL}, Case{"FOOTBALL", OstrelSport::AMERICAN_FOOTBALL},
                          Case{"RUNNING", OstrelSport::ATHLETICS}, Case{"SOCCER_2D", OstrelSport::SOCCER_2D},
                          Case{"26", OstrelSport::PADEL}}) {
        ASSERT_EQ(Fill("Products", columns + row(c.sport, "4")), "") << c.sport;
        EXPECT_EQ(Helper::GetProductDescriptorFromID("P1")->SportID, c.read) << c.sport;
    }
    const OstrelProductDescriptor& product = *Helper::GetProductDescriptorFromID("P1");
    EXPECT_THAT(product.BodyColors, ElementsAre(3, 5, 0));
    EXPECT_THAT(product.BodyColorPalettes, ElementsAre("05 ", " 06"));
    EXPECT_THAT(product.NeckColors, IsEmpty());
    EXPECT_THAT(product.TemplateIDs, ElementsAre(""));
    EXPECT_EQ(product.Gender, OstrelGender::ANY);
    EXPECT_EQ(product.GetCustomProductType(), CustomProductType::SHIRT);

    for (const std::string& bad : {row("soccer", "4"), row("SOCCER", ""), std::string("P1,N,T")}) {
        EXPECT_NE(Fill("Products", columns + bad), "") << bad;
        EXPECT_TRUE(HasError("OstrelProducts parse exception "));
        EXPECT_THAT(Helper::ProductsDictionary().Rows(), IsEmpty());
    }
}

TEST_F(ReferenceTablesTest, TemplatesAndTotalLooks) {
    ASSERT_EQ(Fill("Templates",
                   "ProductIDTemplateID,TemplateText,OffsetHero,ScaleHero,TemplateColors,FrontBackWarning\n"
                   "T1,One,1.5|-2,1|1|1,2, YeS "),
              "");
    const OstrelTemplateDescriptor& design = *Helper::TemplatesDictionary().Find("T1");
    EXPECT_EQ(design.OffsetHero, glm::vec2(1.5f, -2));
    EXPECT_EQ(design.ScaleHero, glm::vec2(0, 0));
    EXPECT_TRUE(design.hasFrontBackWarning);

    ASSERT_EQ(Fill("TotalLooks",
                   "TotalLook,FamilyID,SKU,FilterOrder,Name_en\nTL,A,A-1,1,Look\nTL,B,B-1,2,Look\nTL,A,A-2,3,Last"),
              "");
    ASSERT_THAT(Helper::TotalLooksDictionary().Rows(), SizeIs(1));
    const OstrelTotalLookDescriptor& look = Helper::TotalLooksDictionary().Rows()[0];
    EXPECT_THAT(look.DefaultVariants._keys, ElementsAre("A", "B"));
    EXPECT_THAT(look.DefaultVariants._values, ElementsAre("A-2", "B-1"));
    EXPECT_EQ(look.FilterOrder, 3);
    EXPECT_EQ(look.TranslatedTotalLookNames.Get("en"), "Last");
}

TEST_F(ReferenceTablesTest, LimitsOfLogoSizes) {
    ASSERT_EQ(Fill("CustomAreaLogoConstraints",
                   "ProductIDAreaID,MIN_WIDTH,MAX_WIDTH,MIN_HEIGHT,MAX_HEIGHT\n"
                   "SH_1_Front,5,10,0,0\nSH_1_Front,1,1,1,1\nSH_1_Back,9,8,0,0\nSH_1_Low,0,0,3,0\nSH_1_,1,2,1,2\n"
                   "SH_1_Side,1,2"),
              "")
        << "rows that say nothing useful do not stop the load";
    const CustomProductConstraintsDescriptor& limits = *Helper::CustomFlowConstraintsDictionary().Find("SH_1");
    ASSERT_THAT(limits.AreaContraints, SizeIs(1));
    const CustomAreaLogoContraints& front = *limits.TryGetConstraintsOnArea("Front");
    const std::pair<float, bool> widths[] = {{0, true}, {5, false}, {5.1f, true}, {10, true}, {10.1f, false}};
    for (const auto& [width, fits] : widths) EXPECT_EQ(front.IsWidthCompatible(width), fits) << width;
    EXPECT_TRUE(front.IsHeightCompatible(1000)) << "without a largest height there is no limit";
}

TEST_F(ReferenceTablesTest, ExtrasNeedTheirTiersFirst) {
    const std::string columns = "ProductID,Status,TypeID,ManicheLunghe\n", tiers = "RULE_TIER_DATA,,,TIER2\n";
    EXPECT_EQ(Fill("CustomFlowExtraInfos", columns + tiers + "SH,Online,SHIRT,Yes\nST,Online,SHORTS,yes"), "");
    const auto& extras = Helper::CustomFlowExtraInfoDictionary();
    EXPECT_TRUE(extras.Find("SH")->GetExtraInfoEntryByCode("ManicheLunghe")->IsAvailable);
    EXPECT_EQ(extras.Find("SH")->GetExtraInfoEntryByCode("ManicheLunghe")->AvailableFromTier,
              CustomProductOrderQuantity::TIER2);
    EXPECT_FALSE(extras.Find("ST")->GetExtraInfoEntryByCode("ManicheLunghe")->IsAvailable);
    EXPECT_EQ(Fill("CustomFlowExtraInfos", columns + "SH,Online,SHIRT,Yes\n" + tiers), "");
    EXPECT_TRUE(extras.IsUnread("SH"));
    EXPECT_NE(Fill("CustomFlowExtraInfos", columns + "SH,Online,SHIRT,Yes"), "");
}

TEST_F(ReferenceTablesTest, ReplacedProducts) {
    ASSERT_EQ(
        Fill("CatalogSKUUpdate",
             "LongSKUName,LegacySKU,NewSKU,UpdateDate\nDue,A,B,26/12/2026\nShort,S,T,1/6/24\nLater,C,D,27/12/2026\n"
             "Chain,B,E,01/01/2099\nAgain,A,Z,01/01/2020\nNo date,N,M,soon\n"),
        "");
    struct Case {
        const char *sku, *today;
    };
    for (const Case& c : {Case{"A", "B"}, Case{"S", "T"}, Case{"C", "C"}, Case{"B", "B"}, Case{"N", "N"}, Case{"", ""}})
        EXPECT_EQ(SKUUpdateHandler::GetUpdatedUniformSKU(c.sku), c.today) << c.sku;
    std::string legacy;
    EXPECT_TRUE(SKUUpdateHandler::ContainsUpdatedSKU("D", legacy)) << "whatever the date";
    EXPECT_EQ(legacy, "C");
    EXPECT_FALSE(SKUUpdateHandler::ContainsUpdatedSKU("Z", legacy)) << "the first row of a SKU counts";
}

TEST_F(ReferenceTablesTest, OnlyALineThatMayNameAProductLeavesItUnread) {
    const std::string columns = "LongSKUName,LegacySKU,NewSKU,UpdateDate\n", due = "Due,A,B,26/12/2026\n";
    struct Case {
        std::string lines;
        bool isOldUnread, isAnyUnread;
    };
    for (const Case& c : {Case{",,,\n" + due, false, false}, Case{"Name,OLD,NEW\n" + due, false, false},
                          Case{"Name,OLD,NEW,\n" + due, false, false}, Case{"Name,OLD\n" + due, false, false},
                          Case{due + "Name,OLD,NEW", false, false}, Case{"Name,OLD,NEW,soon\n" + due, true, false},
                          Case{due + "Name,OL", true, true}, Case{due + "Na", true, true}}) {
        EXPECT_EQ(Fill("CatalogSKUUpdate", columns + c.lines), "");
        const auto& updates = Helper::CatalogSKUUpdatesDictionary();
        EXPECT_TRUE(updates.Contains("A")) << c.lines;
        EXPECT_EQ(std::pair(updates.IsUnread("OLD"), updates.IsUnread("C")), std::pair(c.isOldUnread, c.isAnyUnread))
            << c.lines;
        EXPECT_EQ(HasError(""), c.isOldUnread) << c.lines;
    }
}

TEST_F(ReferenceTablesTest, ProductsToWearTogether) {
    const auto count = [](const char* id, OstrelType role) {
        return Helper::CheckAbbinableProducts(*Helper::GetProductDescriptorFromID(id), role).size();
    };
    EXPECT_EQ(count("SH101", OstrelType::SHIRT), 0u);
    EXPECT_EQ(count("SH101", OstrelType::SHORTS), 2u) << "of the same sport and gender";
    EXPECT_EQ(count("ST201", OstrelType::SHIRT), 2u) << "without the one that is offline";
    EXPECT_EQ(count("ST201", OstrelType::SHORTS), 0u);
    EXPECT_EQ(count("ST201", OstrelType::POLO), 0u);
}

TEST(DateFormats, FollowTheText) {
    engine::World world;
    struct Case {
        const char *date, *format;
    };
    for (const Case& c : {Case{"01/06/2024", "dd/MM/yyyy"}, Case{"1/6/2024 ", "d/M/yyyy"}, Case{"1/1/11", "d/M/yy"},
                          Case{"1/1/1", ""}, Case{"", ""}, Case{"01-06-2024", ""}, Case{"1/2/3/2024", ""}}) {
        bool isValid = false;
        EXPECT_EQ(DateUtils::GetDateFormatFromDateString(c.date, isValid), c.format) << c.date;
        EXPECT_EQ(isValid, *c.format != 0) << c.date;
    }
}

}  // namespace
}  // namespace ostrel
