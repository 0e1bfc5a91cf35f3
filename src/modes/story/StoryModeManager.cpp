/*
 * Creates the main story and the tours from packaged data, opens tours one after another, and
 * moves them all to and from the save. A save is read in two steps, the stories' definitions first
 * and then the progress in them, because LoadStory replaces the main story together with its
 * progress. Begin comes last and fills the gaps. BeginMainStory and BeginTours create only what
 * doesn't exist yet, so loading and Begin can both call them. A tour's place in m_tours is also
 * its story index and its place in the saved texts.
 */
#include "modes/story/StoryModeManager.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "engine/base/Contains.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "modes/story/MapRewards.h"
#include "player/PlayerData.h"
#include "player/profile/PlayerProfileData.h"

#include <algorithm>

// Each tour's text is followed by its mark, the last one too, so more texts can be appended
// directly.
static constexpr const char *storyEnd = "!@", *progressEnd = "&%";

// Without a game, callers share one stand-by object that is emptied at each call, so nothing
// written to it lasts until the next call. It is deliberately not destroyed at exit.
StoryModeManager& StoryModeManager::Current()
{
    if (auto* manager = GameManager::Manager<StoryModeManager>()) return *manager;
    static StoryModeManager& nobody = *new StoryModeManager;
    nobody = {};
    return nobody;
}

// Any negative index means the main story. With three tours, 0 to 2 find a tour and 3 gives null.
std::shared_ptr<StoryModeProgressionData> StoryModeManager::GetStoryModeData(int story) const
{
    if (story < 0) return m_mainStory;
    const auto place = static_cast<size_t>(story);
    return place < m_tours.size() ? m_tours[place] : nullptr;
}

// --- Starting stories

/// Loads the packaged main story, cut to the configured number of seasons; null if there is none.
static std::shared_ptr<SeasonDataList> LoadWritten()
{
    std::shared_ptr<SeasonDataList> story = SeasonDataList::LoadFromFile("SeasonList");
    // At least one season stays even if the configuration says 0, because the progress object
    // needs a first season.
    const int written = std::max(GameVariables::Instance().StoryModeConfig.FixedSeasonCount, 1);
    if (story && story->Count() > written) story->m_seasons.resize(static_cast<size_t>(written));
    return story;
}

static bool IsInFirstSeason()
{
    const auto story = StoryModeManager::Current().GetStoryModeData();
    return story && story->m_currentSeasonIndex == 0;
}

void StoryModeManager::Begin()
{
    // Both hooks look up the manager when they are called, so they don't hold on to this object.
    ModeProgression::IsNewcomer = IsInFirstSeason;
    PlayerProfileData::GetExtendedStoryFightsWon = [] { return Current().GetExtendedStoryFightsWon(); };
    // This must come before BeginMainStory: only a story from the save can lack newly written
    // seasons, while one created below has just been read from the same file.
    if (m_mainStory && GameManager::m_instance->m_updateVersionLaunch)
        if (const std::shared_ptr<SeasonDataList> newer = LoadWritten()) m_mainStory->AddWritten(*newer);
    BeginMainStory();
    BeginTours();
    m_narration.Load();
    UnlockNewStoryCheck();
    // The saved index may name a tour that doesn't exist here. This can only be judged once the
    // tours have been created.
    if (!GetStoryModeData()) m_storyIndex = StoryModeProgressionData::mainStory;
}

void StoryModeManager::BeginMainStory()
{
    const std::shared_ptr<SeasonDataList> story = m_mainStory ? nullptr : LoadWritten();
    if (story) m_mainStory = std::make_shared<StoryModeProgressionData>(StoryModeProgressionData::mainStory, story);
}

static void FillRewards(const SeasonDataList& story)
{
    for (const auto& season : story.m_seasons)
        for (const auto& episode : season->m_episodeData) {
            // Filling comes first, so that the replacement of kits also covers the rewards added
            // here. They follow the player's level at the moment when the tour is created.
            MapRewards::Fill(*episode, {.table = ItemTables::Current().m_StoryRewards, .level = PlayerData::Level()});
            MapRewards::ReplaceKitsByCash(*episode);
        }
}

void StoryModeManager::BeginTours()
{
    constexpr int most = 100; // the configuration may have any high number to mean all tours
    const int count = std::min(GameVariables::Instance().StoryModeConfig.ExtStoryCount, most);
    // Continues after the tours that exist: with 3 present and a count of 5, it tries files 3 and
    // 4. A second call with the same tours adds none twice.
    for (int i = GetExtStoryCount(); i < count; ++i)
        if (const auto story = SeasonDataList::LoadFromFile("ExtendedStory_" + std::to_string(i))) {
            FillRewards(*story);
            m_tours.push_back(std::make_shared<StoryModeProgressionData>(GetExtStoryCount(), story));
        }
}

void StoryModeManager::UnlockNextStory()
{
    // The main story opens nothing. After the last tour there is no next one, and a tour that is
    // already open keeps its status.
    const std::shared_ptr<StoryModeProgressionData> next =
        IsExtendedStory() ? GetStoryModeData(m_storyIndex + 1) : nullptr;
    if (next && next->m_status == eStatus::LOCKED) next->SetStatus(eStatus::UNLOCKED);
}

/// Opens the tour after a finished one. A new version of the game may have added it.
void StoryModeManager::UnlockNewStoryCheck()
{
    // Adding 1 to i, rather than subtracting 1 from the unsigned size, keeps the loop from running
    // when there are no tours.
    for (size_t i = 0; i + 1 < m_tours.size(); ++i) {
        const EpisodeProgressionData& last = m_tours[i]->m_seasonProgressionData.back().m_episodes.back();
        // The last episode stands for the whole tour, and clearing it at one difficulty is enough.
        const bool isFinished =
            std::ranges::any_of(last.m_difficultyProgressionData, &DifficultyProgressionData::IsCleared);
        if (isFinished && m_tours[i + 1]->m_status == eStatus::LOCKED) m_tours[i + 1]->SetStatus(eStatus::UNLOCKED);
    }
}

int StoryModeManager::GetExtendedStoryFightsWon() const
{
    const auto isFight = [](const NodeProgressionData& node) {
        return node.NodeType == eNodeType::FIGHT_REWARD || node.NodeType == eNodeType::CHOICE_NODE;
    };
    ptrdiff_t won = 0;
    for (const auto& tour : m_tours)
        for (const SeasonProgressionData& season : tour->m_seasonProgressionData)
            for (const EpisodeProgressionData& episode : season.m_episodes)
                for (const DifficultyProgressionData& map : episode.m_difficultyProgressionData) {
                    // Once the reward for the whole map is paid, all its fights count, even if the
                    // map was reset to be played again. Before that, a map with five fights of
                    // which two are completed adds 2. A node both completed and captured counts
                    // once.
                    const bool isWhole = map.m_Completion100RwdGiven();
                    won += std::ranges::count_if(map.m_nodes, [&](const NodeProgressionData& node) {
                        return isFight(node) && (isWhole || node.m_status == eStatus::COMPLETED ||
                                                 Contains(map.m_CapturedNodes, node.m_id));
                    });
                }
    return static_cast<int>(won);
}

// --- Saves

Json StoryModeManager::PackStory() const
{
    return m_mainStory ? Json(m_mainStory->Story()->Pack(m_mainStory->m_currentSeasonIndex)) : Json();
}

/// Reads the main story. Returns false if the text contains no story; the main story then begins anew.
bool StoryModeManager::LoadStory(const std::string& text)
{
    const auto story = std::make_shared<SeasonDataList>();
    story->Load(text);
    const bool isSound =
        std::ranges::any_of(story->m_seasons, [](const auto& season) { return !season->m_episodeData.empty(); });
    // Returning here leaves the present main story untouched. At least one episode must exist,
    // because CorrectPlace has to find a season where the player can stand.
    if (!isSound) return false;
    m_mainStory = std::make_shared<StoryModeProgressionData>(StoryModeProgressionData::mainStory, story);
    // an empty text begins the story anew, so that the player has a map even if the saved progress can't be read
    // afterwards
    return m_mainStory->Load({});
}

Json StoryModeManager::PackStoryExtended_Story() const
{
    std::string text;
    for (const auto& tour : m_tours) text += tour->Story()->Pack_ExtendedStory() + storyEnd;
    return text.empty() ? Json() : Json(text);
}

bool StoryModeManager::LoadStoryExtended_Story(const std::string& text)
{
    // The tours must exist first, since the saved text is loaded into their definitions.
    BeginTours();
    const std::vector<std::string> stories = Text::Split(text, storyEnd);
    for (size_t i = 0; i < std::min(stories.size(), m_tours.size()); ++i)
        m_tours[i]->Story()->Load_ExtendedStory(stories[i]);
    return true;
}

void StoryModeManager::PackProgression(Json& sections) const
{
    if (m_mainStory) sections.Set("storyMode", m_mainStory->Pack());
    std::string tours;
    for (const auto& tour : m_tours) tours += tour->Pack() + progressEnd;
    // Unread progress goes behind that of the known tours, which keeps its place: if the save has
    // five tours and the game three, the last two texts are written back as fourth and fifth.
    sections.Set("storyModeExt", tours + m_unreadTours);
    sections.Set("storyProgression", std::to_string(m_storyIndex));
}

bool StoryModeManager::LoadProgression(const Json& sections)
{
    BeginMainStory();
    BeginTours();
    // A missing main story isn't an error; there is just nothing to load into.
    bool isSound = !m_mainStory || m_mainStory->Load(sections["storyMode"].Text());
    const std::vector<std::string> tours = Text::Split(sections["storyModeExt"].Text(), progressEnd);
    m_unreadTours = PackedText::Rest(sections["storyModeExt"].Text(), progressEnd, m_tours.size());
    // The operator &= still loads the remaining tours after a damaged one, and the result
    // remembers the failure.
    for (size_t i = 0; i < std::min(tours.size(), m_tours.size()); ++i) isSound &= m_tours[i]->Load(tours[i]);
    m_storyIndex = Text::ToInt(sections["storyProgression"].Text()).value_or(StoryModeProgressionData::mainStory);
    return isSound;
}
