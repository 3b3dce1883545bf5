#pragma once
#include "devtools/old_editor/item_class.h"

// The pictures of the old editor as files of a custom. No design is saved this way any more.
namespace ostrel {

class SavedataCustom;

namespace OldLogoFiles {

enum class SetupImageType { SHIRT = 0, SHORTS = 1, SOCKS = 2 };
enum class OriginLogoType { None = 0, Vector = 1, LogoLibrary = 2 };
using Custom = std::shared_ptr<SavedataCustom>;

std::string GenerateLogosFilename(const ItemClass& item, const std::string& id, const std::string& areatag,
                                  size_t areaIndex);
std::string GenerateAllLoghiTextureFilename(const ItemClass& item, const std::string& id);

// The custom gets a name for each area, an empty one where nothing was written. That of `area` is marked with its
// origin.
void SaveLogosAndGetFilenames(const ItemClass& item, const Custom& custom, SetupImageType screenshotType,
                              OriginLogoType logoOrigin, const ProjectedArea* area);

// For a duplicate: the names with its id, and copies of the files.
std::vector<std::string> Logos_UpdateFilenamesAndCopyFile(const Custom& originalCustom,
                                                          const std::vector<std::string>& filenames,
                                                          const Custom& newCustom);
std::optional<std::string> Logos_UpdateFilenameAndCopyFile(const Custom& originalCustom, const std::string& filename,
                                                           const Custom& newCustom);

// The picture of all logos together is no longer stored.
void LoadFileLoghiAndSetTex(const Custom& custom, const std::string& filename);
inline void SaveLoghiTexAndGetFilename(const Custom&, SetupImageType) {}
void ActivateLoadedLoghiTex();
void ActivateSavedLoghiTex();
inline void CheckForResetRelatedInfoFileOnLogoChanged() {}

void SetThisTextureToClearColor(engine::Texture& tex);

}  // namespace OldLogoFiles
}  // namespace ostrel
