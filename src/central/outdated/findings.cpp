#include "central/outdated/findings.h"

#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "foundation/log_manager.h"
#include "foundation/text_catalog.h"

namespace ostrel {

std::string OutdatedTypeEntry::ToModalString() const {
    return TextOf("CUSTOMOUTDATETYPE_" + std::to_string(static_cast<int>(OutdatedType))) + " : " +
           (DisplayText.empty() ? TargetID : DisplayText);
}

bool CustomProductOutdatedEntry::ContainsOutdatedType(OutdatedReason reason) const {
    return std::ranges::count(_outdatedTypes, reason, &OutdatedTypeEntry::OutdatedType) > 0;
}

bool CustomProductOutdatedEntry::ContainsOutdatedEntry(OutdatedReason reason, const std::string& targetID) const {
    return std::ranges::any_of(_outdatedTypes, [&](const OutdatedTypeEntry& entry) {
        return entry.OutdatedType == reason && entry.TargetID == targetID;
    });
}

void CustomProductOutdatedEntry::AddOutdatedEntry(OutdatedTypeEntry entry) {
    if (LogManager::Self().LogOutdatedManager)
        engine::Log(engine::Format("<color=orange>{0} Add Outdated Type: {1}</color>", engine::MemberName(_productType),
                                   engine::MemberName(entry.OutdatedType)));
    const auto last = std::ranges::find(_outdatedTypes.rbegin(), _outdatedTypes.rend(), entry.OutdatedType,
                                        &OutdatedTypeEntry::OutdatedType);
    _outdatedTypes.insert(last == _outdatedTypes.rend() ? _outdatedTypes.end() : last.base(), std::move(entry));
}

std::vector<OutdatedTypeEntry> CustomProductOutdatedEntry::RemoveOutdatedEntry(OutdatedReason reason) {
    const auto hasReason = [reason](const OutdatedTypeEntry& entry) { return entry.OutdatedType == reason; };
    std::vector<OutdatedTypeEntry> removed;
    std::ranges::copy_if(_outdatedTypes, std::back_inserter(removed), hasReason);
    std::erase_if(_outdatedTypes, hasReason);
    return removed;
}

}  // namespace ostrel
