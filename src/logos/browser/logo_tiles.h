#pragma once
#include "engine/core/background.h"
#include "engine/core/fields.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/recycling_list.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"
#include "logos/library/local_logos.h"
#include "logos/records/logo_records.h"

namespace ostrel {

// A logo to choose, with its name below.
class LogoTile : public engine::Component {
public:
    std::function<void()> onSelected;
    engine::Ref<engine::Button> confirmButton;  // what Enter presses once it is selected
    void SetSelected(bool isSelected);
    void OnWake() override;

protected:
    void ShowWaiting();
    void ShowPicture(engine::Shared<engine::Texture> picture);  // nothing: there is none to be had

    UI_PARTS(UI_Button, choose);
    UI_PARTS(engine::Image, logoimage);
    UI_PARTS(engine::Object, loadingLogo, noPicture, behindWhite);
    UI_PARTS(UI_Text, logoName);
};

// One that the team uses already.
class LogoBrowserLogoTemplateBehaviour : public LogoTile {
public:
    void Compile(LogoInfo logo, engine::Background& reader);  // which decodes its picture
    const LogoInfo& Info() const { return logoInfo; }

private:
    engine::Routine DrawFirstPage();

    UI_PARTS(engine::Object, vecInfo, attachmentInfo);
    LogoInfo logoInfo;
};

// One of the library. It can be chosen once its preview is there.
class LogoLibraryLogoTemplateBehaviour : public LogoTile {
public:
    void Compile(LogoDataPtr logo);  // nothing: it fills a row up
    void ShowPreview(const engine::Shared<engine::Texture>& preview);
    const LogoDataPtr& Logo() const { return logoData; }
    bool AwaitsPreview() const { return logoData && !choose->IsInteractable(); }

private:
    UI_PARTS(engine::Object, content);
    LogoDataPtr logoData;
};

}  // namespace ostrel
