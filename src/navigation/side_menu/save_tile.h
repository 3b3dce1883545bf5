#pragma once
#include "engine/ui/controls/badge.h"
#include "foundation/widgets/built_in_pictures.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"
#include "navigation/side_menu/side_menu_template_button_behaviour.h"

namespace ostrel {

struct RevisionData;

// What the tiles of kits, custom bundles and designs have in common: data/ui/SaveTile.xml.
class SaveTile : public SideMenuTemplateButtonBehaviour {
public:
    void SetSelected(bool selected) override;
    void SetInteractable(bool interactable) override;
    void SetIsEditing(bool editing) override;
    void ShowName(const std::string& name) { text->SetText(name); }
    void Appear();

    bool IsSelected = false;
    bool IsInteractable = true;

protected:
    // At most one is seen: the more urgent one.
    enum class Notice { None, NoPictures, Update, Outdated, Incompatible };
    void ShowNotice(Notice notice);
    void ShowRevision(const RevisionData* revision);
    void ShowAwaited(const std::string& pictureName);  // faintly; the picture itself fills up as the files arrive
    void MakeRoomForBadges();
    engine::Image* Picture() const { return picture->Get<engine::Image>(); }

    UI_PARTS(UI_ButtonBase, btn);
    UI_PARTS(UI_Text, text);
    UI_PARTS(FadingPicture, picture, awaited);
    UI_PARTS(engine::Object, secondPicture);  // of a bundle
    UI_PARTS(engine::Badge, notice, revisionIcon);
    UI_PARTS(engine::Object, isEditingSymbol, pictures);
};

}  // namespace ostrel
