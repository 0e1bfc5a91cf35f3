// A player's characters and defenders, as opponents' devices need them.
#pragma once

#include "player/progress/EventSpecificData.h"
#include "player/progress/PvPStatsData.h"
#include "roster/CharacterDataSummary.h"

#include <vector>

class PlayerData;

struct SummaryData
{
    std::vector<CharacterDataSummary> PlayerTopCharacters;
    std::vector<CharacterDataSummary> PlayerDefenseTeamList; // the defenders, in the order of the team's slots
    // wins, losses and respect in matches against other players
    PvPStatsData Versus;
    EventSpecificDataHandler Events; // the player's record in each league

    static SummaryData Of(PlayerData& player);
    std::string Pack() const;
    /// Returns the local player's summary as text. It also contains the player's wallet.
    static std::string PackPlayerData(PlayerData& player);
    /// Reads another player's summary.
    static SummaryData Load(const std::string& text);
};
