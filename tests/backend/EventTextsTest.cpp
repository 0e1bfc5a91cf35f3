// What members of an alliance tell each other about its events, rewards and boosts, and what the servers believe of it.
#include "backend/clans/QV_ClanPerformanceRewards.h"
#include "engine/data/Text.h"
#include "player/rewards/AllianceBoostItem.h"
#include "social/events/EventSetItemsUsage.h"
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
        // The players have to exist before this. Whoever founds the alliance leads it, and the id
        // returned here is part of each address used below.
        clan = Tell(server, "groups/clan/user/username/Ann/new", {{"name", "Oaks"}}, "Ann")["clan"]["id"].Text();
        Join("Bo");
        server.SetLeagues(
            Json::Items{LeagueOf("Night", "LongNight", "EVENT_SET"), LeagueOf("Wall", "TheWall", "COOP")});
    }
    void TearDown() override { DateTime::SetClock({}); }
    // Each league begins with the fixture's start and lasts a day, so seconds given to GoTo count
    // from the beginning of the events.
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
    // Sends the texts in one request and returns just the error. The servers often correct or drop
    // a text without an error, so most tests read it again afterwards.
    std::string Write(const std::string& who, const Json::Members& texts)
    {
        Json states = Json::List();
        for (const auto& [key, text] : texts) states.Add(Json::Members{{"key", key}, {"value", text}});
        return ErrorOf(Tell(server, "storage/groups/clan/" + clan + "/latestVersion", SaveOf(states.Write()), who));
    }
    // Asks as Ann, whoever wrote the text, so it shows what other members get to see. A key that
    // isn't stored gives an empty text.
    std::string Read(const std::string& key)
    {
        const Json kept = Ask(server, "storage/groups/clan/" + clan + "/latestVersion", "Ann")["states"];
        for (const Json& state : kept.AllItems())
            if (state["key"].Text() == key) return state["value"].Text();
        return {};
    }
    // A game locks a node when its player enters it, and the servers take this lock as the
    // beginning of the fight.
    void Enter(const std::string& who, int node)
    {
        const Form lock{{"key", "Night:0:0:" + std::to_string(node)}, {"timeout", "270"}};
        EXPECT_EQ(ErrorOf(Tell(server, "storage/groups/clan/" + clan + "/lock", lock, who)), "") << node;
    }
    /// Begins a set in which Bo plays the first map.
    void BeginSet()
    {
        GoTo(60);
        // The set runs from second 60 to second 3660, an hour. Tests that need it to be over go to
        // a later time.
        const std::string set = Text::Format("8~9~1^{0}^{1}^0^0,0,0,0,0,,^^0!0!0!0!0!^|", At(60), At(3660));
        EXPECT_EQ(Write("Ann", {{"Night:", set}}), "");
        // Bo takes his place on the map under his own name; the nodes he enters later belong to
        // the same map.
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
    // Wins and Lies send the very same kind of report. They differ just in whether the servers
    // should believe it.
    enum What
    {
        Enters,
        Wins,
        Lies
    };
    // Node 0 is won 15 seconds after it was entered, but not after 3. Node 1 was left for node 2
    // after one second, so its report is refused though 14 seconds have passed. Node 3 had 11
    // seconds until node 4 was entered, so its late report counts. Node 5 also had 11 seconds at
    // 165, but four wins came between 115 and 154; at 200 it is accepted.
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
                       {117, Enters, 2, ""},
                       {130, Lies, 1, "he has gone on at once"},
                       {130, Wins, 2, ""},
                       {131, Enters, 3, ""},
                       {142, Enters, 4, ""},
                       {153, Wins, 4, ""},
                       {154, Wins, 3, "his game reports it later"},
                       {154, Enters, 5, ""},
                       {165, Lies, 5, "nobody wins so many in a minute"},
                       {200, Wins, 5, ""},
                       {300, Enters, 6, ""},
                       {3000, Wins, 6, "he had no network"},
                       {3001, Lies, 7, "that was one fight"}};
    for (const auto& [second, what, node, why] : deeds) {
        GoTo(second);
        if (what == Enters) {
            Enter("Bo", node);
            continue;
        }
        const std::string key = "Night:0:0:" + std::to_string(node);
        EXPECT_EQ(Write("Bo", {{key, "3::-1:-1:Bo#500#Bo#:"}}), "");
        // A report that isn't believed leaves the node open, with 2 in front and without Bo's
        // points. It spoils nothing: node 0 is refused at 103 and won at 115.
        EXPECT_EQ(Read(key), what == Wins ? "3::-1:-1:Bo#500#Bo#:" : "2::-1:-1:") << second << " " << why;
    }
}

/// Mal wants to spoil the event: he closes the nodes to the others, who would win most of the points.
TEST_F(EventTexts, CaptureNoNodeWithoutItsPoints)
{
    BeginSet();
    Enter("Bo", 1);
    // A minute after entering, so the fight had time enough and the single point is the reason why
    // the node stays open.
    GoTo(120);
    EXPECT_EQ(Write("Bo", {{"Night:0:0:1", "3::-1:-1:Bo#1#Bo#:"}}), "");
    // The point itself is kept; just the 3 for a captured node has become a 2.
    EXPECT_EQ(Read("Night:0:0:1"), "2::-1:-1:Bo#1#Bo#:");
}

/// Mal has had many names, and could fill all groups with them.
TEST_F(EventTexts, HaveOnePlaceForEachMember)
{
    BeginSet();
    // Bo's account goes through two further names, while the place "_Bo" from the beginning of the
    // set is still his.
    for (const char* name : {"Bob", "Rob"})
        EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Bo", {{"attrib:username", name}}, "Bo")), "");
    // The request as a whole succeeds, but neither of the two places is stored.
    EXPECT_EQ(Write("Bo", {{"Night:0:0:_Bob", "0@0@"}, {"Night:0:0:_Rob", "0@0@"}}), "");
    EXPECT_EQ(Read("Night:0:0:_Bob") + Read("Night:0:0:_Rob"), "");
    SignUp("Eve");
    // This set has the same time for its beginning and its end and nothing after the last "^",
    // where BeginSet lists numbers. Here the servers do answer with an error.
    EXPECT_NE(Write("Ann", {{"Night:", Text::Format("8~9~1^{0}^{0}^0^0,0,0,0,0,,^^|", At(60))}}), "") << "no maps";
}

TEST_F(EventTexts, ContainNoMorePointsThanANodeHas)
{
    BeginSet();
    Enter("Bo", 1);
    GoTo(120);
    EXPECT_EQ(Write("Bo", {{"Night:0:0:1", "2::-1:-1:Bo#2000000000#Bo#:"}}), "");
    // The second part between the "#" is the number of points. It must have been cut to what a
    // node can bring, whose exact value the test leaves open.
    const std::vector<std::string> told = Text::Split(Read("Night:0:0:1"), "#");
    ASSERT_GT(told.size(), 1u);
    EXPECT_GT(Text::ToInt(told[1]), 10);
    EXPECT_LT(Text::ToInt(told[1]), 20'000);
}

/// Whoever writes that a set is over can't decide what it has brought.
TEST_F(EventTexts, TellWhatASetHasBroughtByItsNodes)
{
    BeginSet();
    Enter("Bo", 0);
    GoTo(120);
    // Bo claims 900 points for himself, but his node brought 500, and the place is corrected to
    // the sum of the nodes.
    EXPECT_EQ(Write("Bo", {{"Night:0:0:_Bo", "900@0@"}, {"Night:0:0:0", "3::-1:-1:Bo#500#Bo#:"}}), "");
    EXPECT_EQ(Read("Night:0:0:_Bo"), "500@0@");
    SignUp("Eve");
    Join("Eve");
    // The set ended at second 3660, so it may be closed now, even by Eve, who took no part in it.
    GoTo(3700);
    // Eve claims 5000 points for herself and 100 where the servers will come to 12.5.
    const std::string whole = Text::Format("5^{0}^{1}^0^0,0,0,5000,0,Eve:5000#,^^0!0!0!3!100!^|", At(60), At(3660));
    const QV_ClanReward all = QV_ClanReward::Create("Night^0", "27;0;-1;1000000;1;7;^###", "SetCompletionReward", 0);
    // The reward and the end of the set come in one request, and the servers replace what she made
    // up in both.
    EXPECT_EQ(Write("Eve", {{"PERFRWD::Night^0", all.Pack()}, {"Night:", "1~1~" + whole}}), "");
    // Bo's 500 points stand where Eve had put her 5000, so the result comes from the stored nodes
    // and not from the text she sent.
    EXPECT_EQ(Read("Night:"), Text::Format("8~9~5^{0}^{1}^0^0,0,0,500,-333.5,Bo:500#,^{2}^0!0!0!3!12.5!^|", At(60),
                                           At(3660), EventSetItemsUsage::Load().Pack()));
    const std::string reward = QV_ClanReward::Load(Read("PERFRWD::Night^0")).customData;
    EXPECT_TRUE(reward.ends_with("##")) << "for a part of the map only: " << reward;
    EXPECT_FALSE(Text::Contains(reward, "1000000"));
}

TEST_F(EventTexts, LetLatecomersCloseNoNodesToOthers)
{
    BeginSet();
    SignUp("Eve");
    // Eve joins after the set has begun and has no place on its map, so her lock is refused.
    Join("Eve");
    const Form lock{{"key", "Night:0:0:1"}, {"timeout", "270"}};
    EXPECT_NE(ErrorOf(Tell(server, "storage/groups/clan/" + clan + "/lock", lock, "Eve")), "");
    // The same node can still be entered by Bo, so the refused attempt has left no lock behind.
    Enter("Bo", 1);
}

/// All members wear down the same giant. Nobody beats it as long as it has health left.
TEST_F(EventTexts, CountTheDamageToAGiant)
{
    // Format puts in the name, the damage and whether the giant is beaten: Eve, 5 and true give
    // 1;1;5;Eve#5#Eve##1#$ for the giant "1".
    const auto told = [](const std::string& who, int damage, bool isBeaten) {
        return Text::Format(R"(8~7~{"1":"1;{2};{1};{0}#{1}#{0}##{2}#$"})", who, damage, static_cast<int>(isBeaten));
    };
    constexpr int all = 2'000'000'000;
    SignUp("Eve");
    Join("Eve");
    // Sent right after she joined, and none of it counts: no damage and no helper are noted.
    EXPECT_EQ(Write("Eve", {{"Wall:", told("Eve", all, true)}}), "");
    EXPECT_EQ(Read("Wall:"), R"(8~7~{"1":"1;-1;0;"})") << "she has just come";
    GoTo(60);
    EXPECT_EQ(Write("Eve", {{"Wall:", told("Eve", 5, true)}}), "");
    // Her 5 points of damage are counted, but her claim that the giant is beaten isn't: the second
    // number is 0.
    EXPECT_EQ(Read("Wall:"), R"(8~7~{"1":"1;0;5;Eve#5#Eve##1#$"})") << "it still stands";
    // Eve reports damage in Bo's name, which changes nothing. The same text counts as soon as Bo
    // sends it himself.
    EXPECT_EQ(Write("Eve", {{"Wall:", told("Bo", all, true)}}), "");
    EXPECT_EQ(Read("Wall:"), R"(8~7~{"1":"1;0;5;Eve#5#Eve##1#$"})") << "that is for him to tell";
    EXPECT_EQ(Write("Bo", {{"Wall:", told("Bo", all, true)}}), "");
    EXPECT_TRUE(Read("Wall:").starts_with(R"(8~7~{"1":"1;1;)"));
    // With 2,000,000,000 both as the total and as Bo's share, the text would have 62 characters.
    // Less than 60 shows that the damage was cut to the health that was left.
    EXPECT_LT(Read("Wall:").size(), 60u) << "with no more damage than it had health: " << Read("Wall:");
}

/// Dozens of accounts join, help a little, and leave. Those who come later must still find a place in the list.
TEST_F(EventTexts, KeepPlacesForHelpers)
{
    const auto told = [](const std::string& who, int damage) {
        return Text::Format(R"(8~7~{"1":"1;0;{1};{0}#{1}#{0}##0#$"})", who, damage);
    };
    // More helpers than the list holds. Each of them reports 40 seconds after joining, because
    // damage reported at once isn't counted, and leaves again.
    for (int i = 0; i < 55; ++i) {
        const std::string who = "Eve" + std::to_string(i);
        SignUp(who);
        GoTo(100 * i);
        Join(who);
        GoTo(100 * i + 40);
        EXPECT_EQ(Write(who, {{"Wall:", told(who, 1)}}), "");
        EXPECT_EQ(ErrorOf(Tell(server, "groups/clan/" + clan + "/user/username/" + who + "/leave", {}, who)), "");
    }
    // Each helper's entry ends with "$", so counting these counts the helpers.
    const auto helpers = [&] { return std::ranges::count(Read("Wall:"), '$'); };
    EXPECT_EQ(helpers(), 40);
    // The list is full, so one of the others has to make room for Bo; the number stays 40.
    EXPECT_EQ(Write("Bo", {{"Wall:", told("Bo", 2)}}), "");
    EXPECT_TRUE(Text::Contains(Read("Wall:"), "Bo#2#"));
    EXPECT_EQ(helpers(), 40);
}

/// Boosts of the alliance's points belong to the members who have won them.
TEST_F(EventTexts, StartNoBoostsThatNobodyHasWon)
{
    GoTo(10);
    const auto boostOf = [&](const std::string& id, const std::string& who) {
        AllianceBoostItem boost;
        boost.m_ID = id;
        boost.m_EndTimeStamp = At(86'400);
        boost.m_UserName = boost.m_DisplayName = who;
        return boost;
    };
    // The boost as a reward that waits to be used, under a key with its id. A boost can be started
    // just by the one for whom it waits.
    const auto waits = [&](const std::string& id, const std::string& who) {
        return QV_ClanReward::Create(id, boostOf(id, who).Pack(), AllianceBoostItem::RewardType(), At(86'400)).Pack();
    };
    const auto started = [&](const std::string& id, const std::string& who) {
        AllianceBoostItem boost = boostOf(id, who);
        boost.m_eState = AllianceBoostItem::State::ACTIVE;
        // Asks for an end after 4,000,000 seconds, about 46 days, which the servers must cut to
        // the time that boosts last.
        boost.m_EndTimeStamp = boost.m_DeadTimeStamp = At(4'000'000);
        return AllianceBoostItem::PackList({boost});
    };
    // No reward with the id "x" waits for Bo, so nothing starts, though the request itself isn't
    // an error.
    EXPECT_EQ(Write("Bo", {{"BoostItems", started("x", "Bo")}}), "");
    EXPECT_EQ(Read("BoostItems"), "");
    // Of twenty rewards, the first is stored and the eleventh isn't; where exactly the limit lies
    // is left open.
    for (int i = 0; i < 20; ++i)
        EXPECT_EQ(Write("Bo", {{"PERFRWD::b" + std::to_string(i), waits("b" + std::to_string(i), "Bo")}}), "");
    EXPECT_EQ(Read("PERFRWD::b0"), waits("b0", "Bo"));
    EXPECT_EQ(Read("PERFRWD::b10"), "") << "nobody wins as many";
    EXPECT_EQ(Write("Ann", {{"PERFRWD::a", waits("a", "Ann")}}), "");
    EXPECT_EQ(Write("Bo", {{"BoostItems", started("a", "Bo")}}), "");
    EXPECT_EQ(Read("BoostItems"), "") << "that one is Ann's";
    // The "-" in front of a key removes its text. Starting the boost and using up its reward go in
    // one request, and afterwards the reward must be gone, so it can't be used twice.
    EXPECT_EQ(Write("Bo", {{"BoostItems", started("b0", "Bo")}, {"-PERFRWD::b0", ""}}), "");
    const std::vector<AllianceBoostItem> running = AllianceBoostItem::LoadList(Read("BoostItems"));
    ASSERT_EQ(running.size(), 1u);
    EXPECT_EQ(running[0].m_UserName, "Bo");
    EXPECT_LT(running[0].m_EndTimeStamp, At(86'400)) << "as long as boosts last";
    EXPECT_EQ(Read("PERFRWD::b0"), "");
}

/// All members get a reward once their alliance has enough points in a league.
TEST_F(EventTexts, PayMilestonesOnlyOnceTheyAreReached)
{
    Json season = LeagueOf("Season", "", "");
    // Refers to the configs within the season, so what is added below is in it when the servers
    // get the leagues.
    Json& configs = Servers::Member(season, "configs");
    configs.Set("leaderboards",
                Json::Items{Json::Members{
                    {"lb_id", "alliance"}, {"lb_field", "league_scores['x11']"}, {"lb_target", "groups:clan"}}});
    // The number at the end of a reward's id is the index in this list: Season_0 needs 100 points
    // and Season_1 needs 5000.
    Json milestones = Json::List();
    for (const char* points : {"100", "5000"})
        milestones.Add(Json::Members{{"cond", std::string("score;>=;") + points}});
    configs.Set("rewards", Json::Items{Json::Members{{"progressRewards", milestones}}});
    server.SetLeagues(Json::Items{season});
    GoTo(600);
    // Bo's 150 points become the alliance's, which reaches the first milestone and not the second.
    const Form points{{"league_id", "Season"}, {"x11", "150"}};
    EXPECT_EQ(ErrorOf(Tell(server, "scores/profile/username/Bo/set", points, "Bo")), "");
    for (const auto& [id, isReached] : {std::pair<std::string, bool>("Season_0", true), {"Season_1", false}}) {
        const std::string text = QV_ClanReward::Create(id, "", "ALLIANCE_SEASONS_milestone", At(86'400)).Pack();
        EXPECT_EQ(Write("Bo", {{"PERFRWD::" + id, text}}), "");
        // The text for the first is stored unchanged; the one for the second is dropped without an
        // error.
        EXPECT_EQ(Read("PERFRWD::" + id), isReached ? text : "");
    }
}

/// All members see how a war has changed the alliance's rating. It is noted once, and the servers know it.
TEST_F(EventTexts, TellTheRatingThatAnAllianceHas)
{
    GoTo(100);
    const char* key = "|<WAR>|-Data";
    // Bo names first the true rating and then a wrong one. Both times the text must end with the
    // 100 that the servers know, and with 0 in place of the 5000 he claims.
    for (const int before : {100, 9}) {
        EXPECT_EQ(Write("Bo", {{key, Text::Format("{0};5000;{1};", At(99), before)}}), "");
        EXPECT_TRUE(Read(key).ends_with(";0;100;")) << Read(key);
    }
}

/// Members are ranked by their points in the sets. So they have none as long as nobody has begun a set.
TEST_F(EventTexts, BringNoPointsBeforeTheFirstSet)
{
    // Sends points for the event and returns what the servers have noted for Bo.
    const auto rankedWith = [&](const char* points) {
        const Form told{{"league_id", "Night"}, {"x11", points}};
        EXPECT_EQ(ErrorOf(Tell(server, "scores/profile/username/Bo/set", told, "Bo")), "");
        return server.Player("Bo")["league_scores"]["Night"]["x11"].Int();
    };
    // Ten seconds before BeginSet lets the first set begin. The event itself has begun, so just
    // the missing set can be why the points become 0.
    GoTo(50);
    EXPECT_EQ(rankedWith("500"), 0);
    BeginSet();
    GoTo(200);
    // The same 500 points count in full once there is a set, so the earlier refusal has no lasting
    // effect.
    EXPECT_EQ(rankedWith("500"), 500);
}
