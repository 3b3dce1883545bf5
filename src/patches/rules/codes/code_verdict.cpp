#include "patches/rules/codes/code_verdict.h"

#include <algorithm>

#include "engine/core/text/text.h"
#include "foundation/text_catalog.h"
#include "savedata/ostrel_savedata.h"
#include "savedata/services.h"

namespace ostrel {
namespace {

using CodeResult = PersonalizationCodeValidityResponse;

struct PlainWarning {
    std::string_view code, key;
    bool isNotice;
};
constexpr PlainWarning kPlainWarnings[] = {
    {"booking_failed", "PERSONALIZATION_CODE_BOOKING_FAILED", true},
    {"not_available_yet", "PERSONALIZATION_CODE_NOTAVAILABLEYET", true},
    {"generic_code", "PERSONALIZATION_CODE_GENERIC_CODE", true},
    {"generic_code_sku_mismatch", "PERSONALIZATION_CODE_GENERIC_CODE_SKU_MISMATCH", true},
    {"not_found", "PERSONALIZATION_CODE_NOTFOUND", false},
    {"sku_mismatch", "PERSONALIZATION_CODE_SKU_MISMATCH", false},
    {"sku_mismatch_logo_patch", "PERSONALIZATION_CODE_SKU_MISMATCH_LOGO_PATCH", false},
    {"already_used_context_warning", "PERSONALIZATION_CODE_ALREADY_USED_OTHERTEAM", false},
};

std::string Quoted(const std::string& text) {
    return "'" + text + "'";
}

// `kind` is "JR" or "SR", and empty for a single code.
std::string NotAvailableText(const CodeResult& result, const std::string& kind) {
    return engine::Replace(TextOf("PERSONALIZATION_CODE_RESPONSE_NOT_AVAILABLE", kind, Quoted(result.Code)), "  ", " ");
}

std::string GetAlreadyUsedErrorInfo(const PatchCodeWarning& warning, const std::string& code,
                                    const std::string& logoLibraryID) {
    if (warning.Logos.empty()) return TextOf("PERSONALIZATION_CODE_ALREADY_USED_OTHERTEAM", code);
    const PatchLogoRef& logo = warning.Logos.front();
    if (logo.Code != logoLibraryID)
        return TextOf("PERSONALIZATION_CODE_ALREADY_ASSOCIATED_OTHERID", code, Quoted(logo.Code));
    if (!logo.Brochures.empty())
        return TextOf("PERSONALIZATION_CODE_ALREADY_ASSOCIATED", code, Quoted(logo.Brochures.front().Code));
    if (logo.TeamIDs.empty()) return {};
    auto* saves = ISaveFolders::Find();
    if (const auto team = saves ? saves->CurrentSavedata().GetTeamByID(logo.TeamIDs.front()) : nullptr)
        return TextOf("PERSONALIZATION_CODE_ALREADY_USED", code, Quoted(team->Name));
    return TextOf("PERSONALIZATION_CODE_ALREADY_USED_OTHERTEAM", code);
}

// Empty when there is nothing to say.
std::string HandleResponseWarningCode(const CodeResult& result, const std::string& kind, const CodeBooking& booking) {
    const std::string code = Quoted(result.Code);
    std::vector<std::string> notices, errors;
    for (const PatchCodeWarning& warning : result.Warnings) {
        const auto plain = std::ranges::find(kPlainWarnings, warning.Code, &PlainWarning::code);
        if (plain != std::end(kPlainWarnings)) {
            (plain->isNotice ? notices : errors).push_back(TextOf(plain->key, code));
        } else if (warning.Code == "not_available") {
            notices.push_back(NotAvailableText(result, kind));
        } else if (warning.Code == "already_used") {
            errors.push_back(GetAlreadyUsedErrorInfo(warning, code, booking.logoLibraryID));
        } else if (warning.Code == "already_booked") {
            const std::string& bookedFor = result.Booking.BrochureCode;
            if (bookedFor.empty()) {
                if (!result.Success) errors.push_back(TextOf("PERSONALIZATION_CODE_BOOKED_FOR_OTHER_KIT", code));
            } else if (bookedFor != booking.brochureCode) {
                errors.push_back(TextOf("PERSONALIZATION_CODE_ALREADY_ASSOCIATED", code, Quoted(bookedFor)));
            } else if (result.Success) {
                return {};  // it is this kit's already
            }
        }
    }
    std::erase(errors, "");
    if (!notices.empty() && errors.empty()) errors.push_back(TextOf("PERSONALIZATION_CODE_ADVICE"));
    notices.insert(notices.end(), errors.begin(), errors.end());
    return engine::Join(notices, "\n");
}

CodeVerdict JudgeCode(const CodeResult& result, const std::string& kind, const CodeBooking& booking) {
    std::string text = HandleResponseWarningCode(result, kind, booking);
    if (result.Success) return {text.empty() ? CodeVerdict::Kind::Accepted : CodeVerdict::Kind::Doubtful, text};
    if (text.empty()) text = NotAvailableText(result, kind) + "\n\n" + TextOf("PERSONALIZATION_CODE_ADVICE");
    return {CodeVerdict::Kind::Refused, text};
}

}  // namespace

CodeVerdict JudgeCodes(const CodeBooking& booking, const std::vector<CodeResult>& results) {
    if (booking.codeSR.empty()) return JudgeCode(results.front(), "", booking);
    const CodeVerdict junior = JudgeCode(results.front(), "JR", booking);
    const CodeVerdict senior = JudgeCode(results.back(), "SR", booking);
    const CodeVerdict::Kind worst = std::max(junior.kind, senior.kind);
    if (worst == CodeVerdict::Kind::Accepted) return {};
    const auto textOf = [&](const CodeVerdict& verdict, const CodeResult& result, const char* kind) {
        if (verdict.kind == worst) return verdict.message;
        return TextOf("PERSONALIZATION_CODE_SUCCESSFULLY_BOOKED", kind, Quoted(result.Code));
    };
    return {worst, textOf(junior, results.front(), "JR") + "\n\n" + textOf(senior, results.back(), "SR")};
}

}  // namespace ostrel
