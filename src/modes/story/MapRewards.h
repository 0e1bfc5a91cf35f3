// What episodes give that name no rewards themselves: the mode's table has them for the player's level.
#pragma once

#include "core/data/DataTable.h"
#include "items/tables/RewardTables.h"

class EpisodeData;

namespace MapRewards {

struct Lists
{
    const DataTable<XPLevelRewardData>& table;
    int level = 1;          // of the player, when it was promised
    bool isOfEvent = false; // its fights give what the difficulty gives that a map stands for, not that of its place
};
void Fill(EpisodeData& episode, const Lists& lists);
/// In a tour nobody revives, so that such kits are paid out.
void KitsToCash(EpisodeData& episode);

}
