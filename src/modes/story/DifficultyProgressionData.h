// The player's progress on an episode's map at one difficulty: its nodes, the paths taken, and the rewards that are
// paid only once. A save only has the player's node and path; the rest is derived from them.
#pragma once

#include "modes/story/NodeProgressionData.h"

class EpisodeData;

struct DifficultyProgressionData
{
    int m_id = 0; // index of the difficulty
    eStatus m_status = eStatus::LOCKED;
    std::vector<NodeProgressionData> m_nodes;
    // how often the player has finished the map; above 0, its reward was paid
    int m_replayIterationIndex = 0;
    std::string keys; // beginning of the keys under which the RewardLedger notes the map's rewards
    std::vector<std::vector<int>> m_traversedPaths; // finished paths from the start to an end, without repetitions
    std::vector<int> m_currentPath;                 // nodes passed since the map last began anew
    std::vector<int> m_CapturedNodes;               // all nodes on paths that the player has ever finished

    /// Makes the progress of a player who hasn't moved on the map yet. The RewardLedger still knows which rewards were
    /// paid.
    void InitFromSO(const EpisodeData& episode, int difficulty, const std::string& keys);

    /// Returns the progress at the node; null if there is no such node.
    NodeProgressionData* GetNodeData(int node);
    const NodeProgressionData* GetNodeData(int node) const;
    bool IsCleared() const { return m_replayIterationIndex > 0; }
    /// Whether the player can go on from the current node, so that the map isn't finished.
    bool CanGoOn() const;
    bool IsAllNodesCaptured() const { return m_CapturedNodes.size() >= m_nodes.size(); }

    // Whether the reward for capturing the whole map was paid, according to the RewardLedger. The next function returns
    // the nodes whose instant rewards were paid.
    bool m_Completion100RwdGiven() const;
    std::vector<int> m_instantRewardClaimedNodeIds() const;
    std::string KeyOfWhole() const { return keys + "whole"; }
    std::string KeyOfNode(int node) const { return keys + "node/" + std::to_string(node); }

    /// Whether the player's path may still lead to the node: it was neither visited nor passed by this time.
    bool IsAhead(int node) const;
    /// Which part of the map's nodes the player has captured, from 0 to 1.
    float NodesProgress() const;
    /// Returns the player's node: the one that they have entered; otherwise the next one on a map without branches, and
    /// the last completed one on a map with branches.
    int GetCurrentNode(bool isBranching) const;
    /// The last node that the player has completed; -1 if there is none.
    int LastCompletedNodeIndex() const; // At rest: nothing calls this yet
    /// Returns the nodes of all paths that the player has taken.
    std::vector<int> GetTraversedPathNodeList() const;

    /// Called at the end of the map: remembers the path and marks its nodes as captured.
    void FinishPath();
    /// Closes these nodes, which the player can't reach any more.
    void CloseNodes(const std::vector<int>& nodes, eStatus status = eStatus::INVALID);
    /// Puts the player back at the map's beginning, with opponents in full health. Captured nodes stay captured, and
    /// paid rewards stay paid.
    void ResetDifficultyProgression();

    std::string Pack() const;
    /// Reads the saved progress. InitFromSO must have been called before.
    bool Load(const std::string& text, const EpisodeData& episode);
};
