#include "review/messages/message_cell_view.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/core/text/numbers.h"
#include "engine/platform/application.h"
#include "engine/platform/browser.h"
#include "engine/ui/layout.h"
#include "foundation/text_catalog.h"
#include "review/messages/message_thread.h"
#include "review/save_looks.h"
#include "savedata/base/savedata_base.h"

namespace ostrel {
namespace {

NamedAttachment AttachmentNamedIn(const MessageEntry& entry, const SavedataBase& save) {
    return {entry.AttachmentFileName, entry.IsWFStatusChange || HasAttachmentOf(entry, save)};
}

// The inbox stores its remark as a key, so that everybody reads it in their own language.
std::string ShownTextOf(const MessageEntry& entry) {
    return entry.IsWFStatusChange && entry.Text == "ACCEPTED_FROM_INBOX" ? TextOf(entry.Text) : entry.Text;
}

}  // namespace

void UIMessageCellView::OnWake() {
    Message->Get<engine::LabelLinks>()->onLink.Add(this, &UIMessageCellView::OnLink);
}

float UIMessageCellView::SetData(MessageEntryCellData& row, const SavedataBase& save, float width) {
    const MessageEntry& entry = *row.Entry;
    const bool isStatusChange = entry.IsWFStatusChange && entry.Text.empty();
    engine::Object& bubble = CellBackground->GetObject();
    bubble.SetActive(!isStatusChange);
    statusChange->SetActive(isStatusChange);
    if (isStatusChange) return ShowStatusChange(entry);

    const Sender sender = SenderOf(entry);
    if (!row.text)
        row.text = HyperlinkConvert(ShownTextOf(entry), AttachmentNamedIn(entry, save), sender == Sender::Own);
    m_links = row.text->links;
    Message->SetText(row.text->markup);
    SenderInfo->SetText(SenderInfoOf(entry));
    Date->SetText(SendDateOf(entry));
    const engine::BoxStyle& look = LookOfSender(sender);
    CellBackground->SetStyle(look);
    Message->SetColour(look.text);
    for (const auto& caption : {SenderInfo, Date}) caption->SetColour(look.text.Faded(0.72f));

    const float bubbleWidth = std::min({std::ceil(engine::WidthWish(bubble).preferred), widestBubble, width});
    const float height = engine::HeightWish(bubble, bubbleWidth).preferred;
    const glm::vec2 corner{sender == Sender::Other ? 0 : 1, 1};
    engine::Rect& rect = bubble.GetRect();
    rect.SetAnchors(corner, corner);
    rect.SetPivot(corner);
    rect.SetPosition({0, 0});
    rect.SetSizeDelta({bubbleWidth, height});
    return height;
}

float UIMessageCellView::ShowStatusChange(const MessageEntry& entry) {
    const auto from = static_cast<WorkflowStatus>(entry.WFSChangeInfo.From);
    const auto to = static_cast<WorkflowStatus>(entry.WFSChangeInfo.To);
    statusText->SetText(TextOfStatus(from) + " -> " + TextOfStatus(to));
    statusSender->SetText(SenderInfoOf(entry) + " · " + SendDateOf(entry));
    statusMark->SetStyle(LookOfStatus(to));
    return statusChange->GetRect().Size().y;
}

void UIMessageCellView::OnLink(const std::string& id) {
    const auto index = engine::ParseInt(id);
    if (!index || *index < 0 || *index >= std::ssize(m_links)) return;
    const MessageLink link = m_links[static_cast<size_t>(*index)];
    if (link.kind == MessageLink::Kind::Web) {
        engine::Log("Open link " + link.target);
        engine::Application::Current().GetBrowser().Open(link.target);
    } else if (link.kind == MessageLink::Kind::Attachment && onAttachmentClick) {
        onAttachmentClick(link.target);
    }
}

}  // namespace ostrel
