// What the backend says of a league, block by block: its leaderboards, on which devices it runs, how it groups players.
// Blocks that only modes understand stay JSON.
#pragma once

#include "backend/QV_GameScores.h"
#include "engine/base/NamedEnum.h"
#include "engine/data/Json.h"

NAMED_ENUM(QV_Score_Save_Type, None, Replace, Add, Max)
NAMED_ENUM(QV_Score_Order_Type, None, Ascending, Descending, Max)

struct QV_LeaderboardConfig
{
    std::string league_id;
    std::string id;
    std::string name;
    std::string description;                 // the tag by which events find it
    std::string field;                       // of the score, such as league_scores['points']
    std::string extra_param;                 // by which it is split into groups
    std::optional<QV_GameScores> gameScores; // as fetched last
    std::optional<QV_GameScore> you;
    int64_t totalEntries = -1;
    double totalScore = -1.0;
    std::optional<double> bottomClamp, topClamp;
    bool bIsExcludeClamped = false;
    QV_Score_Save_Type scoreSaveType = QV_Score_Save_Type::None;
    QV_Score_Order_Type scoreOredring = QV_Score_Order_Type::None;

    /// "points" of league_scores['points'].
    std::string scoreParam() const;
    // Where its scores come from.
    bool IsLeagueBased() const;
    bool IsProfileScoreBased() const;
    // Whom it ranks.
    bool IsClanBased() const;
    bool IsClanUserBased() const; // members of one alliance, or of those that it meets
    bool IsUserGroupBased() const;
    bool IsClanGroupBased() const;

    void CopyFrom(const Json& config, int64_t now);

private:
    bool m_ranksClans = false;
};

struct QV_PlatformConfig
{
    std::string game_id, device;

    bool IsCrossPlatform() const;
    void CopyFrom(const Json& config);
};

struct QV_GroupConfig
{
    int groupSize = -1; // where none is given
    bool IsUserBased = false, IsClanBased = false;

    void CopyFrom(const Json& config);
};
