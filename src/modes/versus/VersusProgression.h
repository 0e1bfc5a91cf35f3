// What a match against another player's team counts for.
#pragma once

#include "fight/flow/ModeProgression.h"

class VersusProgression : public ModeProgression
{
public:
    explicit VersusProgression(std::string rival = {}, std::string userName = {})
        : m_rival(std::move(rival)), m_userName(std::move(userName))
    {}

    std::string GetRivalName() const override { return m_rival; }
    Streak GetStreak() const override;
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;

    /// For beating somebody who is so much better.
    static int RespectFor(float playerRating, float opponentRating);

private:
    std::string m_rival, m_userName; // as he is called, and as the server knows him
};
