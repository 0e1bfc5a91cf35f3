// One product in the store's list.
#pragma once

#include "engine/scene/Component.h"
#include "shop/StoreDataItem.h"

class CountdownLabel;
class Label;
class PanelMenuItemObject;
class PriceTag;
class SceneObject;

class PanelMenuStoreItem : public Component
{
public:
    Ref<PanelMenuItemObject> objItem;
    Ref<Label> labelName;
    Ref<PriceTag> priceCost;
    Ref<SceneObject> objInactive; // he has bought as many as he may
    Ref<CountdownLabel> countdown;

    void Describe(Fields& f) override;
    void EnableItem(const StoreDataItem& product);
    void OnButton_Select();

private:
    StoreDataItem m_product;
};
