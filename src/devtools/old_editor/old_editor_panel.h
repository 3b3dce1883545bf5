#pragma once
#include "devtools/old_editor/logo_manager_old.h"
#include "devtools/old_editor/old_editor_controls.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/drop_down.h"
#include "engine/ui/controls/image.h"

namespace ostrel {

// Shows the old editor, and hands on what is pressed.
class OldEditorPanel : public engine::Component {
public:
    void Init(LogoManagerOLD& editor);

private:
    void ConnectTools();
    void ConnectTexts();
    void SpawnRectangles();
    void Project();
    void DetectAreas(const Gesture& gesture);
    void ShowLayerTypes();
    void Refresh();
    void ShowAreas();
    void ShowTools();
    void ShowTexts();

    UI_PARTS(engine::Image, itemPicture);
    UI_PARTS(engine::Object, squareContainer, sizeableAreaContainer, SelectAreaLabel, logoAreaRT, textAreaRT,
             panelColorPickerContainerAll, fontToggleGroup, TextColorsPanel);
    UI_PARTS(AreaWindow, sizeableAreaPicture);
    UI_PARTS(LayerTypeBar, layerTypeContainer);
    UI_PARTS(engine::Button, FrontbackLabel, btnMove, btnMagicEraser, btnColorEraser, btnDelete);
    UI_PARTS(engine::Numbered<engine::Toggle>, layerButton);
    UI_PARTS(engine::Toggle, projectors);
    UI_PARTS(engine::DropDown, textColor, outlineColor);
    UI_PARTS(engine::Template, areaRect, fontButton);

    engine::Ref<LogoManagerOLD> m_editor;
    std::vector<engine::Ref<AreaWindow>> spawnedAreaRects;
    std::vector<engine::Ref<engine::Toggle>> fontButtons;
    std::vector<OstrelColorDescriptor> m_colors;
};

void RegisterOldEditorPanels();
void AddOldEditorScene(engine::Object& scene);

}  // namespace ostrel
