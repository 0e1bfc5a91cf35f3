// Shows how many reward boxes the player has collected on a map. A new one flies here from its node.
#pragma once

#include "engine/scene/SceneObject.h"

class ItemInfo;
class Label;
class PanelMenuItemObject;

class PanelMenuNodeSelectBoxObject : public Component
{
public:
    Ref<Label> labelCount;
    Ref<SceneObject> objInstant; // marks boxes that open at once
    Ref<SceneObject> objTween;   // the box that flies
    Ref<PanelMenuItemObject> itemTween;

    void Describe(Fields& f) override;
    /// Shows how many boxes there are. Hides the object if `count` is 0.
    void SetRewardBoxes(int count);
    /// Lets a box fly here from its node. Ends when the box has arrived.
    Routine AddRewardBox(Vec3 from, ItemInfo box, int total);
};
