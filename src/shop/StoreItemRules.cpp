// Decides for which players a product is available.
#include "core/balancing/GameVariables.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/VipPassManager.h"
#include "player/progress/PlayerProgressionData.h"
#include "services/pricing/PricingItem.h"
#include "shop/AdPlacements.h"
#include "shop/PriceTables.h"
#include "shop/StoreDataManager.h"

#include <algorithm>

/// Whether the number lies between both limits. If `most` is below 0, there is no upper limit.
static bool IsWithin(int number, int least, int most) { return number >= least && (most < 0 || number <= most); }

int64_t StoreDataItem::CurrentLimitId() const
{
    // A product with a duration counts purchases under the expiry time computed from it, so
    // m_PurchaseLimitId matters only without one.
    return m_PurchaseLimitDurationHrs > 0 ? StoreDataProgression::GetPurchaseExpireTime(m_PurchaseLimitDurationHrs)
                                          : m_PurchaseLimitId;
}

std::optional<int> StoreDataItem::PurchasesLeft() const
{
    // A negative limit means no limit, while 0 means that nothing can be bought.
    if (m_PurchaseLimitCount < 0) return std::nullopt;
    int bought = PlayerProgressionData::Current().m_StoreData.GetPurchaseCount(m_ItemID, CurrentLimitId());
    // Never below 0, since GetItemValid recognises a sold-out product by exactly 0: with a limit
    // of 3 and 5 purchases, -2 would pass as available.
    return std::max(m_PurchaseLimitCount - bought, 0);
}

bool StoreDataItem::IsForSpender() const
{
    double spent = PlayerData::Current().m_totalAmountSpent;
    if (m_playerSpenderType == ePlayerSpendingType::NPU) return spent <= 0.0;
    if (m_playerSpenderType != ePlayerSpendingType::PU) return true;
    // The lower bound is excluded and the upper one included, so with 10 and 50, a player who
    // spent 10 is out and one who spent 50 is in. An upper bound of 0 means none, whereas IsWithin
    // takes a negative one for that.
    return spent > m_spendingMin && (m_spendingMax == 0 || spent <= m_spendingMax);
}

/// Whether the player's wrestlers allow the product, since some products are only for players who lack a certain
/// wrestler.
bool StoreDataItem::IsForCharacters() const
{
    if (m_charRarity < 0) return true;
    const PlayerData& player = PlayerData::Current();
    auto rarity = static_cast<eRarity>(m_charRarity);
    auto color = static_cast<eCharacterColors>(m_charColor);
    // With a colour, a negative rank asks that the player lacks this rarity and colour; a positive
    // one is looked up one lower, so 3 asks about 2. Without a colour, only a negative rank sets a
    // condition, on the rarity alone. A rank of 0 admits everyone.
    if (m_charColor > 0 && m_charRank < 0) return !player.DoesContainCharacterWithRarityAndClass(rarity, color);
    if (m_charColor > 0 && m_charRank > 0) return !player.DoesContainCharacter(rarity, color, m_charRank - 1);
    return m_charRank >= 0 || !player.DoesContainCharacterWithRarities({rarity});
}

bool StoreDataItem::IsForPlayer() const
{
    int level = PlayerData::Level();
    // m_forceDisplay_minXP lifts only the lower limit here. GetLock still checks it, so at level 5
    // a product for level 20 can be shown, but locked.
    bool isLevel = (m_forceDisplay_minXP || level >= m_PurchaseEligibleMinXpLevel) &&
                   IsWithin(level, 0, m_PurchaseEligibleMaxXpLevel);
    return isLevel && IsWithin(GameManager::GetInstallDays(), m_InstallDaysMin, m_InstallDaysMax) && IsForSpender();
}

static bool HasPass(eSubscriptionVipPassType needed)
{
    // Compares passes by the order of their enumerators, after mapping both the same way, so a
    // higher pass also opens what a lower one does.
    return PlayerData::Current().m_vipPassManager->GetActiveSubscriptionPass_ExtendedToNormal() >=
           ExtendedToNormal(needed);
}

static StoreLock VipPassLock(eSubscriptionVipPassType needed)
{
    return {eStoreLock::VIP_PASS, static_cast<int>(ExtendedToNormal(needed))};
}

std::optional<StoreLock> StoreSection::GetLock() const
{
    if (!HasPass(m_minVipPassType)) return VipPassLock(m_minVipPassType);
    auto who = static_cast<eCharacterNames>(m_StoreSectionCharacter);
    bool isForAll = m_StoreSectionCharacter < 0 || who == eCharacterNames::MAX;
    if (isForAll || PlayerData::Current().DoesContainCharacterWithNames({who})) return std::nullopt;
    return StoreLock{eStoreLock::CHARACTER, m_StoreSectionCharacter};
}

std::optional<StoreLock> StoreDataItem::GetLock() const
{
    // Only the first obstacle is reported: pass, then stage, then level.
    if (!HasPass(m_RequieredVipPass)) return VipPassLock(m_RequieredVipPass);
    if (PlayerData::Current().m_vipPassManager->GetCurrentVipStage() < m_UnLockVipStage)
        return StoreLock{eStoreLock::VIP_STAGE, m_UnLockVipStage};
    if (PlayerData::Level() < m_PurchaseEligibleMinXpLevel)
        return StoreLock{eStoreLock::LEVEL, m_PurchaseEligibleMinXpLevel};
    return std::nullopt;
}

bool StoreDataItem::IsFreeCase() const
{
    if (m_ItemCategory != eItemCategory::GACHA || GetItemCost(false).Type != eCurrency::Reward) return false;
    const Gacha* gacha = ItemTables::Current().GetGacha(static_cast<GachaType>(m_subType1));
    return gacha && gacha->m_eGachaCategory == eGachaCategory::TIME_BASED;
}

const Gacha* StoreDataItem::LockedCase() const
{
    const Gacha* gacha = m_ItemCategory == eItemCategory::GACHA
                             ? ItemTables::Current().GetGacha(static_cast<GachaType>(m_subType1))
                             : nullptr;
    return gacha && gacha->IsLocked(GameManager::TimeInSeconds()) ? gacha : nullptr;
}

static bool IsInCountry(const std::vector<eTierOfCountry>& tiers)
{
    // No tiers means every country.
    if (tiers.empty()) return true;
    const GameManager* game = GameManager::m_instance;
    eTierOfCountry own = PriceTables::Current().GetContryTier(game ? game->m_countryCode : "");
    return std::ranges::count(tiers, own) > 0;
}

bool StoreDataItem::GetItemValid(bool onlyFeatured, bool withHidden) const
{
    std::shared_ptr<PricingItem> entry = PriceEntry();
    bool isListed = (m_IsFeatured || !onlyFeatured) && (withHidden || !m_HideItem);
    if (!isListed) return false;
    // The player collects the daily rewards of a subscription at its product, so this is shown even if it is no longer
    // for sale.
    if (IsSubscribed()) return true;
    if (!entry || !entry->isOnSale || !CurrentSale().isVisible) return false;
    if (m_VUD_AB_Group > 0 && m_VUD_AB_Group != GameVariables::Instance().m_VUD_Variable.VudABOfferGroup) return false;
    // Once the chain has a purchase, the checks of IsForPlayer are waived: an offer for players
    // who have spent nothing would otherwise vanish with the first payment.
    bool hasBegun = m_ItemCategory == eItemCategory::CHAINED_OFFER &&
                    PlayerProgressionData::Current().m_StoreData.GetPurchaseCount(m_ItemID, CurrentLimitId()) > 0;
    // A used-up limit hides the product only if it has no duration: one sold once per 24 hours
    // stays listed after its purchase. Without a limit, PurchasesLeft is empty, which doesn't
    // equal 0.
    bool isSoldOut = m_PurchaseLimitDurationHrs < 1 && PurchasesLeft() == 0;
    const bool isVideoMissing = m_IsAvailableOnAds && m_AdOnlyItem && !AdPlacements::IsAvailable(*this);
    if (isSoldOut || !(hasBegun || IsForPlayer()) || isVideoMissing) return false;
    const ItemInventory& items = PlayerData::Current().m_inventory->m_ItemsInventory;
    // These conditions also apply to a chain that has begun.
    return IsForCharacters() && IsInCountry(countryTierList) && items.IsValidForTitle(ShowOnTitle, HideOnTitle);
}
