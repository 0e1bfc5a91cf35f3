// Talents in a lockstep match: both devices know those of both players, from what they told each other in the lobby.
#pragma once

#include <array>
#include <cstdint>
#include <string>

class LocalMpLockstepTalents
{
public:
    /// Takes them from the session, and gives them back as they were told: player 1's, then player 2's.
    static std::array<std::string, 2> Install();
    static void Clear();
    /// 0 without any table.
    static uint64_t Hash();
};
