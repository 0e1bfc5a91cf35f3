// What the player wins or loses by a match against another player's team.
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

    /// Returns how many points of respect the player gets for beating an opponent with this rating.
    static int RespectFor(float playerRating, float opponentRating);

private:
    std::string m_rival, m_userName; // the opponent's displayed name, and their user name at the server
};
