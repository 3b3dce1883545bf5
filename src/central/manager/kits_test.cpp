#include <gmock/gmock.h>

#include "central/manager/fixable_save_manager.h"
#include "central/manager/kit_repair.h"
#include "central/manager/kit_rules.h"
#include "central/manager/kit_screenshots.h"
#include "central/manager/manager_test.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/foundation_panels.h"
#include "refdata/lookups.h"
#include "startup/content/downloader_manager.h"

namespace ostrel {
namespace {

using enum Enums::SubkitCategory;
using testing::ElementsAre;
using Lines = std::vector<std::string>;

// Subkits "0", "1" … of these categories: the first has the product, every later one a copy of it.
SavedataKit KitWithCopies(const std::vector<Enums::SubkitCategory>& categories) {
    SavedataKit kit;
    for (const auto category : categories) {
        auto& subkit = *kit.SubKits.emplace_back(std::make_shared<SavedataSubKit>());
        subkit.subkitName = std::to_string(kit.SubKits.size() - 1);
        subkit.SetCSSubkitCategory(category);
        if (kit.SubKits.size() > 1) subkit.uniformReferences = {std::make_shared<SavedataUniformRef>("U")};
    }
    auto& uniform = *kit.SubKits[0]->uniforms.emplace_back(std::make_shared<SavedataUniform>());
    uniform.ID = "U";
    uniform.SKU = "AR-01";
    return kit;
}

TEST(KitRules, AProductStandsInOneAdditionalSubkitAtMost) {
    struct Case {
        std::vector<Enums::SubkitCategory> categories;
        Lines ofKit, ofLast;
    };
    const Case cases[] = {
        {{KIT, NONE, KIT_TOPUP}, {}, {}},
        {{OTHER, MERCHANDISE, KIT}, {"AR-01 - 0", "AR-01 - 1"}, {}},
        {{OTHER, KIT, KIT_TOPUP}, {"AR-01 - 0", "AR-01 - 2"}, {"AR-01 - 0"}},
    };
    for (const Case& c : cases) {
        const SavedataKit kit = KitWithCopies(c.categories);
        const RuleResult result = RuleCheck_DifferentSubkitDuplicates(&kit);
        EXPECT_EQ(result.Info, c.ofKit);
        EXPECT_EQ(result.Result, c.ofKit.empty());
        EXPECT_EQ(RuleCheck_MoveProduct_DuplicateDifferentSubkitCheck(kit, *kit.SubKits.back(), "U").Info, c.ofLast);
    }
}

TEST(KitRules, OnlyAKitMayHoldAProductTwice) {
    for (const auto category : {NONE, KIT, MERCHANDISE}) {
        const SavedataKit kit = KitWithCopies({category});
        kit.SubKits[0]->uniformReferences = {std::make_shared<SavedataUniformRef>("U")};
        EXPECT_EQ(RuleCheck_SameSubkitDuplicates(&kit).Info,
                  category == MERCHANDISE ? Lines{"AR-01 - 0 (2)"} : Lines());
        EXPECT_EQ(RuleCheck_MoveProduct_DuplicateSameSubkitCheck(*kit.SubKits[0], "U").Result, category != MERCHANDISE);
        EXPECT_EQ(RuleCheck_ValidSubkitCategories(&kit).Result, category != NONE);
    }
    EXPECT_EQ(RuleCheck_ValidSubkitCategories(nullptr).Name, "NULL");
}

struct KitPictures : ManagerTest, IVariantDatabase, IProductScreenshots {
    Ostrel2D::Model::FullVariant variant{.variantImageBack = "back.png"};
    std::vector<std::function<void()>> composing;
    ProductScreenshotQueue& queue = *machine.scene.AddChild("Pictures")->Add<ProductScreenshotQueue>();
    std::shared_ptr<SavedataUniform> shirt = kit->GetUniformByID("U");

    std::optional<Ostrel2D::Model::FullVariant> getFullVariantWithSKU(const std::string&) override { return variant; }
    std::vector<Ostrel2D::Model::VariantArea> getAreasFromSKU(const std::string&) override { return {}; }
    void SaveProductScreenshots(std::shared_ptr<SavedataUniform>, std::shared_ptr<SavedataKit>,
                                std::function<void()> onStored) override {
        composing.push_back(std::move(onStored));
    }
    size_t Due() { return GetUniformsPendingOrMissingScreenshots(*kit).size(); }
};

TEST_F(KitPictures, AreDueForANewCataloguePictureAndForAMissingFileUntilTheyAreMade) {
    EXPECT_EQ(Due(), 0u);
    variant.variantMD5Front = "NEW";
    EXPECT_EQ(Due(), 1u);
    EXPECT_EQ(Due(), 1u);
    shirt->MD5FigurinoFront = "OLD";
    kit->WFStatus = WorkflowStatus::REVIEW;
    EXPECT_EQ(Due(), 0u) << "it is shown as it was sent";
    shirt->MD5FigurinoFront.clear();
    EXPECT_EQ(Due(), 1u);
    kit->WFStatus = WorkflowStatus::DEFAULT;
    Connection::Self().ServedDatabaseVersion = "NEWER";
    EXPECT_EQ(Due(), 1u) << "it was edited";
    shirt->MD5FigurinoFront = "OTHER";
    EXPECT_EQ(Due(), 0u) << "another device would make them again";
    Connection::Reset();
    shirt->MD5FigurinoFront = "NEW";
    EXPECT_EQ(Due(), 0u);
    shirt->ScreenshotBackFileName = "../K/BACK.png";
    Connection::Self().ServedDatabaseVersion = "NEWER";
    EXPECT_EQ(Due(), 1u);
    Connection::Reset();
    variant.variantImageBack.clear();
    EXPECT_EQ(Due(), 0u);
}

TEST_F(KitPictures, AreMadeOneAtATimeAndNotForAKitThatHasGone) {
    int answers = 0;
    for (int i = 0; i < 3; ++i) queue.Remake(shirt, kit, [&] { ++answers; });
    machine.Run(1);
    ASSERT_EQ(composing.size(), 1u);
    composing[0]();
    machine.Run(1);
    ASSERT_EQ(composing.size(), 2u);
    EXPECT_THAT(menu.refreshed, ElementsAre("K"));

    manager->CurrentSavedata().RemoveSave(kit);
    composing[1]();
    machine.Run(1);
    EXPECT_EQ(composing.size(), 2u);
    EXPECT_EQ(answers, 3);
    EXPECT_THAT(menu.refreshed, ElementsAre("K"));
}

TEST_F(KitPictures, FollowARepairThatTookAnAreaAway) {
    machine.scene.AddChild("Repair")->Add<FixableSaveManager>();
    shirt->areas.emplace_back(std::make_shared<UniformAreaSaveData>())->areaName = "FRONT_OLD";
    kit->isOutdated = true;
    kit->outdatedType[SavedataKit::KitOutdateType::AREA_REMOVED] = "U:FRONT_OLD";
    RegisterFoundationPanels();
    ModalManager* dialogs = ModalManager::Create(machine.scene);
    bool isWanted = false;
    manager->Start(AskToRepairKit(kit, &isWanted));
    machine.Run(1);
    dialogs->OnConfirmPressed();
    machine.Run(1);
    EXPECT_TRUE(isWanted);
    EXPECT_TRUE(kit->isOutdated);
    manager->Start(RepairKit(kit));
    machine.Run(1);
    EXPECT_EQ(composing.size(), 1u);
    EXPECT_FALSE(Load()->GetKitByID("K")->isOutdated);
}

// The run began on the latest products, and goes on for days.
TEST_F(KitPictures, ARepairIsOfferedUnlessThereAreNewerProducts) {
    Connection::Reset();
    Connection::Self().LoadedLatestVersion = true;
    BuildSettings::Self().ContentServer = "http://content";
    machine.scene.AddChild("Downloader")->Add<DownloaderManager>();
    RegisterFoundationPanels();
    ModalManager* dialogs = ModalManager::Create(machine.scene);
    kit->isOutdated = true;
    kit->outdatedType[SavedataKit::KitOutdateType::AREA_REMOVED] = "U:FRONT_OLD";
    const auto answer = [](const std::string& version) {
        return engine::HttpReply::Answer(200, R"({"PROD":{"PACKAGE_VERSION":")" + version + R"(","CSV_VERSION":"0"}})");
    };
    const struct {
        const char* name;
        engine::HttpReply reply;
        bool isOffered, lacksDatabase = false;
    } cases[] = {
        {"the same", answer(Connection::Self().CurrentDatabaseVersion), true},
        {"the same, which have not arrived", answer(Connection::Self().CurrentDatabaseVersion), false, true},
        {"newer ones", answer("V_6"), false},
        {"no answer", engine::HttpReply::Answer(500), true},
    };
    for (const auto& c : cases) {
        machine.http.Enqueue(c.reply);
        Connection::Self().lacks2DDatabase = c.lacksDatabase;
        bool isWanted = false;
        manager->Start(AskToRepairKit(kit, &isWanted));
        machine.Run(1);
        EXPECT_TRUE(dialogs->IsAsking()) << c.name;
        dialogs->OnConfirmPressed();
        machine.Run(1);
        EXPECT_EQ(isWanted, c.isOffered) << c.name;
    }
}

}  // namespace
}  // namespace ostrel
