#pragma once
#include <map>
#include <memory>
#include <string>

namespace ostrel {

// The codes that the server has issued, by save ID.
class SavedataCodeManager {
public:
    struct SavedataCodeDescriptor {
        int Code = 0;
        std::string Prefix;
        std::string FormattedCode;
    };

    void AddOrUpdateEntry(const std::string& saveID, int code, const std::string& prefix,
                          const std::string& codeFormatted);
    bool ContainsCodeForSaveID(const std::string& saveID) const { return m_codes.contains(saveID); }
    std::shared_ptr<const SavedataCodeDescriptor> GetCodeDescriptorBySaveID(const std::string& saveID) const;

private:
    std::map<std::string, std::shared_ptr<const SavedataCodeDescriptor>> m_codes;
};

}  // namespace ostrel
