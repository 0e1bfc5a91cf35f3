#include "backend/LeagueSource.h"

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
        of.SetCalendar(*calendar);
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
    source.Update(first + 7 * day + 60); // this one has run on
    EXPECT_EQ(Status(later), "Week_1 Started;Week_2 UpComing;");
    EXPECT_EQ(Status(source), "Week_0 Completed;Week_1 Started;Week_2 UpComing;");
}

TEST_F(PackagedLeagues, KeepThePlayersPoints)
{
    source.Update(first + 5);
    EXPECT_FALSE(source.AddScore("Week_0", "Week_0:points", 5)); // he doesn't take part yet
    EXPECT_FALSE(source.Join("Week_1"));                         // it hasn't begun
    ASSERT_TRUE(source.Join("Week_0"));
    EXPECT_EQ(source.AddScore("Week_0", "Week_0:points", 300), 300.0);
    EXPECT_EQ(source.AddScore("Week_0", "Week_0:points", 700), 1000.0);
    EXPECT_FALSE(source.AddScore("Week_0", "other", 700));

    LeagueSource restarted;
    Begin(restarted);
    ASSERT_TRUE(restarted.Load(*Json::Parse(source.Pack().Write())));
    restarted.Update(first + 3 * day); // long over: he still finds how he did
    EXPECT_EQ(Status(restarted), "Week_1 UpComing;Week_0 Completed;");
    EXPECT_FALSE(restarted.AddScore("Week_0", "Week_0:points", 1));
    const QV_GameScores* scores = restarted.FetchScores("Week_0", "Week_0:points", first + 3 * day);
    ASSERT_TRUE(scores);
    EXPECT_EQ(scores->you->score, 1000.0);
    EXPECT_EQ(scores->you->rank, 1);
    EXPECT_TRUE(scores->you->DidPlayed());

    restarted.Forget(first + 20 * day);
    EXPECT_TRUE(restarted.IsLeaguePlayed("Week_0"));
    restarted.Forget(first + 40 * day);
    EXPECT_FALSE(restarted.IsLeaguePlayed("Week_0"));
}

TEST_F(PackagedLeagues, HaveRivalsWhoGatherPoints)
{
    source.Update(first + 5);
    std::map<std::string, double> before;
    for (int64_t time : {int64_t{0}, day / 4, day / 2, day, 2 * day}) {
        const QV_GameScores* scores = source.FetchScores("Week_0", "Week_0:points", first + time);
        ASSERT_TRUE(scores);
        EXPECT_FALSE(scores->you);
        EXPECT_EQ(scores->global.size(), static_cast<size_t>(LeagueSource::rivals));
        for (const QV_GameScore& rival : scores->global) {
            EXPECT_GE(rival.score, before[rival.userName]) << rival.userName << " at " << time;
            EXPECT_LE(rival.score, time == 0 ? 0.0 : 1000.0);
            before[rival.userName] = rival.score;
        }
    }
    EXPECT_GT(source.FetchScores("Week_0", "Week_0:points", first + day)->global.front().score, 500.0);
}

}
