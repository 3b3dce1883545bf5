#pragma once
#include "engine/core/fields.h"
#include "engine/ui/controls/badge.h"
#include "foundation/widgets/built_in_pictures.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

class SavedataCustom;
class SavedataCustomBundle;
class SavedataKit;

// One of the saves that go into a brochure, with the first picture that it has.
class BrochureTile : public engine::Component {
public:
    void Compile(const SavedataKit& kit);
    void Compile(const SavedataCustomBundle& bundle);
    void Compile(const SavedataCustom& custom);

private:
    template <class Save>
    void ShowNameOf(const Save& save);
    void ShowPictureOf(const SavedataCustom* custom);
    void ShowPicture(const engine::Shared<engine::Texture>& texture, const char* otherwise);

    UI_PARTS(FadingPicture, picture);
    UI_PARTS(UI_Text, saveName);
    UI_PARTS(engine::Badge, revisionIcon);
};

}  // namespace ostrel
