// A bundle for gold before a title match: its things turn over one by one, and then the price comes down.
//
//     Popups::Ask<PanelPopupTitleOffer>("TITLE", Bind(this, &PanelMenuSquadSelect::OnPopupTitle), offer, false);
#pragma once

#include "engine/base/Color.h"
#include "game/kinds/eGameMode.h"
#include "shop/offers/GoldOffers.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;
class ItemInfo;
class Label;
class PanelMenuItemObject;
class PriceTag;
class Sprite;

/// One thing of the bundle. The better its tier, the more it shines.
class PanelPopupTitleOfferItemObject : public Component
{
public:
    Ref<PanelMenuItemObject> item;
    Ref<Sprite> spriteGlowBorder;          // from the second tier on
    Ref<Sprite> spriteGlow, spriteGlowRay; // from the third one on
    Color colorGlow2, colorGlow3;

    void Describe(Fields& f) override;
    void InitItem(int tier, const ItemInfo& info);
};

class PanelPopupTitleOffer : public PopUpBase
{
public:
    Ref<Grid> gridItems;
    Ref<Label> labelInfo, labelBadge;
    Ref<SceneObject> objBadge; // how good a deal it is
    Ref<Label> labelCostInit;  // without the deal
    Ref<SceneObject> spriteCostSlash;
    Ref<Label> labelCostDiscount;
    Ref<SceneObject> objButtons, buttonClose;
    Ref<SceneObject> buttonCost;
    Ref<SceneObject> buttonStore; // in its place while he can't pay, where gold is sold
    Ref<PriceTag> priceCost;
    Ref<SceneObject> areaSkip; // until all is shown; nothing can be bought there by a second press

    void Describe(Fields& f) override;
    /// The offer knows whether it was bought; its owner keeps it. Instant: he has seen it before.
    void ShowPopup(std::shared_ptr<TitleMatchOfferItem> offer, bool instant);
    void OnButton_Skip();
    void OnButton_Purchase();
    void OnButton_Left() override;
    void OnButton_Center() override;
    void OnButton_Close() override;

protected:
    const TitleMatchOfferItem& Offer() const { return *m_offer; }
    void OnOpened() override;
    void OnUncovered() override;
    /// From which sum of its tiers on a deal is good, and from which it is great.
    struct Deals
    {
        int good, great;
    };
    virtual Deals GetDeals() const { return {4, 8}; }
    /// The key of its title, with which what is said of it begins, too.
    virtual std::string GetKey() const { return "k_POP_TITLE_OFFER"; }
    /// What he did with it; gold above 0 where he has paid.
    virtual void Tell(const char* status, int gold) const;

private:
    void LoadItems();
    void TurnOver(size_t item);
    Routine DelayedLoadItems();
    void ShowEnd();
    void ShowPayment();
    void Buy();

    std::shared_ptr<TitleMatchOfferItem> m_offer;
    std::vector<Ref<PanelPopupTitleOfferItemObject>> m_items;
    bool m_isInstant = false;
};

/// After progress in a mode. It is remembered, so that whoever looks elsewhere first finds it again.
class PanelPopupUpgradeOffer : public PanelPopupTitleOffer
{
public:
    /// Opens the one that is due. False where there is none.
    static bool Attempt(eGameMode mode, PopupManagerButtonDelegate callback);
    /// Whether the player has left one of that mode without an answer.
    static bool Valid(eGameMode mode);

protected:
    Deals GetDeals() const override { return {2, 3}; }
    std::string GetKey() const override { return "k_POP_UPGRADE_OFFER"; }
    void Tell(const char* status, int gold) const override;
};
