#include "accounts/users/store_overrides.h"

#include "engine/core/log.h"
#include "engine/core/text/text.h"

namespace ostrel {

StoreOverrides& StoreOverrides::Self() {
    static StoreOverrides overrides;
    return overrides;
}

template <class T>
void ApplyOverride(const char* name, const std::optional<T>& pretended, T& value) {
    if (!pretended) return;
    value = *pretended;
    engine::Log(engine::Format("<color=red> Override {0} -> {1} </color>", name, value));
}
template void ApplyOverride(const char*, const std::optional<bool>&, bool&);
template void ApplyOverride(const char*, const std::optional<std::string>&, std::string&);

}  // namespace ostrel
