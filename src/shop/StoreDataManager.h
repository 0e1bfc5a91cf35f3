// The catalogue of the store: sections of groups of products, in the order of the price list. It belongs to the game
// manager.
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
    int m_StoreSectionIndex = 0; // index at which a section from the server is inserted in the list of sections
    std::string m_StoreSectionID;
    bool m_StoreSectionDefault = false;
    bool m_StoreSectionOffer = false;
    eStoreDisplay m_StoreSectionDisplay = eStoreDisplay::ALL;
    int m_StoreSectionCharacter = -1; // the section is only shown to players who have this wrestler
    eSubscriptionVipPassType m_minVipPassType = eSubscriptionVipPassType::NONE;
    std::vector<StoreSectionGroup> m_StoreSectionGroup;

    bool ValidDisplay(eStoreDisplay display) const;
    std::optional<StoreLock> GetLock() const;
    void Describe(Fields& f);
};

class StoreDataManager
{
public:
    /// The running game's catalogue; if no game runs, the packaged one.
    static const StoreDataManager& Current();

    /// Loads the catalogue, and the small file with which the server changes single sections. Prices must be loaded
    /// before.
    Routine Initialize();
    void InitializeNow();
    /// Replaces sections that have the same name, and inserts new ones at the places that they name.
    void MergeLiteFileData(const std::string& json);

    // --- Products

    // returns the product with this id; null if there is none
    const StoreDataItem* GetStoreDataItem(const std::string& productId) const;
    /// Makes the store list a hidden product from now on.
    void Reveal(const std::string& productId);
    /// Restores the wrestler that the player has seen last, for products that sell one of several wrestlers.
    void RestoreWrestlers(const StoreDataProgression& seen);
    /// Makes the product sell another one of its wrestlers for a while.
    void ChangeWrestler(const StoreDataItem& product);
    /// Returns the first product that gives exactly this item.
    const StoreDataItem* GetStoreDataItem(const ItemInfo& item) const;
    /// What prevents the purchase of the product: a lock on its whole section of the store, or else its own lock.
    /// Products that are only sold by an offer belong to no section.
    std::optional<StoreLock> GetLock(const StoreDataItem& product) const;
    /// The offer whose products are sold one after another, if this product is one of them; null if there is none.
    const StoreDataItem* ChainOf(const StoreDataItem& step) const;
    std::vector<const StoreDataItem*> GetHomeWidgetOffers() const;
    /// Whether the player can buy the product that the news with this id is about.
    bool IsValidStoreNewsFeed(int newsFeed) const;
    /// Whether a product with that key has a price but no purchase limit.
    bool IsUnlimited(const std::string& key) const;

    // --- Sections, by their places. The first one shows what is featured in the others.

    const std::vector<StoreSection>& Sections() const { return m_StoreSectionList.All(); }
    bool GetStoreSectionValid(size_t section, eStoreDisplay display) const;
    size_t GetStoreSectionDefault(eStoreDisplay display) const;
    size_t GetStoreSectionByID(const std::string& id, eStoreDisplay display) const;
    size_t GetStoreSectionOffer() const;
    /// Returns the index of the section that contains the product; absent if there is none.
    std::optional<size_t> GetStoreSection(const std::string& productId) const;
    /// Returns the index of a section that sells such an item, preferably one where it can be bought now. A subtype of
    /// -1 matches any.
    std::optional<size_t> GetStoreSection(eItemCategory category, int subType) const;
    /// Whether the store sells such an item to the player now.
    bool Sells(eItemCategory category, int subType) const;
    /// The section's contents in groups, without empty groups. The section of offers includes today's offer and those
    /// that run now. `display` is the part of the store that is shown; sections that aren't meant for it have no
    /// contents.
    std::vector<StoreSectionGroup> GetStoreSectionGroups(size_t section, eStoreDisplay display) const;
    /// The products that the player sees in the section now.
    std::vector<const StoreDataItem*> GetValidItems(size_t section, eStoreDisplay display) const;

    PriceTables prices;

private:
    template <class Fits> const StoreDataItem* FindItem(const Fits& fits) const;
    std::vector<StoreDataItem*> Products();
    template <class Fits> size_t FirstSection(eStoreDisplay display, const Fits& fits) const;
    void ApplyPrices();
    void FetchPictures() const;
    static void ApplyExtras(StoreSectionGroup& group);
    void ApplyPriceInChain(StoreDataItem& product) const;

    DataTable<StoreSection> m_StoreSectionList{"StoreData/store_data.txt", "m_StoreSectionList"};
};
