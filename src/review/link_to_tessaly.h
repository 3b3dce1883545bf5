#pragma once
#include <optional>
#include <string>

namespace ostrel {

class ICloudSave;

// The page of a kit or custom bundle in the brand's web portal. A design is shown with its bundle.
struct LinkToTessaly {
    // Nothing for a guest, and for a save that has no code yet.
    static std::optional<std::string> GetLink(const ICloudSave* save);
    static bool CanOpenLink(const ICloudSave* save) { return GetLink(save).has_value(); }
    static void Open(const ICloudSave* save);  // in the browser
};

}  // namespace ostrel
