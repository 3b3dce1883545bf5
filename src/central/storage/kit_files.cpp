#include "central/storage/missing_file.h"
#include "central/storage/save_data_adapter_club_shop.h"
#include "central/storage/save_folder.h"
#include "central/storage/save_pictures.h"
#include "engine/core/files/files.h"
#include "engine/core/text/text.h"

namespace ostrel {

using IfExists = SaveFolder::IfExists;

bool SaveDataAdapter_ClubShop::SaveLogoKit(const Kit& kit, const Team& team, const std::string& filename,
                                           const std::string& logoBytes, Action onLogoSaved) {
    const SaveFolder folder(PathToKit(kit, team, false));
    if (folder.Has(filename))
        engine::Log("5.3.1 - Do not override Kit Logo - File " + filename + " already present");
    else if (!folder.Write(filename, logoBytes, IfExists::Keep))
        return false;
    if (onLogoSaved) onLogoSaved();
    return true;
}

bool SaveDataAdapter_ClubShop::CopyFileToKit(const std::string& filepath, const Kit& destinationKit,
                                             const Team& destinationTeam, const std::string& newFilename,
                                             Action onComplete) {
    if (!SaveFolder(PathToKit(destinationKit, destinationTeam, false)).CopyFrom(filepath, newFilename)) return false;
    if (onComplete) onComplete();
    return true;
}

bool SaveDataAdapter_ClubShop::CopyLogoToKit(const Kit& kit, const Team& originalTeam, const std::string& filename,
                                             const Kit& newKit, const Team& destinationTeam,
                                             const std::string& newFilename, Action onLogoCopied) {
    const std::string source = SaveFolder(PathToKit(kit, originalTeam, false)).PathTo(filename);
    return CopyFileToKit(source, newKit, destinationTeam, newFilename, std::move(onLogoCopied));
}

void SaveDataAdapter_ClubShop::LoadKitLogo(const Kit& kit, const Team& team, const std::string& filename,
                                           BytesAction onFileLoaded) {
    const SaveFolder folder(PathToKit(kit, team, false));
    auto bytes = folder.Read(filename);
    if (!bytes)
        return LogMissingFile(" - LoadKitLogo: File not found ", filename,
                              {{"  in KIT ", kit.get()}, {" in TEAM ", team.get()}});
    if (onFileLoaded) onFileLoaded(std::move(*bytes), folder.PathTo(filename));
}

void SaveDataAdapter_ClubShop::DeleteKitLogo(const Kit& kit, const Team& team, const std::string& filename,
                                             Action onImageDeleted) {
    SaveFolder(PathToKit(kit, team, false)).Delete(filename);
    if (onImageDeleted) onImageDeleted();
}

bool SaveDataAdapter_ClubShop::SaveKitProductScreenshot(const Kit& kit, const Team& team, const std::string& filename,
                                                        const std::string& bytes, NameAction onScreenshotWritten) {
    if (!SaveFolder(PathToKit(kit, team, false)).Write(filename, bytes, IfExists::Keep)) return false;
    if (onScreenshotWritten) onScreenshotWritten(filename);
    return true;
}

bool SaveDataAdapter_ClubShop::CopyScreenshotToKit(const Kit& originalKit, const Team& originalTeam,
                                                   const std::string& originalFilename, const Kit& destinationKit,
                                                   const Team& destinationTeam, const std::string& destinationFilename,
                                                   Action onScreenshotCopied) {
    const SaveFolder source(PathToKit(originalKit, originalTeam, false));
    if (source.Has(originalFilename))
        return CopyFileToKit(source.PathTo(originalFilename), destinationKit, destinationTeam, destinationFilename,
                             std::move(onScreenshotCopied));
    if (onScreenshotCopied) onScreenshotCopied();
    return true;
}

void SaveDataAdapter_ClubShop::DeleteProductScreenshots(const Kit& kit, const Team& team,
                                                        const SavedataUniform& uniform, Action onScreenshotDeleted) {
    const std::string path = PathToKit(kit, team, true);
    if (path.empty() || uniform.ID.empty()) return;
    for (const std::string& file : engine::ListFiles(path)) {
        const std::string name = engine::FileName(file);
        if (engine::Contains(name, "screenshot") && engine::Contains(name, uniform.ID)) SaveFolder(path).Delete(name);
    }
    if (onScreenshotDeleted) onScreenshotDeleted();
}

void SaveDataAdapter_ClubShop::LoadTextureFromFile(const Kit& kit, const Team& team, const std::string& filename,
                                                   TextureAction onImageLoaded) {
    TexturePtr texture;
    if (!filename.empty()) {
        const auto bytes = SaveFolder(PathToKit(kit, team, false)).Read(filename);
        if (!bytes)
            LogMissingFile(" - Load Texture From File failed: File", filename,
                           {{" doens't exist in KIT ", kit.get()}, {" - in team ", team.get()}});
        texture = ToTexture(bytes);
    }
    if (onImageLoaded) onImageLoaded(texture);
}

bool SaveDataAdapter_ClubShop::SaveKitImageFromCloudSync(const std::string& kitID, const std::string& teamID,
                                                         const std::string& filename, const std::string& bytes,
                                                         Action onKitImageSaved) {
    if (IsTeamUnreadable(teamID) ||
        !SaveFolder(PathToKit(kitID, teamID, false)).Write(filename, bytes, IfExists::Replace))
        return false;
    if (onKitImageSaved) onKitImageSaved();
    return true;
}

void SaveDataAdapter_ClubShop::CleanAllKitImages(const Kit& kit, const Team& team, Action onImagesDeleted) {
    SaveFolder(PathToKit(kit, team, true)).DeletePictures([](const std::string& name) {
        engine::Log("Delete Kit Image: " + name);
        return true;
    });
    if (onImagesDeleted) onImagesDeleted();
}

bool SaveDataAdapter_ClubShop::RemoveTempSubstringFromSavedImage(const Kit& kit, const Team& team,
                                                                 const std::string& imageFileName,
                                                                 NameAction onFileRenamed) {
    const std::string newName = engine::Replace(imageFileName, "temp_", "");
    if (!imageFileName.empty()) {
        const SaveFolder temporary(PathToTemp());
        if (temporary.Has(imageFileName)) {
            const std::string target = SaveFolder(PathToKit(kit, team, true)).PathTo(newName);
            if (target.empty()) return false;
            // Names are digests: a file that is there already is the same.
            if (!engine::FileExists(target) &&
                !IsOnDisk(engine::MoveFile(temporary.PathTo(imageFileName), target), target))
                return false;
        }
    }
    if (onFileRenamed) onFileRenamed(newName);
    return true;
}

}  // namespace ostrel
