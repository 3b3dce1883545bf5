#include "patches/rules/codes/code_verdict.h"

#include <gtest/gtest.h>

#include "engine/core/text/text.h"
#include "savedata/fake_services.h"

namespace ostrel {
namespace {

// "PERSONALIZATION_CODE_NOTFOUND" reads "NOTFOUND 'A'".
struct ShortCodeTexts : ITextCatalog {
    std::string GetValueByKey(std::string_view key) override {
        const std::string name = engine::Replace(key, "PERSONALIZATION_CODE_", "");
        if (name == "ADVICE") return name;
        const bool hasTwo = name.find("ASSOCIATED") != name.npos || name == "ALREADY_USED" ||
                            name == "SUCCESSFULLY_BOOKED" || name == "RESPONSE_NOT_AVAILABLE";
        return name + (hasTwo ? " {0} {1}" : " {0}");
    }
};

TEST(CodeVerdict, WhatTheUserHearsOfEachReply) {
    using enum CodeVerdict::Kind;
    ShortCodeTexts texts;
    FakeSaveFolders saves;
    saves.store.GetAllTeams().emplace_back(std::make_shared<SavedataTeam>("T"))->Name = "Lupi";
    const auto used = [](PatchLogoRef logo) {
        return PersonalizationCodeValidityResponse{"A", false, {{"already_used", {logo}}}};
    };
    const struct {
        std::vector<PersonalizationCodeValidityResponse> results;
        CodeVerdict::Kind kind;
        std::string message;
        std::string codeSR = "";
    } cases[] = {
        {{{"A", true}}, Accepted, ""},
        {{{"A", true, {{"unheard of"}}}}, Accepted, ""},
        {{{"A", true, {{"generic_code"}, {"already_booked"}}, {.BrochureCode = "CL5"}}}, Accepted, ""},
        {{{"A", true, {{"already_booked"}}}}, Accepted, ""},
        {{{"A", false, {{"already_booked"}}}}, Refused, "BOOKED_FOR_OTHER_KIT 'A'"},
        {{{"A", false, {{"already_booked"}}, {.BrochureCode = "CL7"}}}, Refused, "ALREADY_ASSOCIATED 'A' 'CL7'"},
        {{{"A", true, {{"generic_code"}}}}, Doubtful, "GENERIC_CODE 'A'\nADVICE"},
        {{{"A", false}}, Refused, "RESPONSE_NOT_AVAILABLE 'A'\n\nADVICE"},
        {{{"A", false, {{"not_found"}, {"booking_failed"}, {"sku_mismatch"}}}},
         Refused,
         "BOOKING_FAILED 'A'\nNOTFOUND 'A'\nSKU_MISMATCH 'A'"},
        {{used({.Code = "45"})}, Refused, "ALREADY_ASSOCIATED_OTHERID 'A' '45'"},
        {{used({.Code = "42", .Brochures = {{"CL7"}}})}, Refused, "ALREADY_ASSOCIATED 'A' 'CL7'"},
        {{used({.Code = "42", .TeamIDs = {"T"}})}, Refused, "ALREADY_USED 'A' 'Lupi'"},
        {{used({.Code = "42", .TeamIDs = {"X"}})}, Refused, "ALREADY_USED_OTHERTEAM 'A'"},
        {{{"A", true}}, Accepted, "", "B"},
        {{{"A", true}, {"B", true, {{"not_available_yet"}}}},
         Doubtful,
         "SUCCESSFULLY_BOOKED JR 'A'\n\nNOTAVAILABLEYET 'B'\nADVICE",
         "B"},
        {{{"A", false, {{"not_available"}}}, {"B", true, {{"generic_code"}}}},
         Refused,
         "RESPONSE_NOT_AVAILABLE JR 'A'\nADVICE\n\nSUCCESSFULLY_BOOKED SR 'B'",
         "B"},
    };
    for (const auto& c : cases) {
        const CodeVerdict verdict =
            JudgeCodes({.codeJRTU = "A", .codeSR = c.codeSR, .brochureCode = "CL5", .logoLibraryID = "42"}, c.results);
        EXPECT_EQ(verdict.kind, c.kind) << &c - cases;
        EXPECT_EQ(verdict.message, c.message) << &c - cases;
    }
}

}  // namespace
}  // namespace ostrel
