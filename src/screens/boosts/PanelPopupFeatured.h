// Lists who brings more points in a season of alliances; wrestlers and managers have a popup each.
#pragma once

#include "modes/events/FeaturedCharacters.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;
class ItemInfo;
class Label;
class ScrollView;
class StoreDataItem;

class PanelPopupFeatured : public PopUpBase
{
public:
    Ref<Label> labelFeature;
    Ref<ScrollView> scrollPanel;
    Ref<Grid> gridFeaturedSuperstar;
    Ref<SceneObject> buttonOffer; // shown if the store sells one of the listed wrestlers or managers

    void Describe(Fields& f) override;
    void OnButton_Offer();
    /// Returns the product with this id; null if the store doesn't sell it now.
    static const StoreDataItem* OfferOf(const std::string& id);

protected:
    struct Group
    {
        std::string text;
        std::vector<ItemInfo> items;
    };
    void Load(const std::string& title, const std::vector<Group>& groups, const std::string& offerId);

private:
    std::string m_offer; // the id of the store product that buttonOffer opens
};

class PanelPopupFeaturedSuperstar : public PanelPopupFeatured
{
public:
    void ShowPopup(const FeaturedCharacters& featured, const std::string& offerId);
};

class PanelPopupFeaturedManager : public PanelPopupFeatured
{
public:
    void ShowPopup(const FeaturedManager& featured);
};
