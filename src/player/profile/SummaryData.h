// Everybody whom the player has, and who defends him, as the devices of his opponents need them.
#pragma once

#include "player/progress/EventSpecificData.h"
#include "player/progress/PvPStatsData.h"
#include "roster/CharacterDataSummary.h"

#include <vector>

class PlayerData;

struct SummaryData
{
    std::vector<CharacterDataSummary> PlayerTopCharacters;
    std::vector<CharacterDataSummary> PlayerDefenseTeamList; // by the slots of his team
    PvPStatsData Versus;                                     // how he does against others
    EventSpecificDataHandler Events;                         // and in each league

    static SummaryData Of(PlayerData& player);
    std::string Pack() const;
    /// With his wallet.
    static std::string PackPlayerData(PlayerData& player);
    /// Of another player.
    static SummaryData Load(const std::string& text);
};
