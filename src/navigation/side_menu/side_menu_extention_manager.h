#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/fields.h"
#include "foundation/singleton.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

class SavedataCustom;
class SavedataCustomBundle;
class SavedataKit;
class SavedataTeam;

// The narrow panel beside the side menu with what else can be done with a save. It acts on what the menu has chosen, so
// the menu closes it with every other choice.
class SideMenuExtentionManager : public Singleton<SideMenuExtentionManager> {
public:
    SideMenuExtentionManager() { _dontDestryOnLoad = false; }

    void OpenCatalog(const std::shared_ptr<SavedataKit>& kit);
    void OpenCustomBundle(const std::shared_ptr<SavedataCustomBundle>& bundle);
    void OpenCustom(const std::shared_ptr<SavedataCustom>& custom);
    void OpenTeam(const std::shared_ptr<SavedataTeam>& team);
    void Close();
    bool IsOpen() const { return isOpen; }

protected:
    void Init() override;

private:
    void Open(const char* titleKey, std::string info);
    void AddButton(const char* textKey, bool isEnabled, std::function<void()> onClick);

    engine::Ref<engine::Object> mainPanel, mainPanelContainer;
    engine::Ref<UI_Text> mainSectionTitle_Label, infoLabel;
    engine::Ref<UI_ButtonBase> closeButton;
    std::shared_ptr<const engine::Template> buttonTemplate;
    UI_FIELDS(mainPanel, mainPanelContainer, mainSectionTitle_Label, infoLabel, closeButton, buttonTemplate)

    bool isOpen = false;
    std::vector<engine::Ref<UI_ButtonBase>> Buttons;  // made once, used again
};

}  // namespace ostrel
