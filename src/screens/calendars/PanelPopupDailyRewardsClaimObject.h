// Today's reward from one calendar.
#pragma once

#include "engine/scene/Component.h"

#include <string>

class ItemInfo;
class Label;
class PanelMenuItemObject;
class SceneObject;

class PanelPopupDailyRewardsClaimObject : public Component
{
public:
    Ref<Label> labelTitle, labelName;
    Ref<PanelMenuItemObject> objItem;
    Ref<SceneObject> claimTick;

    void Describe(Fields& f) override;
    void EnableReward(const std::string& title, const ItemInfo& item);
    /// Marks the reward as received.
    void EnableTick();
};
