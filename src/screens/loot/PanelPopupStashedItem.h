// Something that waits in the stash because the player had enough of it: he takes what he has room for by now, or sells
// it.
#pragma once

#include "items/ItemId.h"
#include "ui/shared/PanelPopupItemInfo.h"

class CountdownLabel;

class PanelPopupStashedItem : public PanelPopupItemInfo
{
public:
    Ref<SceneObject> buttonClaim; // with room for one more
    Ref<SceneObject> buttonSell;  // where it is worth something
    Ref<Label> labelSell;
    Ref<CountdownLabel> countdown; // until the first of them is gone

    void Describe(Fields& f) override;
    /// All of them that wait there.
    void ShowPopup(const ItemId& id);
    void OnButton_Claim();
    void OnButton_Sell();

private:
    ItemId m_id;
};
