#include "modes/story/StoryEpisodes.h"

#include "core/balancing/GameVariables.h"
#include "core/helpers/WeightedDraw.h"
#include "engine/data/Text.h"
#include "fight/episodes/FightBase.h"
#include "items/tables/ItemTables.h"
#include "modes/story/StoryModeManager.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/teams/TeamSystem.h"

#include <algorithm>
#include <cmath>

namespace {

const STORY_MODE_CONFIG& Config() { return GameVariables::Instance().StoryModeConfig; }
const CharMasterCollection& Roster() { return Warehouse::Current().m_CharMasterCollection; }

/// The settings for the opponents of this difficulty. If it has none of its own, those of the hardest difficulty are
/// used.
const OPPONENT_GENERATION_CONFIG& ConfigOf(int difficulty)
{
    static const OPPONENT_GENERATION_CONFIG usual;
    const auto& all = Config().EpisodeConfig.DifficultyConfig;
    return all.empty() ? usual : all[std::min(static_cast<size_t>(difficulty), all.size() - 1)];
}

bool Happens(float percent) { return Random::Value() * 100.0f < percent; }

}

StoryEpisodes::StoryEpisodes(StoryModeProgressionData& story) : m_story(story)
{
    m_rivalry.current = {story.m_currentRival.ID, story.m_currentRival.Rarity};
    for (const auto& [rival, reward] : story.m_currentRivalData.Choices)
        m_rivalry.choices.push_back({rival.ID, rival.Rarity});
}

// --- The player's strength

float StoryEpisodes::CalculateDifficultyPercentage() const
{
    const PlayerData& player = PlayerData::Current();
    const EPISODE_GENERATION_CONFIG& config = Config().EpisodeConfig;
    float least = 5000.0f, most = 0.0f;
    for (const auto& [key, character] : Roster().CharacterDictionary()) {
        least = std::min(least, character->m_MinCharRating);
        most = std::max(most, character->m_MaxCharRating);
    }
    const auto levels = static_cast<float>(std::max(player.m_XpLevels.GetXpLevelMax() - 1, 1));
    return config.XpLevelWeight * static_cast<float>(player.m_XpLevels.GetCurrentXpLevel() - 1) / levels +
           config.AvgRatingWeight * (player.m_averageRatingTopChars - least) / std::max(most - least, 1.0f) +
           config.EpCompWeight * static_cast<float>(m_story.m_totalEpisodesPlayed) * 0.01f;
}

/// Returns by how much the opponents' rating should exceed the average of the player's best wrestlers.
float StoryEpisodes::CalculateDifficultyMultiplier(int difficulty) const
{
    const OPPONENT_GENERATION_CONFIG& config = ConfigOf(difficulty);
    const int slots = PlayerData::Current().m_teamSystem->m_pveStoryTeam.GetUnlockedSlotCount();
    const auto [from, to] = slots < 4    ? std::pair(config.DiffMinMultiplier, config.DiffMaxMultiplier)
                            : slots == 4 ? std::pair(config.DiffMinMultiplier_4Slot, config.DiffMaxMultiplier_4Slot)
                                         : std::pair(config.DiffMinMultiplier_5Slot, config.DiffMaxMultiplier_5Slot);
    return from + CalculateDifficultyPercentage() * (to - from);
}

/// The rating of the player's best men, relative to the player's best wrestlers of all. It is needed because only men
/// fight in the story.
static float ShareOfMen()
{
    constexpr float least = 0.1f; // lowest result, which is also used for players without men
    const PlayerData& player = PlayerData::Current();
    const int count = Config().EpisodeConfig.NumTopChars;
    const auto men = static_cast<float>(player.GetTopCharactersByGender(true, count).size());
    const float all = men * player.GetAverageTopCharacterRating(count);
    return all > 0.0f ? std::clamp(player.GetTotalTopCharactersRatingByGender(true, count) / all, least, 1.0f) : least;
}

float StoryEpisodes::GetTargetRating(int difficulty) const
{
    return ShareOfMen() * (PlayerData::Current().m_averageRatingTopChars + CalculateDifficultyMultiplier(difficulty));
}

eRarity StoryEpisodes::GetMaxRarityForOpponent(int difficulty)
{
    const std::vector<float>& from = ConfigOf(difficulty).StarRatingStartSeason;
    const float rating = ShareOfMen() * PlayerData::Current().m_averageRatingTopChars;
    for (auto stars = std::min(static_cast<int>(from.size()), static_cast<int>(eRarity::MAX)) - 1; stars > 0; --stars)
        if (const float start = from[static_cast<size_t>(stars)]; start != -1.0f && start <= rating)
            return static_cast<eRarity>(stars);
    return eRarity::STAR_1;
}

// --- An episode

std::shared_ptr<EpisodeData> StoryEpisodes::Generate(bool isFirst, bool isLast)
{
    const int number = Random::Range(1, TemplateEpisodeData::count + 1);
    const std::shared_ptr<TemplateEpisodeData> shape = TemplateEpisodeData::LoadFromFile(number);
    if (!shape) return nullptr;
    m_isFirst = isFirst;
    m_isLast = isLast;
    auto episode = std::make_shared<EpisodeData>();
    episode->m_episodeName = Text::Format("Template_{0:D2}", number);
    episode->m_traversalCost = episode->TraversalCost = shape->m_traversalCost;
    episode->m_storyLine = shape->m_storyLine;
    episode->m_arenaType = shape->m_arenaType;
    const size_t difficulties = std::min(shape->m_difficulty.size(), episode->m_difficulty.size());
    for (size_t i = 0; i < difficulties; ++i)
        FillDifficulty(episode->m_difficulty[i], shape->m_difficulty[i], static_cast<int>(i));
    episode->Init();
    return episode;
}

void StoryEpisodes::FillDifficulty(EpisodeDifficulty& difficulty, const TemplateEpisodeDifficulty& shape, int index)
{
    m_difficulty = index;
    Opponents opponents{.rating = GetTargetRating(index),
                        .mostStars =
                            std::min(GetMaxRarityForOpponent(index), Roster().GetMaxRarityForWhichCharEnabled(true))};
    std::vector<const TemplateEpisodeNode*> nodes;
    for (const TemplateEpisodeNode& node : shape.Nodes)
        if (node.m_minXpLevel <= PlayerData::Level()) nodes.push_back(&node);
    for (const TemplateEpisodeNode* node : nodes) {
        EpisodeNode& made = difficulty.Nodes.emplace_back();
        made.m_id = static_cast<int>(difficulty.Nodes.size()) - 1;
        FillNode(made, *node, opponents, m_isLast && node == nodes.back());
    }
    difficulty.m_traversalCost_Override = shape.m_traversalCost_Override;
    difficulty.m_difficultyReward = RewardOf(index, XPLevelRewardData::ofStorysMap);
    const Reward* ofRival = m_isLast ? m_story.m_currentRivalData.GetReward(m_story.m_currentRival.ID) : nullptr;
    if (ofRival) difficulty.m_difficultyReward.AddRewardToReward(*ofRival);
    const int wanted = EpisodeDifficulty::GetTargetRatingStory(static_cast<eDifficulty>(index));
    difficulty.m_targetRating = static_cast<int>(std::lround(ShareOfMen() * static_cast<float>(wanted)));
}

// --- A node

void StoryEpisodes::FillNode(EpisodeNode& node, const TemplateEpisodeNode& shape, Opponents& opponents, bool isTitle)
{
    node.m_nodeType = shape.m_nodeType;
    node.m_overridenTraversalCost = shape.m_overridenTraversalCost;
    if (!node.HasFight()) {
        if (node.m_nodeType == eNodeType::REWARD_ONLY && Happens(shape.m_rewardProbability))
            node.m_nodeReward = RewardOf(m_difficulty, XPLevelRewardData::ofNode);
        return;
    }
    node.m_nodeFightList.clear();
    std::vector<TemplateNodeFight> shapes = shape.m_nodeFightList;
    const bool isChoice = node.m_nodeType == eNodeType::CHOICE_NODE;
    for (int i = 0; i < (isChoice ? 2 : 1) && !shapes.empty(); ++i) {
        const auto drawn =
            DrawByWeight(shapes, [&](const TemplateNodeFight& fight) { return isChoice ? 1.0f : fight.m_probability; });
        node.m_nodeFightList.push_back(MakeFight(*drawn, opponents, node.m_id, isTitle));
        opponents.Remember(node.m_nodeFightList.back());
        shapes.erase(drawn);
    }
    if (node.m_nodeFightList.size() < 2) return;
    const auto rating = [](const NodeFight& fight) {
        return fight.m_opponentList.empty() ? 0.0f : fight.m_opponentList.back().m_characterDetails->m_CharRating;
    };
    NodeFight &first = node.m_nodeFightList[0], &second = node.m_nodeFightList[1];
    if (rating(first) != rating(second))
        (rating(first) > rating(second) ? first : second)
            .m_reward.ApplyChoiceNodeMultiplier(Config().ChoiceNodeRewardMultiplier);
}

void StoryEpisodes::Opponents::Remember(const NodeFight& fight)
{
    constexpr size_t most = 3;
    if (fight.m_opponentList.empty()) return;
    const OpponentData& last = fight.m_opponentList.back();
    fewestStars = std::min(last.m_eRarityType, mostStars);
    recent.push_back(Roster().GetActualCharacterNameEnum(last.m_eName, last.m_eRarityType));
    if (recent.size() > most) recent.erase(recent.begin());
}

// --- A fight

static int OpponentsOf(eFightType type)
{
    switch (type) {
    case eFightType::FIGHT_3v3_TAG:
    case eFightType::FIGHT_3v3_TAG_TITLE:
        return 3;
    case eFightType::FIGHT_TAG:
    case eFightType::FIGHT_TAG_TITLE:
    case eFightType::FIGHT_2v2_MIX_TAG:
        return 2;
    default:
        return 1;
    }
}

NodeFight StoryEpisodes::MakeFight(const TemplateNodeFight& shape, Opponents& opponents, int node, bool isTitle)
{
    NodeFight fight;
    fight.m_fightType = isTitle ? eFightType::FIGHT_1v1_TITLE : shape.m_fightType;
    fight.m_matchType = shape.m_matchType;
    fight.m_aiDiffPercentageMin = shape.m_aiDiffPercentageMin;
    fight.m_aiDiffPercentageMax = shape.m_aiDiffPercentageMax;
    const float rating =
        opponents.rating * Random::Range(shape.m_fightDiffPercentageMin, shape.m_fightDiffPercentageMax) / 100.0f;
    const float spread = rating * static_cast<float>(Config().RatingDiffPercentageForTagFight) / 100.0f;
    for (int i = 0; i < OpponentsOf(fight.m_fightType); ++i)
        AddOpponent(fight, shape, opponents, i == 0 ? rating : rating + Random::Range(-1.0f, 1.0f) * spread);
    fight.m_reward = RewardOf(m_difficulty, XPLevelRewardData::ofFight);
    fight.m_beltBonusReward = RewardOf(m_difficulty, XPLevelRewardData::ofStorysBelt);
    AssignNarrationData(fight, node);
    return fight;
}

/// Adds an opponent to the fight. If all fitting ones have appeared recently, one of them appears again.
void StoryEpisodes::AddOpponent(NodeFight& fight, const TemplateNodeFight& shape, const Opponents& opponents,
                                float rating)
{
    OpponentWish wish{.rating = rating,
                      .opponent = shape.m_opponent,
                      .fewestStars = opponents.fewestStars,
                      .mostStars = opponents.mostStars,
                      .isTitleFight = FightBase::GetFightTitle(fight.m_fightType),
                      .without = opponents.recent};
    CharMasterCollection::Names partners;
    for (const OpponentData& partner : fight.m_opponentList) partners.push_back(partner.m_eName);
    wish.without.insert(wish.without.end(), partners.begin(), partners.end());
    std::shared_ptr<CharacterDetails> chosen = ChooseOpponent(Roster(), wish, m_rivalry);
    if (!chosen) {
        wish.fewestStars = eRarity::STAR_1;
        wish.without = partners;
        chosen = ChooseOpponent(Roster(), wish, m_rivalry);
    }
    constexpr int usualDifficulty = 50;
    if (chosen) fight.m_opponentList.push_back(OpponentData::Of(std::move(chosen), usualDifficulty));
}

void StoryEpisodes::AssignNarrationData(NodeFight& fight, int node) const
{
    const auto say = [&](const auto& stories, size_t speakers, const auto& suits) {
        if (stories.empty()) return;
        for (const auto& speaker : stories.front().m_Details) {
            if (speakers-- == 0) return;
            for (const auto& lines : speaker.m_Attributes) {
                if (lines.m_MessageList.empty() || !suits(lines) || !Happens(lines.m_Probability)) continue;
                const int line = Random::Range(0, static_cast<int>(lines.m_MessageList.size()));
                fight.m_narrationNodeList.push_back({speaker.m_SpeakerType, static_cast<eMessageType>(line)});
                break;
            }
        }
    };
    const Narration& narration = StoryModeManager::Current().m_narration;
    const NarrationCategory category = m_isFirst  ? NarrationCategory::Season_Intro
                                       : m_isLast ? NarrationCategory::Season_Outro
                                                  : NarrationCategory::Season_Generic;
    constexpr size_t most = 3;
    if (node == 0)
        say(narration.m_seasons.m_Stories, SIZE_MAX, [&](const auto& lines) { return lines.m_Category == category; });
    else
        say(narration.m_episodes.m_Stories, most, [&](const auto& lines) {
            return lines.m_FightType == fight.m_fightType && lines.m_MatchType == fight.m_matchType;
        });
}

// --- Rewards

Reward StoryEpisodes::RewardOf(int difficulty, int list) const
{
    const XPLevelRewardData* table = ItemTables::ForLevel(ItemTables::Current().m_StoryRewards, PlayerData::Level());
    if (!table) return {};
    Reward reward(table->GetRewards(static_cast<eDifficulty>(difficulty), list, PlayerData::Level()));
    if (!m_story.BringsExperience())
        std::erase_if(reward.m_ItemList,
                      [](const RewardItem& item) { return item.m_ItemCategory == eItemCategory::XP; });
    for (RewardItem& item : reward.m_ItemList) item.m_probability = 1.0f;
    return reward;
}
