#pragma once
#include "devtools/authoring/custom_camera_selector.h"
#include "devtools/authoring/custom_metadata_editor_manager.h"
#include "engine/core/guard.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/toggle.h"

namespace ostrel {

// Tries a product's description on the real 3D configurator, and chooses the camera of each of its parts.
class CustomMetadataEditorUI : public engine::Component {
public:
    void Init(std::vector<AuthoringSettings::ColorEntry> colors);

private:
    void ConnectProduct();
    void ConnectLooks();
    void ConnectCameras();
    void ConnectPatches();
    void ConnectManager();

    void TakeUpProductType();
    void ShowLoading(bool isLoading);
    void InstantiateProduct();
    void RemoveProduct();
    void ShowDefaultCamera() const;
    void ShowMannequin() const;

    void ResetGroups();
    void CompileGroups();
    void CompileTemplates();
    CustomMetadata::TemplateMeta ShownTemplate() const;  // on the model
    void CompileTemplateSlots();
    void CompileColorAreas();
    void CompileHeroes();
    void CompileAreaMap();
    void CompilePatches();
    void FillColors(ZoltDropdownWrapper& list) const;
    CustomMetadataPtr Description() const;  // of the chosen type, on the model

    UI_PARTS(ZoltDropdownWrapper, productTypeDropdown, productsDropdown);
    UI_PARTS(ZoltDropdownWrapper, templatesDropdown, templateAreeColoreDropdown, templateColorsDropdown);
    UI_PARTS(ZoltDropdownWrapper, productAreeColoreDropdown, productColorsDropdown, heroAreeDropdown,
             heroColorsDropdown);
    UI_PARTS(ZoltDropdownWrapper, heroForCameraDropdown, heroCamerasDropdown, areaColoreForCameraDropdown,
             colorAreaCamerasDropdown, patchAreaForCameraDropdown, patchAreaCamerasDropdown);
    UI_PARTS(ZoltDropdownWrapper, AreePatchLogoDropdown, PatchLogoDropdown, AreePatchTextDropdown, PatchTextDropdown);
    UI_PARTS(engine::Button, instantiateProductButton, removeInstantiatedCustom, applyTemplateColor, applyProductColor,
             activateHero, deactivateHero, applyHeroColor);
    UI_PARTS(engine::Button, saveHeroCameraButton, saveColorAreaCameraButton, savePatchAreaCameraButton, applyPatchLogo,
             applyPatchText, selectSObutton);
    UI_PARTS(engine::Toggle, mannequinActivateToggle);
    UI_PARTS(engine::Image, areaMapImage);
    UI_PARTS(engine::RawImage, rawAree);
    UI_PARTS(CustomCameraSelector, customCameraSelector);

    std::vector<AuthoringSettings::ColorEntry> dbg_colors;
    CustomProductType currentSelectedCustomType = CustomProductType::NONE;
    bool m_isConnected = false, m_isLoading = false;
};

}  // namespace ostrel
