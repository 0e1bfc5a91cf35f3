// Everything that the player owns, except characters and currencies: usable items, the stash for those that exceed a
// limit, and passes. All items are added here, so that nothing is lost. PlayerData owns it.
//
//     player.m_inventory->Add({eItemCategory::BOOSTS, static_cast<int>(eBoostID::XP_BOOST_1)});
#pragma once

#include "items/GachaItem.h"
#include "items/ItemInfo.h"
#include "player/inventory/ItemInventory.h"
#include "player/passes/OwnedSeasonPass.h"

class BoostBase;
class VersusBoostBase;
struct SavedSubscription;

/// Everything that the player owns in items. Boosts for the player's alliance aren't here, but in PendingRewards.
class PlayerInventory
{
public:
    using Stack = ItemInventory::Stack;

    [[clang::no_destroy]] static inline constinit Event<> OnBoostExpireEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnVSBoostExpireEvent;
    // raised when an item in the inventory has expired
    [[clang::no_destroy]] static inline constinit Event<> OnInventoryChangedEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnStashChangedEvent;
    /// Raised when the player has got or lost a pass. The first value tells whether such a pass is on offer, the second
    /// whether the player has one now.
    [[clang::no_destroy]] static inline constinit Event<bool, bool> OnSeasonPassChangedEvent;

    // --- What he can use

    /// Adds one item. If the player has reached the limit, it goes into the stash; unknown items are lost and logged.
    void Add(const ItemId& id);
    /// Adds a reroll (another draw from a loot case) of a running pass. If the player has reached the limit, it goes
    /// into the stash.
    bool AddGachaReRoll(eSeasonPassType pass);
    /// Takes a reroll of the running pass. Returns false if the player has none.
    bool RemoveGachaReroll();
    int GetGachaRerollCount() const;

    // --- Boosts

    /// Takes a boost and starts it; the one that it replaces ends. Returns false if the player has none.
    bool UseBoost(const ItemId& id);
    /// Returns the running boost of this type; null if there is none.
    const BoostBase* GetActiveBoostOfType(eBoostType type) const;
    /// Returns the running boosts of several types, for example those that another boost would end.
    std::vector<const BoostBase*> GetActiveBoostsOfTypes(const std::vector<eBoostType>& types) const;
    /// The running versus boost; null if none is running.
    const VersusBoostBase* GetActiveVersusBoost() const;
    /// The factor of the running boost of this type; 1 if none is running.
    float GetActiveBoostFactor(eBoostType type) const;
    /// Returns how many boosts that multiply cash the player can still start.
    int GetOwnedCurrencyBoostCount() const;
    /// Ends boosts whose time is over.
    void UpdateActiveBoostsTimers();

    // --- The stash

    const std::vector<Stack>& GetStashList() const { return m_stash; }
    /// Adds an item to the stash, where it expires at `until`; if that is -1, the balancing tables set the time.
    void AddToStash(const ItemId& id, int64_t until = -1);
    /// Whether the inventory has room for `count` more of this item.
    bool CheckClaimStashItem(const OwnedStack& item, int count) const;
    /// Returns those of the chosen items that wouldn't fit into the inventory together.
    std::vector<ItemId> CheckClaimStashItems(const std::vector<Stack>& chosen) const;
    /// Moves the items at these indices to the inventory. Items for which there is no room stay in the stash.
    void ClaimStashItems(std::vector<size_t> places);
    void MaxClaimStashItems();
    static int CheckSellStashItem(const OwnedStack& item); // returns the cash for which the item can be sold
    /// Returns the cash that the player gets for selling items of this worth, including the bonuses of boosts and the
    /// VIP pass.
    int SellingPrice(int worth) const;
    /// Sells the items at these indices of the stash. Returns the cash that the player has got.
    int SellStashItems(std::vector<size_t> places);
    /// Removes expired items from the stash. They return only if the device's clock turns out to have been wrong.
    void UpdateStashItems();
    /// Called when limits may have become lower: moves the surplus to the stash.
    void MoveAllExtraItemsToStash();

    // --- Passes

    static int GetSeasonPassInventoryMaxCount(int limit);
    bool GetSeasonPassOwned(eSubscriptionKravixPassType pass) const;
    void AllotSeasonPass(eSeasonPassType pass);
    /// Gives the pass if the device's store confirms a subscription; returns false otherwise.
    bool AllotSubscriptionKravixPass(eSubscriptionKravixPassType pass);
    void UpdateKravixPass(const SavedSubscription& subscription);
    void ExpireSubscriptionKravixPass();
    /// Removes passes, rerolls and badges whose time is over.
    void ValidateSeasonItems();
    /// Updates the player's pass when the tables may have changed.
    void ValidateFromSeasonPassCollection();

    // --- Recent contents of loot cases, which aren't repeated too soon

    void AddRecievedGachaItems(const GachaItem& item);
    void ManageGachaPityCount(const GachaItem& item);
    bool HasReceived(const GachaItem& item) const;

    /// Contents of opened cases that the player hasn't seen yet, because they have left the screen or closed the game.
    const std::vector<ItemInfo>& UnseenLoot() const { return m_unseenLoot; }
    void SetUnseenLoot(std::vector<ItemInfo> items);

    /// Updates everything in the inventory that ends or fills up with time, such as boosts and loot cases.
    void UpdateByClock();

    ItemInventory m_ItemsInventory;
    OwnedSeasonPass m_OwnedSeasonPass;
    // number of characters with few stars that the player has got from loot cases since the last one with more stars
    int m_GachaPityCount = 0;

    void Clear();
    std::string Pack() const;
    /// Reads the saved inventory. Returns false if some of the text was invalid.
    bool LoadData(const std::string& text);

private:
    // Loot cases don't give a character again soon after they have given it. This is only true of characters with up to
    // so many stars, since copies of better ones are welcome.
    static constexpr size_t rarities = 5;

    void StartBoost(const Stack& boost, eBoostType type);
    bool Claim(const OwnedStack& item);
    void OnStashChanged();
    void OnPassChanged(bool& had, bool has, bool isOnOffer);
    void OnLimitsRaised();
    void OnLimitsLowered();
    std::string PackStash() const;
    bool LoadStash(const std::string& text);
    std::string PackReceived() const;
    bool LoadReceived(const std::string& text);
    std::string PackUnseen() const;
    bool LoadUnseen(const std::string& text);
    void RecomputeCharacters() const;

    std::vector<Stack> m_stash;
    // items of the stash that seem to have expired; they are kept in case the clock is wrong, see
    // GameManager::LastDayOfPlay
    std::vector<Stack> m_overdue;
    // characters that loot cases have given lately, by their stars, the newest ones last
    std::array<std::vector<GachaItem>, rarities> m_RarityWiseGachaItems;
    std::vector<ItemInfo> m_unseenLoot;
    // Whether the player had these passes at the last check.
    bool m_hadSeasonPass = false;
    bool m_hadSubscription = false;
};
