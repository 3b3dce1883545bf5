#pragma once
#include "central/manager/open_work.h"
#include "engine/core/background.h"
#include "engine/core/guard.h"
#include "engine/ui/pointer.h"
#include "foundation/screens/screen.h"
#include "logos/library/chosen_logo.h"

namespace ostrel {

enum class LogoUploadSource;
class LogoBrowserLogoTemplateBehaviour;

// Where every editor gets a logo: one that the team uses already, a file of the device, or one of the shop's library.
//
//     LogoBrowserManager::Self()->ShowLogoBrowser(kit, Guard(this, place), Guard(this, goOn), false);
//
// Exactly one of the two callbacks runs, once the browser is off the screen. A change of shop cancels it.
class LogoBrowserManager : public Screen<LogoBrowserManager>, public IOpenWork, public engine::TakesCancel {
public:
    using ConfirmAction = std::function<void(const ChosenLogo&)>;
    using Action = std::function<void()>;
    enum class LogoBrowserTab { LocalFiles = 0, LogoLibrary = 1 };

    // The library is for shops, and never for the logo of a team. `needsPng`: whoever asks will store the picture
    // itself, and not the user's file.
    void ShowLogoBrowser(std::shared_ptr<ICloudSave> save, ConfirmAction onConfirm, Action onCancel, bool isTeamLogo,
                         bool needsPng = false);
    void OnCancelPressed();
    bool Holds(const ICloudSave& save, SaveUse use) override;
    void StoreAndClose() override { OnCancelPressed(); }
    void ResetLogoLibrary();  // its filters, grouping and search; for an editor that closes

    LogoBrowserManager();
    ~LogoBrowserManager() override;
    void OnWake() override;
    void OnClose() override;
    bool OnCancel() override;  // Escape

private:
    struct Parts;
    using LocalTile = LogoBrowserLogoTemplateBehaviour;

    void SelectTab(LogoBrowserTab tab);
    void CompileRecentLogos();
    void CleanInstantiatedRecentLogos();
    void OnLogoSelected(LocalTile* tile);
    void UpdateConfirmButton();

    void OnConfirmPressed();
    void ConfirmLocalLogo(LogoInfo logo);
    void Import(LogoUploadSource source);
    void Deliver(const ChosenLogo& logo, std::optional<std::string> fingerprint);
    void ComputeFingerprint(const ChosenLogo& logo);
    void SetLatestUsedLogo(std::string fingerprint);

    std::unique_ptr<Parts> m_parts;
    std::shared_ptr<ICloudSave> currentSave;
    ConfirmAction m_onConfirm;
    Action m_onCancel;
    bool m_needsPng = false;
    std::vector<engine::Ref<LocalTile>> instantiatedLocalLogos;
    engine::Ref<LocalTile> selectedLogo;
    std::string latestUsedLogo_Fingerprint;
    engine::Background m_fingerprints{1}, m_previews{3, 1};
    engine::LatestRequest m_fingerprint{this};
};

void RegisterLogoBrowserPanels();

}  // namespace ostrel
