#include "fight/flow/QuestMatch.h"

#include "engine/scene/Scenes.h"
#include "fight/flow/EpisodeData.h"
#include "fight/flow/EpisodeNode.h"
#include "fight/flow/FightBase.h"
#include "fight/flow/MatchChoice.h"
#include "fight/hud/manager/ManagerPower.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "items/eItemCategory.h"
#include "items/kinds/eTierType.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/CharacterDetails.h"
#include "roster/managers/TeamManager.h"
#include "roster/stats/EnhancementData.h"

#include <algorithm>

namespace {

// How well the computer fights, in percent.
constexpr int firstDifficulty = 6, difficultyPerLevel = 4, hardest = 80;

/// It learns with the player.
int ComputersSkill(eDifficulty difficulty)
{
    const int usual = std::min(firstDifficulty + difficultyPerLevel * PlayerData::Level(), hardest);
    return difficulty == eDifficulty::EASY ? usual / 3 : difficulty == eDifficulty::HARD ? (usual + 100) / 2 : usual;
}

eFightType KindFor(const QuestMatch::Squad& squad)
{
    const size_t size = squad.size();
    const auto isMan = [](const auto& member) { return member->m_IsMale; };
    if (size == 2 && std::ranges::count_if(squad, isMan) == 1) return eFightType::FIGHT_2v2_MIX_TAG;
    return size > 2 ? eFightType::FIGHT_3v3_TAG : size > 1 ? eFightType::FIGHT_TAG : eFightType::FIGHT_1v1;
}

std::shared_ptr<FightBase> MakeFight(eFightType kind, const QuestMatch::Squad& opponents, eDifficulty difficulty)
{
    auto fight = std::make_shared<FightBase>();
    fight->m_fightType = kind;
    for (const auto& opponent : opponents)
        fight->m_oppList.push_back({.m_eName = opponent->m_eNames,
                                    .m_eRarityType = opponent->m_characterRarity,
                                    .m_aiBehaviour = opponent->m_aiType,
                                    .m_aiDifficulty = ComputersSkill(difficulty)});
    return fight;
}

/// Weights of the class that had to be beaten, the more the harder it was.
RewardItem WeightsFor(const CharacterDetails& opponent, eDifficulty difficulty)
{
    return {eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(eTierType::TIER_1),
            static_cast<int>(opponent.m_characterColors), 1 + static_cast<int>(difficulty)};
}

std::shared_ptr<EpisodeNode> MakeNode(eFightType kind, const CharacterDetails& opponent, eDifficulty difficulty)
{
    auto node = std::make_shared<EpisodeNode>();
    node->m_nodeFightList = {{kind, QuestMatch::Prizes(opponent, difficulty)}};
    return node;
}

CharacterDetails::Squad Pointers(const QuestMatch::Squad& squad)
{
    CharacterDetails::Squad members;
    for (const auto& member : squad) members.push_back(member.get());
    return members;
}

/// What a team gives itself, and then what its classes make of the others'.
void Measure(const QuestMatch::Squad& players, const QuestMatch::Squad& opponents)
{
    for (const QuestMatch::Squad* squad : {&players, &opponents})
        CharacterDetails::ComputeTotalStatsFromSynergies(Pointers(*squad));
    if (players.size() != 1 || opponents.size() != 1) return;
    CharacterDetails::CalculatePlayerClassBonusStat_1v1(Pointers(players), opponents.front().get(), {});
    CharacterDetails::CalculateOpponentClassBonusStat_1v1(opponents.front().get(), players.front().get(), {});
}

}

void QuestMatch::Begin(const Squad& players, const Squad& opponents, eDifficulty difficulty, eMatchType rules)
{
    GameManager& game = *GameManager::m_instance;
    const eFightType kind = KindFor(players);
    game.m_gameMode = eGameMode::QUEST;
    game.m_currentEpisode = std::make_shared<EpisodeData>();
    game.m_episodeNode = MakeNode(kind, *opponents.front(), difficulty);
    game.m_currentFight = MakeFight(kind, opponents, difficulty);
    game.m_currentFight->m_matchType = rules;
    game.m_currentFightIndex = 0;
    if (game.m_playerData) game.m_playerData->m_XpLevels.CacheXpLevelUp();
    if (const TeamManager* manager = ManagerInFight())
        for (const auto& player : players)
            player->AddManagerAbility_Revamp(manager->m_teamManagerAbilities, manager->RankPart(), manager->m_eNames);
    Measure(players, opponents);
    game.m_tagManager->InitTeams(players, opponents);
    ModeProgression::current = std::make_shared<QuestMatch>();
    game.AttemptChangeState(eGameState::GAME, false);
}

std::vector<RewardItem> QuestMatch::Prizes(const CharacterDetails& opponent, eDifficulty difficulty)
{
    const int level = PlayerData::Level();
    const XPLevelRewardData* table = ItemTables::ForLevel(ItemTables::Current().m_StoryRewards, level);
    std::vector<RewardItem> prizes = table ? table->GetFightRewards(difficulty, level) : std::vector<RewardItem>();
    prizes.push_back(WeightsFor(opponent, difficulty));
    return prizes;
}

float QuestMatch::AverageRating(const Squad& squad)
{
    float sum = 0.0f;
    for (const auto& member : squad) sum += member->m_CharRating;
    return squad.empty() ? 0.0f : sum / static_cast<float>(squad.size());
}

// --- Its result

bool QuestMatch::HandleWin()
{
    const GameManager& game = *GameManager::m_instance;
    const NodeFight& fight = game.m_episodeNode->m_nodeFightList.at(static_cast<size_t>(game.m_currentFightIndex));
    RewardAnalyser::ProcessRewardList(fight.m_reward, 1.0f, "FIGHT");
    return false;
}

bool QuestMatch::HandleLoss() { return false; }

/// The teams of the last match are needed until its scene has gone.
void QuestMatch::BeginNextMatch()
{
    static Connection leaving;
    leaving = Scenes::Unloaded().Connect([](Scene& scene) {
        if (scene.Name() != "_Game") return;
        const Connection heard = std::move(leaving);
        MatchChoice().Begin();
    });
    GameManager::m_instance->AttemptChangeState(eGameState::GAME, true);
}
