// What a thing is called, below its tile: for whoever wins or buys one and doesn't know its sign yet.
#pragma once

class ItemInfo;
class PanelMenuItemObject;

namespace ItemName {

void Show(PanelMenuItemObject& tile, const ItemInfo& item);

}
