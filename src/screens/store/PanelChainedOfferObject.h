// One part of an offer whose parts can only be taken in their order: taken, next, or still locked.
#pragma once

#include "engine/scene/Component.h"
#include "shop/StoreDataItem.h"

class Label;
class PanelMenuItemObject;
class Picture;
class PriceTag;
class VideoButton;

class PanelChainedOfferObject : public Component
{
public:
    Ref<SceneObject> selectionSprite; // marks the part that the player can take next
    Ref<Picture> TextureBG;           // a background picture from the web
    Ref<Label> offerObjectCount;
    Ref<PanelMenuItemObject> objItem;
    Ref<Label> offerNameLabel;
    Ref<Label> labelVipPoints;
    Ref<SceneObject> objButton;
    Ref<PriceTag> priceCost;
    Ref<VideoButton> buttonFree;   // takes the place of the price when a video pays for it
    Ref<Label> labelAction;        // the text on the button if this part costs nothing
    Ref<Label> labelPriceDiscount; // the usual price, beside a reduced one
    Ref<SceneObject> lockeditem;
    Ref<SceneObject> spriteLock;
    Ref<SceneObject> checkMark;
    Ref<SceneObject> forwardArrow;

    void Describe(Fields& f) override;
    /// Shows a part of the offer. `index` counts from 0; the player has taken `taken` of the `count` parts.
    void EnableItem(const StoreDataItem& step, int index, int taken, int count);
    void ShowPictures(const ChainedOfferData& look);
    /// Shows an effect like a stamp, since the player has just taken this part of the offer.
    void Stamp() const;
    void OnButton_Purchase();
    void OnButton_Locked();

private:
    StoreDataItem _itemStore;
    Currency _cost; // the price that the player sees
};
