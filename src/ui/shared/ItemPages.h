// Things page by page, six at a time, with "2/3" beside them: what may be in a loot case.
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
    /// The first page. Whoever adds something to each tile gets it with the place of what it shows.
    using Finish = std::function<void(PanelMenuItemObject& tile, size_t place)>;
    void Show(Grid& grid, Label& pageNo, std::vector<ItemInfo> items, Finish finish = {});
    /// The next one pops in. Nothing happens where there is only one.
    void Turn();
    /// Turns so many pages on, or back, around the end.
    void Go(int pages);
    size_t PageCount() const;

private:
    void ShowPage();

    std::vector<ItemInfo> m_items;
    std::vector<PanelMenuItemObject*> m_tiles; // of a grid that lives as long as this
    Ref<Grid> m_grid;
    Ref<Label> m_pageNo;
    Finish m_finish;
    size_t m_page = 0;
};
