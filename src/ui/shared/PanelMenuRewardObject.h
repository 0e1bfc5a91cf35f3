// A reward in a list: still to be earned, ready to be claimed, or claimed.
#pragma once

#include "engine/scene/SceneObject.h"

class ItemInfo;
class PanelMenuItemObject;

class PanelMenuRewardObject : public Component
{
public:
    Ref<SceneObject> objClaimed; // the mark on a claimed reward
    Ref<PanelMenuItemObject> objItem;

    void Describe(Fields& f) override;
    void EnableReward(const ItemInfo& info, bool claimed);
    /// Shows whether the reward was claimed. `inactive` dims a reward that is out of reach or has been claimed.
    void ToggleClaimed(bool claimed, bool inactive);
    void DisableReward();
};
