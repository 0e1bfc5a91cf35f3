// What a match brings its player: whoever announces it, the mode that gives it and the results show the same.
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

    bool isUrgent = false; // others have to know it at once

    /// What is sure of them.
    void Add(const Rewards& rewards);
    /// The same for a belt that he holds.
    void AddForBelt(const Rewards& rewards);
    /// For loot cases: as many as each won fight of that mode brings.
    void AddShards(eGameMode mode, eDifficulty difficulty);
    /// All of it becomes his.
    void Give(const std::string& source) const;

    /// In the order in which they are shown: equal things in one heap, and those for a belt at the end.
    std::vector<ItemInfo> Items() const;
    size_t CountForBelt() const { return m_forBelt.size(); }

private:
    std::vector<ItemInfo> m_items;
    std::vector<ItemInfo> m_forBelt;
};
