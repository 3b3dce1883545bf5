#include "devtools/old_editor/old_logo_files.h"

#include "central/manager/gameplay_manager.h"
#include "engine/core/files/digest.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/gfx/codecs.h"
#include "foundation/configuration/app_config.h"
#include "savedata/custom/savedata_custom.h"
#include "savedata/custom/savedata_custom_bundle.h"

namespace ostrel::OldLogoFiles {
namespace {

constexpr const char* kNoID = "temp";

bool HasOwnID(const SavedataCustom& custom) {
    return !custom.customID.empty() && custom.customID != kNoID;
}

std::string BeginningOfName(const ItemClass& item, const std::string& id, const char* kind) {
    return (id.empty() ? kNoID : id) + kind + (item.ostrelType == OstrelType::SHORTS ? "shorts" : "shirt");
}

std::string MarkOf(OriginLogoType origin) {
    const AppConfig& config = AppConfig::Self();
    if (origin == OriginLogoType::None) return {};
    return origin == OriginLogoType::Vector ? config.identificator_convertedFromVector
                                            : config.identificator_convertedFromLogoLibrary;
}

void NoteInAttachment(const SavedataCustom& custom, const std::string& attachmentName, const std::string& logoName) {
    const auto bundle = custom.GetBundle();
    if (!bundle || attachmentName.empty()) return;
    for (const auto& attachment : bundle->Attachments)
        if (attachment->attachmentFileName == attachmentName)
            attachment->AddGeneratedLogoFromAttachmentInsideGeneratedFileList(logoName);
}

}  // namespace

std::string GenerateLogosFilename(const ItemClass& item, const std::string& id, const std::string& areatag,
                                  size_t areaIndex) {
    return engine::Format("{0}{1}_{2}_{3}.png", BeginningOfName(item, id, "_logo_"),
                          item.areas.at(areaIndex).hasTextGenerated ? "_gtxt" : "", areatag, areaIndex);
}

std::string GenerateAllLoghiTextureFilename(const ItemClass& item, const std::string& id) {
    return BeginningOfName(item, id, "_loghi_") + ".png";
}

void SaveLogosAndGetFilenames(const ItemClass& item, const Custom& custom, SetupImageType screenshotType,
                              OriginLogoType logoOrigin, const ProjectedArea* area) {
    if (screenshotType != SetupImageType::SHIRT && screenshotType != SetupImageType::SHORTS)
        return engine::LogError(engine::Format("Unsupported Screenshot Type: {0}", int(screenshotType)));
    std::vector<std::string> names(item.areas.size());
    for (size_t i = 0; i < names.size(); ++i) {
        const ProjectedArea& each = item.areas[i];
        const LayerPicturePtr& picture = each.logoTexModified ? each.logoTexModified : each.logoTexOriginal;
        if (!picture) continue;
        const std::string name = (&each == area ? MarkOf(logoOrigin) : std::string()) +
                                 GenerateLogosFilename(item, custom->customID, engine::ToLower(each.tag), i);
        const std::string bytes = engine::EncodePng(picture->Full());
        if (!GameplayManager::Self()->SaveLogoCustom(custom, name, bytes, engine::Md5Upper(bytes))) continue;
        names[i] = name;
        NoteInAttachment(*custom, each.originalAttachmentFileName, name);
    }
    (screenshotType == SetupImageType::SHIRT ? custom->ShirtLogoFilenames : custom->ShortsLogoFilenames) = names;
}

std::vector<std::string> Logos_UpdateFilenamesAndCopyFile(const Custom& originalCustom,
                                                          const std::vector<std::string>& filenames,
                                                          const Custom& newCustom) {
    if (!HasOwnID(*newCustom)) return filenames;
    std::vector<std::string> names;
    for (const std::string& filename : filenames)
        if (const auto name = Logos_UpdateFilenameAndCopyFile(originalCustom, filename, newCustom))
            names.push_back(*name);
    return names;
}

std::optional<std::string> Logos_UpdateFilenameAndCopyFile(const Custom& originalCustom, const std::string& filename,
                                                           const Custom& newCustom) {
    if (!newCustom->GetBundle()) {
        engine::LogError("Null BUNDLE in Logos_UpdateFilenameAndCopyFile");
        return std::nullopt;
    }
    if (filename.empty() || !HasOwnID(*newCustom)) return filename;
    const std::string lower = engine::ToLower(filename);
    std::vector<std::string> parts = engine::Split(lower, "_");
    if (!engine::Contains(parts.front(), kNoID) && parts.front() == newCustom->customID) return lower;
    parts.front() = newCustom->customID;
    parts.back() = parts.back().substr(0, parts.back().find('.')) + ".png";
    const std::string name = engine::Join(parts, "_");
    if (!engine::IsPlainName(lower) || !engine::IsPlainName(name)) {
        engine::LogError(filename + " is no name for a file");
        return std::string();
    }
    GameplayManager::Self()->CopyLogoImageToNewCustom(originalCustom, lower, newCustom, name);
    return name;
}

void LoadFileLoghiAndSetTex(const Custom&, const std::string&) {
    engine::Log("<color=red>DISABLED LoadFileLoghiAndSetTex</color>");
}

void ActivateLoadedLoghiTex() {
    engine::LogError("Loadedloghitex is null");
}

void ActivateSavedLoghiTex() {
    engine::LogError("Savedloghitex is null");
}

void SetThisTextureToClearColor(engine::Texture& tex) {
    tex.SetPixels({tex.Width(), tex.Height()});
}

}  // namespace ostrel::OldLogoFiles
