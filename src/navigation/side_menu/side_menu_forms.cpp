// The forms of kits, custom bundles and designs, filled from their saves.
#include "accounts/users/ostrel_user_manager.h"
#include "central/manager/compatibility.h"
#include "central/manager/gameplay_manager.h"
#include "clubshop/rules/kit_validity.h"
#include "engine/core/text/text.h"
#include "foundation/text_catalog.h"
#include "foundation/texts/catalog_manager.h"
#include "navigation/open_editors.h"
#include "navigation/side_menu/side_menu_parts.h"
#include "savedata/custom/custom_descriptions.h"

namespace ostrel {

namespace {

using UserType = OstrelUserData::UserType;

// An agent who works for a shop counts as that shop.
UserType GetUserType() {
    const auto* users = OstrelUserManager::Self();
    return users ? users->GetOwnUserType() : UserType::Guest;
}

void ShowStatus(engine::Badge& badge, WorkflowStatus status, bool isShown) {
    badge.GetObject().SetActive(isShown);
    badge.SetKind(BadgeKindOf(status));
    badge.SetText(TextOfStatus(status));
}

void ShowCode(UI_Text& line, const char* key, const std::string& code) {
    line.GetObject().SetActive(!code.empty());
    line.SetText("<i>" + TextOf(key) + "</i> <b>" + engine::EscapeTags(code) + "</b>");
}

}  // namespace

std::string SideMenuManager::GetDateLine(const SavedataBase& save, SaveUISyncStatus status) const {
    const bool hasFailed = status == SaveUISyncStatus::Error;
    const std::string& date = hasFailed ? save.LastFailedSyncDate : save.ModificationDate;
    const auto instant = GameplayManager::ParseUTCTimeString(date);
    if (!instant) return {};
    return TextOf(hasFailed ? "SAVEPANEL_LAST_FAILED_SYNC_DATE" : "SAVEPANEL_LAST_EDIT_DATE") + " " +
           engine::FormatDate(*instant, "yyyy-MM-dd HH:mm", engine::Zone::Local);
}

void SideMenuManager::CompileKitForm(const Kit& kit) {
    if (!kit) return;
    Parts& parts = *m_parts;
    const SaveUISyncStatus status = GetStatusToShow(kit, false);
    const bool isFree = status != SaveUISyncStatus::Syncing;
    const UserType user = GetUserType();
    const std::string code = kit->GetFormattedCode();
    parts.SaveCodeText_Kit->SetText(code);
    parts.saveCodeLabel->GetObject().SetActive(!code.empty());
    ShowUnlessTyping(*parts.SetupTab_KitNameInput, kit->GetName(true));
    ShowUnlessTyping(*parts.SetupTab_KitInfoInput, kit->kitInfo);
    ShowUnlessTyping(*parts.SetupTab_KitDetailsInput, kit->kitDetails);
    const bool canEdit = kit->WFStatus == WorkflowStatus::DEFAULT || !kit->HasName();
    parts.KitInputFieldsFadeGroup->SetInteractive(canEdit);
    parts.SetupTab_KitNameInput->SetInteractable(isFree && canEdit);
    for (const auto& field : {parts.SetupTab_KitInfoInput, parts.SetupTab_KitDetailsInput})
        field->SetInteractable(isFree);

    parts.SubkitsLabel->SetText(engine::ToUpper(TextOf("SUBKIT_PLURAL")));
    parts.SubkitsText->SetText(std::to_string(kit->SubKits.size()));
    parts.ProductsLabel->SetText(engine::ToUpper(TextOf("PRODUCT_PLURAL")));
    parts.ProductsText->SetText(std::to_string(kit->KitProductsCount()));
    parts.CustomsLabel->SetText(engine::ToUpper(TextOf("CUSTOM_PLURAL")));
    parts.CustomsText->SetText("0");

    parts.OutdatedKitLabel->GetObject().SetActive(MustBeUpdated(*kit));
    parts.revisionLabel->GetObject().SetActive(kit->IsRevision());
    if (kit->IsRevision())
        parts.revisionLabel->SetText(TextOf("REVISION") + "-" + std::to_string(kit->RevisionData->RevisionNumber));
    ShowStatus(*parts.clubShopStatusContainer, kit->WFStatus,
               user == UserType::Store && kit->CSPatchWorkflow != Enums::CSPatchWorkflow::NONE);
    parts.KitPanel_CloudSyncIcon->SetStatus(kit, status, true);
    parts.KitPanel_LastEditText->SetText(GetDateLine(*kit, status));

    const auto show = [isFree](UI_ButtonBase& button, bool isShown) {
        button.GetObject().SetActive(isShown);
        button.Interactable(isFree);
    };
    show(*parts.EditKitButton, KitInBuilder() != kit);
    show(*parts.ClubShopButton, user == UserType::Store);
    show(*parts.SendToStoreButton_Kit, user == UserType::Guest);
    show(*parts.ExportZipKitButton, true);
    parts.OpenInTessalyButton_Catalog->GetObject().SetActive(user != UserType::Guest && !code.empty());
}

void SideMenuManager::CompileCustomBundleForm(const CustomBundle& bundle) {
    if (!bundle) return;
    Parts& parts = *m_parts;
    const SaveUISyncStatus status = GetStatusToShow(bundle, false);
    const bool isFree = status != SaveUISyncStatus::Syncing;
    const bool hasCustoms = !bundle->Customs.empty();
    const bool isCompatible = IsFullyCompatible(*bundle);
    const UserType user = GetUserType();

    ShowCode(*parts.SaveCodeText_Setup, "CUSTOM_BUNDLE_SAVECODE_MAIN", bundle->GetSaveCodeToShow());
    const std::string realCode = bundle->GetRealSaveCode();
    parts.RealSaveCodeText_Setup->GetObject().SetActive(!realCode.empty());
    parts.RealSaveCodeText_Setup->SetText(TextOf("CUSTOM_BUNDLE_SAVECODE_REAL", realCode));
    ShowCode(*parts.OriginalSaveCodeText_Setup, "CUSTOM_BUNDLE_SAVECODE_ORIGINAL", bundle->duplicationOriginalSaveCode);

    parts.SetupPanel_CloudSyncIcon->SetStatus(bundle, status, true);
    parts.SetupPanel_LastEditText->SetText(GetDateLine(*bundle, status));
    ShowStatus(*parts.CFStatusContainer, bundle->WFStatus, hasCustoms && user == UserType::Store);
    parts.customBundleRevisionLabel->GetObject().SetActive(bundle->IsRevision());
    if (bundle->IsRevision())
        parts.customBundleRevisionLabel->SetText(std::to_string(bundle->RevisionData->RevisionNumber));

    ShowUnlessTyping(*parts.BundleNameInputField, bundle->Name);
    ShowUnlessTyping(*parts.BundleDetailsInputField, bundle->Details);
    const bool canEdit = bundle->WFStatus == WorkflowStatus::DEFAULT && isFree;
    parts.BundleNameInputField->SetInteractable(canEdit);
    parts.BundleDetailsInputField->SetInteractable(canEdit);

    parts.CustomFlowButton->GetObject().SetActive(hasCustoms && user == UserType::Store);
    parts.CustomFlowButton->Interactable(isCompatible && isFree);
    parts.SendToStoreButton_Setup->GetObject().SetActive(hasCustoms && user == UserType::Guest);
    parts.SendToStoreButton_Setup->Interactable(isFree);
    parts.ExportZipBundleButton->Interactable(hasCustoms && isFree);
    parts.OpenInTessalyButton_Custom->GetObject().SetActive(user != UserType::Guest &&
                                                            !bundle->GetFormattedCode().empty());
}

void SideMenuManager::CompileCustomProductForm(const Custom& custom) {
    if (!custom) return;
    Parts& parts = *m_parts;
    const CustomBundle bundle = custom->GetBundle();
    const SaveUISyncStatus status = GetStatusToShow(bundle, false);
    const bool canEdit = bundle && bundle->WFStatus == WorkflowStatus::DEFAULT && status != SaveUISyncStatus::Syncing;
    parts.category->SetText(custom->IsCategoryUndefined() ? TextOf("CATEGORY_INPUT_CUSTOM")
                                                          : custom->GetCustomCategoryCatalogKey());
    ShowUnlessTyping(*parts.SetupTab_SetupDetailsInput, custom->Details);
    parts.category->Interactable(canEdit);
    parts.SetupTab_SetupDetailsInput->SetInteractable(canEdit);

    const auto online = [](const std::string& key) { return CatalogManager::GetValueByKeyONLINE(key); };
    parts.FittingLabel->SetText(engine::ToUpper(online("FITTING")));
    parts.MaterialLabel->SetText(engine::ToUpper(online("MATERIAL")));
    parts.FabricLabel->SetText(engine::ToUpper(online("FABRIC")));
    parts.SizesLabel->SetText(engine::ToUpper(online("SIZES")));
    for (const auto& text : {parts.FittingText, parts.MaterialText, parts.FabricText, parts.SizesText})
        text->SetText("");
    std::vector<std::string> names;
    for (const CustomProductType type : kCustomProducts) {
        if (!custom->HasProduct(type)) continue;
        const auto info = CustomDescriptions::GetProductTechnicalInfoTextData(*custom, type);
        names.push_back(info.GetName());
        if (names.size() > 1) continue;
        parts.FittingText->SetText(online(info.GetFittingText()));
        parts.MaterialText->SetText(online(info.GetMaterialText()));
        parts.FabricText->SetText(online(info.GetFabricText()));
        parts.SizesText->SetText(online(info.GetSizeText()));
    }
    parts.ProductNameText->SetText(engine::Join(names, " + "));

    parts.SetupTab_CurrentSetupScreenshot->Show(GetFillerPicture(*custom));
    const engine::Owner request = m_designForm.Begin();
    const auto onPicture = [this](const engine::Shared<engine::Texture>& texture) {
        if (texture) m_parts->SetupTab_CurrentSetupScreenshot->Show(texture);
    };
    if (!GetPictureName(*custom).empty())
        GameplayManager::Self()->LoadCustomScreenshot(custom, GetPictureType(*custom), ScreenshotPosition::FRONT,
                                                      Guard(request, onPicture));

    parts.OutdatedLabel->GetObject().SetActive(false);
    custom->IsOutdated(
        Guard(request, [this](bool isOutdated) { m_parts->OutdatedLabel->GetObject().SetActive(isOutdated); }));
    parts.EditSetupButton->GetObject().SetActive(CustomInConfigurator() != custom);
    parts.EditSetupButton->Interactable(canEdit && IsFullyCompatible(*custom));
    parts.customLastEdit->SetText(bundle ? GetDateLine(*bundle, status) : std::string());
}

}  // namespace ostrel
