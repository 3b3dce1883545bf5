#include "review/cloud_sync_status_icon_behaviour.h"

#include "accounts/sync_state/save_sync_state.h"
#include "engine/core/log.h"
#include "engine/ui/theme.h"
#include "savedata/preview_save_data.h"

namespace ostrel {

namespace {

constexpr float kTurn = 100;  // degrees a second

struct Look {
    const char* icon;
    const char* colour;
};
Look LookOf(SaveUISyncStatus status) {
    switch (status) {
        case SaveUISyncStatus::Disabled:
            return {"cloud-outline-off", "stone"};
        case SaveUISyncStatus::Synced:
            return {"check", "good"};
        case SaveUISyncStatus::Syncing:
            return {"sync", "accent"};
        case SaveUISyncStatus::LocalChanges:
            return {"arrow-up", "slate"};
        case SaveUISyncStatus::Error:
            return {"alert", "bad"};
        case SaveUISyncStatus::ToDownload:
        case SaveUISyncStatus::Downloading:
            return {"arrow-down", "accent"};
        default:
            return {"", "ink"};
    }
}

}  // namespace

SaveSyncState* GetSyncState() {
    static engine::Ref<SaveSyncState> s_found;
    if (!s_found)
        if (auto* world = engine::World::CurrentOrNull()) s_found = world->FindFirst<SaveSyncState>();
    return s_found.Get();
}

void CloudSyncStatusIconBehaviour::OnWake() {
    mark->onClick.AddPersistent(this, [this] { OnRetrySyncButtonPressed(); });
    if (currentStatus == SaveUISyncStatus::None) GetObject().SetActive(false);  // a status can be there before this
}

void CloudSyncStatusIconBehaviour::Show(const char* name, const char* colour) {
    GetObject().SetActive(*name != 0);
    icon->SetName(name);
    icon->SetColour(engine::Theme::Self().GetColour(colour));
    icon->GetRect().SetRotation(0);
    ring->GetObject().SetActive(currentStatus == SaveUISyncStatus::Downloading);
}

void CloudSyncStatusIconBehaviour::SetStatus(std::shared_ptr<ICloudSave> save, SaveUISyncStatus status,
                                             bool enableRetrySyncButton) {
    currentStatus = status;
    _save = std::move(save);
    _previewSaveData = nullptr;
    const Look look = LookOf(status);
    Show(look.icon, look.colour);
    mark->takesHits = enableRetrySyncButton && status == SaveUISyncStatus::Error;
}

void CloudSyncStatusIconBehaviour::SetStatus(std::shared_ptr<PreviewSaveData> preview, SaveUISyncStatus status,
                                             engine::Image* picture) {
    currentStatus = status;
    _save = nullptr;
    _previewSaveData = std::move(preview);
    m_picture = picture;
    const Look look = LookOf(status);
    Show(look.icon, look.colour);
    mark->takesHits = false;
    ring->SetProgress(0);
}

void CloudSyncStatusIconBehaviour::SetDownloadErrorStatus() {
    currentStatus = SaveUISyncStatus::None;
    _previewSaveData = nullptr;
    Show("close", "bad");
}

void CloudSyncStatusIconBehaviour::OnFrame() {
    if (currentStatus == SaveUISyncStatus::Syncing)
        icon->GetRect().SetRotation(icon->GetRect().Rotation() - kTurn * GetWorld().GetClock().Delta());
    if (currentStatus != SaveUISyncStatus::Downloading || !_previewSaveData) return;
    auto* sync = GetSyncState();
    if (!sync) return;
    const int all = std::max(1, sync->GetDownloadingPreviewSaveDataStatus(_previewSaveData->SaveID));
    const int done = sync->GetProcessedPreviewSaveDataFiles(_previewSaveData->SaveID);
    const float progress = std::clamp(static_cast<float>(done) / static_cast<float>(all), 0.0f, 1.0f);
    ring->SetProgress(progress);
    if (m_picture) m_picture->SetFillAmount(progress, engine::Image::Sweep::Horizontal);
}

void CloudSyncStatusIconBehaviour::OnRetrySyncButtonPressed() {
    engine::Log("OnSyncIcon pressed");
    if (currentStatus != SaveUISyncStatus::Error) return engine::Log("Cannot retry sync for save not in Error state");
    SetStatus(_save, SaveUISyncStatus::Syncing, true);
    if (auto* sync = ISynchronisation::Find()) sync->SyncUserSavedata();
}

}  // namespace ostrel
