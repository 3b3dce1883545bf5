#include "review/file_export.h"

#include "central/manager/save_file_path.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/platform/application.h"
#include "engine/platform/browser.h"
#include "foundation/dialogs/dialogs.h"
#include "savedata/base/savedata_base.h"
#include "zoltlib/utilities/zolt_utils.h"

namespace ostrel {
namespace {

// In a home folder, hidden files are settings, and start programs.
std::string Shown(const std::string& name) {
    return name.substr(std::min(name.find_first_not_of('.'), name.size()));
}

std::string NameForExport(const ExportedFile& file) {
    const std::string name = Shown(ZoltUtils::RemoveInvalidFilenameCharacters(engine::FileName(file.targetName)));
    return engine::IsPlainName(name) ? name : Shown(file.storedName);
}

bool HaveSameBytes(const std::string& one, const std::string& other) {
    return engine::FileExists(one) && engine::FileSize(one) == engine::FileSize(other) &&
           engine::ReadFileOrEmpty(one) == engine::ReadFileOrEmpty(other);
}

bool CopyBeside(const std::string& source, const std::string& folder, const std::string& name) {
    for (int number = 1;; ++number) {
        const std::string numbered =
            number == 1 ? name
                        : engine::FileStem(name) + " (" + std::to_string(number) + ")" + engine::FileExtension(name);
        const auto target = engine::SafeJoin(folder, numbered);
        if (!target) return false;
        if (HaveSameBytes(*target, source)) return true;
        engine::Log("Copy " + source + " to " + *target);
        const engine::FileResult copied = engine::CopyFile(source, *target, engine::IfExists::Refuse);
        if (copied.error != engine::FileError::Exists) return bool(copied);
    }
}

}  // namespace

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

}  // namespace ostrel
