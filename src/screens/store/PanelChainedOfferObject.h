// One step of an offer: taken, the next one, or locked until those before it are taken.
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
    Ref<SceneObject> selectionSprite; // around the next one
    Ref<Picture> TextureBG;           // of the web
    Ref<Label> offerObjectCount;
    Ref<PanelMenuItemObject> objItem;
    Ref<Label> offerNameLabel;
    Ref<Label> labelVipPoints;
    Ref<SceneObject> objButton;
    Ref<PriceTag> priceCost;
    Ref<VideoButton> buttonFree;   // in its place, for a video
    Ref<Label> labelAction;        // in place of a price
    Ref<Label> labelPriceDiscount; // what it usually costs
    Ref<SceneObject> lockeditem;
    Ref<SceneObject> spriteLock;
    Ref<SceneObject> checkMark;
    Ref<SceneObject> forwardArrow;

    void Describe(Fields& f) override;
    /// Counted from 0, of so many, of which some are taken.
    void EnableItem(const StoreDataItem& step, int index, int taken, int count);
    void ShowPictures(const ChainedOfferData& look);
    /// The player has just taken this step.
    void Stamp() const;
    void OnButton_Purchase();
    void OnButton_Locked();

private:
    StoreDataItem _itemStore;
    Currency _cost; // as the player sees it
};
