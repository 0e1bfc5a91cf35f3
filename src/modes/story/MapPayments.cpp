#include "modes/story/MapPayments.h"

#include "core/balancing/GameVariables.h"
#include "core/helpers/OfPlayer.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "game/GameManager.h"
#include "game/kinds/eGameMode.h"
#include "items/ItemNames.h"
#include "items/tables/ItemTables.h"
#include "modes/story/MapProgression.h"
#include "player/PlayerData.h"
#include "player/passes/BeltBonusList.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/rewards/RewardLedger.h"
#include "services/analytics/Reports.h"

#include <map>

MapPayments::Unshown& MapPayments::UnshownOf(eGameMode mode)
{
    static const OfPlayer<std::map<eGameMode, Unshown>> all;
    return (*all)[mode];
}

static BeltBonusList& Belts() { return *PlayerData::Current().m_activeBeltBonusList; }

void MapPayments::GiveBelt() { Belts().AddBeltBonus(m_mode.Mode()); }

void MapPayments::PayNode()
{
    EpisodeDifficulty& map = *m_mode.Episode()->GetDifficulty(m_mode.m_currentDifficultyIndex);
    const EpisodeNode& node = *map.GetNode(m_mode.m_currentNodeIndex);
    switch (node.m_nodeType) {
    case eNodeType::REWARD_ONLY:
        Pay(node.m_nodeReward);
        break;
    case eNodeType::INSTANT_REWARD_BOX:
        PayInstantBoxes(node);
        break;
    case eNodeType::GATE_NODE:
    case eNodeType::EMPTY_NODE:
    case eNodeType::REWARD_BOX: // reward boxes are opened when the player reaches the end of the map
        break;
    default:
        if (const NodeFight* fight = map.GetFight(node.m_id, GameManager::m_instance->m_currentFightIndex))
            PayFight(*fight);
    }
}

static std::optional<float> BeltFactor(const NodeFight& fight, eGameMode mode)
{
    return Belts().GetMultiplier(mode, FightBase::GetFightTitle(fight.m_fightType));
}

static MapPayments::Rewards CertainRewardsOf(const NodeFight& fight, eGameMode mode)
{
    return Utility::GenerateValidRewardList(fight.m_reward.m_ItemList, BeltFactor(fight, mode).value_or(1.0f));
}

MatchOutcome MapPayments::OfFight(const NodeFight& fight, eGameMode mode, eDifficulty target)
{
    MatchOutcome outcome;
    outcome.AddShards(mode, target);
    outcome.Add(CertainRewardsOf(fight, mode));
    if (BeltFactor(fight, mode)) outcome.AddForBelt(fight.m_beltBonusReward.m_ItemList);
    return outcome;
}

void MapPayments::PayFight(const NodeFight& fight)
{
    m_outcome = OfFight(fight, m_mode.Mode(), m_mode.GetPlace().target);
    m_outcome.Give(m_source);
    Reports::Record("OnNodeFightPaid", {{"mode", m_mode.Mode()}, {"rewards", CertainRewardsOf(fight, m_mode.Mode())}});
}

void MapPayments::AddToShow(const Rewards& paid, const std::string& title)
{
    Unshown& unshown = UnshownOf(m_mode.Mode());
    if (title.empty())
        unshown.earned.insert(unshown.earned.end(), paid.begin(), paid.end());
    else if (!paid.empty())
        unshown.titled.emplace_back(title, paid);
}

bool MapPayments::Pay(const Reward& reward, const std::string& title)
{
    const Rewards sure = Utility::GenerateValidRewardList(reward.m_ItemList, 1.0f);
    RewardAnalyser::ProcessRewardList(sure, 1.0f, m_source);
    AddToShow(sure, title);
    return !sure.empty();
}

bool MapPayments::PayOnce(const std::string& key, const Reward& reward, const std::string& title)
{
    const Rewards sure = Utility::GenerateValidRewardList(reward.m_ItemList, 1.0f);
    if (sure.empty() || !RewardLedger::Current().PayOnce(key, sure, m_source)) return false;
    AddToShow(sure, title);
    return true;
}

// --- Reward boxes

void MapPayments::PayBoxes(const std::vector<int>& passed)
{
    const EpisodeDifficulty& map = *m_mode.Episode()->GetDifficulty(m_mode.m_currentDifficultyIndex);
    int number = 0;
    for (const RewardItem& box : map.GetRewardBoxItems(passed)) {
        if (OpenBox(box, false))
            Reports::Record("OnBoxPaid", {{"mode", m_mode.Mode()},
                                          {"tier", box.m_subType1},
                                          {"number", number},
                                          {"difficulty", m_mode.m_currentDifficultyIndex},
                                          {"rewards", UnshownOf(m_mode.Mode()).opened.back().contents}});
        ++number;
    }
}

/// Opens those reward boxes of the node that pay at once. Once one of them has contained something, this node's boxes
/// are never opened again.
void MapPayments::PayInstantBoxes(const EpisodeNode& node)
{
    RewardLedger& ledger = RewardLedger::Current();
    const std::string key = m_mode.CurrentMap()->KeyOfNode(node.m_id);
    if (ledger.IsPaid(key)) return;
    bool hasFound = false;
    for (const RewardItem& item : node.m_nodeReward.m_ItemList)
        if (item.m_ItemCategory == eItemCategory::INSTANT_REWARD_BOX) hasFound |= OpenBox(item, true);
    if (hasFound) ledger.MarkAsPaid(key);
}

bool MapPayments::OpenBox(const RewardItem& box, bool isInstant)
{
    const ItemTables& tables = ItemTables::Current();
    Rewards contents = ItemTables::GetRewardOfTier(isInstant ? tables.m_rewardBoxDataInstant : tables.m_rewardBoxData,
                                                   box.m_subType1, box.m_quantity);
    for (RewardItem& item : contents) {
        item.m_probability = 1.0f;
        RewardAnalyser::ProcessRewardItem(item, 1.0f, isInstant ? "INSTANT_REWARD_BOX" : "REWARD_BOX");
    }
    Unshown& unshown = UnshownOf(m_mode.Mode());
    unshown.earned.insert(unshown.earned.end(), contents.begin(), contents.end());
    if (!contents.empty()) unshown.opened.push_back({box, contents});
    return !contents.empty();
}
