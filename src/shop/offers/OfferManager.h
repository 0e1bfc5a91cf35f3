// Shows offers to the player: one for each day of the week, and others at certain moments of the game. Each of the
// latter runs for a limited time, is shown a limited number of times, and may return.
//
//     OfferManager::Instance().AttemptOffer({.placement = eIngameOfferPlacement::LEVEL_UP, .level = 5});
#pragma once

#include "core/data/DataTable.h"
#include "engine/base/Event.h"
#include "player/progress/OfferSaveData.h"
#include "shop/offers/GoldOffers.h"
#include "shop/offers/IngameOffer.h"
#include "shop/offers/UnownedCharacterOffers.h"

#include <map>
#include <set>

struct DailyOfferItem
{
    StoreDataItem m_StoreDataItem;
    int m_Day = 0; // the day of the week on which the offer is made; 0 is Sunday
    bool m_showInNewsFeed = false;

    void Describe(Fields& f);
};

class OfferManager
{
public:
    /// Returns the running game's manager.
    static OfferManager& Instance();
    /// Resets the manager, because the game begins again.
    static void Reset();

    /// Raised with the products of an offer that is to be shown: one product, or a choice of two.
    [[clang::no_destroy]] static inline constinit Event<const std::vector<StoreDataItem>&> OnOffer;

    /// Shows an offer that fits the moment; returns false if none was shown. After an offer, the player isn't
    /// interrupted by another one for a while, unless the player asks how to get something.
    bool AttemptOffer(const OfferMoment& moment);
    /// For several things that happen at once: shows an offer only if exactly one of them has one.
    bool AttemptSingleOffer(const std::vector<OfferMoment>& moments);
    /// Whether the player may be shown an offer, or other news that can wait, without having asked for it.
    static bool MayInterrupt();
    static void StartPauseBetweenOffers();
    /// The ids of up to three offers that run or may begin now.
    std::vector<int> GetIngameOffers(const OfferMoment& moment);
    /// The products that the offer sells now, until it ends. Empty if the offer doesn't run, or is sold out.
    std::vector<StoreDataItem> GetStoreDataItem(int offerId) const;
    /// The moment at which the offer appears; absent if there is no such offer.
    std::optional<eIngameOfferPlacement> PlacementOf(int offerId) const;
    /// All offers that run now, for the store's list.
    std::vector<int> GetAllActiveIngameOffer();
    /// The products that the store lists: today's offer, running offers with a single product, and bought ones that
    /// still give something every day.
    std::vector<StoreDataItem> GetStoreOffers();
    /// Returns the product if a running offer sells only this product.
    std::optional<StoreDataItem> GetActiveIngameOfferByProductId(const std::string& productId);
    /// The offer that the home screen announces: the one after a player's first steps, or one that follows it.
    struct StarterOffer
    {
        StoreDataItem product;
        eIngameOfferPlacement placement;
        std::string picture; // the offer's picture: a web address or a packaged picture; empty: the usual one
    };
    std::optional<StarterOffer> GetStarterOffer();
    /// How long the offer after a player's first steps has run, and runs in all, in seconds. Absent once it is over.
    struct RunTime
    {
        int64_t passed = 0, whole = 0;
    };
    std::optional<RunTime> GetStarterPackTime() const;
    /// Whether there are offers for the store to list.
    bool IsAnyOfferAvailable();

    /// Returns today's offer. Absent if there is none, or if the player has bought it.
    std::optional<StoreDataItem> GetTodaysOffer() const;
    /// Whether the home screen announces today's offer.
    bool IsTodaysOfferNews() const;
    bool HasPurchasedProduct(const std::string& productId) const;
    /// Whether the product was offered by itself since the game was started, not as part of a choice.
    bool HasShown(const std::string& productId) const { return m_shownAlone.contains(productId); }

    const GoldOffers ofTitleMatches{"TitleOffer/TitleOfferRewards.txt", "ENABLE_TITLE_MATCH_OFFERS"};
    const GoldOffers ofUpgrades{"UpgradeOffer/UpgradeOfferRewards.txt", "ENABLE_UPGRADE_OFFERS"};
    const UnownedCharacterOffers forUnowned;

private:
    OfferManager();
    void DelayFollowers();
    bool IsOfFirstDay(const std::string& productId) const;
    static OfferSaveData& Saved();
    const IngameOfferItem* Find(int offerId) const { return m_offers.Find(&IngameOfferItem::m_OfferId, offerId); }

    bool IsPlaced(const IngameOfferItem& offer, const OfferMoment& moment) const;
    bool HasRunInVain(const std::string& productId) const;
    bool CanShow(const IngameOfferItem& offer) const;
    static bool MayBegin(const IngameOfferItem& offer);
    bool TryRestart(const IngameOfferItem& offer) const;
    bool TryBegin(const IngameOfferItem& offer) const;
    std::vector<int> Shown(std::vector<int> offers) const;
    bool Show(int offerId, bool isAskedFor);
    void Begin(const IngameOfferItem& offer, ActiveIngameOfferItem& record, int fromSession) const;
    void EndExpired();
    bool IsStillGiving(const IngameOfferItem& offer, const ActiveIngameOfferItem& record) const;
    void RecordPurchase(const StoreDataItem& product, int count);

    DataTable<IngameOfferItem> m_offers{"Offers/ingame_offer_data.txt", "m_IngameOfferItemList"};
    DataTable<DailyOfferItem> m_dailyOffers{"Offers/daily_offer_data.txt", "m_StoreDailyOfferItemList"};
    std::map<std::string, int> m_DicProductPurchaseCount;
    int IngameOfferCount = 0; // number of offers that were shown since the game was started
    std::set<std::string> m_shownAlone;
    Connection m_purchases;
};
