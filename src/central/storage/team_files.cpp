#include "central/storage/missing_file.h"
#include "central/storage/save_data_adapter_club_shop.h"
#include "central/storage/save_folder.h"
#include "engine/core/files/files.h"

namespace ostrel {

using IfExists = SaveFolder::IfExists;

bool SaveDataAdapter_ClubShop::SaveTeamLogo(const Team& team, const std::string& filename,
                                            const std::string& textureBytes, Action onLogoSaved) {
    const SaveFolder folder(PathToTeam(team, false));
    if (folder.Has(filename))
        engine::Log("5.3.1 - Do not override Team Logo - File " + filename + " already present");
    else if (!folder.Write(filename, textureBytes, IfExists::Keep))
        return false;
    if (onLogoSaved) onLogoSaved();
    return true;
}

void SaveDataAdapter_ClubShop::LoadTeamImage(const Team& team, const std::string& filename, BytesAction onComplete) {
    const SaveFolder folder(PathToTeam(team, false));
    auto bytes = folder.Read(filename);
    if (!bytes) return LogMissingFile(" - LoadTeamLogo: File not found ", filename, {{"  in TEAM ", team.get()}});
    if (onComplete) onComplete(std::move(*bytes), folder.PathTo(filename));
}

void SaveDataAdapter_ClubShop::DeleteTeamLogo(const Team& team, const std::string& filename, Action onLogoDeleted) {
    SaveFolder(PathToTeam(team, false)).Delete(filename);
    if (onLogoDeleted) onLogoDeleted();
}

bool SaveDataAdapter_ClubShop::SaveTeamImageFromCloudSync(const std::string& teamID, const std::string& filename,
                                                          const std::string& bytes, Action onImageSaved) {
    if (!SaveFolder(PathToTeam(teamID, false)).Write(filename, bytes, IfExists::Replace)) return false;
    if (onImageSaved) onImageSaved();
    return true;
}

}  // namespace ostrel
