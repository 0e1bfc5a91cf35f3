// How far the player is with a node of a map, and how its fights stand. Belongs to its difficulty's record.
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
    int m_id = 0; // its index
    eStatus m_status = eStatus::LOCKED;
    eNodeType NodeType = eNodeType::REWARD_ONLY;
    std::optional<NodeStatsData> stats;
    std::vector<FightSaveData> m_fightDataList; // two where one of them is chosen
    std::optional<EnhancementData> m_userChosenEnhancement;

    NodeProgressionData() = default;
    /// Nobody has been there yet.
    explicit NodeProgressionData(const EpisodeNode& node);

    bool IsPlayable() const { return m_status == eStatus::UNLOCKED || m_status == eStatus::ACTIVE; }
    /// Its opponents have all of their health again, and no enhancement is chosen.
    void ResetOpponentData();

    std::string Pack() const;
    bool Load(const std::string& text);
    /// -1 for a text without one.
    static int GetNodeId(const std::string& text);
};
