// How many boxes the player has collected on a map. A new one flies here from its node.
#pragma once

#include "engine/scene/SceneObject.h"

class ItemInfo;
class Label;
class PanelMenuItemObject;

class PanelMenuNodeSelectBoxObject : public Component
{
public:
    Ref<Label> labelCount;
    Ref<SceneObject> objInstant; // they open where they are found
    Ref<SceneObject> objTween;   // the one that flies
    Ref<PanelMenuItemObject> itemTween;

    void Describe(Fields& f) override;
    /// Hidden without any.
    void SetRewardBoxes(int count);
    /// Ends when it has arrived.
    Routine AddRewardBox(Vec3 from, ItemInfo box, int total);
};
