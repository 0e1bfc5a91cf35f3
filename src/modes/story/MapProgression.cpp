#include "modes/story/MapProgression.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Rounding.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "modes/story/MapPayments.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"
#include "services/analytics/Reports.h"
#include "shop/offers/GoldOffers.h"

#include <algorithm>

int MapProgression::PercentOf(float part)
{
    constexpr float nearlyAll = 0.99f;
    return part < nearlyAll ? RoundUp(part * 100.0f) : RoundDown(part * 100.0f);
}

// --- The status of nodes

eStatus MapProgression::GetNodeStatus(const Place& place) const
{
    const DifficultyProgressionData* map = GetDifficultyData(place);
    const NodeProgressionData* node = map ? map->GetNodeData(place.node) : nullptr;
    return node ? node->m_status : eStatus::LOCKED;
}

bool MapProgression::IsInstantRewardNodeClaimed(const Place& place) const
{
    const DifficultyProgressionData* map = GetDifficultyData(place);
    return map && RewardLedger::Current().IsPaid(map->KeyOfNode(place.node));
}

static const NodeProgressionData* NodeOf(const MapProgression& mode, int node)
{
    const DifficultyProgressionData* map = mode.CurrentMap();
    return map ? map->GetNodeData(node) : nullptr;
}

bool MapProgression::GetNodePlayable(int node) const
{
    const NodeProgressionData* record = NodeOf(*this, node);
    return record && record->IsPlayable();
}

bool MapProgression::GetNodeActive(int node) const
{
    const NodeProgressionData* record = NodeOf(*this, node);
    return record && record->m_status == eStatus::ACTIVE;
}

// --- Moving on the map

std::shared_ptr<EpisodeNode> MapProgression::PrepareNode(int node)
{
    const std::shared_ptr<EpisodeData> episode = Episode();
    const std::shared_ptr<EpisodeNode> found = EpisodeData::ShareNode(episode, m_currentDifficultyIndex, node);
    if (!found) return nullptr;
    const EpisodeDifficulty& map = *episode->GetDifficulty(m_currentDifficultyIndex);
    found->SelectEnhancements();
    found->SetFights(this, map.m_dynamicAbility);
    for (const int influencer : found->m_InfluenceData.m_influencers)
        if (const auto influenced = GetInfluenced(influencer); std::ranges::count(influenced, node) > 0)
            found->AddAbilities(
                episode->GetDifficulty(m_currentDifficultyIndex)->GetNode(influencer)->m_dynamicAbility);
    if (Team* team = GetWoundedTeam()) map.GiveAbilities(*found, *team);
    return found;
}

std::vector<int> MapProgression::GetInfluenced(int node) const
{
    const std::shared_ptr<EpisodeData> episode = Episode();
    EpisodeDifficulty* map = episode ? episode->GetDifficulty(m_currentDifficultyIndex) : nullptr;
    if (!map || !map->GetNode(node) || !GameVariables::Instance().m_AllianceWarConstants.EnableWarTab) return {};
    const auto isOpen = [&](int each) {
        const NodeProgressionData* record = NodeOf(*this, each);
        return record && record->m_status <= eStatus::ACTIVE;
    };
    std::vector<int> influenced;
    if (isOpen(node))
        std::ranges::copy_if(map->GetNode(node)->m_InfluenceData.m_nodesInfluenced, std::back_inserter(influenced),
                             isOpen);
    return influenced;
}

int MapProgression::GetTraversalCost(int node) const
{
    const std::shared_ptr<EpisodeData> episode = Episode();
    const std::shared_ptr<EpisodeNode> found = EpisodeData::ShareNode(episode, m_currentDifficultyIndex, node);
    if (!found) return 0;
    const bool isOnMap = CurrentMap()->m_status == eStatus::ACTIVE;
    if (isOnMap && GetNodeActive(node)) return 0;
    const int cost = !isOnMap                               ? episode->GetEnergyInit(m_currentDifficultyIndex)
                     : found->m_overridenTraversalCost >= 0 ? found->m_overridenTraversalCost
                                                            : episode->TraversalCost;
    return PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(Mode()).CostOf(cost);
}

bool MapProgression::EnterNode(int node, int energy)
{
    if (!GetNodePlayable(node)) return false;
    if (!PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(Mode()).AttemptConsumeEnergy(energy))
        return false;
    CurrentMap()->m_status = eStatus::ACTIVE;
    SetNodeActive(node);
    if (const int from = std::exchange(m_currentNodeIndex, node); from != node) ClosePaths(from);
    PlayerSaveData::MarkDirty(Section() | eSave::MY_PLAYER);
    return true;
}

Routine MapProgression::CheckMayPass(bool&) { co_return; }

bool MapProgression::SetNodeActive(int node)
{
    DifficultyProgressionData* map = CurrentMap();
    NodeProgressionData* record = map ? map->GetNodeData(node) : nullptr;
    if (record) record->m_status = eStatus::ACTIVE;
    return record != nullptr;
}

void MapProgression::SetBranchNodeActiveStatus(int from, int node, eStatus closed)
{
    const std::shared_ptr<EpisodeData> episode = Episode();
    if (!episode || !episode->m_IsBranchNode || !CurrentMap()) return;
    std::vector<int> others = episode->GetDifficulty(m_currentDifficultyIndex)->GetInvalidChildren(from, node);
    // Leaves out nodes that are completed, so that they stay open. On maps for several players, others may have
    // completed some.
    std::erase_if(others, [&](int other) {
        const NodeProgressionData* record = NodeOf(*this, other);
        return other == node || (record && record->m_status == eStatus::COMPLETED);
    });
    CurrentMap()->CloseNodes(others, closed);
}

bool MapProgression::PayAndGoOn(MapPayments& payments)
{
    nodeProgress = GetPlace();
    payments.PayNode();
    DifficultyProgressionData& map = *CurrentMap();
    map.GetNodeData(m_currentNodeIndex)->m_status = eStatus::COMPLETED;
    map.m_currentPath.push_back(m_currentNodeIndex);
    if (const std::shared_ptr<EpisodeData> episode = Episode(); episode->m_IsBranchNode) {
        const auto& children =
            episode->GetDifficulty(m_currentDifficultyIndex)->GetNode(m_currentNodeIndex)->m_childrenID;
        map.CloseNodes(children, eStatus::UNLOCKED);
        Reports::Record("OnBranchTaken", {{"mode", Mode()}, {"path", map.m_currentPath}, {"isEnd", children.empty()}});
        return !children.empty();
    }
    NodeProgressionData* next = map.GetNodeData(m_currentNodeIndex + 1);
    if (!next) return false;
    ++m_currentNodeIndex;
    next->m_status = eStatus::UNLOCKED;
    return true;
}

// --- The opponents' remaining health

std::optional<float> MapProgression::GetOpponentHealth(int node, int fight, int opponent) const
{
    const NodeProgressionData* record = NodeOf(*this, node);
    const auto fightPlace = static_cast<size_t>(fight), place = static_cast<size_t>(opponent);
    if (!record || fightPlace >= record->m_fightDataList.size()) return std::nullopt;
    const std::vector<OpponentSaveData>& opponents = record->m_fightDataList[fightPlace].m_opponentDataList;
    return place < opponents.size() ? std::optional(static_cast<float>(opponents[place].m_health)) : std::nullopt;
}

void MapProgression::HandleStart()
{
    const std::shared_ptr<EpisodeData> episode = Episode();
    const EpisodeDifficulty* map = episode ? episode->GetDifficulty(m_currentDifficultyIndex) : nullptr;
    DifficultyProgressionData* record = CurrentMap();
    NodeProgressionData* node = record ? record->GetNodeData(m_currentNodeIndex) : nullptr;
    if (!map || !node) return;
    const std::optional<EnhancementData>& chosen =
        map->Nodes[static_cast<size_t>(m_currentNodeIndex)].m_UserChosenEnhancement;
    if (!chosen || node->m_userChosenEnhancement == chosen) return;
    node->m_userChosenEnhancement = chosen;
    PlayerSaveData::MarkDirty(Section());
}

static int CurrentFight() { return GameManager::m_instance ? GameManager::m_instance->m_currentFightIndex : 0; }

bool MapProgression::HasLostHere() const
{
    const NodeProgressionData* node = NodeOf(*this, m_currentNodeIndex);
    return node && !node->m_fightDataList.empty() && node->m_fightDataList.front().m_playerLost > 0;
}

void MapProgression::CountLoss()
{
    DifficultyProgressionData* map = CurrentMap();
    NodeProgressionData* node = map ? map->GetNodeData(m_currentNodeIndex) : nullptr;
    if (node && !node->m_fightDataList.empty()) ++node->m_fightDataList.front().m_playerLost;
}

std::optional<float> MapProgression::GetOpponentHealth(int opponent, int node) const
{
    return node < 0 ? GetOpponentHealth(m_currentNodeIndex, CurrentFight(), opponent)
                    : GetOpponentHealth(node, 0, opponent);
}

void MapProgression::SetOpponentHealthAfterFight(int opponent, float health)
{
    const std::shared_ptr<EpisodeData> episode = Episode();
    DifficultyProgressionData* map = CurrentMap();
    NodeProgressionData* node = map ? map->GetNodeData(m_currentNodeIndex) : nullptr;
    const auto fight = static_cast<size_t>(CurrentFight()), place = static_cast<size_t>(opponent);
    if (!node || fight >= node->m_fightDataList.size()) return;
    EpisodeDifficulty& written = *episode->GetDifficulty(m_currentDifficultyIndex);
    // opponents begin each fight with full health if the node asks for a certain last move; otherwise, the fight could
    // end before the player can use the move
    if (written.GetNode(m_currentNodeIndex)->m_exitEligibility.HasExitEligibility()) return;
    const std::vector<OpponentData>& known = written.GetFight(m_currentNodeIndex, CurrentFight())->Opponents();
    std::vector<OpponentSaveData>& records = node->m_fightDataList[fight].m_opponentDataList;
    for (size_t i = records.size(); i <= place && i < known.size(); ++i)
        records.push_back(OpponentSaveData::Of(known[i]));
    if (place < records.size()) records[place].m_health = std::max(ToInt(health), leastHealth);
}

std::shared_ptr<TitleMatchOfferItem> MapProgression::GetTitleOffer()
{
    constexpr int rewards = 3;
    const GoldOffers& offers = GoldOffers::OfTitleMatches();
    std::shared_ptr<TitleMatchOfferItem>* offer = KeptTitleOffer();
    if (!offer || *offer || !offers.AreEnabled()) return offer ? *offer : nullptr;
    if (std::optional<TitleMatchOfferItem> made = offers.GenerateTitleOffer(rewards)) {
        *offer = std::make_shared<TitleMatchOfferItem>(std::move(*made));
        PlayerSaveData::MarkDirty(Section());
    }
    return *offer;
}
