// Puts offers in front of the player: one for each day of the week, and others at certain moments of play. Each of
// those runs for its time, is shown only so often, and may come back.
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
    int m_Day = 0; // 0 is Sunday
    bool m_showInNewsFeed = false;

    void Describe(Fields& f);
};

class OfferManager
{
public:
    /// Of this run of the game.
    static OfferManager& Instance();
    /// Another run begins.
    static void Reset();

    /// Some are to be shown: one product, or a choice of two.
    [[clang::no_destroy]] static inline constinit Event<const std::vector<StoreDataItem>&> OnOffer;

    /// False where nothing came of it. Whoever has just been offered something is left alone for a while, unless he
    /// asks how to get what he lacks.
    bool AttemptOffer(const OfferMoment& moment);
    /// Where several things happen at once: only if there is a single offer about all of them.
    bool AttemptSingleOffer(const std::vector<OfferMoment>& moments);
    /// Whether something may be offered to him now that he hasn't asked for.
    static bool MayInterrupt();
    static void HasInterrupted();
    /// Up to three of those that run or may begin now, by their numbers.
    std::vector<int> GetIngameOffers(const OfferMoment& moment);
    /// What one sells now, until it ends. Empty where it doesn't run, or is sold out.
    std::vector<StoreDataItem> GetStoreDataItem(int offerId) const;
    /// The moment at which the offer comes; absent for none of them.
    std::optional<eIngameOfferPlacement> PlacementOf(int offerId) const;
    /// All that run now, for the store's list.
    std::vector<int> GetAllActiveIngameOffer();
    /// What the store lists: today's, those that sell a single product, and those bought that give something every day.
    std::vector<StoreDataItem> GetStoreOffers();
    /// The product, where an offer that runs sells it and nothing else.
    std::optional<StoreDataItem> GetActiveIngameOfferByProductId(const std::string& productId);
    /// What the home screen tells of: the one that follows a player's first steps, or one that comes after that.
    struct StarterOffer
    {
        StoreDataItem product;
        eIngameOfferPlacement placement;
        std::string picture; // of the web, or packaged; empty for the usual one
    };
    std::optional<StarterOffer> GetStarterOffer();
    /// The time of the offer that follows a player's first steps, in seconds. Absent once it is bought or over.
    struct RunTime
    {
        int64_t passed = 0, whole = 0;
    };
    std::optional<RunTime> GetStarterPackTime() const;
    /// Whether the store has any to list.
    bool IsAnyOfferAvailable();

    /// Absent where there is none today, or he has bought it.
    std::optional<StoreDataItem> GetTodaysOffer() const;
    /// Whether the home screen tells of it.
    bool IsTodaysOfferNews() const;
    bool HasPurchasedProduct(const std::string& productId) const;
    /// In this run of the game, and without a choice.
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
    bool BeginsAgain(const IngameOfferItem& offer) const;
    bool BeginsNew(const IngameOfferItem& offer) const;
    std::vector<int> Shown(std::vector<int> offers) const;
    bool Show(int offerId, bool isAskedFor);
    void Begin(const IngameOfferItem& offer, ActiveIngameOfferItem& record, int fromSession) const;
    void EndExpired();
    bool IsStillGiving(const IngameOfferItem& offer, const ActiveIngameOfferItem& record) const;
    void NotePurchase(const StoreDataItem& product, int count);

    DataTable<IngameOfferItem> m_offers{"Offers/ingame_offer_data.txt", "m_IngameOfferItemList"};
    DataTable<DailyOfferItem> m_dailyOffers{"Offers/daily_offer_data.txt", "m_StoreDailyOfferItemList"};
    std::map<std::string, int> m_DicProductPurchaseCount;
    int IngameOfferCount = 0; // shown in this run
    std::set<std::string> m_shownAlone;
    Connection m_purchases;
};
