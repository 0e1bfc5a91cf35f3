// Eve has hundreds of accounts, all at one address. That must not give her more than a few players have together, nor
// take anything from a school whose pupils share an address.
#include "engine/data/Text.h"
#include "server/accounts/Players.h"
#include "support/ClockAhead.h"
#include "support/servers/BackendServer.h"
#include "support/servers/ServerCalls.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

// Plays many accounts against an in-process BackendServer and checks how much the accounts of one
// address can win, fill or hold, and that players from other addresses still get their share.
// SignUp registers accounts through Do, and each name then serves as the device key for all later
// requests of that account. The tests mostly let a small group act, then Eve's crowd, then
// somebody new, and compare what the server has kept for each. Every test starts with a fresh
// server, because the fixture is built anew for each.
class OneHome : public testing::Test
{
protected:
    // Posts a request as the device called who and returns the error in the reply. The tests take
    // an empty text for success, so a refusal shows up as its code.
    std::string Do(const std::string& who, const std::string& path, const Form& fields = {},
                   const std::string& from = "")
    {
        HttpRequest request{.method = "POST", .path = "/v1/app/kravix/" + path, .from = from};
        // Only values are encoded. Field names and the path go out as they stand, so a caller has
        // to escape odd characters in a path itself, as see does below with %3C and %3E.
        for (const WebField& field : fields) request.query += "&" + field.name + "=" + Encoding::ToUrl(field.value);
        request.headers.Add("Device-Key", who);
        // The qualified name calls GameServers' own Answer directly, whatever BackendServer
        // declares under that name. A body that can't be parsed counts as an empty Json.
        return ErrorOf(Json::Parse(server.GameServers::Answer(request).body).ValueOr({}));
    }
    /// Makes accounts at one address, each with a device of its own.
    std::vector<std::string> SignUp(const std::string& name, int count, const std::string& from)
    {
        std::vector<std::string> names;
        for (int i = 0; i < count; ++i) {
            names.push_back(name + std::to_string(i));
            // Only here is an address given. The later calls of Do in these tests leave it out, so
            // the server has to remember from the sign-up which accounts belong together.
            EXPECT_EQ(Do(names.back(), "profile/username/" + names.back() + "/new", {}, from), "");
        }
        return names;
    }

    BackendServer server{{.isForDevelopment = true}};
};

}

/// A cage tournament goes on with the wrestlers for whom the most wins are told.
TEST_F(OneHome, DecidesNoTournament)
{
    // The league began 300 before now and lasts an hour, so it is under way during the whole test.
    server.SetLeagues(Json::Items{Json::Members{{"id", "Cage"}, {"first", Servers::Now() - 300}, {"lastsHours", 1}}});
    // Tells one more win for a wrestler, who has a profile of his own. The reply must be free of
    // errors even for wins that won't count, so Eve isn't told that hers are left out.
    const auto see = [&](const std::string& who, int star) {
        EXPECT_EQ(Do(who, Text::Format("scores/profile/username/VH_%3C1%3E_EASY_{0}/set", star),
                     {{"league_id", "Cage"}, {"vh_superstar_ph1", "+1"}}),
                  "");
    };
    // Reads the tally from the server's own data, where the name has its plain < and > instead of
    // the escapes in the path.
    const auto wins = [&](int star) {
        return server.Player(Text::Format("VH_<1>_EASY_{0}", star))["league_scores"]["Cage"]["vh_superstar_ph1"].Int();
    };
    // 20 pupils tell two wins each, and all 40 must count although they share an address.
    for (const std::string& pupil : SignUp("Kim", 20, "10.0.0.1"))
        for (int i = 0; i < 2; ++i) see(pupil, 1);
    // 300 accounts tell one win each. Counted in full, they would beat the school by 300 to 40;
    // fewer than 50 may remain.
    for (const std::string& one : SignUp("Eve", 300, "10.0.0.2")) see(one, 2);
    EXPECT_EQ(wins(1), 40) << "a school's";
    EXPECT_LT(wins(2), 50) << "Eve's";
}

/// What others ask or tell Ann waits for her. Eve's 150 accounts take up no more than half of the room that is left.
TEST_F(OneHome, TakesUpNoRoomOfOthers)
{
    // Builds the list of receivers that gifts and friend requests take, such as
    // [{"mode":"username","id":"Ann0"}]. The name goes in unescaped, so it must be a plain one.
    const auto named = [](const char* who) { return R"([{"mode":"username","id":")" + std::string(who) + R"("}])"; };
    const std::string gift = R"([{"item":{"item":"Gold","quantity":"1"}}])";
    SignUp("Ann", 1, "10.0.0.1");
    SignUp("Kim", 1, "10.0.0.2");
    // The alliance is closed, so whoever joins becomes a request that waits for Ann0. Its list of
    // requests is read at the end.
    const std::string clan = Tell(server, "groups/clan/user/username/Ann0/new",
                                  {{"name", "Oaks"}, {"membership", "closed"}}, "Ann0")["clan"]["id"]
                                 .Text();
    // Leaves something for Ann0 in seven ways: a chat line, a gift, a notification, a request for
    // a gift, a friend request, a request to join and a finished match. The calls run in this
    // order, and the result has the error of each.
    const auto tellAnn = [&](const std::string& who) {
        const std::string self = "username/" + who, line = R"([{"key":"#OLH#|c|t|)" + who + R"(|0","value":"hello"}])";
        return std::vector<std::string>{
            Do(who, "storage/username/Ann0/latest", SaveOf(line)),
            Do(who, "gifts/" + self + "/send", {{"to", named("Ann0")}, {"items", gift}}),
            Do(who, "notifications/username/Ann0/post",
               {{"sender:mode", "username"}, {"sender:id", who}, {"msg", "hello"}}),
            Do(who, "gifts/" + self + "/request/new", {{"users", named("Ann0")}, {"items", gift}}),
            Do(who, "social/graph/" + self + "/friend_requests", {{"friends", named("Ann0")}}),
            Do(who, "groups/clan/" + clan + "/user/" + self + "/join"),
            Do(who, "session/" + self + "/new_completed",
               {{"oppn:mode", "username"}, {"oppn:id", "Ann0"}, {"result", "win"}, {"custom:to_state", "1"}})};
    };
    EXPECT_THAT(tellAnn("Kim0"), testing::Each(""));
    // The crowd comes between Kim0 and Lee0. So Kim0 shows whether older things are pushed out,
    // and Lee0 whether newcomers still find room.
    const std::vector<std::string> crowd = SignUp("Eve", 205, "10.0.0.3");
    // What the crowd is told doesn't matter here, since some of it may well be refused. Only the
    // effect on Kim0 and Lee0 is checked.
    for (const std::string& one : crowd) tellAnn(one);
    SignUp("Lee", 1, "10.0.0.4");
    EXPECT_THAT(tellAnn("Lee0"), testing::Each(""));
    // An accepted request could still have been dropped without a word, so the lists are read back
    // as Ann0 sees them. Both names must be in each of the four.
    for (const std::string& path :
         {"groups/clan/" + clan + "/membership/requests?mode=username&id=Ann0",
          std::string("social/graph/username/Ann0/friend_requests"), std::string("gifts/username/Ann0/list?limit=100"),
          std::string("profile/username/Ann0/history?limit=50")})
        EXPECT_THAT(Ask(server, path, "Ann0").Write(),
                    testing::AllOf(testing::HasSubstr("Kim0"), testing::HasSubstr("Lee0")))
            << path;
}

/// Prizes are for the ten best places of a league.
TEST_F(OneHome, TakesThreePlacesOfALeague)
{
    server.SetLeagues(Json::Items{Json::Members{{"id", "Cup"}, {"first", Servers::Now() - 300}, {"lastsHours", 1}}});
    const auto win = [&](const std::string& who, int points) {
        EXPECT_EQ(Do(who, "scores/profile/username/" + who + "/set",
                     {{"league_id", "Cup"}, {"points", std::to_string(points)}}),
                  "");
    };
    // Points fall by one from account to account: Eve0 to Eve299 get 3000 to 2701, Kim0 to Kim11
    // get 2700 to 2689. Without a limit, all of Eve's would stand before the first pupil.
    int points = 3000;
    for (const std::string& one : SignUp("Eve", 300, "10.0.0.1")) win(one, points--);
    for (const std::string& pupil : SignUp("Kim", 12, "10.0.0.2")) win(pupil, points--);
    SignUp("Lee", 1, "10.0.0.3");
    win("Lee0", 200);
    // Asks for the player's own place, which is told even if a page of the board wouldn't show it.
    const auto place = [&](const std::string& who) {
        return Ask(server, "leaderboards/user/username/" + who +
                               "?lb_id=Cup:points")["leaderboards"]["score"]["you"]["rank_global"]
            .Int();
    };
    EXPECT_EQ(place("Eve0"), 1);
    // Three of Eve's and three of Kim's stand before Lee0, which makes place 7. If all accounts
    // counted, it would be 313.
    EXPECT_EQ(place("Lee0"), 7);
    // The board starts at an offset of 2, so Eve0 and Eve1 are skipped. Of seven places five are
    // left: Eve2, Kim0, Kim1, Kim2 and Lee0.
    const Json board = Ask(server, "leaderboards?lb_id=Cup:points&start=2&limit=100")["leaderboards"]["score"]["all"];
    ASSERT_EQ(board.Count(), 5u);
    // The entry at index 0 has rank 3, hence at + 3: Kim0 at index 1 is fourth and Lee0 at index 4
    // is seventh.
    for (const auto& [at, who] : {std::pair(0, "Eve2"), {1, "Kim0"}, {4, "Lee0"}}) {
        EXPECT_EQ(board[static_cast<size_t>(at)]["user"]["attribs"]["username"].Text(), who);
        EXPECT_EQ(board[static_cast<size_t>(at)]["rank"].Int(), at + 3);
    }
}

// An open alliance lets anybody in at once, so a crowd from one address could take all its places
// before others come.
TEST_F(OneHome, FillsNoAllianceThatAcceptsEverybody)
{
    server.AddPlayer({.attributes = Json::Members{{"username", "rat"}}, .isMadeUp = true});
    server.AddClan({.name = "Rats", .membership = "open", .members = {"rat"}, .isMadeUp = true});
    // The search finds "Rats" although it is asked for in small letters. It also yields the id
    // that the paths below need.
    const std::string clan = Tell(server, "groups/clan/search", {{"query", "name=rats"}})["clans"][0]["id"].Text();
    int joined = 0;
    const auto join = [&](const std::string& who) {
        return Do(who, "groups/clan/" + clan + "/user/username/" + who + "/join");
    };
    // join returns the error, so an empty text adds one to the count.
    for (const std::string& one : SignUp("Eve", 120, "10.0.0.1")) joined += join(one).empty();
    EXPECT_EQ(joined, 5);
    // These three come after all 120 tries and must still get in.
    for (const std::string& pupil : SignUp("Kim", 3, "10.0.0.2")) EXPECT_EQ(join(pupil), "");
}

/// A full list of locks has room for whoever needs one: without it, nobody can fight in events or write their results.
TEST_F(OneHome, HoldsNotAllLocksOfAnAlliance)
{
    SignUp("Ann", 1, "10.0.0.1");
    const std::string clan =
        Tell(server, "groups/clan/user/username/Ann0/new", {{"name", "Oaks"}}, "Ann0")["clan"]["id"].Text();
    const auto lock = [&](const std::string& who, const std::string& key) {
        return Do(who, "storage/groups/clan/" + clan + "/lock", {{"key", key}, {"timeout", "900"}});
    };
    const auto join = [&](const std::string& who) {
        EXPECT_EQ(Do(who, "groups/clan/" + clan + "/user/username/" + who + "/join"), "");
    };
    for (const std::string& pupil : SignUp("Kim", 2, "10.0.0.2")) join(pupil);
    // Kim0 takes this lock before the crowd comes. It has to outlast everything that follows.
    EXPECT_EQ(lock("Kim0", "Nightx1:0:0:3"), "");
    for (const std::string& one : SignUp("Eve", 30, "10.0.0.3")) {
        join(one);
        // Each key has the account's name and a number in it, such as "Eve3 7", so no two of the
        // 600 collide. Every request is granted; what matters is what becomes of the locks of
        // others.
        for (int i = 0; i < 20; ++i) EXPECT_EQ(lock(one, Text::Format("{0} {1}", one, i)), "");
    }
    EXPECT_EQ(lock("Kim1", "Nightx1:0:0:3"), "E_GROUP_STATE_LOCK_FAILED") << "Kim0 still fights there";
    // The fight next to it is free, and the 600 locks must not keep Kim1 from taking it.
    EXPECT_EQ(lock("Kim1", "Nightx1:0:0:4"), "");
}

/// The best of each group win prizes. Whoever shares it only with accounts of their own would always be among them.
TEST_F(OneHome, HoldsHalfOfAGroupInALeague)
{
    // Groups of four make the sums below come out even: twelve players fill exactly three.
    const Json size = Json::Members{{"user", Json::Members{{"segment_size", 4}}}};
    const Json configs = Json::Members{{"segmentation", Json::Items{size}}};
    server.SetLeagues(Json::Items{
        Json::Members{{"id", "Cup"}, {"first", Servers::Now() - 300}, {"lastsHours", 1}, {"configs", configs}}});
    std::map<std::string, std::map<char, int>> groups; // members of each group, by the first letter of their names
    const auto join = [&](const std::string& who) {
        const Json told = Tell(server, "leagues/Cup/join", {{"mode", "username"}, {"id", who}}, who);
        // The first letter is enough to tell whose account it is: E for Eve's, K for Kim's.
        ++groups[told["segment"]["segment_id"].Text()][who[0]];
    };
    for (const std::string& one : SignUp("Eve", 6, "10.0.0.1")) join(one);
    // Each Kim comes from an address of their own, so no limit applies among them. SignUp appends
    // a 0 to the name, as in "Kim3_0".
    for (int i = 0; i < 6; ++i) join(SignUp("Kim" + std::to_string(i) + "_", 1, "10.0.1." + std::to_string(i)).front());
    EXPECT_EQ(groups.size(), 3u) << "all are full";
    // Two of four are half a group. Six accounts of Eve's therefore spread over all three groups,
    // and the six Kims fill the rest. A group without any of hers would give 0 and fail as well.
    for (auto& [id, members] : groups) EXPECT_EQ(members['E'], 2);
}

/// An alliance's feed shows its members what the others have done.
TEST_F(OneHome, LeavesOthersTheirNewsOfAnAlliance)
{
    SignUp("Ann", 1, "10.0.0.1");
    const std::string clan =
        Tell(server, "groups/clan/user/username/Ann0/new", {{"name", "Oaks"}}, "Ann0")["clan"]["id"].Text();
    const auto join = [&](const std::string& who) {
        EXPECT_EQ(Do(who, "groups/clan/" + clan + "/user/username/" + who + "/join"), "");
    };
    const auto post = [&](const std::string& who, const std::string& what) {
        EXPECT_EQ(Do(who, "groups/clan/" + clan + "/activities",
                     {{"type", "CLAN_CUSTOM_MSG"}, {"extra_data", Json(Json::Members{{"text", what}}).Write()}}),
                  "");
    };
    // Atomic, so that the clock may be read on another thread while the loop below moves it on.
    std::atomic seconds = 0;
    SetClockAhead([&] { return seconds.load(); });
    SignUp("Kim", 1, "10.0.0.2");
    join("Kim0");
    for (int i = 0; i < 12; ++i) post("Kim0", Text::Format("Kim's {0}.", i));
    for (const std::string& one : SignUp("Eve", 25, "10.0.0.3")) {
        join(one);
        // 25 accounts post ten times each, with the clock three seconds further after each post.
        // So 250 newer posts lie on top of Kim0's twelve, spread over 750 seconds.
        for (int i = 0; i < 10; ++i, seconds += 3) post(one, "junk");
    }
    const std::string news = Ask(server, "groups/clan/" + clan + "/activities?since=1", "Ann0").Write();
    // The full stop belongs to the search: without it, "Kim's 1" would also be found in "Kim's
    // 10." and "Kim's 11.".
    for (int i = 0; i < 12; ++i) EXPECT_THAT(news, testing::HasSubstr(Text::Format("Kim's {0}.", i)));
    // The clock set above reads the local variable seconds, which ends with this test.
    DateTime::SetClock({});
}
