#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/progress.h"

namespace ostrel {

// Covers everything while a film is made, and tells how far it is.
class VideoRecorderCanvas : public engine::Component {
public:
    UI_PARTS(engine::ProgressBar, ProgressBar);

    void SetProgressBar(float progress) { ProgressBar->SetProgress(progress); }
    void OnFrame() override;
};

}  // namespace ostrel
