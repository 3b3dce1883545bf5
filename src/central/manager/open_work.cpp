#include "central/manager/open_work.h"

#include "engine/core/ref.h"

namespace ostrel {

// The memory of a destroyed component stays until the end of the frame.
bool IOpenWork::IsLiving() {
    const auto* component = dynamic_cast<const engine::Referable*>(this);
    return !component || component->IsAlive();
}

void IOpenWork::StoreAndCloseAll() {
    const std::vector<IOpenWork*> all(s_all.rbegin(), s_all.rend());  // one may make or end others
    for (IOpenWork* work : all)
        if (std::ranges::count(s_all, work) > 0 && work->IsLiving()) work->StoreAndClose();
}

bool IOpenWork::WouldAnyLoseWork() {
    return std::ranges::any_of(s_all, [](IOpenWork* work) { return work->IsLiving() && work->WouldLoseWork(); });
}

}  // namespace ostrel
