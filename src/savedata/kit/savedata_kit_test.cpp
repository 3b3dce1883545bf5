/*
 * Checks the kit and its parts: walks over subkits, fonts and free areas, related files,
 * duplicates and revisions, SKU replacement and the comparison of patches. Tests on the fixture
 * get a newly built small kit each time, and share the uniforms a and b with it, so a change made
 * through a is seen by the kit. Fake services take the place of the real ones: a test sets what
 * they answer, as with the SKU successors, or reads what they were asked to do, as with the
 * deleted files.
 */
#include "savedata/kit/savedata_kit.h"

#include <gtest/gtest.h>

#include "engine/core/records/json.h"
#include "foundation/not_implemented.h"
#include "savedata/fake_services.h"

namespace ostrel {
namespace {

using Patch = Enums::PatchTypeEnum;

std::shared_ptr<SavedataUniform> Uniform(const std::string& id, const std::string& sku = "") {
    auto uniform = std::make_shared<SavedataUniform>();
    uniform->ID = id;
    uniform->SKU = sku;
    return uniform;
}

// Font -1 means none, so a text or number area made without a font counts as empty.
std::shared_ptr<UniformAreaSaveData> Area(Patch type, const std::string& logo, int font = -1) {
    auto area = std::make_shared<UniformAreaSaveData>();
    area->logoType = type;
    area->logoFileName = logo;
    area->fontId = font;
    return area;
}

// The default subkit owns A; the subkit "S" owns B and shows A once more.
class SavedataKitTest : public testing::Test, public FakeSaveWorld {
protected:
    std::shared_ptr<SavedataKit> kit = std::make_shared<SavedataKit>();
    std::shared_ptr<SavedataUniform> a = Uniform("A", "100");
    std::shared_ptr<SavedataUniform> b = Uniform("B", "200");

    SavedataKitTest() {
        kit->ID = "kit";
        kit->kitName = "Home";
        kit->defaultSubkit->uniforms = {a};
        auto subkit = std::make_shared<SavedataSubKit>();
        subkit->ID = "s";
        subkit->subkitName = "S";
        subkit->uniforms = {b};
        // Refers to A by its ID only. The kit therefore has two uniforms and one reference, not
        // three uniforms.
        subkit->uniformReferences = {std::make_shared<SavedataUniformRef>("A")};
        kit->SubKits = {subkit};
    }
};

TEST_F(SavedataKitTest, ANewKitIsEmpty) {
    const SavedataKit empty;
    EXPECT_EQ(empty.Code, -420);
    EXPECT_FALSE(empty.IsModified());
    EXPECT_FALSE(empty.IsRevision());
    EXPECT_THROW(empty.GetDetail(), NotImplemented);
    // Neither uniform has areas, so SavedataUniform::IsModified is false for both; the kit counts
    // as modified all the same.
    EXPECT_TRUE(kit->IsModified());
}

TEST_F(SavedataKitTest, WalksVisitTheDefaultSubkitFirst) {
    EXPECT_EQ(kit->GetAllUniforms(), (std::vector{a, b}));
    EXPECT_EQ(kit->GetAllUniformRefs().size(), 1u);
    // The reference to A is not counted as a product of its own.
    EXPECT_EQ(kit->KitProductsCount(), 2);
    EXPECT_EQ(kit->GetSubkitNameByUniformID("B"), "S");
    // A is found in the default subkit, whose name is empty, although subkit S shows it too.
    EXPECT_EQ(kit->GetSubkitNameByUniformID("A"), "");
    EXPECT_TRUE(kit->KitContainsReferencesToThisUniform(*a));
    EXPECT_FALSE(kit->KitContainsReferencesToThisUniform(*b));
    EXPECT_EQ(kit->GetSubkitByID("s"), kit->SubKits[0]);
    EXPECT_EQ(kit->GetUniformByID("C"), nullptr);
}

TEST_F(SavedataKitTest, SubkitsCountOwnProductsAndReferences) {
    SavedataSubKit& subkit = *kit->SubKits[0];
    // The subkit now owns A and refers to A and B. That makes 1 + 2 = 3 entries, two of them for
    // A, but only two different IDs.
    subkit.uniforms = {a};
    subkit.uniformReferences.push_back(std::make_shared<SavedataUniformRef>("B"));
    EXPECT_EQ(subkit.GetTotalUniformCount(), 3);
    EXPECT_EQ(subkit.GetTotalEntriesForUniformID("A"), 2);
    EXPECT_EQ(subkit.GetAllUniqueUniformIDs(), (std::vector<std::string>{"A", "B"}));
}

TEST(SavedataSubKit, CategoriesHaveTheNamesOfTheService) {
    // Each category must survive the way to its ID and back, so a member without a row in the
    // table would fail here unless it were NONE.
    for (const auto category : engine::AllMembers<Enums::SubkitCategory>())
        EXPECT_EQ(SavedataSubKit::CategoryIDToEnum(SavedataSubKit::GetCSSubkitCategoryID(category)), category);
    EXPECT_EQ(SavedataSubKit::GetCSSubkitCategoryID(Enums::SubkitCategory::MERCHANDISE), "MERCHANDISING");
    // IDs are compared with regard to case, so the lower-case form is unknown and falls back to
    // NONE.
    EXPECT_EQ(SavedataSubKit::CategoryIDToEnum("kit"), Enums::SubkitCategory::NONE);

    SavedataSubKit subkit;
    subkit.SetCSSubkitCategory(Enums::SubkitCategory::KIT);
    // CSInfo already exists here, so setting the category leaves SellAsKit at false. Once CSInfo
    // is null, the same call creates it and turns SellAsKit on for KIT.
    EXPECT_FALSE(subkit.GetCSSubkitSellAsKit());
    subkit.CSInfo = nullptr;
    subkit.SetCSSubkitCategory(Enums::SubkitCategory::KIT);
    EXPECT_TRUE(subkit.GetCSSubkitSellAsKit());
}

TEST_F(SavedataKitTest, AreasAreEmptyByKind) {
    // A logo area is judged by its file alone and a text or number area by its font alone. Font 0
    // is a real font, and type NONE is empty whatever else is set.
    const std::tuple<Patch, const char*, int, bool> cases[] = {
        {Patch::logo, "", 3, true},   {Patch::logo, "a.png", -1, false}, {Patch::numbers, "", 0, false},
        {Patch::text, "x", -1, true}, {Patch::NONE, "a.png", 0, true},
    };
    for (const auto& [type, logo, font, isEmpty] : cases)
        EXPECT_EQ(Area(type, logo, font)->IsEmpty(), isEmpty) << engine::MemberName(type) << " " << logo;
}

TEST_F(SavedataKitTest, KnowsFontsAndFreeAreas) {
    a->areas = {Area(Patch::text, "", 4), Area(Patch::numbers, "", 5), Area(Patch::text, "")};
    b->areas = {Area(Patch::text, "", 4)};
    b->areas[0]->areaType = AreaType::FreeArea;
    using Processing = Enums::PatchProcessingTypeEnum;
    // Font 4 is expected twice, once from each uniform, so repeats are kept. The text area without
    // a font adds nothing.
    EXPECT_EQ(kit->GetAllKitFontType(Processing::Name), (std::vector{4, 4}));
    EXPECT_EQ(kit->GetAllKitFontType(Processing::Number), std::vector{5});
    EXPECT_TRUE(kit->GetAllKitFontType(Processing::Transfer).empty());
    EXPECT_TRUE(kit->KitContainsFreeCustomizationAreas());
    // FreeArea and FreeAreaLab are separate area types; an area of the first kind must not answer
    // for the second.
    EXPECT_FALSE(kit->KitContainsFreeCustomizationAreasLab());
    EXPECT_TRUE(kit->KitContainsNamePatch());
}

TEST_F(SavedataKitTest, RelatedFilesFollowWhatTheKitUses) {
    a->ScreenshotFrontFileName = "front.png";
    a->areas = {Area(Patch::logo, "logo.png")};
    a->areas[0]->vectorFileName = "vector.svg";
    a->areas[0]->originalVectorFileName = "crest.svg";
    a->areas[0]->patchProcessingData->vectorFileName = "patch.svg";
    // Nothing in the kit uses old.png, while logo.png is already listed and in use.
    kit->RelatedFileInfos = {std::make_shared<RelatedFileInfo>("old.png"),
                             std::make_shared<RelatedFileInfo>("logo.png")};
    kit->RelatedFileInfos[1]->FingerPrint = "AA";
    kit->UpdateRelatedFileInfos(false);
    EXPECT_TRUE(folders.deleted.empty());
    // The first update dropped the entry but left the file alone, so old.png has to be listed
    // again before the second update can delete it.
    kit->RelatedFileInfos.push_back(std::make_shared<RelatedFileInfo>("old.png"));
    kit->UpdateRelatedFileInfos(true);
    EXPECT_EQ(folders.deleted, std::vector<std::string>{"old.png"});

    std::vector<std::string> files;
    for (const auto& file : kit->RelatedFileInfos) files.push_back(file->FileName + " " + file->OriginalFileName);
    // The surviving logo.png entry stays in front, and new ones follow in the order in which the
    // kit gathers them: screenshot, then vectors. Only vector.svg has an original name from an
    // area; the others show their own file name.
    EXPECT_EQ(files, (std::vector<std::string>{"logo.png logo.png", "front.png front.png", "vector.svg crest.svg",
                                               "patch.svg patch.svg"}));
    // The entry was kept and not made anew, or its fingerprint would be lost.
    EXPECT_EQ(kit->RelatedFileInfos[0]->FingerPrint, "AA");
    EXPECT_EQ(kit->GetAllLogoRFI().size(), 1u);
    // patch.svg is known only to the patch, and the lookup goes by the areas' own vector names.
    EXPECT_EQ(kit->GetOriginalVectorFileNameFromHashFileName("patch.svg"), "");
}

TEST_F(SavedataKitTest, ADuplicateStartsAnew) {
    kit->Code = 57;
    kit->CodeFormatted = "A-57";
    kit->Status = Enums::CloudSyncStatus::Locked;
    kit->CSPatchWorkflow = Enums::CSPatchWorkflow::CSLAB;
    kit->WFStatus = WorkflowStatus::PUBLISHED;
    kit->SetFreeCustomizationLabEnabled(true);
    a->Price = 5;
    a->FinalPublishPrice = 9;
    kit->defaultSubkit->SetFinalPublishPrice(20);
    a->areas = {Area(Patch::logo, "logo.png")};
    a->areas[0]->patchProcessingData->SKU = "P1";
    a->areas[0]->patchProcessingData->personalizationCodeSR = "C1";
    // The copies are to pick up 101 for SKU 100, while the source kit keeps 100, as the last check
    // of this test shows.
    skuUpdates.successors["100"] = "101";

    const auto copy = kit->CreateNewKitDuplicate(false);
    EXPECT_EQ(copy->kitName, "(<COPY>)Home");
    EXPECT_NE(copy->ID, "kit");
    // The copy goes back to the code that a newly made kit has.
    EXPECT_EQ(copy->Code, -420);
    EXPECT_EQ(copy->GetFormattedCode(), "");
    EXPECT_EQ(copy->Status, Enums::CloudSyncStatus::Disabled);
    EXPECT_EQ(copy->CSPatchWorkflow, Enums::CSPatchWorkflow::NONE);
    EXPECT_TRUE(copy->FreeCustomizationLabEnabled());
    const SavedataUniform& uniform = *copy->defaultSubkit->uniforms[0];
    // The uniform keeps its ID in the copy. References name uniforms by ID, so a new one would
    // leave them pointing at nothing.
    EXPECT_EQ(uniform.ID, "A");
    EXPECT_EQ(uniform.SKU, "101");
    EXPECT_EQ(uniform.Price, 0);
    // Without the data, prices and patch details are gone, but the design stays: the area still
    // has its logo.
    EXPECT_EQ(uniform.areas[0]->patchProcessingData->SKU, "");
    EXPECT_EQ(uniform.areas[0]->logoFileName, "logo.png");

    // With true, the price and the patch's SKU come along. The final publish prices and the
    // personalization code are still cleared.
    const auto withData = kit->CreateNewKitDuplicate(true);
    const PatchInfoSavedata& patch = *withData->defaultSubkit->uniforms[0]->areas[0]->patchProcessingData;
    EXPECT_EQ(withData->defaultSubkit->uniforms[0]->Price, 5);
    EXPECT_EQ(withData->defaultSubkit->uniforms[0]->FinalPublishPrice, 0) << "another club may buy the copy";
    EXPECT_EQ(withData->defaultSubkit->GetFinalPublishPrice(), 0);
    EXPECT_EQ(patch.SKU, "P1");
    EXPECT_EQ(patch.personalizationCodeSR, "");

    // A revision carries on the same kit, so unlike a duplicate it keeps the final price, the
    // workflow and the personalization code.
    const auto revision = kit->CreateNewKitRevision("r1", true);
    EXPECT_EQ(revision->defaultSubkit->uniforms[0]->FinalPublishPrice, 9);
    EXPECT_TRUE(revision->IsRevision());
    EXPECT_EQ(revision->CSPatchWorkflow, Enums::CSPatchWorkflow::CSLAB);
    EXPECT_EQ(revision->defaultSubkit->uniforms[0]->areas[0]->patchProcessingData->personalizationCodeSR, "C1");
    EXPECT_EQ(a->SKU, "100");
}

TEST_F(SavedataKitTest, SkusAreReplacedUntilPatchesAreUnderWay) {
    using Workflow = Enums::CSPatchWorkflow;
    using Status = WorkflowStatus;
    // The answer depends on the workflow, the status and whether the kit is a revision. With CSLAB
    // and WAITING_PATCHES only a revision may change its SKU, and with CSLAB and PUBLISHED not
    // even that one may.
    const std::tuple<Workflow, Status, bool, bool> cases[] = {
        {Workflow::NONE, Status::PUBLISHED, false, true},
        {Workflow::NONE, Status::ARCHIVED, false, false},
        {Workflow::FORNITURA, Status::LAB_APPROVED, false, false},
        {Workflow::FORNITURA, Status::PUBLISHED, false, true},
        {Workflow::CSLAB, Status::WAITING_PATCHES, false, false},
        {Workflow::CSLAB, Status::WAITING_PATCHES, true, true},
        {Workflow::CSLAB, Status::PUBLISHED, true, false},
        {Workflow::CSDIRETTO, Status::WAITING_PATCHES, false, true},
        {Workflow::CSINDIRETTO, Status::VISIBLE_IN_CLUBSHOP, false, false},
        {Workflow::FORNITURAOSTRELSTORE, Status::COMPLETED, false, false},
    };
    for (const auto& [workflow, status, isRevision, allowed] : cases) {
        kit->CSPatchWorkflow = workflow;
        kit->WFStatus = status;
        // Made anew for each case, or the ParentID set for a revision would carry over into the
        // next case that is none.
        kit->RevisionData = std::make_shared<RevisionData>();
        if (isRevision) kit->RevisionData->ParentID = "first";
        EXPECT_EQ(CanUpdateSKU(*kit), allowed) << engine::MemberName(workflow) << " " << engine::MemberName(status);
    }
    EXPECT_FALSE(CanUpdateSKU(SavedataTeam()));
}

TEST_F(SavedataKitTest, SidesComeFromTheFirstLetter) {
    // What follows the first letter does not matter, and neither does its case: "back" gives the
    // same side as an upper-case B would.
    EXPECT_EQ(kit->GetSideFromAreaID("L3"), "<LEFT_SLEEVE>");
    EXPECT_EQ(kit->GetSideFromAreaID("back"), "<SHIRT_BACK>");
    EXPECT_EQ(kit->GetSideFromAreaID("3"), "UNKNOWN");
    // An empty ID has no first letter to read and must give UNKNOWN too.
    EXPECT_EQ(kit->GetSideFromAreaID(""), "UNKNOWN");
}

TEST(PatchInfoSavedata, ResetsKeepWhatTheyAreTold) {
    PatchInfoSavedata patch;
    // A new patch starts with font 0, whereas a reset sets -1, so the two states differ.
    EXPECT_EQ(patch.fontID, 0);
    patch.vectorFileName = "v.svg";
    patch.personalizationCodeSR = "C1";
    patch.price = 3;
    patch.ResetPatchInfoKeepData(true, false);
    EXPECT_EQ(patch.vectorFileName, "v.svg");
    // The original name was not set before, and the reset fills it with the name of the vector it
    // keeps.
    EXPECT_EQ(patch.originalVectorFileName, "v.svg");
    EXPECT_EQ(patch.personalizationCodeSR, "");
    EXPECT_EQ(patch.price, 0);
    EXPECT_EQ(patch.fontID, -1);

    PatchInfoSavedata other;
    other.patchID = "p1";
    other.SetData(patch, false);
    // With false, SetData takes over the file names but leaves the receiver's own patchID in
    // place.
    EXPECT_EQ(other.patchID, "p1");
    EXPECT_EQ(other.vectorFileName, "v.svg");
    // A name that is not set stays not set and does not turn into an empty string.
    EXPECT_EQ(other.logoFilename, std::nullopt);
}

TEST(PatchInfoSavedata, ComparesWhatProductionNeeds) {
    UniformAreaSaveData area;
    PatchInfoSavedata& own = *area.patchProcessingData;
    own.size = Enums::PatchSize::TagliaUnica;
    own.usedColors = {{"1", {}, "AA", ""}, {"2", {}, "BB", ""}};
    PatchInfoSavedata other = own;
    // Still the same colours AA and BB: order, repeats and the differing first field "9" must not
    // count. The senior width, code and price set below do not matter here either.
    other.usedColors = {{"9", {}, "BB", ""}, {"1", {}, "AA", ""}, {"1", {}, "AA", ""}};
    other.widthSenior = "3";
    other.personalizationCodeSR = "C";
    other.price = 4;
    EXPECT_TRUE(area.PatchProcessingDataIsEqual_IgnorePersonalizationCode(other));
    // Two removals leave only BB, so AA is missing and the patches differ.
    other.usedColors.pop_back();
    other.usedColors.pop_back();
    EXPECT_FALSE(area.PatchProcessingDataIsEqual_IgnorePersonalizationCode(other));
    own.usedColors.pop_back();
    own.size = other.size = Enums::PatchSize::JuniorAndSenior;
    EXPECT_FALSE(area.PatchProcessingDataIsEqual_IgnorePersonalizationCode(other));
}

TEST(PatchInfoSavedata, SplitsSuggestionsByPalette) {
    FakeColorPalettes palettes;
    PatchInfoSavedata patch;
    for (const char* id : {"O1", "P1", "O2", "O3"}) patch.suggestedColor.emplace_back().pantoneId = id;
    const auto colors = patch.GetSuggestedOstrelColors(2);
    ASSERT_EQ(colors.size(), 2u);
    // P1 is skipped as belonging to another palette, which makes O2 the second match. A limit of 0
    // means no limit, so all three O colours come back.
    EXPECT_EQ(colors[1].pantoneId, "O2");
    EXPECT_EQ(patch.GetSuggestedOstrelColors(0).size(), 3u);
    // Adds ten blank entries to the four, to go past the limit of 10 that GetSuggestedColors
    // keeps.
    patch.suggestedColor.resize(14);
    EXPECT_EQ(patch.GetSuggestedColors().size(), 10u);
}

}  // namespace
}  // namespace ostrel
