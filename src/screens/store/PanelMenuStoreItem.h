// A product on the store's shelf: its name, its price, how many the player can still buy, and until when. The button
// buys the product, and a tap anywhere else opens its details. Derived classes also show its contents.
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
    Ref<PanelMenuItemObject> objItem; // the product's item; null for tiles that show the product's contents instead
    Ref<Label> labelName;
    // how many the player can still buy, and the points that the purchase brings for the VIP pass
    Ref<Label> lableLimit;
    Ref<CountdownLabel> countdown; // the time until the offer ends
    Ref<SceneObject> objTag;       // a label that names the product's special advantage
    Ref<Label> labelTag;
    Ref<SceneObject> objBonus; // shown if the product has a bonus now
    Ref<SceneObject> objButton;
    Ref<PriceTag> priceCost;
    Ref<VideoButton> buttonFree;   // takes the place of the price when a video pays for it
    Ref<Label> labelAction;        // the text on the button of a product that costs nothing
    Ref<Label> labelPriceDiscount; // the usual price, beside a reduced one
    // shown in place of the button if the player can't buy the product: the reason, and how long it lasts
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
    /// The product that the button buys, to which the shown price belongs.
    virtual const StoreDataItem& ProductForSale() const { return m_product; }
    /// Shows the product's picture.
    virtual void LoadIcon();
    /// Fills in all texts of the tile.
    void LoadItem();

    StoreDataItem m_product;

private:
    void FitPicture();
    void LoadCost();
    void LoadObstacle();
    void LoadVideo();

    Currency _cost;                 // the price that the player sees
    std::optional<Pose> m_ownPlace; // the place that the layout gives to the item
};
