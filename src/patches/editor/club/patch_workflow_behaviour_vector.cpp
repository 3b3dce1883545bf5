// The vector file of a logo: picked, compared with the logo, looked up in the library, stored with the kit.
#include "central/manager/gameplay_manager.h"
#include "engine/core/files/digest.h"
#include "engine/core/files/files.h"
#include "foundation/configuration/app_config.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/utilities/string_sanitizer.h"
#include "logos/library/image_picker_manager.h"
#include "logos/library/logo_library_manager.h"
#include "logos/library/vector_to_image_converter.h"
#include "patches/editor/club/patch_workflow_behaviour.h"

namespace ostrel {
namespace {

constexpr size_t kLongestVectorFileName = 79;

std::optional<std::vector<ColorData>> ColorsOfConversion(const ConvertedVectorInfoImage* image) {
    if (!image) return std::nullopt;
    return VectorToImageConverter::GetAllPaletteOstrelColorsFromImageConverted(*image);
}

}  // namespace

struct PatchWorkflowBehaviour::PickedVector {
    std::string name;  // made safe
    std::shared_ptr<const std::string> bytes;
    bool wasConverted = false;
    std::optional<std::vector<ColorData>> colors;  // of that conversion, unless it failed
};

void PatchWorkflowBehaviour::LoadVectorFile() {
    ImagePickerManager::Self()->RequestUploadAttachmentFile(
        AppConfig::Self().GetAvailableExtensions(true, false, true, false, false),
        ForThisPatch([this](const std::string& path) { OnVectorPickerUploaded(path); }));
}

void PatchWorkflowBehaviour::OnVectorPickerUploaded(const std::string& path) {
    if (path.empty()) return;
    const std::string name = StringSanitizer::Sanitize(engine::FileName(path));
    if (engine::TextLength(name) > kLongestVectorFileName)
        return Tell("OSTREL_CUSTOM", "MODAL_VECTOR_FILENAME_TOO_LONG");
    const PickedVector file{name, std::make_shared<std::string>(engine::ReadFileOrEmpty(path))};
    if (file.bytes->empty()) return Tell("ERROR_GENERIC", "PATCH_VECTOR_FILE_UNREADABLE");
    if (AppConfig::Self().IsSupportedFileForRendering(name)) return AskAboutVector(file, *file.bytes, true);
    Convert(file, "LOADING_VECTOR_PREVIEW", [this, file](const ConvertedVectorInfoImage* image) {
        const PickedVector converted{file.name, file.bytes, true, ColorsOfConversion(image)};
        image ? AskAboutVector(converted, image->PngBytes(), false) : OnVectorPickerConfirm(converted);
    });
}

void PatchWorkflowBehaviour::Convert(const PickedVector& file, const char* loadingKey, const Converted& then) {
    ShowLoading(loadingKey);
    const std::string extension = engine::TrimStart(engine::ToLower(engine::FileExtension(file.name)), ".");
    VectorToImageConverter::Self()->GetVectorImageConverted(
        *file.bytes, AppConfig::Self().GetBaseExtension(extension),
        ForThisPatch([then](const ConvertedVectorInfoImage& image) { then(&image); }),
        ForThisPatch([then](const std::string&) { then(nullptr); }));
}

void PatchWorkflowBehaviour::AskAboutVector(const PickedVector& file, std::string preview, bool isVector) {
    HideLoading();
    ModalManager::Self()->ShowModalSelectedVectorPreviewComparison(
        TextOf("LOGO_VECTOR_PREVIEW_TITLE"), TextOf("LOGO_VECTOR_PREVIEW_MESSAGE"), Picture().texture,
        std::move(preview), TextOf("YES"), ForThisPatch([this, file] { OnVectorPickerConfirm(file); }), TextOf("NO"),
        [] {}, isVector);
}

void PatchWorkflowBehaviour::OnVectorPickerConfirm(const PickedVector& file) {
    const auto onCode = [this, file](const std::string& logoID) {
        const auto assign = [this, file, logoID](const ConvertedVectorInfoImage* image) {
            CopyFileAndAssignVector(file, ColorsOfConversion(image), logoID);
        };
        if (logoID.empty() && file.wasConverted) return CopyFileAndAssignVector(file, file.colors, {});
        if (logoID.empty()) return Convert(file, "PNG_CONVERSION_LOADING_COLORS", assign);
        const auto onPreview = [assign](const LogoPreviewEncoded& preview) {
            const ConvertedVectorInfoImage image(preview);
            assign(&image);
        };
        LogoLibraryManager::Self()->GetLogoPreviewEncoded(logoID, ForThisPatch(onPreview),
                                                          ForThisPatch([assign](const auto&) { assign(nullptr); }));
    };
    ShowLoading("PNG_CONVERSION_LOADING_COLORS");
    LogoLibraryManager::Self()->LogoCheck_GetCodeByHash(LogoLibraryManager::GetHash_LogoLibraryAlgorithm(*file.bytes),
                                                        ForThisPatch(onCode));
}

void PatchWorkflowBehaviour::CopyFileAndAssignVector(const PickedVector& file,
                                                     std::optional<std::vector<ColorData>> suggestedColors,
                                                     const std::string& logoLibraryID) {
    HideLoading();
    const std::string storedName = engine::Md5Upper(*file.bytes) + engine::FileExtension(file.name);
    if (!GameplayManager::Self()->SaveVectorKit(m_draft->Patch().OwnerKit(), storedName, *file.bytes)) return;
    m_draft->AssignVectorFile(
        {storedName, file.name, logoLibraryID, suggestedColors.value_or(std::vector<ColorData>())});
    RefreshUI();
    if (!suggestedColors) Tell("MODAL_WARINING_TITLE", "ERROR_GET_SUGGESTED_COLORS_ASSIGN_VECTOR_CS");
}

}  // namespace ostrel
