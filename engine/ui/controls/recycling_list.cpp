#include "engine/ui/controls/recycling_list.h"

#include "engine/ui/interface.h"
#include "engine/ui/layout.h"

namespace engine {

class RecyclingList::PlainSource : public ListSource {
public:
    int count = 0;
    float size = 0;
    std::shared_ptr<const Template> cell;
    std::function<void(int, ListCell&)> fill;
    int GetNumberOfCells(RecyclingList&) override { return count; }
    float GetCellViewSize(RecyclingList&, int) override { return size; }
    ListCell* GetCellView(RecyclingList& list, int dataIndex, int) override {
        ListCell* taken = list.Take(cell);
        if (taken) fill(dataIndex, *taken);
        return taken;
    }
};

void RecyclingList::SetSource(ListSource* source, const Referable* owner) {
    m_source = source;
    m_sourceOwner = const_cast<Referable*>(owner);
    if (m_plainSource.get() != source) m_plainSource.reset();
}

void RecyclingList::SetRows(int count, float size, std::shared_ptr<const Template> cell,
                            std::function<void(int, ListCell&)> fill) {
    auto source = std::make_unique<PlainSource>();
    source->count = count;
    source->size = size;
    source->cell = std::move(cell);
    source->fill = std::move(fill);
    m_plainSource = std::move(source);
    SetSource(m_plainSource.get(), this);
    ReloadData(-1);
}

// The keyboard's focus lies in a cell, but means a row: it stays with that one, or ends.
Ref<ListCell> RecyclingList::TakeFree(const std::shared_ptr<const Template>& cell) {
    auto& free = m_pool[cell];
    std::erase_if(free, [](const Ref<ListCell>& one) { return !one; });
    if (free.empty()) return {};
    Focus& focus = Interface::Of(GetWorld()).GetFocus();
    const auto hasFocus = [&](const Ref<ListCell>& one) { return focus.IsIn(one->GetObject()); };
    auto best = std::ranges::find_if(free, [&](const auto& one) { return one->m_lastIndex == m_nextIndex; });
    if (best == free.end()) best = std::ranges::find_if_not(free, hasFocus);
    if (best == free.end()) best = free.begin();
    const Ref<ListCell> taken = *best;
    free.erase(best);
    if (taken->m_lastIndex != m_nextIndex && hasFocus(taken)) focus.Select(nullptr);
    return taken;
}

ListCell* RecyclingList::Take(const std::shared_ptr<const Template>& cell) {
    if (!cell) return nullptr;
    Ref<ListCell> taken = TakeFree(cell);
    if (!taken) {
        Object* object = cell->Build(Content());
        if (!object) return nullptr;
        taken = object->Get<ListCell>();
        if (!taken) taken = object->Add<ListCell>();
        taken->m_template = cell;
        taken->m_list = this;
    }
    taken->m_dataIndex = m_nextIndex;
    taken->GetObject().SetActive(true);
    return taken.Get();
}

Ref<ListCell> RecyclingList::MakeCell(int dataIndex, int cellIndex) {
    m_nextIndex = dataIndex;
    Ref<ListCell> cell = Source()->GetCellView(*this, dataIndex, cellIndex);
    m_nextIndex = -1;
    return cell;
}

void RecyclingList::Recycle(const Ref<ListCell>& cell) {
    if (!cell) return;
    onWillRecycle.Raise(*cell);
    if (cell) cell->OnRecycle();
    if (!cell) return;
    cell->m_lastIndex = std::exchange(cell->m_dataIndex, -1);
    cell->GetObject().SetActive(false);
    m_pool[cell->m_template].push_back(cell);
}

void RecyclingList::RecycleAll() {
    const auto active = std::exchange(m_active, {});
    for (const Active& entry : active) {
        Recycle(entry.cell);
        if (entry.cell) onVisibilityChanged.Raise(*entry.cell);
    }
}

void RecyclingList::ReadSizes() {
    ++m_generation;
    ListSource* source = Source();
    const int count = source ? source->GetNumberOfCells(*this) : 0;
    m_starts.clear();
    m_sizes.clear();
    float at = IsHorizontal() ? padding.x : padding.y;
    for (int i = 0; i < count; ++i) {
        m_starts.push_back(at);
        m_sizes.push_back(source->GetCellViewSize(*this, i));
        at += m_sizes.back() + (i + 1 < count ? spacing : 0);
    }
    at += IsHorizontal() ? padding.z : padding.w;
    Rect& content = Content().GetRect();
    IsHorizontal() ? content.SetWidth(at) : content.SetHeight(at);
}

void RecyclingList::ReloadData(float positionFactor) {
    const bool wasReloading = std::exchange(m_isReloading, true);
    RecycleAll();
    ReadSizes();
    const bool wasUpdating = std::exchange(m_isUpdating, true);  // one update at the end is enough
    SetOffset(positionFactor < 0 ? Offset() : Room() * std::min(positionFactor, 1.0f));
    m_isUpdating = wasUpdating;
    UpdateCells();
    m_isReloading = wasReloading;
    MarkLayout();
}

void RecyclingList::RefreshActiveCells() {
    RecycleAll();
    UpdateCells();
}

void RecyclingList::ClearAll() {
    RecycleAll();
    ++m_generation;
    m_starts.clear();
    m_sizes.clear();
    Rect& content = Content().GetRect();
    IsHorizontal() ? content.SetWidth(0) : content.SetHeight(0);
    SetOffset({0, 0});
}

void RecyclingList::Moved() {
    UpdateCells();
}

void RecyclingList::PlaceCell(ListCell& cell, float start, float size) const {
    Rect& rect = cell.GetRect();
    if (IsHorizontal()) {
        rect.SetAnchors({0, 0}, {0, 1});
        rect.SetMargins(start, padding.y, -start - size, padding.w);
    } else {
        rect.SetAnchors({0, 1}, {1, 1});
        rect.SetMargins(padding.x, start, padding.z, -start - size);
    }
}

// Whoever is called on the way may reload the list, or destroy it.
void RecyclingList::UpdateCells() {
    if (m_isUpdating || !Source()) return;
    const Ref<RecyclingList> self = this;
    unsigned generation;
    do {
        m_isUpdating = true;
        generation = m_generation;
        const float from = Along(Offset()), to = from + Along(GetRect().Size());
        const auto hasChanged = [&] { return !self || m_generation != generation; };
        DropUnseen(from, to, hasChanged);
        if (!hasChanged()) AddSeen(from, to, hasChanged);
        if (!self) return;
        m_isUpdating = false;
    } while (m_generation != generation);
}

void RecyclingList::DropUnseen(float from, float to, const std::function<bool()>& hasChanged) {
    std::vector<Ref<ListCell>> unseen;
    std::erase_if(m_active, [&](const Active& entry) {
        const auto i = static_cast<size_t>(entry.dataIndex);
        if (entry.cell && i < m_starts.size() && m_starts[i] < to && m_starts[i] + m_sizes[i] > from) return false;
        unseen.push_back(entry.cell);
        return true;
    });
    for (const auto& cell : unseen) {
        Recycle(cell);
        if (hasChanged()) return;
        if (cell) onVisibilityChanged.Raise(*cell);
        if (hasChanged()) return;
    }
}

void RecyclingList::AddSeen(float from, float to, const std::function<bool()>& hasChanged) {
    // From the last row that starts above the edge.
    const auto first = std::upper_bound(m_starts.begin(), m_starts.end(), from);
    size_t i = first == m_starts.begin() ? 0 : static_cast<size_t>(first - m_starts.begin()) - 1;
    for (; i < m_starts.size() && m_starts[i] < to; ++i) {
        const int dataIndex = static_cast<int>(i);
        if (m_starts[i] + m_sizes[i] <= from || CellOf(dataIndex)) continue;
        const auto place = std::find_if(m_active.begin(), m_active.end(),
                                        [&](const Active& entry) { return entry.dataIndex > dataIndex; });
        const auto position = place - m_active.begin();
        const Ref<ListCell> cell = MakeCell(dataIndex, static_cast<int>(position));
        if (hasChanged()) {
            Recycle(cell);
            return;
        }
        if (!cell) continue;
        PlaceCell(*cell, m_starts[i], m_sizes[i]);
        m_active.insert(m_active.begin() + position, {dataIndex, cell});
        onVisibilityChanged.Raise(*cell);
        if (hasChanged()) return;
    }
    // Tab goes through the children in their order.
    for (size_t place = 0; place < m_active.size(); ++place)
        if (const auto& cell = m_active[place].cell) cell->GetObject().SetChildIndex(static_cast<int>(place));
}

void RecyclingList::MeasureAll(const std::function<void(int, ListCell&, float)>& measured) {
    ListSource* source = Source();
    if (!source) return;
    const bool wasReloading = std::exchange(m_isReloading, true);
    const int count = source->GetNumberOfCells(*this);
    for (int i = 0; i < count; ++i) {
        const Ref<ListCell> cell = MakeCell(i, 0);
        if (!cell) continue;
        PlaceCell(*cell, 0, Along(cell->GetRect().Size()));
        Object& object = cell->GetObject();
        RebuildLayoutNow(object);
        const Wish wish =
            IsHorizontal() ? engine::WidthWish(object) : engine::HeightWish(object, cell->GetRect().Size().x);
        measured(i, *cell, std::max({wish.minimum, wish.preferred, 0.0f}));
        Recycle(cell);
    }
    m_isReloading = wasReloading;
}

void RecyclingList::JumpToDataIndex(int dataIndex, float listOffset, float cellOffset, bool useSpacing, float seconds,
                                    Ease ease, std::function<void()> done) {
    if (m_starts.empty()) return;
    const auto index = static_cast<size_t>(std::clamp(dataIndex, 0, Count() - 1));
    const float extra = useSpacing ? spacing : 0;
    const float view = Along(GetRect().Size());
    const float place = m_starts[index] - extra / 2 + (m_sizes[index] + extra) * cellOffset - view * listOffset;
    const glm::vec2 target = IsHorizontal() ? glm::vec2{place, 0} : glm::vec2{0, place};
    if (seconds > 0) {
        ScrollToOffset(target, seconds, ease, std::move(done));
        return;
    }
    const bool wasReloading = std::exchange(m_isReloading, true);
    SetOffset(target);
    m_isReloading = wasReloading;
    if (done) done();
}

ListCell* RecyclingList::CellOf(int dataIndex) const {
    for (const Active& entry : m_active)
        if (entry.dataIndex == dataIndex) return entry.cell.Get();
    return nullptr;
}

namespace {
class MadeTemplate : public Template {
public:
    MadeTemplate(std::string name, std::function<void(Object&)> build)
        : m_name(std::move(name)), m_build(std::move(build)) {}
    Object* Build(Object& parent) const override {
        Object* object = parent.AddChild(m_name, false);
        object->AddRect();
        m_build(*object);
        return object;
    }

private:
    std::string m_name;
    std::function<void(Object&)> m_build;
};
}  // namespace

std::shared_ptr<const Template> MakeTemplate(std::string name, std::function<void(Object&)> build) {
    return std::make_shared<MadeTemplate>(std::move(name), std::move(build));
}

}  // namespace engine
