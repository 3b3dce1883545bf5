#pragma once
#include <functional>
#include <string>

#include "engine/core/background.h"
#include "engine/core/fields.h"
#include "engine/core/guard.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/image.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/controls/recycling_list.h"
#include "engine/ui/controls/shape.h"

namespace ostrel {

struct MessageEntry;

// An attachment with its message; pictures and PDFs get a preview.
class UIAttachmentCellView : public engine::ListCell {
public:
    std::function<void()> onDownload, onRemove;

    void SetData(const MessageEntry& row, const std::string& path, bool canDelete);

    void OnWake() override;
    void OnRecycle() override;

private:
    engine::Routine ShowPreview(std::string path);
    void ShowPicture(engine::Picture picture);

    UI_PARTS(engine::Shape, senderMark);
    UI_PARTS(engine::Label, Date, SenderInfo, Message, fileNameTitle);
    UI_PARTS(engine::Image, attachmentFileImage);
    UI_PARTS(engine::Button, downloadButton, deleteButton);
    UI_PARTS(engine::Object, attachmentPreviewNotAvailableDisclaimer, errorMissingFile);
    engine::LatestRequest m_preview{this};
    engine::Background m_reader{1};  // of the cell, which stays: ending it would wait for a large photo
};

}  // namespace ostrel
