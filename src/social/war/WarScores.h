// What a member's fight in a war is worth.
#pragma once

struct WarScores
{
    struct Points
    {
        int transition = 0, attackBonus = 0;

        int Total() const { return transition + attackBonus; }
    };
    /// 0 points for a lost fight.
    static Points GetCalculatedScore(bool isWon, int attempts);
};
