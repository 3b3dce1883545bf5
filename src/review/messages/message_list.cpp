#include "review/messages/message_list.h"

#include <algorithm>

#include "engine/core/world.h"
#include "savedata/base/savedata_base.h"

namespace ostrel {
namespace {

constexpr float kGuessedHeight = 96;
constexpr double kMeasuringMilliseconds = 4;  // of each frame

}  // namespace

void MessageList::OnWake() {
    List().SetSource(this, this);
    List().onScrolled.Add(this, [this] {
        if (!m_isMoving) onScrolled.Raise();
    });
}

void MessageList::Show(std::shared_ptr<SavedataBase> save, int firstRow) {
    List().ClearAll();
    m_save = std::move(save);
    m_rows.clear();
    if (m_save && m_save->MessageHistory)
        for (const auto& message : m_save->MessageHistory->MessageList) m_rows.push_back({message});
    m_nextToMeasure = 0;
    m_measuredWidth = RowWidth();
    Reload(std::min(firstRow, static_cast<int>(m_rows.size()) - 1), 0);
}

float MessageList::GetCellViewSize(engine::RecyclingList&, int index) {
    MessageEntryCellData& row = m_rows[static_cast<size_t>(index)];
    return row.listedSize = row.CellSize > 0 ? row.CellSize : kGuessedHeight;
}

engine::ListCell* MessageList::GetCellView(engine::RecyclingList& list, int index, int) {
    auto* cell = static_cast<UIMessageCellView*>(list.Take(list.cell));
    cell->onAttachmentClick = [this](const std::string& fileName) { onAttachmentClick.Raise(fileName); };
    MessageEntryCellData& row = m_rows[static_cast<size_t>(index)];
    row.CellSize = cell->SetData(row, *m_save, RowWidth());
    return cell;
}

void MessageList::OnFrame() {
    if (m_nextToMeasure >= m_rows.size()) return;
    const engine::Clock& clock = GetWorld().GetClock();
    const double end = clock.WorkMilliseconds() + kMeasuringMilliseconds;
    do Measure(m_rows[m_nextToMeasure++]);
    while (m_nextToMeasure < m_rows.size() && clock.WorkMilliseconds() < end);

    // The list learns the true sizes at the end, and earlier when the user has scrolled to rows that it only guessed.
    const int first = std::max(0, List().FirstVisible());
    const auto isGuessed = [](const MessageEntryCellData& row) { return row.listedSize != row.CellSize; };
    const bool mustReload = m_nextToMeasure == m_rows.size()
                                ? std::ranges::any_of(m_rows, isGuessed)
                                : std::any_of(m_rows.begin() + first, m_rows.begin() + (LastVisible() + 1), isGuessed);
    if (mustReload) Reload(first, List().Offset().y - StartOf(first));
}

void MessageList::OnSizeChanged() {
    if (m_save && RowWidth() != m_measuredWidth) Show(m_save, List().FirstVisible());
}

float MessageList::RowWidth() const {
    return GetRect().Size().x - List().padding.x - List().padding.z;
}

void MessageList::Measure(MessageEntryCellData& row) {
    if (row.CellSize > 0) return;
    if (!m_yardstick) m_yardstick = List().cell->Build(GetObject())->Get<UIMessageCellView>();
    row.CellSize = m_yardstick->SetData(row, *m_save, RowWidth());
}

// A screenful: near the end of the thread, rows before that one show, too.
void MessageList::MeasureAround(int index) {
    const int count = static_cast<int>(m_rows.size());
    float room = GetRect().Size().y;
    const auto take = [&](int each) {
        MessageEntryCellData& row = m_rows[static_cast<size_t>(each)];
        Measure(row);
        room -= row.CellSize;
    };
    for (int after = index; after < count && room > 0; ++after) take(after);
    for (int before = index - 1; before >= 0 && room > 0; --before) take(before);
}

float MessageList::StartOf(int index) const {
    float start = 0;
    for (int i = 0; i < index; ++i) start += m_rows[static_cast<size_t>(i)].listedSize + List().spacing;
    return start;
}

void MessageList::Reload(int anchorRow, float scrolledPastIt) {
    anchorRow = std::max(0, anchorRow);
    MeasureAround(anchorRow);
    for (int i = 0; i < static_cast<int>(m_rows.size()); ++i) GetCellViewSize(List(), i);
    const float length =
        StartOf(static_cast<int>(m_rows.size())) - List().spacing + List().padding.y + List().padding.w;
    const float room = length - GetRect().Size().y;
    m_isMoving = true;
    List().ReloadData(room > 0 ? std::clamp((StartOf(anchorRow) + scrolledPastIt) / room, 0.0f, 1.0f) : 0);
    m_isMoving = false;
}

}  // namespace ostrel
