// One reward in a list of them: an item to be earned, there for the taking, or taken.
#pragma once

#include "engine/scene/SceneObject.h"

class ItemInfo;
class PanelMenuItemObject;

class PanelMenuRewardObject : public Component
{
public:
    Ref<SceneObject> objClaimed; // the mark over it
    Ref<PanelMenuItemObject> objItem;

    void Describe(Fields& f) override;
    void EnableReward(const ItemInfo& info, bool claimed);
    /// One that is out of reach, or taken, is dark.
    void ToggleClaimed(bool claimed, bool inactive);
    void DisableReward();
};
