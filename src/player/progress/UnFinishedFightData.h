// The player's wrestlers in the current fight. This is saved when a match begins, so that players who close the game to
// escape a defeat find their wrestlers hurt at the next start.
#pragma once

#include "game/kinds/eGameMode.h"
#include "roster/teams/SquadInfo.h"

#include <cstdint>
#include <string>
#include <vector>

class UnFinishedFightData
{
public:
    eGameMode m_gameMode = eGameMode::NONE;
    std::vector<SquadInfo> m_squadInfo;
    int m_forceKillCountInCurrentSession = 0; // number of fights that the player has been punished for leaving
    int64_t m_timeInSeconds = 0;
    // true from a match's beginning until its end; if it is true at the start of the game, the player has left a match
    bool RelaunchingFromForceKilled = false;

    void AddSquad(const SquadInfo& fighter, eGameMode mode);
    /// Forgets the fight when it is over, or when the player has been punished for leaving it.
    void ResetSquad();
    void Reset() { *this = {}; }
    /// Called at the start of the game. If it was closed during a fight, the player's wrestlers in that fight lose a
    /// part of their health or, after a match against other players, must rest.
    void UpdateCharactersForUnFinishedFights();

    std::string Pack() const;
    void Load(const std::string& text);
};
