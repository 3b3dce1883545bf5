#include "refdata/custom_metadata.h"

#include "engine/core/files/digest.h"
#include "engine/core/records/json.h"

JSON_INSTANTIATE(ostrel::CustomMetadata)

namespace ostrel {

std::string CustomMetadata::GetMD5() const {
    return engine::Md5Upper(engine::json::Write(*this));
}

}  // namespace ostrel
