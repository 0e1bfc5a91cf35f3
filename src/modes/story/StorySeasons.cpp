// The main story's seasons: choosing their rivals, and generating seasons after the written ones.
#include "core/balancing/GameVariables.h"
#include "engine/base/Random.h"
#include "items/ItemBase.h"
#include "items/tables/ItemTables.h"
#include "modes/story/StoryEpisodes.h"
#include "modes/story/StoryModeProgressionData.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/master/OpponentChoice.h"
#include "services/analytics/Reports.h"

#include <algorithm>

static const CharMasterCollection& Characters() { return Warehouse::Current().m_CharMasterCollection; }

void StoryModeProgressionData::OpenSeason()
{
    PlayerData::Current().CalculateTopCharactersAverage();
    GenerateRivalsForNewSeason();
    if (!GetSeasonData(m_currentSeasonIndex)) GenerateNewSeason();
    CurrentSeason().SetStatus(eStatus::UNLOCKED);
    if (!IsDynamicEpisodeGenerationStarted())
        m_currentSeasonLength = static_cast<int>(CurrentSeason().m_episodes.size());
}

/// Whether the current season is a generated one, which has no files, unlike a written one.
bool StoryModeProgressionData::IsDynamicEpisodeGenerationStarted() const
{
    const std::shared_ptr<SeasonData> season = m_story->GetSeason(m_currentSeasonIndex);
    return !IsTour() && (!season || season->m_episodes.empty());
}

void StoryModeProgressionData::GenerateNewSeason()
{
    const STORY_MODE_CONFIG& config = GameVariables::Instance().StoryModeConfig;
    m_currentSeasonLength = std::max(Random::Range(config.MinEpisodesInASeason, config.MaxEpisodesInASeason + 1), 1);
    m_story->m_seasons.push_back(std::make_shared<SeasonData>());
    SeasonProgressionData& record = AddSeason();
    LoadNewEpisode();
    record.m_episodes.front().SetStatus(eStatus::UNLOCKED);
}

void StoryModeProgressionData::AddWritten(const SeasonDataList& newer)
{
    const int known = m_story->Count();
    SeasonData& last = *m_story->m_seasons.back();
    // only written seasons have `m_episodes`; if the last one has none, the player is already in generated seasons, and
    // no written ones are added
    if (last.m_episodes.empty() || newer.Count() < known) return;
    const SeasonData& longer = *newer.GetSeason(known - 1);
    if (m_currentSeasonIndex == known - 1 && longer.m_episodeData.size() > last.m_episodeData.size()) {
        for (size_t i = last.m_episodeData.size(); i < longer.m_episodeData.size(); ++i) {
            last.m_episodeData.push_back(longer.m_episodeData[i]);
            CurrentSeason().AddEpisode(*longer.m_episodeData[i]);
        }
        last.m_episodes = longer.m_episodes;
        m_currentSeasonLength = static_cast<int>(last.m_episodeData.size());
        if (CurrentRivalCharacterValid()) PlaceRivalAtEnd();
    }
    for (int season = known; season < newer.Count(); ++season) {
        m_story->m_seasons.push_back(newer.GetSeason(season));
        AddSeason().InitFromSO(*newer.GetSeason(season));
    }
}

static std::shared_ptr<EpisodeData> LastWritten(const SeasonDataList& story)
{
    const auto isWritten = [](const auto& season) { return !season->m_episodes.empty(); };
    const auto last = std::find_if(story.m_seasons.rbegin(), story.m_seasons.rend(), isWritten);
    return EpisodeData::LoadFromFile((*last)->m_episodes.back());
}

void StoryModeProgressionData::LoadNewEpisode()
{
    const bool isFirst = m_currentEpisodeIndex == 0, isLast = m_currentEpisodeIndex + 1 == m_currentSeasonLength;
    std::shared_ptr<EpisodeData> episode = StoryEpisodes(*this).Generate(isFirst, isLast);
    // without a readable template for new episodes, the last written one is repeated
    if (!episode) episode = LastWritten(*m_story);
    m_story->GetSeason(m_currentSeasonIndex)->m_episodeData.push_back(episode);
    CurrentSeason().AddEpisode(*episode);
}

// --- Rivals

/// Returns the character with at most `most` stars. If all variants of the character have more, returns the one with
/// the fewest.
static SquadInfo WithStars(eCharacterNames name, eRarity most)
{
    for (int stars = static_cast<int>(most); stars >= 0; --stars)
        if (Characters().GetCharacterValid(name, static_cast<eRarity>(stars)))
            return {.ID = name, .Rarity = static_cast<eRarity>(stars)};
    return {.ID = name, .Rarity = Characters().GetLowestRarityForID(name)};
}

/// Returns the reward for beating the rival: the rival as a new character for the player, and some items.
static Reward RewardFor(eCharacterNames rival)
{
    constexpr int gifts = 3;
    const int level = PlayerData::Level();
    const XPLevelRewardData* table = ItemTables::ForLevel(ItemTables::Current().m_StoryRewards, level);
    Reward reward(table ? table->GetStoryModeRivalRewardList(gifts, level) : std::vector<RewardItem>());
    const eRarity fewest = Characters().GetLowestRarityForID(rival);
    reward.m_ItemList.emplace_back(eItemCategory::CHARACTERS, static_cast<int>(rival), static_cast<int>(fewest), 1);
    for (RewardItem& item : reward.m_ItemList) item.m_probability = 1.0f;
    std::ranges::stable_sort(reward.m_ItemList, {},
                             [](const RewardItem& item) { return ItemBase::GetItemOrder(item.m_ItemCategory); });
    return reward;
}

/// Whether the wrestler is among the player's best. These can't be rivals, since the player fights with them.
static bool IsAmongBest(eCharacterNames name)
{
    constexpr int best = 3; // number of wrestlers who fight in the player's team
    return std::ranges::any_of(PlayerData::Current().GetTopCharacters(best),
                               [name](const auto& owned) { return owned->m_character->m_eNames == name; });
}

void StoryModeProgressionData::GenerateRivalsForNewSeason()
{
    constexpr size_t choices = 3;
    constexpr int draws = 999;
    // the beaten rival now belongs to the player, and shouldn't return at once
    const eCharacterNames beaten = std::exchange(m_currentRival, {}).ID;
    m_currentRivalData.Choices.clear();
    const eRarity stars = std::min(std::max(StoryEpisodes::GetMaxRarityForOpponent(0), eRarity::STAR_2),
                                   Characters().GetMaxRarityForWhichCharEnabled(true));
    const RewardItemOption pool{.m_rewardOptionType = eRewardItemOptionType::REWARD_POOL,
                                .m_rewardPoolType = eGachaItemPoolType::STORY_RIVAL_POOL};
    for (int i = 0; i < draws && m_currentRivalData.Choices.size() < choices; ++i) {
        const std::optional<RewardItem> drawn = pool.GetRewardItem(PlayerData::Level());
        if (!drawn) return;
        const auto name = static_cast<eCharacterNames>(drawn->m_subType1);
        // after half of the draws, any wrestler is accepted, in case there aren't enough suitable rivals
        const bool isChoosy = i < draws / 2;
        if (isChoosy && (name == beaten || IsAmongBest(name))) continue;
        const SquadInfo rival = WithStars(name, stars);
        if (rival.Valid() && !m_currentRivalData.GetReward(name))
            m_currentRivalData.Choices.push_back({rival, RewardFor(name)});
    }
}

void StoryModeProgressionData::AssignRivalForNewSeason(int choice)
{
    if (CurrentRivalCharacterValid()) return;
    const auto place = static_cast<size_t>(choice);
    const auto& choices = m_currentRivalData.Choices;
    const CharMasterDictKey first = Characters().CharacterDictionary().begin()->first;
    m_currentRival = place < choices.size() ? choices[place].rival : WithStars(first.characterNames, eRarity::STAR_1);
    Reports::Record("OnPVE_Select_Rival", {{"rivals", m_currentRivalData}, {"choice", choice}});
    if (!IsDynamicEpisodeGenerationStarted()) PlaceRivalAtEnd();
    PlayerSaveData::MarkDirty(eSave::STORY_MODE | Section());
}

/// Puts the rival in the place of the written opponent, with the same rating, so that the title match isn't easier than
/// the fights before it.
static void ReplaceByRival(OpponentData& written, const SquadInfo& rival)
{
    const float rating = written.MakeCharacter() ? written.m_characterDetails->m_CharRating : 0.0f;
    written.Replace(rival.ID, rival.Rarity);
    if (!written.m_characterDetails) return;
    const std::shared_ptr<CharacterDetails> grown = MakeWithRating(*written.m_characterDetails, rating);
    written.m_rank = grown->m_currentRank;
    written.m_level = grown->m_currentLevel;
    written.m_OverDrivelevel = grown->m_OverDriveLevel;
    written.MakeCharacter();
}

/// Puts the rival into the last fights of a written season, and adds the reward for beating the rival.
void StoryModeProgressionData::PlaceRivalAtEnd()
{
    const int last = m_currentSeasonLength - 1;
    const std::shared_ptr<EpisodeData> episode = GetEpisode(m_currentSeasonIndex, last);
    const Reward* reward = m_currentRivalData.GetReward(m_currentRival.ID);
    for (int i = 0; i < episode->GetValidDifficultyCount(); ++i) {
        EpisodeDifficulty& difficulty = *episode->GetDifficulty(i);
        if (reward) difficulty.m_difficultyReward.AddRewardToReward(*reward);
        std::vector<NodeFight>& fights = difficulty.Nodes.back().m_nodeFightList;
        if (fights.empty() || fights.front().m_opponentList.empty()) continue;
        ReplaceByRival(fights.front().m_opponentList.front(), m_currentRival);
        GetEpisodeData(m_currentSeasonIndex, last)->GetDifficulty(i)->m_nodes.back().ResetOpponentData();
    }
}
