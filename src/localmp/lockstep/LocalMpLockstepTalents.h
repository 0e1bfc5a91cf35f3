// Talents in a lockstep match: both devices know the talents of both players, which were exchanged in the lobby.
#pragma once

#include <array>
#include <cstdint>
#include <string>

class LocalMpLockstepTalents
{
public:
    /// Gives the match the talents that both devices have sent each other. Returns them as text: those of player 1,
    /// then those of player 2.
    static std::array<std::string, 2> Install();
    static void Clear();
    /// Hash of the talents of both players; 0 if no talents were exchanged.
    static uint64_t Hash();
};
