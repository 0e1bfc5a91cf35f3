// Explains a paid subscription: how long it runs, how it is renewed, and how to end it. Every button except Close means
// that the player agrees.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class Label;
class StoreDataItem;

class PanelPopupSubscriptionInfo : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelInfo;
    Ref<SceneObject> buttonSubscribe; // hidden while the subscription is running

    void Describe(Fields& f) override;
    /// Explains the subscription to this product. `vipText` is shown first; it is empty except for VIP passes.
    void ShowPopup(const StoreDataItem& product, const std::string& vipText);
    void OnButton_eula(); // shows the terms of use and the privacy notice
};
