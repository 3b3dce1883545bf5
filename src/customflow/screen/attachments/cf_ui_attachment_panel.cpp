#include "customflow/screen/attachments/cf_ui_attachment_panel.h"

#include "central/manager/gameplay_manager.h"
#include "central/manager/save_file_path.h"
#include "customflow/rules/attachment_rows.h"
#include "customflow/rules/vector_files.h"
#include "customflow/screen/attachments/ui_attachment_cell_view.h"
#include "customflow/screen/custom_flow_behaviour.h"
#include "engine/core/log.h"
#include "engine/platform/application.h"
#include "engine/platform/pickers.h"
#include "export/file_export.h"
#include "foundation/dialogs/dialogs.h"
#include "review/save_looks.h"

namespace ostrel {

void CFUIAttachmentPanel::OpenPanel(Action onComplete) {
    Compile();
    CSUIPanelBase::OpenPanel(std::move(onComplete));
}

void CFUIAttachmentPanel::Compile() {
    ClearDisplayedAttachments();
    m_rows = ListAttachments(*CustomFlowBehaviour::Self()->SelectedCustomBundle());
    scroller->MeasureAll([this](int, engine::ListCell&, float height) { m_heights.push_back(height); });
    scroller->ReloadData();
    const std::string wanted = std::exchange(currentSelectedAttachmentFileName, {});
    const auto row = std::ranges::find_if(m_rows, [&](const MessageEntry& each) {
        return each.AttachmentFileName == wanted || each.OriginalFileName == wanted;
    });
    if (!wanted.empty() && row != m_rows.end()) scroller->JumpToDataIndex(static_cast<int>(row - m_rows.begin()), 1, 1);
}

void CFUIAttachmentPanel::ClearDisplayedAttachments() {
    m_listing.Drop();
    scroller->ClearAll();
    m_rows.clear();
    m_heights.clear();
}

engine::ListCell* CFUIAttachmentPanel::GetCellView(engine::RecyclingList& list, int index, int) {
    const MessageEntry& row = m_rows[static_cast<size_t>(index)];
    const std::string path =
        PathOfSaveFile(*CustomFlowBehaviour::Self()->SelectedCustomBundle(), row.AttachmentFileName);
    auto* cell = static_cast<UIAttachmentCellView*>(list.Take(list.cell));
    cell->SetData(row, path, CanDelete(row));
    cell->onDownload = [this, file = ExportedFile{row.AttachmentFileName, row.OriginalFileName}] {
        DownloadAttachment(file);
    };
    cell->onRemove = [this, name = row.AttachmentFileName] { RemoveAttachment(name); };
    return cell;
}

bool CFUIAttachmentPanel::CanDelete(const MessageEntry& row) const {
    CustomFlowBehaviour& flow = *CustomFlowBehaviour::Self();
    const SavedataCustomBundle& bundle = *flow.SelectedCustomBundle();
    return SenderOf(row) == Sender::Own &&
           AttachmentsManager::CanSenderDeleteAttachmentByState(bundle, flow.Rights().user) &&
           std::ranges::none_of(VectorFilesAttached(bundle), [&](const std::string& used) {
               return IsOrKeepsVectorFile(bundle, row.AttachmentFileName, used);
           });
}

void CFUIAttachmentPanel::DownloadAttachment(const ExportedFile& file) {
    const auto onChosen = [file](std::optional<std::string> folder) {
        if (!folder) return engine::Log("CANCELED Vector Copy");
        ExportFilesOfSave(*CustomFlowBehaviour::Self()->SelectedCustomBundle(), {file}, *folder);
    };
    engine::Application::Current().GetPickers().PickFolder(engine::Guard(m_listing.Current(), onChosen));
}

void CFUIAttachmentPanel::RemoveAttachment(const std::string& storedName) {
    AskBeforeDeleting(m_listing.Current(), {"TOBEIMPLEMENTED_TITLE", "ATTACHMENT_WARNING_DELETE"}, [this, storedName] {
        CustomFlowBehaviour& flow = *CustomFlowBehaviour::Self();
        AttachmentsManager& attachments = GameplayManager::Self()->attachmentsManager;
        const auto bundle = flow.SelectedCustomBundle();
        attachments.RemoveAttachment(attachments.GetAttachmentInfoByFileName(storedName, bundle), bundle, true);
        Compile();
        flow.RefreshAttachmentTab();
    });
}

}  // namespace ostrel
