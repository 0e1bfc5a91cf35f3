// What members of an alliance tell about its events, and what the servers believe of it.
#include "engine/data/Text.h"
#include "support/ClockAhead.h"
#include "support/servers/ServerCalls.h"

namespace {

/// Ann leads an alliance, and Bo is a member. The events "Night", which is played in sets, and "Wall" have begun.
class EventTexts : public testing::Test
{
protected:
    void SetUp() override
    {
        for (const char* name : {"Ann", "Bo"}) SignUp(name);
        clan = Tell(server, "groups/clan/user/username/Ann/new", {{"name", "Oaks"}}, "Ann")["clan"]["id"].Text();
        Join("Bo");
        server.SetLeagues(
            Json::Items{LeagueOf("Night", "LongNight", "EVENT_SET"), LeagueOf("Wall", "TheWall", "COOP")});
    }
    void TearDown() override { DateTime::SetClock({}); }
    Json LeagueOf(const char* id, const std::string& maps, const char* kind) const
    {
        const Json custom =
            Json::Members{{"mode", "ALLIANCE_EVENT"}, {"subMode", kind}, {"missionData", "35_AllianceEvents/" + maps}};
        return Json::Members{{"id", id},
                             {"first", start.UnixSeconds()},
                             {"lastsHours", 24},
                             {"configs", Json::Members{{"custom", Json::Items{custom}}}}};
    }
    void SignUp(const std::string& who) { Tell(server, "profile/username/" + who + "/new", {}, who); }
    void Join(const std::string& who)
    {
        EXPECT_EQ(ErrorOf(Tell(server, "groups/clan/" + clan + "/user/username/" + who + "/join", {}, who)), "");
    }
    /// Sets the servers' clock to that second of the events.
    void GoTo(int second) { SetClockTo(start + TimeSpan::FromSeconds(second)); }
    int64_t At(int second) const { return start.UnixSeconds() + second; }
    std::string Write(const std::string& who, const Json::Members& texts)
    {
        Json states = Json::List();
        for (const auto& [key, text] : texts) states.Add(Json::Members{{"key", key}, {"value", text}});
        return ErrorOf(Tell(server, "storage/groups/clan/" + clan + "/latestVersion", SaveOf(states.Write()), who));
    }
    std::string Read(const std::string& key)
    {
        const Json kept = Ask(server, "storage/groups/clan/" + clan + "/latestVersion", "Ann")["states"];
        for (const Json& state : kept.AllItems())
            if (state["key"].Text() == key) return state["value"].Text();
        return {};
    }
    void Enter(const std::string& who, int node)
    {
        const Form lock{{"key", "Night:0:0:" + std::to_string(node)}, {"timeout", "270"}};
        EXPECT_EQ(ErrorOf(Tell(server, "storage/groups/clan/" + clan + "/lock", lock, who)), "") << node;
    }
    /// Begins a set in which Bo plays the first map.
    void BeginSet()
    {
        GoTo(60);
        const std::string set = Text::Format("8~9~1^{0}^{1}^0^0,0,0,0,0,,^^0!0!0!0!0!^|", At(60), At(3660));
        EXPECT_EQ(Write("Ann", {{"Night:", set}}), "");
        EXPECT_EQ(Write("Bo", {{"Night:0:0:_Bo", "0@0@"}}), "");
    }

    const DateTime start = DateTime::UtcNow();
    BackendServer server;
    std::string clan;
};

}

/// A member wins a node only once for each time that they have entered it, and not sooner than a fight can last.
/// Results may come late, and in any order.
TEST_F(EventTexts, ContainOnlyFightsForWhichThereWasTime)
{
    BeginSet();
    enum What
    {
        Enters,
        Wins,
        Lies
    };
    struct
    {
        int second;
        What what;
        int node;
        const char* why;
    } const deeds[] = {{100, Lies, 0, "he hasn't entered it"},
                       {100, Enters, 0, ""},
                       {103, Lies, 0, "the arena isn't even loaded"},
                       {115, Wins, 0, "a short fight"},
                       {116, Enters, 1, ""},
                       {127, Lies, 1, "two fights in half a minute"},
                       {140, Wins, 1, ""},
                       {180, Enters, 2, ""},
                       {182, Enters, 3, ""},
                       {220, Lies, 2, "he has gone on at once"},
                       {220, Enters, 4, ""},
                       {240, Wins, 4, ""},
                       {241, Wins, 3, "his game reports it later"},
                       {300, Enters, 5, ""},
                       {3000, Wins, 5, "he had no network"},
                       {3001, Lies, 6, "that was one fight"}};
    for (const auto& [second, what, node, why] : deeds) {
        GoTo(second);
        if (what == Enters) {
            Enter("Bo", node);
            continue;
        }
        const std::string key = "Night:0:0:" + std::to_string(node);
        EXPECT_EQ(Write("Bo", {{key, "3::-1:-1:Bo#9#Bo#:"}}), "");
        EXPECT_EQ(Read(key), what == Wins ? "3::-1:-1:Bo#9#Bo#:" : "2::-1:-1:") << second << " " << why;
    }
}

TEST_F(EventTexts, ContainNoMorePointsThanANodeHas)
{
    BeginSet();
    Enter("Bo", 1);
    GoTo(120);
    EXPECT_EQ(Write("Bo", {{"Night:0:0:1", "2::-1:-1:Bo#2000000000#Bo#:"}}), "");
    const std::vector<std::string> told = Text::Split(Read("Night:0:0:1"), "#");
    ASSERT_GT(told.size(), 1u);
    EXPECT_GT(Text::ToInt(told[1]), 10);
    EXPECT_LT(Text::ToInt(told[1]), 20'000);
}
