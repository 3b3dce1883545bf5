#include "export/export_panels.h"

#include "engine/ui/panels/panels.h"
#include "export/brochure/brochure_tile.h"
#include "export/brochure/pdf_share_canvas_behaviour.h"
#include "export/export_logo_manager.h"

namespace ostrel {

void RegisterExportPanels() {
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<PDFShareCanvasBehaviour>("PDFShareCanvasBehaviour");
    panels.AddComponent<BrochureTile>("BrochureTile");
    panels.AddComponent<ThemeChoice>("ThemeChoice");
}

void AddExports(engine::Object& scene) {
    AddScreen<PDFShareCanvasBehaviour>(scene, "Brochure", layers::kBrochure);
    scene.AddChild("ImageExport")->Add<ExportLogoManager>();
}

}  // namespace ostrel
