// All that the player owns but characters and money: what he can use, the stash for what was too much, and his passes.
// Every grant comes in here, so that nothing is lost. PlayerData owns it.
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

/// What raises the points of his alliance belongs to that: see PendingRewards.
class PlayerInventory
{
public:
    using Stack = ItemInventory::Stack;

    [[clang::no_destroy]] static inline constinit Event<> OnBoostExpireEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnVSBoostExpireEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnInventoryChangedEvent; // something was over
    [[clang::no_destroy]] static inline constinit Event<> OnStashChangedEvent;
    /// A pass was gained (true) or lost; the first says whether one of its kind is on offer.
    [[clang::no_destroy]] static inline constinit Event<bool, bool> OnSeasonPassChangedEvent;

    // --- What he can use

    /// One of them. What he may not hold waits in the stash; what doesn't exist is lost and logged.
    void Add(const ItemId& id);
    /// A reroll of a pass that runs now, into the stash where he has enough.
    bool AddGachaReRoll(eSeasonPassType pass);
    /// Takes a reroll of the pass that runs now. False where he has none.
    bool RemoveGachaReroll();
    int GetGachaRerollCount() const;

    // --- Boosts

    /// Takes one and lets it run; what it replaces ends. False where he has none.
    bool UseBoost(const ItemId& id);
    /// The running one of that kind; null without one.
    const BoostBase* GetActiveBoostOfType(eBoostType type) const;
    /// Of several kinds: those that run, such as the ones that another boost would end.
    std::vector<const BoostBase*> GetActiveBoostsOfTypes(const std::vector<eBoostType>& types) const;
    /// Null without one.
    const VersusBoostBase* GetActiveVersusBoost() const;
    /// 1 without one.
    float GetActiveBoostFactor(eBoostType type) const;
    /// Boosts of his winnings that he can still use.
    int GetOwnedCurrencyBoostCount() const;
    /// Ends those whose time is over.
    void UpdateActiveBoostsTimers();

    // --- The stash

    const std::vector<Stack>& GetStashList() const { return m_stash; }
    /// Until it expires; without a time, as long as the balancing says.
    void AddToStash(const ItemId& id, int64_t until = -1);
    /// Whether so many more would fit.
    bool CheckClaimStashItem(const OwnedStack& item, int count) const;
    /// Of several things that he chose there, those that wouldn't fit together.
    std::vector<ItemId> CheckClaimStashItems(const std::vector<Stack>& chosen) const;
    /// By their places. What doesn't fit stays.
    void ClaimStashItems(std::vector<size_t> places);
    void MaxClaimStashItems();
    static int CheckSellStashItem(const OwnedStack& item); // in cash
    /// In cash, for what is worth so much: with what a boost and the VIP pass add to it now.
    int PaidFor(int worth) const;
    /// Returns what they are worth.
    int SellStashItems(std::vector<size_t> places);
    /// What lay there too long is gone; it comes back only where the device's clock was wrong.
    void UpdateStashItems();
    /// When he may hold less than he has.
    void MoveAllExtraItemsToStash();

    // --- Passes

    static int GetSeasonPassInventoryMaxCount(int limit);
    bool GetSeasonPassOwned(eSubscriptionKravixPassType pass) const;
    void AllotSeasonPass(eSeasonPassType pass);
    /// From a subscription that the store confirms; false without one.
    bool AllotSubscriptionKravixPass(eSubscriptionKravixPassType pass);
    void UpdateKravixPass(const SavedSubscription& subscription);
    void ExpireSubscriptionKravixPass();
    /// Notices passes, rerolls and badges whose time is over.
    void ValidateSeasonItems();
    /// After the tables may have changed.
    void ValidateFromSeasonPassCollection();

    // --- What loot cases gave him lately, so that they don't repeat themselves

    void AddRecievedGachaItems(const GachaItem& item);
    void ManageGachaPityCount(const GachaItem& item);
    bool HasReceived(const GachaItem& item) const;

    /// What came out of them and hasn't been shown to him: he may leave first, or close the game.
    const std::vector<ItemInfo>& UnseenLoot() const { return m_unseenLoot; }
    void SetUnseenLoot(std::vector<ItemInfo> items);

    /// Whatever has ended or filled up by now.
    void NoticeTime();

    ItemInventory m_ItemsInventory;
    OwnedSeasonPass m_OwnedSeasonPass;
    int m_GachaPityCount = 0; // poor characters since the last good one

    void Clear();
    std::string Pack() const;
    /// False where some of it made no sense.
    bool LoadData(const std::string& text);

private:
    static constexpr size_t rarities = 5; // that are remembered: beyond them, a second copy is welcome

    void LetRun(const Stack& boost, eBoostType type);
    bool Claim(const OwnedStack& item);
    void StashChanged();
    void NoticePass(bool& had, bool has, bool isOnOffer);
    void LimitsGrew();
    void LimitsShrank();
    std::string PackStash() const;
    bool LoadStash(const std::string& text);
    std::string PackReceived() const;
    bool LoadReceived(const std::string& text);
    std::string PackUnseen() const;
    bool LoadUnseen(const std::string& text);
    void RecomputeCharacters() const;

    std::vector<Stack> m_stash;
    std::vector<Stack> m_overdue; // of the stash: whose time seems to be over, see GameManager::LastDayOfPlay
    std::array<std::vector<GachaItem>, rarities> m_RarityWiseGachaItems; // the newest last
    std::vector<ItemInfo> m_unseenLoot;
    // When last looked at.
    bool m_hadSeasonPass = false;
    bool m_hadSubscription = false;
};
