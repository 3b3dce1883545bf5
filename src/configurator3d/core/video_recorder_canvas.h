#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/progress.h"

namespace ostrel {

// Covers everything while a film is made, and tells how far it is. Put it on top of the configurator's panels.
class VideoRecorderCanvas : public engine::Component {
public:
    engine::Ref<engine::Object> content;
    engine::Ref<engine::ProgressBar> ProgressBar;
    UI_FIELDS(content, ProgressBar)

    void SetProgressBar(float progress) { ProgressBar->SetProgress(progress); }
    void OnFrame() override;
};

}  // namespace ostrel
