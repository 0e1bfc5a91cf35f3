// Gifts that the player can buy for another member. Some need a higher level.
#pragma once

#include "items/RewardItem.h"
#include "ui/framework/popups/PopUpBase.h"

#include <memory>
#include <vector>

class Label;
class PanelMenuItemObject;
class PriceTag;
class ScrollView;
class Table;
struct ItemRequestData;
struct QV_User;

class PanelPopupAllianceDonateSelect : public PopUpBase
{
public:
    Ref<Label> labelTo, labelGift;
    Ref<ScrollView> scrollItems;
    Ref<Table> tableItems;
    Ref<SceneObject> buttonSelect;
    Ref<PriceTag> priceCost;

    /// Whether the player can still send a gift today.
    static bool CanSend();

    void Describe(Fields& f) override;
    void ShowPopup(const std::shared_ptr<const QV_User>& member);
    void OnButton_Select();

private:
    static bool CanSelect(const ItemRequestData& band);
    void Choose(size_t gift);

    std::shared_ptr<const QV_User> m_member;
    struct Gift
    {
        RewardItem item; // the gift; `m_quantity` is its price, and `XpLevelRequired` the currency of the price
        Ref<PanelMenuItemObject> tile;
    };
    std::vector<Gift> m_gifts; // the gifts that the player can send
    size_t m_chosen = 0;
};
