// One product on the store's shelf: what it is, what it costs, how many are left and for how long. Its button buys it,
// and a tap anywhere else tells more. Classes that derive from it show what is in it, too.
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
    Ref<PanelMenuItemObject> objItem; // absent where its contents speak for it
    Ref<Label> labelName;
    Ref<Label> lableLimit;         // and his points for the VIP pass
    Ref<CountdownLabel> countdown; // while it is offered
    Ref<SceneObject> objTag;       // why it is worth a look
    Ref<Label> labelTag;
    Ref<SceneObject> objBonus; // more comes with it
    Ref<SceneObject> objButton;
    Ref<PriceTag> priceCost;
    Ref<VideoButton> buttonFree;     // in its place, for a video
    Ref<Label> labelAction;          // in place of a price
    Ref<Label> labelPriceDiscount;   // what it usually costs
    Ref<SceneObject> objUnavailable; // in place of the button, with the reason, and when that ends
    Ref<Label> labelUnavailable;
    Ref<CountdownLabel> labelUnavailableTime;
    Ref<SceneObject> spriteLock;

    void Describe(Fields& f) override;
    void EnableItem(const StoreDataItem& product);
    const StoreDataItem& Item() const { return m_product; }
    void OnButton_Info();
    void OnButton_Purchase();

protected:
    /// What its price is for.
    virtual const StoreDataItem& ForSale() const { return m_product; }
    /// What it looks like.
    virtual void LoadIcon();
    /// All that is written on it.
    void LoadItem();

    StoreDataItem m_product;

private:
    void LoadCost();
    void LoadObstacle();
    void LoadVideo();

    Currency _cost; // as the player sees it
};
