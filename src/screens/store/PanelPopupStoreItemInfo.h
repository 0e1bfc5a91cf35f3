// One product of the store: what it is, what it costs, how many are left, and the button that buys as many as the
// player likes.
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
    Ref<Label> labelAction;   // in place of a price
    Ref<Label> labelDiscount; // what it usually costs
    Ref<SceneObject> objTag;  // why it is worth a look
    Ref<Label> labelTag;
    Ref<Label> labelVipPoints;
    Ref<SceneObject> objBonus;          // there is more for whoever buys it now
    Ref<SceneObject> buttonInfoExtra;   // of a VIP pass: all about it
    Ref<VideoButton> buttonOther;       // of wrestlers who take turns: the next one
    Ref<CountdownLabel> labelOtherTime; // until there is one again
    Ref<SceneObject> objUnavailable;    // in place of the button, with the reason, and when that ends
    Ref<Label> labelUnavailable;
    Ref<CountdownLabel> labelUnavailableTime;
    Ref<Label> labelLimit;
    Ref<CountdownLabel> labelLimitResetTime; // until there are more
    Ref<CountdownLabel> offerEnds;           // while the offer lasts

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
    Currency _cost; // as the player sees it
};
