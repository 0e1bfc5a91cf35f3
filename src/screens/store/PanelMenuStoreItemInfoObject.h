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
    Ref<Label> labelTotal; // how many of the item the bundle contains, or which amount of a currency

    void Describe(Fields& f) override;
    void EnableItem(const GachaItem& item, const StoreDataItem& product);
    void OnButton_Select();
};
