#include "kitbuilder/kit_builder_panels.h"

#include "engine/ui/panels/panels.h"
#include "kitbuilder/catalogue/kitbuilder_product_behaviour.h"
#include "kitbuilder/kit_builder_behaviour.h"
#include "kitbuilder/screenshot_runs.h"
#include "kitbuilder/tiles/catalogue_picture.h"
#include "kitbuilder/tiles/thumb_manager.h"

namespace ostrel {

void RegisterKitBuilderPanels() {
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<KitBuilderBehaviour>("KitBuilderBehaviour");
    panels.AddComponent<DropAreaHandler>("DropAreaHandler");
    panels.AddComponent<KitBuilderCatalogue>("KitBuilderCatalogue");
    panels.AddComponent<KitbuilderCollapsibleFilterBehaviour>("KitbuilderCollapsibleFilterBehaviour");
    panels.AddComponent<FilterToggleNameBehaviour>("FilterToggleNameBehaviour");
    panels.AddComponent<FilterToggleColorBehaviour>("FilterToggleColorBehaviour");
    panels.AddComponent<ProductGrid>("ProductGrid");
    panels.AddComponent<KitbuilderProductBehaviour>("KitbuilderProductBehaviour");
    panels.AddComponent<KitbuilderKitProductBehaviour>("KitbuilderKitProductBehaviour");
    panels.AddComponent<KitBuilderSubkitBehaviour>("KitBuilderSubkitBehaviour");
}

void AddKitBuilder(engine::Object& scene) {
    engine::Object& pictures = *scene.AddChild("Kit pictures");
    pictures.Add<KitBuilderProductCustomThumbManager>();
    pictures.Add<CataloguePictures>();
    pictures.Add<ScreenshotRuns>();
    AddScreen<KitBuilderBehaviour>(scene, "KitBuilder", layers::kKitBuilder);
}

}  // namespace ostrel
