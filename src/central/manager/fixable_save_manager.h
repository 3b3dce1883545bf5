#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "accounts/users/services.h"
#include "engine/core/service.h"
#include "foundation/singleton.h"
#include "savedata/savedata_team.h"

namespace ostrel {

// The 2D configurator: composes and stores the two pictures of a product again.
class IProductScreenshots : public engine::Service<IProductScreenshots> {
public:
    virtual ~IProductScreenshots() = default;
    virtual void SaveProductScreenshots(std::shared_ptr<SavedataUniform> uniform, std::shared_ptr<SavedataKit> kit,
                                        std::function<void()> onStored) = 0;
};

// Saves that cannot be uploaded because a file of theirs is gone. The user asks for the repair: a team does without its
// logo, the pictures of products are made again.
class FixableSaveManager : public Singleton<FixableSaveManager>, public IFixableSaves {
public:
    enum class TeamProblem { MISSING_LOGO };
    enum class UniformProblem { MISSING_SCREENSHOT };
    enum class FixableType { TEAM, UNIFORM };
    struct FixableTeamData {
        std::shared_ptr<SavedataTeam> Team;
        TeamProblem Problem = TeamProblem::MISSING_LOGO;
    };
    struct FixableUniformData {
        std::shared_ptr<SavedataUniform> Uniform;
        std::shared_ptr<SavedataKit> Kit;
        UniformProblem Problem = UniformProblem::MISSING_SCREENSHOT;
    };
    using Action = std::function<void()>;

    // One that is registered already is replaced.
    void AddFixableTeam(std::shared_ptr<SavedataTeam> team, TeamProblem problem);
    void AddFixableUniform(std::shared_ptr<SavedataUniform> uniform, std::shared_ptr<SavedataKit> kit,
                           UniformProblem problem);
    int GetTotalFixableSaveCount() const { return int(_teams.size() + _uniforms.size()); }

    // One a second, so that pictures have time to be made.
    void FixAllSaves(Action onComplete) override;
    void FixTeamMissingLogo(const FixableTeamData& teamData, Action onComplete);
    void FixUniformMissingScreenshots(const FixableUniformData& fixableUniformData, Action onComplete);

    int Count() override { return GetTotalFixableSaveCount(); }
    void OnUserLogout() override;  // forgets them all

private:
    engine::Routine Run(Action onComplete);
    void ShowTimeLeft(size_t uniformsLeft) const;

    std::map<std::string, FixableTeamData> _teams;
    std::map<std::string, FixableUniformData> _uniforms;
    double lastTimeToFixUniformScreenshots = 0;  // seconds
    engine::RoutineHandle m_run;
};

}  // namespace ostrel
