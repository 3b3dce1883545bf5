#include "central/manager/gameplay_manager.h"

#include "engine/core/files/files.h"
#include "engine/platform/application.h"
#include "foundation/configuration/app_config.h"
#include "savedata/save_clock.h"

namespace ostrel {

std::string GameplayManager::GetLegacySavedataFilePath() {
    return engine::JoinPath(engine::Application::Current().FilesFolder(), AppConfig::Self().legacySavedataFilename);
}

Enums::AppMode GameplayManager::IsSportCustomOrUniform(OstrelSport sport) {
    return engine::MemberName(sport).ends_with("_2D") ? Enums::AppMode::UNIFORMS : Enums::AppMode::CUSTOM;
}

std::string GameplayManager::GetCurrentUTCTimeString() {
    return ostrel::GetCurrentUTCTimeString();
}

std::string GameplayManager::GetCurrentUTCTimeLogFormat() {
    return ostrel::GetCurrentUTCTimeLogFormat();
}

}  // namespace ostrel
