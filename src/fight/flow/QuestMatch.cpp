#include "fight/flow/QuestMatch.h"

#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/MatchChoice.h"
#include "fight/flow/MatchSetUp.h"
#include "fight/teams/ManagerPower.h"
#include "game/GameManager.h"
#include "items/eItemCategory.h"
#include "items/kinds/eTierType.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

// The computer's difficulty in percent: for each level of the player, at the most, and in hard matches.
constexpr int difficultyPerLevel = 10, usualDifficulty = 22, hardDifficulty = 60;
int lostInARow = 0; // matches that the player has lost in a row

/// The computer's difficulty in percent. Except in hard matches, it is lower in the player's first levels, and falls
/// with each match that the player has lost in a row.
int ComputersSkill(eDifficulty difficulty)
{
    constexpr int steps = 10, fewestSteps = 7; // a tenth easier after each loss, up to three tenths
    if (difficulty == eDifficulty::HARD) return hardDifficulty;
    const int usual = std::min(difficultyPerLevel * PlayerData::Level(), usualDifficulty);
    const int eased = usual * std::max(steps - lostInARow, fewestSteps) / steps;
    return difficulty == eDifficulty::EASY ? eased / 3 : eased;
}

eFightType KindFor(const QuestMatch::Squad& squad)
{
    const auto isMan = [](const auto& member) { return member->m_IsMale; };
    return FightBase::KindFor(squad.size(), static_cast<size_t>(std::ranges::count_if(squad, isMan)));
}

/// The reward for beating the opponent: weights, the items that raise the level of wrestlers of the opponent's class. A
/// higher difficulty gives more of them.
RewardItem WeightsFor(const CharacterDetails& opponent, eDifficulty difficulty)
{
    return {eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(eTierType::TIER_1),
            static_cast<int>(opponent.m_characterColors), 1 + static_cast<int>(difficulty)};
}

/// Describes the computer's opponent. A player who has never won meets one as easy as in the lessons. In easy matches
/// the opponent is weakened too, since the roster may have nobody weaker than a beginner's wrestlers.
OpponentData Opponent(const std::shared_ptr<CharacterDetails>& character, eDifficulty difficulty)
{
    const bool isFirst = PlayerData::Current().m_XpLevels.m_CurrentTotalXp == 0;
    OpponentData opponent = OpponentData::Of(character, 0);
    if (!isFirst && difficulty != eDifficulty::EASY) return opponent;
    if (isFirst) opponent.m_aiBehaviour = eAiBalanceInfo::B6_FTUE_1;
    opponent.m_overrideType = eOpponentOverride::HEALTH_DAMAGE;
    opponent.m_overridenHealth = isFirst ? 0.6f : 0.8f;
    opponent.m_overridenDamage = isFirst ? 0.5f : 0.7f;
    opponent.MakeCharacter();
    return opponent;
}

std::shared_ptr<EpisodeNode> MakeNode(eFightType kind, const QuestMatch::Squad& opponents, eDifficulty difficulty,
                                      eMatchType rules)
{
    auto node = std::make_shared<EpisodeNode>();
    node->m_nodeType = eNodeType::FIGHT_REWARD;
    NodeFight& fight = node->m_nodeFightList.front();
    fight.m_fightType = kind;
    fight.m_matchType = rules;
    fight.m_reward = Reward(QuestMatch::Prizes(*opponents.front(), difficulty));
    fight.SetDifficulty(ComputersSkill(difficulty));
    for (const auto& opponent : opponents) fight.m_opponentList.push_back(Opponent(opponent, difficulty));
    fight.SetFightType(0, 0);
    return node;
}

}

void QuestMatch::Begin(const Squad& players, const Squad& opponents, eDifficulty difficulty, eMatchType rules)
{
    constexpr int ownArena = 2;
    const auto episode = std::make_shared<EpisodeData>();
    episode->m_arenaType = ownArena;
    MatchSetUp{.mode = eGameMode::QUEST,
               .progression = std::make_shared<QuestMatch>(difficulty),
               .episode = episode,
               .node = MakeNode(KindFor(players), opponents, difficulty, rules),
               .players = players}
        .Begin();
}

std::vector<RewardItem> QuestMatch::Prizes(const CharacterDetails& opponent, eDifficulty difficulty)
{
    const int level = PlayerData::Level();
    const XPLevelRewardData* table = ItemTables::ForLevel(ItemTables::Current().m_StoryRewards, level);
    std::vector<RewardItem> prizes = table ? table->GetFightRewards(difficulty, level) : std::vector<RewardItem>();
    prizes.push_back(WeightsFor(opponent, difficulty));
    return prizes;
}

// --- Its result

MatchOutcome QuestMatch::HandleWin()
{
    const GameManager& game = *GameManager::m_instance;
    const NodeFight& fight = game.m_episodeNode->m_nodeFightList.at(static_cast<size_t>(game.m_currentFightIndex));
    m_isLost = false;
    lostInARow = 0;
    MatchOutcome outcome;
    outcome.Add(fight.m_reward.m_ItemList);
    outcome.Give("FIGHT");
    return outcome;
}

MatchOutcome QuestMatch::HandleLoss()
{
    m_isLost = true;
    ++lostInARow;
    return {};
}

void QuestMatch::BeginNextMatch()
{
    MatchSetUp::AfterThisMatch([wasLost = m_isLost] {
        MatchChoice choice;
        if (wasLost) choice.MeetAgain();
        choice.Begin();
    });
}
