/*
 * Checks how leagues that come from a backend are accepted, merged, translated and led through
 * their states. Hour() builds a one-hour league, the tests alter it, and AddLeague() turns it into
 * a shared object or refuses it. The current time is handed to the calls as a number, so the
 * results don't depend on the machine's clock. Update() then moves the leagues already known
 * through their states and raises an event on a change.
 */
#include "backend/QV_Leagues.h"
#include "backend/VXLeague.h"
#include "engine/data/Texts.h"

#include <gtest/gtest.h>

using enum QV_LeagueStatus;

namespace {

// Times are in seconds: 3600 of them make up the hour.
constexpr int64_t start = 1'700'000'000, end = start + 3600;

/// A league of one hour, with one leaderboard on which the player has a place.
VXLeague Hour(const std::string& id = "L1")
{
    // The configuration is untidy: "Platform" has a capital, " mode " has spaces around it,
    // numbers are written as strings, and the lists contain a plain text and an empty object. The
    // tests below expect the usable values to be found all the same.
    const Result<Json> configs = Json::Parse(R"({
        "Platform": [{"game_id": "wrestling", "device": "NONE"}],
        "leaderboards": ["no board", {"lb_id": "points", "lb_description": "progress", "lb_params": [],
            "lb_field": "league_scores['pts']", "lb_save_order": "add", "total_entries": 21, "total_score": "1.5",
            "user_rank": {"rank_global": 4, "score": "250"}}],
        "custom": [{" mode ": "PVE_EVENT"}, {}],
        "segmentation": [{"user": {"segment_size": "50"}}]})");
    EXPECT_TRUE(configs);
    return {.id = id,
            .name = "An hour",
            .startTimeStamp = start,
            .endTimeStamp = end,
            .remaining = 3600,
            .configs = *configs};
}

TEST(Leagues, StatusFollowsTheBackendAndTheClock)
{
    // With 3600 seconds remaining, the clock decides: the start itself already counts as Started
    // and the end itself as Completed. `notBegun` keeps a league UpComing even five seconds after
    // its start, while `over` completes it once the start has passed, not before.
    const struct
    {
        double remaining;
        int64_t now;
        QV_LeagueStatus status;
    } cases[] = {{3600, start - 1, UpComing},
                 {3600, start, Started},
                 {3600, end, Completed},
                 {VXLeague::notBegun, start + 5, UpComing},
                 {VXLeague::over, start - 5, UpComing},
                 {VXLeague::over, start + 5, Completed}};
    for (const auto& each : cases) {
        VXLeague league = Hour();
        league.remaining = each.remaining;
        EXPECT_EQ(QV_League::GetStatus(league, each.now), each.status) << each.remaining << " at " << each.now - start;
    }
}

TEST(Leagues, KeepWhatIsKnownOfABoardWhenTheyComeAgain)
{
    QV_Leagues leagues;
    const QV_Leagues::League league = leagues.AddLeague(Hour(), start + 10);
    ASSERT_TRUE(league);
    // The text "no board" in the list is skipped, which leaves one board.
    ASSERT_EQ(league->leaderboardConfigs.size(), 1u);
    EXPECT_TRUE(league->bIsEligible); // the player already has a place on the league's leaderboard
    EXPECT_TRUE(league->IsGroupingBased());
    EXPECT_EQ(league->customConfigs.front()["mode"].Text(), "PVE_EVENT");
    QV_LeaderboardConfig& board = league->leaderboardConfigs.front();
    EXPECT_EQ(board.scoreParam(), "pts");
    EXPECT_EQ(board.totalScore, 1.5);
    // A rank of 4 and a score of 250 that come with the league don't count as having played.
    EXPECT_FALSE(board.you->DidPlayed());
    board.gameScores = QV_GameScores{.id = "points"};

    VXLeague again = Hour();
    // The board "points" moves from first to second place and comes without rank or total, so what
    // is known of it has to be matched by id, not by position.
    again.configs = *Json::Parse(R"({"leaderboards": [{"lb_id": "other"}, {"lb_id": "points"}]})");
    // The league known already is updated in place, so those who hold it see the new boards.
    EXPECT_EQ(leagues.AddLeague(again, start + 20), league);
    EXPECT_EQ(leagues.All().size(), 1u);
    EXPECT_FALSE(league->leaderboardConfigs[0].you);
    EXPECT_EQ(league->leaderboardConfigs[1].you->score, 250.0);
    EXPECT_TRUE(league->leaderboardConfigs[1].gameScores);
}

TEST(Leagues, AreCalledAsThePlayersLanguageHasThem)
{
    VXLeague league = Hour();
    league.description = "Of many";
    Json texts = Json::Object(), block = Json::Object();
    texts.Set("name", "Eine Stunde");
    // An empty translation counts as none: the description stays "Of many" below.
    texts.Set("description", "");
    block.Set("German", texts);
    league.configs.Set("localization", Json::List()).Add(block);
    league.configs.Set("platform", *Json::Parse(R"([{"game_id": "any"}])"));
    QV_Leagues leagues;
    const QV_Leagues::League known = leagues.AddLeague(league, start);
    ASSERT_TRUE(known);
    EXPECT_EQ(known->name, league.name);
    ASSERT_TRUE(Texts::SetLanguage("German")); // the player changes the language while the game runs
    EXPECT_EQ(known->name + ": " + known->description, "Eine Stunde: Of many");
    // The language is set for the whole program, so it would stay German for the tests that
    // follow.
    Texts::SetLanguage("English");
}

TEST(Leagues, AreRefusedUnlessTheyAreMeantForThePlayer)
{
    QV_Leagues leagues;
    for (const char* id : {"", "QV", "QVNull"}) EXPECT_FALSE(leagues.AddLeague(Hour(id), start)) << id;
    VXLeague elsewhere = Hour();
    elsewhere.configs = *Json::Parse(R"({"platform": [{"game_id": "wrestling", "device": "Phone"}]})");
    EXPECT_FALSE(leagues.AddLeague(elsewhere, start));
    // The same league is accepted once game and device fit; "phone" matches "Phone", so case
    // doesn't matter.
    leagues.game = "wrestling";
    leagues.device = "phone";
    EXPECT_TRUE(leagues.AddLeague(elsewhere, start));

    VXLeague played = Hour("L2");
    played.configs = Json();
    EXPECT_FALSE(leagues.AddLeague(played, start));
    // A league without configuration is refused until its id is among the past leagues, which also
    // makes the player eligible.
    leagues.pastLeagues.insert("L2");
    EXPECT_TRUE(leagues.AddLeague(played, start)->bIsEligible);
}

TEST(Leagues, BeginAndEndWhileTheGameRuns)
{
    QV_Leagues leagues;
    std::vector<QV_LeagueStatus> before;
    const Connection changes =
        leagues.OnLeagueStatusChangedEvent.Connect([&](const auto& league, QV_LeagueStatus status) {
            // The event carries the status from before the change: the first one heard is
            // UpComing, although the league has just started.
            before.push_back(status);
            leagues.AddLeague(Hour(league->id + "+"), start); // a handler may add leagues while the event is raised
        });
    const QV_Leagues::League league = leagues.AddLeague(Hour(), start - 60);
    // Before the start, the remaining time counts down to the start; afterwards to the end. Both
    // are moved back by `timeOffsetSec`.
    EXPECT_EQ(league->TimeRemaining(start - 60), 60 + QV_League::timeOffsetSec);
    leagues.Update(start + 5); // the league begins half a minute late, to allow for clocks that differ
    EXPECT_EQ(league->Status(), UpComing);
    leagues.Update(start + 31);
    EXPECT_EQ(league->Status(), Started);
    // 3600 s of play plus the offset of 30 s, less the 3600 s that have passed.
    EXPECT_EQ(league->TimeRemaining(end), 30);
    EXPECT_TRUE(league->leaderboardConfigs.front().you);
    leagues.Update(end + 31);
    EXPECT_EQ(league->Status(), Completed);
    EXPECT_EQ(league->TimeRemaining(end + 31), 0);
    EXPECT_FALSE(league->leaderboardConfigs.front().you); // a rank from before the end isn't final
    leagues.Update(start);                                // setting the clock back must not open the league again
    EXPECT_EQ(league->Status(), Completed);
    EXPECT_EQ(before.front(), UpComing);
}

}
