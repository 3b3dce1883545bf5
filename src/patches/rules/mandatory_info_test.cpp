#include "patches/rules/mandatory_info.h"

#include "demo/server/prices.h"
#include "patches/rules/patch_tables.h"
#include "patches/rules/test_kit.h"

namespace ostrel {
namespace {

struct MandatoryInfo : testing::Test, TestKit {};

TEST_F(MandatoryInfo, EveryEntryOfEveryWorkflowLeadsToASku) {
    size_t entries = 0;
    for (const Workflow workflow : engine::AllMembers<Workflow>()) {
        const PatchWorkflowDescriptor* descriptor = GetWFDescriptor(workflow);
        ASSERT_EQ(descriptor == nullptr, workflow == Workflow::NONE);
        if (!descriptor) continue;
        for (const Application application : engine::AllMembers<Application>()) {
            for (const PatchWorkflowEntry& entry : descriptor->EntriesOf(application)) {
                ++entries;
                const auto* processing = AllPossiblePatchDescriptors().Find(application, entry.processingType);
                ASSERT_TRUE(processing);
                EXPECT_EQ(processing->GetSKU(Dimension::None).has_value(), entry.availableDimensions.empty());
                for (const Dimension dimension : entry.availableDimensions) EXPECT_TRUE(processing->GetSKU(dimension));
            }
        }
    }
    EXPECT_EQ(entries, 40u);
    EXPECT_TRUE(AllPossiblePatchDescriptors().IsGenericCode(" PT-HD "));
}

TEST_F(MandatoryInfo, TheDemoWorldsPriceListKnowsEverySku) {
    for (const std::string& sku : AllPossiblePatchDescriptors().GetAllDefaultPatchSKUs(true))
        EXPECT_TRUE(server::Prices::IsPatch(sku)) << sku;
}

TEST_F(MandatoryInfo, WhatTheShopMustFillIn) {
    const auto screenPrint = [](PatchInfoSavedata& record, int quantity, Dimension article = Dimension::N20_100) {
        record.patchApplicationType = Application::Serigrafia;
        record.patchProcessingType = Processing::LogoMulti;
        record.dimension = article;
        record.size = Size::None;
        record.quantity = quantity;
    };
    const auto juniorAndSenior = [](PatchInfoSavedata& record, const char* seniorHeight) {
        record.size = Size::JuniorAndSenior;
        record.widthJunior = record.heightJunior = record.widthSenior = "5";
        record.heightSenior = seniorHeight;
    };
    const struct {
        const char* name;
        std::function<void(PatchInfoSavedata&)> change;
        bool isComplete;
        const char* product = "BAG";
        Type type = Type::logo;
    } cases[] = {
        {"complete", [](auto&) {}, true},
        {"no entry", [](auto& r) { r.patchProcessingType = Processing::LogoMono; }, false},
        {"no dimension", [](auto& r) { r.dimension = Dimension::None; }, false},
        {"front logo on its area", [](auto& r) { r.dimension = Dimension::LogoUnicoFronte; }, true, "SHIRT"},
        {"front logo elsewhere", [](auto& r) { r.dimension = Dimension::LogoUnicoFronte; }, false},
        {"front logo on an unlisted area", [](auto& r) { r.dimension = Dimension::LogoUnicoFronte; }, true, "OLD"},
        {"no kind of size", [](auto& r) { r.size = Size::None; }, false},
        {"no width", [](auto& r) { r.widthTagliaUnica = ""; }, false, "OLD"},
        {"at the limit", [](auto& r) { r.widthTagliaUnica = "9,0"; }, true},
        {"above the limit", [](auto& r) { r.widthTagliaUnica = "9.01"; }, false},
        {"junior and senior", [&](auto& r) { juniorAndSenior(r, "9"); }, true},
        {"one of four sizes missing", [&](auto& r) { juniorAndSenior(r, ""); }, false},
        {"… on an area without limits", [&](auto& r) { juniorAndSenior(r, ""); }, false, "OLD"},
        {"no colours", [](auto& r) { r.usedColors.clear(); }, false},
        {"the vector's colours",
         [](auto& r) { r.usedColors.clear(), r.patchColorPalette = Enums::PatchColorPalette::UseVectorFileColors; },
         true},
        {"no vector file", [](auto& r) { r.vectorFileName = ""; }, false},
        {"screen print", [&](auto& r) { screenPrint(r, 20); }, true},
        {"too few screen prints", [&](auto& r) { screenPrint(r, 19); }, false},
        {"a hundred of the small article", [&](auto& r) { screenPrint(r, 100); }, true},
        {"too many of it", [&](auto& r) { screenPrint(r, 101); }, false},
        {"a hundred of the large one", [&](auto& r) { screenPrint(r, 100, Dimension::N100OrMore); }, true},
        {"too few of it", [&](auto& r) { screenPrint(r, 99, Dimension::N100OrMore); }, false},
        {"initials", [](auto& r) { r = Lettering(Processing::Initial); }, true, "BAG", Type::initials},
        {"optional or not is open", [](auto& r) { (r = Lettering(Processing::Name)).patchOptional = {}; }, false, "BAG",
         Type::text},
    };
    for (const auto& c : cases) {
        Clear();
        c.change(*Put(c.product, "F1", c.type, Transfer())->patchProcessingData);
        EXPECT_EQ(HasAllMandatoryInfoForStoreSubmit(kit), c.isComplete) << c.name;
    }
}

TEST_F(MandatoryInfo, ADimensionOfTheFormerWorkflowIsNoAnswer) {
    Put("SHIRT", "F1", Type::logo, Transfer())->patchProcessingData->dimension = Dimension::LogoUnicoFronte;
    for (const auto workflow : {Workflow::FORNITURA, Workflow::FORNITURAOSTRELSTORE}) {
        kit->CSPatchWorkflow = workflow;
        EXPECT_EQ(HasAllMandatoryInfoForStoreSubmit(kit), workflow == Workflow::FORNITURA);
    }
}

TEST_F(MandatoryInfo, WhoNeedsCodes) {
    const Area area = Put("SHIRT", "F1", Type::logo, Transfer());
    const struct {
        Workflow workflow;
        WorkflowStatus status;
        OstrelUserData::StoreType store;
        bool mayEditCodes, needsCodes;
    } cases[] = {
        {Workflow::CSLAB, WorkflowStatus::DEFAULT, OstrelUserData::StoreType::Indirect, true, false},
        {Workflow::CSDIRETTO, WorkflowStatus::DEFAULT, OstrelUserData::StoreType::Direct, true, true},
        {Workflow::CSDIRETTO, WorkflowStatus::DEFAULT, OstrelUserData::StoreType::Direct, false, false},
        {Workflow::CSINDIRETTO, WorkflowStatus::DEFAULT, OstrelUserData::StoreType::Direct, true, false},
        {Workflow::CSINDIRETTO, WorkflowStatus::DEFAULT, OstrelUserData::StoreType::Indirect, false, true},
        {Workflow::CSINDIRETTO, WorkflowStatus::REVIEW, OstrelUserData::StoreType::Indirect, false, false},
        {Workflow::FORNITURAOSTRELSTORE, WorkflowStatus::DEFAULT, OstrelUserData::StoreType::Direct, true, true},
    };
    for (const auto& c : cases) {
        kit->CSPatchWorkflow = c.workflow;
        kit->WFStatus = c.status;
        user.StoreUserType = c.store;
        user.CanStoreEditPersonalizationCodeInCSHub = user.CanStoreEditPersonalizationCodeInSupplyHub = c.mayEditCodes;
        EXPECT_EQ(HasAllMandatoryInfoForStoreSubmit(kit), !c.needsCodes) << &c - cases;
        EXPECT_FALSE(HasAllMandatoryInfoForLabApprove(kit));
    }
    area->patchProcessingData->personalizationCodeJRTU = "LG-1003";
    EXPECT_TRUE(HasAllMandatoryInfoForLabApprove(kit));
    kit->CSPatchWorkflow = Workflow::NONE;
    EXPECT_FALSE(HasAllMandatoryInfoForStoreSubmit(kit));
}

}  // namespace
}  // namespace ostrel
