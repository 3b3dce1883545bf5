// The rows of the library's grid, and the previews on their tiles.
#include "engine/ui/interface.h"
#include "logos/browser/logo_library_scroll_view.h"
#include "logos/library/logo_library_manager.h"

namespace ostrel {

void LogoLibraryScrollView::ShowRows(std::vector<LogoRow> rows, State state) {
    m_rows = std::move(rows);
    myScroller->ReloadData();
    m_haveTilesChanged = true;
    loadingList->SetActive(state == State::Loading);
    noResultGO->SetActive(state == State::Shown && m_rows.empty());
    Select(m_selectedID);
}

float LogoLibraryScrollView::GetCellViewSize(engine::RecyclingList&, int dataIndex) {
    const glm::ivec2 screen = engine::Interface::Of(GetWorld()).Screen();
    const float spacing = screen.x > 2 * screen.y ? increasedSpacing : defaultSpacing;
    return (m_rows[static_cast<size_t>(dataIndex)].logos.empty() ? titleViewSize : cellViewSize) + spacing;
}

engine::ListCell* LogoLibraryScrollView::GetCellView(engine::RecyclingList& list, int dataIndex, int) {
    const LogoRow& row = m_rows[static_cast<size_t>(dataIndex)];
    engine::ListCell* cell = list.Take(row.logos.empty() ? titleCellViewContainer : logoCellViewContainer);
    engine::Object& view = cell->GetObject();
    if (row.logos.empty()) {
        view.Get<UI_Text>()->SetText(row.title);
        return cell;
    }
    while (view.ChildCount() < numberOfCellsPerRow) {
        Tile* tile = engine::Instantiate(*logoCellView, view)->Get<Tile>();
        tile->confirmButton = confirmButton;
        tile->onSelected = [this, tile] { Select(tile->Logo()->id); };
    }
    for (int i = 0; i < view.ChildCount(); ++i) {
        Tile& tile = *view.Child(i)->Get<Tile>();
        tile.Compile(i < std::ssize(row.logos) ? row.logos[static_cast<size_t>(i)] : nullptr);
        tile.SetSelected(tile.Logo() && tile.Logo()->id == m_selectedID);
    }
    return cell;
}

std::vector<LogoLibraryScrollView::Tile*> LogoLibraryScrollView::VisibleTiles() const {
    std::vector<Tile*> tiles;
    for (int index = myScroller->FirstVisible(); index >= 0 && index <= myScroller->LastVisible(); ++index) {
        const engine::ListCell* row = myScroller->CellOf(index);
        for (int i = 0; row && i < row->GetObject().ChildCount(); ++i)
            if (Tile* tile = row->GetObject().Child(i)->Get<Tile>(); tile && tile->Logo()) tiles.push_back(tile);
    }
    return tiles;
}

void LogoLibraryScrollView::Select(std::string logoID) {
    m_selectedID = std::move(logoID);
    for (Tile* tile : VisibleTiles()) tile->SetSelected(tile->Logo()->id == m_selectedID);
    onSelectionChanged.Raise();
}

LogoDataPtr LogoLibraryScrollView::Selected() const {
    for (const LogoRow& row : m_rows)
        for (const LogoDataPtr& logo : row.logos)
            if (logo->id == m_selectedID) return logo;
    return nullptr;
}

// --- previews

void LogoLibraryScrollView::OnFrame() {
    if (std::exchange(m_haveTilesChanged, false)) UpdatePreviews();
}

// A few at a time, so that those on the screen never wait behind all that were scrolled past.
void LogoLibraryScrollView::UpdatePreviews() {
    constexpr size_t kMostAwaited = 8;
    LogoLibraryManager& library = *LogoLibraryManager::Self();
    std::set<std::string> visible;
    for (Tile* tile : VisibleTiles()) {
        const std::string& id = *visible.insert(tile->Logo()->id).first;
        if (!tile->AwaitsPreview() || m_awaitedPreviews.size() >= kMostAwaited) continue;
        if (!m_awaitedPreviews.insert(id).second) continue;
        library.GetLogoPreview(id, library.DefaultPreviewQuality(),
                               Guard(m_visit.Current(), [this, id](const auto& preview) { TakePreview(id, preview); }));
    }
    std::erase_if(m_heldPreviews, [&](const std::string& id) {
        if (visible.contains(id)) return false;
        if (library.SearchLogoDataById(id)) library.DestroyLogoPreviewByID(id);
        return true;
    });
}

void LogoLibraryScrollView::TakePreview(const std::string& id, const engine::Shared<engine::Texture>& preview) {
    m_awaitedPreviews.erase(id);
    m_heldPreviews.insert(id);
    for (Tile* tile : VisibleTiles())
        if (tile->Logo()->id == id) tile->ShowPreview(preview);
    m_haveTilesChanged = true;
}

}  // namespace ostrel
