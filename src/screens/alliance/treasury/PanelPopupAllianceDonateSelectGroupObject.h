// A group of gifts for the alliance that ask the same of the player: a level, experience or loyalty points. The group's
// title says how much.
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
    /// Returns the tiles in the order of the gifts. They are dark if the player can't send them yet.
    std::vector<PanelMenuItemObject*> EnableGroup(const ItemRequestData& band, bool canSelect);
};
