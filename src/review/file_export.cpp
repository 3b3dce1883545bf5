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

std::string NameForExport(const ExportedFile& file) {
    const std::string name = ZoltUtils::RemoveInvalidFilenameCharacters(engine::FileName(file.targetName));
    return engine::IsPlainName(name) ? name : file.storedName;
}

}  // namespace

std::vector<std::string> CopyFilesOfSave(const SavedataBase& save, const std::vector<ExportedFile>& files,
                                         const std::string& folder) {
    std::vector<std::string> failed;
    for (const ExportedFile& file : files) {
        const std::string name = NameForExport(file);
        const auto target = engine::SafeJoin(folder, name);
        const std::string source = PathOfSaveFile(save, file.storedName);
        engine::Log("Copy " + source + " to " + target.value_or(name));
        if (!source.empty() && target && engine::CopyFile(source, *target)) continue;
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
