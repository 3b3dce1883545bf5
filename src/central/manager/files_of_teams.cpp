#include "central/manager/gameplay_manager.h"
#include "central/storage/save_pictures.h"
#include "engine/core/files/digest.h"
#include "engine/gfx/codecs.h"

namespace ostrel {

// The new picture is on the disk before a record names it, and the old one goes once no record does.
bool GameplayManager::SaveTeamLogo(const Team& team, const TexturePtr& texture, std::string png) {
    const std::string bytes = png.empty() ? engine::EncodePng(texture->Pixels()) : std::move(png);
    const std::string fingerprint = engine::Md5Upper(bytes);
    const std::string name = fingerprint + ".png";
    if (!CurrentActiveSavedataAdapter->SaveTeamLogo(team, name, bytes, {})) return false;
    team->Logo = name;
    TexturePtr& cached = m_teamLogos[team->ID];
    if (cached && cached != texture) cached->Release();
    cached = ToTeamLogo(texture);
    team->UpdateRelatedFileInfos(true);
    team->SetRelatedFileFingerprintUpdated(name, true, fingerprint);
    return UpdateTeamSavedata(team, true, Enums::CloudSyncStatus::EditedLocally, false);
}

void GameplayManager::LoadTeamLogo(const Team& team, const std::string& filename, TextureAction onLogoLoaded) {
    const auto cached = m_teamLogos.find(team->ID);
    TexturePtr logo;
    if (cached != m_teamLogos.end()) {
        logo = cached->second;
    } else if (!filename.empty()) {
        CurrentActiveSavedataAdapter->LoadTeamLogo(team, filename, [&](TexturePtr texture) { logo = texture; });
        m_teamLogos[team->ID] = logo;
    }
    if (onLogoLoaded) onLogoLoaded(logo);
}

ISaveDataAdapter::TexturePtr GameplayManager::LoadTeamLogo(const SavedataTeam& team) {
    TexturePtr logo;
    if (const Team stored = CurrentSavedata().GetTeamByID(team.ID))
        LoadTeamLogo(stored, team.Logo, [&](TexturePtr texture) { logo = texture; });
    return logo;
}

// The file goes when the team is stored without it.
void GameplayManager::DeleteTeamLogo(const Team& team, const std::string& filename) {
    if (filename != team->Logo) return DeleteFile(*team, filename);
    team->Logo.clear();  // storing the team then deletes the file, but only if it succeeds
    m_teamLogos.erase(team->ID);
    UpdateTeamSavedata(team, true, Enums::CloudSyncStatus::EditedLocally, false);
}

void GameplayManager::LoadTeamImage(const Team& team, const std::string& filename, BytesAction onComplete) {
    CurrentActiveSavedataAdapter->LoadTeamImage(team, filename, std::move(onComplete));
}

bool GameplayManager::SaveTeamImageFromCloudSync(const std::string& teamID, const std::string& filename,
                                                 const std::string& bytes) {
    return CurrentActiveSavedataAdapter->SaveTeamImageFromCloudSync(teamID, filename, bytes, {});
}

}  // namespace ostrel
