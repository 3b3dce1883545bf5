#include "logos/browser/logo_browser_manager.h"

#include "accounts/users/ostrel_user_manager.h"
#include "engine/core/files/digest.h"
#include "engine/core/files/files.h"
#include "engine/core/log.h"
#include "engine/platform/application.h"
#include "engine/ui/controls/badge.h"
#include "engine/ui/controls/tabs.h"
#include "engine/ui/panels/panels.h"
#include "foundation/configuration/app_config.h"
#include "foundation/dialogs/dialogs.h"
#include "foundation/log_manager.h"
#include "logos/browser/logo_library_scroll_view.h"
#include "logos/library/image_picker_manager.h"
#include "logos/library/logo_files.h"
#include "logos/library/logo_library_manager.h"
#include "savedata/base/cloud_save.h"

namespace ostrel {
namespace {

constexpr const char* kLastTabKey = "LastLogoBrowserOpenedTab";

}  // namespace

struct LogoBrowserManager::Parts : engine::HasParts {
    UI_PARTS(engine::Badge, currentBrochureCode);
    UI_PARTS(engine::Tabs, tabs);
    UI_PARTS(engine::Object, LocalFilesTab, logosContainer, noLocalLogos, MobileFilePathSelectionPanel);
    UI_PARTS(engine::Template, logoTemplate);
    UI_PARTS(LogoLibraryScrollView, LogoLibraryTab);
    UI_PARTS(UI_Button, ConfirmButton, CancelButton, RefreshButton, uploadLogo, fromGallery, fromFolders, closeSources);
};

LogoBrowserManager::LogoBrowserManager() : m_parts(std::make_unique<Parts>()) {
    AddParts(*m_parts);
    m_fadeSeconds = 0.15f;
}

LogoBrowserManager::~LogoBrowserManager() = default;

void LogoBrowserManager::OnWake() {
    Parts& parts = *m_parts;
    parts.tabs->onChanged.Add(this, [this](int index) { SelectTab(static_cast<LogoBrowserTab>(index)); });
    parts.ConfirmButton->onClick.Add(this, &LogoBrowserManager::OnConfirmPressed);
    parts.CancelButton->onClick.Add(this, &LogoBrowserManager::OnCancelPressed);
    parts.RefreshButton->onClick.Add(this, [&parts] { parts.LogoLibraryTab->RefreshContent(); });
    parts.uploadLogo->onClick.Add(this, [&parts] { parts.MobileFilePathSelectionPanel->SetActive(true); });
    parts.closeSources->onClick.Add(this, [&parts] { parts.MobileFilePathSelectionPanel->SetActive(false); });
    parts.fromGallery->onClick.Add(this, [this] { Import(LogoUploadSource::GALLERY); });
    parts.fromFolders->onClick.Add(this, [this] { Import(LogoUploadSource::FOLDERS); });
    parts.LogoLibraryTab->confirmButton = parts.ConfirmButton;
    parts.LogoLibraryTab->onSelectionChanged.Add(this, &LogoBrowserManager::UpdateConfirmButton);
    if (auto* library = LogoLibraryManager::Self())
        library->OnShopChanged.Add(this, [this] {
            OnCancelPressed();
            m_parts->LogoLibraryTab->ForgetShop();
        });
}

// --- opening and closing

void LogoBrowserManager::ShowLogoBrowser(std::shared_ptr<ICloudSave> save, ConfirmAction onConfirm, Action onCancel,
                                         bool isTeamLogo, bool needsPng) {
    OnCancelPressed();
    currentSave = std::move(save);
    m_onConfirm = std::move(onConfirm);
    m_onCancel = std::move(onCancel);
    m_needsPng = needsPng;
    Open();

    const std::string code = currentSave->GetFormattedCode();
    m_parts->currentBrochureCode->GetObject().SetActive(!code.empty());
    m_parts->currentBrochureCode->SetText(code);

    const bool hasLibrary =
        !isTeamLogo && OstrelUserManager::Self()->GetOwnUserType() == OstrelUserData::UserType::Store;
    m_parts->tabs->Tab(static_cast<int>(LogoBrowserTab::LogoLibrary))->GetObject().SetActive(hasLibrary);
    const bool wasLocal = engine::Application::Current().GetPreferences().GetInt(kLastTabKey, 1) == 0;
    SelectTab(hasLibrary && !wasLocal ? LogoBrowserTab::LogoLibrary : LogoBrowserTab::LocalFiles);
}

void LogoBrowserManager::OnClose() {
    currentSave = nullptr;
    m_onConfirm = {};
    m_onCancel = {};
    CleanInstantiatedRecentLogos();
    ImagePickerManager::Self()->ResetImagePickerManager();
    LogoLibraryManager::Self()->ClearLogoBrowserDictionaries();
}

void LogoBrowserManager::OnCancelPressed() {
    if (!currentSave) return;
    const Action onCancel = m_onCancel;
    SetOpen(false, true);
    if (onCancel) onCancel();
}

bool LogoBrowserManager::Holds(const ICloudSave& save, SaveUse use) {
    return use == SaveUse::Editing && currentSave && currentSave->GetID() == save.GetID();
}

bool LogoBrowserManager::OnCancel() {
    if (m_parts->MobileFilePathSelectionPanel->IsActive())
        m_parts->MobileFilePathSelectionPanel->SetActive(false);
    else
        OnCancelPressed();
    return true;
}

void LogoBrowserManager::ResetLogoLibrary() {
    if (IsBuilt()) m_parts->LogoLibraryTab->ResetLogoLibrary();
}

// --- tabs

void LogoBrowserManager::SelectTab(LogoBrowserTab tab) {
    Parts& parts = *m_parts;
    const bool isLibrary = tab == LogoBrowserTab::LogoLibrary;
    engine::Application::Current().GetPreferences().SetInt(kLastTabKey, static_cast<int>(tab));
    parts.tabs->SetIndexWithoutNotify(static_cast<int>(tab));
    parts.MobileFilePathSelectionPanel->SetActive(false);
    parts.LocalFilesTab->SetActive(!isLibrary);
    parts.uploadLogo->GetObject().SetActive(!isLibrary);
    parts.LogoLibraryTab->GetObject().SetActive(isLibrary);
    parts.RefreshButton->GetObject().SetActive(isLibrary);
    CleanInstantiatedRecentLogos();
    if (isLibrary) return parts.LogoLibraryTab->RefreshContent();
    LogoLibraryManager::Self()->ClearLogoBrowserDictionaries();
    CompileRecentLogos();
}

void LogoBrowserManager::CompileRecentLogos() {
    for (LogoInfo& logo : SelectRecentLogos(CompileLogoToViewList(*currentSave, latestUsedLogo_Fingerprint),
                                            OstrelUserManager::Self()->LogoBrowserLocalFilesMaxSizeKB())) {
        if (logo.AttachmentOrigin && !AppConfig::Self().IsSupportedFileForRendering(logo.RFI.FileName)) continue;
        auto* tile = engine::Instantiate(*m_parts->logoTemplate, *m_parts->logosContainer)->Get<LocalTile>();
        tile->Compile(std::move(logo), m_previews);
        tile->confirmButton = m_parts->ConfirmButton;
        tile->onSelected = [this, tile] { OnLogoSelected(tile); };
        instantiatedLocalLogos.emplace_back(tile);
    }
    m_parts->noLocalLogos->SetActive(instantiatedLocalLogos.empty());
}

void LogoBrowserManager::CleanInstantiatedRecentLogos() {
    m_previews.DropWaiting();
    m_parts->logosContainer->DestroyChildren();
    instantiatedLocalLogos.clear();
    UpdateConfirmButton();
}

void LogoBrowserManager::OnLogoSelected(LocalTile* tile) {
    selectedLogo = tile;
    for (const auto& each : instantiatedLocalLogos) each->SetSelected(each == tile);
    UpdateConfirmButton();
}

void LogoBrowserManager::UpdateConfirmButton() {
    m_parts->ConfirmButton->SetInteractable(selectedLogo || m_parts->LogoLibraryTab->Selected());
}

// --- the choice

void LogoBrowserManager::OnConfirmPressed() {
    if (selectedLogo) return ConfirmLocalLogo(selectedLogo->Info());
    const LogoDataPtr logo = m_parts->LogoLibraryTab->Selected();
    if (!logo) return;
    engine::Log("Send PDF request on this file: " + logo->LogoName);
    ImagePickerManager::Self()->ImportFromLogoLibrary(
        logo, Guard(WhileOpen(), [this, logo](const ChosenLogo& chosen) { Deliver(chosen, logo->hash); }));
}

void LogoBrowserManager::ConfirmLocalLogo(LogoInfo logo) {
    const auto deliver = [this, logo](ChosenLogo chosen) {
        chosen.selectedLogo = logo;
        Deliver(chosen, logo.RFI.FingerPrint);
    };
    if (logo.AttachmentOrigin && logo.VectorOrigin)
        return ImagePickerManager::Self()->OnPDFAttachmentConversion(logo.FilePath, Guard(WhileOpen(), deliver));
    const auto take = [deliver, path = logo.FilePath](engine::Picture picture) {
        ChosenLogo chosen;
        chosen.path = path;
        chosen.texture = ToLogoTexture(std::move(picture));
        chosen.texture ? deliver(chosen) : Tell("ERROR_GENERIC", "ERROR_LOGO_UNREADABLE");
    };
    ImagePickerManager::Self()->ReadPicture(logo.FilePath, Guard(WhileOpen(), take));
}

void LogoBrowserManager::Import(LogoUploadSource source) {
    m_parts->MobileFilePathSelectionPanel->SetActive(false);
    const auto take = [this](const ChosenLogo& logo) {
        OstrelAnalytics::SendAnalyticEvent(OstrelAnalytics::OstrelAnalyticCategory::LogoManager,
                                           OstrelAnalytics::OstrelAnalyticAction::LogoUploaded,
                                           engine::Format("{0}x{1}", logo.texture->Width(), logo.texture->Height()));
        Deliver(logo, std::nullopt);
    };
    ImagePickerManager::Self()->SetupImagePickerManager(Guard(WhileOpen(), take));
    ImagePickerManager::Self()->RequestUploadImage(source);
}

void LogoBrowserManager::SetLatestUsedLogo(std::string fingerprint) {
    latestUsedLogo_Fingerprint = std::move(fingerprint);
    if (LogManager::Self().LogLogoBrowserSetLatestUsedLogoFP)
        engine::Log("Last FP set to " + latestUsedLogo_Fingerprint);
}

// Of what the save will hold: the encoded picture, or the user's file. Nobody asks for it before the next opening.
void LogoBrowserManager::ComputeFingerprint(const ChosenLogo& logo) {
    const auto take =
        Guard(m_fingerprint.Begin(), [this](std::string fingerprint) { SetLatestUsedLogo(std::move(fingerprint)); });
    m_fingerprints.Run(
        [png = logo.png, path = logo.path] { return png ? engine::Md5Upper(*png) : engine::Md5UpperOfFile(path); },
        take);
}

void LogoBrowserManager::Deliver(const ChosenLogo& logo, std::optional<std::string> fingerprint) {
    if (m_needsPng && !logo.png)
        return ImagePickerManager::Self()->AddPng(
            logo,
            Guard(WhileOpen(), [this, fingerprint](const ChosenLogo& encoded) { Deliver(encoded, fingerprint); }));
    m_fingerprint.Drop();
    SetLatestUsedLogo(fingerprint.value_or(std::string()));
    if (!fingerprint) ComputeFingerprint(logo);
    const ConfirmAction onConfirm = m_onConfirm;
    SetOpen(false, true);
    if (onConfirm) onConfirm(logo);
}

void RegisterLogoBrowserPanels() {
    engine::Panels& panels = engine::Panels::Self();
    panels.AddComponent<LogoBrowserManager>("LogoBrowserManager");
    panels.AddComponent<LogoLibraryScrollView>("LogoLibraryScrollView");
    panels.AddComponent<FilterSectionToggleLogoBrowser>("FilterSectionToggleLogoBrowser");
    panels.AddComponent<LogoBrowserLogoTemplateBehaviour>("LogoBrowserLogoTemplateBehaviour");
    panels.AddComponent<LogoLibraryLogoTemplateBehaviour>("LogoLibraryLogoTemplateBehaviour");
}

}  // namespace ostrel
