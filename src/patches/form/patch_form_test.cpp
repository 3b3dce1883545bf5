#include "engine/core/text/text.h"
#include "foundation/test_texts.h"
#include "patches/form/draft_profiles.h"
#include "patches/form/patch_form_view.h"
#include "patches/form/patch_problems.h"
#include "patches/rules/mandatory_info.h"
#include "patches/rules/test_kit.h"
#include "savedata/fake_services.h"

namespace ostrel {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct PatchForm : testing::Test, TestKit {
    using Access = PatchFormView::Access;
    using Record = PatchInfoSavedata;
    struct KeysAsTexts : AfterTheRealCatalog, ITextCatalog {
        std::string GetValueByKey(std::string_view key) override {
            return engine::Replace(engine::Replace(key, "PWB_SUMMARY_", ""), "_PRESENT", "_PRESENT $$$");
        }
    } texts;
    FakeColorPalettes palettes;
    static constexpr PatchRights kShop{UserType::Store, true, false}, kLab{UserType::Lab, true, true};

    PatchDraft Open(PatchRights rights = kShop) { return PatchDraft(GroupPatches(kit).at(0), {}, rights); }
    static void Save(PatchDraft& draft) {
        draft.WriteBack([](const std::string& sku) { return sku == "PT-TR-M" ? 4.5f : 0; });
    }
    static std::string Options(const PatchFormView::Choice& choice) {
        std::vector<std::string> options;
        for (const auto& option : choice.options) options.push_back(option.text);
        return engine::Join(options, " ");
    }
    // The captions of what is asked.
    static std::string Questions(const PatchDraft& draft) {
        const PatchFormView view = DescribeForm(draft);
        std::vector captions{view.application.caption, view.processing.caption, view.dimension.caption,
                             view.size.caption};
        for (const auto& size : view.sizes) captions.push_back(size.caption);
        captions.insert(captions.end(), {view.palette.caption, view.optional.caption});
        std::erase(captions, "");
        return engine::Join(captions, " ");
    }
    static PatchProfile Profile(std::string code) {
        return {.type = PatchProfile::kOfKit,
                .applicationType = Application::StampaACaldo,
                .processingType = Processing::Transfer,
                .dimension = Dimension::Small,
                .colors = Transfer().usedColors,
                .size = Size::TagliaUnica,
                .code = std::move(code),
                .width = "8",
                .height = "7.5"};
    }
};

TEST_F(PatchForm, EachAnswerOpensTheNextQuestion) {
    Put("SHIRT", "F1", Type::logo);
    PatchDraft draft = Open();
    EXPECT_EQ(Questions(draft), "TYPE_APPLICATION*");
    draft.ChooseApplication(Application::StampaACaldo);
    EXPECT_EQ(Options(DescribeForm(draft).processing), "- PROCESSING_TRANSFER PROCESSING_PATCHHD PROCESSING_SILICONE");
    draft.ChooseProcessing(Processing::Transfer);
    draft.ChooseSize(Size::JuniorAndSenior);
    EXPECT_EQ(Questions(draft), "TYPE_APPLICATION* TYPE_PROCESSING* DIMENSION* SIZE*");
    draft.ChooseDimension(Dimension::Medium);
    EXPECT_EQ(Questions(draft),
              "TYPE_APPLICATION* TYPE_PROCESSING* DIMENSION* SIZE* JUNIORWIDTH* JUNIORHEIGHT* SENIORWIDTH* "
              "SENIORHEIGHT* COLORS*");
    draft.ChooseApplication(Application::Serigrafia);
    draft.ChooseProcessing(Processing::LogoMono);
    draft.ChooseDimension(Dimension::N20_100);
    EXPECT_EQ(Questions(draft), "TYPE_APPLICATION* TYPE_PROCESSING* QUANTITY* TUWIDTH* TUHEIGHT* COLORS*");
    EXPECT_EQ(DescribeForm(draft).minQuantityDisclaimer, "MINQUANTITYDISCLAIMER 20");
}

// Whatever is offered, in every workflow, can be filled in until the shop may submit it.
TEST_F(PatchForm, EveryWayThroughTheFormEndsInACompletePatch) {
    int completed = 0;
    for (const Workflow workflow : engine::AllMembers<Workflow>()) {
        kit->CSPatchWorkflow = workflow;
        for (const Type type : {Type::logo, Type::text, Type::numbers, Type::initials}) {
            Clear();
            Put("SHIRT", "F1", type);
            for (const Application application : Open().Applications()) {
                PatchDraft draft = Open();
                draft.ChooseApplication(application);
                for (const Processing processing : draft.Processings()) {
                    draft.ChooseProcessing(processing);
                    EXPECT_EQ(DescribeForm(draft).processing.error.empty(), draft.Entry() != nullptr);
                    if (!draft.Entry()) continue;
                    if (!draft.Dimensions().empty()) draft.ChooseDimension(draft.Dimensions().back());
                    if (!DescribeForm(draft).size.options.empty()) draft.ChooseSize(Size::JuniorAndSenior);
                    const PatchFormView view = DescribeForm(draft);
                    for (size_t i = 0; i < view.sizes.size(); ++i)
                        if (!view.sizes[i].caption.empty()) draft.TypeSize(PatchFormView::kSizeFields[i], "7,5");
                    if (!view.optional.options.empty()) draft.ChooseOptional(Enums::PatchOptional::Yes);
                    if (!view.palette.options.empty()) draft.UseVectorFileColors(true);
                    if (view.vector == Access::Editable) draft.AssignVectorFile({"wolf.pdf"});
                    Save(draft);
                    EXPECT_TRUE(HasAllMandatoryInfoForStoreSubmit(*GroupPatches(kit).at(0), true))
                        << engine::MemberName(workflow) << " " << engine::MemberName(processing);
                    ++completed;
                }
            }
        }
    }
    EXPECT_EQ(completed, 40);
}

TEST_F(PatchForm, ALookAtAnotherProcessingTakesNoColour) {
    Record record = Transfer();
    record.usedColors = {Color("O1"), Color("P1"), Color("O2"), Color("O3")};
    Put("SHIRT", "F1", Type::logo, record);
    PatchDraft draft = Open();
    draft.ChooseProcessing(Processing::Silicone);
    EXPECT_LT(draft.Record().usedColors.size(), 4u);
    draft.ChooseProcessing(Processing::Transfer);
    EXPECT_EQ(draft.Record().usedColors.size(), 4u);
    draft.PatchInfoTemp()->RemoveColor("O1");
    draft.Settle();
    EXPECT_EQ(draft.Record().usedColors.size(), 3u);
}

TEST_F(PatchForm, TheSampleStaysAsItStandsOnTheProduct) {
    Put("SHIRT", "F1", Type::numbers);
    PatchDraft draft = Open();
    EXPECT_EQ(draft.Record().patchProcessingType, Processing::Number);
    EXPECT_EQ(draft.Record().fontID, 3);
    EXPECT_EQ(draft.Record().fontColorID, "09");
}

TEST_F(PatchForm, CodesGoWithTheLookThatTheyWereMadeFor) {
    using Edit = std::function<void(PatchDraft&)>;
    const struct {
        const char* name;
        Type type;
        PatchRights rights;
        Edit edit;
        const char* code;
    } cases[] = {
        {"nothing changed", Type::logo, kShop, [](auto&) {}, "LG-9"},
        {"another palette in sight", Type::logo, kShop,
         [](auto& d) { d.ChoosePalette(Enums::PatchColorPalette::PantoneC); }, "LG-9"},
        {"sizes written otherwise", Type::logo, kShop, [](auto& d) { d.TypeSize(&Record::widthTagliaUnica, "8,0"); },
         "LG-9"},
        {"smaller", Type::logo, kShop, [](auto& d) { d.TypeSize(&Record::widthTagliaUnica, "6"); }, ""},
        {"as a profile has it", Type::logo, kShop, [](auto& d) { d.ChooseDimension(Dimension::Medium); }, "LG-1"},
        {"another file", Type::logo, kShop, [](auto& d) { d.AssignVectorFile({"redrawn.pdf"}); }, ""},
        {"smaller, by who types codes", Type::logo, kLab, [](auto& d) { d.TypeSize(&Record::widthTagliaUnica, "6"); },
         "LG-9"},
        {"a number", Type::numbers, kShop, [](auto&) {}, "LG-9"},
        {"a smaller number", Type::numbers, kShop, [](auto& d) { d.TypeSize(&Record::heightTagliaUnica, "6"); }, ""},
    };
    PatchProfiles profiles{Profile("LG-1")};
    profiles[0].dimension = Dimension::Medium;
    for (const auto& c : cases) {
        Clear();
        Record record = c.type == Type::logo ? Transfer() : Lettering(Processing::Number);
        record.personalizationCodeJRTU = "LG-9";
        Put("BAG", "F1", c.type, record);
        PatchDraft draft = Open(c.rights);
        c.edit(draft);
        if (!c.rights.canEditCodes) draft.TakeCodesOfMatchingProfile(profiles);
        Save(draft);
        EXPECT_EQ(GroupPatches(kit).at(0)->PatchInfo()->personalizationCodeJRTU, c.code) << c.name;
    }
}

TEST_F(PatchForm, AnotherAnswerClearsWhatDependsOnIt) {
    Record record = Transfer();
    record.usedColors = {Color("O1"), Color("P1"), Color("M1"), Color("O2"), Color("O3")};
    record.personalizationCodeJRTU = "LG-1";
    Put("SHIRT", "F1", Type::logo, record);
    PatchDraft draft = Open();
    EXPECT_EQ(draft.Record().usedColors.size(), 3u);  // four at most, and no thread
    draft.ChooseApplication(Application::StampaACaldo);
    draft.ChooseApplication(Application::None);
    EXPECT_EQ(draft.GetTempSKU(), "PT-TR-S");
    draft.ChooseProcessing(Processing::PatchHD);
    EXPECT_EQ(draft.Record().widthTagliaUnica, "");
    EXPECT_EQ(draft.Record().usedColors.size(), 3u);
    draft.ChooseApplication(Application::Ricamo);
    EXPECT_THAT(draft.Record().usedColors, IsEmpty());
    EXPECT_EQ(draft.Record().vectorFileName, "wolf.pdf");
    EXPECT_EQ(draft.Record().personalizationCodeJRTU, "LG-1");
    EXPECT_EQ(GroupPatches(kit).at(0)->GetSKU(), "PT-TR-S");  // nothing was saved
}

// The other kind of size can be looked at before anything is saved.
TEST_F(PatchForm, SizesOfTheOtherKindStayButNotItsCode) {
    PatchInfoSavedata record = Transfer();
    record.size = Size::JuniorAndSenior;
    record.heightSenior = "9";
    record.personalizationCodeSR = "LG-2";
    Put("SHIRT", "F1", Type::logo, record);
    PatchDraft draft = Open();
    draft.ChooseSize(Size::TagliaUnica);
    draft.ChooseSize(Size::JuniorAndSenior);
    EXPECT_EQ(draft.Record().personalizationCodeSR, "LG-2");
    draft.ChooseSize(Size::TagliaUnica);
    Save(draft);
    const auto saved = GroupPatches(kit).at(0)->PatchInfo();
    EXPECT_EQ(saved->heightTagliaUnica, "7,5");
    EXPECT_EQ(saved->heightSenior, "9");
    EXPECT_EQ(saved->personalizationCodeSR, "");
}

TEST_F(PatchForm, TypedSizes) {
    Put("SHIRT", "F1", Type::logo, Transfer());
    for (const auto& [typed, stored] : std::vector<std::pair<const char*, const char*>>{{"7.25", "7.25"},
                                                                                        {"7,25", "7.25"},
                                                                                        {"2.125", "2.12"},
                                                                                        {"-3", "3"},
                                                                                        {"7.5", "7,5"},
                                                                                        {"", "7,5"},
                                                                                        {"0", "7,5"},
                                                                                        {"1.000,5", "7,5"}}) {
        PatchDraft draft = Open();
        draft.TypeSize(&Record::heightTagliaUnica, typed);
        EXPECT_EQ(draft.Record().heightTagliaUnica, stored) << typed;
    }
}

TEST_F(PatchForm, ARefusedSizeNamesItsLimit) {
    const Area front = Put("SHIRT", "F1", Type::logo, Transfer());
    Put("SHIRT", "B1", Type::logo, Transfer());
    Put("OLD", "F1", Type::logo, Transfer());
    PatchDraft all = Open();
    all.TypeSize(&Record::widthTagliaUnica, "12");
    EXPECT_TRUE(DescribeForm(all).isTooLargeSomewhere);
    EXPECT_EQ(DescribeForm(all).sizes[0].error, "");
    EXPECT_EQ(DescribeForm(all).confirmText, "PWB_CONFIRM 1/3");
    all.ChooseDimension(Dimension::LogoUnicoFronte);
    EXPECT_THAT(DescribeIncompatibilities(all),
                ElementsAre("SHIRT, CS_AREA_SIDE: F1, WIDTH: <color=red>10 cm max</color>, HEIGHT: 10 cm max",
                            HasSubstr("B1, NOT_COMPATIBLE_WITH_LFU_DIMENSION")));

    PatchDraft one(GroupPatches(kit).at(0), PatchPlace{kit->GetUniformByID("SHIRT"), front}, kShop);
    one.TypeSize(&Record::widthTagliaUnica, "12");
    const PatchFormView view = DescribeForm(one);
    EXPECT_EQ(view.sizes[0].error, "INVALID_VALUE 10cm Max");
    EXPECT_EQ(view.sizes[1].error, "");
    EXPECT_EQ(view.sizes[1].placeholder, "max 10");
    EXPECT_FALSE(view.canConfirm);
    EXPECT_EQ(view.dimension.error, "");
    EXPECT_EQ(DescribeForm(all).dimension.error, "PATCH_ONLY_ON_FRONT_LOGO_AREA");

    one.ChooseApplication(Application::Serigrafia);
    one.ChooseProcessing(Processing::LogoMono);
    one.ChooseDimension(Dimension::N20_100);
    EXPECT_TRUE(DescribeForm(one).canConfirm);
    one.TypeSize(&Record::widthTagliaUnica, "12");
    EXPECT_FALSE(DescribeForm(one).canConfirm) << "a screen print has no kind of size, but the same limits";
}

TEST_F(PatchForm, WhatAProductAdvisesAgainstIsMarked) {
    Put("SHIRT", "F1", Type::logo);
    Put("BAG", "F1", Type::logo);
    PatchDraft draft = Open();
    draft.ChooseApplication(Application::StampaACaldo);
    EXPECT_THAT(Options(DescribeForm(draft).processing), HasSubstr("TRANSFER PROCESSING_PATCHHD** "));
    draft.ChooseApplication(Application::Ricamo);
    draft.ChooseProcessing(Processing::RicamoPatch);
    EXPECT_EQ(Options(DescribeForm(draft).dimension), "- DIMENSION_SMALL** DIMENSION_MEDIUM DIMENSION_LARGE");
    EXPECT_EQ(DescribeForm(draft).notRecommended, "");
    draft.ChooseDimension(Dimension::Small);
    EXPECT_EQ(DescribeForm(draft).notRecommended, "PATCH_ALERT_NOTRECOMMENDED_MULTI");
    const auto products = GetWarningModalNotRecommendedData(draft);
    ASSERT_EQ(products.size(), 1u);
    EXPECT_THAT(products[0].processes.Applications, ElementsAre("STAMPAACALDO", "RICAMO"));
    EXPECT_THAT(products[0].processes.Dimensions, ElementsAre("DIMENSION_SMALL"));
}

TEST_F(PatchForm, WhatWasOrderedGetsItsCodeThoughItsAreaIsGoneOrTakesOnlySmallerOnes) {
    for (const char* areaName : {"FORMER", "F1"}) {
        kit->defaultSubkit->uniforms.clear();
        kit->WFStatus = WorkflowStatus::DEFAULT;
        Record& logo = *Put("SHIRT", areaName, Type::logo, Transfer())->patchProcessingData;
        logo.personalizationCodeJRTU = "A";
        logo.widthTagliaUnica = "12";
        EXPECT_FALSE(DescribeForm(Open(kLab)).canConfirm);
        kit->WFStatus = WorkflowStatus::REVIEW;
        PatchDraft draft = Open(kLab);
        EXPECT_TRUE(DescribeForm(draft).canConfirm) << areaName;
        if (areaName == std::string("FORMER")) continue;
        draft.TypeSize(&Record::widthTagliaUnica, "11");
        EXPECT_FALSE(DescribeForm(draft).canConfirm) << "nobody has ordered it so";
    }
}

TEST_F(PatchForm, WhatEachRoleMayDo) {
    const struct {
        const char* name;
        PatchRights rights;
        const char* code;
        Access codes, vector;
        bool canConfirm;
        bool isFromVector = false, isFromLibrary = false;
    } cases[] = {
        {"shop", kShop, "A", Access::Hidden, Access::Editable, true},
        {"shop, logo made from its vector", kShop, "", Access::Hidden, Access::ReadOnly, true, true},
        {"hub shop", {UserType::Store, true, true}, "", Access::Editable, Access::Editable, true},
        {"shop after submitting", {UserType::Store}, "A", Access::ReadOnly, Access::ReadOnly, false},
        {"sales, no code yet", {UserType::Commercial}, "", Access::Hidden, Access::ReadOnly, false},
        {"laboratory without a code", kLab, "", Access::Editable, Access::Editable, false, true},
        {"laboratory, library logo", kLab, "A", Access::Editable, Access::ReadOnly, true, false, true},
        {"laboratory after approving", {UserType::Lab}, "", Access::ReadOnly, Access::ReadOnly, false},
    };
    for (const auto& c : cases) {
        Clear();
        const Area area = Put("SHIRT", "F1", Type::logo, Transfer());
        area->patchProcessingData->personalizationCodeJRTU = c.code;
        area->originFromVector = c.isFromVector;
        area->originFromLogoLibrary = c.isFromLibrary;
        const PatchFormView view = DescribeForm(Open(c.rights));
        EXPECT_EQ(view.codes, c.codes) << c.name;
        EXPECT_EQ(view.vector, c.vector) << c.name;
        EXPECT_EQ(view.canConfirm, c.canConfirm) << c.name;
        EXPECT_EQ(view.offersGenericCode, c.rights.IsLab() && c.rights.canEditCodes) << c.name;
    }
}

TEST_F(PatchForm, OneAreaBecomesAPatchOfItsOwn) {
    const Area front = Put("SHIRT", "F1", Type::logo, Transfer());
    const Area back = Put("SHIRT", "B1", Type::logo, Transfer());
    PatchDraft draft(GroupPatches(kit).at(0), PatchPlace{kit->GetUniformByID("SHIRT"), back}, kShop);
    draft.ChooseDimension(Dimension::Medium);
    Save(draft);
    EXPECT_EQ(front->patchProcessingData->SKU, "PT-TR-S");
    EXPECT_EQ(back->patchProcessingData->price, 4.5f);
    EXPECT_EQ(GroupPatches(kit).size(), 2u);

    draft.ChooseDimension(Dimension::None);
    Save(draft);
    EXPECT_EQ(back->patchProcessingData->SKU, "PT-TR-M");
}

TEST_F(PatchForm, AnOrderStaysWithTheLookThatItWasMadeFor) {
    Record record = Transfer();
    record.quantity = 60;
    const Area front = Put("SHIRT", "F1", Type::logo, record), back = Put("SHIRT", "B1", Type::logo, record);
    const auto confirm = [&](const char* width) {
        PatchDraft draft(GroupPatches(kit).back(), PatchPlace{kit->GetUniformByID("SHIRT"), back}, kShop);
        draft.TypeSize(&Record::widthTagliaUnica, width);
        Save(draft);
        return back->patchProcessingData->quantity;
    };
    EXPECT_EQ(confirm("8"), 60);
    EXPECT_EQ(GroupPatches(kit).size(), 1u);
    EXPECT_EQ(confirm("6"), 0) << "it was ordered with the other";
    EXPECT_EQ(front->patchProcessingData->quantity, 60);
    back->patchProcessingData->quantity = 60;
    EXPECT_EQ(confirm("5"), 60) << "it has an order of its own";
    EXPECT_EQ(confirm("8"), 0) << "both look the same again, and nobody has said how many that makes";
    EXPECT_EQ(front->patchProcessingData->quantity, 60);
}

TEST_F(PatchForm, ProfilesAreAppliedMarkedAndGiveTheirCodes) {
    Put("BAG", "F1", Type::logo);
    const PatchProfiles profiles{Profile(""), Profile("LG-1")};
    PatchDraft draft = Open();
    EXPECT_EQ(ChooseMatchingProfile(draft, profiles), -1);
    draft.ApplyPatchProfile(profiles[1]);
    EXPECT_EQ(OrEmpty(draft.Record().personalizationCodeJRTU), "");
    EXPECT_EQ(ChooseMatchingProfile(draft, profiles), 1);
    kit->CSPatchWorkflow = Workflow::CSDIRETTO;
    EXPECT_EQ(ChooseMatchingProfile(draft, profiles), 0);

    draft.TakeCodesOfMatchingProfile({profiles[1]});
    EXPECT_EQ(draft.Record().personalizationCodeJRTU, "LG-1");
    draft.TypeSize(&Record::widthTagliaUnica, "5");
    draft.TakeCodesOfMatchingProfile({profiles[1]});
    EXPECT_EQ(draft.Record().personalizationCodeJRTU, "");

    EXPECT_FALSE(IsProfileOffered(draft, {.applicationType = Application::Ricamo}));
    kit->CSPatchWorkflow = Workflow::FORNITURA;
    EXPECT_FALSE(IsProfileOffered(draft, {.dimension = Dimension::LogoUnicoFronte}));
    Put("SHIRT", "F1", Type::logo);
    EXPECT_TRUE(IsProfileOffered(Open(), {.dimension = Dimension::LogoUnicoFronte}));
}

TEST_F(PatchForm, ACodeOfAnotherMakeIsAConflict) {
    const PatchProfiles profiles{Profile("LG-1"), Profile("PT-HD"), Profile("A|B")};
    Record record = Transfer();
    record.widthTagliaUnica = "6";
    for (const char* code : {"", "LG-2", "PT-HD", "A|B"}) {
        record.personalizationCodeJRTU = code;
        EXPECT_EQ(DescribeCodeConflicts(record, profiles), "") << code;
    }
    record.personalizationCodeJRTU = "LG-1";
    EXPECT_EQ(DescribeCodeConflicts(record, profiles),
              "ERROR_LAB_OSCODE_ALREADY_PRESENT <color=red>LG-1</color><align=left>\n\n"
              "<color=red>WIDTH: 8 (PATCHPROFILE_OF_PROFILE)</color>\n"
              "<color=blue>WIDTH: 6 (PATCHPROFILE_OF_PATCH)</color></align>");

    record.widthTagliaUnica = "8";
    record.usedColors.clear();
    record.patchColorPalette = Enums::PatchColorPalette::UseVectorFileColors;
    PatchProfile plain = Profile("LG-1");
    plain.colors.clear();
    EXPECT_THAT(DescribeCodeConflicts(record, {plain}), HasSubstr("COLORS: - (PATCHPROFILE_OF_PROFILE)"));
    record = Transfer();
    record.personalizationCodeJRTU = "LG-1";

    // The junior half is the approved profile; the senior half only borrows a code.
    record.size = Size::JuniorAndSenior;
    record.widthJunior = "8";
    record.heightJunior = "7,5";
    EXPECT_EQ(DescribeCodeConflicts(record, profiles), "");
    record.personalizationCodeSR = "PT-HD";
    EXPECT_THAT(DescribeCodeConflicts(record, profiles), HasSubstr("PRESENT <color=red>PT-HD</color>"));
}

}  // namespace
}  // namespace ostrel
