// The player's progress at a node of a map, and in its fights. DifficultyProgressionData contains one for each node.
#pragma once

#include "fight/episodes/eNodeType.h"
#include "modes/story/FightSaveData.h"
#include "modes/story/NodeStatsData.h"
#include "modes/story/eStatus.h"
#include "roster/stats/EnhancementData.h"

#include <optional>

class EpisodeNode;

struct NodeProgressionData
{
    int m_id = 0; // index of the node
    eStatus m_status = eStatus::LOCKED;
    eNodeType NodeType = eNodeType::REWARD_ONLY;
    std::optional<NodeStatsData> stats;
    // records of the node's fights; there are two if the player chooses between two fights
    std::vector<FightSaveData> m_fightDataList;
    std::optional<EnhancementData> m_userChosenEnhancement;

    NodeProgressionData() = default;
    /// Makes the record of a node that nobody has visited.
    explicit NodeProgressionData(const EpisodeNode& node);

    bool IsPlayable() const { return m_status == eStatus::UNLOCKED || m_status == eStatus::ACTIVE; }
    /// Gives the node's opponents full health again, and removes the chosen enhancement.
    void ResetOpponentData();

    std::string Pack() const;
    bool Load(const std::string& text);
    /// Returns the node's id in a saved text; -1 if there is none.
    static int GetNodeId(const std::string& text);
};
