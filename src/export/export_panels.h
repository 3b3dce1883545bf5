#pragma once

namespace engine {
class Object;
}

namespace ostrel {

void RegisterExportPanels();
void AddExports(engine::Object& scene);  // the brochure's screen, and the export of pictures

}  // namespace ostrel
