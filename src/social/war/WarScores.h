// What a member's fight in a war is worth.
#pragma once

struct WarScores
{
    struct Points
    {
        int transition = 0, attackBonus = 0;

        int Total() const { return transition + attackBonus; }
    };
    /// Returns the points of a fight; 0 if it was lost. `attempts`: how often the member has fought at the node,
    /// including this fight.
    static Points GetCalculatedScore(bool isWon, int attempts);
};
