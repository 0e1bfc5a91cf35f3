// How far the player is on an episode's map at one of its difficulties: its nodes, the ways that he has taken, and what
// has been paid once and for all. A save keeps the node where he stands; what follows from it is made again.
#pragma once

#include "modes/story/NodeProgressionData.h"

class EpisodeData;

struct DifficultyProgressionData
{
    int m_id = 0; // its index
    eStatus m_status = eStatus::LOCKED;
    std::vector<NodeProgressionData> m_nodes;
    int m_replayIterationIndex = 0;                 // how often he came through; from 1 on, its reward is his
    std::string keys;                               // so the ledger's keys for the map's prizes begin
    std::vector<std::vector<int>> m_traversedPaths; // from start to end, each once
    std::vector<int> m_currentPath;                 // of this time
    std::vector<int> m_CapturedNodes;               // over which he has ever come through

    /// Sets all as it is before the first step. What was paid stays so.
    void InitFromSO(const EpisodeData& episode, int difficulty, const std::string& keys);

    /// Null where there is none.
    NodeProgressionData* GetNodeData(int node);
    const NodeProgressionData* GetNodeData(int node) const;
    bool IsCleared() const { return m_replayIterationIndex > 0; }
    /// The player can go somewhere from where he is: he isn't through.
    bool LeadsOn() const;
    bool IsAllNodesCaptured() const { return m_CapturedNodes.size() >= m_nodes.size(); }

    // What the ledger knows of it: the reward for all of the map, and those of nodes that are found at once.
    bool m_Completion100RwdGiven() const;
    std::vector<int> m_instantRewardClaimedNodeIds() const;
    std::string KeyOfWhole() const { return keys + "whole"; }
    std::string KeyOfNode(int node) const { return keys + "node/" + std::to_string(node); }

    /// His way may still lead there: he has neither been there this time, nor gone past it.
    bool IsAhead(int node) const;
    /// From 0 to 1.
    float NodesProgress() const;
    /// Where he stands: at the node that he has entered, or else at the next one of a line, and at the last one that he
    /// has finished where the way branches.
    int GetCurrentNode(bool isBranching) const;
    /// -1 before the first.
    int LastCompletedNodeIndex() const;
    /// All nodes that he has come over, on whichever way.
    std::vector<int> GetTraversedPathNodeList() const;

    /// The player's way has led him to the end: it is remembered, and its nodes are captured.
    void FinishPath();
    /// Nodes that can't be reached any more.
    void Invalidate(const std::vector<int>& nodes, eStatus status = eStatus::INVALID);
    /// Back before the first step, with fresh opponents. What was captured and paid stays so.
    void ResetDifficultyProgression();

    std::string Pack() const;
    /// Into a record that was made from its definition.
    bool Load(const std::string& text, const EpisodeData& episode);
};
