#include "patches/editor/patch_sub_form.h"

#include "engine/core/files/files.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/utilities/string_sanitizer.h"
#include "logos/library/image_picker_manager.h"
#include "logos/library/vector_to_image_converter.h"

namespace ostrel {

void PatchSubForm::DropRequests() {
    m_opening.Drop();
    HideLoading();
}

void PatchSubForm::ShowLoading(const char* titleKey) {
    m_isWaiting = true;
    ModalManager::Self()->ShowLoadingPanel(titleKey);
}

void PatchSubForm::HideLoading() {
    if (std::exchange(m_isWaiting, false)) ModalManager::Self()->HideLoadingPanel();
}

void PatchSubForm::PickVectorFile(const std::vector<std::string>& extensions,
                                  std::function<void(const PickedFile&)> onPicked, Action onFailed) {
    constexpr size_t kLongestName = 79;
    const auto onPath = [onPicked, onFailed](const std::string& path) {
        if (path.empty()) return onFailed();
        if (engine::FileSize(path) > ImagePickerManager::Self()->mostBytes) {
            Tell("ERROR_GENERIC", "ERROR_LOGO_UNREADABLE");
            return onFailed();
        }
        const PickedFile file{StringSanitizer::Sanitize(engine::FileName(path)), engine::FileName(path),
                              std::make_shared<std::string>(engine::ReadFileOrEmpty(path))};
        if (engine::TextLength(file.name) > kLongestName)
            Tell("OSTREL_CUSTOM", "MODAL_VECTOR_FILENAME_TOO_LONG");
        else if (file.bytes->empty())
            Tell("ERROR_GENERIC", "PATCH_VECTOR_FILE_UNREADABLE");
        else
            return onPicked(file);
        onFailed();
    };
    ImagePickerManager::Self()->RequestUploadAttachmentFile(extensions, ForThisPatch(onPath));
}

void PatchSubForm::Convert(const PickedFile& file, const char* loadingKey, const Converted& then) {
    const auto answer = [this, then](const ConvertedVectorInfoImage* image) {
        HideLoading();
        then(image);
    };
    ShowLoading(loadingKey);
    VectorToImageConverter::Self()->GetVectorImageConverted(
        *file.bytes, VectorToImageConverter::ExtensionOf(engine::ToLower(file.name)),
        ForThisPatch([answer](const ConvertedVectorInfoImage& image) { answer(&image); }),
        ForThisPatch([answer](const std::string&) { answer(nullptr); }));
}

void PatchSubForm::AskWhetherVectorMatches(std::string preview, bool isVector, Action onYes, Action onNo) {
    ModalManager::Self()->ShowModalSelectedVectorPreviewComparison(
        TextOf("LOGO_VECTOR_PREVIEW_TITLE"), TextOf("LOGO_VECTOR_PREVIEW_MESSAGE"), Picture().texture,
        std::move(preview), TextOf("YES"), ForThisPatch(std::move(onYes)), TextOf("NO"), ForThisPatch(std::move(onNo)),
        isVector);
}

}  // namespace ostrel
