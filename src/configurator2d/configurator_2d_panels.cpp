#include "configurator2d/configurator_2d_panels.h"

#include "configurator2d/configurator_2d_parts.h"
#include "configurator2d/editor/color_picker.h"
#include "configurator2d/editor/layer_preview.h"
#include "configurator2d/product_screenshots.h"
#include "engine/ui/panels/panels.h"

namespace ostrel {

void RegisterConfigurator2DPanels() {
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<ConfiguratorBehaviour2D>("ConfiguratorBehaviour2D");
    panels.AddComponent<ProductInfoTab2D>("ProductInfoTab2D");
    panels.AddComponent<ProductColorOptionIconBehaviour>("ProductColorOptionIconBehaviour");
    panels.AddComponent<LogoManager2D>("LogoManager2D");
    panels.AddComponent<ProductView2D>("ProductView2D");
    panels.AddComponent<LogoTab2D>("LogoTab2D");
    panels.AddComponent<LayerPreview>("LayerPreview");
    panels.AddComponent<TextColorTab>("TextColorTab");
    panels.AddComponent<ColorPicker>("ColorPicker");
}

void AddConfigurator2D(engine::Object& scene) {
    scene.AddChild("ProductScreenshots")->Add<ProductScreenshots>();
    AddScreen<ConfiguratorBehaviour2D>(scene, "Configurator2D", layers::kConfigurator2D);
}

}  // namespace ostrel
