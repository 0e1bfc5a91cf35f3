// Something that the player owns: what it is, and for drinks and energy the button that lets them work.
#pragma once

#include "ui/shared/PanelPopupItemInfo.h"

class CountdownLabel;

class PanelPopupOwnedItem : public PanelPopupItemInfo
{
public:
    Ref<SceneObject> buttonUse;
    Ref<SceneObject> objRunning; // while it works, with
    Ref<CountdownLabel> timeLeft;

    void Describe(Fields& f) override;
    void ShowPopup(const ItemInfo& info);
    /// Where that would end another one, he is asked.
    void OnButton_Use();

protected:
    void InitializePanel() override;

private:
    void Refresh();
    void ShowBoost();
    void Use();

    ItemInfo m_item;
};
