/*
 * Puts each reference manager on a named child object of the scene, and makes the swatch element
 * and the two sample sheets known to the panels.
 */
#include "refdata/reference_data.h"

#include "engine/ui/panels/panels.h"
#include "refdata/colors/color_button_behaviour.h"
#include "refdata/colors/color_manager.h"
#include "refdata/lettering/font_manager.h"
#include "refdata/lettering/text_texture_manager.h"
#include "refdata/products2d/sqlite_database_manager.h"
#include "refdata/products3d/custom_metadata_manager.h"
#include "refdata/sample_sheets.h"

namespace ostrel {

void AddReferenceManagers(engine::Object& scene) {
    scene.AddChild("Colors")->Add<ColorManager>();
    scene.AddChild("Fonts")->Add<FontManager>();
    scene.AddChild("Lettering")->Add<TextTextureManager>();
    // This manager and the next may exist already; then the existing one is kept and no second is
    // added.
    if (!CustomMetadataManager::Self()) scene.AddChild("CustomMetadata")->Add<CustomMetadataManager>();
    if (!SQLiteDatabaseManager::Self()) scene.AddChild("ProductDatabase")->Add<SQLiteDatabaseManager>();
}

void RegisterReferencePanels() {
    engine::Panels& panels = engine::Panels::Self();
    // Called with an element of this name: the behaviour goes on the element's own object, and the
    // "small" flag picks the small form.
    panels.SetElement("swatch", [](engine::Element& element) {
        auto* swatch = element.GetObject().Add<ColorButtonBehaviour>();
        if (element.Flag("small")) swatch->SetSmall();
    });
    panels.AddComponent<SwatchSheet>("SwatchSheet");
    panels.AddComponent<LetteringSheet>("LetteringSheet");
}

}  // namespace ostrel
