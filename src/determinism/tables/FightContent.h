// Numbers for all that a fight reads of packaged files: clips, figures, moves, cards and abilities. Devices with
// different ones may not compute the same fight, and have no use for each other's motion tables.
#pragma once

#include <cstdint>

namespace FightContent {

struct Hashes
{
    uint64_t shipped = 0; // of what came with the game: two versions differ by it
    uint64_t all = 0;     // with what has been downloaded since
};
/// Reads all of it when first asked after packages have changed, which background work may do before anybody waits for
/// it. From any thread.
const Hashes& Get();

}
