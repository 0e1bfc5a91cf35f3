// Rules of an event that hold for some players only: each takes the first whose conditions his profile meets.
#pragma once

#include "modes/events/RwdCondition.h"
#include "roster/kinds/eAiBalanceInfo.h"

/// Which of the event's rewards and missions are for him.
struct GroupConfig
{
    std::string group_id;
    std::vector<RwdCondition> conditions;

    static std::optional<GroupConfig> Read(const Json& config);
};

/// With how many points he appears on the leaderboard.
struct MinScoresConfig
{
    double minScoreForLB = 0.0;
    std::vector<RwdCondition> conditions;

    static std::optional<MinScoresConfig> Read(const Json& config);
};

/// Whom the player meets in versus events, by the fights that he has won in a row.
struct VsThresholdData
{
    std::vector<int> WinStreakThresholds_S;
    std::vector<float> VsRatingThresholds_L;
    std::vector<eAiBalanceInfo> AIBehaviourList;
    std::vector<int> AIDifficulty;
    std::vector<RwdCondition> conditions;

    static std::optional<VsThresholdData> Read(const Json& config);
};

struct MissionDataSet
{
    std::string missionData;
    std::string group;

    static std::optional<MissionDataSet> Read(const Json& set);
};

/// Null where none is for him.
template <class Bracket> const Bracket* FindBracket(const std::vector<Bracket>& brackets, const Json& profile)
{
    for (const Bracket& bracket : brackets)
        if (RwdCondition::AreMet(bracket.conditions, {.profile = &profile})) return &bracket;
    return nullptr;
}
