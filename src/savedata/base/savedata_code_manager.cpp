#include "savedata/base/savedata_code_manager.h"

namespace ostrel {

void SavedataCodeManager::AddOrUpdateEntry(const std::string& saveID, int code, const std::string& prefix,
                                           const std::string& codeFormatted) {
    m_codes[saveID] = std::make_shared<SavedataCodeDescriptor>(SavedataCodeDescriptor{code, prefix, codeFormatted});
}

std::shared_ptr<const SavedataCodeManager::SavedataCodeDescriptor> SavedataCodeManager::GetCodeDescriptorBySaveID(
    const std::string& saveID) const {
    const auto found = m_codes.find(saveID);
    return found == m_codes.end() ? nullptr : found->second;
}

}  // namespace ostrel
