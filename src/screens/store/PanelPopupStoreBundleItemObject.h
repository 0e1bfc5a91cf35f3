// One thing in a bundle. A tap on its tile tells more about it.
#pragma once

#include "engine/scene/SceneObject.h"

class GachaItem;
class Label;
class PanelMenuItemObject;
class StoreDataItem;

class PanelPopupStoreBundleItemObject : public Component
{
public:
    Ref<PanelMenuItemObject> objItem;
    Ref<Label> labelDesc;
    Ref<Label> labelDuration; // when whoever subscribes gets it, and how much it comes to

    void Describe(Fields& f) override;
    void EnableItem(const GachaItem& item, const StoreDataItem& product);
};
