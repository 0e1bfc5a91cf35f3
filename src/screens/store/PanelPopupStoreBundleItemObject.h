// An item of a bundle. A tap tells more about it.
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
    Ref<Label> labelDuration; // for subscriptions: when the item comes, and how many of it come in total

    void Describe(Fields& f) override;
    void EnableItem(const GachaItem& item, const StoreDataItem& product);
    void OnButton_Select();
};
