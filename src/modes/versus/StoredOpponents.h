// Teams of players whom a server knows, from the summaries that their games have left there. Whoever has nobody who
// fits comes with what was made up for him.
//
//     Opponent opponent = m_madeUp.MakeSingle(user, player);
//     if (summary) StoredOpponents::MeetSingle(opponent, *summary, player);
#pragma once

#include "modes/versus/Opponent.h"
#include "roster/CharacterDetails.h"

struct SummaryData;
struct TagEvent;

namespace StoredOpponents {

void MeetSingle(Opponent& opponent, const SummaryData& summary, const CharacterDetails& player);
/// Together they are as good as the player's team, or a little better.
void MeetTeam(Opponent& opponent, const SummaryData& summary, const CharacterDetails::Squad& team,
              const TagEvent& rules, int winStreak);
/// The opponent comes with his defenders, and with others where he has chosen fewer than were made up for him.
void MeetDefense(Opponent& opponent, const SummaryData& summary);

}
