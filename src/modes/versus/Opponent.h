// An opponent in versus: the user, their record, and their team.
#pragma once

#include "backend/QV_User.h"
#include "fight/episodes/OpponentData.h"

struct Opponent
{
    std::shared_ptr<const QV_User> oppUser; // null if there is no opponent
    int Level = 1;
    int64_t Respect = 0;
    int WinStreakBest = 0, WinStreak = 0;
    int MatchesWon = 0, MatchesLost = 0;
    std::vector<OpponentData> Team;

    void Describe(Fields& f)
    {
        MEMBERS(f, Level, Respect, WinStreakBest, WinStreak, MatchesWon, MatchesLost);
        SKIPPED(f, oppUser, Team);
    }
};
