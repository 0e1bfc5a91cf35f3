// Something to use up, with how many the player has: he chooses how many he takes, and buys what he lacks. The screen
// around it does the work.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/ItemInfo.h"

#include <functional>

class Label;
class PanelMenuItemObject;
class PriceTag;
class StoreDataItem;
class VideoButton;
class Widget;

class PanelMenuItemSelectObject : public Component
{
public:
    struct Supply
    {
        ItemInfo info; // of one
        int owned = 0;
        int most = 0;       // that he may hold
        int usable = 1;     // at once
        bool keeps = false; // he may buy more of them than he can use at once
        std::string time;   // that it lasts
    };

    Ref<PanelMenuItemObject> objItem;
    Ref<Label> labelName, labelTimer, labelOwned, labelAmount, labelSource;
    Ref<Widget> widgetSubtract, widgetAdd;
    Ref<Widget> buttonUse; // while he has any
    Ref<Label> labelUse;   // on it: the first press only chooses one
    Ref<Widget> buttonBuy; // while he has none, and the store does
    Ref<PriceTag> priceBuy;
    Ref<VideoButton> buttonFree; // in its place, for a video
    Ref<Widget> spriteSelected;
    std::function<void(PanelMenuItemSelectObject& row)> OnAmountChange, OnUse, OnBuy;

    void Describe(Fields& f) override;
    void EnableItem(const Supply& supply, int amount = 0);
    void SetAmount(int amount);
    /// Another number is of use by now: he takes no more than that.
    void SetUsable(int usable);
    /// Its own button may have been pressed for that.
    void Remove();
    int Amount() const { return m_amount; }
    const Supply& GetSupply() const { return m_supply; }
    /// Null where the store doesn't sell it.
    const StoreDataItem* Product() const;

    void OnButton_Subtract();
    void OnButton_Add();
    void OnButton_Use();
    void OnButton_Buy();

private:
    void OfferVideo();
    int Most() const;

    Supply m_supply;
    int m_amount = 0;
};
