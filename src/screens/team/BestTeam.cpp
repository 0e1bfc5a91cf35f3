#include "screens/team/BestTeam.h"

#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"

float BestTeam::Rating(eGameMode mode)
{
    const PlayerData& player = PlayerData::Current();
    Team* team = player.m_teamSystem->GetTeam(mode);
    CharacterDetails::Squad best;
    for (const auto& owned : player.GetTopCharacters(team ? team->GetUnlockedSlotCount() : 1))
        best.push_back(owned->m_character.get());
    CharacterDetails::ComputeTotalStatsFromSynergies(best);
    return CharacterDetails::GetTeamRating(best);
}
