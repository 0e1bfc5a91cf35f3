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
    int m_forceKillCountInCurrentSession = 0; // number of such fights that the player has been punished for
    int64_t m_timeInSeconds = 0;
    bool RelaunchingFromForceKilled = false; // until the match is over

    void AddSquad(const SquadInfo& fighter, eGameMode mode);
    /// The match is over, or paid for.
    void ResetSquad();
    void Reset() { *this = {}; }
    /// At the start of the game: half of their health, or half of a rest before the next match against others, is gone.
    void UpdateCharactersForUnFinishedFights();

    std::string Pack() const;
    void Load(const std::string& text);
};
