#include "clubshop/rules/publishing/online_shop.h"

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/log.h"
#include "engine/core/records/json.h"
#include "engine/core/text/numbers.h"
#include "engine/core/text/text.h"
#include "engine/net/address.h"
#include "engine/net/http_wait.h"
#include "engine/platform/application.h"
#include "foundation/log_manager.h"
#include "foundation/text_catalog.h"
#include "savedata/save_clock.h"
#include "startup/content/connection.h"
#include "startup/content/requests.h"

namespace ostrel::OnlineShop {

namespace {

constexpr const char* kForcedFailure = "Debug forced fail.";

struct PublishKitResponse {
    std::string status, message;
    JSON_FIELDS(status, message)
};
struct SetVisibilityClubInfo {
    int id = 0;
    int visible = 0;
    JSON_FIELDS(id, visible)
};
struct SetVisibilityPayload {
    std::vector<SetVisibilityClubInfo> list;
    JSON_FIELDS(list)
};
struct SetVisibilityResponse {
    bool status = false;
    JSON_FIELDS(status)
};
struct ClubProduct {
    int id = 0;
    std::string sku;
    JSON_FIELDS(id, sku)
};
struct ClubProducts {
    std::vector<ClubProduct> items;
    JSON_FIELDS(items)
};

engine::HttpRequest MakeRequest(std::string method, std::string address) {
    return {.method = std::move(method),
            .address = std::move(address),
            .headers = OstrelUserManager::Self()->GetRequestHeaders()};
}

engine::HttpWait Send(std::string method, std::string address) {
    return engine::ReplyTo(engine::Application::Current().Http(), MakeRequest(std::move(method), std::move(address)));
}

// Seconds without a byte: a kit that is reported as not published, and was, would be published twice.
constexpr double kPublishingSilence = 120;

engine::HttpWait Post(std::string address, std::string json, double silence = engine::HttpRequest().stallLimit) {
    engine::HttpRequest request = MakeRequest("POST", std::move(address));
    request.stallLimit = silence;
    request.body = engine::HttpBytes{std::move(json)};
    return engine::ReplyTo(engine::Application::Current().Http(), std::move(request));
}

bool IsAnswer(const engine::HttpReply& reply) {
    return reply.Succeeded() && reply.status == 200;
}

// These services put their one record into a list.
template <class Record>
std::optional<Record> ReadAnswer(const engine::HttpReply& reply) {
    const std::string body = engine::Trim(reply.body);
    if (!IsAnswer(reply) || body.size() < 2) return std::nullopt;
    return engine::json::Read<Record>(std::string_view(body).substr(1, body.size() - 2));
}

std::string InOwnShop(const std::string& address) {
    const std::string& shop = OstrelUserManager::Self()->GetCurrentUserData()->StoreID;
    return engine::Replace(address, "default/rest/default", "default/rest/" + shop);
}

void DeleteProductFromOnlineClub(const std::string& endpoint, const ClubProduct& item, size_t counter, size_t total) {
    const std::string address = InOwnShop(OstrelUserManager::Self()->HostAPIEndpoint() + endpoint);
    const auto report = [item, counter, total](const engine::HttpReply& reply) {
        if (IsAnswer(reply))
            engine::Log(engine::Format("Product Deleted. {0} ({1}/{2})", item.sku, counter, total));
        else
            engine::LogError(engine::Format("Error in deleting product {0}, {1}", item.id, item.sku));
    };
    engine::Application::Current().Http().Send(MakeRequest("DELETE", address + engine::PercentEncoded(item.sku, "-_")),
                                               report);
}

}  // namespace

engine::Routine GetSuggestedPrices(SuggestedPricesRequestBody request, PricesAction onAnswer) {
    if (!Connection::Self().IsOnline()) {
        onAnswer(std::nullopt);
        co_return;
    }
    const std::string address = OstrelUserManager::Self()->URI_DiscountedPricesServicePath();
    const std::string json = engine::json::Write(request);
    if (LogManager::Self().LogSuggestedPricePayload)
        engine::Log(GetCurrentUTCTimeLogFormat() + " - Requesting SuggestedPrices at " + address + "\n" + json);
    if (LogManager::Self().SaveSuggestedPriceRequestJSON) DumpForDebugging("SuggestedPriceRequest.json", json);

    const engine::HttpReply reply = co_await Post(address, json);
    if (LogManager::Self().SaveSuggestedPriceResponseJSON) DumpForDebugging("SuggestedPriceResponse.json", reply.body);
    const auto response = ReadAnswer<SuggestedPriceResponse>(reply);
    if (!response)
        engine::Log("No suggested prices: " + ErrorOf(reply) + "\n" + reply.body);
    else if (LogManager::Self().LogSuggestedPriceResponse)
        engine::Log(GetCurrentUTCTimeLogFormat() + " - SuggestedPrices Response\n" + reply.body);
    onAnswer(response);
}

engine::Routine PublishKitToClubShop(PublishKitPayload kit, RefusalAction onAnswer) {
    const std::string address = InOwnShop(OstrelUserManager::Self()->URI_PublishKitServicePath());
    engine::Log("Publish Kit to club: " + kit.club_id + " - " + address);
    const std::string json = engine::json::Write(PublishPayload{{std::move(kit)}});
    if (LogManager::Self().SavePublishPayload) DumpForDebugging("PublishKitPayload.json", json);

    const engine::HttpReply reply = co_await Post(address, json, kPublishingSilence);
    if (LogManager::Self().SavePublishResponse) DumpForDebugging("PublishKitResponse.json", reply.body);
    const auto response = ReadAnswer<PublishKitResponse>(reply);
    if (!response || debugForcePublishingFail) {
        engine::Log(engine::Format("Publish Response Code: {0} - {1}", reply.status, ErrorOf(reply)));
        onAnswer(debugForcePublishingFail ? kForcedFailure : TextOf("NETWORK_ERROR_MESSAGE"));
    } else if (response->status != "success") {
        onAnswer(engine::Replace(response->message, "\\n", "\n"));
    } else {
        onAnswer(std::nullopt);
    }
}

engine::Routine SetClubVisibility(std::string clubID, bool isVisible, std::function<void(bool)> onAnswer) {
    const std::optional<int> club = engine::ParseInt(clubID);
    if (!club) {
        engine::LogError("Error in Set Club Visibility: \"" + clubID + "\" is no club ID");
        onAnswer(false);
        co_return;
    }
    const std::string address = OstrelUserManager::Self()->URI_SetVisibilityServicePath();
    engine::Log(engine::Format("Set Visibility to club: {0} - visible: {1} - {2}", *club, isVisible, address));
    const std::string json = engine::json::Write(SetVisibilityPayload{{{*club, isVisible ? 1 : 0}}});

    const engine::HttpReply reply = co_await Post(address, json);
    const auto response = ReadAnswer<SetVisibilityResponse>(reply);
    const bool isDone = response && response->status && !debugForceVisibilityFail;
    if (isDone)
        engine::Log(engine::Format("Club is set VISIBLE: {0}", isVisible));
    else
        engine::Log("Error in Set Club Visibility: " + (debugForceVisibilityFail ? kForcedFailure : ErrorOf(reply)));
    onAnswer(isDone);
}

engine::Routine DeleteAllOnlineProductsInClub(int clubIDTarget, std::string deleteProductEndpoint) {
    engine::Log("DELETE ALL PRODUCTS FROM ONLINE CLUB");
    const std::string query = engine::Format("?{0}[field]=club_id&{0}[condition_type]=eq&{0}[value]={1}",
                                             "searchCriteria[filter_groups][0][filters][0]", clubIDTarget);
    const std::string address = OstrelUserManager::Self()->URI_ProductPriceServicePath() + query;
    const engine::HttpReply reply = co_await Send("GET", address);
    const auto products = engine::json::Read<ClubProducts>(reply.body);
    if (!IsAnswer(reply) || !products) {
        engine::Log("Error in retrieving products in club\n" + reply.body);
        co_return;
    }
    engine::Log(engine::Format("Product List received ({0})", products->items.size()));
    size_t counter = 0;
    for (const ClubProduct& item : products->items)
        if (!item.sku.empty())  // the address would be that of all products
            DeleteProductFromOnlineClub(deleteProductEndpoint, item, ++counter, products->items.size());
}

}  // namespace ostrel::OnlineShop
