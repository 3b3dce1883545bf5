#pragma once
#include <functional>
#include <map>
#include <memory>

#include "engine/ui/controls/scroll_view.h"

namespace engine {

class RecyclingList;

// Base of the component at the top of a cell: one cell shows different rows in turn.
class ListCell : public Component {
public:
    int DataIndex() const { return m_dataIndex; }
    RecyclingList* List() const { return m_list.Get(); }
    bool IsVisible() const { return m_dataIndex >= 0; }
    virtual void OnRecycle() {}  // it stops showing its row

private:
    friend class RecyclingList;
    int m_dataIndex = -1;
    const Template* m_template = nullptr;
    Ref<RecyclingList> m_list;
};

class ListSource {
public:
    virtual ~ListSource() = default;
    virtual int GetNumberOfCells(RecyclingList& list) = 0;
    // Height of the row, or width in a horizontal list. Negative: what the cell itself wants.
    virtual float GetCellViewSize(RecyclingList& list, int dataIndex) = 0;
    // Takes a cell with list.Take(template) and fills it. Null leaves the row empty.
    virtual ListCell* GetCellView(RecyclingList& list, int dataIndex, int cellIndex) = 0;
};

// A long list with as many cells as fit on the screen.
class RecyclingList : public ScrollView {
public:
    Event<ListCell&> onVisibilityChanged;  // raised inside the call that moves or reloads the list
    Event<ListCell&> onWillRecycle;
    glm::vec4 padding{0};  // left, top, right, bottom
    float spacing = 0;

    void SetSource(ListSource* source, const Referable* owner);  // forgotten with its owner
    // For plain lists: a number of rows, one template, and what fills a cell.
    void SetRows(int count, std::shared_ptr<const Template> cell, std::function<void(int, ListCell&)> fill);

    ListCell* Take(const std::shared_ptr<const Template>& cell);
    // Asks the source for everything again. 0 shows the start, 1 the end; negative keeps the place.
    void ReloadData(float positionFactor = 0);
    void RefreshActiveCells();  // asks again for what is on the screen
    void ClearAll();

    // Every row in turn gets a cell off the screen, laid out, before the callback sees it and its height.
    void MeasureAll(const std::function<void(int dataIndex, ListCell& cell, float size)>& measured);
    bool IsReloading() const { return m_isReloading; }

    // Brings the point `cellOffset` of a row (0 its start, 1 its end) to the point `listOffset` of the view.
    void JumpToDataIndex(int dataIndex, float listOffset = 0, float cellOffset = 0, bool useSpacing = true,
                         float seconds = 0, Ease ease = Ease::QuadraticOut, std::function<void()> done = {});
    int FirstVisible() const;
    int LastVisible() const;
    ListCell* CellOf(int dataIndex) const;
    int Count() const { return static_cast<int>(m_starts.size()); }

    void OnSizeChanged() override;

protected:
    void Moved() override;
    glm::vec2 ContentSize() const override;

private:
    struct Active {
        int dataIndex;
        Ref<ListCell> cell;
    };
    bool IsAlong(bool vertical) const { return vertical != isHorizontal; }
    void UpdateCells(bool refresh);
    void Recycle(const Ref<ListCell>& cell);
    void PlaceCell(ListCell& cell, int dataIndex);
    float ViewLength() const;
    float ContentLength() const;
    float SizeOf(int dataIndex);

    ListSource* m_source = nullptr;
    Ref<Referable> m_sourceOwner;
    std::unique_ptr<ListSource> m_plainSource;
    std::vector<float> m_starts, m_sizes;
    std::vector<Active> m_active;  // in the order of the rows
    std::map<const Template*, std::vector<Ref<ListCell>>> m_pool;
    std::vector<std::shared_ptr<const Template>> m_templates;  // keeps the keys of the pool alive
    bool m_isReloading = false;
};

}  // namespace engine
