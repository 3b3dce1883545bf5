#pragma once

namespace engine {
class Object;
}

namespace ostrel {

void RegisterClubShopPanels();
void AddClubShop(engine::Object& scene);  // its managers and screens

}  // namespace ostrel
