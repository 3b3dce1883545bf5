#pragma once
#include <functional>

#include "navigation/side_menu/save_tile.h"
#include "savedata/kit/savedata_kit.h"

namespace ostrel {

// A kit in a team's content, here or only in the cloud.
class KitTemplateButtonBehaviour : public SaveTile {
public:
    using KitPtr = std::shared_ptr<SavedataKit>;
    using PreviewPtr = std::shared_ptr<PreviewSaveData>;
    using PressAction = std::function<void(KitPtr, KitTemplateButtonBehaviour*)>;
    using PreviewAction = std::function<void(PreviewPtr, KitTemplateButtonBehaviour*)>;

    void Compile(KitPtr kit, PressAction onPressed);
    void Compile(PreviewPtr preview, PreviewAction onPressed);
    void SetSelected(bool selected) override;
    void UpdateTemplate();  // its marks, after something has changed
    void SetOutdated(bool outdated) { ShowNotice(outdated ? Notice::Outdated : Notice::None); }
    bool IsOutdated() const { return currentKit && currentKit->isOutdated; }
    const KitPtr& Kit() const { return currentKit; }
    const PreviewPtr& GetPreviewSaveData() const { return currentPreviewSaveData; }
    const PressAction& OnPressed() const { return OnButtonPressedCallback; }
    engine::Image* PictureOfDownload() const { return Picture(); }
    void OnClick();

private:
    void Prepare();
    KitPtr currentKit;
    PreviewPtr currentPreviewSaveData;
    PressAction OnButtonPressedCallback;
    PreviewAction OnPreviewSavedataButtonPressed;
};

}  // namespace ostrel
