// An item of a bundle, with its name.
#pragma once

#include "engine/scene/Component.h"

class GachaItem;
class Label;
class PanelMenuItemObject;
class StoreDataItem;

class PanelMenuStoreItemInfoObject : public Component
{
public:
    Ref<PanelMenuItemObject> objItem;
    Ref<Label> labelDesc;
    Ref<Label> labelTotal; // the number of items, or the amount

    void Describe(Fields& f) override;
    void EnableItem(const GachaItem& item, const StoreDataItem& product);
    void OnButton_Select();
};
