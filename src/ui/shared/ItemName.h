// Shows an item's name below its tile, and its purpose for players who don't know its picture yet.
#pragma once

class ItemInfo;
class PanelMenuItemObject;

namespace ItemName {

enum class Use
{
    Hidden,
    WhileNew, // shows the item's purpose only the first few times that the player gets the item
    Shown
};
void Show(PanelMenuItemObject& tile, const ItemInfo& item, Use use = Use::Hidden);

}
