#pragma once
#include "clubshop/rules/kit_patches.h"
#include "clubshop/screen/tabs/product_price.h"
#include "engine/core/guard.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/recycling_list.h"
#include "engine/ui/controls/shape.h"
#include "foundation/widgets/built_in_pictures.h"
#include "foundation/widgets/ui_input_field.h"
#include "patches/profiles/patch_status_icon.h"

// The rows of the details tab. Each is filled again and again.
namespace ostrel {

struct ProductScreenshotHolder;

// A logo on the colour of its product, or the kind of a lettering on its own colour.
class PatchSample : public engine::Component {
public:
    void Show(const CSPatchData& patch, const SavedataUniform& product);
    void OnWake() override;

private:
    void ShowLogo();

    UI_PARTS(engine::Image, patchImage);
    UI_PARTS(engine::Shape, colorIndicator);
    UI_PARTS(UI_Text, patchKindText);

    std::string m_logo;
};

// A patch, wherever it stands.
class CSPatchInfoUI : public engine::Component {
public:
    engine::Event<> onToggled;  // a tap; a double tap also opens the editor

    void Compile(std::shared_ptr<CSPatchData> patch);
    void RefreshPrice();
    void ShowHideSelectionBorder(bool show);
    const std::shared_ptr<CSPatchData>& PatchData() const { return m_patch; }
    void OnWake() override;

private:
    void CompileQuantity();
    void CompilePatchStatusIcon();
    void ShowNotes();
    void OnClick();
    void OnEndEditQuantity(const std::string& text);

    UI_PARTS(PatchSample, sample);
    UI_PARTS(UI_Text, applicationAndProcessingText, codesText, quantityText, patchPriceText);
    UI_PARTS(UI_InputField, quantityInputField);
    UI_PARTS(PatchStatusIcon, patchStatusIcon);
    UI_PARTS(engine::Object, quantityGroup, logoLibraryTag, vecTag, notRecIcon, editedByLabIcon, notesIcon);
    UI_PARTS(UI_ButtonBase, editButton, logoVectorComparisonButton);

    std::shared_ptr<CSPatchData> m_patch;
    QuantityRule m_quantityRule;
    engine::RoutineHandle m_tapWindow;
    engine::LatestRequest m_libraryLogo{this};
};

// A patch on one area of one product.
class CSProductInfoUI : public engine::ListCell {
public:
    void Compile(std::shared_ptr<CSPatchData> patch, PatchPlace place);
    void OnWake() override;

private:
    void ShowSide();
    void OnEditPressed();
    void OnEditNotePressed();

    UI_PARTS(engine::Image, productImage);
    UI_PARTS(FadingPicture, missingScreenshotPlaceholder);
    UI_PARTS(PatchSample, sample);
    UI_PARTS(ProductPrice, price);
    UI_PARTS(UI_Text, productNameText, subkitNameText, codesText);
    UI_PARTS(engine::Object, missingDataIcon, notRecIcon);
    UI_PARTS(UI_ButtonBase, editButton, editNoteButton, logoVectorComparisonButton, lastYearImage);

    std::shared_ptr<CSPatchData> m_patch;
    PatchPlace m_place;
    std::shared_ptr<const ProductScreenshotHolder> m_screenshots;
};

}  // namespace ostrel
