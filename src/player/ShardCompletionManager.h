// The shards of versus fights are on their way out: so many times, what the player has of a case is made whole for him;
// afterwards there are no more of them. PlayerData owns it.
#pragma once

#include "engine/base/OrderedMap.h"
#include "items/kinds/GachaType.h"

#include <string>

class LootCases;

class ShardCompletionManager
{
public:
    /// Before the save is read. How often is a remote variable.
    void Initialize();
    bool CheckIfShardsFillMaxIterationsDone(GachaType type) const;
    void CompleteShardsForLootCase(GachaType type, LootCases& cases);

    std::string Pack() const;
    /// Each time, one case is made whole. False where some of it made no sense.
    bool LoadData(const std::string& text, LootCases& cases);

private:
    OrderedMap<GachaType, int> m_ShardCompletionInfo; // how often it was done
    int m_MaxShardCompletionCount = 0;
};
