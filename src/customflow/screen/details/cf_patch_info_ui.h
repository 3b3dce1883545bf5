/*
 * Declares the row for one merged patch in the details panel. The panel creates it, calls Compile
 * with the patch data and then sets onPressed; the row reports presses and leaves the selecting to
 * the panel. The private parts of Compile all read the lead record through the shared patch data.
 */
#pragma once
#include <functional>

#include "customflow/rules/cf_patch_data.h"
#include "engine/core/guard.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/controls/shape.h"
#include "patches/profiles/patch_color_chips.h"
#include "patches/profiles/patch_status_icon.h"

namespace ostrel {

struct CustomMetadata;

// One merged patch, as its lead record has it. Only the notes are edited here, all else in the patch editor.
class CFPatchInfoUI : public engine::Component {
public:
    // Called without a test for emptiness, so it has to be set before the row can be pressed.
    std::function<void()> onPressed;

    void Compile(std::shared_ptr<CFPatchData> patch);
    // Public so that the icon can be brought up to date without compiling the whole row again.
    void CompilePatchStatusIcon();
    void ShowSelected(bool isSelected) { row->SetStyle(isSelected ? "card chosen" : "flat card"); }

    // Dereferences patchData, which is null until Compile has run; LogoInfo and IsLogo depend on
    // it in the same way.
    const CFPatchData& PatchData() const { return *patchData; }
    const engine::Shared<engine::Texture>& UsedLogoTexture() const { return logoImage->GetTexture(); }

    void OnWake() override;

private:
    const CustomPatchInfo& LogoInfo() const { return *patchData->LogoInfo(); }
    bool IsLogo() const { return LogoInfo().LogoType == Enums::PatchTypeEnum::logo; }
    void CompileWithDescription();
    void CompileTitleAndPicture(const CustomMetadata* product);
    void CompileVectorFile();
    void CompileSizes();
    void CompileColorButtons();
    std::string ReadVectorFile() const;
    void OnNotesEdited(const std::string& notes);
    void OnVectorPreviewButtonPressed();

    UI_PARTS(engine::Button, row, editButton, vectorPreviewButton);
    UI_PARTS(engine::Image, logoImage);
    UI_PARTS(engine::Shape, cloth);
    UI_PARTS(engine::Label, LBPatchName, CompiledWidthLabel, CompiledHeightLabel, addColorLabel, compiledVectorFilename,
             removedVector);
    UI_PARTS(engine::InputField, notesInputField);
    UI_PARTS(engine::Object, vectorInfoTag, logoLibraryInfoTag, MergedPatchIcon, widthContainer, vectorContainer);
    UI_PARTS(PatchColorChips, colorsContainer);
    UI_PARTS(PatchStatusIcon, statusIcon);

    std::shared_ptr<CFPatchData> patchData;
    // Tells the newest library look-up from earlier ones, as CompilePatchStatusIcon can run
    // repeatedly while answers are pending.
    engine::LatestRequest m_libraryLookUp{this};
};

}  // namespace ostrel
