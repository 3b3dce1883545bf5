#include "customflow/rules/requirements.h"

#include <gtest/gtest.h>

#include "customflow/rules/product_extras.h"
#include "customflow/rules/rights.h"
#include "customflow/rules/test_bundles.h"

namespace ostrel {
namespace {

TEST(CustomFlowRequirements, EachStepAsksItsOwnOfAPatch) {
    using Patch = CustomPatchInfo;
    struct Case {
        const char* name;
        Patch (*make)();
        void (*change)(Patch&);
        const char* passes;  // draft, answer, review; then the same when following suggestions
    };
    const Case cases[] = {
        {"a complete logo", LogoPatch, [](Patch&) {}, "DAR DAR"},
        {"no vector file", LogoPatch, [](Patch& p) { p.VectorFileName = ""; }, "--- -A-"},
        {"no colours", LogoPatch, [](Patch& p) { p.Colors = {}, p.PatchNotes = " "; }, "--R DA-"},
        {"notes in place of colours", LogoPatch, [](Patch& p) { p.Colors = {}, p.PatchNotes = "red"; }, "--R DAR"},
        {"too small to count", LogoPatch, [](Patch& p) { p.LogoWidth = p.LogoHeight = 0.04f; }, "--R DA-"},
        {"no area", LogoPatch, [](Patch& p) { p.AreaName = ""; }, "-AR DAR"},
        {"a number", NumberPatch, [](Patch&) {}, "DAR DAR"},
        {"a number with a width only", NumberPatch, [](Patch& p) { p.LogoHeight = 0, p.LogoWidth = 5; }, "-AR DAR"},
        {"initials", NumberPatch, [](Patch& p) { p.LogoType = Enums::PatchTypeEnum::initials; }, "-AR DAR"},
        {"no type", NumberPatch, [](Patch& p) { p.LogoType = Enums::PatchTypeEnum::NONE; }, "-AR -AR"},
    };
    for (const Case& c : cases) {
        Patch patch = c.make();
        c.change(patch);
        const auto passes = [&](bool follows) {
            return std::string{CheckLogoInfoHasAllData_DRAFT_TO_WAITINGREVIEW(patch, follows) ? 'D' : '-',
                               CheckLogoInfoHasAllData_NEEDINFO_TO_WAITINGREVIEW(patch, follows) ? 'A' : '-',
                               CheckLogoInfoHasAllData_REVIEW_TO_CUSTOMAPPROVED(patch, follows) ? 'R' : '-'};
        };
        EXPECT_EQ(passes(false) + " " + passes(true), c.passes) << c.name;
    }
}

TEST(CustomFlowRequirements, EachStepAsksItsOwnOfABundle) {
    using Product = CustomProductInfo;
    using enum CustomProductType;
    struct Case {
        const char* name;
        CustomProductType type;
        bool offersChoice;
        void (*change)(Product&);
        const char* passes;
    };
    const auto noQuantity = [](Product& p) { p.ProductQuantity = CustomProductOrderQuantity::NONE; };
    const auto noVector = [](Product& p) { p.LogoInfos[0]->VectorFileName = ""; };
    const Case cases[] = {
        {"a shirt without a choice of sleeves", SHIRT, false, [](Product&) {}, "DAR DAR"},
        {"sleeves not chosen", SHIRT, true, [](Product&) {}, "--R -AR"},
        {"sleeves chosen", SHIRT, true, [](Product& p) { p.SleeveType = CustomProductSleeveType::LONG_SLEEVE; },
         "DAR DAR"},
        {"shorts without quantity", SHORTS, false, noQuantity, "--R -AR"},
        {"socks without quantity", SOCKS, false, noQuantity, "DAR DAR"},
        {"kind of socks not chosen", SOCKS, true, [](Product&) {}, "--R -AR"},
        {"an incomplete logo on a shirt", SHIRT, false, noVector, "--R -A-"},
        {"an incomplete logo on socks", SOCKS, false, noVector, "D-R DA-"},
    };
    for (const Case& c : cases) {
        SavedataCustomBundle bundle;
        c.change(AddProduct(bundle, c.type, {LogoPatch()}));
        ProductExtras extras;
        extras.Add({"P", {"P", {{manicheLungheRuleID, c.offersChoice}, {calziniLunghiRuleID, c.offersChoice}}}, {}});
        const auto passes = [&](bool follows) {
            bundle.FollowSuggestions = follows;
            return std::string{CheckRequirements_DRAFT_TO_WAITING_REVIEW(bundle, extras) ? 'D' : '-',
                               CheckRequirements_NEEDINFO_TO_WAITING_REVIEW(bundle, extras) ? 'A' : '-',
                               CheckRequirements_REVIEW_CUSTOM_APPROVED(bundle) ? 'R' : '-'};
        };
        const std::string without = passes(false);
        EXPECT_EQ(without + " " + passes(true), c.passes) << c.name;
    }
}

TEST(CustomFlowRights, NobodyButThoseListedHasThem) {
    using Rights = CustomFlowRights;
    const auto holders = [](auto right) {
        std::string found;
        for (const auto user : engine::AllMembers<Rights::UserType>())
            for (const auto status : engine::AllMembers<WorkflowStatus>()) {
                const bool without = std::invoke(right, Rights{user, status, false});
                const bool with = std::invoke(right, Rights{user, status, true});
                if (!without && !with) continue;
                found += engine::MemberName(user) + " " + engine::MemberName(status);
                found += with == without ? ", " : with ? " following, " : " not following, ";
            }
        return found;
    };
    EXPECT_EQ(holders(&Rights::CanEditProductDetails), "Store DEFAULT, Store NEED_INFO not following, ");
    EXPECT_EQ(holders(&Rights::CanEditPatchDetails),
              "Store DEFAULT, Store NEED_INFO not following, Custom REVIEW following, ");
    EXPECT_EQ(holders(&Rights::CanEditFollowSuggestions), "Store DEFAULT, ");
    EXPECT_EQ(holders(&Rights::CanSendMessage), "Store DEFAULT, Store NEED_INFO, Custom REVIEW, ");
    EXPECT_EQ(holders(&Rights::CheckUserAndStatusForLogoLibraryOperations),
              "Store DEFAULT, Store NEED_INFO, Lab WAITING_REVIEW, Lab REVIEW, Custom WAITING_REVIEW, Custom REVIEW, ");
    CustomPatchInfo patch = LogoPatch();
    const auto canEditVector = [&](const Rights& rights) { return rights.CanEditVectorFile(patch); };
    EXPECT_EQ(holders(canEditVector), "Store DEFAULT, Store NEED_INFO not following, ");
    patch.GeneratedFromLogoLibrary = true;
    EXPECT_EQ(holders(canEditVector), "");
}

}  // namespace
}  // namespace ostrel
