#pragma once
#include <functional>
#include <string>

#include "accounts/sync/cloud_sync_conflict.h"
#include "accounts/sync/services.h"
#include "engine/core/fields.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/group.h"
#include "engine/ui/pointer.h"
#include "foundation/widgets/ui_button.h"
#include "foundation/widgets/ui_text.h"

namespace ostrel {

// Two copies of a save side by side, and the question which of them stays; then whether the user is sure. There is no
// way out but an answer: until then neither copy travels.
class ModalConflict : public engine::Component, public IConflictDialog, public engine::TakesCancel {
public:
    void ShowModalConflict(const CloudSyncConflict& conflict, std::function<void()> keepLocal,
                           std::function<void(bool doBackup)> keepRemote) override;
    const CloudSyncConflict& getCurrentConflict() const { return m_conflict; }
    void Close() override;

    void OnWake() override;
    bool OnCancel() override;  // back from the confirmation

    float ShowHideTime = 0.15f;
    float inputDisableTime = 0.3f;  // a tap meant for what lay there before does not answer

private:
    enum class View { Choice, KeepLocal, KeepRemote };
    void Show(View view, bool isInsteadOfLocal = false);  // which the user wanted, and cannot have
    void FillColumns();
    void Press(View chosen);
    void Confirm();
    bool OffersBackup(bool isInsteadOfLocal) const;

    CloudSyncConflict m_conflict;
    std::function<void()> onKeepLocal;
    std::function<void(bool)> onKeepRemote;
    View m_view = View::Choice;
    bool CanInteract = false;
    engine::RoutineHandle m_gate;

    struct Column {
        engine::Ref<UI_Text> name, status, user, device, date, version;
    };
    UI_PARTS(engine::Group, CG);
    UI_PARTS(engine::Object, ConflictMessagesContainer, ConflictConfirmContainer);
    UI_PARTS(UI_Text, TitleText, confirmationMessageText);
    UI_PARTS(UI_Text, savenameLocalText, statusLocalText, userLocalText, deviceLocalText, dateLocalText,
             syncVersionLocalText);
    UI_PARTS(UI_Text, savenameRemoteText, statusRemoteText, userRemoteText, deviceRemoteText, dateRemoteText,
             syncVersionRemoteText);
    UI_PARTS(UI_ButtonBase, LocalButton, RemoteButton);
    UI_PARTS(engine::Toggle, backupToggle);
};

void RegisterSyncPanels();

}  // namespace ostrel
