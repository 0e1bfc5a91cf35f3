// An item that a promotion takes: how many the player has, and how many are needed.
#pragma once

#include "engine/scene/SceneObject.h"

class ItemInfo;
class Label;
class PanelMenuItemObject;

class PanelMenuSquadInfoRankObject : public Component
{
public:
    Ref<PanelMenuItemObject> objItem; // a tap tells more about the item
    Ref<Label> labelName, labelAmount;
    Ref<SceneObject> objValid, objInvalid;

    void Describe(Fields& f) override;
    void EnableRank(const ItemInfo& needed);
    void ShowPrice(int cash);

private:
    void ShowNeeded(const ItemInfo& item, int needed, int64_t owned);
};
