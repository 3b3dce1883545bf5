#pragma once
#include "configurator2d/editor/text_color_tab.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/tabs.h"

namespace ostrel {

// The tools for the selected area. Which of them show follows from the editor's state alone.
class LogoTab2D : public engine::Component {
public:
    engine::Event<> onBack;
    engine::Event<TextColorMode> onColorWanted;

    void OnWake() override;
    void OnEnable() override;

private:
    void Refresh();
    void ShowAreaLayers();
    void ShowLayerTypes();
    void CompileLayerTypeUI();
    void ShowTools(const AreaClass& area);
    void ShowTextTools(const AreaClass& area);
    void SetSliderValues(const AreaClass& area);
    void UpdateRotation();
    void OnResetRotationClicked();

    UI_PARTS(UI_Text, mainTitle);
    UI_PARTS(UI_Button, mainBackButton, resetRotationButton, textZoomPlus, textZoomMinus);
    UI_PARTS(UI_Button, uploadButton, fontButton, moveButton, rotateButton, notesButton, colorEraserButton,
             magicEraserButton, deleteButton);
    UI_PARTS(engine::Object, mainSelectAreaLabel, areaTools, areaLayers, moveHint, vecInfo, logoLibraryInfo);
    UI_PARTS(engine::Object, textZoom, fontPanel, textColorPanel, rotatePanel);
    UI_PARTS(engine::Icon, notesIcon);
    UI_PARTS(engine::Tabs, layerTypes, fonts);
    UI_PARTS(ColorButtonBehaviour, textToolsMainColorButton, textToolsOutlineColorButton);
    UI_PARTS(engine::Template, areaLayerToggle);
    std::vector<engine::Ref<engine::Slider>> rotationSlider;  // around x, y and z
    std::vector<engine::Ref<UI_Text>> rotationValue;
    float zoomStep = 10;  // percent
    UI_FIELDS(rotationSlider, rotationValue, zoomStep)

    std::vector<int> m_listedAreas;
    int m_layerTypesArea = -1;  // the one that they were last shown for
    engine::TweenHandle m_layerTypesSlide;
    bool m_isRotating = false;
};

}  // namespace ostrel
