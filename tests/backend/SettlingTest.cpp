// Leagues that end while games can't reach the servers.
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "support/servers/ServerCalls.h"

#include <gmock/gmock.h>

namespace {

using Servers::GameLine;
using Servers::Reach;

struct Silence
{
    const char* what;
    std::vector<std::pair<const char*, double>> asked; // devices, and the minute in which each asks
    Reach expected;
};

class GameLineTest : public testing::TestWithParam<Silence>
{};

/// A cup for one hour. Ann has 50 points in it, and Bo 30.
class Settling : public testing::Test
{
protected:
    void SetUp() override
    {
        Json cup = Json::Members{{"id", "Cup"}, {"first", start.UnixSeconds()}, {"lastsMinutes", 60}}, cage = cup;
        cage.Set("id", "Cage");
        cage.Set("lastsMinutes", 70);
        cage.Set("configs", *Json::Parse(R"({"custom": [{"mode": "VEXHOLD", "extra": {"VexholdTimeSplit":
            {"Selection": "15", "QuarterFinals": "15", "SemiFinals": "15", "Finals": "15", "Results": "10"}}}]})"));
        ASSERT_TRUE(Files::Write(folder / "shared/leagues.json", Json(Json::Items{cup, cage}).Write()));
        Start();
        for (const char* who : {"Ann", "Bo"}) Tell(*server, std::string("profile/username/") + who + "/new", {}, who);
        Win("Ann", 50);
        Win("Bo", 30);
    }
    void TearDown() override { DateTime::SetClock({}); }
    void Start() { server = std::make_unique<BackendServer>(ServerOptions{.folder = folder.Path()}); }
    void Stop() { server.reset(); }
    void Close() { ASSERT_TRUE(Files::Write(folder / "maintenance", "")); }
    void Open() { ASSERT_TRUE(Files::Delete(folder / "maintenance")); }

    /// Goes to a moment in seconds after the cup's end.
    void GoTo(int second)
    {
        const DateTime now = DateTime::FromUnixSeconds(static_cast<double>(start.UnixSeconds() + 3600 + second));
        DateTime::SetClock([now] { return now; });
    }
    std::string Win(const std::string& who, int points)
    {
        return ErrorOf(Tell(*server, "scores/profile/username/" + who + "/set",
                            {{"league_id", "Cup"}, {"points", std::to_string(points)}}, who));
    }
    /// The player's place as the servers tell it: "1", with "?" while it may change.
    std::string PlaceOf(const std::string& who)
    {
        const Json board = Board("user/username/" + who + "?~reads_final=1&lb_id=Cup%3Apoints", who);
        return std::to_string(board["you"]["rank_global"].Int()) + (board["is_final"].Bool(true) ? "" : "?");
    }
    /// The player's place as an older game reads it, which takes every place after the end for the final one; 0 if the
    /// game must ask again, since it can't read the answer.
    int PlaceInOlderGame(const std::string& who)
    {
        return Board("user/username/" + who + "?lb_id=Cup%3Apoints", who)["you"]["rank_global"].Int();
    }
    Json Board(const std::string& asked, const std::string& who)
    {
        const Json reply = ::Ask(*server, "leaderboards/" + asked, who);
        EXPECT_TRUE(reply.Has("leaderboards") || reply.IsNull())
            << "older games would take " << reply.Write() << " for an empty board";
        return reply["leaderboards"]["score"];
    }

    const DateTime start = DateTime::UtcNow();
    const TemporaryFolder folder;
    std::unique_ptr<BackendServer> server;
};

}

TEST_P(GameLineTest, WasDeadIfSeveralHaveFallenSilentAtOnce)
{
    const Silence& silence = GetParam();
    GameLine line;
    for (const auto& [device, minute] : silence.asked) {
        (void)line.HeardUntilNow();
        line.Hear(device, false, minute * 60.0);
    }
    EXPECT_EQ(line.HeardUntilNow(), silence.expected);
    EXPECT_EQ(line.HeardUntilNow(), std::nullopt) << "nobody has asked anything since";
}

INSTANTIATE_TEST_SUITE_P(
    Several, GameLineTest,
    testing::Values(
        Silence{"DeadLine", {{"Ann", 0.0}, {"Bo", 0.4}, {"Ann", 0.5}, {"Bo", 10.0}}, Reach::WasSilent},
        Silence{"DeadLineWhileBoFought", {{"Bo", 0.0}, {"Ann", 3.5}, {"Ann", 4.0}, {"Ann", 60.0}}, Reach::WasSilent},
        Silence{"NobodyAskedForAMoment", {{"Ann", 0.0}, {"Bo", 0.1}, {"Ann", 0.9}}, Reach::Open},
        Silence{"AnnWasAlone", {{"Bo", 0.0}, {"Ann", 30.0}, {"Ann", 30.5}, {"Ann", 40.0}}, Reach::Open},
        Silence{"Night", {{"Ann", 0.0}, {"Bo", 0.4}, {"Ann", 500.0}}, Reach::Open}),
    [](const auto& silence) { return silence.param.what; });

/// What was won before the end counts if it is told as soon as games can reach the servers again. Until then, nobody is
/// told a final place.
TEST_F(Settling, WaitsForGamesThatCouldntReachTheServers)
{
    GoTo(-20);
    EXPECT_EQ(PlaceOf("Ann"), "1?");
    Stop();
    for (const int second : {30, 600}) { // stopped, and once more before anybody could tell anything
        GoTo(second);
        Start();
        EXPECT_EQ(PlaceOf("Ann"), "1?");
        Stop();
    }
    GoTo(700);
    Start();
    EXPECT_EQ(Win("Bo", 90), "");
    EXPECT_EQ(PlaceOf("Bo"), "1?");
    EXPECT_EQ(PlaceInOlderGame("Ann"), 0);
    GoTo(800);
    EXPECT_EQ(PlaceOf("Bo"), "1");
    EXPECT_EQ(PlaceInOlderGame("Ann"), 2);
    EXPECT_EQ(Win("Ann", 100), "") << "too late to count";
    EXPECT_EQ(PlaceOf("Bo"), "1");
}

TEST_F(Settling, WaitsWhileTheServersAreServiced)
{
    GoTo(-20);
    EXPECT_EQ(PlaceOf("Ann"), "1?");
    Close();
    for (const int second : {-10, 50, 500}) {
        GoTo(second);
        EXPECT_EQ(Win("Bo", 90), "E_MAINTENANCE");
        EXPECT_EQ(PlaceInOlderGame("Bo"), 0);
        // is answered all the same, and must not settle anything
        (void)Answer(WebRequest::Get(server->Url("/qvgamesapi/getLeagueInfo/kravix/Cup")));
    }
    Open();
    GoTo(600);
    EXPECT_EQ(PlaceOf("Ann"), "1?");
    EXPECT_EQ(Win("Bo", 90), "");
    GoTo(700);
    EXPECT_EQ(PlaceOf("Bo"), "1");
}

/// The last round of a cage tournament ends with the cup. Games build on its result, so all must read the same one.
TEST_F(Settling, CountsWinsInACageUntilItHasToldThem)
{
    const auto win = [&] {
        Tell(*server, "scores/profile/username/VH_%3C1%3E_EASY_1/set",
             {{"league_id", "Cage"}, {"vh_superstar_ph3", "+1"}}, "Ann");
        const Json board =
            ::Ask(*server, "leaderboards?~reads_final=1&lb_id=Cage%3Avh_superstar_ph3", "Bo")["leaderboards"]["score"];
        return std::to_string(board["total_score"].Int()) + (board["is_final"].Bool(true) ? "" : "?");
    };
    GoTo(34);
    EXPECT_EQ(win(), "1?");
    GoTo(36);
    EXPECT_EQ(win(), "1");

    Stop();
    GoTo(-10);
    Start();
    EXPECT_EQ(win(), "2?") << "the clock was ahead";
    Stop();
    GoTo(100);
    Start();
    EXPECT_EQ(win(), "3?");
    GoTo(200);
    EXPECT_EQ(win(), "3");
}

/// What is settled stays so, however soon the servers stop after it.
TEST_F(Settling, StaysAsItWasTold)
{
    GoTo(46);
    EXPECT_EQ(PlaceOf("Ann"), "1");
    Stop();
    GoTo(60);
    Start();
    EXPECT_EQ(Win("Bo", 90), "");
    EXPECT_EQ(PlaceOf("Ann"), "1");
}
