// Describes an item that the player owns. Boosts and energy refills have a button to use them.
#pragma once

#include "ui/shared/PanelPopupItemInfo.h"

class CountdownLabel;

class PanelPopupOwnedItem : public PanelPopupItemInfo
{
public:
    Ref<SceneObject> buttonUse;
    Ref<SceneObject> objRunning; // shown while the boost is running
    Ref<CountdownLabel> timeLeft;

    void Describe(Fields& f) override;
    void ShowPopup(const ItemInfo& info);
    /// Uses the item. If this ends another boost, the player is asked first.
    void OnButton_Use();

protected:
    void InitializePanel() override;

private:
    void Refresh();
    void ShowBoost();
    void Use();

    ItemInfo m_item;
};
