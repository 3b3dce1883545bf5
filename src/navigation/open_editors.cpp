#include "navigation/open_editors.h"

#include "navigation/services.h"

namespace ostrel {

std::shared_ptr<SavedataKit> KitInBuilder() {
    auto* kitBuilder = IKitBuilder::Find();
    return kitBuilder ? kitBuilder->currentKit() : nullptr;
}

bool IsConfiguratorOpen() {
    return false;
}
std::shared_ptr<SavedataCustom> CustomInConfigurator() {
    return nullptr;
}
bool IsCustomInConfiguratorTemporary() {
    return false;
}

void SaveCustomFromConfigurator(const std::shared_ptr<SavedataCustomBundle>&, int, const std::string&) {
    ShowNotAvailableYet();
}

void SetLiveVersioningData(SavedataCustom&) {}

void StartNewCustom(const CustomMetadataPtr&) {
    ShowNotAvailableYet();
}

}  // namespace ostrel
