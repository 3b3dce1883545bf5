#include "navigation/open_editors.h"

#include "central/manager/kit_builder.h"
#include "configurator3d/core/custom_configurator_manager.h"

namespace ostrel {

std::shared_ptr<SavedataKit> KitInBuilder() {
    auto* kitBuilder = IKitBuilder::Find();
    return kitBuilder ? kitBuilder->currentKit() : nullptr;
}

bool IsConfiguratorOpen() {
    auto* configurator = CustomConfiguratorManager::Self();
    return configurator && configurator->IsOpen();
}
std::shared_ptr<SavedataCustom> CustomInConfigurator() {
    return IsConfiguratorOpen() ? CustomConfiguratorManager::Self()->CurrentEditingCustom() : nullptr;
}
bool IsCustomInConfiguratorTemporary() {
    return IsConfiguratorOpen() && CustomConfiguratorManager::Self()->IsTempCustom();
}

bool CanSaveCustomFromConfigurator() {
    return IsCustomInConfiguratorTemporary() && !CustomConfiguratorManager::Self()->IsStoring();
}

void SaveCustomFromConfigurator(const std::shared_ptr<SavedataCustomBundle>& bundle, int category,
                                const std::string& categoryText) {
    const auto custom = CustomInConfigurator();
    if (!CanSaveCustomFromConfigurator()) return;
    // First, so that they are stored with it.
    custom->SetCategory(static_cast<CustomCategory>(category));
    custom->SetNumberByCategory(custom->GetNumberByCategoryFromName(categoryText));
    CustomConfiguratorManager::Self()->SaveTempCustomToBundle(bundle);
}

bool HasWorkWithoutTeam() {
    const auto kit = KitInBuilder();
    return IsCustomInConfiguratorTemporary() || (kit && kit->isTempKit);
}

}  // namespace ostrel
