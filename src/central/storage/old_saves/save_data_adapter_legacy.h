/*
 * Declares the adapter for the flat layout, behind the same interface as the folder-based storage.
 * Callers reach it through SaveDataAdapter_Base, so the overrides keep that signature, including
 * owners such as a team or a kit that cannot choose a folder here. Records and pictures go
 * different ways: a change to a record goes through the whole loaded store and back into the one
 * file, while pictures are handled by name in the folder that Files() gives. LoadSaveData
 * therefore has to come before any write of a single record, and MoveAllSavedataToFolder takes the
 * old content out of the way.
 */
#pragma once
#include "central/storage/save_data_adapter.h"
#include "central/storage/save_folder.h"

namespace ostrel {

// How earlier versions kept saves: all records in one file, all pictures loose beside it. It is read once, to be
// converted, and is in use only while that fails. It has no place for custom bundles, nor for what the cloud sends:
// those writes fail, and the user is told.
class SaveDataAdapter_Legacy : public SaveDataAdapter_Base {
public:
    // Existing saves are found by this exact name. With another value LegacySaveDataExist would
    // miss them, and they would never be converted.
    static constexpr const char* legacySavefileName = "OstrelCustomSavedata.json";
    using SaveDataAdapter_Base::SaveDataAdapter_Base;

    // Looks only for the record file: loose pictures without it do not count as a legacy save.
    // True says nothing about whether the content can be read; that shows only in LoadSaveData.
    bool LegacySaveDataExist() const { return Files().Has(legacySavefileName); }
    // Writes the store it is given, not the loaded one. Being const, it cannot make m_store point
    // to that store either, so a later write of a single record does not start from it.
    bool WriteSaveData(const OstrelSavedata& store, Action onWritten) const;
    // Into a new folder of that name, or with a number behind it. False: the file is still in its place.
    bool MoveAllSavedataToFolder(const std::string& folderName);

    // --- folders
    std::string PathToTeam(const Team& team, bool createFolders) override;
    // With one folder for everything, the team and the setup add nothing that keeps files apart.
    // Two saves that use the same file name mean the same file.
    std::string PathToSetup(const Setup& setup, const Team& team, bool createFolders) override;
    std::string PathToKit(const Kit& kit, const Team& team, bool createFolders) override;
    std::string PathToCustomBundle(const CustomBundle& bundle, const Team& team, bool createFolders) override;
    // The IDs and the type pick a subfolder in a layout with folders; here the file name alone has
    // to be unique among all saves.
    std::string GetImagePath(const std::string& saveID, const std::string& teamID, Enums::CloudSaveType cloudSaveType,
                             const std::string& filename) override;
    std::string GetTempImagePath(const std::string& filename, Enums::CloudSaveType type) override;

    // --- everything at once
    void LoadSaveData(std::function<void(std::shared_ptr<OstrelSavedata>)> onSaveDataReady) override;
    void CleanAllTempFiles(Action onDeleteComplete) override;
    void GetSaveDirectoryFileInfos(const std::string& searchPattern,
                                   std::function<void(std::vector<FileEntry>)> onFileInfoListReady) override;
    bool AllRelatedFilesExist(const ICloudSave& save, const std::string& teamID) override;

    // --- records
    bool WriteTeamData(const Team& team, Action onTeamDataWritten, bool updateCloudMetaInfo,
                       bool calculateFingerprints) override;
    // A kit has no file of its own, so even a small change writes the records of all teams again.
    // That is why a loaded store is a precondition.
    bool WriteKitData(const Kit& kit, const Team& team, Action onKitDataWritten, bool updateCloudMetaInfo,
                      bool calculateFingerprints) override;
    // One of the writes that fail here, since the old file cannot hold a bundle. Callers have to
    // look at the result and must not take the bundle as stored.
    bool WriteCustomBundleData(const CustomBundle& bundle, const Team& team, Action onCustomBundleWritten,
                               bool updateCloudMetaInfo, bool calculateFingerprints) override;
    bool WriteSetupData(const Setup& setup, const Team& team, Action onSetupDataWritten, bool updateCloudMetaInfo,
                        bool calculateFingerprints) override;
    // The deletes return nothing, unlike the writes, so the return value cannot tell a caller that
    // a record is still there.
    void DeleteTeamData(const Team& team, Action onTeamDeleted, const std::string& consoleMessage) override;
    // Removing a kit means writing the single file without it, so this depends on a loaded store
    // just as a write does.
    void DeleteKitData(const Kit& kit, const Team& team, Action onKitDeleted) override;
    void DeleteCustomBundleData(const CustomBundle& bundle, const Team& team, Action onBundleDeleted) override;
    void DeleteSetupData(const Setup& setup, const Team& team, Action onSetupDeleted) override;

    // --- files of teams
    bool SaveTeamLogo(const Team& team, const std::string& filename, const std::string& textureBytes,
                      Action onLogoSaved) override;
    void LoadTeamImage(const Team& team, const std::string& filename, BytesAction onComplete) override;
    void DeleteTeamLogo(const Team& team, const std::string& filename, Action onLogoDeleted) override;
    // Refused like the other two writes for cloud pictures, SaveKitImageFromCloudSync and
    // SaveCustomBundleImageFromCloudSync. The sync has to treat false as not stored.
    bool SaveTeamImageFromCloudSync(const std::string& teamID, const std::string& filename, const std::string& bytes,
                                    Action onImageSaved) override;

    // --- files of customs
    bool SaveLogoSetup(const Custom& custom, const Team& team, const std::string& filename,
                       const std::string& logoBytes, Action onLogoSaved) override;
    // Source and destination are in the same folder whatever the teams are. Only a newFileName
    // that differs from originalFileName gives the new custom a file of its own.
    bool CopyLogoToNewCustom(const Custom& custom, const std::string& originalFileName, const Team& originalTeam,
                             const Custom& newCustom, const std::string& newFileName, const Team& destinationTeam,
                             NameAction onLogoCopied) override;
    void LoadSetupLogo(const Custom& custom, const Team& team, const std::string& filename,
                       BytesAction onFileLoaded) override;
    void DeleteSetupLogo(const Custom& custom, const Team& team, const std::string& filename,
                         Action onImageDeleted) override;
    bool SaveSetupScreenshot(const Custom& custom, const Team& team, const std::string& filename,
                             const std::string& bytes, NameAction onScreenshotWritten) override;
    void LoadSetupScreenshot(const Custom& custom, const Team& team, const std::string& filename,
                             TextureAction onScreenshotLoaded) override;
    // Pictures of other saves are in the same folder, so the files to delete must be picked one by
    // one; emptying the folder would take everybody's pictures and the records.
    void CleanAllUnusedCustomImages(const Custom& custom, const Team& team, Action onImagesDeleted) override;
    bool CustomScreenshotExist(const Custom& custom, const Team& team, const std::string& filename) override;
    // One of three overloads, for customs, kits and setups. All three have to be declared here:
    // leaving one out would hide the base's version from calls made through this type.
    void LoadTextureFromFile(const Custom& custom, const Team& team, const std::string& filename,
                             TextureAction onImageLoaded) override;

    // --- files of custom bundles
    void LoadFileFromCustomBundle(const CustomBundle& bundle, const Team& team, const std::string& filename,
                                  BytesAction onFileLoaded) override;
    void DeleteBundleLogo(const CustomBundle& bundle, const Team& team, const std::string& filename,
                          Action onFileDeleted) override;
    bool SaveCustomBundleImageFromCloudSync(const std::string& bundleID, const std::string& teamID,
                                            const std::string& filename, const std::string& bytes,
                                            Action onImageSaved) override;

    // --- files of kits
    bool SaveLogoKit(const Kit& kit, const Team& team, const std::string& filename, const std::string& logoBytes,
                     Action onLogoSaved) override;
    // The source is a path, not a name within the folder as in CopyLogoToKit, so it can be a file
    // from elsewhere. Only newFilename is a name in this layout.
    bool CopyFileToKit(const std::string& filepath, const Kit& destinationKit, const Team& destinationTeam,
                       const std::string& newFilename, Action onComplete) override;
    bool CopyLogoToKit(const Kit& kit, const Team& originalTeam, const std::string& filename, const Kit& newKit,
                       const Team& destinationTeam, const std::string& newFilename, Action onLogoCopied) override;
    void LoadKitLogo(const Kit& kit, const Team& team, const std::string& filename, BytesAction onFileLoaded) override;
    void DeleteKitLogo(const Kit& kit, const Team& team, const std::string& filename, Action onImageDeleted) override;
    bool SaveKitProductScreenshot(const Kit& kit, const Team& team, const std::string& filename,
                                  const std::string& bytes, NameAction onScreenshotWritten) override;
    bool CopyScreenshotToKit(const Kit& originalKit, const Team& originalTeam, const std::string& originalFilename,
                             const Kit& destinationKit, const Team& destinationTeam,
                             const std::string& destinationFilename, Action onScreenshotCopied) override;
    void DeleteProductScreenshots(const Kit& kit, const Team& team, const SavedataUniform& uniform,
                                  Action onScreenshotDeleted) override;
    void LoadTextureFromFile(const Kit& kit, const Team& team, const std::string& filename,
                             TextureAction onImageLoaded) override;
    bool SaveKitImageFromCloudSync(const std::string& kitID, const std::string& teamID, const std::string& filename,
                                   const std::string& bytes, Action onKitImageSaved) override;
    // As with customs, "all" means the files of this one kit, which no folder separates from those
    // of other kits.
    void CleanAllKitImages(const Kit& kit, const Team& team, Action onImagesDeleted) override;
    bool RemoveTempSubstringFromSavedImage(const Kit& kit, const Team& team, const std::string& imageFileName,
                                           NameAction onFileRenamed) override;

    // --- files of setups in the oldest format
    bool SetupScreenshotExist(const Setup& setup, const Team& team, const std::string& filename) override;
    void LoadTextureFromFile(const Setup& setup, const Team& team, const std::string& filename,
                             TextureAction onImageLoaded) override;
    void CleanAllSetupImages(const Setup& setup, const Team& team, Action onImagesDeleted) override;

private:
    // Built anew from _baseFolderPath on each call, so no second copy of the path has to be kept
    // in step with the base class.
    SaveFolder Files() const { return SaveFolder(_baseFolderPath); }
    // The change is passed as a function that edits the store in place, and the result is written
    // as a whole: with ten kits, a change to one still writes all ten. Without a loaded store
    // there is nothing that may replace the file, and writing an empty one would lose every
    // record.
    bool WriteLoadedStore(const std::function<void(OstrelSavedata&)>& change, Action onWritten) const;
    bool Write(const std::string& filename, const std::string& bytes, const NameAction& onWritten) const;
    // Two names are enough because both files are in the one folder. The flag replaces says
    // whether a file that already has the new name may be overwritten.
    bool Copy(const std::string& filename, const std::string& newFilename, bool replaces,
              const NameAction& onCopied) const;
    // In a flat folder several records can name one picture. The ownerID tells whose use does not
    // count: if kits A and B both name logo.png, a delete for A has to leave it for B.
    void DeleteUnlessShared(const std::string& filename, const std::string& ownerID, const Action& onDeleted) const;
    // Takes the place of deleting a save's folder. The ID and the pattern narrow the choice, and
    // mayGo has the last word on each file name, so that a file still in use can be kept.
    void DeleteFilesNamedAfter(const std::string& id, std::string_view pattern,
                               const std::function<bool(const std::string&)>& mayGo, const Action& onDeleted) const;
    // Returns bool so that an override that cannot be carried out here can end with this call and
    // pass the failure on.
    bool Refuse(const char* operation) const;

    // Only what was read from the file may replace it.
    std::shared_ptr<OstrelSavedata> m_store;
};

}  // namespace ostrel
