#include "screens/store/StoreWords.h"

#include "engine/base/Rounding.h"
#include "engine/data/Texts.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/widgets/Label.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "items/kinds/eCharacterNames.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/VipPassManager.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "services/pricing/PricingItem.h"
#include "services/remotedata/PluginsManager.h"
#include "shop/StoreDataManager.h"
#include "shop/Till.h"
#include "ui/shared/BoostQuestion.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PriceTag.h"

#include <algorithm>
#include <cmath>

using enum eItemCategory;

static const SavedSubscription* Subscription(const StoreDataItem& product)
{
    return product.IsSubscribed() ? PlayerProgressionData::Subscription(product.m_ItemID) : nullptr;
}

static const LootCases::TimedGacha* FreeCase(const StoreDataItem& product)
{
    if (!product.IsFreeCase()) return nullptr;
    PlayerInventory& inventory = *PlayerData::Current().m_inventory;
    inventory.UpdateByClock();
    return inventory.m_ItemsInventory.m_LootCases.GetTimedGacha(static_cast<GachaType>(product.m_subType1));
}

// --- Its name

std::string StoreWords::TitleOf(const StoreDataItem& product)
{
    const std::vector<std::string>& names = product.containerBundleNameDescList;
    auto choice = static_cast<size_t>(product.selectedContainerBundle);
    if (product.m_ItemCategory == CONTAINER && choice < names.size()) return Texts::Get(names[choice]);
    return product.PackName.empty() ? PanelMenuItemObject::GetTitle(product.Info()) : Texts::Get(product.PackName);
}

// --- Texts on a product's tile

std::string StoreWords::ActionOf(const StoreDataItem& product)
{
    if (product.m_ItemCategory == CHAINED_OFFER) return Texts::Get("k_BUTTON_VIEW");
    if (product.IsFreeCase()) return Texts::Get("k_BUTTON_OPEN");
    if (Subscription(product)) return Texts::Get("k_BUTTON_COLLECT");
    return product.GetItemCost().Type == eCurrency::Reward ? Texts::Get("k_FREE") : "";
}

void StoreWords::ShowCost(const StoreDataItem& product, const Currency& cost, PriceTag& price, Label& action)
{
    std::string text = ActionOf(product);
    if (text.empty() && cost.Type == eCurrency::InApp) text = Texts::Get("k_STORE_FOR_MONEY");
    action.SetText(text);
    price.Object().SetActive(text.empty());
    text.empty() ? price.Show(cost.Type, static_cast<int64_t>(cost.Amount)) : price.Show(text);
}

bool StoreWords::HasStruckPrices() { return PluginsManager::GetVariableValue("DISABLE_SLASHED_PRICING") != "1"; }

std::string StoreWords::UsualPriceOf(const StoreDataItem& product, int count)
{
    if (!HasStruckPrices()) return {};
    const Currency now = product.CostOf(count), full = product.CostOf(count, false);
    return full.Type == now.Type && full.Amount > now.Amount ? Texts::Fill("{0:n0}", std::floor(full.Amount)) : "";
}

/// Returns the VIP points for a product. Players without a pass see the points that they would get with the best pass,
/// if a remote switch allows it.
std::string StoreWords::VipPointsOf(const StoreDataItem& product)
{
    const VipPassManager& pass = *PlayerData::Current().m_vipPassManager;
    const bool hasPass = pass.GetActiveSubscriptionPass() != eSubscriptionVipPassType::NONE;
    if (product.GetVipPoints() < 1 || !(hasPass || RemoteSwitches::Get().ShowVipPoints)) return {};
    const VipPerks* best = ItemTables::Current().m_VipPerksDataCollection.Find(
        &VipPerks::m_eVipPassType, eSubscriptionVipPassType::VIP_PASS_PREMIUM);
    const float factor = hasPass ? pass.GetVipPointsPayoutMultiplier()
                         : best  ? best->m_VipPointsPayoutMultiplier
                                 : 1.0f;
    return Texts::Format(hasPass ? "k_PTS" : "k_UPTO", RoundDown(factor * static_cast<float>(product.GetVipPoints())));
}

/// Returns "-20%" for a lower price, or "+25%" for a higher quantity.
static std::string Advantage(const StoreDataItem& product)
{
    const Currency full = product.GetItemCost(false), now = product.GetItemCost();
    if (now.Amount < full.Amount)
        return Texts::Format("k_STORE_DISCOUNT",
                             static_cast<int>(std::round(100.0f * (1.0f - now.Amount / full.Amount))));
    const int quantity = product.Quantity(), usual = StoreWords::WithoutBonus(product).Quantity();
    return usual > 0 && quantity > usual ? Texts::Format("k_STORE_DISCOUNT_QTY", 100 * (quantity - usual) / usual) : "";
}

StoreDataItem StoreWords::WithoutBonus(StoreDataItem product)
{
    product.m_QtyBonus = 0;
    return product;
}

std::string StoreWords::TagOf(const StoreDataItem& product)
{
    const std::string &own = product.m_CustomTag, advantage = Advantage(product);
    const std::string tag = own.starts_with("k_") ? Texts::Get(own) : own;
    return tag.empty() || advantage.empty() ? tag + advantage : tag + "  " + advantage;
}

static bool IsOwned(const StoreDataItem& product)
{
    return RewardAnalyser::OwnsForGood(product.m_ItemCategory, product.m_subType1);
}

std::string StoreWords::LimitOf(const StoreDataItem& product)
{
    if (const SavedSubscription* bought = Subscription(product))
        return Texts::Format("k_SUBSCRIPTION_DAYS_REMAINING",
                             bought->GetRemainingCollections(GameManager::TimeInSeconds()));
    if (product.m_inhouseSubscription) return Texts::Format("k_SUBSCRIPTION_DAYS", product.m_inhouseSubscriptionDays);
    std::optional<int> left = product.PurchasesLeft();
    if (!left || product.m_PurchaseLimitCount < 1 || IsOwned(product)) return {};
    if (product.m_ItemCategory != CHAINED_OFFER)
        return Texts::Format("k_PURCHASE_LIMIT", *left, product.m_PurchaseLimitCount);
    int next = std::min(product.m_PurchaseLimitCount - *left + 1, product.m_PurchaseLimitCount);
    return Texts::Format("k_CHAINED_OFFER_STEP", next, product.m_PurchaseLimitCount);
}

// --- What prevents a purchase

static std::string NameOf(const StoreLock& lock)
{
    switch (lock.kind) {
    case eStoreLock::VIP_PASS:
        return Texts::Get("k_STORE_LOCK_VIP");
    case eStoreLock::VIP_STAGE:
        return Texts::Format("k_VIP_UNLOCK_STAGE", lock.needed);
    case eStoreLock::LEVEL:
        return Texts::Format("k_EVENT_UNLOCKED_LEVEL", lock.needed);
    case eStoreLock::CHARACTER:
        return Texts::Get("k_LOCKED");
    }
    return {};
}

std::vector<GachaItem> StoreWords::ItemsIn(const StoreDataItem& product)
{
    const BundlePack* bundle = product.Bundle();
    if (!bundle) return {GachaItem(product.m_ItemCategory, product.m_subType1, product.m_subType2, product.Quantity())};
    std::vector<GachaItem> items = bundle->m_BundleItems;
    if (product.IsSubscribed()) std::ranges::stable_partition(items, &GachaItem::isRecursive);
    return items;
}

std::string StoreWords::WhenItComes(const GachaItem& item, const StoreDataItem& product)
{
    if (!product.m_inhouseSubscription) return {};
    if (!item.isRecursive) return Texts::Get(product.IsSubscribed() ? "k_BUTTON_COLLECTED" : "k_RIGHT_NOW");
    return Texts::Format("k_REWARD_RECURSIVE_TOTAL", product.m_inhouseSubscriptionDays * item.m_quantity);
}

bool StoreWords::ComesAtOnce(const GachaItem& item, const StoreDataItem& product)
{
    if (!product.m_inhouseSubscription) return true;
    return product.IsSubscribed() ? item.isRecursive && !ObstacleOf(product) : !item.isRecursive;
}

std::string StoreWords::ExplainLock(const StoreLock& lock)
{
    switch (lock.kind) {
    case eStoreLock::VIP_PASS:
        return Texts::Get("k_VIP_STORE_INFO");
    case eStoreLock::VIP_STAGE:
        return Texts::Format("k_VIP_STAGE_UNLOCK_MSG", lock.needed);
    case eStoreLock::LEVEL:
        return Texts::Format("k_XP_UNLOCK_MSG", lock.needed);
    case eStoreLock::CHARACTER:
        break;
    }
    const CharacterDetails* who = Warehouse::Current().m_CharMasterCollection.GetCharacter(
        static_cast<eCharacterNames>(lock.needed), eRarity::STAR_1);
    return Texts::Format("k_STORE_REQUIRED_INFO", who ? who->GetNameDisplay() : "");
}

/// Returns when the next part of a subscription or the next free case comes. Absent if it can be collected now.
static std::optional<StoreWords::Obstacle> Awaited(const StoreDataItem& product)
{
    const int64_t now = GameManager::TimeInSeconds();
    if (const SavedSubscription* bought = Subscription(product)) {
        if (bought->GetStatus(now) == eSubscriptionState::COLLECT) return std::nullopt;
        return StoreWords::Obstacle{Texts::Get("k_COLLECT_IN"), bought->GetNextCollectionTime(now)};
    }
    const LootCases::TimedGacha* free = FreeCase(product);
    if (free && free->quantity > 0) return std::nullopt;
    return StoreWords::Obstacle{Texts::Get("k_COLLECT_IN"), free ? free->readyAt : 0};
}

std::optional<StoreWords::Obstacle> StoreWords::ObstacleOf(const StoreDataItem& product)
{
    if (std::optional<StoreLock> lock = StoreDataManager::Current().GetLock(product))
        return Obstacle{.text = NameOf(*lock), .isLock = true};
    if (IsOwned(product)) return Obstacle{Texts::Get("k_STORE_OWNED")};
    const bool isWasted = BoostQuestion::IsWasted({product.m_ItemCategory, product.m_subType1});
    // in an offer with several parts, the player can take even a useless part, since it opens the next ones
    if (isWasted && !StoreDataManager::Current().ChainOf(product)) return Obstacle{Texts::Get("k_STORE_TOP_LEVEL")};
    if (const Gacha* locked = product.LockedCase(); locked && locked->OpensAt() > 0)
        return Obstacle{Texts::Get("k_STORE_OPENS_IN"), locked->OpensAt()};
    if (Subscription(product) || product.IsFreeCase()) return Awaited(product);
    const StoreDataItem::Sale sale = product.CurrentSale();
    if (sale.isVisible && !sale.isOpen)
        return Obstacle{Texts::Get("k_STORE_OPENS_IN"), GameManager::TimeInSeconds() + sale.secondsLeft.value_or(0)};
    if (product.PurchasesLeft() == 0) {
        if (product.m_PurchaseLimitDurationHrs < 1) return Obstacle{Texts::Get("k_STORE_SOLD_OUT")};
        return Obstacle{Texts::Get("k_LIMIT_RESET_IN"), product.CurrentLimitId()};
    }
    if (product.m_ItemCategory == CHAINED_OFFER || Till::CanBuy(product, 1)) return std::nullopt;
    return Obstacle{Texts::Get(product.m_ItemCategory == CURRENCY ? "k_STORE_NO_ROOM" : "k_STORE_UNAVAILABLE")};
}
