// What a won match brings, as its results show it.
#pragma once

#include "items/ItemInfo.h"
#include "items/RewardItem.h"

#include <vector>

enum class eDifficulty : int;
enum class eGameMode : int;

struct MatchRewards
{
    using List = std::vector<RewardItem>;

    std::vector<ItemInfo> items; // those for a belt come last
    size_t ofBelt = 0;           // how many these are

    /// What its mode surely gives, with the shards that all fights of that mode bring.
    static MatchRewards Of(const List& rewards, const List& beltRewards, eGameMode mode, eDifficulty difficulty);
};
