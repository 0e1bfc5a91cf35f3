// Whose an account is, and what others learn of its player.
#include "support/servers/ServerCalls.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::HasSubstr;
using testing::Not;

/// Everything that others can be told of players: each question is asked by a stranger.
static std::vector<std::string> AllToldOf(const std::string& player, BackendServer& server)
{
    const std::string path = "username/" + player;
    std::vector<std::string> told;
    const std::string asked[] = {
        "profile/" + path,          "scores/profile/" + path,       "leaderboards/user/" + path + "?lb_id=level",
        "leaderboards?lb_id=level", "leaderboards?lb_id=clans/x11", "lobby/username/Eve/random",
        "groups/clan/list"};
    for (const std::string& question : asked) told.push_back(Ask(server, question, "Eve").Write());
    for (const Form& query : {Form{{"query", "username=" + player}}, {{"query", "level>=0"}}})
        told.push_back(Tell(server, "profile/search", query, "Eve").Write());
    return told;
}

TEST(Accounts, TellOthersOnlyWhatTheyMayKnow)
{
    BackendServer server;
    Tell(server, "profile/username/Eve/new", {}, "Eve");
    Tell(server, "profile/username/Zoe/new",
         {{"attrib:name", "Zoe"},
          {"attrib:first_name", "SECRET"},
          {"attrib:last_name", "SECRET"},
          {"attrib:extras", "her successes"},
          {"attrib:what a game may add", "SECRET"}},
         "Zoe");
    Tell(server, "scores/profile/username/Zoe/set", {{"level", "7"}, {"x12", "4711"}}, "Zoe");
    Tell(server, "groups/clan/user/username/Zoe/new",
         {{"name", "Oaks"}, {"attributes", R"({"tag":"OAK","what a game may add":"SECRET"})"}}, "Zoe");
    for (const std::string& told : AllToldOf("Zoe", server))
        EXPECT_THAT(told, Not(testing::AnyOf(HasSubstr("SECRET"), HasSubstr("4711"))));
    EXPECT_THAT(Ask(server, "profile/username/Zoe", "Eve").Write(), HasSubstr("her successes"));
    EXPECT_EQ(Ask(server, "profile/username/Zoe", "Eve")["attribs"]["first_name"].Text(), "Zoe")
        << "games show some players by this";
    EXPECT_THAT(Ask(server, "profile/username/Zoe", "Zoe").Write(), HasSubstr("SECRET"));
}

TEST(Accounts, AreFoundAndSortedOnlyByWhatOthersMayKnow)
{
    BackendServer server;
    for (const char* name : {"Zoe", "Eve"}) Tell(server, std::string("profile/username/") + name + "/new", {}, name);
    Tell(server, "profile/username/Zoe",
         {{"attrib:device_id", "hers"}, {"attrib:name", "Zoe"}, {"attrib:first_name", "Miller"}}, "Zoe");
    Tell(server, "scores/profile/username/Zoe/set", {{"level", "7"}, {"x12", "4711"}}, "Zoe");
    const auto isFoundBy = [&](const char* query) {
        return Tell(server, "profile/search", {{"query", query}}, "Eve")["count"].Int() > 0;
    };
    for (const char* open : {"username=zoe", "username~zo", "level>=7"}) EXPECT_TRUE(isFoundBy(open)) << open;
    // "anybody" is the key with a number for the address where somebody plays
    for (const char* secret :
         {"anybody>=0", "x12>=0", "device_id=hers", "device_id~her", "first_name~mill", "joined>=0"})
        EXPECT_FALSE(isFoundBy(secret)) << secret;
    for (const char* board : {"anybody", "x12", "username~", "device"}) {
        const std::string path = "leaderboards", of = path + "/user/username/Zoe/" + board;
        for (const Json& told : {Ask(server, path + "?lb_id=" + board)["leaderboards"]["score"],
                                 Ask(server, of + "/entry"), Ask(server, of + "/nearby")["leaderboards"]["score"]}) {
            EXPECT_EQ(told["total_entries"].Int(), 0) << board;
            EXPECT_EQ(told["you"].Count(), 0) << board;
        }
    }
    EXPECT_EQ(Ask(server, "leaderboards?lb_id=level")["leaderboards"]["score"]["total_entries"].Int(), 1);
}
