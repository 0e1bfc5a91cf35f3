// Who fights whom in the player's next match, and how well the others do it. What he has chosen stands the next time.
#pragma once

#include "fight/flow/QuestMatch.h"
#include "items/kinds/eDifficulty.h"
#include "roster/master/CharMasterCollection.h"

class MatchChoice
{
public:
    static constexpr int largestTeam = 3;

    MatchChoice();

    int Size() const { return static_cast<int>(m_players.size()); }
    eDifficulty Difficulty() const { return m_difficulty; }
    eMatchType Rules() const { return m_rules; }
    QuestMatch::Squad Players() const;
    QuestMatch::Squad Opponents(const QuestMatch::Squad& players) const;
    /// Somebody helps out because the player hasn't got so many.
    bool HasGuest() const;

    void SetSize(int size);
    void SetDifficulty(eDifficulty difficulty);
    void SetRules(eMatchType rules);
    /// These two, whoever they belong to.
    void SetRivals(eCharacterNames player, eCharacterNames opponent);
    /// The player meets the same ones as the last time.
    void MeetAgain();
    /// The next one who isn't in the match yet.
    void ReplacePlayer(size_t seat);
    void ReplaceOpponent(size_t seat);

    void Begin() const;

private:
    using Names = CharMasterCollection::Names;
    void DrawOpponents();
    bool IsFree(eCharacterNames name) const;
    bool IsMatched(size_t seat, eCharacterNames opponent) const;
    bool IsTooHard(size_t seat, eCharacterNames opponent) const;

    Names m_players, m_opponents; // as many
    eDifficulty m_difficulty;
    eMatchType m_rules;
};
