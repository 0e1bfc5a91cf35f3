// One thing in a bundle, with its name.
#pragma once

#include "engine/scene/Component.h"
#include "items/ItemInfo.h"

class Label;
class PanelMenuItemObject;

class PanelMenuStoreItemInfoObject : public Component
{
public:
    Ref<PanelMenuItemObject> objItem;
    Ref<Label> labelDesc;
    Ref<Label> labelTotal; // how many, or how much

    void Describe(Fields& f) override;
    /// With a word on when he gets it, where that isn't at once.
    void EnableItem(const ItemInfo& info, const std::string& when);
    void OnButton_Select();
};
