// The vector file of a logo: none, one from the device, or one that the bundle has. Whatever is given up on the way
// ends in RefreshUI, which puts the list back on the present file.
#include "central/storage/free_file_name.h"
#include "customflow/rules/open_custom_flow.h"
#include "foundation/configuration/app_config.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/dialogs/modal_manager.h"
#include "logos/library/logo_library_manager.h"
#include "logos/library/vector_to_image_converter.h"
#include "patches/editor/custom/patch_configurator_custom_flow.h"

namespace ostrel {
namespace {

// With what the conversion has found, if there was one.
VectorFile DescribeConverted(const std::string& name, const std::string& originalName,
                             const ConvertedVectorInfoImage* image) {
    if (!image) return {name, originalName, {}, {}};
    return {name, originalName, VectorToImageConverter::GetOnlyOstrelColorsFromImageConverted(*image), image->mask};
}

}  // namespace

void PatchConfiguratorCustomFlow::OnVectorDropdownValueChanged(int index) {
    if (index == CustomFormView::kNoVectorFile) {
        m_draft->ClearVectorFile();
        RefreshUI();
    } else if (index == CustomFormView::kAddVectorFile) {
        PickVectorFile(
            VectorExtensions(), [this](const PickedFile& file) { OnVectorPickerUploaded(file); },
            [this] { RefreshUI(); });
    } else if (index != m_view.currentDropDownVectorIndex) {
        ChooseListedFile(m_view.vectorOptions.at(static_cast<size_t>(index)).fileName);
    }
}

void PatchConfiguratorCustomFlow::ChooseListedFile(const std::string& name) {
    const SavedataCustomBundle& bundle = m_draft->Bundle();
    const VectorFile listed = DescribeVectorFile(bundle, name);
    const PickedFile file{listed.name, listed.originalName,
                          std::make_shared<std::string>(m_draft->Folder().Read(name).value_or(""))};
    const auto assign = [this](VectorFile chosen) {
        m_draft->OnNewVectorFileAssigned(std::move(chosen));
        RefreshUI();
    };
    if (PatchesWithVectorFile(bundle, name).empty())  // an attachment, whose colours nobody has asked for yet
        return ShowVectorPreviewAndConvertToPng(file, [listed, assign](const ConvertedVectorInfoImage* image) {
            assign(DescribeConverted(listed.name, listed.originalName, image));
        });
    Convert(file, "LOADING_VECTOR_PREVIEW", [this, listed, assign](const ConvertedVectorInfoImage* image) {
        if (image)
            return AskWhetherVectorMatches(
                image->PngBytes(), false, [listed, assign] { assign(listed); }, [this] { RefreshUI(); });
        ModalManager::Self()->ShowModalVectorPreviewError();
        assign(listed);
    });
}

void PatchConfiguratorCustomFlow::OnVectorPickerUploaded(const PickedFile& picked) {
    const SavedataCustomBundle& bundle = m_draft->Bundle();
    PickedFile file = picked;
    file.name = FreeFileName(m_draft->Folder(), picked.name, *picked.bytes, PopulateVectorFileNames(bundle));
    if (!PatchesWithVectorFile(bundle, file.name).empty()) {
        VectorFile known = DescribeVectorFile(bundle, file.name);
        known.originalName = file.originalName;
        return LinkUpload(std::move(known));
    }
    if (!AppConfig::Self().IsSupportedVectorFileExtensionForConversion(file.name)) return StoreUpload(file, nullptr);
    ShowVectorPreviewAndConvertToPng(file,
                                     [this, file](const ConvertedVectorInfoImage* image) { StoreUpload(file, image); });
}

// What this device can draw is converted only once the user has accepted it. A file that the service cannot convert is
// taken all the same.
void PatchConfiguratorCustomFlow::ShowVectorPreviewAndConvertToPng(const PickedFile& file,
                                                                   const Converted& onAccepted) {
    const Converted accept = [this, onAccepted](const ConvertedVectorInfoImage* image) {
        if (image) return onAccepted(image);
        Tell(
            m_opening.Current(), "ERROR_SUGGESTED_COLORS_TITLE", "ERROR_SUGGESTED_COLORS_MESSAGE",
            [onAccepted] { onAccepted(nullptr); }, std::string("OK"));
    };
    const Action giveUp = [this] { RefreshUI(); };
    if (AppConfig::Self().IsSupportedFileForRendering(file.name))
        return AskWhetherVectorMatches(
            *file.bytes, true, [this, file, accept] { Convert(file, "PNG_CONVERSION_LOADING_COLORS", accept); },
            giveUp);
    Convert(file, "LOADING_VECTOR_PREVIEW", [this, accept, giveUp](const ConvertedVectorInfoImage* image) {
        if (!image) return accept(nullptr);
        AskWhetherVectorMatches(image->PngBytes(), false, [accept, converted = *image] { accept(&converted); }, giveUp);
    });
}

void PatchConfiguratorCustomFlow::StoreUpload(const PickedFile& file, const ConvertedVectorInfoImage* image) {
    if (!m_draft->Folder().Write(file.name, *file.bytes, SaveFolder::IfExists::Keep)) return RefreshUI();
    LinkUpload(DescribeConverted(file.name, file.originalName, image));
    if (image) LookUpLogoLibraryID(file);
}

void PatchConfiguratorCustomFlow::LinkUpload(VectorFile file) {
    m_draft->OnNewVectorFileAssigned(std::move(file));
    m_draft->LinkVectorFileToRecords();
    StoreVectorChange();
}

void PatchConfiguratorCustomFlow::LookUpLogoLibraryID(const PickedFile& file) {
    const auto onCode = [this, name = file.name](const std::string& logoID) {
        if (logoID.empty() || Lead().VectorFileName != name) return;
        m_draft->LogoInfo()->LogoLibraryID = logoID;
        m_draft->LinkVectorFileToRecords();
        IOpenCustomFlow::Find()->SaveCurrentCustomBundle();
    };
    LogoLibraryManager::Self()->LogoCheck_GetCodeByHash(LogoLibraryManager::GetHash_LogoLibraryAlgorithm(*file.bytes),
                                                        ForThisPatch(onCode));
}

void PatchConfiguratorCustomFlow::OnRemoveVectorFile() {
    m_draft->RemoveVectorFile();
    StoreVectorChange();
}

void PatchConfiguratorCustomFlow::StoreVectorChange() {
    IOpenCustomFlow& flow = *IOpenCustomFlow::Find();
    flow.SaveCurrentCustomBundle();
    flow.RefreshDetailsPanelOnEndEdit();
    RefreshUI();
}

}  // namespace ostrel
