#include <gtest/gtest.h>

#include "clubshop/rules/compatibility.h"
#include "clubshop/rules/cs_patch_workflow_transition_manager.h"
#include "clubshop/rules/kit_patches.h"
#include "clubshop/rules/kit_validity.h"
#include "clubshop/rules/publishing/publish_payload.h"
#include "clubshop/rules/rights.h"
#include "clubshop/rules/test_kits.h"
#include "clubshop/rules/workflow_choice.h"
#include "engine/platform/headless.h"
#include "foundation/text_catalog.h"
#include "patches/rules/test_kit.h"

namespace ostrel {
namespace rules_test {

using namespace test;
using enum WorkflowStatus;
using enum Enums::CSPatchWorkflow;
using enum OstrelUserData::UserType;
using Application = Enums::PatchApplicationTypeEnum;
using Processing = Enums::PatchProcessingTypeEnum;
using PatchType = Enums::PatchTypeEnum;
namespace Transitions = CSPatchWorkflowTransitionManager;

TEST(ClubShopRights, FollowRoleStatusAndWorkflow) {
    struct Case {
        OstrelUserData::UserType role;
        WorkflowStatus status;
        Enums::CSPatchWorkflow workflow;
        std::string_view rights;  // Library, Patch details, Codes, Messages, Disclaimer, Revision
    };
    const Case cases[] = {{Store, DEFAULT, CSLAB, "LPMD"},
                          {Store, DEFAULT, NONE, "LP"},
                          {Store, NEED_INFO, FORNITURAOSTRELSTORE, "LPD"},
                          {Store, REVIEW, CSLAB, ""},
                          {Store, REVIEW, CSDIRETTO, "LM"},
                          {Store, PUBLISHED, CSDIRETTO, "MR"},
                          {Store, PUBLISHED, FORNITURA, ""},
                          {Store, LAB_APPROVED, FORNITURA, "R"},
                          {Store, COMPLETED, FORNITURAOSTRELSTORE, "R"},
                          {Lab, WAITING_REVIEW, CSLAB, "L"},
                          {Lab, REVIEW, FORNITURA, "LPCMD"},
                          {Lab, PUBLISHED, CSLAB, ""},
                          {Commercial, LAB_APPROVED, CSLAB, "MD"},
                          {Commercial, LAB_APPROVED, FORNITURA, "M"},
                          {Agent, DEFAULT, CSLAB, ""}};
    using namespace ClubShopRights;
    for (const Case& c : cases) {
        std::string rights;
        for (const auto& [letter, holds] : {std::pair{'L', &CheckUserAndStatusForLogolibraryOperations},
                                            {'P', &CanEditPatchDetails},
                                            {'C', &CanEditPersonalizationCode},
                                            {'M', &CanSendMessage},
                                            {'D', &CanShowMessageDeliveryDisclaimer},
                                            {'R', &CanCreateNewRevision}})
            if (holds(MakeUser(c.role), *MakeKit(c.workflow, c.status))) rights += letter;
        EXPECT_EQ(rights, c.rights) << "case " << &c - cases;
    }
}

TEST(ClubShopRights, OnlyAnIndirectShopEditsCodesWithoutARightOfItsOwn) {
    OstrelUserData shop = MakeUser();
    EXPECT_FALSE(ClubShopRights::CanEditPersonalizationCode(shop, *MakeKit(CSINDIRETTO)));
    shop.StoreUserType = OstrelUserData::StoreType::Indirect;
    EXPECT_TRUE(ClubShopRights::CanEditPersonalizationCode(shop, *MakeKit(CSINDIRETTO)));
    shop.CanStoreEditPersonalizationCodeInCSHub = true;
    EXPECT_TRUE(ClubShopRights::CanEditPersonalizationCode(shop, *MakeKit(CSDIRETTO)));
    EXPECT_FALSE(ClubShopRights::CanEditPersonalizationCode(shop, *MakeKit(FORNITURAOSTRELSTORE)));
}

TEST(ClubShopRights, ARevisionArchivesItsParentAtTheEndOfItsWorkflow) {
    for (const auto& [workflow, next, archives] : {std::tuple{FORNITURA, LAB_APPROVED, true},
                                                   {CSLAB, LAB_APPROVED, false},
                                                   {CSLAB, PATCHES_AVAILABLE, true},
                                                   {CSDIRETTO, WAITING_PATCHES, false},
                                                   {CSINDIRETTO, PUBLISHED, true},
                                                   {FORNITURAOSTRELSTORE, COMPLETED, true}}) {
        const auto kit = MakeKit(workflow);
        EXPECT_FALSE(ClubShopRights::ArchiveParentCheck(*kit, next));
        MakeRevision(*kit);
        EXPECT_EQ(ClubShopRights::ArchiveParentCheck(*kit, next), archives) << engine::MemberName(workflow);
    }
}

TEST(ClubShopRights, AnOriginalThatWasTakenBackGoesItsOwnWay) {
    const auto original = MakeKit(CSLAB, PUBLISHED), revision = MakeKit(CSLAB);
    MakeRevision(*revision);
    revision->CreationDate = "2026-03-10T08:00:00.0000000Z";
    const auto move = [&](const char* day, WorkflowStatus from, WorkflowStatus to) {
        const auto entry = std::make_shared<MessageEntry>();
        entry->SendDate = "2026-03-" + std::string(day) + "T09:00:00.0000000Z";
        entry->IsWFStatusChange = true;
        entry->WFSChangeInfo = {int(from), int(to)};
        original->AddToMessageHistory(entry, false);
        original->WFStatus = to;
        return ClubShopRights::WasTakenBack(*original, *revision);
    };
    const auto replaced = [&] {  // in the online shop
        return KitToPublishKitPayload(*revision, "77", {"", [](const auto&) { return 0; }, original.get()}).parent_id;
    };
    move("11", REVIEW, REJECTED);
    EXPECT_FALSE(move("11", REJECTED, PUBLISHED)) << "nothing was sold yet, whatever the clocks say";
    move("08", PATCHES_AVAILABLE, DEFAULT);
    EXPECT_FALSE(move("09", DEFAULT, PATCHES_AVAILABLE)) << "that was before the revision";
    EXPECT_TRUE(move("11", PATCHES_AVAILABLE, DEFAULT));
    EXPECT_TRUE(move("12", DEFAULT, REVIEW));
    EXPECT_EQ(replaced(), "P") << "nothing of it should be on sale";
    EXPECT_TRUE(move("13", REVIEW, PUBLISHED)) << "an order of its own";
    EXPECT_EQ(replaced(), "");
    original->MessageHistory = nullptr;
    EXPECT_FALSE(ClubShopRights::WasTakenBack(*original, *revision));
    EXPECT_EQ(replaced(), "P");
    for (const auto& [status, isTaken] : {std::pair{ARCHIVED, false}, {REJECTED, true}, {DELETED, true}}) {
        original->WFStatus = status;
        EXPECT_EQ(ClubShopRights::WasTakenBack(*original, *revision), isTaken);
    }
}

TEST(WorkflowTransitions, AShopWithoutTheLaboratoryFallsBackOnItsHub) {
    OstrelUserData shop = MakeUser();
    EXPECT_EQ(Transitions::GetAlternativeSupportedWorkflow(shop, CSLAB), CSLAB);
    shop.LabOstrelAvailable = shop.LabOstrelSupplyAvailable = false;
    for (const auto& [from, to] :
         {std::pair{CSLAB, CSDIRETTO}, {CSINDIRETTO, CSDIRETTO}, {FORNITURA, FORNITURAOSTRELSTORE}, {NONE, NONE}}) {
        EXPECT_FALSE(Transitions::CheckIfWorkflowIsNoLongerAvailable(shop, from));
        EXPECT_EQ(Transitions::GetAlternativeSupportedWorkflow(shop, from), to);
    }
}

TEST(WorkflowTransitions, KeepWhatTheTargetProduces) {
    using enum Enums::PatchDimension;
    using Choices = std::tuple<Application, Processing, Enums::PatchDimension>;
    const std::pair<Choices, Choices> cases[] = {
        {{Application::StampaACaldo, Processing::Transfer, Small},
         {Application::StampaACaldo, Processing::Transfer, Small}},
        {{Application::StampaACaldo, Processing::Transfer, LogoUnicoFronte},
         {Application::StampaACaldo, Processing::Transfer, None}},
        {{Application::StampaACaldo, Processing::Silicone, None}, {Application::StampaACaldo, Processing::None, None}},
        {{Application::Serigrafia, Processing::LogoMono, N20_100}, {Application::None, Processing::None, None}}};
    for (const auto& [before, after] : cases) {
        const auto kit = MakeKit(FORNITURA);
        kit->Code = 42;
        auto& patch = *AddPatch(AddProduct(*kit->defaultSubkit, "A"), PatchType::logo, "PT").patchProcessingData;
        auto choices = std::tie(patch.patchApplicationType, patch.patchProcessingType, patch.dimension);
        choices = before;
        patch.personalizationCodeSR = "LG-1";
        Transitions::ChangePatchWorkflow(MakeUser(), kit, CSDIRETTO, true, {{CSDIRETTO, "CD"}});
        EXPECT_EQ(choices, after);
        EXPECT_EQ(patch.personalizationCodeSR, "");
        EXPECT_EQ(kit->CodeFormatted, "CD0000042");
    }
}

TEST(WorkflowTransitions, PiecesOfPatchesThatOnlyTheirCodesKeptApartAreAskedFor) {
    const auto kit = MakeKit(FORNITURA);
    for (const char* code : {"LG-1", "LG-2"}) {
        auto& patch = *AddPatch(AddProduct(*kit->defaultSubkit, code), PatchType::logo, "PT").patchProcessingData;
        patch.patchApplicationType = Application::StampaACaldo;
        patch.patchProcessingType = Processing::Transfer;
        patch.personalizationCodeJRTU = code;
        patch.quantity = 60;
    }
    Transitions::ChangePatchWorkflow(MakeUser(), kit, CSDIRETTO, true, {});
    for (const auto& product : kit->GetAllUniforms()) EXPECT_EQ(product->areas[0]->patchProcessingData->quantity, 0);
}

TEST(WorkflowTransitions, ThePermissionForFreeAreasGoesWithTheLaboratory) {
    const auto kit = MakeKit(FORNITURA);
    kit->SetFreeCustomizationLabEnabled(true);
    auto& area = AddPatch(AddProduct(*kit->defaultSubkit, "A"), PatchType::logo, "PT");
    area.areaType = AreaType::FreeAreaLab;
    Transitions::ChangePatchWorkflow(MakeUser(), kit, CSLAB, true, {});
    EXPECT_TRUE(kit->FreeCustomizationLabEnabled());

    Transitions::ChangePatchWorkflow(MakeUser(), kit, FORNITURAOSTRELSTORE, true, {});
    EXPECT_TRUE(kit->FreeCustomizationLabEnabled()) << "else nobody could take the logo off";
    const auto incompatible = FindIncompatibleProducts(*kit);
    ASSERT_EQ(incompatible.size(), 1u);
    EXPECT_EQ(incompatible[0].areas[0].Describe(), TextOf("NOCSHUB_IF_FREE_AREA_LAB_USED"));

    EXPECT_TRUE(kit->KitContainsFreeCustomizationAreasLab());
    area.logoFileName = "";
    EXPECT_FALSE(kit->KitContainsFreeCustomizationAreasLab()) << "an area alone bars no workflow";
    EXPECT_TRUE(Transitions::WithdrawUnusedLaboratoryAreas(*kit));
    EXPECT_FALSE(kit->FreeCustomizationLabEnabled());
    EXPECT_TRUE(FindIncompatibleProducts(*kit).empty());
}

TEST(WorkflowTransitions, NothingGoesToARecipientWhomTheShopIsNotAskedFor) {
    OstrelUserData shop = MakeUser();
    for (const auto& [isAsked, isRevision, recipient] :
         {std::tuple{false, false, ""}, {true, false, "BP12"}, {false, true, "BP12"}}) {
        const auto kit = MakeKit(FORNITURA);
        if (isRevision) MakeRevision(*kit);
        kit->RecipientBPID = "BP12";
        shop.CanStoreSelectRecipientInSupplyHub = isAsked;
        Transitions::ChangePatchWorkflow(shop, kit, FORNITURAOSTRELSTORE, true, {});
        EXPECT_EQ(kit->RecipientBPID, recipient);
    }
}

TEST(WorkflowTransitions, CodesWithoutPrefixOrNumber) {
    const auto kit = MakeKit(NONE);
    kit->Code = 12345678;
    EXPECT_EQ(GenerateFormattedCodeFromApp(CSLAB, *kit, {}), "12345678");
    kit->Code = SavedataBase::kNoCode;
    EXPECT_EQ(GenerateFormattedCodeFromApp(CSLAB, *kit, {{CSLAB, "CL"}}), "");
}

TEST(WorkflowChoice, TheKitsContentClosesWays) {
    using enum WorkflowChoice::Purpose;
    WorkflowChoice choice(MakeUser(), NONE, {.hasNamePatch = true});
    choice.ChoosePurpose(ClubShop);
    EXPECT_FALSE(choice.CanConfirm());
    EXPECT_FALSE(choice.Laboratory().takesInput);
    EXPECT_EQ(choice.DisclaimerKeys(), std::vector<std::string>{"NOCSLAB_IF_NAME_PATCH_DISCLAIMER"});
    choice.ChoosePurpose(Supply);
    EXPECT_TRUE(choice.Laboratory().takesInput);
    EXPECT_TRUE(choice.DisclaimerKeys().empty());
    choice.ChooseLaboratory();
    EXPECT_EQ(choice.Chosen(), FORNITURA);
    EXPECT_TRUE(choice.CanConfirm());

    EXPECT_FALSE(WorkflowChoice(MakeUser(), FORNITURA, {.hasFreeAreas = true}).Laboratory().takesInput);
    EXPECT_FALSE(WorkflowChoice(MakeUser(), CSLAB, {.hasLaboratoryFreeAreas = true}).Hub().takesInput);
}

TEST(WorkflowChoice, AShopWithoutTheLaboratoryChoosesInOneStep) {
    OstrelUserData shop;
    shop.StoreUserType = OstrelUserData::StoreType::Indirect;
    WorkflowChoice choice(shop, CSLAB, {});
    EXPECT_TRUE(choice.HasLostLaboratory());
    EXPECT_FALSE(choice.CanConfirm());
    choice.ChoosePurpose(WorkflowChoice::Purpose::ClubShop);
    EXPECT_EQ(choice.Chosen(), CSINDIRETTO);
    EXPECT_FALSE(choice.Hub().isShown);
    EXPECT_TRUE(choice.CanConfirm());
}

TEST(Compatibility, OnlyTheLaboratorysClubShopMindsNamesAndColours) {
    engine::Headless machine;
    struct Case {
        Enums::CSPatchWorkflow workflow;
        PatchType type;
        int font;
        const char* colour;
        std::string reason;
    };
    for (const Case& c : {Case{CSLAB, PatchType::numbers, 4, "01", ""},
                          {CSLAB, PatchType::text, 4, "01", TextOf("INCOMPATIBILEMODAL_NAME_INCOMPATIBLE_CSLAB")},
                          {CSLAB, PatchType::numbers, 0, "04", TextOf("NUMBERS") + " - " + TextOf("COLOR") + ": 04"},
                          {FORNITURA, PatchType::text, 4, "04", ""},
                          {FORNITURA, PatchType::initials, 1, "01", TextOf("INITIALS") + ": Birch"},
                          {CSDIRETTO, PatchType::numbers, 0, "04", ""}}) {
        const auto kit = MakeKit(c.workflow);
        auto& area = AddPatch(AddProduct(*kit->defaultSubkit, "A"), c.type, "PT");
        area.fontId = c.font;
        area.fontColorId = c.colour;
        const auto found = FindIncompatibleProducts(*kit);
        EXPECT_EQ(found.empty() ? "" : found[0].areas[0].Describe(), c.reason);
    }
}

TEST(Compatibility, InitialsHaveFontsOfTheirOwn) {
    for (const auto& [workflow, type, colour, isIncompatible] : {std::tuple{CSLAB, PatchType::numbers, "01", false},
                                                                 {CSLAB, PatchType::numbers, "04", true},
                                                                 {CSLAB, PatchType::initials, "01", true},
                                                                 {CSDIRETTO, PatchType::initials, "01", false},
                                                                 {CSLAB, PatchType::logo, "04", false}}) {
        const auto kit = MakeKit(workflow);
        auto& area = AddPatch(AddProduct(*kit->defaultSubkit, "A"), type, "PT");
        area.fontId = 3;
        area.fontColorId = colour;
        EXPECT_EQ(KitContainsFontIncompatibleCSLAB(*kit, {"01"}, {3, 4}, GetInitialsAvailableFontIDs(workflow)),
                  isIncompatible);
    }
}

TEST(KitValidity, NamesWhatIsWrongUntilTheKitIsOnSale) {
    engine::Headless machine;
    const auto kit = MakeKit(CSLAB);
    AddProduct(AddSubkit(*kit, "Match", Enums::SubkitCategory::KIT), "A");
    EXPECT_TRUE(CheckKitValidity(*kit, "2025-01-09").Passes());
    AddProduct(*kit->defaultSubkit, "B");
    EXPECT_FALSE(CheckKitValidity(*kit, "2025-01-09").Passes());
    EXPECT_EQ(CheckKitValidity(*kit, "2025-01-09").Describe(), TextOf("CS_RULE_CHECK_ERROR_MESSAGE") + "\n\n" +
                                                                   TextOf("CS_DEFAULTKIT_ERROR_MESSAGE") + "\n\n" +
                                                                   TextOf("CS_CATEGORY_RULES"));
    // What is still to be sold stays checked.
    for (const auto& [workflow, status, passes] : {std::tuple{CSLAB, PUBLISHED, true},
                                                   {CSLAB, LAB_APPROVED, false},
                                                   {CSLAB, PATCHES_AVAILABLE, false},
                                                   {FORNITURA, REVIEW, false},
                                                   {FORNITURA, LAB_APPROVED, true}}) {
        kit->CSPatchWorkflow = workflow;
        kit->WFStatus = status;
        EXPECT_EQ(CheckKitValidity(*kit, "2025-01-09").Passes(), passes) << engine::MemberName(status);
    }
}

TEST(KitValidity, ReadsTheServersDate) {
    EXPECT_EQ(ReadServerDate("\"2025-1-9\""), "2025-01-09");
    EXPECT_EQ(ReadServerDate("2025/01/09"), std::nullopt);
}

TEST(PatchList, AShopSeesWhatStandsOnItsAreasAndWhatItStillHasToFillIn) {
    for (const auto& [isAlsoOnTheChest, isComplete, isAllowed, isListed] : {std::tuple{false, true, false, false},
                                                                            {true, true, false, true},
                                                                            {false, false, false, true},
                                                                            {false, true, true, true}}) {
        TestKit shop;
        shop.user.FreeCustomizationAvailable = isAllowed;
        PatchInfoSavedata record = TestKit::Transfer();
        record.quantity = 100;
        if (!isComplete) record.dimension = Enums::PatchDimension::None;
        shop.Put("SHIRT", "FE0", PatchType::logo, record)->areaType = AreaType::FreeArea;
        if (isAlsoOnTheChest) shop.Put("SHIRT", "F1", PatchType::logo, record);
        EXPECT_EQ(IsListed(shop.user, *shop.kit, *GroupPatches(shop.kit).at(0)), isListed)
            << isAlsoOnTheChest << isComplete << isAllowed;
    }
}

TEST(OrderQuantity, IsAskedWhereTheWorkflowWantsOne) {
    PatchInfoSavedata patch;
    patch.patchApplicationType = Application::Serigrafia;
    patch.patchProcessingType = Processing::LogoMono;
    const QuantityRule rule = GetQuantityRule(MakeUser(), *MakeKit(FORNITURA), patch);
    EXPECT_TRUE(rule.isShown && rule.isMandatory);
    for (const auto& [typed, quantity] : {std::pair{"3", 20}, {"25", 25}, {"0", 0}, {"", 0}})
        EXPECT_EQ(rule.Read(typed), quantity) << typed;

    patch.patchApplicationType = Application::StampaACaldo;
    patch.patchProcessingType = Processing::Transfer;
    EXPECT_FALSE(GetQuantityRule(MakeUser(), *MakeKit(FORNITURA), patch).isShown);
    EXPECT_TRUE(GetQuantityRule(MakeUser(), *MakeKit(CSLAB), patch).isShown);
    EXPECT_FALSE(GetQuantityRule(MakeUser(), *MakeKit(CSLAB, PUBLISHED), patch).isShown);
}

TEST(OrderQuantity, IsToldForEachPatchOnceOneIsOrdered) {
    TestKit shop;
    shop.kit->CSPatchWorkflow = CSLAB;
    const auto number = shop.Put("SHIRT", "B1", PatchType::numbers, TestKit::Lettering(Processing::Number));
    shop.Put("SHIRT", "F1", PatchType::logo, TestKit::Transfer());
    EXPECT_EQ(DescribePieces(shop.user, *shop.kit, GroupPatches(shop.kit)), "");
    number->patchProcessingData->quantity = 50;
    EXPECT_EQ(DescribePieces(shop.user, *shop.kit, GroupPatches(shop.kit)),
              TextOf("CS_PATCHES_TO_BE_MADE", "0\u00A0×\u00A0Logo, 50\u00A0×\u00A0Number"));
}

TEST(OrderQuantity, WhatItsSenderHasNoFieldForIsNotOrdered) {
    for (const auto& [workflow, status, application, processing, quantity] :
         {std::tuple{CSLAB, DEFAULT, Application::StampaACaldo, Processing::Transfer, 60},
          {FORNITURA, DEFAULT, Application::StampaACaldo, Processing::Transfer, 0},
          {FORNITURA, DEFAULT, Application::Serigrafia, Processing::LogoMono, 60},
          {FORNITURA, NEED_INFO, Application::StampaACaldo, Processing::Transfer, 60},
          {FORNITURAOSTRELSTORE, DEFAULT, Application::StampaACaldo, Processing::Transfer, 0}}) {
        TestKit shop;
        shop.kit->CSPatchWorkflow = workflow;
        shop.kit->WFStatus = status;
        PatchInfoSavedata record = TestKit::Transfer();
        record.patchApplicationType = application;
        record.patchProcessingType = processing;
        record.quantity = 60;
        const auto first = shop.Put("SHIRT", "F1", PatchType::logo, record);
        const auto second = shop.Put("BAG", "F1", PatchType::logo, record);
        ForgetPiecesWithoutField(shop.user, GroupPatches(shop.kit));
        EXPECT_EQ(std::pair(first->patchProcessingData->quantity, second->patchProcessingData->quantity),
                  std::pair(quantity, quantity))
            << engine::MemberName(workflow) << ' ' << engine::MemberName(processing);
    }
}

}  // namespace rules_test
}  // namespace ostrel
