// The player's loot cases: whole ones, those that are put together from shards, keys for others, and the two that fill
// with time. The inventory owns them; LootOpening opens them.
#pragma once

#include "engine/base/OrderedMap.h"
#include "items/GachaItem.h"
#include "items/kinds/GachaType.h"
#include "items/kinds/eGachaSharedKeysType.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

class Gacha;
enum class eGachaTabType : int;

struct LootSelectData
{
    GachaType Type{};
    int Count = 0;
};

class LootCases
{
public:
    struct TimedGacha
    {
        GachaType type{};
        int quantity = 0;     // 1 if the case is full and can be opened, otherwise 0
        int64_t readyAt = -1; // time at which the case is full; -1: it hasn't begun to fill
    };

    /// Gives the player cases of this type; for cases that open with keys, the keys.
    void AddGacha(GachaType type, int quantity);
    void AddGachaShards(GachaType type, int shards);
    void AddGachaSharedKeys(eGachaSharedKeysType kind, int quantity);
    /// Takes one case, or its shards or keys. Returns false if the player has none.
    bool RemoveGacha(GachaType type);
    void RemoveGachaShards(GachaType type, int quantity);
    void RemoveGachaSharedKeys(eGachaSharedKeysType kind, int quantity);

    /// Returns how many cases the player has, or could make from shards or keys.
    int GetGachaQuantity(GachaType type) const;
    /// Returns how many cases of this type can be opened now; some cases must wait for a date.
    int GetReadyQuantity(GachaType type) const;
    int GetGachaShards(GachaType type) const;
    int GetGachaSharedKeysCount(eGachaSharedKeysType kind) const;
    int GetTotalOwnedGachaCount() const;
    /// Returns the cases that the player can open now, without those that take keys.
    std::vector<LootSelectData> GetGachaClaimList(eGachaTabType tab, bool withUpgradable = false) const;
    int GetAllGachaClaimStateQuantity(eGachaTabType tab) const;
    /// Returns up to `most` cases that the player could open, each as an entry of its own; those that fill with time
    /// come first.
    std::vector<GachaType> GetOwnedGacha(int most, eGachaTabType tab, bool withUpgradable = false) const;
    /// Returns the cases for the vault: first those that the player can open now, then those that the player lacks, and
    /// last those that must wait for a date. Within each group, the tables decide the order.
    std::vector<const Gacha*> GetGachaList(eGachaTabType tab) const;

    // --- Those that fill up

    /// Starts to fill those cases that fill with time and are empty.
    void SetTimedGacha();
    /// Fills the case at once.
    void FillTimedGacha(GachaType type);
    void ShortenTimedGacha(GachaType type, int64_t seconds);
    /// Marks cases that fill with time as full once their time is over.
    void UpdateTimeGacha();
    const TimedGacha* GetTimedGacha(GachaType type) const;

    /// Returns the items from which the player may choose. They stay the same until the player has chosen; empty if the
    /// player hasn't seen them yet.
    std::vector<GachaItem> GetOffer(GachaType type) const;
    void StoreOffer(GachaType type, std::vector<GachaItem> offer);

    void Clear();
    // The following functions write and read three sections of the packed inventory.
    std::string PackOwned() const;
    std::string PackTimed() const;
    std::string PackKeys() const;
    bool LoadOwned(const std::string& text);
    bool LoadTimed(const std::string& text);
    bool LoadKeys(const std::string& text);

private:
    std::vector<TimedGacha>& Timed() const;
    void AddKeysFor(const Gacha& gacha, int quantity);

    // Numbers of cases; for cases made from shards, numbers of shards.
    OrderedMap<GachaType, int> m_owned;
    OrderedMap<eGachaSharedKeysType, int> m_keys;
    std::map<GachaType, std::vector<GachaItem>> m_offers;
    std::vector<std::string> m_unread; // saved cases that the current tables lack
    // the cases that fill with time; the list is created at its first use, since the tables must be loaded before
    mutable std::vector<TimedGacha> m_timed;
};
