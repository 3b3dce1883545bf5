#include "kitbuilder/catalogue/product_grid.h"

#include "engine/ui/layout.h"
#include "kitbuilder/catalogue/kitbuilder_product_behaviour.h"

namespace ostrel {

void ProductGrid::Show(DatabaseController::Variants variants) {
    List().ClearAll();
    variantsToShow = std::move(variants);
    m_columns = 0;
    ArrangeRows();
}

void ProductGrid::SetTileSize(glm::vec2 size) {
    m_tileSize = size;
    m_columns = 0;
    ArrangeRows();
}

int ProductGrid::CountColumns() const {
    const engine::RecyclingList& list = List();
    const float room = GetRect().Size().x - list.padding.x - list.padding.z;
    return std::max(1, int((room + list.spacing) / (m_tileSize.x + list.spacing)));
}

void ProductGrid::ArrangeRows() {
    const int columns = CountColumns();
    if (columns == m_columns) return;
    engine::RecyclingList& list = List();
    const float position = list.VerticalPosition();
    list.ClearAll();
    m_columns = columns;
    list.SetRows((int(variantsToShow.size()) + columns - 1) / columns, m_tileSize.y, productRow,
                 [this](int index, engine::ListCell& row) { FillRow(index, row.GetObject()); });
    list.SetVerticalPosition(position);
}

void ProductGrid::FillRow(int index, engine::Object& row) {
    auto& layout = *row.Get<engine::GridLayout>();
    layout.SetColumns(m_columns);
    layout.SetCell(m_tileSize);
    layout.SetSpacing(List().spacing);
    while (row.ChildCount() < m_columns) {
        auto& tile = *engine::Instantiate(*productTemplate, row)->Get<KitbuilderProductBehaviour>();
        tile.onProductClicked.Add(this, [this](const Variant& variant) { onProductClicked.Raise(variant); });
        tile.onProductLifted.Add(this, [this](const Variant& variant) { onProductLifted.Raise(variant); });
    }
    for (int column = 0; column < row.ChildCount(); ++column) {
        const auto place = size_t(index * m_columns + column);
        const bool isUsed = column < m_columns && place < variantsToShow.size();
        row.Child(column)->SetActive(isUsed);
        if (isUsed) row.Child(column)->Get<KitbuilderProductBehaviour>()->Compile(variantsToShow[place]);
    }
}

void ProductGrid::RefreshProductPrices() {
    for (int index = List().FirstVisible(); index <= List().LastVisible(); ++index) {
        const engine::ListCell* row = List().CellOf(index);
        for (int column = 0; row && column < row->GetObject().ChildCount(); ++column)
            row->GetObject().Child(column)->Get<KitbuilderProductBehaviour>()->RefreshPrice();
    }
}

}  // namespace ostrel
