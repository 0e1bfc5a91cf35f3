// What a match against another player's team counts for.
#pragma once

#include "fight/flow/ModeProgression.h"

class VersusProgression : public ModeProgression
{
public:
    Streak GetStreak() const override;
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;

    /// For beating somebody who is so much better.
    static int RespectFor(float playerRating, float opponentRating);
};
