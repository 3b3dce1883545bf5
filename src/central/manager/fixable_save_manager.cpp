#include "central/manager/fixable_save_manager.h"

#include <cmath>

#include "central/manager/gameplay_manager.h"
#include "central/manager/kit_screenshots.h"
#include "engine/core/awaited.h"
#include "engine/core/log.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/text_catalog.h"
#include "refdata/lookups.h"

namespace ostrel {

void FixableSaveManager::AddFixableTeam(std::shared_ptr<SavedataTeam> team, TeamProblem problem) {
    const std::string id = team->ID;
    _teams[id] = {std::move(team), problem};
}

void FixableSaveManager::AddFixableUniform(std::shared_ptr<SavedataUniform> uniform, std::shared_ptr<SavedataKit> kit,
                                           UniformProblem problem) {
    engine::Log("<color=orange>Adding Uniform " + uniform->LongSkuName + " in KIT \"" + kit->kitName +
                "\" to Fixable Uniforms</color>");
    const std::string id = uniform->ID;
    _uniforms[id] = {std::move(uniform), std::move(kit), problem};
}

void FixableSaveManager::OnUserLogout() {
    m_run.Stop();
    _teams.clear();
    _uniforms.clear();
}

void FixableSaveManager::FixAllSaves(Action onComplete) {
    auto* sync = IUserSync::Find();
    if (m_run.IsRunning() || (sync && sync->IsBusy())) {
        engine::LogError("Cloud sync manager is currently retrieving a TOC. ABORT");
        if (auto* dialogs = ModalManager::Self()) dialogs->HideLoadingPanel();
        return;
    }
    engine::Log("FIX ALL SAVES");
    if (GetTotalFixableSaveCount() == 0) {
        engine::Log("FIX ALL SAVES - early completion : no saves to fix");
        if (onComplete) onComplete();
        return;
    }
    if (sync) sync->SetRetrieveTOCEnabled(false);  // whoever asked switches it on again
    m_run = Start(Run(std::move(onComplete)));
}

engine::Routine FixableSaveManager::Run(Action onComplete) {
    const auto teams = std::exchange(_teams, {});
    const auto uniforms = std::exchange(_uniforms, {});
    for (const auto& [id, team] : teams) {
        co_await engine::Seconds(1);
        FixTeamMissingLogo(team, {});
        engine::Log("On Single Fix Completed TEAM " + id);
    }
    size_t left = uniforms.size();
    for (const auto& [id, uniform] : uniforms) {
        co_await engine::Seconds(1);
        const double start = GetWorld().GetClock().RealTime();
        const engine::Awaited<bool> isDone;
        FixUniformMissingScreenshots(uniform, isDone.Receiver(true));
        co_await isDone.Arrival();
        lastTimeToFixUniformScreenshots = GetWorld().GetClock().RealTime() - start;
        engine::Log("On Single Fix Completed UNIFORM " + id);
        ShowTimeLeft(--left);
    }
    if (onComplete) onComplete();
}

void FixableSaveManager::ShowTimeLeft(size_t uniformsLeft) const {
    auto* dialogs = ModalManager::Self();
    if (!dialogs) return;
    const double minutes = lastTimeToFixUniformScreenshots * double(uniformsLeft) / 60;
    const int whole = int(std::ceil(minutes));
    const std::string text = TextOf(whole > 1 ? "FIX_TIME_REMAINING_PLURAL" : "FIX_TIME_REMAINING_SINGOLAR");
    dialogs->UpdateLoadingPanelAdditionalInfo(FillPlaces(text, {minutes < 1 ? "<1" : std::to_string(whole)}));
}

void FixableSaveManager::FixTeamMissingLogo(const FixableTeamData& teamData, Action onComplete) {
    const auto& team = teamData.Team;
    std::erase_if(team->RelatedFileInfos, [&](const auto& file) { return file->FileName == team->Logo; });
    team->Logo.clear();
    GameplayManager::Self()->UpdateTeamSavedata(team, true, Enums::CloudSyncStatus::EditedLocally, false);
    if (onComplete) onComplete();
}

void FixableSaveManager::FixUniformMissingScreenshots(const FixableUniformData& fixableUniformData, Action onComplete) {
    const auto& uniform = fixableUniformData.Uniform;
    const auto& kit = fixableUniformData.Kit;
    engine::Log("Fix Uniform " + uniform->LongSkuName + " SCREENSHOTS");
    const auto skip = [&](const std::string& reason) {
        engine::Log(reason);
        if (onComplete) onComplete();
    };
    if (!kit || kit->isOutdated) return skip("FIX TYPE MISSING SCREENSHOT BUT KIT IS OUTDATED");
    auto* database = IVariantDatabase::Find();
    if (!database || !database->getFullVariantWithSKU(uniform->SKU))
        return skip("Variant is NULL or Variant Areas is null. Probably Outdated Product. SKIP FIXING: " +
                    uniform->LongSkuName);
    ProductScreenshotQueue::Self()->Remake(uniform, kit, std::move(onComplete));
}

}  // namespace ostrel
