#include <gtest/gtest.h>

#include "clubshop/rules/kit_patches.h"
#include "clubshop/rules/kit_prices.h"
#include "clubshop/rules/publishing/publish_payload.h"
#include "clubshop/rules/test_kits.h"
#include "patches/rules/submitted_patches.h"
#include "savedata/kit/forbidden_areas.h"

namespace ostrel {
namespace prices_test {

using namespace test;
using enum Enums::CSPatchWorkflow;

TEST(KitPrices, OnlySuppliesDoWithoutAPatchPrice) {
    struct Case {
        Enums::CSPatchWorkflow workflow;
        float product, patch, total;
        bool mayGoOn;
    };
    for (const Case& c : {Case{CSLAB, 24.9f, 3.5f, 28.4f, true},
                          {CSLAB, 24.9f, 0, 0, false},
                          {FORNITURA, 24.9f, 0, 24.9f, true},
                          {FORNITURAOSTRELSTORE, 24.9f, -1, 0, false},
                          {FORNITURA, 0, 3.5f, 0, false}}) {
        const auto kit = MakeKit(c.workflow);
        SavedataUniform& uniform = AddProduct(*kit->defaultSubkit, "A");
        AddPatch(uniform, Enums::PatchTypeEnum::logo, "PT");
        const KitPriceList list{{{"A", c.product}}, {{"PT", c.patch}}};
        WritePrices(*kit, list);
        EXPECT_FLOAT_EQ(GetFinalOrTotalPriceForUniform(*kit, uniform, list), c.total);
        EXPECT_EQ(CheckUniformAndPatchPricesInSavedata(*kit), c.mayGoOn);
    }
}

TEST(KitPrices, WhatStandsOnAForbiddenAreaStaysAndCountsNowhere) {
    const auto kit = MakeKit(CSLAB);
    SavedataUniform& uniform = AddProduct(*kit->defaultSubkit, "A");
    AddPatch(uniform, Enums::PatchTypeEnum::logo, "PT", 0).areaType = AreaType::FreeAreaLab;
    const KitPriceList list{{{"A", 10}}, {}};
    const auto published = [&] {
        const auto kitToPublish = KitToPublishKitPayload(*kit, "7", {"", [](const auto&) { return 0; }});
        return kitToPublish.data.at(0).products.at(0).patches;
    };
    for (const bool isAllowed : {true, false, true}) {
        kit->SetFreeCustomizationLabEnabled(isAllowed);
        EXPECT_EQ(kit->KitContainsFreeCustomizationAreasLab(), isAllowed);
        EXPECT_EQ(IsModified(*kit, uniform), isAllowed);
        EXPECT_EQ(GroupPatches(kit).size(), isAllowed ? 1u : 0u);
        EXPECT_EQ(GetFinalOrTotalPriceForUniform(*kit, uniform, list), isAllowed ? 0 : 10);
        EXPECT_EQ(CheckUniformAndPatchPricesInSavedata(*kit), !isAllowed);
        EXPECT_EQ(published().size(), isAllowed ? 1u : 0u);
    }
}

TEST(KitPrices, WhatASupplyWasOrderedWithoutStaysFree) {
    const auto kit = MakeKit(FORNITURA);
    SavedataUniform& uniform = AddProduct(*kit->defaultSubkit, "A");
    PatchInfoSavedata& patch = *AddPatch(uniform, Enums::PatchTypeEnum::logo, "PT-S", 0).patchProcessingData;
    kit->SetPatchInfosOnSubmit(SerializePatches(*kit, GroupPatches(kit)));
    EXPECT_FALSE(LacksPrices(*kit));
    kit->WFStatus = WorkflowStatus::LAB_APPROVED;
    KitPriceList list{{{"A", 10}}, {}};
    const auto total = [&] { return GetFinalOrTotalPriceForUniform(*kit, uniform, list); };
    EXPECT_EQ(total(), 10);
    patch.SKU = "PT-L";  // by the laboratory
    EXPECT_TRUE(LacksPrices(*kit));
    EXPECT_EQ(total(), 0) << "rather none than one without the new patch";
    list.isOfToday = true;
    EXPECT_EQ(total(), 10);
    patch.price = 3;
    EXPECT_FALSE(LacksPrices(*kit));
    uniform.Price = 0;
    EXPECT_TRUE(LacksPrices(*kit));
}

TEST(KitPrices, WithItsApprovalTheLaboratorysColourWaitsForAPriceOfItsOwn) {
    const auto kit = MakeKit(CSLAB, WorkflowStatus::REVIEW);
    for (const char* id : {"A", "B"}) AddProduct(*kit->defaultSubkit, id);
    kit->SetPatchInfosOnSubmit(SerializePatches(*kit, GroupPatches(kit)));
    const auto& products = kit->defaultSubkit->uniforms;
    products[1]->SKU = "C";
    ForgetPricesOfFormerColors(*kit);
    EXPECT_EQ(std::pair(products[0]->Price, products[1]->Price), std::pair(10.f, 0.f));
}

TEST(KitPrices, FinalPricesCountOnceTheKitIsOnSale) {
    const auto kit = MakeKit(CSLAB, WorkflowStatus::REVIEW);
    AddProduct(*kit->defaultSubkit, "A").FinalPublishPrice = 30;
    SavedataUniformRef& copy = AddCopy(*kit->defaultSubkit, "A");
    const KitPriceList list{{{"A", 10}}, {}};
    EXPECT_EQ(GetFinalOrTotalPriceForUniformRef(*kit, copy, list), 10);
    kit->WFStatus = WorkflowStatus::VISIBLE_IN_CLUBSHOP;
    EXPECT_EQ(GetFinalOrTotalPriceForUniformRef(*kit, copy, list), 30);
    copy.FinalPublishPrice = 28;
    EXPECT_EQ(GetFinalOrTotalPriceForUniformRef(*kit, copy, {}), 28);

    // Before it has been published, a revision has only those of its original.
    MakeRevision(*kit);
    kit->WFStatus = WorkflowStatus::WAITING_PATCHES;
    EXPECT_EQ(GetFinalOrTotalPriceForUniformRef(*kit, copy, list), 10);
    auto change = std::make_shared<MessageEntry>();
    change->IsWFStatusChange = true;
    change->WFSChangeInfo.To = int(WorkflowStatus::PUBLISHED);
    kit->MessageHistory->MessageList.push_back(change);
    EXPECT_EQ(GetFinalOrTotalPriceForUniformRef(*kit, copy, list), 28);
}

}  // namespace prices_test
}  // namespace ostrel
