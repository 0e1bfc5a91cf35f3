// The catalogue of the store: sections of groups of products, in the order of the price list. The game manager owns it.
//
//     const StoreDataItem* product = StoreDataManager::Current().GetStoreDataItem(productId);
#pragma once

#include "core/data/DataTable.h"
#include "engine/scene/Routine.h"
#include "shop/PriceTables.h"
#include "shop/StoreDataItem.h"

class StoreDataProgression;

struct StoreSectionGroup
{
    std::string m_StoreGroupID;
    std::vector<StoreDataItem> m_StoreDataItemList;

    void Describe(Fields& f);
};

struct StoreSection
{
    int m_StoreSectionIndex = 0; // where one stands that a server adds
    std::string m_StoreSectionID;
    bool m_StoreSectionDefault = false;
    bool m_StoreSectionOffer = false;
    eStoreDisplay m_StoreSectionDisplay = eStoreDisplay::ALL;
    int m_StoreSectionCharacter = -1; // only for who has him
    eSubscriptionVipPassType m_minVipPassType = eSubscriptionVipPassType::NONE;
    std::vector<StoreSectionGroup> m_StoreSectionGroup;

    bool ValidDisplay(eStoreDisplay display) const;
    std::optional<StoreLock> GetLock() const;
    void Describe(Fields& f);
};

class StoreDataManager
{
public:
    /// Of the game that runs; without one, as packaged.
    static const StoreDataManager& Current();

    /// Needs prices. With the small file of the server that changes single sections.
    Routine Initialize();
    void InitializeNow();
    /// Sections take the place of those with the same name, or come in where they say.
    void MergeLiteFileData(const std::string& json);

    // --- Products

    const StoreDataItem* GetStoreDataItem(const std::string& productId) const; // null for one that isn't there
    /// The store lists it from now on, where it didn't.
    void Reveal(const std::string& productId);
    /// Whom the player has seen last, where a product sells one of several wrestlers.
    void ShowWrestlers(const StoreDataProgression& seen);
    /// Sells another one of the wrestlers, for a while.
    void SwapWrestler(const StoreDataItem& product);
    /// The first that gives such a thing, by itself.
    const StoreDataItem* GetStoreDataItem(const ItemInfo& item) const;
    /// What locks the product or its section; what is sold by an offer has no lock but its own.
    std::optional<StoreLock> GetLock(const StoreDataItem& product) const;
    /// The offer of which a product is one step; null without one.
    const StoreDataItem* ChainOf(const StoreDataItem& step) const;
    std::vector<const StoreDataItem*> GetHomeWidgetOffers() const;
    /// Whether the player can buy what a piece of the servers' news is about.
    bool IsValidStoreNewsFeed(int newsFeed) const;
    /// By the key of a product that has a price; nobody counts how often it is bought.
    bool IsUnlimited(const std::string& key) const;

    // --- Sections, by their places. The first one shows what is featured in the others.

    const std::vector<StoreSection>& Sections() const { return m_StoreSectionList.All(); }
    bool GetStoreSectionValid(size_t section, eStoreDisplay display) const;
    size_t GetStoreSectionDefault(eStoreDisplay display) const;
    size_t GetStoreSectionByID(const std::string& id, eStoreDisplay display) const;
    size_t GetStoreSectionOffer() const;
    /// Where a product stands; absent for one that isn't there.
    std::optional<size_t> GetStoreSection(const std::string& productId) const;
    /// Where such a thing is sold, if possible now. Any of its kind: -1.
    std::optional<size_t> GetStoreSection(eItemCategory category, int subType) const;
    /// Whether the player can have it there now.
    bool Sells(eItemCategory category, int subType) const;
    /// The same by its groups, without empty ones. Among the offers stand today's and those that run just now.
    std::vector<StoreSectionGroup> GetStoreSectionGroups(size_t section, eStoreDisplay display) const;
    /// What a player sees in a section now.
    std::vector<const StoreDataItem*> GetValidItems(size_t section, eStoreDisplay display) const;

    PriceTables prices;

private:
    template <class Fits> const StoreDataItem* FindItem(const Fits& fits) const;
    std::vector<StoreDataItem*> Products();
    template <class Fits> size_t FirstSection(eStoreDisplay display, const Fits& fits) const;
    void UsePrices();
    void FetchPictures() const;
    static void UseExtras(StoreSectionGroup& group);
    void UsePriceInChain(StoreDataItem& product) const;

    DataTable<StoreSection> m_StoreSectionList{"StoreData/store_data.txt", "m_StoreSectionList"};
};
