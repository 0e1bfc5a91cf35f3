// Everybody whom the player has, and who defends him, as the devices of his opponents need them.
#pragma once

#include "roster/CharacterDataSummary.h"

#include <vector>

class PlayerData;

// At rest: what he has done in versus fights.
struct SummaryData
{
    std::vector<CharacterDataSummary> PlayerTopCharacters;
    std::vector<CharacterDataSummary> PlayerDefenseTeamList; // by the slots of his team

    static SummaryData Of(PlayerData& player);
    /// With his wallet.
    static std::string PackPlayerData(PlayerData& player);
    /// Of another player.
    static SummaryData Load(const std::string& text);
};
