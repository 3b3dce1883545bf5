// How the price tables are filled from the host API.
#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/guard.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/net/http_wait.h"
#include "engine/platform/application.h"
#include "prices/price_manager.h"
#include "startup/content/connection.h"
#include "startup/content/downloader_manager.h"
#include "startup/content/log_time.h"

namespace ostrel {
namespace {

engine::HttpWait AskForPrices(std::string address) {
    engine::HttpRequest request;
    request.address = std::move(address);
    request.headers = OstrelUserManager::Self()->GetRequestHeaders("PRICE MANAGER");
    return engine::ReplyTo(engine::Application::Current().Http(), std::move(request));
}

void Tell(const PriceManager::Ended& onEnded, PriceManager::Outcome outcome) {
    if (onEnded) onEnded(outcome);
}

}  // namespace

void PriceManager::PopulateProductPrices(SKUs skus, Action onEachReply, Ended onAllEnded) {
    auto batches = SplitIntoPriceBatches(skus, OstrelUserManager::Self()->MaxProductsSkuInPriceRequest());
    DownloaderManager::Self()->InternetConnectionAvailableCheck(
        engine::Guard(this, [this, session = OstrelUserManager::Self()->Session(), batches = std::move(batches),
                             onEachReply, onAllEnded](bool isConnected) {
            if (!isConnected) engine::Log("INTERNET CONNECTION NOT AVAILABLE");
            if (!isConnected || batches.empty() || !session) return Tell(onAllEnded, Outcome::NoneSent);
            RequestBatches(batches, onEachReply, onAllEnded);
        }));
}

void PriceManager::RequestBatches(const std::vector<SKUs>& batches, const Action& onEachReply,
                                  const Ended& onAllEnded) {
    const auto take = [this, onEachReply](const ProductPriceResponseData& reply) {
        PopulateProductPriceDictionary(reply, {}, onEachReply);
    };
    const auto outcomes = std::make_shared<std::vector<Outcome>>();
    const auto count = [outcomes, total = batches.size(), onAllEnded](Outcome outcome) {
        outcomes->push_back(outcome);
        if (outcomes->size() < total) return;
        const bool areAlike = std::ranges::count(*outcomes, outcome) == std::ssize(*outcomes);
        Tell(onAllEnded, areAlike ? outcome : Outcome::SomeFailed);
    };
    for (const SKUs& batch : batches) Start(RetrieveProductPriceRequest(batch, take, count));
}

engine::Routine PriceManager::RetrieveProductPriceRequest(
    SKUs skus, std::function<void(const ProductPriceResponseData&)> onSuccess, Ended onEnded) {
    if (!Connection::Self().IsOnline()) {
        engine::Log("<color=red>Retrieve and Update Kit Prices canceled - Network mode is </color> " +
                    engine::MemberName(Connection::Self().NetworkMode()));
        co_return Tell(onEnded, Outcome::NoneSent);
    }
    const engine::Owner session = OstrelUserManager::Self()->Session();
    const std::string address =
        OstrelUserManager::Self()->URI_ProductPriceServicePath() + "?" + ProductPriceQuery(skus);
    const engine::HttpReply reply = co_await AskForPrices(address);
    if (!session) co_return Tell(onEnded, Outcome::SomeFailed);

    const auto prices = reply.status == 200 ? ReadProductPrices(reply.body) : std::nullopt;
    if (!prices) {
        engine::Log(
            engine::Format("{0} - Error in Retrieve Product Price: {1} \n {2}", LogTime(), reply.status, reply.body));
        co_return Tell(onEnded, Outcome::SomeFailed);
    }
    if (onSuccess) onSuccess(*prices);
    Tell(onEnded, Outcome::AllAnswered);
}

engine::Routine PriceManager::RetrievePatchesPriceRequest(Action onComplete, Ended onEnded) {
    if (!Connection::Self().IsOnline()) {
        engine::Log("<color=red> Request Canceled - Network mode is </color> " +
                    engine::MemberName(Connection::Self().NetworkMode()));
        co_return Tell(onEnded, Outcome::NoneSent);
    }
    const engine::Owner session = OstrelUserManager::Self()->Session();
    const std::string address = OstrelUserManager::Self()->URI_PatchPriceServicePath();
    engine::Log("<color=orange> Retrieve Patches Price Request: " + address + " </color>");
    const engine::HttpReply reply = co_await AskForPrices(address);
    engine::Log(engine::Format("Retrieve Patch Price response code: {0}", reply.status));
    if (!session) co_return Tell(onEnded, Outcome::SomeFailed);

    const auto prices = reply.status == 200 ? ReadPatchPrices(reply.body) : std::nullopt;
    if (!prices) {
        engine::Log(engine::Format("<color=red> ERROR {0}</color> in Retrieve Patch Price request", reply.status));
        co_return Tell(onEnded, Outcome::SomeFailed);
    }
    PopulatePatchPriceDictionary(*prices, onComplete);
    Tell(onEnded, Outcome::AllAnswered);
}

}  // namespace ostrel
