// Wars and places of alliances that earlier versions have stored go on with the present servers, wherever these are
// interrupted.
#include "engine/data/TemporaryFolder.h"
#include "server/data/Database.h"
#include "support/servers/ServerCalls.h"

#include <gmock/gmock.h>

namespace {

// Runs a real server on a temporary folder with a clock that the tests set. Twelve alliances, each
// with one owner, enter a war that lies within a season. Restart can rewrite the stored data in
// between, as if an earlier version had left it.
class EarlierWars : public testing::Test
{
protected:
    static constexpr int alliances = 12;

    void SetUp() override
    {
        const Json board = Json::Members{{"lb_id", "x10"}, {"lb_target", "groups:clan"}};
        // The phases end at 4, 12 and 24, so the minutes 2, 5, 13 and 25 used below lie in one
        // phase each, the last one after the fighting.
        Json war = Json::Members{{"id", "War"}, {"first", start.UnixSeconds()}, {"everyMinutes", 60}};
        war.Set("lastsMinutes", 27);
        war.Set("phases", Json::Members{{"enlist_end_ts", 4}, {"defense_end_ts", 12}, {"war_end_ts", 24}});
        war.Set("results",
                Json::Members{{"English", Json::Members{{"win", "Won"}, {"lose", "Lost"}, {"score", "{0}:{1}"}}}});
        // Ends at minute 30, after the war's 27. The tests stay before that with minute 29 and go
        // past it with minute 40.
        Json season = Json::Members{{"id", "Season"}, {"first", start.UnixSeconds()}, {"lastsMinutes", 30}};
        season.Set("configs", Json::Members{{"custom", Json::Items{Json::Members{{"mode", "ALLIANCE_WAR_SEASONS"}}}},
                                            {"leaderboards", Json::Items{board}}});
        leagues = Json::Items{war, season};
        // The clock has to be set before the server starts, so that it finds the leagues already
        // begun.
        GoTo(1);
        Restart();
        for (int i = 0; i < alliances; ++i) {
            const std::string owner = OwnerOf(i);
            Tell(*server, "profile/username/" + owner + "/new", {}, owner);
            const Form form{{"name", owner + "'s"}, {"attributes", R"({"tag":"OAK"})"}};
            const Json founded = Tell(*server, "groups/clan/user/username/" + owner + "/new", form, owner);
            // Must come before Ask, which looks up the alliance's id in this list.
            clans.push_back(founded["clan"]["id"].Text());
            Ask("userParticipate/participate", i);
        }
    }
    // The clock is shared by the whole program, so later tests would otherwise run at the time set
    // here.
    void TearDown() override { DateTime::SetClock({}); }

    static std::string OwnerOf(int alliance) { return "Owner" + std::to_string(alliance); }
    void GoTo(int minute)
    {
        // One second past the minute, so that whatever ends at that minute is over: minute 4 is
        // 241 seconds after the start.
        const DateTime now = DateTime::FromUnixSeconds(static_cast<double>(start.UnixSeconds() + minute * 60 + 1));
        DateTime::SetClock([now] { return now; });
    }
    Json Ask(const std::string& what, int alliance)
    {
        const Json asked = Json::Members{
            {"userName", OwnerOf(alliance)}, {"clanId", clans[static_cast<size_t>(alliance)]}, {"leagueId", "Warx0"}};
        return Answer(WebRequest::Post(server->Url("/qvgamesapi/" + what), asked.Write(), "application/json"),
                      OwnerOf(alliance))["data"];
    }
    /// Each alliance wins a node, for other points than the others.
    void Fight(int alliance)
    {
        // The points are 100 and the alliance's index, so no two are equal. Alliance 3 sends
        // "103.0000199993101", of which 103 counts in the result.
        Tell(*server, "scores/profile/username/" + OwnerOf(alliance) + "/set",
             {{"league_id", "Warx0"}, {"x10", std::to_string(100 + alliance) + ".0000199993101"}}, OwnerOf(alliance));
    }
    /// Ends the servers and starts them again; `change` is called with their database in between.
    void Restart(const std::function<void(Sqlite&)>& change = {})
    {
        // The old server has to be gone before its database is changed, and the connection used
        // for the change ends with the block, before the new server opens the file.
        server = nullptr;
        if (change) {
            Result<Sqlite> database = Sqlite::Open(Servers::Database::PathIn(folder.Path()));
            change(*database);
            ASSERT_TRUE(database->Run("pragma user_version = 0")) << "earlier versions had other keys";
        }
        server = std::make_unique<BackendServer>(ServerOptions{.folder = folder.Path()});
        // A new server object has to be told the leagues again; the stored data alone isn't enough
        // for these tests.
        server->SetLeagues(leagues);
    }

    // Taken once for each test, so calling SetUp again plays the same war from minute 1.
    const DateTime start = DateTime::UtcNow();
    TemporaryFolder folder;
    Json leagues;
    std::unique_ptr<BackendServer> server;
    std::vector<std::string> clans;
};

/// Earlier versions stored all sides of a war in one document.
void PutTogether(Sqlite& database)
{
    Json sides = Json::Object();
    const Sqlite::Rows rows = database.Run("select text from documents where kind = 'war side'").ValueOr({});
    for (const Sqlite::Row& row : rows) {
        Json side = Json::Parse(row[0].Text()).ValueOr({});
        // Read before it is removed from the side, because it becomes the key under which the side
        // is put into the war.
        const std::string clan = side["clan"].Text();
        for (const char* unknown : {"war", "clan", "isMadeUp"}) side.Remove(unknown);
        sides.Set(clan, std::move(side));
    }
    ASSERT_GT(sides.Count(), 0u);
    const Sqlite::Rows wars = database.Run("select text from documents where kind = 'war'").ValueOr({});
    Json war = Json::Parse(wars[0][0].Text()).ValueOr({});
    // Without it, the server has to work out from the rest how far the war has come.
    war.Remove("phase");
    war.Set("clans", std::move(sides));
    // Writes the text of the first war to all documents of this kind, so there must be just one
    // war when this is called.
    ASSERT_TRUE(database.Run("update documents set text = ? where kind = 'war'", war.Write()));
    ASSERT_TRUE(database.Run("delete from documents where kind = 'war side'"));
    // The keys belong to the documents as they were before, and the new server has to make them
    // again.
    ASSERT_TRUE(database.Run("delete from keys"));
}

}

TEST_F(EarlierWars, GoOnFromAnyPhase)
{
    // The data is changed once in each phase, each time in a war of its own.
    for (const int changedAt : {2, 5, 13, 25}) {
        SCOPED_TRACE(changedAt);
        if (changedAt > 2) { // begins anew
            // The order matters: the server lets go of its files before they are deleted, and the
            // list is emptied because SetUp adds twelve new ids to it.
            server = nullptr;
            std::filesystem::remove_all(folder.Path());
            clans.clear();
            SetUp();
        }
        const auto reach = [&](int minute) {
            GoTo(minute);
            // One alliance asks in each phase before the data is changed, so the war has been
            // brought up to that time by the present servers.
            Ask("fetchOpponentInfo", 0);
            if (minute == changedAt) Restart(PutTogether);
        };
        reach(2);
        reach(5);
        reach(13);
        for (int i = 0; i < alliances; ++i) Fight(i);
        reach(25);
        for (int i = 0; i < alliances; ++i) {
            const Json result = Ask("fetchWarResult", i);
            // Since no points are equal, there is no draw, and a rival with the same points would
            // mean that an alliance met itself. With 103 against 107, alliance 3 must read "lose"
            // and "103:107".
            const int own = 100 + i, rivals = result["oppnScore"].Int();
            EXPECT_EQ(result["lbScore"].Int(), own);
            EXPECT_NE(rivals, own);
            EXPECT_EQ(result["warResult"].Text(), own > rivals ? "win" : "lose");
            const Json inbox = server->Player(OwnerOf(i))["inbox"];
            ASSERT_EQ(inbox.Count(), 1u) << "one result for each war";
            EXPECT_EQ(inbox[0]["texts"]["English"]["description"].Text(), Text::Format("{0}:{1}", own, rivals));
        }
    }
}

/// Earlier versions stored the places of alliances with each member, and listed in the leagues' record which alliances
/// were left. The servers end after each part of the work here.
TEST_F(EarlierWars, LeaveEachItsPlaceThoughTheServersEndAgainAndAgain)
{
    GoTo(13);
    for (int i = 0; i < alliances; ++i) Fight(i);
    GoTo(25);
    for (int i = 0; i < alliances; ++i) Ask("fetchWarResult", i);
    // One more request shortly before the season ends, so that the stored data is that of a season
    // still running. What follows makes it look as if the season had ended and been half settled.
    GoTo(29);
    Ask("fetchWarResult", 0);
    Restart([&](Sqlite& database) {
        // all have their places but the first three alliances
        const auto rank = [&](const std::string& clan) {
            // Later alliances have more points, so the last one is first: index 11 gives place 1,
            // index 0 gives place 12.
            return alliances - static_cast<int>(std::ranges::find(clans, clan) - clans.begin());
        };
        Json left = Json::List();
        const char* all = "select id, number, text from documents where kind = 'clan' order by number desc";
        const Sqlite::Rows rows = database.Run(all).ValueOr({});
        for (const Sqlite::Row& row : rows) {
            const Json clan = Json::Parse(row[2].Text()).ValueOr({});
            const int place = rank(row[0].Text());
            const Json standing = Json::Members{{"clan_id", row[0].Text()},
                                                {"score", 1.0},
                                                {"rank_global", place},
                                                {"ended", start.UnixSeconds() + 30 * 60},
                                                {"settling", "once"}};
            // Indexes 9 to 11 have the places 3 to 1. They go into the list of those left, as
            // their points and the number of their document. The other nine get their place stored
            // under the name of their first member.
            if (place <= 3)
                left.Add(Json::Items{clan["league_scores"]["Season"]["x10"], row[1].Int64()});
            else
                ASSERT_TRUE(database.Run("insert into documents(kind, id, text) values('standings', ?, ?)",
                                         clan["members"].AllMembers()[0].first,
                                         Json(Json::Members{{"Season", standing}}).Write()));
        }
        // An id that isn't in the list of alliances would get place 0 and be counted here as well,
        // so three also shows that the others were recognised.
        ASSERT_EQ(left.Count(), 3u);
        const Json one =
            Json::Members{{"ended", start.UnixSeconds() + 30 * 60}, {"settling", "once"}, {"unnoted", std::move(left)}};
        ASSERT_TRUE(
            database.Run("insert or replace into documents(kind, id, text) values('shared', 'ended leagues', ?)",
                         Json(Json::Members{{"Season", one}}).Write()));
    });
    GoTo(40);
    for (int i = 0; i < alliances; ++i) {
        // Restarts before the alliances 0, 4 and 8, so the rest of the work is interrupted three
        // times, and each place must still come out right.
        if (i % 4 == 0) Restart();
        // The colons are needed because the fixture has an Ask of its own, which hides the general
        // one.
        const Json board =
            ::Ask(*server, "leaderboards/user/username/" + OwnerOf(i) + "?~reads_final=1&lb_id=Season%3Ax10");
        // The expected place follows from the points: alliance 0 is twelfth and alliance 11 first.
        EXPECT_EQ(board["leaderboards"]["score"]["you"]["rank_global"].Int(), alliances - i);
    }
}
