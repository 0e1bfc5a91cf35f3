#include "modes/story/MapRewards.h"

#include "fight/episodes/EpisodeData.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eHealKitType.h"
#include "items/tables/ItemTables.h"

void MapRewards::Fill(EpisodeData& episode, const Lists& lists)
{
    const XPLevelRewardData* rewards = ItemTables::ForLevel(lists.table, lists.level);
    if (!rewards) return;
    const auto fill = [&](Reward& reward, eDifficulty difficulty, int list) {
        if (!reward.m_ItemList.empty()) return;
        reward.m_ItemList = rewards->GetRewards(difficulty, list, lists.level);
        for (RewardItem& item : reward.m_ItemList) item.m_probability = 1.0f;
    };
    for (size_t i = 0; i < episode.m_difficulty.size(); ++i) {
        const auto place = static_cast<eDifficulty>(i);
        const eDifficulty target = lists.isOfEvent ? episode.m_difficulty[i].GetTargetDifficulty(place) : place;
        for (EpisodeNode& node : episode.m_difficulty[i].Nodes) {
            if (node.m_nodeType == eNodeType::REWARD_ONLY) fill(node.m_nodeReward, place, rewards->ofNode);
            if (!node.HasFight()) continue;
            for (NodeFight& fight : node.m_nodeFightList) {
                fill(fight.m_reward, target, rewards->ofFight);
                fill(fight.m_beltBonusReward, place, lists.isOfEvent ? rewards->ofEventsBelt : rewards->ofStorysBelt);
            }
        }
    }
}

static int CashFor(int kit)
{
    switch (static_cast<eHealKitType>(kit)) {
    case eHealKitType::REVIVE_KIT:
        return 100;
    case eHealKitType::REVIVE_KIT_XL:
        return 200;
    case eHealKitType::REVIVE_KIT_XXL:
        return 350;
    case eHealKitType::REVIVE_KIT_3XL:
        return 500;
    case eHealKitType::TEAM_REVIVE_KIT:
        return 250;
    case eHealKitType::TEAM_REVIVE_KIT_XL:
        return 500;
    case eHealKitType::TEAM_REVIVE_KIT_XXL:
        return 750;
    case eHealKitType::TEAM_REVIVE_KIT_3XL:
        return 1000;
    default:
        return 0;
    }
}

void MapRewards::ReplaceKitsByCash(EpisodeData& episode)
{
    for (EpisodeDifficulty& difficulty : episode.m_difficulty)
        for (EpisodeNode& node : difficulty.Nodes)
            for (RewardItem& item : node.m_nodeReward.m_ItemList) {
                const bool isKit = item.m_ItemCategory == eItemCategory::HEAL_REVIVE_KIT;
                if (const int cash = isKit ? CashFor(item.m_subType1) : 0; cash > 0)
                    item = RewardItem(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Cash), 0, cash);
            }
}
