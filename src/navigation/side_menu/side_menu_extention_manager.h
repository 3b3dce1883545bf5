#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/fields.h"
#include "foundation/screens/screen.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

class ICloudSave;
class SavedataCustom;
class SavedataCustomBundle;
class SavedataKit;
class SavedataTeam;

// The narrow panel beside the side menu with what else can be done with a save. Its buttons act on the save that it
// was opened for; the menu closes it with every other choice.
class SideMenuExtentionManager : public Screen<SideMenuExtentionManager> {
public:
    void OpenCatalog(const std::shared_ptr<SavedataKit>& kit);
    void OpenCustomBundle(const std::shared_ptr<SavedataCustomBundle>& bundle);
    void OpenCustom(const std::shared_ptr<SavedataCustom>& custom);
    void OpenTeam(const std::shared_ptr<SavedataTeam>& team);
    void PlaceLevelWith(const engine::Rect& button);  // once it is open

    void OnWake() override;
    void OnDisable() override;

private:
    void OpenEmpty(const char* titleKey, std::string info);
    void AddButton(const char* textKey, bool isEnabled, std::function<void()> onClick);
    void AddDeveloperButton(std::shared_ptr<ICloudSave> save, std::shared_ptr<SavedataCustom> custom = {});

    UI_PARTS(engine::Object, mainPanel, mainPanelContainer);
    UI_PARTS(UI_Text, mainSectionTitle_Label, infoLabel);
    UI_PARTS(UI_ButtonBase, closeButton);
    UI_PARTS(engine::Template, buttonTemplate);

    std::vector<engine::Ref<UI_ButtonBase>> Buttons;  // made once, used again
};

}  // namespace ostrel
