#include "clubshop/screen/tabs/detail_rows.h"

#include "central/manager/gameplay_manager.h"
#include "central/manager/kit_rules.h"
#include "central/manager/save_file_path.h"
#include "clubshop/screen/club_shop_manager.h"
#include "engine/ui/theme.h"
#include "foundation/configuration/app_config.h"
#include "foundation/dialogs/modal_manager.h"
#include "foundation/text_catalog.h"
#include "logos/library/logo_library_manager.h"
#include "patches/editor/patch_editor.h"
#include "patches/profiles/profile_comparison.h"
#include "patches/rules/club_shop_patch_manager.h"
#include "patches/rules/mandatory_info.h"
#include "patches/rules/patch_texts.h"
#include "patches/rules/product_advice.h"
#include "prices/price_manager.h"
#include "refdata/colors/color_manager.h"
#include "refdata/products2d/filler_picture.h"
#include "zoltlib/utilities/delayer.h"

namespace ostrel {

namespace {

constexpr float kTapWindow = 0.4f;  // seconds in which a second tap makes a double one
constexpr int kLongestNote = 200;

bool IsShopLooking() {
    return ClubShopManager::User().Type == OstrelUserData::UserType::Store;
}

void ShowCodes(UI_Text& label, const PatchInfoSavedata& record) {
    const auto line = [](const std::string& caption, const std::string& code) {
        return engine::Replace(caption, "*", ":") + " " + code;
    };
    const std::string junior = OrEmpty(record.personalizationCodeJRTU);
    const std::string senior = OrEmpty(record.personalizationCodeSR);
    label.GetObject().SetActive(!junior.empty());
    label.SetText(senior.empty() ? line(TextOf("PERSONALIZATION_CODE_TU"), junior)
                                 : line(TextOf("PERSONALIZATION_CODE_JR"), junior) + " · " +
                                       line(TextOf("PERSONALIZATION_CODE_SR"), senior));
}

// Only a logo that was not made from its vector file can differ from it.
bool CanCompareWithVector(const CSPatchData& patch) {
    const PatchInfoSavedata& record = *patch.PatchInfo();
    return patch.LogoType() == Enums::PatchTypeEnum::logo && !record.generatedFromLogoLibrary &&
           !record.generatedFromVectorFile && !patch.GetVectorFilename().empty();
}

void ShowLogoVectorComparison(const CSPatchData& patch) {
    const std::string name = patch.GetVectorFilename();
    const std::string bytes = GameplayManager::Self()->ReadFile(*patch.OwnerKit(), name).bytes;
    const auto logo =
        ClubShopPatchManager::Self()->LoadLogo(*patch.OwnerKit(), OrEmpty(patch.PatchInfo()->logoFilename));
    const auto show = [logo](std::string file, bool isVector) {
        ModalManager::Self()->ShowModalSelectedVectorPreviewComparison(
            TextOf("LOGO_VECTOR_PREVIEW_TITLE"), {}, logo, std::move(file), TextOf("CONTINUE"), {}, {}, {}, isVector);
    };
    if (bytes.empty() || !logo) return ModalManager::Self()->ShowModalVectorPreviewError();
    if (AppConfig::Self().IsSupportedFileForRendering(name)) return show(bytes, true);
    ModalManager::Self()->ShowLoadingPanel("LOADING_VECTOR_PREVIEW");
    IVectorPreviews::Find()->GetVectorPreview(name, bytes, [show](std::optional<std::string> png) {
        png ? show(std::move(*png), false) : ModalManager::Self()->ShowModalVectorPreviewError();
    });
}

// None when the product's copies have other prices.
std::optional<float> CommonPriceOf(const SavedataKit& kit, const SavedataUniform& uniform) {
    const KitPriceList& list = ClubShopManager::Self()->Prices().Prices();
    const float price = GetFinalOrTotalPriceForUniform(kit, uniform, list);
    for (const auto& copy : kit.GetAllUniformRefs())
        if (copy->ID == uniform.ID && GetFinalOrTotalPriceForUniformRef(kit, *copy, list) != price) return std::nullopt;
    return price;
}

}  // namespace

void PatchSample::OnWake() {
    if (auto* shop = ClubShopManager::Self()) shop->onPicturesRead.Add(this, &PatchSample::ShowLogo);
}

void PatchSample::ShowLogo() {
    patchImage->SetTexture(ClubShopPatchManager::Self()->GetPatchLogo(m_logo));
}

void PatchSample::Show(const CSPatchData& patch, const SavedataUniform& product) {
    const Enums::PatchTypeEnum type = patch.LogoType();
    m_logo = type == Enums::PatchTypeEnum::logo ? OrEmpty(patch.PatchInfo()->logoFilename) : "";
    ShowLogo();
    const ColorData* cloth = ColorManager::Self()->GetOstrelCSColorByID(product.C1);
    Get<engine::Shape>()->SetColour(cloth ? cloth->color : engine::kWhite);
    colorIndicator->GetObject().SetActive(IsLettering(type));
    if (!IsLettering(type)) return;
    const engine::Colour colour = ColorManager::Self()->GetOstrelCSColorAndNameByColorID(patch.GetFontColorID()).first;
    colorIndicator->SetColour(colour);
    patchKindText->SetText(NameOfLettering(type));
    patchKindText->SetColour(ColorManager::GetTextColor(colour));
}

// --- a patch

void CSPatchInfoUI::OnWake() {
    Get<UI_ButtonBase>()->onClick.Add(this, &CSPatchInfoUI::OnClick);
    editButton->onClick.Add(this, [this] { OnEditCSPatchData(m_patch); });
    logoVectorComparisonButton->onClick.Add(this, [this] { ShowLogoVectorComparison(*m_patch); });
    quantityInputField->onEndEdit.Add(this, &CSPatchInfoUI::OnEndEditQuantity);
    if (auto* shop = ClubShopManager::Self()) shop->onNotesChanged.Add(this, &CSPatchInfoUI::ShowNotes);
}

void CSPatchInfoUI::Compile(std::shared_ptr<CSPatchData> patch) {
    m_patch = std::move(patch);
    const PatchInfoSavedata& record = *m_patch->PatchInfo();
    std::string caption = NameOfChoice(record.patchProcessingType);
    if (record.patchApplicationType != Enums::PatchApplicationTypeEnum::None)
        caption = NameOfChoice(record.patchApplicationType) + " | " + caption;
    if (IsLettering(m_patch->LogoType()))
        caption += " | " + ColorManager::Self()->GetOstrelCSColorAndNameByColorID(m_patch->GetFontColorID()).second;
    applicationAndProcessingText->SetText(caption);
    sample->Show(*m_patch, *m_patch->AllUniforms().front());
    ShowCodes(*codesText, record);

    logoLibraryTag->SetActive(m_patch->CheckLogoLibraryOrigin());
    vecTag->SetActive(m_patch->CheckLogoVectorOrigin());
    notRecIcon->SetActive(std::ranges::any_of(m_patch->AllUniforms(), [&](const auto& uniform) {
        return CheckNotRecommendedPatchProcessForProduct(OrEmpty(record.SKU), uniform->SKU);
    }));
    logoVectorComparisonButton->GetObject().SetActive(CanCompareWithVector(*m_patch));
    ShowNotes();
    CompileQuantity();
    CompilePatchStatusIcon();
    RefreshPrice();
}

void CSPatchInfoUI::ShowNotes() {
    notesIcon->SetActive(m_patch && std::ranges::any_of(m_patch->GetPlaces(), [](const PatchPlace& place) {
                             return !place.area->logoNotes.empty();
                         }));
}

void CSPatchInfoUI::RefreshPrice() {
    const KitPriceList& list = ClubShopManager::Self()->Prices().Prices();
    const float price = IsShopLooking() ? list.OfPatch(m_patch->GetSKU()) : m_patch->GetPrice();
    patchPriceText->SetText(PriceManager::Self()->GetPriceString(price));
}

void CSPatchInfoUI::ShowHideSelectionBorder(bool show) {
    Get<UI_ButtonBase>()->SetStyle(show ? "card chosen" : "card");
}

void CSPatchInfoUI::CompileQuantity() {
    m_quantityRule = GetQuantityRule(ClubShopManager::User(), *m_patch->OwnerKit(), *m_patch->PatchInfo());
    const int quantity = m_patch->GetQuantity();
    quantityGroup->SetActive(m_quantityRule.isShown);
    const bool isWrong = m_quantityRule.isMandatory && quantity > 0 && !SuitsQuantity(m_quantityRule.article, quantity);
    quantityText->SetText(isWrong ? NameOfChoice(m_quantityRule.article)
                                  : TextOf("QTY_TO_ORDER") + (m_quantityRule.isMandatory ? "*" : ""));
    quantityInputField->SetWrong(isWrong);
    quantityInputField->SetTextWithoutNotify(
        quantity > 0 && quantity >= m_quantityRule.minimum ? std::to_string(quantity) : "");
    quantityInputField->SetInteractable(ClubShopManager::Self()->CanEditPatchDetails());
}

void CSPatchInfoUI::OnEndEditQuantity(const std::string& text) {
    ClubShopManager& shop = *ClubShopManager::Self();
    const int quantity = m_quantityRule.Read(text);
    if (m_patch->OwnerKit() != shop.GetSelectedKit()) return;
    if (quantity == m_patch->GetQuantity()) return CompileQuantity();
    OrderPieces(*m_patch, quantity);
    shop.SaveCurrentKit();
    ClubShopPatchManager::Self()->CompilePatchProcessingDataStructure();
    shop.OnPatchesChanged(false);
}

void CSPatchInfoUI::CompilePatchStatusIcon() {
    using enum PatchStatusIcon::PatchStatus;
    const engine::Owner request = m_libraryLogo.Begin();
    const SavedataKit& kit = *m_patch->OwnerKit();
    const OstrelUserData& user = ClubShopManager::User();
    const bool isLabAtWork = user.Type == OstrelUserData::UserType::Lab && kit.WFStatus == WorkflowStatus::REVIEW;
    editedByLabIcon->SetActive(isLabAtWork && CSPatchEditedByLab(kit, *m_patch));

    const bool lacksData = LacksMandatoryInfo(user, kit, *m_patch);
    patchStatusIcon->SetStatus(lacksData ? MISSING_DATA : NONE);
    if (lacksData || !(isLabAtWork || IsShopLooking())) return;
    const std::string hash = LogoLibraryManager::GetHashOfFile(PathOfSaveFile(kit, m_patch->GetVectorFilename()));
    if (hash.empty()) return;
    const auto compare = [this, ignoresCodes =
                                    !ClubShopManager::Self()->CanEditPersonalizationCode()](const LogoDataPtr& logo) {
        if (!logo) return;
        const bool matches = FindMatchingProfile(*m_patch->PatchInfo(), logo->Patches, ignoresCodes) >= 0;
        patchStatusIcon->SetStatus(matches ? LOGO_LIBRARY_MATCH : LOGO_LIBRARY_NEW, !matches);
    };
    LogoLibraryManager::Self()->GetLogoByHash(hash, engine::Guard(request, compare));
}

void CSPatchInfoUI::OnClick() {
    const bool isSecond = m_tapWindow.IsRunning();
    m_tapWindow.Stop();
    m_tapWindow = Delayer::Seconds(this, kTapWindow, [this] { onToggled.Raise(); });
    if (isSecond) OnEditCSPatchData(m_patch);
}

// --- a patch on a product

void CSProductInfoUI::OnWake() {
    UI_ButtonBase& row = *Get<UI_ButtonBase>();
    row.doubleClickPeriod = kTapWindow;
    row.onDoubleClick.Add(this, &CSProductInfoUI::OnEditPressed);
    editButton->onClick.Add(this, &CSProductInfoUI::OnEditPressed);
    editNoteButton->onClick.Add(this, &CSProductInfoUI::OnEditNotePressed);
    if (auto* shop = ClubShopManager::Self()) shop->onPicturesRead.Add(this, &CSProductInfoUI::ShowSide);
    logoVectorComparisonButton->onClick.Add(this, [this] { ShowLogoVectorComparison(*m_patch); });
}

void CSProductInfoUI::Compile(std::shared_ptr<CSPatchData> patch, PatchPlace place) {
    m_patch = std::move(patch);
    m_place = std::move(place);
    ClubShopManager& shop = *ClubShopManager::Self();
    const SavedataKit& kit = *m_patch->OwnerKit();
    const SavedataUniform& uniform = *m_place.uniform;
    const UniformAreaSaveData& area = *m_place.area;

    productImage->SetTexture(nullptr);
    missingScreenshotPlaceholder->GetObject().SetActive(false);
    m_screenshots = shop.GetScreenshots(uniform);
    ShowSide();
    productNameText->SetText(GetProductName(uniform));
    subkitNameText->SetText(NameOfSubkit(kit.GetSubkitNameByUniformID(uniform.ID)));
    ShowCodes(*codesText, *m_patch->PatchInfo());
    sample->Show(*m_patch, uniform);
    price->ShowProduct(uniform, *lastYearImage);
    price->ShowPrice(CommonPriceOf(kit, uniform));

    missingDataIcon->SetActive(IsShopLooking() &&
                               !HasAllMandatoryInfoForStoreSubmit(*m_patch, kit, &area, &uniform, false));
    notRecIcon->SetActive(CheckNotRecommendedPatchProcessForProduct(OrEmpty(m_patch->PatchInfo()->SKU), uniform.SKU));
    editNoteButton->SetIcon(area.logoNotes.empty() ? "comment-outline" : "comment-text");
    editButton->GetObject().SetActive(shop.CanEditPatchDetails());
    logoVectorComparisonButton->GetObject().SetActive(CanCompareWithVector(*m_patch));
}

void CSProductInfoUI::ShowSide() {
    if (!m_screenshots || m_screenshots->onTheirWay > 0) return;
    const auto screenshots = std::exchange(m_screenshots, nullptr);  // once, though others still arrive
    const bool isFront = m_place.area->areaName.starts_with("F");
    const auto& picture = isFront ? screenshots->FrontScreenshot : screenshots->BackScreenshot;
    productImage->SetTexture(picture);
    missingScreenshotPlaceholder->GetObject().SetActive(!picture);
    if (!picture) missingScreenshotPlaceholder->Show(FillerPictureOf(m_place.uniform->SKU));
}

void CSProductInfoUI::OnEditPressed() {
    OnEditSingleProductPatchProcessingData(m_place.uniform, m_place.area);
}

void CSProductInfoUI::OnEditNotePressed() {
    ClubShopManager& shop = *ClubShopManager::Self();
    ModalManager::TextAction write;
    if (shop.CanEditPatchDetails())
        write =
            engine::Guard(shop.WhileOpen(), [area = m_place.area, list = engine::Ref(List())](const std::string& note) {
                area->logoNotes = note;
                ClubShopManager::Self()->SaveCurrentKit();
                ClubShopManager::Self()->onNotesChanged.Raise();
                list->RefreshActiveCells();
            });
    ModalManager::Self()->ShowModalInputExtended(TextOf("NOTE_PATCH_EDIT"), TextOf("INPUT_ADD_NOTES"), {},
                                                 TextOf("CONFIRM"), write, TextOf("CANCEL"), {},
                                                 m_place.area->logoNotes, kLongestNote);
}

}  // namespace ostrel
