// The player's way through the stories, with given results in place of fights.
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "items/tables/ItemTables.h"
#include "modes/NodeWon.h"
#include "modes/story/MapPayments.h"
#include "modes/story/StoryEpisodes.h"
#include "modes/story/StoryModeManager.h"
#include "player/COwnedCharacter.h"
#include "player/OnePlayer.h"
#include "player/passes/BeltBonusList.h"
#include "roster/StarterRoster.h"
#include "roster/teams/TeamSystem.h"
#include "support/Asked.h"

#include <gmock/gmock.h>

#include <cstdio>

using Place = ModeProgression::Place;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;

class Story : public OnePlayer
{
protected:
    Story()
    {
        StarterRoster();
        GameVariables::Instance().Load();
        Player().m_XpLevels.Initialize();
        Player().m_wallet.Initialize();
        Player().m_teamSystem->InitializeTeamSystem();
        for (const eCharacterNames name : {eCharacterNames::Titan, eCharacterNames::Juniper})
            EXPECT_TRUE(Player().AddedCharactersToOwnedList(name, eRarity::STAR_1, 1, ""));
        game.Make<StoryModeManager>().Begin();
    }

    static StoryModeManager& Stories() { return StoryModeManager::Current(); }
    static StoryModeProgressionData& Main() { return *Stories().GetStoryModeData(StoryModeProgressionData::mainStory); }

    /// Passes all nodes of an episode without branches.
    void PassEpisode(StoryModeProgressionData& story)
    {
        const int season = story.m_currentSeasonIndex, episode = story.m_currentEpisodeIndex;
        for (int i = 0; i < 20 && season == story.m_currentSeasonIndex && episode == story.m_currentEpisodeIndex; ++i)
            ASSERT_TRUE(WinNode(story, story.m_currentNodeIndex));
    }
    /// Saves and loads the stories, as a restart of the game does.
    void Restart()
    {
        const Json story = Stories().PackStory(), tours = Stories().PackStoryExtended_Story();
        Json progress = Json::Object();
        Stories().PackProgression(progress);
        StoryModeManager& next = game.Make<StoryModeManager>();
        EXPECT_TRUE(next.LoadStory(story.Text()));
        EXPECT_TRUE(next.LoadStoryExtended_Story(tours.Text()));
        next.LoadProgression(progress);
        next.Begin();
    }

    static std::string Progress()
    {
        Json progress = Json::Object();
        Stories().PackProgression(progress);
        return progress.Write();
    }
};

static float RatingOf(OpponentData opponent)
{
    return opponent.MakeCharacter() ? opponent.m_characterDetails->m_CharRating : 0.0f;
}

TEST_F(Story, EachSeasonAfterTheFirstEndsAgainstItsRival)
{
    const int seasons = 4 + Asked("ROUNDS", 3);
    for (int season = 0; season < seasons; ++season) {
        SCOPED_TRACE(season);
        StoryModeProgressionData& before = Main();
        ASSERT_EQ(before.m_currentSeasonIndex, season);
        EXPECT_EQ(before.CurrentRivalChoiceValid(), season > 0);
        for (const auto& owned : Player().GetTopCharacters(3))
            EXPECT_FALSE(before.m_currentRivalData.GetReward(owned->m_character->m_eNames))
                << "the player's best wrestlers should be no rivals";
        if (season > 0) before.AssignRivalForNewSeason(season % 3);
        const SquadInfo rival = before.m_currentRival;
        const int length = before.m_currentSeasonLength;
        for (int episode = 0; episode < length; ++episode) {
            Restart();
            StoryModeProgressionData& story = Main();
            ASSERT_EQ(story.m_currentEpisodeIndex, episode);
            if (season > 0 && episode + 1 == length) {
                EXPECT_EQ(story.m_currentRival, rival);
                const NodeFight& last = story.Episode()->GetDifficulty(0)->Nodes.back().m_nodeFightList.front();
                EXPECT_TRUE(FightBase::GetFightTitle(last.m_fightType));
                EXPECT_EQ(last.m_opponentList.front().m_eName, rival.ID);
                const NodeFight& first = story.Episode()->GetDifficulty(0)->Nodes.front().m_nodeFightList.front();
                EXPECT_GE(RatingOf(last.m_opponentList.front()), RatingOf(first.m_opponentList.front()));
            }
            ASSERT_NO_FATAL_FAILURE(PassEpisode(story));
        }
    }
    EXPECT_TRUE(Player().m_activeBeltBonusList->GetActiveBelt(eGameMode::STORY_MODE)->IsActive());
}

TEST_F(Story, ComesBackAsItWasLeft)
{
    for (int step = 0; step < Asked("ROUNDS", 40); ++step) {
        SCOPED_TRACE(step);
        StoryModeProgressionData& story = Main();
        if (story.CurrentRivalChoiceValid()) story.AssignRivalForNewSeason(0);
        const std::string before = Progress();
        Restart();
        ASSERT_EQ(Progress(), before);
        ASSERT_TRUE(WinNode(Main(), Main().m_currentNodeIndex));
    }
}

// --- Tours

/// Returns all paths from a map's start to an end.
static std::vector<std::vector<int>> Ways(const EpisodeData& episode, int difficulty)
{
    const std::vector<EpisodeNode>& nodes = episode.m_difficulty[static_cast<size_t>(difficulty)].Nodes;
    std::vector<std::vector<int>> done, open{{0}};
    while (!open.empty()) {
        const std::vector<int> way = open.back();
        open.pop_back();
        const auto last = static_cast<size_t>(way.back());
        std::vector<int> next = nodes[last].m_childrenID;
        if (!episode.m_IsBranchNode && last + 1 < nodes.size()) next = {way.back() + 1};
        if (next.empty()) done.push_back(way);
        for (const int node : next) {
            open.push_back(way);
            open.back().push_back(node);
        }
    }
    return done;
}

/// The number of whole episodes, seasons and tours that were paid for since the last call.
static size_t TakePayments() { return std::exchange(MapPayments::UnshownOf(eGameMode::STORY_MODE), {}).titled.size(); }

/// A tour is complete once the player has taken each way through its maps, and pays for this only once. A map without a
/// fork has a single way; it pays as complete when the player has taken this way twice.
TEST_F(Story, ATourIsWholeOnceAllItsWaysWereTakenAndPaysForThatOnce)
{
    Stories().m_storyIndex = 0;
    constexpr int seasons = 2, episodes = 2, difficulties = 3, times = 3;
    int ways = 0;
    size_t payments = 0;
    for (int i = 0; i < seasons * episodes * difficulties * times; ++i) {
        const Place map{.season = i / episodes % seasons,
                        .episode = i % episodes,
                        .difficulty = i / (seasons * episodes) % difficulties};
        for (const auto& way :
             Ways(*Stories().GetStoryModeData()->GetEpisode(map.season, map.episode), map.difficulty)) {
            SCOPED_TRACE(testing::Message() << map.season << map.episode << map.difficulty << " way " << ++ways);
            ASSERT_TRUE(Stories().GetStoryModeData()->MoveTo(map));
            for (const int node : way) {
                const std::string before = Progress();
                Restart();
                ASSERT_EQ(Progress(), before);
                ASSERT_TRUE(WinNode(*Stories().GetStoryModeData(), node));
            }
            payments += TakePayments();
            // After every second path, a screen has shown the episode's end and forgets the finished episode.
            // Otherwise, the game forgets it at its next start.
            if (ways % 2 == 0) Stories().GetStoryModeData()->ResetProgressionPrev();
            if (ways % 2 == 1) Restart();
        }
    }
    const StoryModeProgressionData& tour = *Stories().GetStoryModeData();
    EXPECT_TRUE(tour.IsAllNodesCaptured());
    // one episode has a fork, and so a second way
    EXPECT_EQ(ways, seasons * episodes * difficulties * times + difficulties * times);
    EXPECT_EQ(payments, size_t{seasons * episodes * difficulties + 2 * seasons + 2});
}

// --- Generated seasons

/// The lowest rating that the opponents on this node may have, by the template from which the episode was made.
static float LeastAsked(const EpisodeData& episode, int difficulty, int node, float rating)
{
    const int number = Text::ToInt(episode.m_episodeName.substr(episode.m_episodeName.size() - 2)).value();
    const TemplateEpisodeData shape = *TemplateEpisodeData::LoadFromFile(number);
    float least = 1000.0f;
    for (const auto& fight :
         shape.m_difficulty.at(static_cast<size_t>(difficulty)).Nodes.at(static_cast<size_t>(node)).m_nodeFightList)
        least = std::min(least, fight.m_fightDiffPercentageMin);
    return rating * least / 100.0f;
}

TEST_F(Story, ABeginnerMeetsWeakerOnesFirst)
{
    const std::shared_ptr<COwnedCharacter> titan = Player().GetTopCharacters(1).at(0);
    while (Main().m_currentSeasonIndex == 0) {
        ASSERT_TRUE(WinNode(Main(), Main().m_currentNodeIndex));
        for (const OpponentData& opponent : game.m_currentFight->m_oppList) {
            const CharacterDetails& details = *opponent.m_characterDetails;
            EXPECT_LT(details.m_Health, titan->m_character->m_Health) << details.m_name;
            EXPECT_LT(details.m_Damage, titan->m_character->m_Damage) << details.m_name;
        }
    }
}

/// Opponents in generated seasons must be as strong as the player, whose team changes from beginners to the best
/// wrestlers.
TEST_F(Story, OpponentsOfMadeSeasonsAreAsStrongAsThePlayer)
{
    // `allowed`: how many times the wanted rating an opponent may have; `weakest`: wanted ratings below this one are
    // counted as this one, since the ratings of weak wrestlers lie far apart
    constexpr float allowed = 1.35f, weakest = 175.0f;
    const std::vector<std::shared_ptr<COwnedCharacter>> team = Player().GetTopCharacters(2);
    int episodes = 0, opponents = 0;
    float most = 0.0f;
    const auto check = [&](const EpisodeData& episode) {
        ++episodes;
        for (int i = 0; i < episode.GetValidDifficultyCount(); ++i)
            for (const EpisodeNode& node : episode.m_difficulty[static_cast<size_t>(i)].Nodes) {
                const float asked = node.HasFight()
                                        ? LeastAsked(episode, i, node.m_id, StoryEpisodes(Main()).GetTargetRating(i))
                                        : 0.0f;
                for (const NodeFight& fight : node.m_nodeFightList) {
                    EXPECT_EQ(node.HasFight(), !fight.m_opponentList.empty());
                    for (const OpponentData& opponent : fight.m_opponentList) {
                        const float part = opponent.m_characterDetails->m_CharRating / std::max(asked, weakest);
                        EXPECT_LE(part, allowed) << opponent.m_characterDetails->m_CharRating << " for " << asked;
                        most = std::max(most, part);
                        ++opponents;
                    }
                }
            }
    };
    const int seasons = 4 + Asked("ROUNDS", 20);
    while (Main().m_currentSeasonIndex < seasons && !HasFailure()) {
        StoryModeProgressionData& story = Main();
        if (story.m_currentEpisodeIndex == 0) {
            story.AssignRivalForNewSeason(0);
            const int rank = Random::Range(0, 3), level = Random::Range(0, 5);
            for (const auto& owned : team) owned->m_character->InitCharacterDetailsForRankAndLevel(rank, level);
        }
        if (story.IsDynamicEpisodeGenerationStarted()) check(*story.Episode());
        ASSERT_NO_FATAL_FAILURE(PassEpisode(story));
        story.ResetProgressionPrev();
    }
    std::printf("%d episodes, %d opponents, the strongest has %.2f of what was asked\n", episodes, opponents, most);
}

/// Men only fight men, so their opponents must suit the player's men, even if the women are much better. Such opponents
/// have few stars, since those with many are never weak.
TEST_F(Story, MenMeetTheirEqualsHoweverGoodTheWomenAre)
{
    const CharacterDetails& titan = *Player().GetOwnedCharacterDetails(eCharacterNames::Titan, eRarity::STAR_1);
    ASSERT_TRUE(Player().AddedCharactersToOwnedList(eCharacterNames::Juniper, eRarity::STAR_5, 1, ""));
    Player()
        .GetOwnedCharacterDetails(eCharacterNames::Juniper, eRarity::STAR_5)
        ->InitCharacterDetailsForMaxRankAndLevel();
    Player().CalculateTopCharactersAverage();
    EXPECT_GT(Player().m_averageRatingTopChars, 10.0f * titan.m_CharRating);
    const std::shared_ptr<EpisodeData> episode = StoryEpisodes(Main()).Generate(false, false);
    ASSERT_TRUE(episode);
    for (const EpisodeNode& node : episode->m_difficulty.front().Nodes)
        for (const NodeFight& fight : node.m_nodeFightList)
            for (const OpponentData& opponent : fight.m_opponentList)
                EXPECT_LT(opponent.m_characterDetails->m_CharRating, 2.5f * titan.m_CharRating);
}

/// A new version of the game adds seasons to the story. A player who has reached the end of the old seasons must be
/// able to go on with the new ones.
TEST_F(Story, ANewVersionAddsWhatItTellsBehindThePlayer)
{
    const std::shared_ptr<SeasonDataList> newer = SeasonDataList::LoadFromFile("SeasonList");
    const auto older = std::make_shared<SeasonDataList>();
    for (int i = 0; i < 2; ++i) older->m_seasons.push_back(std::make_shared<SeasonData>(*newer->GetSeason(i)));
    older->m_seasons.back()->m_episodes.pop_back();
    older->m_seasons.back()->m_episodeData.pop_back();
    StoryModeProgressionData story(StoryModeProgressionData::mainStory, older);
    for (int i = 0; i < 3; ++i) ASSERT_NO_FATAL_FAILURE(PassEpisode(story));
    ASSERT_EQ(story.m_currentSeasonLength, 2);
    for (int start = 0; start < 2; ++start) story.AddWritten(*newer);
    EXPECT_EQ(story.m_currentSeasonLength, 3);
    EXPECT_EQ(story.Story()->Count(), 4);
    for (int i = 0; i < 2; ++i) ASSERT_NO_FATAL_FAILURE(PassEpisode(story));
    EXPECT_EQ(story.m_currentSeasonIndex, 2);
    EXPECT_FALSE(story.IsDynamicEpisodeGenerationStarted());
}

// --- Damaged saves and changed tables

TEST_F(Story, HasTheToursThatThereAreHoweverManyATableCounts)
{
    const int tours = Stories().GetExtStoryCount();
    GameVariables::Instance().StoryModeConfig.ExtStoryCount = std::numeric_limits<int>::max();
    Restart();
    EXPECT_EQ(Stories().GetExtStoryCount(), tours);
}

/// Whatever a damaged save contains, the player must be able to go on.
TEST_F(Story, ADamagedStoryCostsNobodyAnother)
{
    for (int i = 0; i < 3; ++i) ASSERT_NO_FATAL_FAILURE(PassEpisode(Main()));
    const std::string story = Stories().PackStory().Text();
    Json good = Json::Object();
    Stories().PackProgression(good);
    const std::string tours = good["storyModeExt"].Text();
    for (int round = 0; round < Asked("ROUNDS", 100); ++round) {
        SCOPED_TRACE(round);
        std::string damaged = story, progress = good["storyMode"].Text();
        std::string& hit = round % 2 ? damaged : progress;
        for (int i = 0; i < 5; ++i)
            hit[static_cast<size_t>(Random::Range(0, static_cast<int>(hit.size())))] =
                static_cast<char>(Random::Range(32, 127));
        if (round % 5 == 0) hit.resize(hit.size() / 2);
        StoryModeManager& next = game.Make<StoryModeManager>();
        next.LoadStory(damaged);
        Json sections = Json::Object();
        sections.Set("storyMode", progress);
        sections.Set("storyModeExt", tours);
        next.LoadProgression(sections);
        next.Begin();
        Json kept = Json::Object();
        next.PackProgression(kept);
        EXPECT_EQ(kept["storyModeExt"].Text(), tours);
        ASSERT_TRUE(Main().Episode());
        ASSERT_TRUE(Main().CurrentMap());
        ASSERT_NO_FATAL_FAILURE(PassEpisode(Main()));
    }
}

/// A tour's save is damaged, and the game was closed before its screen had told of the last episode's end. The player
/// must be able to go on.
TEST_F(Story, ADamagedTourCanBePlayedOn)
{
    Stories().m_storyIndex = 0;
    ASSERT_TRUE(Stories().GetStoryModeData()->MoveTo({.season = 0, .episode = 0, .difficulty = 2}));
    ASSERT_NO_FATAL_FAILURE(PassEpisode(*Stories().GetStoryModeData()));
    Json good = Json::Object();
    Stories().PackProgression(good);
    for (int round = 0; round < Asked("ROUNDS", 100); ++round) {
        SCOPED_TRACE(round);
        std::string damaged = good["storyModeExt"].Text();
        for (int i = 0; i < 5; ++i)
            damaged[static_cast<size_t>(Random::Range(0, static_cast<int>(damaged.size())))] =
                "0123456789;&"[Random::Range(0, 12)];
        Json sections = good;
        sections.Set("storyModeExt", damaged);
        StoryModeManager& next = game.Make<StoryModeManager>();
        next.LoadProgression(sections);
        next.Begin();
        StoryModeProgressionData& tour = *next.GetStoryModeData(0);
        for (Place place = tour.GetPlace(); place.difficulty < 3; ++place.difficulty) {
            ASSERT_TRUE(tour.MoveTo(place));
            EXPECT_TRUE(tour.CurrentMap()->CanGoOn());
        }
    }
}

/// A save has the maps of the current season in one section, and the player's progress on them in another. If the
/// progress is missing, the player goes on with these maps.
TEST_F(Story, WithoutItsProgressGoesOnWhereItsMapsAre)
{
    while (Main().m_currentSeasonIndex == 0) ASSERT_NO_FATAL_FAILURE(PassEpisode(Main()));
    const std::string maps = Stories().PackStory().Text();
    StoryModeManager& next = game.Make<StoryModeManager>();
    ASSERT_TRUE(next.LoadStory(maps));
    next.Begin();
    const StoryModeProgressionData& story = *next.GetStoryModeData();
    EXPECT_EQ(story.m_currentSeasonIndex, 1);
    EXPECT_TRUE(story.Episode() && story.CurrentMap()->CanGoOn());
}

TEST_F(Story, ClosingTheGameInAFightLeavesTheFighterHurt)
{
    Team& team = Player().m_teamSystem->m_pveStoryTeam;
    const auto titan = Player().GetTopCharacters(1).front()->m_character;
    team.SetCharacterForSlot(titan, 0);
    team.SetHealthForSlot(400.0f, 0);
    UnFinishedFightData noted, found;
    noted.AddSquad({.ID = titan->m_eNames, .Rarity = titan->m_characterRarity}, eGameMode::STORY_MODE);
    found.Load(noted.Pack());
    // a fight that was left costs the wrestlers health at the next start of the game, but not again at the one after it
    for (int start = 0; start < 2; ++start) found.UpdateCharactersForUnFinishedFights();
    EXPECT_FLOAT_EQ(team.m_characterSlots[0].m_SlotHealth, 200.0f);
    EXPECT_EQ(found.m_forceKillCountInCurrentSession, 1);
    EXPECT_EQ(found.Pack(), "1^0^0^");
}
