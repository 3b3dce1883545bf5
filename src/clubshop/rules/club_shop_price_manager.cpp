#include "clubshop/rules/club_shop_price_manager.h"

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/log.h"
#include "patches/rules/patch_tables.h"
#include "patches/rules/submitted_patches.h"
#include "prices/price_manager.h"
#include "savedata/kit/forbidden_areas.h"
#include "savedata/optional_text.h"
#include "startup/content/connection.h"

namespace ostrel {

namespace {

template <class Visit>
void ForEachPatchWithSKU(const SavedataKit& kit, Visit visit) {
    for (const auto& uniform : kit.GetAllUniforms())
        for (const auto& area : uniform->areas)
            if (!IsForbidden(kit, *area) && !OrEmpty(area->patchProcessingData->SKU).empty())
                visit(*area->patchProcessingData);
}

void Note(std::map<std::string, float>& prices, const std::string& sku, float price) {
    float& known = prices[sku];
    if (known == 0) known = price;
}

}  // namespace

void ClubShopPriceManager::Forget() {
    m_request.Drop();
    m_kit = nullptr;
    m_prices = {};
    m_isComplete = m_hasServiceAnswered = false;
    m_openRequests = 0;
}

void ClubShopPriceManager::UseStoredPrices(std::shared_ptr<SavedataKit> kit) {
    Forget();
    m_kit = std::move(kit);
    PriceManager::Self()->ClearProductPriceDict();  // a document takes from it what the kit has no price for
    PriceManager::Self()->PopulatePatchPriceDictionaryFromSavedata(*m_kit);  // for the patch editor
    // Until it is approved, a colour of the laboratory's has the price of the former one.
    for (const bool isSubmitted : {true, false})
        for (const auto& uniform : m_kit->GetAllUniforms())
            if (HasSubmittedSKU(*m_kit, *uniform) == isSubmitted) Note(m_prices.products, uniform->SKU, uniform->Price);
    ForEachPatchWithSKU(*m_kit, [&](const auto& patch) { Note(m_prices.patches, *patch.SKU, patch.price); });
    m_isComplete = true;
    RefreshAllPrices();
}

void ClubShopPriceManager::RetrieveAndUpdateKitPrices(std::shared_ptr<SavedataKit> kit, std::function<void()> onEnded) {
    Forget();
    m_kit = std::move(kit);
    RetrieveMissingPrices(onEnded);
}

void ClubShopPriceManager::RetrieveMissingPrices(const std::function<void()>& onEnded) {
    PriceManager::Self()->ClearProductPriceDict();
    if (Connection::Self().IsOnline()) return RequestPrices(onEnded);
    engine::Log("<color=red>Retrieve and Update Kit Prices canceled - Network mode is </color> " +
                engine::MemberName(Connection::Self().NetworkMode()));
    if (onEnded) onEnded();
}

void ClubShopPriceManager::RequestPrices(const std::function<void()>& onEnded) {
    const engine::Owner request = m_request.Current();
    PriceManager::SKUs skus;
    for (const auto& uniform : m_kit->GetAllUniforms()) skus.push_back(uniform->SKU);

    m_openRequests = skus.empty() ? 1 : 2;
    m_hasFailed = OstrelUserManager::Self()->GetCurrentUserData()->PriceList.empty();
    const auto ended = engine::Guard(request, [this, onEnded](PriceManager::Outcome outcome) {
        m_hasFailed |= outcome != PriceManager::Outcome::AllAnswered;
        if (--m_openRequests > 0) return;
        m_hasServiceAnswered = !m_hasFailed;
        m_isComplete |= m_hasServiceAnswered;
        m_prices.isOfToday = m_hasServiceAnswered;
        RefreshAllPrices();
        if (onEnded) onEnded();
    });

    PriceManager& service = *PriceManager::Self();
    if (!skus.empty())
        service.PopulateProductPrices(skus, engine::Guard(request, [this] { CopyProductPrices(); }), ended);
    Start(service.RetrievePatchesPriceRequest(engine::Guard(request, [this] { CopyPatchPrices(); }), ended));
}

void ClubShopPriceManager::CopyProductPrices() {
    const PriceManager& service = *PriceManager::Self();
    for (const auto& uniform : m_kit->GetAllUniforms())
        if (service.ProductPriceDictContainsKey(uniform->SKU))
            Note(m_prices.products, uniform->SKU, service.GetProductPrice(uniform->SKU));
}

void ClubShopPriceManager::CopyPatchPrices() {
    // An edit can give a patch any SKU of the catalogue.
    std::vector<std::string> skus = AllPossiblePatchDescriptors().GetAllDefaultPatchSKUs(false);
    ForEachPatchWithSKU(*m_kit, [&](const PatchInfoSavedata& patch) { skus.push_back(*patch.SKU); });
    const PriceManager& service = *PriceManager::Self();
    for (const std::string& sku : skus)
        if (service.PatchPriceDictContainsKey(sku)) Note(m_prices.patches, sku, service.GetPatchPrice(sku));
}

void ClubShopPriceManager::RefreshAllPrices() {
    if (!m_kit) return;
    if (m_isComplete)
        for (const auto& area : StandingPatches(*m_kit))
            area->patchProcessingData->price = m_prices.OfPatch(OrEmpty(area->patchProcessingData->SKU));
    onPricesChanged.Raise();
}

bool ClubShopPriceManager::SavePricesInfoInSavedata() {
    if (!m_isComplete) return false;
    engine::Log("<color=orange> Save Prices Info in Savedata </color>");
    PriceManager::Self()->StampCurrency(*m_kit);
    WritePrices(*m_kit, m_prices);
    return true;
}

}  // namespace ostrel
