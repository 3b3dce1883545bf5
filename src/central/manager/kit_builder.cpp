#include "central/manager/kit_builder.h"

#include "engine/core/awaited.h"

namespace ostrel {

engine::Routine LeaveKitBuilder(bool* hasLeft) {
    auto* builder = IKitBuilder::Find();
    *hasLeft = !builder || !builder->currentKit();
    if (*hasLeft) co_return;
    const engine::Awaited<bool> hasQuit;
    builder->QuitKitBuilder(hasQuit.Receiver(true));
    *hasLeft = co_await hasQuit;
}

}  // namespace ostrel
