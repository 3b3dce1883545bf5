#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/progress.h"
#include "foundation/enums.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// The way to the custom uniforms, or to the kit builder. The products of the kit builder come to this device with the
// first press; it opens with the next one.
class ModeSelectionButtonBehaviour : public engine::Component {
public:
    void OnClick();
    void OnStart() override;

    Enums::AppMode mode = Enums::AppMode::NONE;

private:
    void OpenCatalogue();
    engine::Routine OpenKitBuilder(std::vector<std::string> missing);
    void DownloadCatalogue(const std::vector<std::string>& familyIDs);
    void OnBundleAnswered(int requested);
    void ShowMissing();

    UI_PARTS(UI_ButtonBase, btn);
    UI_PARTS(engine::Object, loadingCircleBar);
    UI_PARTS(engine::ProgressBar, fillbar);
    UI_PARTS(UI_Text, downloadBundlesText);
    UI_FIELDS(mode)

    int m_awaited = 0;  // answers of the download under way
};

}  // namespace ostrel
