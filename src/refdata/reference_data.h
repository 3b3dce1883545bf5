#pragma once

namespace engine {
class Object;
}

namespace ostrel {

// Adds the managers of this folder to a scene, behind AssetBundleManager and DownloaderManager. They stay for the whole
// run; their content follows with start-up.
void AddReferenceManagers(engine::Object& scene);

void RegisterReferencePanels();  // <swatch>, and the sample sheets

}  // namespace ostrel
