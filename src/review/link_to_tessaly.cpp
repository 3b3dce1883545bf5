#include "review/link_to_tessaly.h"

#include "accounts/users/ostrel_user_manager.h"
#include "engine/platform/application.h"
#include "engine/platform/browser.h"
#include "savedata/custom/savedata_custom_bundle.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {

std::optional<std::string> LinkToTessaly::GetLink(const ICloudSave* save) {
    auto* users = OstrelUserManager::Self();
    std::string code;
    if (const auto* kit = dynamic_cast<const SavedataKit*>(save)) code = kit->CodeFormatted;
    if (const auto* bundle = dynamic_cast<const SavedataCustomBundle*>(save)) code = bundle->GetSaveCodeToShow();
    if (!users || users->IsGuest() || code.empty()) return std::nullopt;
    return users->TessalyBaseUrl() + code;
}

void LinkToTessaly::Open(const ICloudSave* save) {
    if (const auto link = GetLink(save)) engine::Application::Current().GetBrowser().Open(*link);
}

}  // namespace ostrel
