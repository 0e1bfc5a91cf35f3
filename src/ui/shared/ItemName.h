// What a thing is called, below its tile, and what it is for: for whoever wins or buys one and doesn't know its sign
// yet.
#pragma once

class ItemInfo;
class PanelMenuItemObject;

namespace ItemName {

enum class Use
{
    Hidden,
    WhileNew, // the first few times that he gets one
    Shown
};
void Show(PanelMenuItemObject& tile, const ItemInfo& item, Use use = Use::Hidden);

}
