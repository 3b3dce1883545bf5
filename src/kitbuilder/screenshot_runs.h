#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/findable.h"

namespace ostrel {

class SavedataKit;
struct SavedataUniform;

// Has the pictures of lists of products made while the user waits, one list after the other.
class ScreenshotRuns : public engine::Component, public engine::Findable<ScreenshotRuns> {
public:
    struct Run {
        std::shared_ptr<SavedataKit> kit;
        std::vector<std::shared_ptr<SavedataUniform>> uniforms;
        bool hasSmallSpinner = false;      // in place of the loading panel with its count
        std::function<void()> onComplete;  // once, always; inside the call when there is nothing to make
    };
    void Add(Run run);

private:
    engine::Routine Work();
    static engine::Routine Make(Run run);

    std::deque<Run> m_runs;  // the first is under way
    bool m_isWorking = false;
};

}  // namespace ostrel
