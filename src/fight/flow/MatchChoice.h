// The fighters of the player's next match, and its difficulty. The choice is kept for the following match.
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
    /// Returns the opponents. Each one's rating follows from the difficulty and from the rating of the player's fighter
    /// in the same place, whom the opponent meets: men fight men, and women fight women.
    QuestMatch::Squad Opponents(const QuestMatch::Squad& players) const;
    /// Whether the player owns too few wrestlers, so that others help out.
    bool HasGuest() const;

    void SetSize(int size);
    void SetDifficulty(eDifficulty difficulty);
    void SetRules(eMatchType rules);
    /// Sets both fighters, whether the player owns them or not.
    void SetRivals(eCharacterNames player, eCharacterNames opponent);
    /// Chooses the opponents of the last match again.
    void MeetAgain();
    /// Each replaces a fighter by the next wrestler who isn't in the match yet. False if there is none.
    bool ReplacePlayer(size_t seat);
    bool ReplaceOpponent(size_t seat);

    void Begin() const;

private:
    using Names = CharMasterCollection::Names;
    void DrawOpponents();
    bool IsFree(eCharacterNames name) const;
    bool IsMatched(size_t seat, eCharacterNames opponent) const;
    bool IsTooHard(size_t seat, eCharacterNames opponent) const;

    Names m_players, m_opponents; // the names of both sides' fighters; both lists have the same length
    eDifficulty m_difficulty;
    eMatchType m_rules;
};
