#include "foundation/foundation_panels.h"

#include "engine/core/scenes.h"
#include "engine/ui/interface.h"
#include "engine/ui/panels/panels.h"
#include "engine/ui/panels/standard_elements.h"
#include "foundation/configuration/configuration_manager.h"
#include "foundation/dialogs/change_rows.h"
#include "foundation/dialogs/file_picker.h"
#include "foundation/dialogs/loading_panel.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/settings/settings_manager.h"
#include "foundation/texts/catalog_label.h"
#include "foundation/widgets/blinking.h"
#include "foundation/widgets/brand.h"
#include "foundation/widgets/built_in_pictures.h"
#include "foundation/widgets/notification.h"
#include "foundation/widgets/screen_fit.h"
#include "foundation/widgets/small_components.h"
#include "foundation/widgets/tooltip_manager.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_input_field.h"
#include "foundation/widgets/ui_markers.h"
#include "foundation/widgets/ui_text.h"
#include "foundation/widgets/zolt_dropdown_wrapper.h"

namespace ostrel {

void RegisterFoundationPanels() {
    using engine::Element;
    engine::Panels& panels = engine::Panels::Self();
    panels.SetTexts([](const std::string& key) { return CatalogManager::GetValueByKey(key); });
    CatalogManager::LanguageChanged().Add(nullptr, [] { engine::Panels::Self().RefreshTexts(); });

    panels.SetElement("label",
                      [](Element& element) { engine::ReadLabel(element, *element.GetObject().Add<UI_Text>()); });
    panels.SetElement("button",
                      [](Element& element) { engine::ReadButton(element, *element.GetObject().Add<UI_ButtonBase>()); });
    panels.SetElement("input",
                      [](Element& element) { engine::ReadInput(element, *element.GetObject().Add<UI_InputField>()); });
    panels.SetElement("mark", [](Element& element) {
        auto* mark = element.GetObject().Add<BrandMark>();
        mark->SetColour(element.GetColour("colour", engine::Theme::Self().GetColour("ink")));
        mark->turns = element.Flag("turns");
    });
    panels.SetElement("stage", [](Element& element) {
        auto* stage = element.GetObject().Add<StageGround>();
        stage->isDark = element.Flag("dark");
        if (const auto light = element.Numbers("light", {2}); !light.empty()) stage->light = {light[0], light[1]};
    });
    panels.SetElement("checkerboard", [](Element& element) { element.GetObject().Add<Checkerboard>(); });
    panels.SetAttribute("tooltip", [](Element& element) {
        auto* tooltip = element.GetObject().Add<TooltipText>();
        element.ShownText("tooltip", [tooltip](const std::string& text) { tooltip->text = text; });
    });

    panels.AddComponent<CatalogLabelBehaviour>("CatalogLabelBehaviour");
    panels.AddComponent<ZoltDropdownWrapper>("ZoltDropdownWrapper");
    panels.AddComponent<ModalManager>("ModalManager");
    panels.AddComponent<LoadingPanelBehaviour>("LoadingPanelBehaviour");
    panels.AddComponent<LoadingPanel>("LoadingPanel");
    panels.AddComponent<OutdatedInfoModal>("OutdatedInfoModal");
    panels.AddComponent<CustomOutdatedModalInfoContainer>("CustomOutdatedModalInfoContainer");
    panels.AddComponent<FilePicker>("FilePicker");
    panels.AddComponent<SettingsManager>("SettingsManager");
    panels.AddComponent<UISettingsOption>("UISettingsOption");
    panels.AddComponent<TooltipManager>("TooltipManager");
    panels.AddComponent<UIProgressBar>("UIProgressBar");
    panels.AddComponent<ButtonColorController>("ButtonColorController");
    panels.AddComponent<AspectRatioFixer>("AspectRatioFixer");
    panels.AddComponent<CameraScaler>("CameraScaler");
    panels.AddComponent<FullscreenHandler>("FullscreenHandler");
    panels.AddComponent<WindowController>("WindowController");
    panels.AddComponent<PCWindowController>("PCWindowController");
    panels.AddComponent<PCWindowLauncherController>("PCWindowLauncherController");
    panels.AddComponent<UI_Spinner>("UI_Spinner");
    panels.AddComponent<UI_DisclaimerIconText>("UI_DisclaimerIconText");
    panels.AddComponent<EnablePopEffect>("EnablePopEffect");
    panels.AddComponent<FadingPicture>("FadingPicture");
    panels.AddComponent<ResizeUIElement>("ResizeUIElement");
    panels.AddComponent<OnEnableOverrideCanvasSortingOrder>("OnEnableOverrideCanvasSortingOrder");
    panels.AddComponent<ScrollViewAutoScrollArea>("ScrollViewAutoScrollArea");

    panels.AddComponent<UI_NotificationModalManager>("UI_NotificationModalManager");
    panels.AddComponent<UI_NotificationStacking>("UI_NotificationStacking");
    panels.AddComponent<BlinkingUI>("BlinkingUI");
    panels.AddComponent<BlinkingGroup>("BlinkingGroup");

    panels.AddComponent<UI_Dropdown>("UI_Dropdown");
    panels.AddComponent<UI_DropdownBase>("UI_DropdownBase");
    panels.AddComponent<UI_DropdownFilter>("UI_DropdownFilter");
    panels.AddComponent<UI_InputFieldBoxed>("UI_InputFieldBoxed");
    panels.AddComponent<UI_InputFieldUnboxed>("UI_InputFieldUnboxed");
    panels.AddComponent<UI_ScrollView>("UI_ScrollView");
    panels.AddComponent<UI_ScrollViewbase>("UI_ScrollViewbase");
    panels.AddComponent<UI_TextBody>("UI_TextBody");
    panels.AddComponent<UI_TextHeader>("UI_TextHeader");
    panels.AddComponent<UI_Toggle>("UI_Toggle");
    panels.AddComponent<UI_ToggleBase>("UI_ToggleBase");
}

void AddFoundationOverlays(engine::World& world) {
    constexpr int kBelowDialogs = 800;
    engine::Object& scene = *world.Root().AddChild("Overlays");
    engine::Object& overlays = *scene.AddChild("Foundation");
    world.GetScenes().Keep(overlays);
    scene.Destroy();
    overlays.AddChild("Configuration")->Add<ConfigurationManager>();
    overlays.AddChild("Pictures")->Add<BuiltInPictures>();
    engine::Panels::Self().Load("BusyOverlay", engine::Interface::Of(world).AddCanvas(overlays, "Busy", kBelowDialogs));
    ModalManager::Create(overlays);
    FilePicker::Create(overlays);
    TooltipManager::Create(overlays);
}

}  // namespace ostrel
