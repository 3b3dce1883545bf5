#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/ref.h"
#include "engine/core/service.h"

// The screens that start from here and stand above this folder. Whoever derives from one is found as long as it lives.
// A control that opens an absent one says so: ShowNotAvailableYet().
namespace engine {
class Texture;
}

namespace ostrel {

class SavedataKit;
class SavedataTeam;
class SavedataUniform;

class IKitBuilder : public engine::Service<IKitBuilder> {
public:
    using Action = std::function<void()>;
    using Answer = std::function<void(bool)>;
    using Kit = std::shared_ptr<SavedataKit>;
    virtual ~IKitBuilder() = default;
    virtual Kit currentKit() = 0;  // nothing when none is open
    virtual void CompileBlankKitBuilder(Action onComplete) = 0;
    virtual void CompileKitBuilderWithSavedata(Kit kit, Answer onComplete) = 0;
    // Fills a new kit from the one in the builder; answers with the record that counts from now on.
    virtual void CompileNewKit(Kit kit, std::function<void(Kit)> onComplete) = 0;
    virtual void GenerateUniformsScreenshots(Kit kit, std::vector<std::shared_ptr<SavedataUniform>> uniforms,
                                             bool smallSpinner, bool resetAfterwards, Action onComplete) = 0;
    virtual void UpdateAllThumbs() = 0;
    virtual void QuitKitBuilder(Action onQuit) = 0;
};

// Where the logo of a team is chosen.
class ITeamLogoBrowser : public engine::Service<ITeamLogoBrowser> {
public:
    virtual ~ITeamLogoBrowser() = default;
    virtual void ShowLogoBrowser(std::shared_ptr<SavedataTeam> team,
                                 std::function<void(const engine::Shared<engine::Texture>&)> onChosen,
                                 std::function<void()> onCancelled) = 0;
};

// "This is not available yet": the one dialog for all of them.
void ShowNotAvailableYet();

}  // namespace ostrel
