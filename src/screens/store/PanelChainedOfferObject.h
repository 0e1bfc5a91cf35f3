// One step of an offer with several steps: taken, next, or locked until the earlier ones are taken.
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
    Ref<SceneObject> selectionSprite; // marks the next step
    Ref<Picture> TextureBG;           // a background picture from the web
    Ref<Label> offerObjectCount;
    Ref<PanelMenuItemObject> objItem;
    Ref<Label> offerNameLabel;
    Ref<Label> labelVipPoints;
    Ref<SceneObject> objButton;
    Ref<PriceTag> priceCost;
    Ref<VideoButton> buttonFree;   // takes the place of the price when a video pays for it
    Ref<Label> labelAction;        // the text on the button of a step that costs nothing
    Ref<Label> labelPriceDiscount; // the usual price, beside a reduced one
    Ref<SceneObject> lockeditem;
    Ref<SceneObject> spriteLock;
    Ref<SceneObject> checkMark;
    Ref<SceneObject> forwardArrow;

    void Describe(Fields& f) override;
    /// Shows a step of the offer. `index` counts from 0; the player has taken `taken` of the `count` steps.
    void EnableItem(const StoreDataItem& step, int index, int taken, int count);
    void ShowPictures(const ChainedOfferData& look);
    /// Shows an effect like a stamp on the step that the player has just taken.
    void Stamp() const;
    void OnButton_Purchase();
    void OnButton_Locked();

private:
    StoreDataItem _itemStore;
    Currency _cost; // the price that the player sees
};
