#include "export/brochure/pdf_service.h"

#include "accounts/users/ostrel_user_manager.h"

namespace ostrel {

engine::HttpRequest RequestToPDFService(std::string address) {
    const OstrelUserManager& accounts = *OstrelUserManager::Self();
    engine::HttpRequest request;
    request.address = std::move(address);
    request.headers = accounts.GetRequestHeaders("PDF SHARE CANVAS BEHAVIOUR");
    if (accounts.GetCurrentUserData()->Token().empty())
        std::erase_if(request.headers, [](const auto& header) { return header.first == "Authorization"; });
    return request;
}

}  // namespace ostrel
