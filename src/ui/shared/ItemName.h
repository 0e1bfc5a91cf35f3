// What a thing is called, below its tile: for whoever has won one and doesn't know its sign yet.
#pragma once

class ItemInfo;
class PanelMenuItemObject;

namespace ItemName {

void Show(PanelMenuItemObject& tile, const ItemInfo& item);

}
