#pragma once
#include <functional>
#include <memory>

namespace ostrel {

class SavedataKit;

// Checks the kit again and repairs it, a frame later and behind the loading panel, which it takes down before it
// answers. Pictures of changed products follow by themselves. Whoever opens the kit afterwards stores it.
void FixOutdatedKit(std::shared_ptr<SavedataKit> kit, std::function<void()> onSuccess, std::function<void()> onFail);

}  // namespace ostrel
