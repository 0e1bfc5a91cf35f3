// Fills in the rewards of episodes that define none themselves, from the mode's table for the player's level.
#pragma once

#include "core/data/DataTable.h"
#include "items/tables/RewardTables.h"

class EpisodeData;

namespace MapRewards {

struct Lists
{
    const DataTable<XPLevelRewardData>& table;
    int level = 1; // the player's level when the rewards were promised
    // Whether the episode belongs to an event. Each difficulty of an event's map can name another difficulty, whose
    // rewards its fights then bring
    bool isOfEvent = false;
};
void Fill(EpisodeData& episode, const Lists& lists);
/// Replaces kits for revival by cash, since tours have no revival.
void ReplaceKitsByCash(EpisodeData& episode);

}
