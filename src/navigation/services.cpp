#include "navigation/services.h"

#include "foundation/dialogs/modal_manager.h"

namespace ostrel {

void ShowNotAvailableYet() {
    if (auto* dialogs = ModalManager::Self()) dialogs->ShowToBeImplementedModal();
}

}  // namespace ostrel
