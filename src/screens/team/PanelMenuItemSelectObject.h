// An item that the player can use up, with the number that they have. The player chooses how many to use, or buys some
// if none are left. The screen around this row uses or buys them.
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
        ItemInfo info; // the item; its quantity is 1
        int owned = 0;
        int most = 0;   // how many the player can hold
        int usable = 1; // how many can be used now with an effect
        // whether the player can buy more than `usable`, since the rest is kept for later
        bool keeps = false;
        std::string time; // text that says how long the item's effect lasts
    };

    Ref<PanelMenuItemObject> objItem;
    Ref<Label> labelName, labelTimer, labelOwned, labelAmount, labelSource;
    Ref<Widget> widgetSubtract, widgetAdd;
    Ref<Widget> buttonUse; // shown if the player has any of this item
    Ref<Label> labelUse;   // the text on buttonUse; the first press only chooses one item
    Ref<Widget> buttonBuy; // shown if the player has none of this item and the store sells it
    Ref<PriceTag> priceBuy;
    Ref<VideoButton> buttonFree; // shown in place of buttonBuy if the player can get the item for a video
    Ref<Widget> spriteSelected;
    std::function<void(PanelMenuItemSelectObject& row)> OnAmountChange, OnUse, OnBuy;

    void Describe(Fields& f) override;
    void EnableItem(const Supply& supply, int amount = 0);
    void SetAmount(int amount);
    /// Sets how many of the item can be used now with an effect, and lowers the chosen number if necessary.
    void SetUsable(int usable);
    /// Removes the row, even while its own button is being pressed.
    void Remove();
    int Amount() const { return m_amount; }
    const Supply& GetSupply() const { return m_supply; }
    /// The store's product with this item. Null if the store doesn't sell it.
    const StoreDataItem* Product() const;

    void OnButton_Subtract();
    void OnButton_Add();
    void OnButton_Use();
    void OnButton_Buy();

private:
    void OfferVideo();
    int HighestAmount() const;

    Supply m_supply;
    int m_amount = 0;
};
