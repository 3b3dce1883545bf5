#pragma once

namespace engine {
class Object;
}

namespace ostrel {

void RegisterStorePanels();
void AddStoreScreens(engine::Object& scene);  // the guest's wizard and the shop's inbox

}  // namespace ostrel
