#include "export/file_export.h"

#include "central/manager/save_file_path.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/core/text/text.h"
#include "engine/platform/application.h"
#include "engine/platform/browser.h"
#include "engine/platform/pickers.h"
#include "foundation/dialogs/dialogs.h"
#include "savedata/base/savedata_base.h"
#include "zoltlib/utilities/zolt_utils.h"

namespace ostrel {
namespace {

std::string NameForExport(const ExportedFile& file) {
    const std::string name =
        ToVisibleName(ZoltUtils::RemoveInvalidFilenameCharacters(engine::FileName(file.targetName)));
    return engine::IsPlainName(name) ? name : ToVisibleName(file.storedName);
}

bool HaveSameBytes(const std::string& one, const std::string& other) {
    return engine::FileExists(one) && engine::FileSize(one) == engine::FileSize(other) &&
           engine::ReadFileOrEmpty(one) == engine::ReadFileOrEmpty(other);
}

std::string NumberedName(const std::string& name, int number) {
    if (number == 1) return name;
    return engine::FileStem(name) + " (" + std::to_string(number) + ")" + engine::FileExtension(name);
}

bool CopyBeside(const std::string& source, const std::string& folder, const std::string& name) {
    for (int number = 1;; ++number) {
        const auto target = engine::SafeJoin(folder, NumberedName(name, number));
        if (!target) return false;
        if (HaveSameBytes(*target, source)) return true;
        engine::Log("Copy " + source + " to " + *target);
        const engine::FileResult copied = engine::CopyFile(source, *target, engine::IfExists::Refuse);
        if (copied.error != engine::FileError::Exists) return bool(copied);
    }
}

}  // namespace

std::string ToVisibleName(const std::string& name) {
    std::u32string shown;
    for (const char32_t c : engine::ToCodePoints(name)) {
        const bool isMark = c < U' ' || (c >= 0x7F && c < 0xA0) || (c >= 0x200B && c <= 0x200F) ||
                            (c >= 0x2028 && c <= 0x202E) || (c >= 0x2060 && c <= 0x206F) || c == 0xFEFF;
        if (!isMark && (c != U'.' || !shown.empty())) shown += c;
    }
    const std::string whole = engine::FromCodePoints(shown);
    constexpr size_t kLongest = 200;  // bytes; a disk takes 255, and a number may follow
    if (whole.size() <= kLongest) return whole;
    return engine::TextHead(engine::FileStem(whole), 50) + engine::TextHead(engine::FileExtension(whole), 10);
}

std::optional<std::string> WriteBeside(const std::string& bytes, const std::string& folder, const std::string& name) {
    for (int number = 1;; ++number) {
        const auto target = engine::SafeJoin(folder, NumberedName(name, number));
        if (!target) return std::nullopt;
        if (!engine::FileExists(*target)) return engine::WriteFileAtomically(*target, bytes) ? target : std::nullopt;
        if (engine::ReadFileOrEmpty(*target) == bytes) return target;
    }
}

std::vector<std::string> CopyFilesOfSave(const SavedataBase& save, const std::vector<ExportedFile>& files,
                                         const std::string& folder) {
    std::vector<std::string> failed;
    for (const ExportedFile& file : files) {
        const std::string name = NameForExport(file);
        const std::string source = PathOfSaveFile(save, file.storedName);
        if (!source.empty() && CopyBeside(source, folder, name)) continue;
        engine::LogError("Cannot export " + file.storedName + " of " + save.ID + " to " + folder);
        failed.push_back(name);
    }
    return failed;
}

void ExportFilesOfSave(const SavedataBase& save, const std::vector<ExportedFile>& files, const std::string& folder) {
    const std::vector<std::string> failed = CopyFilesOfSave(save, files, folder);
    if (failed.size() < files.size()) engine::Application::Current().GetBrowser().Open(folder);
    if (!failed.empty()) Tell("ERROR_GENERIC", TextOf("REVIEW_FILES_NOT_EXPORTED", engine::Join(failed, ", ")));
}

void OfferVectorFiles(const engine::Owner& owner, const std::shared_ptr<SavedataBase>& save,
                      const std::vector<std::string>& extensions, const std::string& newFolder) {
    std::vector<ExportedFile> files;
    for (const auto& file : save->GetRelatedFileInfos(extensions, true))
        files.push_back({file->FileName, file->TryGetOriginalFileNamePlusHash()});
    if (files.empty()) return Tell("VECTORS_DOWNLOAD_MODAL_TITLE", "VECTORS_DOWNLOAD_MODAL_BODY_NO_VECTORS");
    const auto copy = [save, files, newFolder](const std::optional<std::string>& chosen) {
        if (!chosen) return engine::Log("CANCELED Vector Copy");
        const auto folder = newFolder.empty() ? chosen : engine::SafeJoin(*chosen, newFolder);
        ExportFilesOfSave(*save, files, folder && engine::MakeFolder(*folder) ? *folder : engine::FileFolder(*chosen));
    };
    Ask(owner,
        {"VECTORS_DOWNLOAD_MODAL_TITLE", TextOf("VECTORS_DOWNLOAD_MODAL_BODY", files.size()),
         engine::ToUpper(TextOf("PWB_CONFIRM")), "CANCEL"},
        [answer = Guard(owner, copy)] { engine::Application::Current().GetPickers().PickFolder(answer); });
}

}  // namespace ostrel
