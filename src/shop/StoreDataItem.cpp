/*
 * Works out from the catalogue's fields and the price entry what a product costs, how much it
 * gives and whether it is on sale at this moment. PriceEntry() is the base of the price methods,
 * and CurrentSale() decides whether GetItemCost() takes off the discount and Quantity() adds the
 * bonus. The results aren't stored: they follow the clock, the player's saved purchases and the
 * price list, so two calls can differ.
 */
#include "shop/StoreDataItem.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/progress/PlayerProgressionData.h"
#include "services/pricing/PricingItem.h"
#include "services/pricing/PricingPlugin.h"
#include "shop/OfferDay.h"
#include "shop/PriceTables.h"

static int64_t Now() { return GameManager::TimeInSeconds(); }

// --- Prices

std::shared_ptr<PricingItem> StoreDataItem::PriceEntry() const
{
    // The price list comes first; m_priceInChain only counts for a product that the list doesn't
    // contain.
    std::shared_ptr<PricingItem> entry = PricingPlugin::GetItem(m_ItemID);
    return entry ? entry : m_priceInChain;
}

std::shared_ptr<PricingItem> ChainedOfferData::Price() const
{
    auto price = std::make_shared<PricingItem>();
    price->itemName = m_BundleID;
    // At least one piece, so that a quantity of 0 or less in the catalogue doesn't sell nothing.
    price->quantity = std::max(m_Quantity, 1);
    price->isOnSale = true;
    price->SetPrice(m_Currency == eCurrency::None ? "IAP" : EnumText(m_Currency), m_Price);
    return price;
}

static double PriceIn(const PricingItem& entry, eCurrency currency)
{
    return currency == eCurrency::InApp ? entry.GetPrice("IAP") : entry.GetPrice(currency);
}

static Currency PlainCost(const StoreDataItem& product, const PricingItem& entry)
{
    using enum eCurrency;
    constexpr eCurrency order[] = {Cash,       Gold,     InApp,    Reward,   Respect,  Special,  Hustle,
                                   MatchChips, Special2, Special3, Special4, Special5, Special6, Currency1};
    auto cost = [&](eCurrency currency) { return Currency{currency, static_cast<float>(PriceIn(entry, currency))}; };
    // The currency that the catalogue asks for wins, but only if the entry has a valid price in
    // it; otherwise the search below decides.
    if (product.m_SetPurchaseCurrency && cost(product.m_PurchaseCurrency).Valid())
        return cost(product.m_PurchaseCurrency);
    // The first currency in this order with a price above zero wins: an entry with 100 Gold and 5
    // InApp costs 100 Gold.
    for (eCurrency currency : order)
        if (cost(currency).Amount > 0.0f) return cost(currency);
    return {Gold, 5000.0f};
}

/// Returns the amount minus a discount of that many percent. In this order of calculation, 10 minus 60% is exactly 4.
static float Discounted(float amount, double percent)
{
    return static_cast<float>(static_cast<double>(amount) * (100.0 - percent) / 100.0);
}

Currency StoreDataItem::GetItemCost(bool discounted) const
{
    std::shared_ptr<PricingItem> entry = PriceEntry();
    Currency cost = entry ? PlainCost(*this, *entry) : Currency{eCurrency::Gold, 5000.0f};
    // Prices in Reward aren't reduced. A discount text that isn't a number counts as 0%, which
    // leaves the price as it is.
    if (entry && discounted && cost.Type != eCurrency::Reward && CurrentSale().isDiscounted)
        cost.Amount = Discounted(cost.Amount, Text::ToDouble(entry->discountAmount).value_or(0.0));
    return cost;
}

Currency StoreDataItem::CostOf(int count, bool discounted) const
{
    Currency cost = GetItemCost(discounted);
    // Only purchases under the current limit id count, so rising prices start over when a new
    // limit period begins.
    int bought = PlayerProgressionData::Current().m_StoreData.GetPurchaseCount(m_ItemID, CurrentLimitId());
    // Without a purchase limit the group is left empty, and each piece then costs the same.
    const std::string& group = m_PurchaseLimitCount >= 0 ? m_incrementalPriceGroup : std::string();
    // The discount is already in the amount passed as base cost. Prices that a group lists as
    // plain prices replace that amount, while factors multiply it.
    cost.Amount = PriceTables::Current().GetIncrementalCost(group, bought, count, cost.Amount);
    return cost;
}

int StoreDataItem::Quantity() const
{
    std::shared_ptr<PricingItem> entry = PriceEntry();
    // An entry of 100 with a bonus of 20 gives 120 while the sale has a bonus. The bonus is cut
    // off at 0 because a QUANTITY_BONUS timer sets hasBonus without looking at m_QtyBonus.
    return (entry ? entry->quantity : 0) + (CurrentSale().hasBonus ? std::max(m_QtyBonus, 0) : 0);
}

ItemInfo StoreDataItem::Info() const { return ItemInfo(GachaItem(m_ItemCategory, m_subType1, m_subType2, Quantity())); }

const BundlePack* StoreDataItem::Bundle() const
{
    // A negative choice becomes a huge number here, so the one comparison with the list's size
    // rejects it, too. The type then stays -1, which stands for no bundle.
    auto choice = static_cast<size_t>(selectedContainerBundle);
    int type = m_ItemCategory == eItemCategory::ITEM_BUNDLE ? m_subType1 : -1;
    if (m_ItemCategory == eItemCategory::CONTAINER && choice < containerBundleList.size())
        type = containerBundleList[choice];
    return ItemTables::Current().m_BundleCollection.Find(&BundlePack::m_eBundleCollectionType,
                                                         static_cast<eBundleCollectionType>(type));
}

const std::vector<GachaItem>& StoreDataItem::Wrestlers() const
{
    static const std::vector<GachaItem>& none = *new std::vector<GachaItem>;
    const GachaPool* pool = m_RefreshCharAd ? ItemTables::Current().GetPool(m_RefreshCharPool) : nullptr;
    // The pool must hold the same category as the product, since RestoreWrestlers() copies only
    // the subtypes from it. Without a cooldown above 0 the product counts as having no choice of
    // wrestlers.
    const bool isSound = pool && pool->m_ePoolItemCategoryType == m_ItemCategory && m_RefreshCharCooldownHrs > 0.0f;
    return isSound ? pool->m_GachaItem : none;
}

const std::string& StoreDataItem::Picture() const
{
    const auto choice = static_cast<size_t>(selectedContainerBundle);
    const bool isChoice = m_ItemCategory == eItemCategory::CONTAINER && choice < containerBundleImageList.size();
    return isChoice ? containerBundleImageList[choice] : m_Icon;
}

int StoreDataItem::GetVipPoints() const
{
    // This comes before m_VipPointBonus, so a subscription that renews itself gives no points even
    // if the catalogue sets some.
    if (m_PurchaseType == QVPurchaseType::SUBSCRIPTION && m_IsAutoRenewable) return 0;
    // Only -1 means the usual number; other negative values give 0.
    if (m_VipPointBonus != -1) return std::max(m_VipPointBonus, 0);
    std::shared_ptr<PricingItem> entry = PriceEntry();
    return entry && PriceIn(*entry, eCurrency::InApp) > 0.0 ? GameVariables::Instance().m_VipPassData.DefaultVipPoints
                                                            : 0;
}

// --- Times

bool StoreDataItem::IsSubscribed() const
{
    // Any state except INACTIVE counts as subscribed. Products that aren't the game's own
    // subscriptions are never looked up.
    const SavedSubscription* bought = m_inhouseSubscription ? PlayerProgressionData::Subscription(m_ItemID) : nullptr;
    return bought && bought->GetStatus(Now()) != eSubscriptionState::INACTIVE;
}

/// Returns the state of a sale that lasts from one time to another. If it is announced, players see the product before
/// the sale begins.
static StoreDataItem::Sale Within(int64_t from, int64_t until, bool isAnnounced)
{
    int64_t now = Now();
    // Both ends belong to the sale. From 100 until 200, the time 150 leaves 50 seconds; at 40 an
    // announced sale is visible but closed for 60 more; at 201 it is hidden.
    if (from <= now && now <= until) return {.secondsLeft = until - now};
    if (now < from && from <= until && isAnnounced) return {.isOpen = false, .secondsLeft = from - now};
    return {.isVisible = false, .isOpen = false};
}

StoreDataItem::Sale StoreDataItem::CurrentSale() const
{
    int64_t now = Now();
    bool hasRelease = m_ReleaseTime != -1;
    std::shared_ptr<PricingItem> entry = PriceEntry();
    Sale sale;
    // The first rule that applies decides: the weekday, then a VISIBILITY timer, then a release
    // still to come. If none does, the sale is open without an end. On the right weekday it lasts
    // until the offer day ends; on others, the range from 1 to 0 is one that no time can lie in,
    // so the product is hidden.
    if (m_dayOfWeek != WeekDays::None)
        sale = static_cast<int>(m_dayOfWeek) == OfferDay::DayOfWeek() ? Within(0, now + OfferDay::SecondsLeft(), false)
                                                                      : Within(1, 0, false);
    else if (m_eItemTimerType == eItemTimerType::VISIBILITY)
        sale = Within(hasRelease ? m_ReleaseTime : m_StartTime, m_EndTime, hasRelease);
    else if (hasRelease && now < m_ReleaseTime)
        sale = {.isOpen = false, .secondsLeft = m_ReleaseTime - now};
    // Subscribers keep seeing their product after its sale is over; the reset makes it visible and
    // open, with no end. It must come before the discount and bonus are set, or it would wipe
    // them.
    if (!sale.isVisible && IsSubscribed()) sale = {};
    sale.isDiscounted = entry && entry->isDiscounted;
    sale.hasBonus = m_QtyBonus > 0;
    bool isInTime = m_StartTime <= now && now <= m_EndTime;
    // Such a timer replaces the general rule in both directions: outside its time there is no
    // bonus even if m_QtyBonus is above 0. The next line does the same for the discount.
    if (m_eItemTimerType == eItemTimerType::QUANTITY_BONUS) sale.hasBonus = isInTime;
    if (m_eItemTimerType == eItemTimerType::PRICE_DISCOUNT) sale.isDiscounted = isInTime;
    bool isPromotion =
        m_eItemTimerType == eItemTimerType::QUANTITY_BONUS || m_eItemTimerType == eItemTimerType::PRICE_DISCOUNT;
    // A running promotion replaces the time set above, so the countdown shows when the better
    // price or quantity ends.
    if (isPromotion && isInTime) sale.secondsLeft = m_EndTime - now;
    return sale;
}

// --- The catalogue

void ChainedOfferData::Describe(Fields& f)
{
    MEMBERS(f, m_BundleID, m_Quantity, m_Currency, m_Price, m_BGImage, m_IsFullCardDisplay);
}

void StoreDataItem::Describe(Fields& f)
{
    // Two fields are left out of these lists: m_devPayload, and m_priceInChain, which
    // StoreDataManager works out while loading.
    MEMBERS(f, m_ItemCategory, m_ItemID, PackName, m_Icon, m_IconWidget, m_subType1, m_subType2, m_CustomTag,
            m_PopupItem, m_IsFeatured, m_HideItem, m_IsSimpleDisplay, m_IsHomeWidgetOffer, m_NewsFeedID);
    MEMBERS(f, m_PurchaseType, m_SubscriptionDays, m_IsAutoRenewable, m_inhouseSubscription, m_inhouseSubscriptionDays,
            m_IsSubscriptionVipPass, m_SetPurchaseCurrency, m_PurchaseCurrency, m_incrementalPriceGroup, m_ReleaseTime,
            m_StartTime, m_EndTime, m_eItemTimerType, m_QtyBonus, m_dayOfWeek, m_PurchaseLimitCount, m_PurchaseLimitId,
            m_PurchaseLimitDurationHrs);
    MEMBERS(f, m_PurchaseEligibleMinXpLevel, m_PurchaseEligibleMaxXpLevel, m_forceDisplay_minXP, m_InstallDaysMin,
            m_InstallDaysMax, m_playerSpenderType, m_spendingMin, m_spendingMax, m_charRarity, m_charColor, m_charRank,
            countryTierList, m_VUD_AB_Group, ShowOnTitle, HideOnTitle, m_UnLockVipStage, m_RequieredVipPass,
            m_IsAvailableOnAds, m_AdOnlyItem);
    MEMBERS(f, containerBundleList, containerBundleImageList, containerBundleBannerImageList,
            containerBundleNameDescList, selectedContainerBundle, m_chainedOfferItemDataList, m_RefreshCharAd,
            m_RefreshCharPool, m_RefreshCharCooldownHrs, m_IsBonusReward, bonusRewardList, m_VipPointBonus);
}
