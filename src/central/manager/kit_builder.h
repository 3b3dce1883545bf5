#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/ref.h"
#include "engine/core/routine.h"
#include "engine/core/service.h"

namespace engine {
class Button;
class Texture;
}  // namespace engine

namespace ostrel {

namespace Ostrel2D::Model {
struct FullVariant;
}

class SavedataKit;
struct SavedataUniform;

// The screen on which kits are composed, for menus, the 2D configurator and the club shop.
class IKitBuilder : public engine::Service<IKitBuilder> {
public:
    using Action = std::function<void()>;
    using Kit = std::shared_ptr<SavedataKit>;
    using Uniforms = std::vector<std::shared_ptr<SavedataUniform>>;

    virtual ~IKitBuilder() = default;

    // --- opening and closing
    virtual Kit currentKit() = 0;                  // nothing while it is closed
    virtual std::string currentSportString() = 0;  // of that kit: "SOCCER"
    virtual void CompileBlankKitBuilder(Action onComplete) = 0;
    virtual bool CompileKitBuilderWithSavedata(Kit kit) = 0;  // false when it cannot be shown
    // Fills a kit, which has its ID and its team already, from the temporary one on the screen. False when its files
    // cannot be written.
    virtual bool CompileNewKit(Kit newKit) = 0;
    virtual void ShowKitBuilder(bool immediate, Action onComplete) = 0;  // in place of the start screen's panel
    virtual void QuitKitBuilder(Action onQuit) = 0;                      // no answer when the user decides to stay
    virtual void ResetKitBuilder() = 0;
    virtual void OnExitFromConfigurator() = 0;

    // --- pictures of products
    // Of any kit, open or not: one product after the other, behind the loading panel or the small spinner. Answers
    // once, always.
    virtual void GenerateUniformsScreenshots(Kit kit, Uniforms uniforms, bool smallSpinner, bool resetAfterwards,
                                             Action onComplete) = 0;
    virtual void AddThumb(const std::string& uniformID, engine::Shared<engine::Texture> thumb) = 0;
    virtual void AddUniformToUpdate(const std::string& uniformID) = 0;
    virtual void UpdateEditedThumbs() = 0;
    virtual void UpdateAllThumbs() = 0;

    // Shows the button only for a product that leaves the catalogue; a press says when.
    virtual void SetLastYearInfoByVariantSKU(const Ostrel2D::Model::FullVariant& variant, engine::Button& button) = 0;
};

// Before something else comes to the screen. False when the user stays: a kit in no team would be lost.
engine::Routine LeaveKitBuilder(bool* hasLeft);

}  // namespace ostrel
