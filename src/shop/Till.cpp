#include "shop/Till.h"

#include "engine/base/Rounding.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "items/ItemKind.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/VipPassManager.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/Givable.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"
#include "services/logging/GameLog.h"
#include "shop/PlatformStore.h"
#include "shop/StoreDataManager.h"

#include <algorithm>
#include <limits>

using enum eItemCategory;
using RewardAnalyser::RewardItems;

namespace {

/// A purchase that is being made. It contains a copy of the product, since the catalogue may change before the payment
/// is complete.
struct Purchase
{
    StoreDataItem product;
    int count = 1;
};

/// Whether the product comes next in its chained offer, whose products must be bought in order.
bool IsNextStep(const StoreDataItem& product, const StoreDataItem* chain)
{
    if (!chain) return true;
    int bought =
        PlayerProgressionData::Current().m_StoreData.GetPurchaseCount(chain->m_ItemID, chain->CurrentLimitId());
    const std::vector<ChainedOfferData>& steps = chain->m_chainedOfferItemDataList;
    auto next = static_cast<size_t>(bought);
    return next < steps.size() && steps[next].m_BundleID == product.m_ItemID;
}

void CountPurchase(const Purchase& purchase)
{
    const StoreDataItem* chain = StoreDataManager::Current().ChainOf(purchase.product);
    const StoreDataItem& counted = chain ? *chain : purchase.product;
    if (counted.m_PurchaseLimitCount < 0) return;
    PlayerProgressionData::Current().m_StoreData.SetPurchaseCount(counted.m_ItemID, purchase.count,
                                                                  counted.CurrentLimitId());
}

/// Gives the purchased items, in several parts if necessary, since only a limited number can be given at once.
void Give(const ItemInfo& item, int inEach, const Purchase& purchase)
{
    const int most = ItemKind::Of(item.Item).isAmount ? std::numeric_limits<int>::max() : RewardAnalyser::mostUnits;
    for (int64_t left = int64_t{inEach} * purchase.count; left > 0; left -= most)
        RewardAnalyser::ProcessItem(item, static_cast<int>(std::min<int64_t>(left, most)), purchase.product.m_ItemID);
}

void Deliver(const Purchase& purchase)
{
    const StoreDataItem& product = purchase.product;
    const BundlePack* bundle = product.Bundle();
    const int type = bundle ? static_cast<int>(bundle->m_eBundleCollectionType) : -1;
    ItemInfo item(product.m_ItemCategory, product.m_subType1, product.m_subType2, type, 0);
    Give(item, product.Quantity(), purchase);
    if (product.m_IsBonusReward)
        for (const RewardItem& bonus : product.bonusRewardList)
            if (bonus.m_probability >= 1.0f) Give(ItemInfo(bonus), bonus.m_quantity, purchase);
    const float points = PlayerData::Current().m_vipPassManager->GetVipPointsPayoutMultiplier() *
                         static_cast<float>(product.GetVipPoints()) * static_cast<float>(purchase.count);
    RewardAnalyser::ProcessItem(ItemInfo(VIP_POINTS, 0, 0, 0, 0), RoundDown(points), product.m_ItemID);
}

/// Saves at once, so that a crash doesn't cost the player anything.
void SaveNow()
{
    if (auto* save = GameManager::Manager<PlayerSaveData>())
        save->SetDirty(eSave::WALLET | eSave::MY_PLAYER | eSave::PROGRESSION, true, false);
}

/// Reports the purchase for the game's makers: the contents of a bundle first, then the purchase itself.
void TellOf(const Purchase& purchase)
{
    const StoreDataItem& product = purchase.product;
    const eCurrency paidWith = product.GetItemCost().Type;
    if (product.Bundle()) Reports::Record("On_BundleItemPurchased", {{"product", product}});
    if (product.m_IsBonusReward) Reports::Record("On_BonusReward", {{"product", product}});
    if (paidWith == eCurrency::Reward)
        Reports::Record("On_ItemPurchasedGameIAP", {{"product", product}});
    else if (paidWith != eCurrency::InApp)
        Reports::Record("On_ItemPurchasedGameCurrency", {{"product", product}, {"count", purchase.count}});
}

/// Gives the player what the subscription contains for that many days, and returns it.
RewardItems GiveDays(const StoreDataItem& product, int days)
{
    RewardItems goods;
    if (const BundlePack* bundle = product.Bundle()) {
        for (const GachaItem& item : bundle->m_BundleItems)
            if (item.isRecursive)
                goods.emplace_back(item.m_ItemCategory, item.m_subType1, item.m_subType2, item.m_quantity * days);
    } else {
        goods.emplace_back(product.m_ItemCategory, product.m_subType1, product.m_subType2, product.Quantity() * days);
    }
    RewardAnalyser::ProcessRewardList(goods, 1.0f, product.m_ItemID);
    return goods;
}

/// Gives the daily rewards that the player hadn't collected when the subscription ended, since they were paid for.
void GiveRest(SavedSubscription& bought)
{
    const StoreDataItem* product = StoreDataManager::Current().GetStoreDataItem(bought.productId);
    const int64_t now = GameManager::TimeInSeconds();
    const int days = bought.GetDaysDue(now);
    if (!product || days <= 0) return;
    bought.SetCollected(now);
    RewardAnalyser::CacheRewards(eGameMode::QUEST, Texts::Get(product->PackName), "", GiveDays(*product, days));
    SaveNow();
}

void Complete(const Purchase& purchase)
{
    if (purchase.product.m_inhouseSubscription) {
        StoreSubscriptionSaveData& all = PlayerProgressionData::Current().m_SubscriptionData;
        if (SavedSubscription* before = all.GetSubscription(purchase.product.m_ItemID)) GiveRest(*before);
        all.AddSubscription(purchase.product.m_ItemID, purchase.product.m_inhouseSubscriptionDays,
                            GameManager::TimeInSeconds(), false);
    }
    Deliver(purchase);
    TellOf(purchase);
    CountPurchase(purchase);
    Till::OnStoreItemPurchaseSuccessEvent(purchase.product, purchase.count);
    SaveNow();
}

void AcceptReceipt(const Purchase& purchase, const PlatformStore::Receipt& receipt)
{
    PlayerData& player = PlayerData::Current();
    player.m_totalAmountSpent += receipt.paid;
    player.m_lastAmountSpent = receipt.paid;
    player.m_lastIapItem = purchase.product.m_ItemID;
    player.m_lastSpentIAPDate = std::to_string(GameManager::TimeInSeconds());
    if (receipt.subscriptionEnds > 0)
        PlayerProgressionData::Current()
            .m_SubscriptionData
            .AddSubscription(purchase.product.m_ItemID, purchase.product.m_SubscriptionDays,
                             GameManager::TimeInSeconds(), true)
            .storeSubscriptionExpTime = receipt.subscriptionEnds;
    Complete(purchase);
}

bool HasRoom(const PlayerData& player, const StoreDataItem& product, int count)
{
    const int64_t all = int64_t{product.Quantity()} * count;
    if (all > std::numeric_limits<int>::max()) return false;
    return product.m_ItemCategory != CURRENCY ||
           player.m_wallet.GetCanCredit(static_cast<eCurrency>(product.m_subType1), static_cast<int>(all));
}

}

/// Whether the product can be bought. An offer that only contains other products, in a chain or side by side, can't;
/// the products in it can. Some items can't be bought twice.
static bool IsForSale(const StoreDataItem& product)
{
    return product.m_ItemCategory != CHAINED_OFFER && product.m_ItemCategory != CONTAINER_OFFER &&
           !product.IsFreeCase() && !product.LockedCase() && !product.IsSubscribed() &&
           !RewardAnalyser::OwnsForGood(product.m_ItemCategory, product.m_subType1);
}

bool Till::CanBuy(const StoreDataItem& product, int count)
{
    constexpr int mostAtOnce = 1000;
    if (!PlayerData::Exists() || count < 1 || count > mostAtOnce || !IsForSale(product)) return false;
    if (!product.GetItemValid(false, true) || !product.CurrentSale().isOpen) return false;
    if (StoreDataManager::Current().GetLock(product)) return false;
    const BundlePack* chosen = product.m_ItemCategory == CONTAINER ? product.Bundle() : nullptr;
    const bool givesSomething =
        product.m_ItemCategory == CONTAINER
            ? chosen && IsGivable({ITEM_BUNDLE, static_cast<int>(chosen->m_eBundleCollectionType)})
            : IsGivable({product.m_ItemCategory, product.m_subType1, product.m_subType2});
    if (!givesSomething) {
        GameLog::Error("There is nothing in what the store sells: " + product.m_ItemID);
        return false;
    }
    return product.PurchasesLeft().value_or(count) >= count && HasRoom(PlayerData::Current(), product, count) &&
           IsNextStep(product, StoreDataManager::Current().ChainOf(product));
}

/// Whether the player can still buy the product at this price. By now, it may be sold out or cost more.
static bool IsStillOffered(const Purchase& purchase, const Currency& cost)
{
    return Till::CanBuy(purchase.product, purchase.count) && purchase.product.CostOf(purchase.count) == cost;
}

/// Completes a purchase for which the player may have got the missing money first. If the offer has ended or changed
/// meanwhile, the player gets the price back.
static bool CompleteOrRefund(const Purchase& purchase, const Currency& paid)
{
    if (IsStillOffered(purchase, paid)) {
        Complete(purchase);
        return true;
    }
    PlayerData::Current().m_wallet.AttemptCredit(paid.Type, static_cast<int>(paid.Amount), purchase.product.m_ItemID);
    return false;
}

void Till::Buy(const StoreDataItem& product, int count, const Answer& answer)
{
    if (!CanBuy(product, count)) return answer(false);
    Purchase purchase{product, count};
    Currency cost = product.CostOf(count);
    if (cost.Type == eCurrency::InApp)
        return PlatformStore::Current().Purchase(product, count,
                                                 [=](const std::optional<PlatformStore::Receipt>& receipt) {
                                                     bool isPaid = receipt && PlayerData::Exists();
                                                     if (isPaid) AcceptReceipt(purchase, *receipt);
                                                     answer(isPaid);
                                                 });
    if (!cost.Valid()) return answer(false);
    PlayerData::Current().m_wallet.AttemptDebit(
        cost.Type, static_cast<int>(cost.Amount), product.m_ItemID,
        [=](bool isPaid) {
            if (!isPaid) Reports::Record("On_ItemPurchasedFailed", {{"product", purchase.product}});
            answer(isPaid && CompleteOrRefund(purchase, cost));
        },
        [=] { return IsStillOffered(purchase, cost); });
}

bool Till::GiveForVideo(const StoreDataItem& product)
{
    if (!CanBuy(product, 1)) return false;
    Complete({product, 1});
    return true;
}

/// Ends the season pass or VIP pass that the subscription has given the player.
static void EndPass(const std::string& productId)
{
    PlayerData& player = PlayerData::Current();
    const ItemTables& tables = ItemTables::Current();
    if (tables.m_subscriptionVipPassCollection.Find(&SubscriptionVipPass::m_OfferId, productId))
        player.m_vipPassManager->ExpireSubscriptionVipPass();
    if (tables.m_subscriptionKravixPassCollection.Find(&SubscriptionKravixPass::m_OfferId, productId))
        player.m_inventory->ExpireSubscriptionKravixPass();
}
static void RenewPass(const SavedSubscription& subscription)
{
    PlayerData& player = PlayerData::Current();
    const ItemTables& tables = ItemTables::Current();
    if (tables.m_subscriptionVipPassCollection.Find(&SubscriptionVipPass::m_OfferId, subscription.productId))
        player.m_vipPassManager->UpdateVipPass(subscription);
    if (tables.m_subscriptionKravixPassCollection.Find(&SubscriptionKravixPass::m_OfferId, subscription.productId))
        player.m_inventory->UpdateKravixPass(subscription);
}

void Till::UpdateSubscriptions()
{
    StoreSubscriptionSaveData& all = PlayerProgressionData::Current().m_SubscriptionData;
    for (SavedSubscription* over : all.GetExpieredSubscriptions(GameManager::TimeInSeconds())) GiveRest(*over);
    all.RemoveExpieredSubscriptions(GameManager::LastDayOfPlay());
    for (const std::string& productId : all.GetEndedStoreSubscriptions(GameManager::TimeInSeconds()))
        PlatformStore::Current().AskForRenewal(
            productId, [productId](const std::optional<PlatformStore::Receipt>& receipt) {
                StoreSubscriptionSaveData& known = PlayerProgressionData::Current().m_SubscriptionData;
                SavedSubscription* subscription = known.GetSubscription(productId);
                if (!PlayerData::Exists() || !subscription) return;
                if (receipt) {
                    subscription->storeSubscriptionExpTime = receipt->subscriptionEnds;
                    subscription->IsStoreSubscriptionValid = true;
                    ++subscription->cycleCount;
                    RenewPass(*subscription);
                } else if (subscription->storeSubscriptionExpTime <= GameManager::LastDayOfPlay()) {
                    known.RemoveSubscription(productId);
                    EndPass(productId);
                }
                PlayerSaveData::MarkDirty(eSave::MY_PLAYER | eSave::PROGRESSION);
            });
}

RewardItems Till::CollectSubscription(const StoreDataItem& product)
{
    SavedSubscription* bought = PlayerProgressionData::Current().m_SubscriptionData.GetSubscription(product.m_ItemID);
    const int64_t now = GameManager::TimeInSeconds();
    if (!PlayerData::Exists() || !bought || bought->isStoreSubscription ||
        bought->GetStatus(now) != eSubscriptionState::COLLECT)
        return {};
    const int days = bought->GetDaysDue(now);
    bought->SetCollected(now);
    RewardItems goods = GiveDays(product, days);
    SaveNow();
    return goods;
}
