// One product of the store: what it gives, and when, how often and for whom it is there. Its price comes from the price
// list, whose further texts change what the catalogue says of it.
#pragma once

#include "items/GachaItem.h"
#include "items/ItemInfo.h"
#include "items/RewardItem.h"
#include "items/kinds/eGachaItemPoolType.h"
#include "items/kinds/ePasses.h"
#include "player/PlayerWallet.h"
#include "shop/StoreKinds.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class BundlePack;
class Gacha;
class PricingItem;

/// One step of an offer that sells its products one after another.
struct ChainedOfferData
{
    std::string m_BundleID; // the product
    // What it costs here, where the price list doesn't know it
    int m_Quantity = 1;
    eCurrency m_Currency = eCurrency::None; // money
    int m_Price = 0;
    std::string m_BGImage;
    bool m_IsFullCardDisplay = false;

    std::shared_ptr<PricingItem> Price() const;
    void Describe(Fields& f);
};

// At rest: offers that a service makes for single players.
class StoreDataItem : public ItemBase
{
public:
    /// How it is sold now.
    struct Sale
    {
        bool isVisible = true;
        bool isOpen = true; // it can be bought
        bool isDiscounted = false;
        bool hasBonus = false;
        std::optional<int64_t> secondsLeft; // until that changes
        /// For players: how long it is still there as they see it. Absent where that has no end.
        std::optional<int64_t> Countdown() const { return isOpen ? secondsLeft : std::nullopt; }
        bool operator==(const Sale&) const = default;
    };
    Sale SaleNow() const;

    /// Null for what neither the price list nor a chain knows.
    std::shared_ptr<PricingItem> PriceEntry() const;
    /// The price of one. What has no price costs more than anybody should pay for it.
    Currency GetItemCost(bool discounted = true) const;
    /// The price of so many for this player: some become dearer each time.
    Currency CostOf(int count, bool discounted = true) const;
    /// How many things one purchase gives.
    int Quantity() const;
    ItemInfo Info() const;
    /// What is in it; where it is a choice, in the chosen one. Null for single things.
    const BundlePack* Bundle() const;
    /// The wrestlers of whom it sells one; for a video, the player sees another. Empty for most.
    const std::vector<GachaItem>& Wrestlers() const;
    /// A sprite or an address; where it is a choice, of the chosen one.
    const std::string& Picture() const;

    /// The player has subscribed to what the game gives him every day.
    bool IsSubscribed() const;
    /// Whether the store shows it to this player.
    bool GetItemValid(bool onlyFeatured = false, bool withHidden = false) const;
    /// Absent where nothing keeps this player from it.
    std::optional<StoreLock> GetLock() const;
    /// A loot case that the vault gives by itself from time to time: it is taken there.
    bool IsFreeCase() const;
    /// The case that it sells, where that can't be opened yet, or never; null for all others.
    const Gacha* LockedCase() const;
    /// Of those that may be bought only so often, how many more; absent for all others.
    std::optional<int> PurchasesLeft() const;
    /// Under which purchases count together. Where that is a time, it ends then.
    int64_t CurrentLimitId() const;
    /// For money: with every purchase. 0 for none.
    int GetVipPoints() const;

    void Describe(Fields& f);

    // --- What it is

    std::string m_ItemID; // with the application's name in front
    std::string PackName; // the key of its name; with "_Info", of more about it
    std::string m_Icon;   // a sprite or an address
    std::string m_IconWidget;
    int m_subType1 = 0; // what it gives
    int m_subType2 = 0;
    std::string m_CustomTag;
    std::string m_devPayload; // the offer with which it is bought; not in the catalogue
    bool m_PopupItem = true;  // it is explained before it is bought
    bool m_IsFeatured = false;
    bool m_HideItem = false; // the store doesn't list it
    bool m_IsSimpleDisplay = false;
    bool m_IsHomeWidgetOffer = false;
    int m_NewsFeedID = 0; // of the servers' news about it; 0 for none

    // --- How it is sold

    QVPurchaseType m_PurchaseType = QVPurchaseType::NONE;
    int m_SubscriptionDays = 0;
    bool m_IsAutoRenewable = false;
    bool m_inhouseSubscription = false; // it gives something every day
    int m_inhouseSubscriptionDays = 0;
    bool m_IsSubscriptionVipPass = false;
    bool m_SetPurchaseCurrency = false;
    eCurrency m_PurchaseCurrency = eCurrency::None;
    std::string m_incrementalPriceGroup;

    // --- When

    int64_t m_ReleaseTime = 0; // -1: none
    int64_t m_StartTime = 0;
    int64_t m_EndTime = 0;
    eItemTimerType m_eItemTimerType = eItemTimerType::NONE;
    int m_QtyBonus = 0;
    WeekDays m_dayOfWeek = WeekDays::None; // only then

    // --- How often

    int m_PurchaseLimitCount = -1; // -1: always
    int64_t m_PurchaseLimitId = 0;
    int m_PurchaseLimitDurationHrs = -1; // above 0: so often in that time

    // --- For whom; -1 is any

    int m_PurchaseEligibleMinXpLevel = -1;
    int m_PurchaseEligibleMaxXpLevel = -1;
    bool m_forceDisplay_minXP = false; // others see it too
    int m_InstallDaysMin = -1;
    int m_InstallDaysMax = -1;
    ePlayerSpendingType m_playerSpenderType = ePlayerSpendingType::ALL;
    int m_spendingMin = 0;
    int m_spendingMax = 0; // 0: any
    int m_charRarity = -1; // who has such a character doesn't need it
    int m_charColor = -1;
    int m_charRank = -1;                         // who could take him there does
    std::vector<eTierOfCountry> countryTierList; // none: everywhere
    int m_VUD_AB_Group = 0;                      // of an experiment; 0 or less: for all
    int ShowOnTitle = -1;
    int HideOnTitle = -1;
    int m_UnLockVipStage = -1;
    eSubscriptionVipPassType m_RequieredVipPass = eSubscriptionVipPassType::NONE;
    bool m_IsAvailableOnAds = false;
    bool m_AdOnlyItem = false;

    // --- What else comes with it

    std::vector<int> containerBundleList; // of which the player chooses one
    std::vector<std::string> containerBundleImageList, containerBundleBannerImageList, containerBundleNameDescList;
    int selectedContainerBundle = 0;
    std::vector<ChainedOfferData> m_chainedOfferItemDataList;
    bool m_RefreshCharAd = false;
    eGachaItemPoolType m_RefreshCharPool = eGachaItemPoolType::MAX; // none
    float m_RefreshCharCooldownHrs = 0.0f;                          // between two videos
    bool m_IsBonusReward = false;
    std::vector<RewardItem> bonusRewardList;
    int m_VipPointBonus = -1; // -1: the usual ones

    std::shared_ptr<PricingItem> m_priceInChain; // of a step of one

private:
    bool IsForPlayer() const;
    bool IsForCharacters() const;
    bool IsForSpender() const;
};
