// Shows items page by page, such as the possible contents of a loot case: six at a time, with "2/3" beside them, or a
// single large one.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/ItemInfo.h"

#include <functional>
#include <vector>

class Grid;
class Label;
class PanelMenuItemObject;

class ItemPages
{
public:
    /// Called for each tile with the index of its item, so that it can add something to the tile.
    using Finish = std::function<void(PanelMenuItemObject& tile, size_t place)>;
    void Show(Grid& grid, Label& pageNo, std::vector<ItemInfo> items, Finish finish = {});
    void ShowOne(Grid& grid, std::vector<ItemInfo> items);
    /// Shows the next page. Does nothing if there is only one.
    void TurnToNextPage();
    /// Turns by this many pages, forward or back. After the last page comes the first.
    void TurnPages(int pages);
    size_t PageCount() const;
    /// The first item of the present page; null if there are no items.
    const ItemInfo* Shown() const { return m_items.empty() ? nullptr : &m_items[m_page * m_perPage]; }

private:
    void Fill(Grid& grid, std::vector<ItemInfo> items, size_t perPage);
    void ShowPage();

    std::vector<ItemInfo> m_items;
    std::vector<PanelMenuItemObject*> m_tiles; // the tiles in the grid
    Ref<Grid> m_grid;
    Ref<Label> m_pageNo; // absent: pages have no numbers
    Finish m_finish;
    size_t m_page = 0, m_perPage = 1;
};
