// Describes an item that the player owns. A button uses it, or leads to the place where it is used.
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
    /// Uses the item, or leads to where it is used. If this ends another boost, the player is asked first.
    void OnButton_Use();

protected:
    void InitializePanel() override;

private:
    void Refresh();
    void ShowBoost();
    void Use();

    ItemInfo m_item;
};
