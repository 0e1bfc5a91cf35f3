// Converts shards and keys of loot cases that are no longer given, once per start, by the tables and the remote
// switches. The player gets a message.
#pragma once

class LootCases;

namespace LootConversions {

void Run(LootCases& cases);

}
