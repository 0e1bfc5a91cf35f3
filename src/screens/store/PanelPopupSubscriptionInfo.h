// What it means to subscribe to something that costs money: how long it runs, how it goes on, and how it ends. Whoever
// agrees reports anything but Close.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class StoreDataItem;

class PanelPopupSubscriptionInfo : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelInfo;
    Ref<SceneObject> buttonSubscribe; // while it doesn't run

    void Describe(Fields& f) override;
    /// With something that the player should know before; empty for most.
    void ShowPopup(const StoreDataItem& product, const std::string& vipText);
    void OnButton_eula();
};
