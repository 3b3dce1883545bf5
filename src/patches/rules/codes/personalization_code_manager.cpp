#include "patches/rules/codes/personalization_code_manager.h"

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/text.h"
#include "engine/net/http.h"
#include "engine/platform/application.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "patches/rules/patch_tables.h"

namespace ostrel {
namespace {

// Nothing for a failure, and for what cannot be read.
template <class Reply, class Payload>
void PostToCodeService(const engine::Owner& owner, std::string address, const Payload& payload,
                       std::function<void(std::optional<Reply>)> onReply) {
    engine::HttpRequest request{.method = "POST",
                                .address = std::move(address),
                                .headers = OstrelUserManager::Self()->GetRequestHeaders("PERSONALIZATION CODE MANAGER"),
                                .body = engine::HttpBytes{engine::json::Write(payload)}};
    const auto read = [onReply = std::move(onReply)](const engine::HttpReply& answer) {
        std::string error = answer.error;
        auto reply = answer.Succeeded() ? engine::json::Read<Reply>(answer.body, &error) : std::nullopt;
        if (!reply) engine::LogError("Errore nella richiesta: " + error);
        onReply(std::move(reply));
    };
    engine::Application::Current().Http().Send(std::move(request), Guard(owner, read));
}

void ShowVerdict(const engine::Owner& owner, const CodeVerdict& verdict, const std::function<void(bool)>& done) {
    const auto accept = [done] { done(true); };
    const auto refuse = [done] { done(false); };
    switch (verdict.kind) {
        case CodeVerdict::Kind::Accepted:
            return accept();
        case CodeVerdict::Kind::Doubtful:
            return Ask(owner, {engine::ToUpper(TextOf("MODAL_WARINING_TITLE")), verdict.message, "CONFIRM", "CANCEL"},
                       accept, refuse);
        case CodeVerdict::Kind::Refused:
            return Tell(owner, engine::ToUpper(TextOf("ERROR_GENERIC")), verdict.message, refuse);
    }
}

}  // namespace

void PersonalizationCodeManager::ValidateAndBookCodes(engine::Owner owner, const CodeBooking& booking,
                                                      std::function<void(bool)> onProcedureComplete) {
    const bool hasTwoCodes = !booking.codeSR.empty();
    if (hasTwoCodes && booking.codeJRTU == booking.codeSR &&
        !AllPossiblePatchDescriptors().IsGenericCode(booking.codeSR))
        return ShowVerdict(owner, {CodeVerdict::Kind::Refused, TextOf("PERSONALIZATION_CODE_EQUAL_JRSR_ERROR")},
                           onProcedureComplete);

    PersonalizationCodeValidationRequestPayloadList payload;
    payload.Codes.push_back({booking.hash, booking.codeJRTU, booking.sku, booking.brochureCode, booking.teamId});
    if (hasTwoCodes)
        payload.Codes.push_back({booking.hash, booking.codeSR, booking.sku, booking.brochureCode, booking.teamId});
    ModalManager::Self()->ShowLoadingPanel("PERSONALIZATION_CODE_LOADING");
    PostToCodeService<PersonalizationCodeValidityResponseList>(
        owner, OstrelUserManager::Self()->URI_PersonalizationCodeValidatorServicePath(), payload,
        [=](const auto& reply) {
            ModalManager::Self()->HideLoadingPanel();
            if (reply && !reply->Results.empty())
                ShowVerdict(owner, JudgeCodes(booking, reply->Results), onProcedureComplete);
            else
                ShowVerdict(owner, {CodeVerdict::Kind::Refused, TextOf("NETWORK_ERROR_MESSAGE")}, onProcedureComplete);
        });
}

void PersonalizationCodeManager::FetchSuggestedAndBookedCodes(engine::Owner owner,
                                                              const FetchPersonalizationCodeRequestPayload& request,
                                                              std::function<void(PersonalizationCodes)> onComplete) {
    PostToCodeService<PatchCodeListResponse>(
        owner, OstrelUserManager::Self()->URI_PersonalizationCodeListRequestServicePath(), request,
        [onComplete](const auto& reply) {
            if (!reply) return onComplete({.hasFailed = true});
            PersonalizationCodes codes;
            for (const PersonalizationCodeResponse& code : reply->Codes)
                (code.Booked ? codes.booked : codes.suggested).push_back(code.Code);
            onComplete(std::move(codes));
        });
}

}  // namespace ostrel
