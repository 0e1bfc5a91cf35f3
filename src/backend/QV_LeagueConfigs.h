// The parts of a league's description: its leaderboards, the devices on which it runs, and how it groups players. Parts
// that only modes understand stay JSON.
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
    std::string description;                 // a short text by which the game's events find their leaderboard
    std::string field;                       // name of the score, such as league_scores['points']
    std::string extra_param;                 // the attribute that splits the leaderboard into groups
    std::optional<QV_GameScores> gameScores; // the last fetched scores
    std::optional<QV_GameScore> you;
    int64_t totalEntries = -1;
    double totalScore = -1.0;
    // The lowest and the highest score that the board ranks. At rest, like the next three values: boards that the
    // device sorts
    std::optional<double> bottomClamp, topClamp;
    bool bIsExcludeClamped = false;
    QV_Score_Save_Type scoreSaveType = QV_Score_Save_Type::None;
    QV_Score_Order_Type scoreOredring = QV_Score_Order_Type::None;

    /// Returns "points" for league_scores['points'].
    std::string scoreParam() const;
    // True if the scores belong to a league, false if they belong to the players' profiles.
    bool IsLeagueBased() const;
    bool IsProfileScoreBased() const;
    // True if the board ranks alliances or their members, rather than all players.
    bool IsClanBased() const;
    // true if the board ranks the members of one alliance, or of several that compete with each other
    bool IsClanUserBased() const;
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
    int groupSize = -1; // number of players in a group; -1 if the league's description doesn't say it
    // whether players or clans are grouped; at rest: code that reads this
    bool IsUserBased = false, IsClanBased = false;

    void CopyFrom(const Json& config);
};
