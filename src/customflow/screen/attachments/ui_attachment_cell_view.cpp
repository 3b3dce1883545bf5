#include "customflow/screen/attachments/ui_attachment_cell_view.h"

#include "engine/core/files/files.h"
#include "engine/core/text/text.h"
#include "engine/platform/pdf_page.h"
#include "review/pictures_to_show.h"
#include "review/save_looks.h"
#include "savedata/base/save_message_history.h"

namespace ostrel {

void UIAttachmentCellView::OnWake() {
    downloadButton->onClick.Add(this, [this] { onDownload(); });
    deleteButton->onClick.Add(this, [this] { onRemove(); });
}

void UIAttachmentCellView::SetData(const MessageEntry& row, const std::string& path, bool canDelete) {
    fileNameTitle->SetText(row.OriginalFileName.empty() ? row.AttachmentFileName : row.OriginalFileName);
    SenderInfo->SetText(SenderInfoOf(row));
    Date->SetText(SendDateOf(row));
    Message->SetText(row.Text);
    Message->GetObject().SetActive(!row.Text.empty());
    engine::BoxStyle mark = LookOfSender(SenderOf(row));
    mark.outline = engine::Theme::Self().GetColour("edge");
    mark.outlineWidth = 1;
    senderMark->SetStyle(mark);

    const bool isFileMissing = !engine::FileExists(path);
    errorMissingFile->SetActive(isFileMissing);
    attachmentPreviewNotAvailableDisclaimer->SetActive(false);
    downloadButton->GetObject().SetActive(!isFileMissing);
    deleteButton->GetObject().SetActive(canDelete);
    if (!isFileMissing) Start(ShowPreview(path));  // it ends when the cell is put aside
}

engine::Routine UIAttachmentCellView::ShowPreview(std::string path) {
    constexpr int kEdge = 400;
    co_await engine::Seconds(0.1);  // not for cells that are only measured, or rush by
    const std::string extension = engine::ToLower(engine::FileExtension(path));
    if (extension == ".pdf") {
        engine::PdfPage page(engine::ReadFileOrEmpty(path), kEdge, kEdge);
        while (!page.IsDone()) co_await engine::NextFrame();
        ShowPicture(page.TakePicture());
    } else if (extension == ".png" || extension == ".jpg" || extension == ".jpeg") {
        const auto show = [this](engine::Picture picture) { ShowPicture(std::move(picture)); };
        m_reader.Run([path] { return ReadPictureToShow(path, kEdge); }, engine::Guard(m_preview.Begin(), show));
    } else {
        ShowPicture({});
    }
}

void UIAttachmentCellView::ShowPicture(engine::Picture picture) {
    attachmentPreviewNotAvailableDisclaimer->SetActive(picture.IsEmpty());
    attachmentFileImage->SetTexture(ToTextureToShow(std::move(picture)));
}

void UIAttachmentCellView::OnRecycle() {
    m_reader.DropWaiting();
    m_preview.Drop();
    attachmentFileImage->SetTexture(nullptr);
}

}  // namespace ostrel
