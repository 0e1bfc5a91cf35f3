/*
 * Keeps the player's progress in one story: the statuses of its seasons, episodes and maps, and
 * the place where the player stands. The progress seasons run parallel to those of the story's
 * definition, so one index serves both. PackedStoryProgress describes the saved text for writing
 * and reading alike. After reading, Load repairs the place, because other methods use the current
 * episode and map without checking for null. The main story only lets the player stand on its
 * current episode, whereas a tour's finished episodes are opened again for replay.
 */
#include "modes/story/StoryModeProgressionData.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "game/kinds/eGameMode.h"
#include "modes/story/StoryModeManager.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"
#include "shop/offers/GoldOffers.h"

#include <algorithm>

std::shared_ptr<StoryModeProgressionData> StoryModeProgressionData::Current()
{
    return StoryModeManager::Current().GetStoryModeData();
}

// The story must have at least one season, since the first becomes active at once. The main story,
// whose index is negative, and tour 0 start unlocked; later tours wait for the manager to open
// them.
StoryModeProgressionData::StoryModeProgressionData(int storyIndex, std::shared_ptr<SeasonDataList> story)
    : m_storyIndex(storyIndex), m_story(std::move(story))
{
    if (storyIndex <= 0) m_status = eStatus::UNLOCKED;
    for (const auto& season : m_story->m_seasons) AddSeason().InitFromSO(*season);
    m_seasonProgressionData.front().m_status = eStatus::ACTIVE;
    m_currentSeasonLength = static_cast<int>(m_seasonProgressionData.front().m_episodes.size());
}

// The id equals the season's place, and the keys extend those of the story: the third season's end
// in "2/". The returned reference is valid only until the next season is added, because the vector
// may then move its elements.
SeasonProgressionData& StoryModeProgressionData::AddSeason()
{
    SeasonProgressionData& added = m_seasonProgressionData.emplace_back();
    added.m_id = static_cast<int>(m_seasonProgressionData.size()) - 1;
    added.keys = Text::Format("{0}{1}/", Keys(), added.m_id);
    return added;
}

// --- The story's seasons and episodes

bool StoryModeProgressionData::m_CompletionRwdGiven() const { return RewardLedger::Current().IsPaid(KeyOfEnd()); }
// Both answers come from the ledger, under the same keys that PackedStoryProgress uses to save
// them, so there is no flag here to keep in step.
bool StoryModeProgressionData::m_Completion100RwdGiven() const { return RewardLedger::Current().IsPaid(KeyOfWhole()); }

// Finds the episode's definition; GetEpisodeData finds the player's progress in it.
std::shared_ptr<EpisodeData> StoryModeProgressionData::GetEpisode(int season, int episode) const
{
    const std::shared_ptr<SeasonData> found = m_story->GetSeason(season);
    return found ? found->GetEpisode(episode) : nullptr;
}

const SeasonProgressionData* StoryModeProgressionData::GetSeasonData(int season) const
{
    // A negative index turns into a huge number here and so gives null, like one past the end.
    const auto place = static_cast<size_t>(season);
    return place < m_seasonProgressionData.size() ? &m_seasonProgressionData[place] : nullptr;
}
SeasonProgressionData* StoryModeProgressionData::GetSeasonData(int season)
{
    // Casting const away is allowed because this overload is only chosen for an object that isn't
    // const.
    return const_cast<SeasonProgressionData*>(std::as_const(*this).GetSeasonData(season));
}

EpisodeProgressionData* StoryModeProgressionData::GetEpisodeData(int season, int episode)
{
    SeasonProgressionData* found = GetSeasonData(season);
    return found ? found->GetEpisodeData(episode) : nullptr;
}

bool StoryModeProgressionData::IsAllNodesCaptured() const
{
    return std::ranges::all_of(m_seasonProgressionData, &SeasonProgressionData::IsAllNodesCaptured);
}

// --- Functions of MapProgression

eGameMode StoryModeProgressionData::Mode() const { return eGameMode::STORY_MODE; }
eSave StoryModeProgressionData::Section() const { return eSave::PROGRESSION; }

const DifficultyProgressionData* StoryModeProgressionData::GetDifficultyData(const Place& place) const
{
    const SeasonProgressionData* season = GetSeasonData(place.season);
    const EpisodeProgressionData* episode = season ? season->GetEpisodeData(place.episode) : nullptr;
    return episode ? episode->GetDifficulty(place.difficulty) : nullptr;
}

eStatus StoryModeProgressionData::GetNodeStatus(const Place& place) const
{
    const SeasonProgressionData* season = GetSeasonData(place.season);
    const EpisodeProgressionData* episode = season ? season->GetEpisodeData(place.episode) : nullptr;
    // In the main story, a completed season or episode decides for its nodes, even if one of them
    // is still stored as locked. In a tour the nodes themselves are asked, since finished episodes
    // can be played again.
    const bool isOver = !IsTour() && ((season && season->m_status == eStatus::COMPLETED) ||
                                      (episode && episode->m_status == eStatus::COMPLETED));
    return isOver ? eStatus::COMPLETED : MapProgression::GetNodeStatus(place);
}

void StoryModeProgressionData::ResetProgression()
{
    Episode()->ResetUserChosenEnhancement();
    // The map is reset before the indices change, because the difficulty index selects the current
    // map. Season and episode stay as they are.
    CurrentMap()->ResetDifficultyProgression();
    m_currentNodeIndex = m_currentDifficultyIndex = m_prevDifficultyIndex = 0;
    GetWoundedTeam()->ResetCharacters();
    PlayerSaveData::MarkDirty(Section() | eSave::MY_PLAYER);
}

// --- Functions of ModeProgression

ModeProgression::Place StoryModeProgressionData::GetPlace() const
{
    const std::shared_ptr<EpisodeData> episode = Episode();
    // Without a map, the played difficulty itself is the target.
    const EpisodeDifficulty* map = episode ? episode->GetDifficulty(m_currentDifficultyIndex) : nullptr;
    const auto played = static_cast<eDifficulty>(m_currentDifficultyIndex);
    return {.season = m_currentSeasonIndex,
            .episode = m_currentEpisodeIndex,
            .node = m_currentNodeIndex,
            .difficulty = m_currentDifficultyIndex,
            .target = map ? map->GetTargetDifficulty(played) : played};
}

Team* StoryModeProgressionData::GetWoundedTeam() { return &PlayerData::Current().m_teamSystem->m_pveStoryTeam; }

std::shared_ptr<TitleMatchOfferItem>* StoryModeProgressionData::KeptTitleOffer()
{
    // The caller gets the season's own slot, so it can replace the offer in it. The pointer ends
    // when the list of seasons grows.
    return &CurrentSeason().m_titleOfferItem;
}

// --- Saves

static constexpr std::string_view storyProgressEnd = "33;", seasonEnd = "3;";

// The same calls write and read the text, so their order is the format: moving one makes existing
// saves unreadable.
struct PackedStoryProgress
{
    StoryModeProgressionData& story;

    void Pack(PackedText& f)
    {
        // The main story's negative index is written as 0, like that of the first tour. A number
        // that is read is dropped; the story keeps the index it was created with.
        int id = std::max(story.m_storyIndex, 0);
        f(id, 0);
        f(story.m_status, eStatus::LOCKED);
        // the main story and the first tour are always open
        if (story.m_storyIndex <= 0) story.m_status = std::max(story.m_status, eStatus::UNLOCKED);
        // A locked story has no more than its id and status. When reading, the status just read
        // decides whether the rest is expected.
        if (story.m_status >= eStatus::UNLOCKED) PackAll(f);
        f.SkipField();
    }
    void PackAll(PackedText& f)
    {
        // The rival's enums travel as plain numbers and are put together again once all the
        // numbers have been handled.
        int rival = static_cast<int>(story.m_currentRival.ID), stars = static_cast<int>(story.m_currentRival.Rarity);
        for (int* number : {&story.m_currentSeasonIndex, &story.m_currentEpisodeIndex, &story.m_currentDifficultyIndex,
                            &story.m_currentNodeIndex, &story.m_currentWinStreak, &story.m_highestWinStreak})
            f(*number, 0);
        f.SkipField("0"); // shards that a former version counted as progress
        for (int* number : {&story.m_totalEpisodesPlayed, &story.m_highestLosingStreak, &story.m_currentLosingStreak,
                            &rival, &stars, &story.m_currentSeasonLength})
            f(*number, 0);
        story.m_currentRival = {.ID = static_cast<eCharacterNames>(rival), .Rarity = static_cast<eRarity>(stars)};
        f.Part([&] { return PackSeasons(); }, [&](const std::string& text) { return LoadSeasons(text); });
        f.Part([&] { return story.IsTour() ? std::string() : story.m_currentRivalData.Pack(); },
               [&](const std::string& text) { story.m_currentRivalData.Load(text); });
        f.SkipField("0"); // whether a written season continues with generated episodes, which never happens
        RewardLedger::PackPaid(f, story.KeyOfWhole());
        RewardLedger::PackPaid(f, story.KeyOfEnd());
    }

    std::string PackSeasons() const
    {
        std::string text;
        for (const SeasonProgressionData& season : story.m_seasonProgressionData) {
            // A completed season of the main story doesn't count as played, and GetNodeStatus
            // answers for its nodes by the season's status. A completed season of a tour does
            // count, because it can be played again.
            const bool isPlayed = season.m_status == eStatus::UNLOCKED || season.m_status == eStatus::ACTIVE;
            text += season.Pack(story.m_currentDifficultyIndex,
                                story.IsTour() ? season.m_status != eStatus::LOCKED : isPlayed) +
                    std::string(seasonEnd);
        }
        // Seasons that couldn't be matched when reading follow the known ones, so each text keeps
        // its place.
        return text + story.m_unreadSeasons;
    }
    bool LoadSeasons(const std::string& text)
    {
        std::vector<SeasonProgressionData>& seasons = story.m_seasonProgressionData;
        bool isSound = true;
        const std::vector<std::string> texts = Text::Split(text, seasonEnd);
        // Texts and seasons are matched by place. If the text has fewer, the remaining seasons
        // stay as they were; if it has more, a tour keeps the surplus for the next save.
        for (size_t i = 0; i < std::min(texts.size(), seasons.size()); ++i)
            isSound &= seasons[i].Load(texts[i], *story.m_story->m_seasons[i]);
        if (story.IsTour())
            story.m_unreadSeasons = PackedText::Rest(text, seasonEnd, seasons.size());
        else // the main story's save also contains the episodes themselves, so the game knows all of them
            for (SeasonProgressionData& season : seasons) season.m_unreadEpisodes.clear();
        return isSound;
    }
};

std::string StoryModeProgressionData::Pack() const
{
    // The cast is needed because the shared description also fills the story when reading.
    return PackedText::Write(storyProgressEnd, PackedStoryProgress{const_cast<StoryModeProgressionData&>(*this)});
}

// An empty text counts as sound and leaves the story as it stands. The repairs below run even if
// reading fails, so the story can be used whatever the result.
bool StoryModeProgressionData::Load(const std::string& text)
{
    PackedStoryProgress packed{*this};
    const bool isSound = text.empty() || PackedText::Read(text, storyProgressEnd, packed);
    // Both statuses are made equal, so that loading doesn't look like a change of status.
    m_statusPrev = m_status;
    // Finished maps are reset before the place is corrected, since the node is then worked out
    // from the map.
    if (IsTour()) ReopenFinished();
    CorrectPlace();
    return isSound;
}

void StoryModeProgressionData::StandOnMap()
{
    const DifficultyProgressionData* map = CurrentMap();
    // The node follows from the map's progress, so a saved node index doesn't survive loading.
    m_currentNodeIndex = map ? map->GetCurrentNode(Episode()->m_IsBranchNode) : 0;
}

bool StoryModeProgressionData::MoveTo(const Place& place)
{
    const EpisodeProgressionData* episode = GetEpisodeData(place.season, place.episode);
    const bool isNext = place.season == m_currentSeasonIndex && place.episode == m_currentEpisodeIndex;
    // A tour allows any episode that isn't locked. The main story allows only the current one, so
    // there only the difficulty can change.
    const bool isOpen = episode && (IsTour() ? episode->m_status != eStatus::LOCKED : isNext);
    // All checks come before the first assignment, so a refused move leaves the place as it was.
    if (!isOpen || !episode->GetDifficulty(place.difficulty)) return false;
    // Previous and current are set alike, so the move doesn't look like an advance from one place
    // to another.
    m_prevSeasonIndex = m_currentSeasonIndex = place.season;
    m_prevEpisodeIndex = m_currentEpisodeIndex = place.episode;
    m_prevDifficultyIndex = m_currentDifficultyIndex = place.difficulty;
    // A tour's season is as long as its list of episodes. The main story keeps its length, because
    // a generated season may still have episodes to come.
    m_currentSeasonLength = IsTour() ? static_cast<int>(CurrentSeason().m_episodes.size()) : m_currentSeasonLength;
    StandOnMap();
    PlayerSaveData::MarkDirty(Section());
    return true;
}

/// Corrects the player's place: its indices may come from a damaged text, or from a story that has changed since.
void StoryModeProgressionData::CorrectPlace()
{
    const auto hasEpisodes = [](const SeasonProgressionData& season) { return !season.m_episodes.empty(); };
    // The story must not be empty here, or the upper limit would lie below the lower one.
    m_currentSeasonIndex = std::clamp(m_currentSeasonIndex, 0, m_story->Count() - 1);
    const auto from = m_seasonProgressionData.begin() + m_currentSeasonIndex;
    // The search goes forward from the saved season and then starts over: if season 2 of four is
    // saved but 2 and 3 are empty, the first season with episodes is taken. One such season must
    // exist.
    auto season = std::find_if(from, m_seasonProgressionData.end(), hasEpisodes);
    if (season == m_seasonProgressionData.end()) season = std::ranges::find_if(m_seasonProgressionData, hasEpisodes);
    m_currentSeasonIndex = season->m_id;
    const int episodes = static_cast<int>(season->m_episodes.size());
    // A generated season may be longer than its present list. With two episodes and a maximum of
    // six, a saved length of 9 becomes 6 and 0 becomes 2. Taking the larger number keeps the
    // limits in order if the list exceeds the configuration.
    const int most = IsDynamicEpisodeGenerationStarted()
                         ? std::max(GameVariables::Instance().StoryModeConfig.MaxEpisodesInASeason, episodes)
                         : episodes;
    m_currentSeasonLength = std::clamp(m_currentSeasonLength, episodes, most);
    m_currentEpisodeIndex = std::clamp(m_currentEpisodeIndex, 0, episodes - 1);
    // The player can't stand on something locked, so the season and the episode are opened if
    // necessary. Setting both fields keeps this from appearing as a new status.
    for (StatusChange* here :
         std::initializer_list<StatusChange*>{&CurrentSeason(), CurrentSeason().GetEpisodeData(m_currentEpisodeIndex)})
        if (here->m_status == eStatus::LOCKED) here->m_status = here->m_statusPrev = eStatus::ACTIVE;
    if (!season->m_episodes[static_cast<size_t>(m_currentEpisodeIndex)].GetDifficulty(m_currentDifficultyIndex))
        m_currentDifficultyIndex = 0;
    // A map on which the player can't go on starts over. This must happen before the node is
    // chosen from it.
    if (!CurrentMap()->CanGoOn()) CurrentMap()->ResetDifficultyProgression();
    StandOnMap();
    m_prevSeasonIndex = m_currentSeasonIndex;
    m_prevEpisodeIndex = m_currentEpisodeIndex;
    m_prevDifficultyIndex = m_currentDifficultyIndex;
}

/// Opens all finished episodes of a tour, so that they can be played again.
void StoryModeProgressionData::ReopenFinished()
{
    for (SeasonProgressionData& season : m_seasonProgressionData)
        for (EpisodeProgressionData& episode : season.m_episodes) {
            // Maps are checked even in episodes that aren't completed, since one difficulty may be
            // finished while the episode is still open.
            for (DifficultyProgressionData& map : episode.m_difficultyProgressionData)
                if (!map.CanGoOn()) map.ResetDifficultyProgression();
            if (episode.m_status != eStatus::COMPLETED) continue;
            episode.SetStatus(eStatus::UNLOCKED);
            // The season must open with its episode; once the first one has opened it, later
            // episodes find it open already.
            if (season.m_status == eStatus::COMPLETED) season.SetStatus(eStatus::UNLOCKED);
            m_currentDifficultyIndex = 0;
        }
    ResetTitleFights();
}
