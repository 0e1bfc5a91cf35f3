// Rules of an event that hold for some players only. Each rule is a bracket: conditions, and what they lead to. Each
// player gets the first bracket whose conditions their profile meets.
#pragma once

#include "modes/events/RwdCondition.h"
#include "roster/kinds/eAiBalanceInfo.h"

/// Which of the event's rewards and missions the player gets.
struct GroupConfig
{
    std::string group_id;
    std::vector<RwdCondition> conditions;

    static std::optional<GroupConfig> Read(const Json& config);
};

/// The points that the player needs to appear on the leaderboard.
struct MinScoresConfig
{
    double minScoreForLB = 0.0;
    std::vector<RwdCondition> conditions;

    static std::optional<MinScoresConfig> Read(const Json& config);
};

/// Which opponents the player meets in versus events, by the number of fights won in a row.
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

/// Returns the first bracket whose conditions the profile meets; null if there is none.
template <class Bracket> const Bracket* FindBracket(const std::vector<Bracket>& brackets, const Json& profile)
{
    for (const Bracket& bracket : brackets)
        if (RwdCondition::AreMet(bracket.conditions, {.profile = &profile})) return &bracket;
    return nullptr;
}
