#pragma once
#include <optional>
#include <string>

namespace ostrel {

// Addresses that a developer sets in place of those of the platform configuration.
struct ServiceOverrides {
    static ServiceOverrides& Self();

    std::optional<std::string> PDFEndpoint, HostAPIEndpoint, PDFThemeEndpoint, DateEndpoint;
    // Paths of the host API.
    std::optional<std::string> PublishAPIEndpoint, PatchPricesAPIEndpoint, SuggestedPricesAPIEndpoint;
    std::optional<int> DownloadableSaveDataDaysThreshold;
};

}  // namespace ostrel
