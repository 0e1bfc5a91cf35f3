// The place of an episode's way at which a fight is fought, and what is to be won there.
#pragma once

#include "fight/ai/agents/MLSwitchObject.h"
#include "fight/cards/eMyButton.h"
#include "fight/flow/eFightType.h"
#include "items/RewardItem.h"
#include "roster/stats/EnhancementData.h"

#include <vector>

struct NodeFight
{
    eFightType m_fightType = eFightType::FIGHT_1v1;
    std::vector<RewardItem> m_reward;
    std::vector<RewardItem> m_beltBonusReward{}; // for whoever holds the belt of its mode
    MLSwitchObject m_mlSwitchObject{};           // when learned agents take over
};

// At rest: its kind, and who may come to it.
class EpisodeNode
{
public:
    std::vector<NodeFight> m_nodeFightList;
    EnhancementData m_enhancement; // its own, which counts where several don't add up
    std::vector<EnhancementData> m_SelectedEnhancements;
    std::vector<eMyButton> winMoveType2; // a special that must end them; empty: any end will do
    bool fightPlayed = false;
    bool HasWonFight = false;
};
