// Members of an alliance who take one map of a set together. Each node has its own text among what the alliance shares,
// and so has each member, under keys that begin with the group's: "Setsx17:2:0:".
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/base/OrderedMap.h"
#include "social/events/BattleGroupNodeData.h"
#include "social/events/UserStats.h"

#include <map>

class EpisodeDifficulty;

NAMED_ENUM(eBattleGroupStatus, NONE, IN_PROGRESS, COMPLETED, REWARDED, MAX)

class BattleGroupData
{
public:
    using Texts = OrderedMap<std::string, std::string>;

    int id = -1; // its place in its set
    int setId = 0;
    int m_mapIndex = 0;
    eBattleGroupStatus Status = eBattleGroupStatus::NONE;
    float PercentageCompletion = 0.0f;                       // from 0 to 100
    double CompletionPoints = 0.0;                           // that its whole map is worth
    std::map<int, BattleGroupNodeData> userBattleGroupScore; // by nodes, of those where somebody has been
    std::map<std::string, UserStats> userStatsData;          // by user names: who has joined it

    std::string GetKeyForNode(const std::string& league, int node) const;
    std::string GetKeyForUserStats(const std::string& league, const std::string& userName) const;

    /// As whom that member has joined it, whatever he is called by now.
    std::string NameOf(const std::string& userName) const;
    bool HasJoined(const std::string& userName) const { return userStatsData.contains(NameOf(userName)); }
    /// As others read whoever has joined it as that, which he has told with what he won; empty before.
    std::string ToldNameOf(const std::string& userName) const;
    /// Null where nobody has been.
    const BattleGroupNodeData* GetNode(int node) const;
    bool IsCompleted(int node) const { return GetNode(node) && GetNode(node)->IsCompleted(); }
    /// A member fights there, and hasn't gone on to another node since.
    bool IsFoughtFor(int node) const;
    /// Whether a way leads there by now.
    bool IsReached(int node, const EpisodeDifficulty& map, bool isBranching) const;
    double TotalPoints() const;

    /// What members have told of it. False for nothing new.
    bool TakeSaved(const Texts& savedData, const std::string& league, const EpisodeDifficulty& map);
    /// How far it is by now.
    void Measure(const EpisodeDifficulty& map);

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
};
