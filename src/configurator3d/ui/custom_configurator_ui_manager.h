#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "configurator3d/core/custom_configurator_manager.h"
#include "configurator3d/core/services.h"
#include "configurator3d/ui/custom_configurator_tab_base.h"
#include "configurator3d/ui/swipe_next_product.h"
#include "engine/ui/interface.h"
#include "refdata/products3d/custom_metadata_manager.h"

namespace ostrel {

// The interface of the 3D configurator: stage, tools, product buttons and the side panel with its tabs. Tabs do not
// know each other: one raises a request here, and the one that answers it fills itself and is shown.
class CustomConfiguratorUIManager : public Singleton<CustomConfiguratorUIManager>,
                                    public IConfiguratorPanel,
                                    public engine::TakesCancel {
public:
    using SideTab = ConfiguratorSideTab;
    using Action = std::function<void()>;
    using Patch = std::shared_ptr<CustomPatchInfo>;
    using Heroes = std::vector<std::shared_ptr<HeroData>>;
    using TexturePtr = engine::Shared<engine::Texture>;

    // --- requests
    engine::Event<const std::string&> OnTemplateChanged;  // the template's id
    engine::Event<> OnProductEditTemplateButtonPressed;
    engine::Event<CustomProductType> OnAddProductButtonPressed;
    engine::Event<> OnProductPatchAreaSelectionButtonPressed;
    engine::Event<> OnPatchAreaButtonConfirmPressed;
    engine::Event<> OnBackButtonPressed;
    engine::Event<> OnVideoButtonPressed;
    engine::Event<> OnShareScreenshotButtonPressed;
    engine::Event<Patch, TexturePtr, glm::vec2> OnLogoLibraryButtonPressed;  // with the normalised size of its area
    engine::Event<Patch> OnLogoPreviewUpdated;
    engine::Event<const std::string&> OnLogoLibraryPatchProfilesUpdated;  // how many there are
    // Without an area, or a hero: all of them together.
    engine::Event<const AreaColoreMetaCollection&, std::shared_ptr<AreaColore>> OnAreaColoreEditColorButtonPressed;
    engine::Event<const Heroes&, std::shared_ptr<HeroData>> OnHeroColorEditColorButtonPressed;
    engine::Event<int> OnTemplateColorEditButtonPressed;      // the template's slot
    engine::Event<Patch, bool> OnFontColorEditButtonPressed;  // the letters', else the outline's
    engine::Event<bool> OnNextPreviousProductButtonPressed;   // whether the next one

    // --- tabs
    void ShowSideTab(SideTab tab, bool show);
    void CloseAllTabs(const Action& onComplete = {});
    void AvoidResetCameraOnBack(bool avoid = true) { dontResetCameraOnExit = avoid; }  // the next time only

    // Counts: while any load is under way, side panel, tools and product buttons take no input.
    void SetLoading(bool isLoading);
    bool IsLoading() override { return _isLoading; }

    void UpdateProductSwipeArrow(CustomProductType productType);
    void CheckForDesignDisclaimerPresence();
    CustomConfiguratorManager::Custom CurrentEditingCustom() const;

    // --- dialogs
    void ShowLogoLimitExceededModal() override;
    void TellOfRefusedSwap(const CustomMetadata& newProduct);
    void OnDesignButtonInfoDisclaimerPressed(bool needHeroDisclaimer);
    void OnClickDesignTypeInfo();
    void OnCloseConfiguratorButtonPressedCallback();
    void OnVideoButtonPressedCallBack();
    void OnShareScreenshotButtonPressedCallback();
    void OnBackButtonPressedCallBack();

    bool OnCancel() override;  // as the close button

    CustomConfiguratorUIManager() { _dontDestryOnLoad = false; }

protected:
    void Init() override;

private:
    void ShowHideConfiguratorUICallback(bool show);
    void HideScreensBelow();
    void ClearStageForFilm(bool isRecording);
    void CloseTabsOfOtherProduct();
    std::vector<CustomConfigurator_TabBase*> TabsExceptMainTab() const;
    CustomConfigurator_TabBase* FindTab(SideTab tab) const;

    engine::Ref<engine::Group> cg;
    UI_PARTS(UI_Text, ProductName);
    UI_PARTS(UI_Button, closeConfiguratorButton);
    UI_PARTS(engine::Group, SideTabContainerCanvasGroup, floating, tools, ConfiguratorProducts);
    UI_PARTS(UI_Button, designTypeInfoButton);
    UI_PARTS(CustomConfigurator_TabBase, SideTab_Product, SideTab_Colors, SideTab_Template, SideTab_AddProduct);
    UI_PARTS(CustomConfigurator_TabBase, SideTab_PatchAreaSelection, SideTab_PatchEdit, SideTab_LogoLibrary);
    UI_PARTS(engine::Object, LoadingLabel);
    UI_PARTS(UI_Button, VideoButton, ShareScreenshotButton, ARButton);
    UI_PARTS(engine::Object, designDisclaimer);
    UI_PARTS(SwipeNextProduct, swipeProductBehaviour);

    std::vector<engine::Ref<engine::Canvas>> m_hiddenCanvases;
    bool _isLoading = false;
    int loadingCounter = 0;
    bool dontResetCameraOnExit = false;
};

// For panels: the tabs and their parts. AddConfigurator() must have run before "Configurator" is loaded.
void RegisterConfiguratorPanels();

}  // namespace ostrel
