// The loot cases that the player has: whole ones, those that he puts together from shards, keys for others, and the two
// that fill up by themselves. The inventory owns them; LootOpening opens them.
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
        int quantity = 0;     // 1: it is full
        int64_t readyAt = -1; // -1: it doesn't fill up yet
    };

    /// Of one that opens with keys, the keys.
    void AddGacha(GachaType type, int quantity);
    void AddGachaShards(GachaType type, int shards);
    void AddGachaSharedKeys(eGachaSharedKeysType kind, int quantity);
    /// Takes one case, or the shards or keys for it. False where he has none.
    bool RemoveGacha(GachaType type);
    void RemoveGachaShards(GachaType type, int quantity);
    void RemoveGachaSharedKeys(eGachaSharedKeysType kind, int quantity);

    /// How many he has, whatever one takes.
    int GetGachaQuantity(GachaType type) const;
    /// Those that open now: some wait for their day.
    int GetReadyQuantity(GachaType type) const;
    int GetGachaShards(GachaType type) const;
    int GetGachaSharedKeysCount(eGachaSharedKeysType kind) const;
    int GetTotalOwnedGachaCount() const;
    /// The cases that the player can open now, but for those that take keys.
    std::vector<LootSelectData> GetGachaClaimList(eGachaTabType tab, bool withUpgradable = false) const;
    int GetAllGachaClaimStateQuantity(eGachaTabType tab) const;
    /// The cases that the player could open, each by itself: at most so many, and first those that fill up.
    std::vector<GachaType> GetOwnedGacha(int most, eGachaTabType tab, bool withUpgradable = false) const;
    /// What the vault shows: open ones first, then those that he has, then by their order.
    std::vector<const Gacha*> GetGachaList(eGachaTabType tab) const;

    // --- Those that fill up

    /// Begins to fill those that are empty.
    void SetTimedGacha();
    /// Without waiting.
    void FillTimedGacha(GachaType type);
    void ShortenTimedGacha(GachaType type, int64_t seconds);
    /// Notices which are full.
    void UpdateTimeGacha();
    const TimedGacha* GetTimedGacha(GachaType type) const;

    /// What he may choose from stays the same until he has chosen; empty where he hasn't seen it yet.
    std::vector<GachaItem> GetOffer(GachaType type) const;
    void KeepOffer(GachaType type, std::vector<GachaItem> offer);

    void Clear();
    // Three sections of the packed inventory.
    std::string PackOwned() const;
    std::string PackTimed() const;
    std::string PackKeys() const;
    bool LoadOwned(const std::string& text);
    bool LoadTimed(const std::string& text);
    bool LoadKeys(const std::string& text);

private:
    std::vector<TimedGacha>& Timed() const;
    void AddKeysFor(const Gacha& gacha, int quantity);

    // Of a case from shards the number of these.
    OrderedMap<GachaType, int> m_owned;
    OrderedMap<eGachaSharedKeysType, int> m_keys;
    std::map<GachaType, std::vector<GachaItem>> m_offers;
    std::vector<std::string> m_unread;       // of the save: those that the tables don't have today
    mutable std::vector<TimedGacha> m_timed; // made when first asked for, since the tables say which there are
};
