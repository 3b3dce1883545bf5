#pragma once
#include <functional>
#include <string>

#include "accounts/sync/cloud_sync_conflict.h"
#include "engine/core/fields.h"
#include "engine/core/tween.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/group.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// Two copies of a save side by side, and the question which of them stays; then whether the user is sure.
class ModalConflict : public engine::Component {
public:
    using Action = std::function<void()>;
    using BackupAction = std::function<void(bool doBackup)>;

    static ModalConflict* Self();
    static ModalConflict* Create(engine::Object& scene);  // on a canvas of its own

    void ShowModalConflict(CloudSyncConflict conflict, Action keepLocal, BackupAction keepRemote);
    const CloudSyncConflict& getCurrentConflict() const { return m_conflict; }
    bool IsShown() const { return m_isShown; }
    void Close();  // unanswered

    void OnWake() override;

    float ShowHideTime = 0.15f;
    float inputDisableTime = 0.3f;  // a tap meant for what lay there before does not answer

private:
    enum class View { Choice, KeepLocal, KeepRemote };
    void Show(View view);
    void OnLocalPressed();
    void OnRemotePressed();
    bool OffersBackup() const;

    CloudSyncConflict m_conflict;
    Action m_keepLocal;
    BackupAction m_keepRemote;
    View m_view = View::Choice;
    bool m_isShown = false;
    bool m_canInteract = false;
    engine::RoutineHandle m_gate;

    engine::Ref<engine::Group> CG;
    engine::Ref<engine::Object> MainPanel, ConflictMessagesContainer, ConflictConfirmContainer;
    engine::Ref<UI_Text> TitleText, confirmationMessageText;
    engine::Ref<UI_Text> savenameLocalText, statusLocalText, userLocalText, deviceLocalText, dateLocalText,
        syncVersionLocalText;
    engine::Ref<UI_Text> savenameRemoteText, statusRemoteText, userRemoteText, deviceRemoteText, dateRemoteText,
        syncVersionRemoteText;
    engine::Ref<UI_ButtonBase> LocalButton, RemoteButton;
    engine::Ref<engine::Toggle> backupToggle;
    UI_FIELDS(CG, MainPanel, ConflictMessagesContainer, ConflictConfirmContainer, TitleText, confirmationMessageText,
              savenameLocalText, statusLocalText, userLocalText, deviceLocalText, dateLocalText, syncVersionLocalText,
              savenameRemoteText, statusRemoteText, userRemoteText, deviceRemoteText, dateRemoteText,
              syncVersionRemoteText, LocalButton, RemoteButton, backupToggle)
};

void RegisterSyncPanels();

}  // namespace ostrel
