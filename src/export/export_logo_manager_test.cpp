#include "export/export_logo_manager.h"

#include "central/manager/fake_kit_builder.h"
#include "export/payload/export_images.h"
#include "export/test_exports.h"
#include "startup/content/asset_bundle_manager.h"

namespace ostrel {
namespace {

using testing::ElementsAre;

struct ImageArchive : ExportsTest {
    ExportLogoManager& exporter = *machine.scene.AddChild("Export")->Add<ExportLogoManager>();

    // "name section context", and "!" for a picture without data.
    std::vector<std::string> Export(const std::shared_ptr<ICloudSave>& save) {
        exporter.ExportLogoInSavedata(save);
        Reply(true);
        machine.Run(3);
        std::vector<std::string> entries;
        const auto sent = engine::json::Read<OstrelExportLogo>(Sent("/zip")).value_or(OstrelExportLogo());
        for (const ExportImages& image : sent.logos)
            entries.push_back(image.imageName + " " + image.sectionName + " " + image.context +
                              (image.imageData.empty() ? "!" : ""));
        return entries;
    }
};

TEST_F(ImageArchive, NumbersTheProductsOfEachSection) {
    AddProduct(*kit->SubKits[1], "CAP", 2)->ScreenshotFrontFileName = "FRONT.png";
    EXPECT_THAT(Export(kit),
                ElementsAre("AR-01_1_01 T-SHIRT default", "AR-01_1_02 T-SHIRT default!", "CAP_2_01  Match"));
    ASSERT_EQ(machine.shareSheet.calls.size(), 1u);
    EXPECT_EQ(engine::ReadFileOrEmpty(machine.shareSheet.calls[0].path), "PK zip");
}

TEST_F(ImageArchive, ListsTheViewsOfADesign) {
    custom->category = CustomCategory::HOME;
    custom->numberByCategory = 0;
    custom->SocksProductID.clear();
    custom->SetupScreenshotOTHERSIDESHIRT = "shirt.png";
    const std::string shirtName = "SH101CUSTOMCATEGORY_1", all = "CUSTOMCATEGORY_1full";
    EXPECT_THAT(Export(bundle),
                ElementsAre(shirtName + "_01 shirt custom", shirtName + "_02 shirt custom!",
                            shirtName + "_03 shirt custom!", shirtName + "_04 shirt custom", all + "_01 full custom",
                            all + "_02 full custom!", all + "_03 full custom!"));
}

TEST_F(ImageArchive, NothingIsMadeOfAKitBeforeTheUserAgrees) {
    struct PictureCount : FakeKitBuilder {
        size_t made = 0;
        void GenerateUniformsScreenshots(Kit, Uniforms uniforms, bool, bool, Action then) override {
            made += uniforms.size();
            then();
        }
    } builder;
    auto& manifest = machine.scene.AddChild("Bundles")->Add<AssetBundleManager>()->ABManifestManager();
    manifest.CompareLocalABManifestWithRemote({"", "m1", {{"products2d/fam01.bundle", "h1"}}});
    manifest.SetABDownloaded("products2d/fam01.bundle", true);
    shirt->ScreenshotFrontFileName = "LOST.png";
    kit->Status = Status::Synced;
    const std::string before = engine::json::Write(*kit);
    exporter.ExportLogoInSavedata(kit);
    machine.Run(1);
    Reply(false);
    machine.Run(1);
    EXPECT_EQ(builder.made, 0u);
    EXPECT_EQ(engine::json::Write(*kit), before);

    exporter.ExportLogoInSavedata(kit);
    Reply(true);
    EXPECT_EQ(builder.made, 1u);
}

TEST_F(ImageArchive, HoldsItsSaveUntilItEndsAndSharesNothingButAnArchive) {
    machine.http.SetDelay(
        [](const engine::HttpRequest& request) { return request.address.ends_with("/zip") ? 150 : 1; });
    replies["/zip"].body = "<html>";
    Export(kit);
    EXPECT_TRUE(manager->IsSaveInZipCreation(kit));
    machine.Run(4);
    EXPECT_FALSE(manager->IsSaveInZipCreation(kit) || dialogs->IsLoading());
    EXPECT_TRUE(texts.Has("EXPORT_LOGO_ERROR"));
    EXPECT_TRUE(machine.shareSheet.calls.empty());
}

}  // namespace
}  // namespace ostrel
