// Shards and keys of loot cases that are no longer given become others, once a start, as the tables and the remote
// switches say. The player is told.
#pragma once

class LootCases;

namespace LootConversions {

void Run(LootCases& cases);

}
