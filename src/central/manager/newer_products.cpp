#include "central/manager/newer_products.h"

#include "central/manager/old_version.h"
#include "central/manager/opening.h"
#include "startup/content/probes.h"

namespace ostrel {

namespace {

engine::Routine Refuse(Wording title, Wording message, std::function<void()> then) {
    bool areNewer = false;
    co_await LookForNewerProducts(false, &areNewer);
    if (areNewer) co_return;
    const auto hasRead = Told(title, message);
    if (co_await hasRead && then) then();
}

}  // namespace

engine::Routine LookForNewerProducts(bool areMissing, bool* areNewer) {
    const auto version = ProbeContentVersion();
    const ContentVersion answer = co_await version;
    *areNewer = answer == ContentVersion::Outdated || (areMissing && answer == ContentVersion::Latest);
    if (*areNewer) TellOfNewerProducts();
}

void TellOfNewerProducts() {
    // A program that is too old gets no new products by a restart.
    if (!RefuseIfVersionTooOld()) Tell("CS_NEEDLATEST_VERSION_TITLE", "NEWER_PRODUCTS_MESSAGE");
}

void RefuseForProducts(const std::string& saveID, const Wording& title, const Wording& message,
                       std::function<void()> then) {
    Opening::Begin(saveID, Refuse(title, message, std::move(then)));
}

}  // namespace ostrel
