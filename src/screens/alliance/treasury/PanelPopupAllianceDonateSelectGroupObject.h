// Gifts that one may send from a certain level on, or for as much experience or loyalty, below a title that says so.
#pragma once

#include "engine/scene/Component.h"

#include <vector>

class Grid;
class Label;
class PanelMenuItemObject;
struct ItemRequestData;

class PanelPopupAllianceDonateSelectGroupObject : public Component
{
public:
    Ref<Label> labelTitle;
    Ref<Grid> gridGroup;

    void Describe(Fields& f) override;
    /// Returns the tiles, in the order of the gifts. They are dark while the player can't send any.
    std::vector<PanelMenuItemObject*> EnableGroup(const ItemRequestData& band, bool canSelect);
};
