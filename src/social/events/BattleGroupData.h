// Members of an alliance who play one map of a set together. Each node and each member has a text of its own in the
// alliance's saved data. The keys of these texts begin with the event's league, the set and the group: "Setsx17:2:0:".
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

    int id = -1; // the group's index in its set
    int setId = 0;
    int m_mapIndex = 0;
    eBattleGroupStatus Status = eBattleGroupStatus::NONE;
    float PercentageCompletion = 0.0f;                       // the completed part of the map, in percent
    double CompletionPoints = 0.0;                           // points for completing the whole map
    std::map<int, BattleGroupNodeData> userBattleGroupScore; // visited nodes, by index
    std::map<std::string, UserStats> userStatsData;          // members of the group, by user name

    std::string GetKeyForNode(const std::string& league, int node) const;
    std::string GetKeyForUserStats(const std::string& league, const std::string& userName) const;

    /// Returns the name under which the user has joined the group, which may be an earlier one.
    std::string NameOf(const std::string& userName) const;
    bool HasJoined(const std::string& userName) const { return userStatsData.contains(NameOf(userName)); }
    /// Returns the displayed name of a member, which comes with their results; empty before they have any.
    std::string DisplayNameOf(const std::string& userName) const;
    /// Returns what members have done at the node; null if nobody has visited it.
    const BattleGroupNodeData* GetNode(int node) const;
    bool IsCompleted(int node) const { return GetNode(node) && GetNode(node)->IsCompleted(); }
    /// Whether a member fights at the node and hasn't moved to another one.
    bool IsFoughtFor(int node) const;
    /// Whether an open path leads to the node.
    bool IsReached(int node, const EpisodeDifficulty& map, bool isBranching) const;
    double TotalPoints() const;

    /// Takes over what members have written about the group. Returns false if nothing in it is new.
    bool ReceiveSharedData(const Texts& savedData, const std::string& league, const EpisodeDifficulty& map);
    /// Calculates how much of the map is completed.
    void Measure(const EpisodeDifficulty& map);

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
};
