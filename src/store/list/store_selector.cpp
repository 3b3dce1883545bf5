#include "store/list/store_selector.h"

#include "engine/core/log.h"
#include "engine/platform/application.h"
#include "engine/platform/browser.h"
#include "store/list/store_tree.h"

namespace ostrel {

void StoreSelector::OnWake() {
    storeWebsiteButton->onClick.Add(this, &StoreSelector::OpenURL);
}

void StoreSelector::SetSelectorInfo(const OstrelStoreListUtilities::Shop& shop) {
    storeName->SetText(shop.ShopName);
    storeAddress->SetText(shop.ShopAddress);
    storePhone->SetText(shop.ShopPhoneNumber);
    m_storeUrl = WebAddressOf(shop);
    storeWebsiteButton->GetObject().SetActive(!m_storeUrl.empty());
}

void StoreSelector::OpenURL() {
    engine::Log("url: " + m_storeUrl);
    engine::Application::Current().GetBrowser().Open(m_storeUrl);
}

}  // namespace ostrel
