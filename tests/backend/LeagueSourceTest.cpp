#include "backend/LeagueSource.h"

#include "backend/QV_LeagueGroup.h"
#include "game/GameManager.h"
#include "support/ClanPlayers.h"

#include <gtest/gtest.h>

namespace {

constexpr int64_t day = 86400, first = 1'700'000'000;

class PackagedLeagues : public testing::Test
{
protected:
    PackagedLeagues() { Begin(source); }
    static void Begin(LeagueSource& of)
    {
        const Result<Json> calendar = Json::Parse(R"([
            {"id": "Week", "first": 1700000000, "everyHours": 168, "lastsHours": 24, "rivalScore": 1000,
             "configs": {"platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points"}]}},
            {"id": "Overlaps", "first": 1700000000, "everyHours": 24, "lastsHours": 25},
            "nothing", {}])");
        of.calendar.Set(*calendar);
    }
    std::string Status(const LeagueSource& of) const
    {
        std::string all;
        for (const auto& league : of.leagues.All()) all += league->id + " " + EnumText(league->Status()) + ";";
        return all;
    }

    LeagueSource source;
};

TEST_F(PackagedLeagues, AreTheSameAtEachStart)
{
    source.Update(first + 5);
    EXPECT_EQ(Status(source), "Week_0 Started;Week_1 UpComing;");
    LeagueSource later;
    Begin(later);
    later.Update(first + 7 * day + 60);
    source.Update(first + 7 * day + 60); // `source` has run on since the first week, while `later` has just started
    EXPECT_EQ(Status(later), "Week_1 Started;Week_2 UpComing;");
    EXPECT_EQ(Status(source), Status(later));
    source.Update(first + 5); // as if the clock had been ahead and were put back
    EXPECT_EQ(Status(source), "Week_1 UpComing;Week_2 UpComing;Week_0 Started;");
}

TEST_F(PackagedLeagues, DontBeginOnceTheyAreOver)
{
    source.Update(first + 5);
    source.Update(first + 8 * day + 60); // the device has slept
    EXPECT_EQ(Status(source), "Week_1 Completed;Week_2 UpComing;") << "for a day, screens still tell of it";
}

TEST_F(PackagedLeagues, KeepThePlayersPoints)
{
    source.Update(first + 5);
    EXPECT_FALSE(source.AddScore("Week_0", "Week_0:points", 5)); // the player doesn't take part yet
    EXPECT_FALSE(source.Join("Week_1"));                         // the league hasn't begun
    ASSERT_TRUE(source.Join("Week_0"));
    EXPECT_EQ(source.AddScore("Week_0", "Week_0:points", 300), 300.0);
    EXPECT_EQ(source.AddScore("Week_0", "Week_0:points", 700), 1000.0);
    EXPECT_FALSE(source.AddScore("Week_0", "other", 700));

    LeagueSource restarted;
    Begin(restarted);
    ASSERT_TRUE(restarted.Load(*Json::Parse(source.Pack().Write())));
    restarted.Update(first + 3 * day); // long after the end, the player can still read their result
    EXPECT_EQ(Status(restarted), "Week_1 UpComing;Week_0 Completed;");
    EXPECT_FALSE(restarted.AddScore("Week_0", "Week_0:points", 1));
    const QV_GameScores* scores = restarted.FetchScores("Week_0", "Week_0:points", first + 3 * day);
    ASSERT_TRUE(scores);
    EXPECT_EQ(scores->you->score, 1000.0);
    EXPECT_EQ(scores->you->rank, 1);
    EXPECT_TRUE(scores->you->DidPlayed());

    restarted.ForgetOldLeagues(first + 20 * day);
    EXPECT_TRUE(restarted.IsLeaguePlayed("Week_0"));
    restarted.ForgetOldLeagues(first + 40 * day);
    EXPECT_FALSE(restarted.IsLeaguePlayed("Week_0"));
}

TEST_F(PackagedLeagues, RunOnAsTheyBeganWhateverTheCalendarSaysSince)
{
    source.Update(first + 5);
    ASSERT_TRUE(source.Join("Week_0"));
    source.Update(first + 6);
    LeagueSource changed;
    Json calendar = Json::List();
    calendar.Add(*Json::Parse(R"({"id": "Week", "first": 1700000000, "everyHours": 12, "lastsHours": 2,
        "configs": {"platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points"}]}})"));
    changed.calendar.Set(calendar);
    ASSERT_TRUE(changed.Load(*Json::Parse(source.Pack().Write())));
    changed.Update(first + day - 60);
    EXPECT_EQ(Status(changed), "Week_2 UpComing;Week_0 Started;");
    changed.Update(first + day + 60);
    EXPECT_EQ(changed.leagues.GetLeague("Week_0")->Status(), QV_LeagueStatus::Completed);

    changed.Leave("Week_0");
    calendar = Json::List();
    calendar.Add(*Json::Parse(R"({"id": "Week", "first": 1700172800, "everyHours": 24, "lastsHours": 24,
        "configs": {"platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points"}]}})"));
    LeagueSource anew; // the new calendar counts from another day, so its first league is a new one for the player
    anew.calendar.Set(calendar);
    ASSERT_TRUE(anew.Load(*Json::Parse(changed.Pack().Write())));
    anew.Update(first + 2 * day + 60);
    EXPECT_EQ(Status(anew), "Week_0 Started;Week_1 UpComing;");
}

TEST_F(PackagedLeagues, HaveRivalsWhoGatherPoints)
{
    source.Update(first + 5);
    std::map<std::string, double> before;
    for (int64_t time : {int64_t{0}, day / 4, day / 2, day, 2 * day}) {
        const QV_GameScores* scores = source.FetchScores("Week_0", "Week_0:points", first + time);
        ASSERT_TRUE(scores);
        EXPECT_FALSE(scores->you);
        EXPECT_EQ(scores->global.size(), static_cast<size_t>(LeagueCalendar::rivals));
        for (const QV_GameScore& rival : scores->global) {
            EXPECT_GE(rival.score, before[rival.userName]) << rival.userName << " at " << time;
            EXPECT_LE(rival.score, time == 0 ? 0.0 : 1000.0);
            before[rival.userName] = rival.score;
        }
    }
    EXPECT_GT(source.FetchScores("Week_0", "Week_0:points", first + day)->global.front().score, 500.0);
}

/// A leaderboard with hundreds of players at a server, including the packaged league's made-up rivals.
class BoardsOfAll : public ClanPlayers
{
protected:
    static constexpr int others = 300;
    static constexpr const char *league = "Week_0", *board = "Week_0:points";

    void SetUp() override
    {
        ClanPlayers::SetUp();
        for (int i = 1; i <= others; ++i) {
            const std::string name = "P" + std::to_string(i);
            server.AddPlayer({.attributes = Json::Members{{"username", name}}});
            Tell(server, "scores/profile/username/" + name + "/set",
                 {{"points", std::to_string(10 * i)}, {"league_id", league}});
        }
    }
    /// Returns the player's points on the server's board.
    double Known()
    {
        return Ask(server,
                   "leaderboards/user/username/Oak?lb_id=Week_0%3Apoints")["leaderboards"]["score"]["you"]["score"]
            .Double();
    }
    /// Begins a league that runs until `end`.
    static void Begin(LeagueSource& source, int64_t end)
    {
        Json entry = *Json::Parse(R"({"id": "Week", "everyHours": 168, "lastsHours": 24, "rivalScore": 1000,
            "configs": {"platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points"}]}})");
        entry.Set("first", end - day);
        source.calendar.Set(Json::Items{entry});
        source.Update(GameManager::TimeInSeconds());
    }
    /// Lets the player join the league and win points, and waits until the server has received these.
    static void Win(LeagueSource& source, int64_t end, double points)
    {
        Begin(source, end);
        ASSERT_TRUE(source.Join(league));
        EXPECT_EQ(source.AddScore(league, board, points), points);
        ASSERT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
    }
    static bool Comes(LeagueSource& source)
    {
        std::optional<bool> hasCome;
        const Connection hears = source.OnBoardEvent.Connect([&](const auto&, bool isThere) { hasCome = isThere; });
        return source.RefreshStandings(league, board) && RunFramesUntil([&] { return hasCome.has_value(); }) &&
               *hasCome;
    }
};

TEST_F(BoardsOfAll, TellThePlayersTruePlace)
{
    Play("Oak");
    LeagueSource source;
    const int64_t end = GameManager::TimeInSeconds() + 60;
    Win(source, end, 905.0);
    ASSERT_TRUE(Comes(source));
    const QV_GameScores& scores = *source.FetchScores(league, board, end);

    LeagueSource alone;
    Begin(alone, end);
    const std::vector<QV_GameScore> rivals = alone.FetchScores(league, board, end)->global;
    const auto ahead = std::ranges::count_if(rivals, [](const QV_GameScore& one) { return one.score >= 905.0; });
    ASSERT_TRUE(scores.you);
    EXPECT_EQ(scores.you->rank, 210 + 1 + ahead);
    EXPECT_EQ(scores.totalEntries, others + 1 + LeagueCalendar::rivals);
    EXPECT_EQ(scores.global.front().userName, "P300");
    ASSERT_TRUE(scores.global.front().user);
    EXPECT_EQ(scores.global.size(), 10u);
    std::string near;
    for (const QV_GameScore& one : scores.nearBy)
        if (!one.userName.starts_with("Bot")) near += (one.DidPlayed() ? "you" : one.userName) + " ";
    EXPECT_EQ(near, "P95 P94 P93 P92 P91 you P90 P89 P88 P87 P86 ");

    // no new ranks have come from the server since, so the game estimates the player's rank
    (void)source.AddScore(league, board, 100);
    EXPECT_EQ(source.FetchScores(league, board, end)->you->score, 1005.0);
    EXPECT_LE(source.FetchScores(league, board, end)->you->rank, 205 + 1 + ahead);
}

/// The servers were restored from a copy that was made before the player won points. The game must report these again.
TEST_F(BoardsOfAll, HearOfPointsThatTheirServerHasLost)
{
    Play("Oak");
    LeagueSource source;
    Win(source, GameManager::TimeInSeconds() + 60, 905.0);
    Backend::Instance()->UpdateProfileScores(Backend::userName, {{"points", "5"}}, league, {});
    ASSERT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
    ASSERT_EQ(Known(), 5.0);
    ASSERT_TRUE(Comes(source));
    EXPECT_TRUE(RunFramesUntil([&] {
        source.Update(GameManager::TimeInSeconds());
        return Known() == 905.0;
    }));
}

TEST_F(BoardsOfAll, ComeWithNewLeaguesThoughTheServersClockIsPutBack)
{
    Play("Oak");
    LeagueSource source;
    const int64_t now = GameManager::TimeInSeconds();
    for (const int64_t time : {now, now - 3600})
        EXPECT_TRUE(Hears(Backend::OnGetRunningLeaguesSuccessEvent, [&] { source.Update(time); })) << now - time;
}

/// All games ask for news at the end of a league, so each must ask only once, even if several leagues end.
TEST_F(BoardsOfAll, AskForNewsOnceHoweverManyLeaguesEnd)
{
    Play("Ann"); // games wait for a time that depends on the player's name; Ann's waits for only a second
    LeagueSource source;
    Json::Items days;
    for (int i = 0; i < 20; ++i) {
        Json entry =
            *Json::Parse(R"({"everyHours": 48, "lastsHours": 24, "configs": {"platform": [{"game_id": "any"}]}})");
        entry.Set("id", "Day" + std::to_string(i));
        entry.Set("first", GameManager::TimeInSeconds() + 60 - day);
        days.push_back(entry);
    }
    source.calendar.Set(days);
    source.Update(GameManager::TimeInSeconds());
    const auto questions = [&] { return server.Requests("/v1/app/kravix/notifications/username/Ann").size(); };
    const size_t before = questions();
    ServerClock::now += 100.0; // long after the league's end, when it takes no more points
    const auto haveCome = [&](size_t count) {
        return [&, count] {
            source.Update(GameManager::TimeInSeconds());
            return questions() >= before + count;
        };
    };
    EXPECT_TRUE(RunFramesUntil(haveCome(1)));
    EXPECT_FALSE(RunFramesUntil(haveCome(2), 1.0));
}

/// Neither the player nor made-up rivals belong on a leaderboard of alliances.
TEST_F(BoardsOfAll, LeavePlayersOutWhereTheyRankAlliances)
{
    Play("Oak");
    LeagueSource source;
    Json entry = *Json::Parse(R"({"id": "War", "everyHours": 168, "lastsHours": 24, "rivalScore": 1000, "configs": {
        "platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "alliance", "lb_target": "groups:clan"}]}})");
    entry.Set("first", GameManager::TimeInSeconds() - 3600);
    source.calendar.Set(Json::Items{entry});
    source.Update(GameManager::TimeInSeconds());
    ASSERT_TRUE(source.Join("War_0"));
    const std::string board = "War_0:alliance";
    (void)source.AddScore("War_0", board, 905);
    const QV_GameScores* scores = source.FetchScores("War_0", board, GameManager::TimeInSeconds());
    ASSERT_TRUE(scores);
    EXPECT_FALSE(scores->you);
    EXPECT_TRUE(scores->global.empty());
}

/// Points won without a network reach the server later, even after the league's end. The place is final only then.
TEST_F(BoardsOfAll, WaitForThePlayersPoints)
{
    Play("Oak");
    End(); // disconnects from the server
    const int64_t end = GameManager::TimeInSeconds() + 3;
    LeagueSource before;
    Begin(before, end);
    ASSERT_TRUE(before.Join(league));
    (void)before.AddScore(league, board, 5000);
    EXPECT_FALSE(before.IsFinal(*before.leagues.GetLeague(league), board, end + 60));

    Hear(Backend::OnAsyncSuccessEvent, [] { Backend::Init(); });
    Hear(Backend::OnLoginSuccessEvent, [] { Manager().Login("Oak", QV_Login_Type::UserName, {}); });
    ServerClock::now += 100.0;
    LeagueSource later;
    ASSERT_TRUE(later.Load(before.Pack()));
    Begin(later, end);
    const QV_League& over = *later.leagues.GetLeague(league);
    ASSERT_TRUE(RunFramesUntil([&] {
        later.Update(GameManager::TimeInSeconds());
        return later.IsFinal(over, board, GameManager::TimeInSeconds());
    }));
    EXPECT_EQ(Known(), 5000.0);
    EXPECT_EQ(later.FetchScores(league, board, end)->you->rank, 1);
    EXPECT_EQ(later.Pack()[league]["told"].Text(), "Oak");
}

/// Some games look at the leaderboard before the last points of others have arrived, up to half a minute after the end.
/// They must show the final place later.
TEST_F(BoardsOfAll, TellThePlaceOnceTheLastPointsOfOthersAreThere)
{
    Play("Oak");
    LeagueSource source;
    const int64_t end = GameManager::TimeInSeconds() + 60;
    Win(source, end, 5000.0);
    ServerClock::now += 65.0;
    ASSERT_TRUE(Comes(source));
    ASSERT_EQ(source.FetchScores(league, board, end)->you->rank, 1);
    const auto isFinal = [&] {
        return source.IsFinal(*source.leagues.GetLeague(league), board, GameManager::TimeInSeconds());
    };
    ServerClock::now += 26.0;
    EXPECT_FALSE(isFinal()) << "what others have won just now is on its way";
    Tell(server, "scores/profile/username/P1/set", {{"points", "6000"}, {"league_id", league}});
    ServerClock::now += 30.0;
    ASSERT_TRUE(RunFramesUntil(isFinal));
    EXPECT_EQ(source.FetchScores(league, board, end)->you->rank, 2);
}

/// Eight days after the end, the server can't be reached. The last known place counts, also one that the save has. If
/// the server has never told any, the player isn't first: the game waits.
TEST_F(BoardsOfAll, GiveNobodyAPlaceThatNoServerHasTold)
{
    Play("Oak");
    LeagueSource source;
    const int64_t end = GameManager::TimeInSeconds() + 60, later = end + 8 * day;
    Win(source, end, 905.0);
    const auto isFinal = [&](const Json& saved) {
        LeagueSource again;
        EXPECT_TRUE(again.Load(saved));
        Begin(again, end);
        again.Update(later);
        const bool is = again.IsFinal(*again.leagues.GetLeague(league), board, later + 61);
        if (is) EXPECT_GT(again.FetchScores(league, board, end)->you->rank, 210);
        return is;
    };
    const Json unseen = source.Pack();
    ASSERT_TRUE(Comes(source));
    server.StandBetween([](const auto&, const auto&) { return StandInReply{.status = 502}; });
    EXPECT_FALSE(isFinal(unseen));
    EXPECT_TRUE(isFinal(source.Pack()));
}

TEST_F(BoardsOfAll, TellTheTruePlaceTwoSeasonsLater)
{
    Play("Oak");
    LeagueSource source;
    const int64_t end = GameManager::TimeInSeconds() + 60;
    Win(source, end, 5.0);
    ServerClock::now += 56.0 * day;
    source.Update(GameManager::TimeInSeconds());
    ASSERT_TRUE(RunFramesUntil(
        [&] { return source.IsFinal(*source.leagues.GetLeague(league), board, GameManager::TimeInSeconds()); }));
    EXPECT_GT(source.FetchScores(league, board, end)->you->rank, others);
}

/// Each group has three players, and seven have joined before this one. The game may show only the player's own group.
TEST_F(BoardsOfAll, MayShowThePlayersGroupOnly)
{
    Json circle = *Json::Parse(R"({"id": "Circle", "lastsHours": 24, "configs": {"platform": [{"game_id": "any"}],
        "segmentation": [{"user": {"segment_size": 3}}], "leaderboards": [{"lb_id": "points",
        "lb_description": "points", "lb_params": ["user.segment.segment_id"]}]}})");
    circle.Set("first", GameManager::TimeInSeconds() - 3600);
    server.SetLeagues(Json::Items{circle});
    for (int i = 1; i <= 7; ++i) {
        const std::string name = "P" + std::to_string(i);
        Tell(server, "leagues/Circle/join", {{"mode", "username"}, {"id", name}});
        Tell(server, "scores/profile/username/" + name + "/set", {{"points", "50"}, {"league_id", "Circle"}});
    }
    std::string group;
    for (int start = 0; start < 2; ++start) {
        Play("Oak");
        LeagueSource& source = LeagueSource::Current(); // the game's leagues, to which this object adds the servers'
        if (start > 0) source.leagues.GetLeague("Circle")->groupInfo.reset();
        const auto update = [&] { source.Update(GameManager::TimeInSeconds()); };
        ASSERT_TRUE(RunFramesUntil([&] { return update(), source.leagues.GetLeague("Circle"); }));
        const QV_Leagues::League league = source.leagues.GetLeague("Circle");
        ASSERT_TRUE(source.Join("Circle"));
        const std::string points = league->leaderboardConfigs.front().id;
        EXPECT_EQ(source.FetchScores("Circle", points, 0), nullptr)
            << "there should be no scores before the player's group is known";
        if (start == 0) EXPECT_EQ(source.AddScore("Circle", points, 40), 40.0);
        ASSERT_TRUE(RunFramesUntil([&] { return update(), league->groupInfo && !Backend::IsBusy(); }));
        (void)source.RefreshStandings("Circle", points);
        ASSERT_TRUE(RunFramesUntil([&] { return !Backend::IsBusy(); }));
        const QV_GameScores& scores = *source.FetchScores("Circle", points, GameManager::TimeInSeconds());
        EXPECT_EQ(scores.totalEntries, 2);
        EXPECT_EQ(scores.you->rank, 2);
        if (start > 0) EXPECT_EQ(league->groupInfo->id, group) << "the player should stay in the same group";
        group = league->groupInfo->id;
    }
}

/// If a league ranks alliances, the player's points must count for the alliance that the player is in.
TEST_F(BoardsOfAll, CountPointsForThePlayersPresentAlliance)
{
    Json brawl = *Json::Parse(R"({"id": "Brawl", "lastsHours": 24, "configs": {"platform": [{"game_id": "any"}],
        "leaderboards": [{"lb_id": "all", "lb_target": "groups:clan", "lb_field": "league_scores['x11']"},
                         {"lb_id": "members", "lb_params": ["user.groups.clan.id"], "lb_field": "league_scores['x11']"}]}})");
    brawl.Set("first", GameManager::TimeInSeconds() - 3600);
    server.SetLeagues(Json::Items{brawl});
    Play("Oak");
    LeagueSource& source = LeagueSource::Current();
    const auto update = [&] { source.Update(GameManager::TimeInSeconds()); };
    ASSERT_TRUE(RunFramesUntil([&] { return update(), source.leagues.GetLeague("Brawl"); }));
    ASSERT_TRUE(source.Join("Brawl"));
    const std::string members = source.leagues.GetLeague("Brawl")->leaderboardConfigs.back().id;
    const auto stands = [&](double points) {
        return RunFramesUntil([&] {
            update();
            const Json board = ::Ask(server, "leaderboards/user/username/Oak?lb_id=Brawl%3Aall")["leaderboards"];
            return board["score"]["you"]["score"].Double() == points;
        });
    };
    EXPECT_FALSE(source.AddScore("Brawl", members, 7)) << "the player is in no alliance that could get the points";
    Found("Forest");
    EXPECT_EQ(source.AddScore("Brawl", members, 40), 40.0);
    EXPECT_TRUE(stands(40));
    Hear(Backend::OnLeaveClanSuccessEvent, [] { Manager().clans.LeaveClan({}); });
    Found("Harbour");
    EXPECT_EQ(source.AddScore("Brawl", members, 5), 5.0);
    EXPECT_TRUE(stands(5));
}

/// The servers send their leagues only a moment after the game has started. Points must still be read then.
TEST_F(BoardsOfAll, HearOfPointsThoughTheGameBeginsWithoutItsLeagues)
{
    Json brawl = *Json::Parse(R"({"id": "Brawl", "lastsHours": 24, "configs": {"platform": [{"game_id": "any"}],
        "leaderboards": [{"lb_id": "ranked", "lb_field": "league_scores['x10']"}]}})");
    brawl.Set("first", GameManager::TimeInSeconds() - 3600);
    server.SetLeagues(Json::Items{brawl});
    Play("Oak");
    LeagueSource& source = LeagueSource::Current();
    ASSERT_TRUE(source.Load(*Json::Parse(R"({"Brawl": {"Brawl:ranked": 70}})")));
    EXPECT_TRUE(RunFramesUntil([&] {
        source.Update(GameManager::TimeInSeconds());
        return server.Player("Oak")["league_scores"]["Brawl"]["x10"].Double() == 70.0;
    }));
}

}
