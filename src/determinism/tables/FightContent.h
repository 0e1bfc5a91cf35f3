// One number for all that a fight reads of what ships with the game: clips, figures, moves, cards and abilities.
// Devices with different ones can't compute the same fight, and have no use for each other's motion tables.
#pragma once

#include <cstdint>

namespace FightContent {

/// Reads all of it when first asked, which background work may do before anybody waits for it. From any thread.
uint64_t Hash();

}
