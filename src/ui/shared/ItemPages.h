// Shows items page by page, six at a time, with "2/3" beside them, such as the possible contents of a loot case.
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
    /// Shows the first page. `finish` is called for each tile with the index of its item, and can add something to the
    /// tile.
    using Finish = std::function<void(PanelMenuItemObject& tile, size_t place)>;
    void Show(Grid& grid, Label& pageNo, std::vector<ItemInfo> items, Finish finish = {});
    /// Shows the next page. Does nothing if there is only one.
    void Turn();
    /// Goes forward or back by this many pages, as if they were a circle.
    void Go(int pages);
    size_t PageCount() const;

private:
    void ShowPage();

    std::vector<ItemInfo> m_items;
    std::vector<PanelMenuItemObject*> m_tiles; // the tiles of the grid, which must exist as long as this object
    Ref<Grid> m_grid;
    Ref<Label> m_pageNo;
    Finish m_finish;
    size_t m_page = 0;
};
