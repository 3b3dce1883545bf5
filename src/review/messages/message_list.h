#pragma once
#include <memory>
#include <vector>

#include "engine/core/event.h"
#include "review/messages/message_cell_view.h"

namespace ostrel {

// On a list: the messages of a save. A long thread opens at once: rows are measured where the user looks, the others
// over the following frames, and what is on the screen stays where it is meanwhile.
class MessageList : public engine::Component, public engine::ListSource {
public:
    engine::Event<const std::string&> onAttachmentClick;
    engine::Event<> onScrolled;  // by the user

    // Begins with that row at the top, as far as the thread's end allows. Without a save it is empty.
    void Show(std::shared_ptr<SavedataBase> save, int firstRow = 0);
    int LastVisible() const { return List().LastVisible(); }

    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(m_rows.size()); }
    float GetCellViewSize(engine::RecyclingList&, int index) override;
    engine::ListCell* GetCellView(engine::RecyclingList&, int index, int) override;

    void OnWake() override;
    void OnFrame() override;
    void OnSizeChanged() override;

private:
    engine::RecyclingList& List() const { return *Get<engine::RecyclingList>(); }
    float RowWidth() const;
    void Measure(MessageEntryCellData& row);
    void MeasureAround(int index);
    float StartOf(int index) const;
    void Reload(int anchorRow, float scrolledPastIt);

    std::shared_ptr<SavedataBase> m_save;
    std::vector<MessageEntryCellData> m_rows;
    engine::Ref<UIMessageCellView> m_yardstick;  // a cell that nobody sees
    size_t m_nextToMeasure = 0;
    float m_measuredWidth = 0;
    bool m_isMoving = false;  // not by the user
};

}  // namespace ostrel
