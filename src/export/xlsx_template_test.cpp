#include "export/xlsx_template.h"

#include <gtest/gtest.h>

#include "engine/core/files/archive.h"
#include "engine/core/files/temporary_folder.h"
#include "engine/core/text/text.h"

namespace ostrel {
namespace {

using enum CustomProductType;

class OrderSheet : public testing::Test {
protected:
    OrderSheet() {
        workbook.templatePath = folder / "template.tgz";
        const std::string package =
            engine::WriteTarGzip({{"xl/_rels/workbook.xml.rels", "%wbrels%"},
                                  {"xl/workbook.xml", "%worksheets%"},
                                  {"xl/worksheets/_base_template.xml", "%wsid% %size %sizes 5%"},
                                  {"xl/worksheets/_socks_template.xml", "socks %wsid%"}});
        EXPECT_TRUE(engine::WriteFileAtomically(workbook.templatePath, package));
    }
    std::map<std::string, std::string> Generate() {
        const engine::FileBytes file = workbook.GenerateXlsx();
        EXPECT_TRUE(file) << file.message;
        std::map<std::string, std::string> parts;
        for (auto& entry : engine::ReadArchive(file.bytes).entries) parts[entry.name] = entry.bytes;
        return parts;
    }
    engine::TemporaryFolder folder;
    XlsxTemplate workbook;
};

TEST_F(OrderSheet, HasASheetForEachNameAndGoesOnCounting) {
    workbook.AddSheet("A", SOCKS);
    workbook.AddSheet("B", SOCKS);
    workbook.AddSheet("A", SHIRT);
    auto parts = Generate();
    EXPECT_EQ(parts["xl/worksheets/rID17.xml"], "rID17 %size %sizes 5%");
    EXPECT_EQ(parts["xl/worksheets/rID18.xml"], "socks rID18");
    EXPECT_EQ(parts["xl/workbook.xml"],
              R"(<sheet name="A" sheetId="1" r:id="rID17"/><sheet name="B" sheetId="2" r:id="rID18"/>)");
    EXPECT_TRUE(parts["xl/_rels/workbook.xml.rels"].ends_with("/worksheet\" Target=\"worksheets/rID18.xml\"/>\n"));
    EXPECT_TRUE(Generate()["xl/workbook.xml"].starts_with(R"(<sheet name="A" sheetId="1" r:id="rID19"/>)"));
}

TEST_F(OrderSheet, EscapesValuesAndTakesTheLongerPlaceholder) {
    workbook.AddSheet("A", SHIRT);
    workbook.ReplaceProperty("A", "size", "<M>\x01");
    workbook.ReplaceProperty("A", "sizes", "S & %size");
    EXPECT_EQ(Generate()["xl/worksheets/rID17.xml"], "rID17 &lt;M&gt; S &amp; %size 5%");
}

TEST_F(OrderSheet, MakesEveryNameOneThatOfficeProgramsTake) {
    const std::string thirty(30, 'x');
    const std::vector<std::pair<std::string, std::string>> cases = {
        {"Città & \"<Co>\"", "Città &amp; &quot;&lt;Co&gt;&quot;"},
        {"'a[1]:*?/\\b'", "a1b"},
        {"A1B", "A1B (2)"},
        {"///", "Sheet"},
        {thirty + "èlong", thirty + "è"},
        {thirty + "èlonger", thirty.substr(3) + " (2)"}};
    for (const auto& [given, written] : cases) workbook.AddSheet(given, SHIRT);
    const std::string list = Generate()["xl/workbook.xml"];
    for (const auto& [given, written] : cases) EXPECT_TRUE(engine::Contains(list, "name=\"" + written + "\"")) << given;
}

TEST_F(OrderSheet, NeedsASheetAndATemplate) {
    EXPECT_FALSE(workbook.GenerateXlsx());
    workbook.AddSheet("A", SHIRT);
    ASSERT_TRUE(engine::WriteFileAtomically(workbook.templatePath, "broken"));
    EXPECT_FALSE(workbook.GenerateXlsx());
}

}  // namespace
}  // namespace ostrel
