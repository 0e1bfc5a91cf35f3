// A product on the store's shelf: its name, its price, how many are left and for how long. The button buys it, and a
// tap anywhere else opens its details. Derived classes also show its contents.
#pragma once

#include "engine/scene/Component.h"
#include "shop/StoreDataItem.h"

class CountdownLabel;
class Label;
class PanelMenuItemObject;
class PriceTag;
class SceneObject;
class VideoButton;

class PanelMenuStoreItem : public Component
{
public:
    Ref<PanelMenuItemObject> objItem; // null for products that show their contents instead
    Ref<Label> labelName;
    Ref<Label> lableLimit;         // how many are left, and the points for the VIP pass
    Ref<CountdownLabel> countdown; // the time until the offer ends
    Ref<SceneObject> objTag;       // a special advantage
    Ref<Label> labelTag;
    Ref<SceneObject> objBonus; // shown if there is a bonus
    Ref<SceneObject> objButton;
    Ref<PriceTag> priceCost;
    Ref<VideoButton> buttonFree;     // takes the place of the price when a video pays for it
    Ref<Label> labelAction;          // takes the place of the price if there is none
    Ref<Label> labelPriceDiscount;   // the usual price
    // takes the place of the button: the reason why the player can't buy it, and until when
    Ref<SceneObject> objUnavailable;
    Ref<Label> labelUnavailable;
    Ref<CountdownLabel> labelUnavailableTime;
    Ref<SceneObject> spriteLock;

    void Describe(Fields& f) override;
    void EnableItem(const StoreDataItem& product);
    const StoreDataItem& Item() const { return m_product; }
    void OnButton_Info();
    void OnButton_Purchase();

protected:
    /// The product to which the price belongs.
    virtual const StoreDataItem& ForSale() const { return m_product; }
    /// Shows the product's picture.
    virtual void LoadIcon();
    /// Fills all texts.
    void LoadItem();

    StoreDataItem m_product;

private:
    void LoadCost();
    void LoadObstacle();
    void LoadVideo();

    Currency _cost; // the price that the player sees
};
