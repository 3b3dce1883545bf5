#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "demo/server/logos/seed_logos.h"
#include "demo/server/logos/vector_picture.h"
#include "demo/server/pdf/pdf_writer.h"
#include "demo/server/test_client.h"
#include "engine/core/files/archive.h"
#include "engine/core/files/digest.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "engine/platform/process.h"

namespace ostrel::server {
namespace {

using engine::HttpReply;
using testing::HasSubstr;
using testing::Not;

HttpReply Post(BackEnd& backEnd, const std::string& path, const std::string& json) {
    return backEnd.Answer({.method = "POST", .address = path, .body = engine::HttpMultipart{{{"body", json}}}});
}

// What a reader sees: the texts of all pages, with a form feed after each.
std::string TextOf(const std::string& pdf) {
    engine::Process reader({"pdftotext", "-layout", "-", "-"});
    reader.Write(pdf);
    reader.CloseInput();
    return reader.Wait().output;
}

TEST(Documents, MakesABrochureThatOthersCanRead) {
    BackEnd backEnd({});
    const std::string shirt = engine::ToBase64(engine::EncodeJpeg(engine::Picture(40, 40, {200, 16, 46, 255}), 90));
    const std::string document =
        R"({"TeamName":"Caffè (Łódź) FC 東京 🏆","Language":"it","IsDraft":true,"ShowPrices":true,"ThemeId":302,"Setups":[{"Name":"Casa 26",)"
        R"-("CodeFormatted":"CU0000031","Customs":[{"category":4,"numberByCategory":2,"ShirtBodyColors":["Corpo: (02)"],)-"
        R"("CustomFlowInfo":{"ProductInfos":[{"ProductType":1,"ProductQuantity":2}]},)"
        R"("ShirtProductNAME":"Aurora","SetupScreenshotFRONTSHIRT":")" +
        shirt +
        R"("}]}],"Kits":[{"Name":"CL0000008 - Home","SubKits":[{"Name":"Match","SubkitTotalPrice":"--.-- €","Uniforms":[)"
        R"({"Price":"9.90 €","TotalPrice":"2.50 €","Areas":[{"AreaName":"FRONT_HEART","IsEmpty":false,"PatchData":)"
        R"({"price":"2.50 €","widthTagliaUnica":"6.5","heightTagliaUnica":"7","personalizationCodeJRTU":"LG-1"}}]},)"
        R"({"SKU":"AR-01","Name":"Maglia Aria bianca","TotalPrice":"27.40 €","ScreenshotFRONT":")" +
        shirt + R"("}]}]}]})";
    const HttpReply reply = Post(backEnd, "/pdf/create", document);
    EXPECT_EQ(reply.Header("Content-Type"), "application/pdf");
    const std::string text = TextOf(reply.body);
    EXPECT_EQ(std::count(text.begin(), text.end(), '\f'), 3);
    for (const char* part :
         {"Caffè (Łódź) FC", "東京", "🏆", "BOZZA", "Match", "CL0000008 - Home", "Maglia Aria bianca", "27.40 €",
          "Aurora", "9.90 €", "Lato cuore", "6,5 × 7 cm", "LG-1", "Portiere 2", "Corpo: Rosso 02", "Quantità 150–299"})
        EXPECT_THAT(text, HasSubstr(part));
    EXPECT_THAT(text, Not(HasSubstr("--.--")));
    EXPECT_THAT(reply.body, HasSubstr("/Subtype/Image")) << "a design of one garment has its picture";

    std::string withoutPrices = document;
    withoutPrices.replace(withoutPrices.find("\"ShowPrices\":true"), 17, "\"ShowPrices\":false");
    EXPECT_THAT(TextOf(Post(backEnd, "/pdf/create", withoutPrices).body), Not(HasSubstr("27.40")));
    EXPECT_EQ(Post(backEnd, "/pdf/create", "no json").status, 400);
    EXPECT_EQ(backEnd.Answer({.method = "POST", .address = "/pdf/create"}).status, 400);
    EXPECT_THAT((TestClient{backEnd}).Get("/pdf/themes").body,
                HasSubstr(R"("Themes":[{"id":222,"name":"Classic","printable":true,)"));
}

TEST(Documents, EachSizeStandsBesideItsCodeAndEachLogoOnItsGarment) {
    BackEnd backEnd({});
    const auto png = [](int size, engine::Pixel colour) {
        return engine::ToBase64(engine::EncodePng(engine::Picture(size, size, colour)));
    };
    const std::string document =
        R"({"Language":"en","Logos":[{"patchLogoFileName":"white.png","patchLogoFileData":")" +
        png(4, {255, 255, 255, 255}) + R"("}],"Kits":[{"SubKits":[{"Uniforms":[{"Name":"Shirt","ScreenshotFRONT":")" +
        png(40, {20, 40, 75, 255}) +
        R"(","Areas":[{"IsEmpty":false,"LogoImage":"white.png","PatchData":{"sizeEnum":2,"widthSenior":"8.0",)"
        R"("heightSenior":"7.0","personalizationCodeSR":"LG-2","widthJunior":"6.0","heightJunior":"5.0",)"
        R"("personalizationCodeJRTU":"LG-1"}},{"IsEmpty":false,"AreaColors":["Number: 09"],"AreaType":"numbers",)"
        R"("PatchData":{"sizeEnum":1,"heightTagliaUnica":"25.0","personalizationCodeJRTU":"LG-3"}}]}]}]}]})";
    const std::string brochure = Post(backEnd, "/pdf/create", document).body, text = TextOf(brochure);
    for (const char* part : {"Senior 8.0 × 7.0 cm · LG-2", "Junior 6.0 × 5.0 cm · LG-1", "25.0 cm · LG-3"})
        EXPECT_THAT(text, HasSubstr(part));
    EXPECT_THAT(brochure, HasSubstr(PdfWriter::Fill(0x14284B))) << "a white logo is seen";
}

TEST(Documents, ALongNoteGetsPagesOfItsOwn) {
    BackEnd backEnd({});
    std::string note;
    for (int line = 1; line <= 60; ++line) note += "Line " + std::to_string(line) + "\\n";
    const std::string text = TextOf(Post(backEnd, "/pdf/create", R"({"pdfNote":")" + note + "\"}").body);
    EXPECT_EQ(std::count(text.begin(), text.end(), '\f'), 3);
    EXPECT_THAT(text, HasSubstr("Line 60"));
}

TEST(Documents, NamesOfAnyLengthEndInDots) {
    BackEnd backEnd({});
    const std::string name = std::string(300000, 'M'), words = engine::Replace(name, "MM", "M ");
    const std::string document = R"({"TeamName":")" + name + R"(","Kits":[{"Name":")" + words +
                                 R"(","SubKits":[{"Name":")" + name + R"(","Uniforms":[{"Name":")" + words +
                                 R"("}]}]}]})";
    EXPECT_THAT(TextOf(Post(backEnd, "/pdf/create", document).body), HasSubstr("M…"));
}

TEST(Documents, PacksPicturesUnderPlainNames) {
    BackEnd backEnd({});
    const HttpReply reply =
        Post(backEnd, "/export/zip",
             R"({"logos":[{"imageName":"a","context":"default","imageData":"YQ=="},)"
             R"({"imageName":"a","context":"default","imageData":"Yg=="},)"
             R"({"imageName":"../b","context":"/x","imageData":"Yw=="},{"imageName":"none","imageData":""}]})");
    const engine::ArchiveContent content = engine::ReadArchive(reply.body);
    ASSERT_TRUE(content) << content.error;
    std::string names;
    for (const auto& entry : content.entries) names += entry.name + '=' + entry.bytes + ' ';
    EXPECT_EQ(names, "default/a.png=a default/a_2.png=b x/..b.png=c ");
}

}  // namespace
}  // namespace ostrel::server
