#include "screens/store/PanelPopupStoreItemInfo.h"

#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/PlayerSaveData.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/store/StoreWords.h"
#include "screens/team/popups/PanelPopupRewards.h"
#include "screens/vip/PanelPopupVipHub.h"
#include "services/analytics/Reports.h"
#include "shop/StoreDataManager.h"
#include "shop/Till.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/VideoButton.h"

LISTED_COMPONENT(PanelPopupStoreItemInfo);

void PanelPopupStoreItemInfo::Describe(Fields& f)
{
    PanelPopupItemInfo::Describe(f);
    MEMBERS(f, objAmount, widgetAmountSubtract, widgetAmountAdd, labelAmount, buttonCost, priceCost, labelAction,
            labelDiscount, objTag, labelTag, labelVipPoints, objBonus, buttonInfoExtra, buttonOther, labelOtherTime,
            objUnavailable, labelUnavailable, labelUnavailableTime, labelLimit, labelLimitResetTime, offerEnds);
    MEMBERS(f, &PanelPopupStoreItemInfo::OnButton_Subtract, &PanelPopupStoreItemInfo::OnButton_Add,
            &PanelPopupStoreItemInfo::OnButton_Purchase, &PanelPopupStoreItemInfo::OnButton_Bonus,
            &PanelPopupStoreItemInfo::OnButton_ExtraInfo);
    SKIPPED(f, _itemStore, _amount, _amountMax, _cost);
}

/// Whether the player can choose how many to buy. False for kinds of items of which nobody needs two.
static bool IsCounted(const StoreDataItem& product)
{
    using enum eItemCategory;
    static constexpr eItemCategory single[] = {
        SEASON_PASS, SUBSCRIPTION_KRAVIX_PASS, SUBSCRIPTION_VIP_PASS, CHAR_OUTFIT, TEAM_MANAGER, TITLE, PROFILE_ICONS};
    return !product.m_inhouseSubscription && product.GetItemCost().Type != eCurrency::Reward &&
           std::ranges::find(single, product.m_ItemCategory) == std::end(single);
}

void PanelPopupStoreItemInfo::ShowPopup(const StoreDataItem& product)
{
    constexpr int most = 99;
    _itemStore = product;
    const BundlePack* bundle = product.Bundle();
    PanelPopupItemInfo::ShowPopup(
        bundle ? ItemInfo(eItemCategory::ITEM_BUNDLE, static_cast<int>(bundle->m_eBundleCollectionType), 0, 0, 0)
               : product.Info());
    labelTitle->SetText(StoreWords::TitleOf(product));
    const std::string owned =
        product.Info().Item == eItemCategory::CHARACTERS ? PanelMenuItemObject::GetOwned(product.Info(), 0) : "";
    if (!owned.empty()) labelAbility->SetText(owned);
    // tells how the player gets the manager, since some managers aren't for sale
    if (product.m_ItemCategory == eItemCategory::TEAM_MANAGER)
        labelSource->SetText(PanelMenuItemObject::GetSource(product.Info()));
    _amountMax = IsCounted(product) ? std::min(product.PurchasesLeft().value_or(most), most) : 1;
    objAmount->SetActive(_amountMax > 1);
    SetAmount(1);
    LoadTag();
    LoadLimit();
    LoadOther();
    const std::optional<int64_t> left = product.CurrentSale().Countdown();
    offerEnds->Object().SetActive(left.has_value());
    // the countdown ends one second later, since the offer is still valid in its last second
    if (left) offerEnds->Show(GameManager::TimeInSeconds() + *left + 1, [this] { ShowAnew(); });
}

/// Updates the popup after a temporary offer has ended. The product may still be sold at its usual price.
void PanelPopupStoreItemInfo::ShowAnew()
{
    const StoreDataItem product = _itemStore;
    product.CurrentSale().isVisible ? ShowPopup(product) : ClosePopup(true);
}

/// Shows the items that the player gets for the chosen amount. Their number is that of single items, not of packs.
void PanelPopupStoreItemInfo::ShowGoods()
{
    const auto all = [this](const StoreDataItem& product) {
        return ItemInfo(
            GachaItem(product.m_ItemCategory, product.m_subType1, product.m_subType2, product.Quantity() * _amount));
    };
    const ItemInfo goods = all(_itemStore);
    labelAmount->SetText(Texts::Fill("{0:n0}", std::max(goods.Quantity, _amount)));
    if (!_itemStore.Bundle() && goods.Item != eItemCategory::CHARACTERS) objItem->EnableItem(goods, false);
    if (const StoreDataItem usual = StoreWords::WithoutBonus(_itemStore); usual.Quantity() < _itemStore.Quantity())
        objItem->ShowBonus(all(usual));
    objItem->ShowPicture(_itemStore.Picture());
}

void PanelPopupStoreItemInfo::SetAmount(int amount)
{
    constexpr float faint = 0.25f, besideUsualPrice = -40.0f;
    _amount = amount;
    _cost = _itemStore.CostOf(amount);
    ShowGoods();
    widgetAmountSubtract->SetAlpha(amount > 1 ? 1.0f : faint);
    widgetAmountAdd->SetAlpha(amount < _amountMax ? 1.0f : faint);
    StoreWords::ShowCost(_itemStore, _cost, *priceCost, *labelAction);
    const std::string usual = StoreWords::UsualPriceOf(_itemStore, amount);
    labelDiscount->Object().SetActive(!usual.empty());
    labelDiscount->SetText(usual);
    priceCost->Object().SetLocalX(usual.empty() ? 0.0f : besideUsualPrice);
}

void PanelPopupStoreItemInfo::LoadTag()
{
    const std::string tag = StoreWords::TagOf(_itemStore);
    objTag->SetActive(!tag.empty());
    labelTag->SetText(tag);
    labelVipPoints->SetText(StoreWords::VipPointsOf(_itemStore));
    objBonus->SetActive(_itemStore.m_IsBonusReward && !_itemStore.bonusRewardList.empty());
    const std::optional<StoreLock> lock = StoreDataManager::Current().GetLock(_itemStore);
    const bool isForVips = lock && (lock->kind == eStoreLock::VIP_PASS || lock->kind == eStoreLock::VIP_STAGE);
    buttonInfoExtra->SetActive(isForVips || _itemStore.m_ItemCategory == eItemCategory::SUBSCRIPTION_VIP_PASS);
}

void PanelPopupStoreItemInfo::LoadLimit()
{
    labelLimit->SetText(StoreWords::LimitOf(_itemStore));
    const std::optional<StoreWords::Obstacle> obstacle = StoreWords::ObstacleOf(_itemStore);
    const bool isTimed = obstacle && obstacle->until > 0;
    const bool returns = !obstacle && !labelLimit->Text().empty() && _itemStore.m_PurchaseLimitDurationHrs > 0;
    labelLimitResetTime->Object().SetActive(returns);
    if (returns) labelLimitResetTime->Show(_itemStore.CurrentLimitId(), [this] { ClosePopup(true); });
    buttonCost->SetActive(!obstacle);
    if (obstacle) objAmount->SetActive(false);
    objUnavailable->SetActive(obstacle.has_value());
    labelUnavailableTime->Object().SetActive(isTimed);
    if (obstacle) labelUnavailable->SetText(obstacle->text);
    const bool isSoldOut = _itemStore.PurchasesLeft() == 0;
    if (isTimed) labelUnavailableTime->Show(obstacle->until, [=, this] { isSoldOut ? ClosePopup(true) : ShowAnew(); });
}

void PanelPopupStoreItemInfo::LoadOther()
{
    const bool hasOthers =
        _itemStore.Wrestlers().size() > 1 && StoreDataManager::Current().GetStoreDataItem(_itemStore.m_ItemID);
    const int64_t next = PlayerProgressionData::Current().m_StoreData.GetRefreshCharCooldownExpire(
        _itemStore.m_ItemID, _itemStore.m_RefreshCharCooldownHrs);
    labelOtherTime->Object().SetActive(hasOthers && next > 0);
    buttonOther->Hide();
    if (!hasOthers) return;
    if (next > 0)
        labelOtherTime->Show(next, [this] { LoadOther(); });
    else
        OfferOther();
}

void PanelPopupStoreItemInfo::OfferOther()
{
    const auto show = Bind(this, &PanelPopupStoreItemInfo::ShowPopup);
    buttonOther->Offer("AllianceStore_Char_Refresh", [before = _itemStore, show](float) {
        auto& store = *GameManager::Manager<StoreDataManager>();
        store.ChangeWrestler(before);
        PlayerSaveData::MarkDirty(eSave::PROGRESSION);
        const StoreDataItem* now = store.GetStoreDataItem(before.m_ItemID);
        if (!now) return; // does nothing if a server has removed the product since the popup was opened
        Reports::Record("On_Ad_Reset_Hustle", {{"before", before}, {"now", *now}});
        show(*now);
    });
}

void PanelPopupStoreItemInfo::OnButton_Subtract()
{
    if (_amount > 1) SetAmount(_amount - 1);
}

/// Raises the amount, as long as the player has room for the items.
void PanelPopupStoreItemInfo::OnButton_Add()
{
    if (_amount < _amountMax && Till::CanBuy(_itemStore, _amount + 1)) SetAmount(_amount + 1);
}

/// Closes this popup and buys the product. Questions about the purchase, and its result, are shown in other popups.
void PanelPopupStoreItemInfo::OnButton_Purchase()
{
    const StoreDataItem product = _itemStore;
    PanelMenuStore::OnStoreAttemptPurchase(product, _amount, _cost);
    ClosePopup(true);
}

void PanelPopupStoreItemInfo::OnButton_Bonus()
{
    Popups::Open<PanelPopupRewards>(Texts::Get("k_BONUS_REWARDS"), _itemStore.bonusRewardList);
}

void PanelPopupStoreItemInfo::OnButton_ExtraInfo() { PanelPopupVipHub::ShowVipHub(); }
