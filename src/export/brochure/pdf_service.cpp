#include "export/brochure/pdf_service.h"

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/log.h"
#include "foundation/log_manager.h"

namespace ostrel {

engine::HttpRequest RequestToPDFService(std::string address) {
    const OstrelUserManager& accounts = *OstrelUserManager::Self();
    engine::HttpRequest request;
    request.address = std::move(address);
    request.headers = accounts.GetRequestHeaders();
    if (accounts.GetCurrentUserData()->Token().empty())
        std::erase_if(request.headers, [](const auto& header) { return header.first == "Authorization"; });
    for (const auto& [name, value] : request.headers)
        if (name == "agent-shop-name" && LogManager::Self().LogAreaManagerOP)
            engine::Log("[PDF SHARE CANVAS BEHAVIOUR] : Usertype is AGENT, set Request HEADER " + value + " ");
    return request;
}

}  // namespace ostrel
