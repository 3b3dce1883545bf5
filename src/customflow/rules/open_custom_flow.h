#pragma once
#include <memory>
#include <string>

#include "engine/core/ref.h"
#include "engine/core/service.h"

namespace engine {
class Texture;
}

namespace ostrel {

class SavedataCustomBundle;

// What the patch editor asks of the custom flow's screen, over which it is open.
class IOpenCustomFlow : public engine::Service<IOpenCustomFlow> {
public:
    virtual ~IOpenCustomFlow() = default;
    virtual std::shared_ptr<SavedataCustomBundle> SelectedCustomBundle() = 0;  // nothing while the screen is closed
    virtual engine::Shared<engine::Texture> GetLogoTextureByFilename(const std::string& fileName) = 0;

    virtual bool SaveCurrentCustomBundle() = 0;
    // Merges the patches anew and shows everything as the bundle has it now.
    virtual void RefreshFCCPanel() = 0;
    // The same for the details alone, unless a product or a patch is chosen there.
    virtual void RefreshDetailsPanelOnEndEdit() = 0;
    // The tap that ends an edit must not choose the row below it.
    virtual void SetLatestPatchEndEditTime() = 0;
};

}  // namespace ostrel
