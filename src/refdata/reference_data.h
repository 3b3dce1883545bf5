#pragma once

namespace engine {
class World;
}

namespace ostrel {

// Makes the managers of this folder, which stay for the whole run. AssetBundleManager and DownloaderManager must be
// there; the content itself follows with start-up.
void AddReferenceData(engine::World& world);

void RegisterReferencePanels();  // <swatch>, and sheets for looking at colours and fonts

}  // namespace ostrel
