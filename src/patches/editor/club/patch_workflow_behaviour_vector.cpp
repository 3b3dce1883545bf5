// The vector file of a logo: picked, compared with the logo, looked up in the library, stored with the kit.
#include "central/manager/gameplay_manager.h"
#include "engine/core/files/digest.h"
#include "engine/core/files/files.h"
#include "foundation/configuration/app_config.h"
#include "foundation/dialogs/dialogs.h"
#include "logos/library/logo_library_manager.h"
#include "logos/library/vector_to_image_converter.h"
#include "patches/editor/club/patch_workflow_behaviour.h"

namespace ostrel {
namespace {

std::optional<std::vector<ColorData>> ColorsOfConversion(const ConvertedVectorInfoImage* image) {
    if (!image) return std::nullopt;
    return VectorToImageConverter::GetAllPaletteOstrelColorsFromImageConverted(*image);
}

}  // namespace

void PatchWorkflowBehaviour::LoadVectorFile() {
    PickVectorFile(
        AppConfig::Self().GetAvailableExtensions(true, false, true, false, false),
        [this](const PickedFile& file) { OnVectorPickerUploaded(file); }, [] {});
}

// A file is converted once at most: for its preview, or else for its colours.
void PatchWorkflowBehaviour::OnVectorPickerUploaded(const PickedFile& file) {
    if (AppConfig::Self().IsSupportedFileForRendering(file.name)) {
        const Action convert = [this, file] {
            Convert(file, "PNG_CONVERSION_LOADING_COLORS", [this, file](const ConvertedVectorInfoImage* image) {
                CopyFileAndAssignVector(file, ColorsOfConversion(image), {});
            });
        };
        return AskWhetherVectorMatches(
            *file.bytes, true, [this, file, convert] { OnVectorPickerConfirm(file, convert); }, [] {});
    }
    Convert(file, "LOADING_VECTOR_PREVIEW", [this, file](const ConvertedVectorInfoImage* image) {
        const Action confirm = [this, file, colors = ColorsOfConversion(image)] {
            OnVectorPickerConfirm(file, [this, file, colors] { CopyFileAndAssignVector(file, colors, {}); });
        };
        image ? AskWhetherVectorMatches(image->PngBytes(), false, confirm, [] {}) : confirm();
    });
}

void PatchWorkflowBehaviour::OnVectorPickerConfirm(const PickedFile& file, const Action& whenNotInLibrary) {
    const auto onCode = [this, file, whenNotInLibrary](const std::string& logoID) {
        if (logoID.empty()) return whenNotInLibrary();
        const auto onPreview = [this, file, logoID](const LogoPreviewEncoded& preview) {
            const ConvertedVectorInfoImage image(preview);
            CopyFileAndAssignVector(file, ColorsOfConversion(&image), logoID);
        };
        const auto onFailure = [this, file, logoID](const std::string&) { CopyFileAndAssignVector(file, {}, logoID); };
        LogoLibraryManager::Self()->GetLogoPreviewEncoded(logoID, ForThisPatch(onPreview), ForThisPatch(onFailure));
    };
    ShowLoading("PNG_CONVERSION_LOADING_COLORS");
    LogoLibraryManager::Self()->LogoCheck_GetCodeByHash(LogoLibraryManager::GetHash_LogoLibraryAlgorithm(*file.bytes),
                                                        ForThisPatch(onCode));
}

void PatchWorkflowBehaviour::CopyFileAndAssignVector(const PickedFile& file,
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
