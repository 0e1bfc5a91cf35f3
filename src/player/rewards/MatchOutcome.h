// The rewards of a match. Its announcement, its payment and the results screen all use this, so that they show the
// same.
#pragma once

#include "items/ItemInfo.h"
#include "items/RewardItem.h"

#include <string>
#include <vector>

enum class eDifficulty : int;
enum class eGameMode : int;

class MatchOutcome
{
public:
    using Rewards = std::vector<RewardItem>;

    bool isUrgent = false; // whether the save must be sent to the server at once

    /// Adds those of the rewards that are certain, and leaves out those that the player would only get by chance.
    void Add(const Rewards& rewards);
    /// Adds rewards that the player gets for holding a belt.
    void AddForBelt(const Rewards& rewards);
    /// Adds the shards that the player gets for each fight won in this mode.
    void AddShards(eGameMode mode, eDifficulty difficulty);
    /// Gives all rewards to the player.
    void Give(const std::string& source) const;

    /// Returns the rewards for display: equal items are added up, and those for a belt come last.
    std::vector<ItemInfo> Items() const;
    size_t CountForBelt() const { return m_forBelt.size(); }

private:
    std::vector<ItemInfo> m_items;
    std::vector<ItemInfo> m_forBelt;
};
