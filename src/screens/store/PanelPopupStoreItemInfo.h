// The details of a product: its description, its price, how many are left, and a button that buys the chosen number.
#pragma once

#include "shop/StoreDataItem.h"
#include "ui/shared/PanelPopupItemInfo.h"

class CountdownLabel;
class PriceTag;
class VideoButton;
class Widget;

// At rest: passes that last longer, for money.
class PanelPopupStoreItemInfo : public PanelPopupItemInfo
{
public:
    Ref<SceneObject> objAmount;
    Ref<Widget> widgetAmountSubtract, widgetAmountAdd;
    Ref<Label> labelAmount;
    Ref<SceneObject> buttonCost;
    Ref<PriceTag> priceCost;
    Ref<Label> labelAction;   // takes the place of the price if there is none
    Ref<Label> labelDiscount; // the usual price
    Ref<SceneObject> objTag;  // a special advantage
    Ref<Label> labelTag;
    Ref<Label> labelVipPoints;
    Ref<SceneObject> objBonus;          // shown if the product has a bonus now
    Ref<SceneObject> buttonInfoExtra;   // explains a VIP pass
    Ref<VideoButton> buttonOther;       // shows another wrestler, for a product with changing wrestlers
    Ref<CountdownLabel> labelOtherTime; // the time until that is possible again
    // takes the place of the button: the reason why the player can't buy it, and until when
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
