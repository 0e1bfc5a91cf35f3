// What a member's fight in a war is worth.
#pragma once

struct WarScores
{
    struct Points
    {
        int transition = 0, attackBonus = 0;

        int Total() const { return transition + attackBonus; }
    };
    /// Returns the points of a fight, given the number of attempts; 0 for a lost fight.
    static Points GetCalculatedScore(bool isWon, int attempts);
};
