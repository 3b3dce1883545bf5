#include "logos/library/local_logos.h"

#include "logos/library/test_logos.h"

namespace ostrel {
namespace {

struct LocalLogos : LogosTest {
    LocalLogos() { team->GetRelatedFileInfoByFilename("LOGO.png")->FingerPrint = "LOGO"; }

    // A file whose fingerprint is its name without the extension, unless told otherwise.
    void Store(ICloudSave& save, const std::string& name, const std::string& fingerprint = {}) {
        PutInto(save, name, name);
        save.GetRelatedFileInfoByFilename(name)->FingerPrint =
            fingerprint.empty() ? engine::FileStem(name) : fingerprint;
    }
    std::string Offered(ICloudSave& target, const std::string& latest = {}) {
        std::string text;
        for (const LogoInfo& logo : SelectRecentLogos(CompileLogoToViewList(target, latest), 0))
            text += engine::Format("{0}{1}:{2} ", logo.RFI.TryGetOriginalFileName(), logo.VectorOrigin ? "*" : "",
                                   logo.Score);
        return text;
    }
};

TEST_F(LocalLogos, ThoseNearestToTheSaveComeFirst) {
    AddToKit("K.png");
    Store(*kit, "K.png");
    AddToBundle("B.png");
    Store(*bundle, "B.png", "B.png");

    EXPECT_EQ(Offered(*kit), "K.png:7 LOGO.png:1 B.png:1 ");
    EXPECT_EQ(Offered(*team), "LOGO.png:7 K.png:1 B.png:1 ");
    EXPECT_EQ(Offered(*kit, "B"), "B.png:10001 K.png:7 LOGO.png:1 ");
    kit->WFStatus = WorkflowStatus::DELETED;
    EXPECT_EQ(Offered(*bundle), "B.png:7 LOGO.png:1 ");
}

TEST_F(LocalLogos, EachContentIsOfferedOnceAndWithItsVector) {
    AddToKit("SAME.png");
    AddToKit("LIBRARY.png")->originFromLogoLibrary = true;
    AddToKit("ORPHAN.png", "GONE.pdf");
    for (const char* name : {"SAME.png", "LIBRARY.png", "ORPHAN.png"}) Store(*kit, name);
    AddToBundle("SAME.png", "VECTOR.pdf");
    Store(*bundle, "SAME.png", "SAME.png");
    Store(*bundle, "VECTOR.pdf");

    EXPECT_EQ(Offered(*kit), "LOGO.png:1 SAME.png*:1 ");
    EXPECT_EQ(engine::ReadFileOrEmpty(CompileLogoToViewList(*kit, "").at(1).VectorPath), "VECTOR.pdf");
}

TEST_F(LocalLogos, AnAttachmentIsOfferedUntilALogoIsMadeFromIt) {
    const std::string name = engine::Md5Upper("drawing") + ".pdf";
    bundle->AddAttachmentToSaveData("crest.pdf", Put("own/crest.pdf", "drawing"), "", {}, {});
    bundle->UpdateRelatedFileInfos(false);
    Store(*bundle, name);
    EXPECT_EQ(Offered(*bundle), "crest.pdf*:10 LOGO.png:1 ");
    EXPECT_EQ(Offered(*kit), "LOGO.png:1 ");

    AddToBundle("MADE.png", name);
    Store(*bundle, "MADE.png");
    EXPECT_EQ(Offered(*bundle), "MADE.png*:7 LOGO.png:1 ");
}

TEST_F(LocalLogos, TwentyAtMostAndNoneAboveTheLimit) {
    std::vector<LogoInfo> logos(25);
    for (LogoInfo& logo : logos) logo.FilePath = Path("exact");
    Put("exact", std::string(200 * 1024, 'x'));
    logos.back().FilePath = Put("above", std::string(200 * 1024 + 1, 'x'));
    logos.back().Score = 9;

    EXPECT_EQ(SelectRecentLogos(logos, 0).size(), 20u);
    EXPECT_EQ(SelectRecentLogos(logos, 0).front().Score, 0);
    EXPECT_EQ(SelectRecentLogos(logos, 4 << 20).front().Score, 9) << "four gigabytes";
}

}  // namespace
}  // namespace ostrel
