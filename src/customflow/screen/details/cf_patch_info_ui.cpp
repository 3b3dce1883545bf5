/*
 * Shows one merged patch as a row: title, picture, vector file, sizes, colours, notes and a status
 * icon. Compile fills the row at once from the lead record, and two answers may change it later:
 * an archived product description, which redoes title and picture, and a logo library look-up,
 * which sets the icon. Both callbacks are guarded, since they can come after the row has gone or
 * has been asked again. Edited notes go into the patch data and are saved with the whole bundle.
 * The vector preview either shows the file directly or fetches a picture of it first.
 */
#include "customflow/screen/details/cf_patch_info_ui.h"

#include "central/manager/gameplay_manager.h"
#include "central/manager/save_file_path.h"
#include "customflow/rules/patch_looks.h"
#include "customflow/rules/requirements.h"
#include "customflow/rules/vector_files.h"
#include "customflow/screen/custom_flow_behaviour.h"
#include "engine/core/text/culture.h"
#include "engine/gfx/text/tags.h"
#include "foundation/configuration/app_config.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/text_catalog.h"
#include "logos/library/logo_library_manager.h"
#include "patches/editor/patch_editor.h"
#include "patches/profiles/profile_comparison.h"
#include "refdata/colors/color_manager.h"
#include "savedata/custom/custom_descriptions.h"

namespace ostrel {
namespace {

// A negative size means that there is none and gives a dash. Zero counts as a size: 0 gives two
// decimals and the unit, as 12.5 does, with the separator of the current culture.
std::string TextOfSize(float centimetres) {
    return centimetres < 0 ? "   -" : engine::Culture::Current().ToFixed(centimetres, 2) + " cm";
}

}  // namespace

void CFPatchInfoUI::OnWake() {
    row->onClick.Add(this, [this] { onPressed(); });
    editButton->onClick.Add(this, [this] { OnEditCFPatchData(patchData); });
    vectorPreviewButton->onClick.Add(this, &CFPatchInfoUI::OnVectorPreviewButtonPressed);
    notesInputField->onEndEdit.Add(this, &CFPatchInfoUI::OnNotesEdited);
}

// The data must be stored first, because LogoInfo and each step below read it through patchData.
void CFPatchInfoUI::Compile(std::shared_ptr<CFPatchData> patch) {
    patchData = std::move(patch);
    const CustomPatchInfo& lead = LogoInfo();
    MergedPatchIcon->SetActive(patchData->IsMerged());
    vectorInfoTag->SetActive(lead.GeneratedFromVectorFile);
    // The two tags exclude each other: with both flags set, the vector tag wins.
    logoLibraryInfoTag->SetActive(lead.GeneratedFromLogoLibrary && !lead.GeneratedFromVectorFile);
    const bool canEditNotes = CustomFlowBehaviour::Self()->Rights().CanEditPatchNotes();
    notesInputField->SetTextWithoutNotify(lead.PatchNotes);
    notesInputField->SetInteractable(canEditNotes);
    // Someone who can't edit sees the field if it holds notes; an empty one is hidden from them.
    notesInputField->GetObject().SetActive(canEditNotes || !lead.PatchNotes.empty());
    CompileWithDescription();
    CompileVectorFile();
    CompileSizes();
    CompileColorButtons();
    CompilePatchStatusIcon();
}

// The row is complete at once; when the custom was made with an earlier description, that takes over as it arrives.
void CFPatchInfoUI::CompileWithDescription() {
    // The first pairing stands for the whole patch here: its product supplies the cloth colour,
    // the description and the version. The list must not be empty.
    const CustomPairing& place = *patchData->Pairings().front();
    const std::string productID = place.GetProductID();
    const CustomMetadataPtr live = CustomMetadataManager::Self()->GetCustomLiveMetadata(productID);
    cloth->SetColour(ColourOfCloth(place));
    // The live description may be null, and the pointer is passed on as it is.
    CompileTitleAndPicture(live.get());
    const auto version = place.Custom()->GetProductVersioningData(place.Type());
    auto* archive = IArchivedMetadata::Find();
    // No archive look-up is made without an archive, without version data, or when the live
    // description has the same MD5 as the one stored with the custom. Without a live description
    // the archive is still asked.
    if (!archive || !version || (live && live->GetMD5() == version->MetadataMD5())) return;
    const auto onFound = [this](CustomMetadataPtr product) { CompileTitleAndPicture(product.get()); };
    // When the archive has nothing, the empty callback leaves the title and picture from the live
    // description in place.
    archive->GetArchivedCustomMetadata(place.Custom(), productID, version->CustomCatalogBundleHash(),
                                       engine::Guard(this, onFound), [] {});
}

void CFPatchInfoUI::CompileTitleAndPicture(const CustomMetadata* product) {
    const CustomPatchInfo& lead = LogoInfo();
    LBPatchName->SetText(TitleOfPatch(*patchData, product));
    // Text patches have no picture file, so a sample is drawn from the record and the description.
    // A logo without a file name keeps the texture the image already has.
    if (!IsLogo())
        logoImage->SetTexture(DrawSampleText(lead, product));
    else if (!lead.LogoFileName.empty())
        logoImage->SetTexture(CustomFlowBehaviour::Self()->GetLogoTextureByFilename(lead.LogoFileName));
}

void CFPatchInfoUI::CompileVectorFile() {
    const CustomPatchInfo& lead = LogoInfo();
    vectorContainer->SetActive(IsLogo());
    const SavedataCustomBundle& bundle = *CustomFlowBehaviour::Self()->SelectedCustomBundle();
    compiledVectorFilename->SetText(lead.VectorFileName.empty() ? "-" : LabelOfVectorFile(bundle, lead));
    // The preview is offered for a logo with an attached vector file, but not where the logo was
    // itself generated from a vector file or from the library.
    vectorPreviewButton->GetObject().SetActive(IsLogo() && !lead.VectorFileName.empty() &&
                                               !lead.GeneratedFromVectorFile && !lead.GeneratedFromLogoLibrary);
    const std::string replaced = NameOfReplacedVectorFile(bundle, lead);
    removedVector->GetObject().SetActive(!replaced.empty());
    // The text is set even when nothing was replaced, as the label is hidden then. The file name
    // is escaped so that characters in it are not read as markup.
    removedVector->SetText("<b>" + TextOf("REPLACED_BY") + "</b>: " + engine::EscapeTags(replaced));
}

void CFPatchInfoUI::CompileSizes() {
    widthContainer->SetActive(IsLogo());
    CompiledWidthLabel->SetText(TextOfSize(LogoInfo().GetLogoWidthCM()));
    CompiledHeightLabel->SetText(TextOfSize(LogoInfo().GetLogoHeightCM()));
}

void CFPatchInfoUI::CompileColorButtons() {
    const CustomPatchInfo& lead = LogoInfo();
    const auto addByID = [this](const std::string& colorID) {
        const ColorData& colour = ColorManager::Self()->GetCustomColorByID(colorID);
        colorsContainer->Add(colour.pantoneId, colour.color);
    };
    // Compile can run again on the same row, so the earlier chips must go before new ones are
    // added.
    colorsContainer->Clear();
    // Order of the chips: font colour, then the outline if there is one, then the listed colours.
    // A name with an outline and one listed colour gets three chips, a logo with one listed colour
    // gets one.
    if (!IsLogo()) addByID(lead.FontColorID);
    if (!IsLogo() && lead.HasOutline) addByID(lead.OutlineColor);
    for (const CFColorScrollerData& colour : lead.Colors) colorsContainer->Add(colour.pantoneID, colour.color);
    const bool canEdit = CustomFlowBehaviour::Self()->Rights().CanEditPatchDetails();
    const char* withoutColours = canEdit ? "CF_UI_PATCH_ADDCOLORS_LABEL" : "PATCH_COLORS_NONE";
    // The wording for missing colours is for logos alone, since other patches have at least their
    // font colour on show.
    addColorLabel->SetText(TextOf(IsLogo() && lead.Colors.empty() ? withoutColours : "COLORS"));
}

void CFPatchInfoUI::CompilePatchStatusIcon() {
    using Status = PatchStatusIcon::PatchStatus;
    // Begun ahead of the early returns, so that a call which never reaches the library also counts
    // as the latest look-up. The callback below is guarded by this owner and not by the row
    // itself.
    const engine::Owner lookUp = m_libraryLookUp.Begin();
    const auto isReady = IsPatchReadyForNextStep(LogoInfo(), CustomFlowBehaviour::Self()->Rights());
    // Readiness has three outcomes. Unknown shows no icon, just as ready does, but the look-up
    // below goes on for a definite yes only.
    statusIcon->SetStatus(isReady.value_or(true) ? Status::NONE : Status::MISSING_DATA);
    auto* library = LogoLibraryManager::Self();
    if (!library || !isReady.value_or(false)) return;
    const auto bundle = CustomFlowBehaviour::Self()->SelectedCustomBundle();
    // The library is searched by the content of the saved file, not by its name; an empty hash
    // ends the search.
    const std::string hash = LogoLibraryManager::GetHashOfFile(PathOfSaveFile(*bundle, LogoInfo().VectorFileName));
    if (hash.empty()) return;
    const auto onLogo = [this](LogoDataPtr logo) {
        // A logo the library doesn't know leaves the icon at NONE.
        if (!logo) return;
        const PatchProfiles profiles = GetProfilesOfType(logo.get(), PatchProfile::kOfCustomFlow);
        // The result is an index, so 0 is a match and a negative number is none.
        const bool isMatch = FindMatchingProfile(LogoInfo(), profiles, false) >= 0;
        statusIcon->SetStatus(isMatch ? Status::LOGO_LIBRARY_MATCH : Status::LOGO_LIBRARY_NEW, !isMatch);
    };
    library->GetLogoByHash(hash, engine::Guard(lookUp, onLogo));
}

// A missing file name and a failed conversion both give an empty string, which the caller treats
// as an error.
std::string CFPatchInfoUI::ReadVectorFile() const {
    if (LogoInfo().VectorFileName.empty()) return {};
    const auto bundle = CustomFlowBehaviour::Self()->SelectedCustomBundle();
    return GameplayManager::Self()
        ->attachmentsManager.GetAttachmentConverted(bundle, LogoInfo().VectorFileName)
        .value_or("");
}

void CFPatchInfoUI::OnNotesEdited(const std::string& notes) {
    // Leaving the field without a change must not cause a save.
    if (notes == LogoInfo().PatchNotes) return;
    patchData->SetNotes(notes);
    CustomFlowBehaviour& flow = *CustomFlowBehaviour::Self();
    flow.SaveCurrentCustomBundle();
    flow.RefreshAllPatchMissingDataIconsButton();  // notes can stand in for colours
}

void CFPatchInfoUI::OnVectorPreviewButtonPressed() {
    ModalManager& dialogs = *ModalManager::Self();
    const std::string file = ReadVectorFile();
    if (file.empty()) return dialogs.ShowModalVectorPreviewError();
    // The last argument tells the dialog whether it gets the vector file's own content or a
    // picture made from it.
    const auto compare = [this](std::string preview, bool isVector) {
        ModalManager::Self()->ShowModalSelectedVectorPreviewComparison(
            TextOf("LOGO_VECTOR_PREVIEW_TITLE"), {}, UsedLogoTexture(), std::move(preview), {}, {}, {}, {}, isVector);
    };
    // A supported file is shown straight away and needs neither the preview service nor the
    // loading panel.
    if (AppConfig::Self().IsSupportedFileForRendering(LogoInfo().VectorFileName)) return compare(file, true);
    auto* previews = IVectorPreviews::Find();
    if (!previews) return dialogs.ShowModalVectorPreviewError();
    dialogs.ShowLoadingPanel("LOADING_VECTOR_PREVIEW");
    previews->GetVectorPreview(LogoInfo().VectorFileName, file, [asker = engine::Owner(this), compare](auto png) {
        // The loading panel is closed before the owner is tested, or it would stay open if the row
        // had gone in the meantime. The captured row is used only after that test.
        ModalManager::Self()->HideLoadingPanel();
        if (asker) png ? compare(*png, false) : ModalManager::Self()->ShowModalVectorPreviewError();
    });
}

}  // namespace ostrel
