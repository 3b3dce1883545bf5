#pragma once
#include "engine/core/fields.h"
#include "engine/core/guard.h"
#include "engine/ui/controls/progress.h"
#include "engine/ui/group.h"
#include "foundation/product_enums.h"
#include "foundation/widgets/built_in_pictures.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// One sport of the custom uniforms. Its models come to this device with the first press, its products open with the
// next one.
class SportButtonBehaviour : public engine::Component {
public:
    NAMED_MEMBER_ENUM(SportButtonStatus, AVAILABLE = 0, NEEDUPDATE = 1, UPDATING = 2, FAILED = 5)

    void Compile(OstrelSport sport);
    void OnButtonPressed();
    SportButtonStatus GetStatus() const { return _currentstatus; }
    OstrelSport MySport = OstrelSport::NONE;
    float transitionTime = 0.15f;

private:
    void SetStatus(SportButtonStatus status);
    void DownloadOrOpenSport();
    void Download(const std::vector<std::string>& missing);
    void OnBundleLoaded(int requested);
    void Open();

    UI_PARTS(UI_ButtonBase, buttonComponent);
    UI_PARTS(engine::Group, pictureGroup);
    UI_PARTS(FadingPicture, picture);
    UI_PARTS(UI_Text, text, statusMessage);
    UI_PARTS(engine::ProgressBar, fill);
    UI_PARTS(engine::Object, statusMark);
    UI_PARTS(engine::Icon, statusIcon);
    UI_FIELDS(transitionTime)

    SportButtonStatus _currentstatus = SportButtonStatus::AVAILABLE;
    engine::LatestRequest m_download{this};  // answers to earlier ones count no more
    bool downloadFailed = false;
};

}  // namespace ostrel
