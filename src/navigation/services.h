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

class SavedataTeam;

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
