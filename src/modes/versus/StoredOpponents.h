// Makes opponents from the teams of real players, by the summaries that their games have stored at the server. If a
// player has no fitting wrestlers, the opponent keeps the made-up team.
//
//     Opponent opponent = m_madeUp.MakeSingle(user, player);
//     if (summary) StoredOpponents::SetSingle(opponent, *summary, player);
#pragma once

#include "modes/versus/Opponent.h"
#include "roster/CharacterDetails.h"

struct SummaryData;
struct TagEvent;

namespace StoredOpponents {

void SetSingle(Opponent& opponent, const SummaryData& summary, const CharacterDetails& player);
/// Gives the opponent a team whose ratings add up to those of the player's team, or to a little more.
void SetTeam(Opponent& opponent, const SummaryData& summary, const CharacterDetails::Squad& team, const TagEvent& rules,
             int winStreak);
/// Gives the opponent the defenders that the real player has stored. If there are too few, the player's best other
/// wrestlers fill the team, and after them made-up ones.
void SetDefense(Opponent& opponent, const SummaryData& summary);
}
