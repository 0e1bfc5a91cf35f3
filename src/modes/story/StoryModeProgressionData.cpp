#include "modes/story/StoryModeProgressionData.h"

#include "core/helpers/Utility.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/passes/BeltBonusList.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/eSave.h"
#include "roster/teams/TeamSystem.h"

#include <algorithm>

static constexpr const char *nodeKey = "StoryNode", *healthKey = "StoryOpponentHealth",
                            *enteredKey = "StoryNodeEntered";

std::shared_ptr<StoryModeProgressionData> StoryModeProgressionData::Current()
{
    const std::shared_ptr<EpisodeData> episode = EpisodeData::LoadFromFile("FirstNights");
    return episode ? std::make_shared<StoryModeProgressionData>(episode) : nullptr;
}

StoryModeProgressionData::StoryModeProgressionData(std::shared_ptr<EpisodeData> episode) : m_episode(std::move(episode))
{
    const int last = static_cast<int>(m_episode->m_difficulty[0].Nodes.size()) - 1;
    m_currentNodeIndex = std::clamp(Preferences::GetInt(nodeKey, 0), 0, std::max(last, 0));
    m_hasEntered = Preferences::GetInt(enteredKey, 0) != 0;
    for (const std::string& health : Text::SplitWithoutEmpty(Preferences::GetText(healthKey), ","))
        m_opponentHealth.push_back(Utility::ParseStrToFloat(health, 0.0f));
}

void StoryModeProgressionData::Keep() const
{
    std::vector<std::string> healths;
    for (const float health : m_opponentHealth) healths.push_back(Text::Exact(health));
    Preferences::SetInt(nodeKey, m_currentNodeIndex);
    Preferences::SetInt(enteredKey, m_hasEntered);
    Preferences::SetText(healthKey, Text::Join(healths, ","));
}

std::shared_ptr<EpisodeNode> StoryModeProgressionData::PrepareNode()
{
    const std::shared_ptr<EpisodeNode> node =
        EpisodeData::ShareNode(m_episode, m_currentDifficultyIndex, m_currentNodeIndex);
    const EpisodeDifficulty& map = *m_episode->GetDifficulty(m_currentDifficultyIndex);
    node->SelectEnhancements();
    node->SetFights(this, map.m_dynamicAbility);
    if (Team* team = GetWoundedTeam()) map.GiveAbilities(*node, *team);
    return node;
}

int StoryModeProgressionData::GetTraversalCost() const
{
    if (m_hasEntered) return 0;
    const int ofNode = m_episode->GetDifficulty(m_currentDifficultyIndex)
                           ->Nodes[static_cast<size_t>(m_currentNodeIndex)]
                           .m_overridenTraversalCost;
    return std::max(ofNode >= 0 ? ofNode : m_episode->TraversalCost, 0);
}

bool StoryModeProgressionData::EnterNode()
{
    ModeSpecificEnergy& energy = PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(eEnergyMode::DEFAULT);
    if (!energy.AttemptConsumeEnergy(GetTraversalCost())) return false;
    m_hasEntered = true;
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    Keep();
    return true;
}

ModeProgression::Place StoryModeProgressionData::GetPlace() const
{
    return {.season = 0,
            .episode = 0,
            .node = m_currentNodeIndex,
            .difficulty = m_currentDifficultyIndex,
            .target = static_cast<eDifficulty>(m_currentDifficultyIndex)};
}

/// After the last fight everybody recovers, and the evening begins again.
MatchOutcome StoryModeProgressionData::HandleWin()
{
    const NodeFight* fight = m_episode->GetDifficulty(m_currentDifficultyIndex)->GetFight(m_currentNodeIndex, 0);
    MatchOutcome outcome;
    outcome.AddShards(eGameMode::STORY_MODE, GetPlace().target);
    outcome.Add(fight->m_reward.m_ItemList);
    const BeltBonus* belt = PlayerData::Current().m_activeBeltBonusList->GetActiveBelt(eGameMode::STORY_MODE);
    if (belt && belt->IsActive()) outcome.AddForBelt(fight->m_beltBonusReward.m_ItemList);
    outcome.Give("STORY");
    const bool isOver = m_episode->GetDifficulty(m_currentDifficultyIndex)->IsLastNode(m_currentNodeIndex, false);
    m_currentNodeIndex = isOver ? 0 : m_currentNodeIndex + 1;
    m_opponentHealth.clear();
    m_hasEntered = false;
    if (Team* team = GetWoundedTeam(); team && isOver) team->ResetCharacters();
    Keep();
    return outcome;
}

MatchOutcome StoryModeProgressionData::HandleLoss()
{
    Keep();
    return {};
}

Team* StoryModeProgressionData::GetWoundedTeam() { return &PlayerData::Current().m_teamSystem->m_pveStoryTeam; }

std::optional<float> StoryModeProgressionData::GetOpponentHealth(int opponent) const
{
    const auto place = static_cast<size_t>(opponent);
    return place < m_opponentHealth.size() ? std::optional(m_opponentHealth[place]) : std::nullopt;
}

void StoryModeProgressionData::SetOpponentHealthAfterFight(int opponent, float health)
{
    const auto place = static_cast<size_t>(opponent);
    m_opponentHealth.resize(std::max(m_opponentHealth.size(), place + 1));
    m_opponentHealth[place] = health;
}
