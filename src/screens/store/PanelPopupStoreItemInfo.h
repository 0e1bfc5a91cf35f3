// One product of the store: what it is, what it costs, and the button that buys it.
#pragma once

#include "shop/StoreDataItem.h"
#include "ui/shared/PanelPopupItemInfo.h"

class CountdownLabel;
class PriceTag;

// At rest: buying several at once, steps of chained offers, and subscriptions that give something every day.
class PanelPopupStoreItemInfo : public PanelPopupItemInfo
{
public:
    Ref<SceneObject> buttonCost;
    Ref<PriceTag> priceCost;
    Ref<Label> labelUnavailable;   // in place of the button
    Ref<CountdownLabel> countdown; // while the offer lasts

    void Describe(Fields& f) override;
    void ShowPopup(const StoreDataItem& product);
    void OnButton_Purchase();

private:
    StoreDataItem _itemStore;
};
