// Hashes of all packaged files that affect fights: clips, figures, moves, cards and abilities. Devices with different
// hashes may compute different fights, and can't use each other's motion tables.
#pragma once

#include <cstdint>

namespace FightContent {

struct Hashes
{
    uint64_t shipped = 0; // hash of the game's own files, which differ between versions
    uint64_t all = 0;     // hash of the game's own files and of all downloaded ones
};
/// Returns the hashes of all files that affect fights. The files are only read at the first call, and after new
/// packages were downloaded. Callable from any thread.
const Hashes& Get();

}
