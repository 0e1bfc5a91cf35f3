// Completes the player's last loot cases for shards of versus fights, since the game gives no such shards any more. If
// some shards for a case are left when the save is read, the missing ones are added. A remote variable says how often
// this is done for a player. PlayerData owns this.
#pragma once

#include "engine/base/OrderedMap.h"
#include "items/kinds/GachaType.h"

#include <string>

class LootCases;

class ShardCompletionManager
{
public:
    /// Reads from a remote variable how often a loot case may be completed. Called before the save is read.
    void Initialize();
    bool CheckIfShardsFillMaxIterationsDone(GachaType type) const;
    void CompleteShardsForLootCase(GachaType type, LootCases& cases);

    std::string Pack() const;
    /// Reads the save and completes a loot case, as long as this is still allowed. Returns false if some of the text
    /// was invalid.
    bool LoadData(const std::string& text, LootCases& cases);

private:
    // how often the player's incomplete loot case of each type was completed
    OrderedMap<GachaType, int> m_ShardCompletionInfo;
    int m_MaxShardCompletionCount = 0;
};
