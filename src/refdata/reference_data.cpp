#include "refdata/reference_data.h"

#include "engine/core/scenes.h"
#include "engine/ui/panels/panels.h"
#include "refdata/color_button_behaviour.h"
#include "refdata/color_manager.h"
#include "refdata/custom_metadata_manager.h"
#include "refdata/font_manager.h"
#include "refdata/sample_sheets.h"
#include "refdata/sqlite_database_manager.h"
#include "refdata/text_texture_manager.h"

namespace ostrel {

namespace {

// Those that do not keep themselves.
template <class Manager>
void AddKept(engine::Object& scene, const char* name) {
    engine::Object& object = *scene.AddChild(name);
    object.Add<Manager>();
    object.GetWorld().GetScenes().Keep(object);
}

}  // namespace

void AddReferenceManagers(engine::Object& scene) {
    scene.AddChild("Colors")->Add<ColorManager>();
    scene.AddChild("Fonts")->Add<FontManager>();
    scene.AddChild("Lettering")->Add<TextTextureManager>();
    if (!CustomMetadataManager::Self()) AddKept<CustomMetadataManager>(scene, "CustomMetadata");
    if (!SQLiteDatabaseManager::Self()) AddKept<SQLiteDatabaseManager>(scene, "ProductDatabase");
}

void RegisterReferencePanels() {
    engine::Panels& panels = engine::Panels::Self();
    panels.SetElement("swatch", [](engine::Element& element) {
        auto* swatch = element.GetObject().Add<ColorButtonBehaviour>();
        if (element.Flag("small")) swatch->SetSmall();
    });
    panels.AddComponent<SwatchSheet>("SwatchSheet");
    panels.AddComponent<LetteringSheet>("LetteringSheet");
}

}  // namespace ostrel
