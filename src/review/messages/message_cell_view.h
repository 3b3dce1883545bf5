#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "engine/core/fields.h"
#include "engine/ui/controls/label.h"
#include "engine/ui/controls/recycling_list.h"
#include "engine/ui/controls/shape.h"
#include "review/messages/hyperlinks.h"

namespace ostrel {

struct MessageEntry;
class SavedataBase;

// One row of a thread.
struct MessageEntryCellData {
    std::shared_ptr<MessageEntry> Entry;
    float CellSize = 0;                   // 0 until it is measured
    float listedSize = 0;                 // what the list was told: a guess at first
    std::optional<LinkedText> text = {};  // once it has been in a cell
};

// A message in its bubble: those of the user's own side on the right. A change of status is a line in the middle.
class UIMessageCellView : public engine::ListCell {
public:
    std::function<void(const std::string& fileName)> onAttachmentClick;

    // Gives the height that it needs at that width.
    float SetData(MessageEntryCellData& row, const SavedataBase& save, float width);

    void OnWake() override;

private:
    float ShowStatusChange(const MessageEntry& entry);
    void OnLink(const std::string& id);

    UI_PARTS(engine::Shape, CellBackground, statusMark);
    UI_PARTS(engine::Label, Date, SenderInfo, Message, statusText, statusSender);
    UI_PARTS(engine::Object, statusChange);
    float widestBubble = 760;
    UI_FIELDS(widestBubble)

    std::vector<MessageLink> m_links;
};

}  // namespace ostrel
