// An item to use up, with the number that the player has. The player chooses how many to use, or buys missing ones. The
// screen around this row carries it out.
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
        ItemInfo info; // a single item
        int owned = 0;
        int most = 0;       // how many the player can hold
        int usable = 1;     // how many are of use at once
        bool keeps = false; // whether the player may buy more than are of use at once
        std::string time;   // how long the item lasts
    };

    Ref<PanelMenuItemObject> objItem;
    Ref<Label> labelName, labelTimer, labelOwned, labelAmount, labelSource;
    Ref<Widget> widgetSubtract, widgetAdd;
    Ref<Widget> buttonUse; // shown if the player has any
    Ref<Label> labelUse;   // the button's text: the first press only chooses one item
    Ref<Widget> buttonBuy; // shown if the player has none and the store sells them
    Ref<PriceTag> priceBuy;
    Ref<VideoButton> buttonFree; // takes the place of buttonBuy when a video pays for the item
    Ref<Widget> spriteSelected;
    std::function<void(PanelMenuItemSelectObject& row)> OnAmountChange, OnUse, OnBuy;

    void Describe(Fields& f) override;
    void EnableItem(const Supply& supply, int amount = 0);
    void SetAmount(int amount);
    /// Changes how many are of use at once, and lowers the chosen number if necessary.
    void SetUsable(int usable);
    /// Removes the row, even while its own button is being pressed.
    void Remove();
    int Amount() const { return m_amount; }
    const Supply& GetSupply() const { return m_supply; }
    /// Null if the store doesn't sell the item.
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
