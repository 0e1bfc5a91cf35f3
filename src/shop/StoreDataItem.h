// One product of the store: what it gives, and when, how often and to whom it is offered. Its price comes from the
// price list, whose additional texts can override what the catalogue says about the product.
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

/// One of the products that a chained offer sells one after another.
struct ChainedOfferData
{
    std::string m_BundleID; // id of the product
    // If the price list doesn't contain the product: how many pieces of it are sold, and for what price.
    int m_Quantity = 1;
    eCurrency m_Currency = eCurrency::None; // currency of the price; None: real money
    int m_Price = 0;
    std::string m_BGImage;
    bool m_IsFullCardDisplay = false;

    std::shared_ptr<PricingItem> Price() const;
    void Describe(Fields& f);
};

// At rest: a service that makes offers to single players. Two fields of the price list belong to it, and are skipped.
class StoreDataItem : public ItemBase
{
public:
    /// Whether the product is on sale now, and how long this lasts.
    struct Sale
    {
        bool isVisible = true;
        bool isOpen = true; // whether the product can be bought now
        bool isDiscounted = false;
        bool hasBonus = false;
        // seconds until the sale begins, or if it has begun, until it ends; absent if it has no end
        std::optional<int64_t> secondsLeft;
        /// The seconds that players see counting down until the sale ends. Absent if it has no end.
        std::optional<int64_t> Countdown() const { return isOpen ? secondsLeft : std::nullopt; }
        bool operator==(const Sale&) const = default;
    };
    Sale CurrentSale() const;

    /// Returns the entry with the product's price; null if neither the price list nor a chained offer contains the
    /// product.
    std::shared_ptr<PricingItem> PriceEntry() const;
    /// Returns the price of one piece. A product without a price costs 5,000 gold, so that nobody gets it cheaply by
    /// mistake.
    Currency GetItemCost(bool discounted = true) const;
    /// Returns the price of `count` pieces for this player: some products cost more with each purchase.
    Currency CostOf(int count, bool discounted = true) const;
    /// How many items one purchase gives.
    int Quantity() const;
    ItemInfo Info() const;
    /// The bundle's contents; if the player chooses one of several bundles, those of the chosen one. Null for single
    /// items.
    const BundlePack* Bundle() const;
    /// The wrestlers among whom the game chooses the one that the product sells. By watching a video, the player can
    /// see another one. Empty for most products.
    const std::vector<GachaItem>& Wrestlers() const;
    /// The product's picture, as a sprite or a web address. If the player chooses one of several bundles, that of the
    /// chosen one.
    const std::string& Picture() const;

    /// Whether the player has a running subscription of this product, which gives something every day.
    bool IsSubscribed() const;
    /// Whether the store shows the product to this player.
    bool GetItemValid(bool onlyFeatured = false, bool withHidden = false) const;
    /// Returns the VIP pass, VIP stage or level that this player needs before buying the product; absent if the player
    /// has them all.
    std::optional<StoreLock> GetLock() const;
    /// Whether the product is a loot case that the vault gives for free from time to time. Such a case is opened in the
    /// vault, not bought.
    bool IsFreeCase() const;
    /// The loot case that the product sells, if the case can't be opened yet, or never; null for all others.
    const Gacha* LockedCase() const;
    /// Returns how often this player can still buy the product; absent if there is no limit.
    std::optional<int> PurchasesLeft() const;
    /// Returns the id under which purchases are counted for the limit. If the limit applies to a period, such as a day,
    /// the id is the time at which this period ends. So the count begins anew with the next period.
    int64_t CurrentLimitId() const;
    /// The VIP points that each purchase gives; 0: none. Unless the product says otherwise, only purchases with real
    /// money give any.
    int GetVipPoints() const;

    void Describe(Fields& f);

    // --- What the product is

    std::string m_ItemID; // id of the product in the price list; it begins with the application's identifier
    std::string PackName; // key of the product's name; with "_Info" appended, that of its description
    // the product's picture: a sprite or a web address. The picture is the same in all languages, so it should contain
    // no words
    std::string m_Icon;
    std::string m_IconWidget;
    int m_subType1 = 0; // identifies the item within its category
    int m_subType2 = 0;
    std::string m_CustomTag;
    // id of the offer through which the player gets the product; empty if it is sold without one
    std::string m_devPayload;
    bool m_PopupItem = true; // whether the player sees a description before buying the product
    bool m_IsFeatured = false;
    bool m_HideItem = false; // whether the store doesn't list the product
    bool m_IsSimpleDisplay = false;
    bool m_IsHomeWidgetOffer = false;
    int m_NewsFeedID = 0; // id of the server's news about the product; 0: none

    // --- How the product is sold

    QVPurchaseType m_PurchaseType = QVPurchaseType::NONE;
    int m_SubscriptionDays = 0;
    bool m_IsAutoRenewable = false;
    // whether the product is a subscription of the game's own, which gives something every day
    bool m_inhouseSubscription = false;
    int m_inhouseSubscriptionDays = 0;
    bool m_IsSubscriptionVipPass = false;
    bool m_SetPurchaseCurrency = false;
    eCurrency m_PurchaseCurrency = eCurrency::None;
    std::string m_incrementalPriceGroup;

    // --- When it is sold

    // from when on the product can be bought, in seconds since 1970, like the next two times; -1: at once
    int64_t m_ReleaseTime = 0;
    int64_t m_StartTime = 0;
    int64_t m_EndTime = 0;
    eItemTimerType m_eItemTimerType = eItemTimerType::NONE;
    int m_QtyBonus = 0;
    WeekDays m_dayOfWeek = WeekDays::None; // the only days on which the product is sold; None: every day

    // --- How often each player can buy it

    int m_PurchaseLimitCount = -1; // how often each player can buy the product; -1: no limit
    int64_t m_PurchaseLimitId = 0;
    int m_PurchaseLimitDurationHrs = -1; // if above 0, the limit for purchases starts anew after so many hours

    // --- Which players can buy it; -1: any

    int m_PurchaseEligibleMinXpLevel = -1;
    int m_PurchaseEligibleMaxXpLevel = -1;
    bool m_forceDisplay_minXP = false; // whether players below the lowest level see the product, too
    int m_InstallDaysMin = -1;
    int m_InstallDaysMax = -1;
    ePlayerSpendingType m_playerSpenderType = ePlayerSpendingType::ALL;
    int m_spendingMin = 0;
    int m_spendingMax = 0; // players who have spent more money than this can't buy the product; 0: no limit
    // the product is only shown to players who have no wrestler with these stars, this class and this rank
    int m_charRarity = -1;
    int m_charColor = -1;
    // the rank as players see it, counted from 1, while the wrestlers' m_currentRank counts from 0
    int m_charRank = -1;
    std::vector<eTierOfCountry> countryTierList; // groups of countries in which the product is sold; empty: everywhere
    // number of the group of players in an experiment who get the product; 0 or less: all players
    int m_VUD_AB_Group = 0;
    int ShowOnTitle = -1;
    int HideOnTitle = -1;
    int m_UnLockVipStage = -1;
    eSubscriptionVipPassType m_RequieredVipPass = eSubscriptionVipPassType::NONE;
    bool m_IsAvailableOnAds = false;
    bool m_AdOnlyItem = false;

    // --- Choices, chained offers and additional rewards

    std::vector<int> containerBundleList; // bundles of which the player chooses one
    std::vector<std::string> containerBundleImageList, containerBundleBannerImageList, containerBundleNameDescList;
    int selectedContainerBundle = 0;
    std::vector<ChainedOfferData> m_chainedOfferItemDataList;
    bool m_RefreshCharAd = false;
    // pool of the wrestlers among whom the game chooses the one that is sold; MAX: none
    eGachaItemPoolType m_RefreshCharPool = eGachaItemPoolType::MAX;
    float m_RefreshCharCooldownHrs = 0.0f; // hours until the player can watch another video to see the next wrestler
    bool m_IsBonusReward = false;
    std::vector<RewardItem> bonusRewardList;
    int m_VipPointBonus = -1; // VIP points that each purchase gives; -1: the usual number

    std::shared_ptr<PricingItem> m_priceInChain; // the price, if a chained offer sells the product

private:
    bool IsForPlayer() const;
    bool IsForCharacters() const;
    bool IsForSpender() const;
};
