// Offers a bundle for gold before a title match. Its items are turned over one by one, then the price falls.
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

/// An item of the bundle; the higher its tier, the more it shines.
class PanelPopupTitleOfferItemObject : public Component
{
public:
    Ref<PanelMenuItemObject> item;
    Ref<Sprite> spriteGlowBorder;          // shown if the item's tier is at least 2
    Ref<Sprite> spriteGlow, spriteGlowRay; // shown if the item's tier is at least 3
    Color colorGlow2, colorGlow3;

    void Describe(Fields& f) override;
    void InitItem(int tier, const ItemInfo& info);
};

class PanelPopupTitleOffer : public PopUpBase
{
public:
    Ref<Grid> gridItems;
    Ref<Label> labelInfo, labelBadge;
    Ref<SceneObject> objBadge; // a badge that says how good the bundle is
    Ref<Label> labelCostInit;  // the price before the discount
    Ref<SceneObject> spriteCostSlash;
    Ref<Label> labelCostDiscount;
    Ref<SceneObject> objButtons, buttonClose;
    Ref<SceneObject> buttonCost;
    Ref<SceneObject> buttonStore; // replaces buttonCost if the player has too little gold and the store sells gold
    Ref<PriceTag> priceCost;
    // covers the buttons while the items are turned over; a tap on it shows all at once, and can't buy anything by
    // mistake
    Ref<SceneObject> areaSkip;

    void Describe(Fields& f) override;
    /// The popup writes into `offer` whether the player has bought or refused it. `instant`: the player has seen the
    /// offer before, so the animation is left out.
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
    /// The sums of the items' tiers from which on a bundle counts as good, and as great.
    struct Deals
    {
        int good, great;
    };
    virtual Deals GetDeals() const { return {4, 8}; }
    /// Returns the key of the title's text. The keys of the popup's other texts begin with it.
    virtual std::string GetKey() const { return "k_POP_TITLE_OFFER"; }
    /// Reports what the player did with the offer; `gold` is what was paid.
    virtual void ReportAnswer(const char* status, int gold) const;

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

/// An offer that is shown after progress in a mode. The game remembers it, so that players find it again after they
/// have looked at something else.
class PanelPopupUpgradeOffer : public PanelPopupTitleOffer
{
public:
    /// Opens the mode's offer, if one is due. False if there is none.
    static bool Attempt(eGameMode mode, PopupManagerButtonDelegate callback);
    /// Whether an offer was made in this mode that the player hasn't answered yet.
    static bool Valid(eGameMode mode);

protected:
    Deals GetDeals() const override { return {2, 3}; }
    std::string GetKey() const override { return "k_POP_UPGRADE_OFFER"; }
    void ReportAnswer(const char* status, int gold) const override;
};
