// The details of a product: its description, its price, how many the player can still buy, and a button that buys the
// chosen number.
#pragma once

#include "shop/StoreDataItem.h"
#include "ui/shared/PanelPopupItemInfo.h"

class CountdownLabel;
class PriceTag;
class VideoButton;
class Widget;

// Shows a product of the store and its price. At rest: a store that takes real money. It would also sell VIP passes
// that last longer than usual.
class PanelPopupStoreItemInfo : public PanelPopupItemInfo
{
public:
    Ref<SceneObject> objAmount;
    Ref<Widget> widgetAmountSubtract, widgetAmountAdd;
    Ref<Label> labelAmount;
    Ref<SceneObject> buttonCost;
    Ref<PriceTag> priceCost;
    Ref<Label> labelAction;   // the text on the button of a product that costs nothing
    Ref<Label> labelDiscount; // the usual price, beside a reduced one
    Ref<SceneObject> objTag;  // a label that names the product's special advantage
    Ref<Label> labelTag;
    Ref<Label> labelVipPoints;
    Ref<SceneObject> objBonus;        // shown if the product has a bonus now
    Ref<SceneObject> buttonInfoExtra; // explains VIP passes, if the product is one or needs one
    Ref<VideoButton> buttonOther; // for a product whose wrestler changes: shows another wrestler in return for a video
    Ref<CountdownLabel> labelOtherTime; // the time until the player can ask for another wrestler again
    // shown in place of the button if the player can't buy the product: the reason, and how long it lasts
    Ref<SceneObject> objUnavailable;
    Ref<Label> labelUnavailable;
    Ref<CountdownLabel> labelUnavailableTime;
    Ref<Label> labelLimit;
    Ref<CountdownLabel> labelLimitResetTime; // the time until the player may buy more
    Ref<CountdownLabel> offerEnds;           // the time until the offer ends

    void Describe(Fields& f) override;
    void ShowPopup(const StoreDataItem& product);
    void OnButton_Subtract();
    void OnButton_Add();
    void OnButton_Purchase();
    void OnButton_Bonus();
    void OnButton_ExtraInfo();

protected:
    const StoreDataItem& Product() const { return _itemStore; }

private:
    void ShowAnew();
    void ShowGoods();
    void SetAmount(int amount);
    void LoadTag();
    void LoadLimit();
    void LoadOther();
    void OfferOther();

    StoreDataItem _itemStore;
    int _amount = 1;
    int _amountMax = 1;
    Currency _cost; // the price that the player sees
};
