#pragma once

namespace engine {
class World;
}

namespace ostrel {

// Makes the application's widgets the elements of panels, and its components known to them.
void RegisterFoundationPanels();

// Dialogs, loading panel, tooltip: above whatever scene is shown, for the whole run.
void AddFoundationOverlays(engine::World& world);

}  // namespace ostrel
