#include "ui/shared/ItemPages.h"

#include "engine/ui/Widgets.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/Rows.h"

#include <algorithm>

size_t ItemPages::PageCount() const { return (m_items.size() + m_perPage - 1) / m_perPage; }

void ItemPages::Show(Grid& grid, Label& pageNo, std::vector<ItemInfo> items, Finish finish)
{
    constexpr size_t perPage = 6;
    m_pageNo = pageNo;
    m_finish = std::move(finish);
    Fill(grid, std::move(items), perPage);
}

void ItemPages::ShowOne(Grid& grid, std::vector<ItemInfo> items) { Fill(grid, std::move(items), 1); }

void ItemPages::Fill(Grid& grid, std::vector<ItemInfo> items, size_t perPage)
{
    m_grid = grid;
    m_items = std::move(items);
    m_perPage = perPage;
    m_tiles = Rows::MakeRows<PanelMenuItemObject>(grid, "03_UI_Assets/Prefabs/Menu/PanelMenuItemObject",
                                                  std::min(m_items.size(), perPage));
    for (PanelMenuItemObject* tile : m_tiles) tile->InitItem(false);
    m_page = 0;
    ShowPage();
}

void ItemPages::ShowPage()
{
    for (size_t i = 0; i < m_tiles.size(); ++i) {
        const size_t place = m_page * m_perPage + i;
        if (place >= m_items.size()) {
            m_tiles[i]->DisableItem();
            continue;
        }
        m_tiles[i]->EnableItem(m_items[place], false);
        if (m_finish) m_finish(*m_tiles[i], place);
    }
    m_grid->Reposition();
    if (m_pageNo) m_pageNo->SetText(PageCount() > 1 ? Text::Format("{0}/{1}", m_page + 1, PageCount()) : "");
}

void ItemPages::TurnPages(int pages)
{
    const int count = static_cast<int>(PageCount());
    if (count < 2) return;
    m_page = static_cast<size_t>((static_cast<int>(m_page) + pages % count + count) % count);
    ShowPage();
}

void ItemPages::TurnToNextPage()
{
    constexpr float seconds = 0.25f, between = 0.05f, small = 0.3f;
    if (PageCount() < 2) return;
    TurnPages(1);
    for (size_t i = 0; i < m_tiles.size(); ++i) {
        m_tiles[i]->Object().SetLocalScale(Vec3(small));
        TweenScale::Begin(m_tiles[i]->Object(), seconds + between * static_cast<float>(i), Vec3(1.0f),
                          {.ease = Ease::BackOut});
    }
}
