#pragma once
#include <utility>

#include "engine/core/ref.h"

namespace engine {

// For answers that come later: without effect once the owner is destroyed.
//
//     bundles->GetCustomPrefab(metadata, Guard(this, [this](ModelPtr model) { Show(model); }), {});
template <class Function>
auto Guard(Referable* owner, Function function) {
    return
        [owner = Ref<Referable>(owner), function = std::move(function)]<class... Values>(Values&&... values) mutable {
            if (owner) function(std::forward<Values>(values)...);
        };
}

}  // namespace engine
