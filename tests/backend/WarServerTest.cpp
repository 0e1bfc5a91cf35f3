// A war between alliances on the servers, phase by phase.
#include "backend/LeagueCalendar.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "server/wars/Wars.h"
#include "services/utilities/CryptoUtil.h"
#include "social/war/ActiveMemberInfo.h"
#include "social/war/FightScore.h"
#include "social/war/WarMapData.h"
#include "support/servers/ServerCalls.h"

#include <gmock/gmock.h>

namespace {

class WarServer : public testing::Test
{
protected:
    void SetUp() override
    {
        war = Json::Members{{"id", "War"}, {"first", start.UnixSeconds()}, {"everyMinutes", 30}, {"lastsMinutes", 27}};
        war.Set("phases", Json::Members{{"enlist_end_ts", 4},
                                        {"match_end_ts", 7},
                                        {"defense_end_ts", 12},
                                        {"war_end_ts", 24},
                                        {"reward_end_ts", 27}});
        war.Set("configs",
                Json::Members{{"custom", Json::Items{Json::Members{{"missionData", "34_AllianceWars/Battlefield"}}}}});
        war.Set("pays", Json::Items{Pay(0, "CURRENCY;Gold;;5"), Pay(1000, "CURRENCY;Gold;;9")});
        war.Set("results",
                Json::Members{{"English",
                               Json::Members{{"win", "Won"}, {"lose", "Lost"}, {"score", "{5} {0}:{1} {2} {3}:{4}"}}}});
        season = Json::Members{{"id", "Season"}, {"first", start.UnixSeconds()}, {"lastsHours", 24}};
        season.Set("configs",
                   Json::Members{
                       {"custom", Json::Items{Json::Members{{"mode", "ALLIANCE_WAR_SEASONS"}}}},
                       {"leaderboards", Json::Items{Json::Members{{"lb_id", "x10"}, {"lb_target", "groups:clan"}}}}});
        server.SetLeagues(Json::Items{war, season});
        GoTo(1);
    }
    static Json Pay(int from, const char* win)
    {
        return Json::Members{{"from", from}, {"win", win}, {"lose", "CURRENCY;Cash;;3"}, {"part", "CURRENCY;Cash;;1"}};
    }
    void TearDown() override { DateTime::SetClock({}); }
    void GoTo(int minute)
    {
        const DateTime now = DateTime::FromUnixSeconds(static_cast<double>(start.UnixSeconds() + minute * 60 + 1));
        DateTime::SetClock([now] { return now; });
    }
    void SignUpAt(const std::string& address, const std::string& who)
    {
        HttpRequest request{
            .method = "POST", .path = "/v1/app/kravix/profile/username/" + who + "/new", .from = address};
        request.headers.Add("Device-Key", who);
        server.GameServers::Answer(request);
    }
    /// Founds an alliance with two members, whose devices have the members' names.
    void Found(const std::string& owner, const std::string& member)
    {
        for (const std::string& name : {owner, member}) Tell(server, "profile/username/" + name + "/new", {}, name);
        const Form form{{"name", owner + "'s"}, {"attributes", R"({"tag":"OAK"})"}};
        clans[owner] = clans[member] =
            Tell(server, "groups/clan/user/username/" + owner + "/new", form, owner)["clan"]["id"].Text();
        Tell(server, "groups/clan/" + clans[owner] + "/user/username/" + member + "/join", {}, member);
    }
    /// Adds a made-up alliance; its members are the players in `defenders`.
    void AddRats(const Json& defenders)
    {
        std::vector<std::string> members;
        for (const auto& [name, theirs] : defenders.AllMembers()) {
            server.AddPlayer({.attributes = Json::Members{{"username", name}}, .isMadeUp = true});
            members.push_back(name);
        }
        server.AddClan(
            {.name = "Rats", .membership = "open", .members = members, .isMadeUp = true, .defenders = defenders});
    }
    Json Ask(const std::string& what, const std::string& who, Json more = Json::Object())
    {
        more.Set("userName", who);
        more.Set("clanId", clans[who]);
        if (!more.Has("leagueId")) more.Set("leagueId", "Warx0");
        WebRequest request = WebRequest::Post(server.Url("/qvgamesapi/" + what), more.Write(), "application/json");
        const Json reply = Answer(std::move(request), who);
        return reply.Has("data") ? reply["data"] : reply["error"]["code"];
    }
    /// Brings two alliances to the battle, in which all members but Cy have fought.
    void BeginWar()
    {
        Found("Ann", "Bo");
        Found("Cy", "Di");
        for (const char* owner : {"Ann", "Cy"}) Ask("userParticipate/participate", owner);
        GoTo(13);
        Fight("Ann", "150.0000199993101");
        Fight("Bo", "120.0000299993101");
        Fight("Di", "140.0000199993101");
    }
    /// The message that the player got about the war.
    std::string LetterTo(const std::string& who)
    {
        const Json letters = server.Player(who)["inbox"];
        return letters.Count() == 1 ? letters[0]["texts"]["English"]["description"].Text()
                                    : std::to_string(letters.Count()) + " letters";
    }
    void PutUp(const std::string& who, const std::string& defenders = "x")
    {
        const std::string key = "Warx0:_MemInfo-" + who;
        Tell(server, "storage/groups/clan/" + clans[who] + "/latestVersion",
             SaveOf(R"([{"key":")" + key + R"(","value":")" + defenders + R"("}])"), who);
    }
    void Leave(const std::string& who)
    {
        Tell(server, "groups/clan/" + clans[who] + "/user/username/" + who + "/leave", {}, who);
    }
    /// Reports a won or lost fight on a node of the rival's map.
    void Fight(const std::string& who, const char* packed)
    {
        Tell(server, "scores/profile/username/" + who + "/set", {{"league_id", "Warx0"}, {"x10", packed}}, who);
    }

    /// The player's place and points on a leaderboard: "2 with 70".
    std::string PlaceOf(const std::string& who, const std::string& board)
    {
        const Json told = ::Ask(server, "leaderboards/user/username/" + who + "?lb_id=" + board);
        const Json& own = told["leaderboards"]["score"]["you"];
        return own.Count() == 0 ? "none" : Text::Format("{0} with {1}", own["rank_global"].Int(), own["score"].Int64());
    }

    DateTime start = DateTime::UtcNow();
    BackendServer server{{.isForDevelopment = true}};
    Json war, season;                         // leagues of the war and its season
    std::map<std::string, std::string> clans; // ids of alliances, by member
};

}

TEST_F(WarServer, NamesOneWinnerToBothSides)
{
    Found("Ann", "Bo");
    Found("Cy", "Di");
    Found("Eve", "Flo");
    EXPECT_EQ(Ask("userParticipate/get", "Ann")["status"].Text(), "0") << "that is no error";
    EXPECT_EQ(Ask("userParticipate/participate", "Bo").Int(), 1004) << "Bo leads no alliance and can't enlist one";
    for (const char* owner : {"Ann", "Cy", "Eve"})
        EXPECT_EQ(Ask("userParticipate/participate", owner)["status"].Text(), "1");
    EXPECT_EQ(Ask("userParticipate/update", "Eve", Json::Members{{"status", "0"}})["status"].Text(), "0");
    EXPECT_EQ(Ask("fetchOpponentInfo", "Ann").Int(), 1011);

    GoTo(5);
    EXPECT_EQ(Ask("userParticipate/participate", "Eve").Int(), 1005);
    EXPECT_EQ(Ask("fetchOpponentInfo", "Ann")["clanId"].Text(), clans["Cy"]);
    EXPECT_EQ(Ask("fetchOpponentInfo", "Di")["clanId"].Text(), clans["Ann"]);
    EXPECT_EQ(Ask("fetchOpponentInfo", "Eve").Int(), 1012) << "she stays at home";

    Fight("Ann", "150.0000399993101"); // doesn't count, since the battle hasn't begun yet
    GoTo(13);
    Fight("Ann", "150.0000199993101");
    Fight("Ann", "120.0000299993101");
    Fight("Bo", "110.0000299993101"); // Ann has already won this node, so Bo's fight counts for nothing
    Fight("Bo", "4.0000450002101");   // a lost fight
    Fight("Di", "140.0000199993101");
    GoTo(24);
    EXPECT_EQ(Ask("fetchWarResult", "Ann").Int(), 3001) << "the last fights may still be on their way";
    Fight("Di", "110.0000399993101");
    GoTo(25);
    Fight("Di", "900.0000599993101"); // doesn't count, since the war is over
    for (const char* who : {"Ann", "Bo", "Cy"}) {
        const Json result = Ask("fetchWarResult", who);
        const bool hasWon = *who != 'C';
        EXPECT_EQ(result["warResult"].Text(), hasWon ? "win" : "lose");
        EXPECT_EQ(result["lbScore"].Double(), hasWon ? 270.0 : 250.0);
        EXPECT_EQ(result["oppnScore"].Double(), hasWon ? 250.0 : 270.0);
    }
    EXPECT_GT(::Ask(server, "groups/clan/" + clans["Ann"])["clan"]["profile_scores"]["x9"].Double(), 0.0);

    const Json season = ::Ask(server, "leaderboards?lb_id=Season%3Ax10")["leaderboards"]["score"]["all"];
    ASSERT_EQ(season.Count(), 2u);
    EXPECT_EQ(season[0]["score"].Double(), 270.0);

    const auto messageOf = [&](const char* who) { return server.Player(who)["inbox"][0]; };
    EXPECT_EQ(messageOf("Bo")["rwd_data"].Text(), "YES,,,,CURRENCY;Cash;;1~CURRENCY;Gold;;5")
        << "once, and by her tier";
    EXPECT_EQ(messageOf("Bo")["texts"]["English"]["description"].Text(), "Ann's 270:250 Cy's 2:2");
    EXPECT_EQ(messageOf("Di")["rwd_data"].Text(), "YES,,,,CURRENCY;Cash;;1~CURRENCY;Cash;;3");
    EXPECT_TRUE(messageOf("Cy").IsNull()) << "Cy has neither defended nor attacked, and should get no prize";
    EXPECT_EQ(server.Player("Ann")["inbox"].Count(), 1u);
}

TEST_F(WarServer, TellsHowItStandsUntilTheNextBeginsForTheAlliance)
{
    const auto standing = [&](const char* league) {
        const Json told = Ask("fetchWarStanding", "Bo", Json::Members{{"leagueId", league}});
        return Text::Format("{0} {1}:{2} {3}", told["warResult"].Text(), told["lbScore"].Int(), told["oppnScore"].Int(),
                            told["opponentInfo"]["clanName"].Text());
    };
    BeginWar();
    EXPECT_EQ(standing("Warx0"), " 270:140 Cy's");
    Fight("Di", "150.0000399993101");
    EXPECT_EQ(standing("Warx0"), " 270:290 Cy's");
    GoTo(28);
    Tell(server, "groups/clan/" + clans["Cy"] + "/delete", {{"force", "1"}}, "Cy");
    EXPECT_EQ(standing("Warx1"), "lose 270:290 Cy's") << "though the rival has gone";
    GoTo(31);
    Found("Eve", "Flo");
    for (const char* owner : {"Ann", "Eve"})
        Ask("userParticipate/participate", owner, Json::Members{{"leagueId", "Warx1"}});
    GoTo(35);
    EXPECT_EQ(standing("Warx1"), " 0:0 Eve's");
}

TEST_F(WarServer, CallsTheRivalAsItIsCalledByNow)
{
    BeginWar();
    const Form name{{"name", "Harbour"}, {"attributes", R"({"tag":"OAK"})"}};
    ASSERT_EQ(ErrorOf(Tell(server, "groups/clan/" + clans["Cy"], name, "Cy")), "");
    GoTo(25);
    EXPECT_EQ(LetterTo("Ann"), "Ann's 270:140 Harbour 2:1");
    EXPECT_EQ(Ask("fetchWarStanding", "Ann")["opponentInfo"]["clanName"].Text(), "Harbour");
}

TEST_F(WarServer, TakesPlaceThoughNobodyAsksForAnythingMeanwhile)
{
    Found("Ann", "Bo");
    Found("Cy", "Di");
    for (const char* owner : {"Ann", "Cy"}) Ask("userParticipate/participate", owner);
    GoTo(40);
    EXPECT_EQ(Ask("fetchWarResult", "Ann")["warResult"].Text(), "tie");
}

/// Members get the war's messages only once, however often they enlist their alliance or ask for the result.
TEST_F(WarServer, TellsItsNewsOnce)
{
    Found("Ann", "Bo");
    Found("Cy", "Di");
    for (const char* owner : {"Ann", "Ann", "Cy"}) Ask("userParticipate/participate", owner);
    GoTo(13);
    Fight("Ann", "150.0000199993101");
    GoTo(25);
    for (const char* who : {"Ann", "Bo", "Cy"}) Ask("fetchWarResult", who);
    const Json feed = ::Ask(server, "groups/clan/" + clans["Bo"] + "/activities", "Bo")["activities"];
    std::string news;
    for (const Json& told : feed.AllItems())
        if (const Json& said = told["extra_data"]; said.Has("tag"))
            news = said["tag"].Text() + " " + said["customData"].Text() + "\n" + news;
    EXPECT_EQ(news, "13~Warx0 \n15~Warx0 Cy's\n16~Warx0 150^0^Cy's\n");
}

TEST_F(WarServer, LeavesNobodyWithARivalWhoMeetsSomebodyElse)
{
    for (const char* owner : {"Ann", "Bo", "Cy"}) {
        Found(owner, std::string(owner) + "2");
        Ask("userParticipate/participate", owner);
    }
    GoTo(5);
    int alone = 0;
    for (const char* owner : {"Ann", "Bo", "Cy"}) {
        const std::string rival = Ask("fetchOpponentInfo", owner)["clanId"].Text();
        alone += rival.empty();
        for (const char* other : {"Ann", "Bo", "Cy"})
            if (clans[other] == rival) EXPECT_EQ(Ask("fetchOpponentInfo", other)["clanId"].Text(), clans[owner]);
    }
    EXPECT_EQ(alone, 1);
}

/// Eve enlists an alliance of her own after each other one. If they met in this order, she would be everybody's rival.
TEST_F(WarServer, LetsAlliancesOfOneAddressMeetEachOther)
{
    const std::vector<std::string> others = {"Ann", "Bo", "Cy", "Di"};
    for (const std::string& other : others)
        for (const auto& [owner, address] : {std::pair(other, "10.0.0." + other), {"Eve" + other, "10.0.0.1"}}) {
            SignUpAt(address, owner);
            Found(owner, owner + "2");
            Ask("userParticipate/participate", owner);
        }
    GoTo(5);
    for (const std::string& other : others) {
        const std::string rival = Ask("fetchOpponentInfo", other)["clanName"].Text();
        EXPECT_THAT(rival, testing::AllOf(testing::EndsWith("'s"), testing::Not(testing::StartsWith("Eve"))));
    }
}

/// One person could lead two alliances, and let one win all wars against the other.
TEST_F(WarServer, BringsNoPlaceInTheSeasonAgainstARivalOfTheSameHome)
{
    for (const char* who : {"Ann", "Bo", "Cy", "Di"}) SignUpAt("10.0.0.1", who);
    BeginWar();
    GoTo(25);
    EXPECT_EQ(Ask("fetchWarResult", "Ann")["warResult"].Text(), "win");
    EXPECT_EQ(server.Player("Ann")["inbox"].Count(), 1u) << "the war pays as any other";
    EXPECT_EQ(::Ask(server, "groups/clan/" + clans["Ann"])["clan"]["profile_scores"]["x9"].Double(), 0.0);
    EXPECT_EQ(PlaceOf("Ann", "Season:x10"), "none");
}

TEST_F(WarServer, FindsAMadeUpRivalAsStrongAsTheAllianceLeftOver)
{
    for (const auto& [name, strength] : {std::pair("Giants", 9000), {"Made up", 300}, {"Dwarfs", 0}}) {
        const std::string leader = std::string("Leader of ") + name;
        server.AddPlayer({.attributes = Json::Members{{"username", leader}},
                          .scores = Json::Members{{"hp", strength}},
                          .isMadeUp = true});
        server.AddClan({.name = name,
                        .membership = "open",
                        .attributes = Json::Object(),
                        .scores = Json::Object(),
                        .members = {leader},
                        .isMadeUp = true});
    }
    Found("Ann", "Bo");
    for (const char* who : {"Ann", "Bo"})
        Tell(server, std::string("scores/profile/username/") + who + "/set", {{"hp", "400"}}, who);
    Ask("userParticipate/participate", "Ann");
    GoTo(5);
    EXPECT_EQ(Ask("fetchOpponentInfo", "Bo")["clanName"].Text(), "Made up");
    GoTo(25);
    EXPECT_EQ(Ask("fetchWarResult", "Ann")["warResult"].Text(), "lose") << "nobody has fought for her";
    EXPECT_GT(Ask("fetchWarResult", "Ann")["oppnScore"].Double(), 0.0);
}

/// Returns a wrestler of the game's tables with about this rating.
static CharacterDataSummary WrestlerOf(float rating)
{
    static const std::map<float, CharacterDataSummary> all = [] {
        std::map<float, CharacterDataSummary> found;
        for (const auto& [key, who] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary())
            for (int rank = 0; rank <= who->MaxRank(); ++rank)
                for (int level = 0; level <= who->m_characterRankList[static_cast<size_t>(rank)].MaxLevel(); ++level) {
                    CharacterDataSummary one(*who);
                    one.m_rank = rank;
                    one.m_level = level;
                    one.ComputeWithinLimits();
                    found[one.m_rating] = one;
                }
        return found;
    }();
    return all.lower_bound(rating)->second;
}

/// A member's defenders with about these ratings, on the nodes from `first` on; below 0: on none.
static std::string Defenders(const std::vector<float>& ratings, int first = 0)
{
    ActiveMemberInfo member("");
    for (const float rating : ratings)
        member.m_ListOfDefendingCharacters.push_back({WrestlerOf(rating), first < 0 ? first : first++});
    return member.Pack();
}

TEST_F(WarServer, LetsMadeUpMembersBeatOnlyWeakerOnes)
{
    const std::string two = Defenders({658.0f, 300.0f});
    AddRats(Json::Members{{"rat1", two}, {"rat2", two}, {"rat3", two}});
    Found("Ann", "Bo");
    Ask("userParticipate/participate", "Ann");
    GoTo(8);
    PutUp("Bo", Defenders({3570.0f, 600.0f, 3500.0f, 100.0f, 900.0f}));
    PutUp("Ann", Defenders({3300.0f, 3200.0f}, 5));
    for (const int minute : {13, 18, 22, 25}) {
        GoTo(minute);
        EXPECT_LE(Ask("fetchWarStanding", "Ann")["oppnScore"].Double(), 330.0);
    }
    EXPECT_EQ(Ask("fetchWarResult", "Ann")["oppnScore"].Double(), 330.0)
        << "two they can beat, and one is free behind them";
    std::set<int> taken;
    for (const char* name : {"rat1", "rat2", "rat3"})
        taken.insert(FightScore::Read(server.Player(name)["league_scores"]["Warx0"]["x10"].Double())->node);
    EXPECT_THAT(taken, testing::ElementsAre(1, 4, 7)) << "the weakest stands behind a strong one";
}

/// Each member may write the alliance's progress, which the games of both sides believe. It must only say what was won,
/// and be so short that nobody's game needs long to read it.
TEST_F(WarServer, IsDecidedByFightsWhateverMembersWrite)
{
    BeginWar();
    const std::string path = "storage/groups/clan/" + clans["Bo"] + "/latestVersion";
    const auto write = [&](const char* key, const std::string& text) {
        const Json state = Json::Members{{"key", key}, {"value", text}};
        return ErrorOf(Tell(server, path, SaveOf(Json(Json::Items{state}).Write()), "Bo"));
    };
    std::string all = "1766640000#a#0#0#0#|NPD|0|20|20|120|", fighters;
    for (int node = 0; node < Servers::Wars::nodes; ++node) all += std::to_string(node) + "0;30;0;0|";
    for (int i = 0; i < 10'000; ++i) fighters += Text::Format("0;{0};9999999999;9999999999,", i);
    EXPECT_EQ(write("Warx0:_WarMap", all + "#|IFU|," + fighters + "#"), "") << "honest games write it, too";
    const std::string won = "|20|10;30;`0^0^^0;0|20;30;`0^0^^0;0|#|IFU|,#"; // by Ann and Bo
    EXPECT_THAT(::Ask(server, path, "Di").Write(), testing::HasSubstr(won));
    EXPECT_EQ(write("-Warx0:_WarMap", ""), "");
    EXPECT_THAT(::Ask(server, path, "Di").Write(), testing::HasSubstr(won));
    GoTo(31);
    EXPECT_EQ(write("-Warx0:_WarMap", ""), "") << "the games of the next war clean up";
    EXPECT_THAT(::Ask(server, path, "Di").Write(), testing::Not(testing::HasSubstr("Warx0:_WarMap")));
}

/// Games of 2026 write their map until the servers count as many nodes, and ask for nothing else about the war
/// meanwhile.
TEST_F(WarServer, ShowsWhatCameTooLateThoughItDoesNotCount)
{
    BeginWar();
    GoTo(26);
    Fight("Bo", "110.0000399993101");
    const std::string path = "storage/groups/clan/" + clans["Bo"] + "/latestVersion";
    const std::string all = "1766640000#a#0#0#0#|NPD|0|20|20|30|10;30;0;0|20;30;0;0|30;30;0;0|#|IFU|,#";
    ASSERT_EQ(WarMapData::CapturedIn(all), 3);
    const Json state = Json::Members{{"key", "Warx0:_WarMap"}, {"value", all}};
    const Json written = Tell(server, path, SaveOf(Json(Json::Items{state}).Write()), "Bo")["updated_states"];
    const Json read = ::Ask(server, path + "?keys=%5B%22Warx0:_WarMap%22%5D", "Bo")["states"];
    for (const Json& told : {written, read}) EXPECT_EQ(WarMapData::CapturedIn(told[0]["value"].Text()), 3);
    EXPECT_EQ(Ask("fetchWarResult", "Bo")["lbScore"].Double(), 270.0);
}

/// Who closes the whole defence with weak wrestlers loses the battle for all. Stronger ones who have found no place
/// then take theirs: those of newcomers, and those of a home that holds most of the map.
TEST_F(WarServer, IsDefendedByStrongOnesWhoeverCameFirst)
{
    const std::vector<float> weak(5, 200.0f), strong(5, 900.0f);
    const auto join = [&](const std::string& who, const std::string& whose) {
        Tell(server, "profile/username/" + who + "/new", {}, who);
        clans[who] = clans[whose];
        Tell(server, "groups/clan/" + clans[who] + "/user/username/" + who + "/join", {}, who);
    };
    const auto strongOnes = [&](const char* whose) {
        const Json states = ::Ask(server, "storage/groups/clan/" + clans[whose] + "/latestVersion", whose)["states"];
        int count = 0;
        for (const Json& state : states.AllItems())
            for (const auto& who : ActiveMemberInfo("", state["value"].Text()).m_ListOfDefendingCharacters)
                count += who.m_NodeID >= 0 && who.m_rating >= strong.front();
        return count;
    };
    Found("Ann", "Bo");
    Found("Cy", "Di");
    join("Flo", "Cy");
    for (const char* owner : {"Ann", "Cy"}) Ask("userParticipate/participate", owner);
    for (const std::string who : {"Cy", "Di"}) { // they share a home
        HttpRequest login{
            .method = "POST", .path = "/v1/app/kravix/profile/username/" + who + "/login", .from = "10.0.0.1"};
        login.headers.Add("Device-Key", who);
        server.GameServers::Answer(login);
    }
    GoTo(8);
    join("Eve", "Ann");
    for (const char* who : {"Eve", "Ann"}) PutUp(who, Defenders(std::vector(10, 900.0f)));
    EXPECT_EQ(strongOnes("Ann"), 0) << "a team has five, also that of a leader";
    for (const auto& [who, node] : {std::pair("Eve", 0), {"Cy", 0}, {"Di", 5}}) PutUp(who, Defenders(weak, node));
    for (const char* who : {"Ann", "Flo"}) PutUp(who, Defenders(strong, -1));
    GoTo(13);
    Ask("fetchOpponentInfo", "Ann");
    EXPECT_EQ(strongOnes("Ann"), 5);
    EXPECT_EQ(strongOnes("Flo"), 4) << "the two keep half of the map";
    const std::string texts = R"([{"key":"-Warx0:_MemInfo-Ann","value":""}])";
    Tell(server, "storage/groups/clan/" + clans["Ann"] + "/latestVersion", SaveOf(texts), "Ann");
    for (const std::string& others : {Defenders({}), Defenders(weak), Defenders(strong, -1)}) PutUp("Ann", others);
    EXPECT_EQ(strongOnes("Ann"), 5) << "they fight until the battle's end";
}

/// Two members who beat made-up alliances must reach the next division in one or two evenings, since there are only
/// such rivals where few people play.
TEST_F(WarServer, RaisesEveryWinnerHoweverSmallAndAgainstAnyRival)
{
    AddRats(Json::Members{{"rat", Defenders({320.0f, 280.0f})}});
    const auto gainOf = [&](const std::string& owner, const std::string& member, int strength, int war) {
        Found(owner, member);
        for (const std::string& who : {owner, member}) {
            const std::string summary = Text::Format("8|0|5|Titan^STAR_1|NONE|{0}|5|{1}|", strength, 5 * strength);
            Tell(server, "profile/username/" + who, {{"attrib:customData", summary}}, who);
        }
        const std::string clan = "groups/clan/" + clans[owner];
        // sent by games, but the servers compute the alliance's strength themselves
        Tell(server, "scores/" + clan + "/user/username/" + owner + "/set", {{"x13", "0"}}, owner);
        const Json league = Json::Members{{"leagueId", "Warx" + std::to_string(war)}};
        GoTo(30 * war + 1);
        Ask("userParticipate/participate", owner, league);
        GoTo(30 * war + 13);
        for (const char* won : {"150.0000199993101", "150.0000299993101", "150.0000399993101"})
            Tell(server, "scores/profile/username/" + owner + "/set",
                 {{"league_id", league["leagueId"].Text()}, {"x10", won}}, owner);
        GoTo(30 * war + 25);
        EXPECT_EQ(Ask("fetchWarResult", owner, league)["warResult"].Text(), "win");
        return ::Ask(server, clan)["clan"]["profile_scores"]["x9"].Double();
    };
    EXPECT_GE(gainOf("Ann", "Bo", 300, 0), 20.0);
    EXPECT_GE(gainOf("Cy", "Di", 9000, 1), 5.0) << "for whom that is easy";
}

/// Made-up members may win only half of the map's nodes, even if they are strong: they attack last, and leave the nodes
/// to the others until then. That mustn't depend on how often somebody looks at the war.
TEST_F(WarServer, LetsMadeUpMembersTakeHalfOfTheMapHoweverOftenSomebodyLooks)
{
    Json defenders = Json::Object();
    for (int i = 0; i < 9; ++i) defenders.Set("rat" + std::to_string(i), Defenders({i < 3 ? 200.0f : 700.0f}));
    AddRats(defenders);
    Found("Ann", "Bo");
    Ask("userParticipate/participate", "Ann");
    GoTo(8);
    PutUp("Bo", Defenders({1200.0f, 1200.0f, 1200.0f, 300.0f}));
    for (const int minute : {22, 23, 25}) {
        GoTo(minute);
        Ask("fetchWarStanding", "Ann");
    }
    EXPECT_EQ(Ask("fetchWarResult", "Ann")["oppnScore"].Double(), 660.0);
}

TEST_F(WarServer, IsSettledAsItEndedHoweverLateSomebodyLooks)
{
    BeginWar();
    GoTo(3000); // the war's season is over by now, too
    EXPECT_EQ(LetterTo("Ann"), "Ann's 270:140 Cy's 2:1");
    EXPECT_EQ(LetterTo("Di"), "Cy's 140:270 Ann's 1:2");
    EXPECT_EQ(LetterTo("Cy"), "0 letters") << "Cy hasn't helped in the war, and should get no letter";
    GoTo(6000);
    EXPECT_EQ(LetterTo("Bo"), "Ann's 270:140 Cy's 2:1") << "once";
    EXPECT_EQ(::Ask(server, "leaderboards?lb_id=Season%3Ax10")["leaderboards"]["score"]["total_score"].Double(), 410.0);
}

/// An alliance that has filled its storage must not keep the war from ending.
TEST_F(WarServer, IsSettledThoughAnAllianceHasNoRoomLeft)
{
    const auto fill = [&](const std::string& whose, const char* who) {
        int league = 0;
        for (const size_t scores : {200, 20, 2, 1})
            for (std::string refused; refused.empty(); ++league) {
                Form form{{"league_id", std::to_string(league)}};
                for (size_t i = 0; i < scores; ++i)
                    form.push_back({scores == 1 ? "a" : std::string(90, 'a') + std::to_string(i), "1"});
                refused = ErrorOf(Tell(server, "scores/" + whose + "/username/" + who + "/set", form, who));
            }
    };
    BeginWar();
    Found("Eve", "Flo");
    fill("groups/clan/" + clans["Ann"] + "/user", "Ann");
    fill("profile", "Flo");
    GoTo(25);
    EXPECT_EQ(Ask("fetchWarResult", "Cy")["warResult"].Text(), "lose");
    EXPECT_EQ(Ask("fetchWarResult", "Ann")["warResult"].Text(), "win");
    const Form flo{{"user:mode", "username"}, {"user:id", "Flo"}};
    EXPECT_EQ(ErrorOf(Tell(server, "groups/clan/" + clans["Eve"] + "/user/username/Eve/remove", flo, "Eve")), "");
}

TEST_F(WarServer, PaysAHelperThoughTheHelperOrTheRivalHasGone)
{
    Found("Eve", "Flo");
    Found("Guy", "Hal");
    for (const char* owner : {"Eve", "Guy"}) Ask("userParticipate/participate", owner);
    GoTo(8);
    PutUp("Flo");
    Tell(server, "profile/username/Flo", {{"attrib:username", "Flora"}}, "Flo");
    GoTo(14);
    Fight("Guy", "100.0000199993101");
    Fight("Hal", "0"); // this player enters the map but doesn't fight
    Leave("Flo");
    Tell(server, "groups/clan/" + clans["Guy"] + "/delete", {{"force", "1"}}, "Guy");
    EXPECT_EQ(Ask("fetchOpponentInfo", "Eve")["clanId"].Text(), clans["Guy"])
        << "Eve should still be able to take Guy's map after Guy's clan is gone";
    Fight("Eve", "150.0000199993101");
    GoTo(25);
    EXPECT_EQ(LetterTo("Eve"), "Eve's 150:100 Guy's 1:1");
    EXPECT_EQ(LetterTo("Flo"), "Eve's 150:100 Guy's 1:1") << "she has defended, whatever she is called by now";
    EXPECT_EQ(LetterTo("Guy"), "Guy's 100:150 Eve's 1:1");
    EXPECT_EQ(LetterTo("Hal"), "0 letters");
    GoTo(500 * 24 * 60);
    const Json asked = Json::Members{{"player", server.Player("Eve")["vantorix_id"]}, {"lan", "English"}};
    WebRequest request = WebRequest::Post(server.Url("/inbox"), asked.Write(), "application/json");
    request.headers.Add("Device-Key", "Eve");
    const std::string inbox = CryptoUtil::DecryptData(request.SendAndWait().body).value_or("");
    EXPECT_THAT(inbox, testing::HasSubstr("150:100 Guy's 1:1")) << "it waits until she comes";
}

/// The result of a season must not depend on when players ask for it, or on what has become of their alliances since.
TEST_F(WarServer, NotesAtTheEndOfASeasonHowEachStood)
{
    BeginWar();
    GoTo(24 * 60 + 1);
    Leave("Bo");
    EXPECT_EQ(ErrorOf(Tell(server, "groups/clan/" + clans["Cy"] + "/delete", {{"force", "1"}}, "Cy")), "");
    Tell(server, "profile/username/Eve/new", {}, "Eve");
    for (const auto& [who, place] : {std::pair("Ann", 1), {"Bo", 1}, {"Cy", 2}, {"Di", 2}, {"Eve", 0}}) {
        const Json board = ::Ask(server, std::string("leaderboards/user/username/") + who + "?lb_id=Season%3Ax10");
        const Json& own = board["leaderboards"]["score"]["you"];
        EXPECT_EQ(own["rank_global"].Int(), place) << who;
        EXPECT_EQ(own["clan_id"].Text(), clans[who]) << who;
    }
}

/// There are so many alliances that the servers can't compute all results at once without keeping other requests
/// waiting. Members leave meanwhile, the best ones first.
TEST_F(WarServer, IsSettledForManyAlliancesWithTheirSeason)
{
    constexpr int alliances = 24, points = 150;
    const auto name = [](const char* who, int alliance) { return who + std::to_string(alliance); };
    for (int i = 1; i <= alliances; ++i) {
        Found(name("Ann", i), name("Bo", i));
        Ask("userParticipate/participate", name("Ann", i));
    }
    GoTo(8);
    for (int i = 1; i <= alliances; ++i) PutUp(name("Bo", i));
    GoTo(13);
    for (int i = 1; i <= alliances; ++i) Fight(name("Ann", i), (std::to_string(points - i) + ".0000199993101").c_str());
    GoTo(24 * 60 + 1);
    for (int i = 1; i <= alliances; ++i) Leave(name("Bo", i));
    for (int i = 1; i <= alliances; ++i) {
        const std::string who = name("Bo", i), score = std::to_string(points - i);
        EXPECT_THAT(LetterTo(who), testing::StartsWith(name("Ann", i) + "'s " + score + ":"));
        const Json board = ::Ask(server, "leaderboards/user/username/" + who + "?lb_id=Season%3Ax10")["leaderboards"];
        EXPECT_EQ(board["score"]["you"]["rank_global"].Int(), i) << who;
    }
}

/// A league that begins anew each day, and ranks alliances by the points of their members.
static Json EveryNight(int64_t first)
{
    const Json board =
        Json::Members{{"lb_id", "all"}, {"lb_target", "groups:clan"}, {"lb_field", "league_scores['x11']"}};
    Json night = Json::Members{{"id", "Night"}, {"first", first}, {"everyHours", 24}, {"lastsHours", 24}};
    night.Set("configs", Json::Members{{"leaderboards", Json::Items{board}}});
    return night;
}

TEST_F(WarServer, KnowsHowEachStoodInAnEventThoughNobodyHasAskedForDays)
{
    server.SetLeagues(Json::Items{EveryNight(start.UnixSeconds())});
    Found("Ann", "Bo");
    const auto win = [&](const char* points) {
        Tell(server, "scores/profile/username/Bo/set", {{"league_id", "Nightx0"}, {"x11", points}}, "Bo");
    };
    const auto own = [&] {
        return ::Ask(server, "leaderboards/user/username/Bo?lb_id=Nightx0%3Aall")["leaderboards"]["score"]["you"];
    };
    win("30");
    GoTo(5 * 24 * 60);
    EXPECT_EQ(own()["score"].Double(), 30.0);
    GoTo(60); // the servers' clock was ahead, and is put back
    win("70");
    EXPECT_EQ(own()["score"].Double(), 70.0);
    GoTo(5 * 24 * 60);
    Leave("Bo");
    EXPECT_EQ(own()["clan_id"].Text(), clans["Bo"]);
    EXPECT_EQ(own()["score"].Double(), 70.0);
}

/// Games may tell only days later what members have won for their alliance: older ones wait for the end of a set.
TEST_F(WarServer, KnowsHowAnAllianceWouldHaveStoodWithWhatCameTooLate)
{
    server.SetLeagues(Json::Items{EveryNight(start.UnixSeconds())});
    Found("Ann", "Bo");
    Found("Cy", "Di");
    const auto win = [&](const std::string& who, const char* points) {
        Tell(server, "scores/profile/username/" + who + "/set", {{"league_id", "Nightx0"}, {"x11", points}}, who);
    };
    win("Cy", "50");
    GoTo(5 * 24 * 60);
    win("Bo", "70");
    win("Di", "30");
    for (const auto& [who, place] :
         {std::pair("Ann", "none"), {"Bo", "1 with 70"}, {"Cy", "1 with 50"}, {"Di", "1 with 80"}})
        EXPECT_EQ(PlaceOf(who, "Nightx0%3Aall"), place) << who;
}

/// A member stays away for months, and the alliance removes them. They must still see their place in the last league of
/// which they were a part.
TEST_F(WarServer, KnowsTheResultForAPlayerAwayForMonths)
{
    constexpr int day = 24 * 60, nights = 120;
    server.SetLeagues(Json::Items{EveryNight(start.UnixSeconds())});
    Found("Ann", "Bo");
    Tell(server, "profile/username/Cy/new", {}, "Cy");
    Tell(server, "groups/clan/" + clans["Ann"] + "/user/username/Cy/join", {}, "Cy");
    const auto win = [&](const std::string& who, const std::string& night) {
        Tell(server, "scores/profile/username/" + who + "/set", {{"league_id", "Nightx" + night}, {"x11", "30"}}, who);
    };
    Tell(server, "profile/username/Bo/login", {}, "Bo");
    // Cy has a save, but hasn't played since the servers began to note when players play.
    Tell(server, "storage/username/Cy/latest", SaveOf(R"([{"key": "summary", "value": "hers"}])"), "Cy");
    win("Bo", "0");
    for (int night = 1; night < nights; ++night) {
        GoTo(night * day + 1);
        win("Ann", std::to_string(night));
    }
    Leave("Bo");
    for (const std::string who : {"Bo", "Cy"}) {
        Tell(server, "profile/username/" + who + "/login", {}, who);
        const Json board = ::Ask(server, "leaderboards/user/username/" + who + "?lb_id=Nightx0%3Aall")["leaderboards"];
        EXPECT_EQ(board["score"]["you"]["rank_global"].Int(), 1) << who;
        EXPECT_EQ(board["score"]["you"]["score"].Double(), 30.0) << who;
        EXPECT_LT(server.Player(who)["standings"].Count(), 40u) << "games know no others";
    }
}

TEST_F(WarServer, AddsUpWhatMembersBringWithWhatTheyHadBroughtBeforeThat)
{
    Json uncounted = EveryNight(start.UnixSeconds());
    uncounted.Remove("configs");
    server.SetLeagues(Json::Items{uncounted});
    Found("Ann", "Bo");
    Found("Cy", "Di");
    const auto win = [&](const char* night, const char* points) {
        Tell(server, "scores/profile/username/Bo/set", {{"league_id", night}, {"x11", points}}, "Bo");
    };
    const auto altogether = [&](const std::string& who, const std::string& board) {
        const Json told = ::Ask(server, "leaderboards/user/username/" + who + "?lb_id=" + board);
        return told["leaderboards"]["score"]["you"]["score"].Double();
    };
    win("Nightx0", "30");
    Tell(server, "scores/profile/username/Di/set", {{"league_id", "Nightx0"}, {"x11", "40"}}, "Di");
    server.SetLeagues(Json::Items{EveryNight(start.UnixSeconds())});
    GoTo(25 * 60);
    for (const char* points : {"50", "70", "70"}) win("Nightx1", points);
    // Bo and Di leave their alliances; Di has won nothing in this league
    for (const char* who : {"Bo", "Di"}) Leave(who);
    Tell(server, "groups/clan/" + clans["Cy"] + "/user/username/Bo/join", {}, "Bo");
    GoTo(25 * 60 + 1);
    win("Nightx1", "20");
    EXPECT_EQ(altogether("Ann", "clans%2Fx11"), 100.0);
    EXPECT_EQ(altogether("Cy", "clans%2Fx11"), 60.0);
    EXPECT_EQ(altogether("Bo", "x11"), 120.0);
}

/// One of a member's two devices wasn't used for a while. It reports its old points and one more fight, until it has
/// loaded the other one's save. No fight may count twice.
TEST_F(WarServer, CountsOnceWhatAMemberWinsOnTwoDevices)
{
    server.SetLeagues(Json::Items{EveryNight(start.UnixSeconds())});
    Found("Ann", "Bo");
    for (const char* points : {"100", "150", "110", "160"})
        Tell(server, "scores/profile/username/Bo/set", {{"league_id", "Nightx0"}, {"x11", points}}, "Bo");
    for (const char* board : {"Nightx0%3Aall", "clans%2Fx11", "x11"}) {
        const Json told = ::Ask(server, std::string("leaderboards/user/username/Bo?lb_id=") + board);
        EXPECT_EQ(told["leaderboards"]["score"]["you"]["score"].Double(), 160.0) << board;
    }
}

// --- Another table of leagues

namespace {

struct TableChange
{
    const char* name;
    std::function<void(Json& war)> make;
};
class WarServerWithAnotherTable : public WarServer, public testing::WithParamInterface<TableChange>
{};

}

TEST_P(WarServerWithAnotherTable, PlaysWhatRunsToItsEndAndPaysItAsItBegan)
{
    BeginWar();
    Json changed = war;
    GetParam().make(changed);
    GoTo(15);
    server.SetLeagues(Json::Items{changed, season});
    EXPECT_EQ(Ask("fetchWarStanding", "Ann")["lbScore"].Double(), 270.0);
    Fight("Di", "150.0000399993101");
    server.SetLeagues(Json::Items{war, season}); // the operator takes back the change to the war's table
    GoTo(25);
    EXPECT_EQ(LetterTo("Ann"), "Ann's 270:290 Cy's 2:2");
    EXPECT_EQ(server.Player("Di")["inbox"][0]["rwd_data"].Text(), "YES,,,,CURRENCY;Cash;;1~CURRENCY;Gold;;5");
}

INSTANTIATE_TEST_SUITE_P(
    All, WarServerWithAnotherTable,
    testing::Values(TableChange{"Hourly", [](Json& war) { war.Set("everyMinutes", 60); }},
                    TableChange{"FromAnotherTimeOn", [](Json& war) { war.Set("first", war["first"].Int64() + 600); }},
                    TableChange{"PhaseWithASlip", [](Json& war) { war.Set("phases", Json::Members{{"war_end", 24}}); }},
                    TableChange{"OtherPay", [](Json& war) { war.Set("pays", Json::List()); }},
                    TableChange{"OtherName", [](Json& war) { war.Set("id", "war"); }}),
    [](const auto& test) { return test.param.name; });

TEST_F(WarServer, PlaysNoWarThatItsTableCancels)
{
    BeginWar();
    PutUp("Ann");
    war.Set("cancelled", true);
    server.SetLeagues(Json::Items{war, season});
    EXPECT_EQ(Ask("fetchWarStanding", "Ann").Int(), 1001);
    GoTo(25);
    EXPECT_EQ(LetterTo("Ann"), "0 letters");
    war.Remove("cancelled");
    server.SetLeagues(Json::Items{war, season});
    EXPECT_EQ(Ask("fetchWarStanding", "Ann").Int(), 1001) << "that one is gone for good";
    GoTo(31);
    EXPECT_EQ(Ask("userParticipate/get", "Ann", Json::Members{{"leagueId", "Warx1"}})["status"].Text(), "0");
    // When a game stores its player's defenders, it also deletes the texts that earlier wars have left.
    const std::string texts = R"([{"key":"-Warx0:_MemInfo-Ann","value":""},{"key":"Warx1:_MemInfo-Bo","value":"x"}])";
    EXPECT_EQ(ErrorOf(Tell(server, "storage/groups/clan/" + clans["Bo"] + "/latestVersion", SaveOf(texts), "Bo")), "");
}

/// Last night's places are still paid, and tonight goes on if the operator takes it back.
TEST_F(WarServer, LeavesOtherNightsAloneIfItsTableCancelsOne)
{
    Json night = EveryNight(start.UnixSeconds());
    const auto set = [&](bool isCancelled) {
        night.Set("cancelled", isCancelled);
        server.SetLeagues(Json::Items{night});
    };
    set(false);
    Found("Ann", "Bo");
    const auto look = [&](const char* league) {
        const Json board = ::Ask(server, std::string("leaderboards/user/username/Bo?lb_id=") + league + "%3Aall");
        const Json& told = board["leaderboards"]["score"];
        return std::to_string(told["you"]["score"].Int64()) + (told["is_final"].Bool(true) ? "" : "?");
    };
    const auto win = [&](const char* league, const char* points) {
        Tell(server, "scores/profile/username/Bo/set", {{"league_id", league}, {"x11", points}}, "Bo");
    };
    win("Nightx0", "30");
    GoTo(30 * 60);
    win("Nightx1", "40");
    for (const bool isCancelled : {true, false}) {
        set(isCancelled);
        EXPECT_EQ(look("Nightx0"), "30");
        EXPECT_EQ(look("Nightx1"), isCancelled ? "0?" : "40?");
    }
    GoTo(49 * 60);
    EXPECT_EQ(look("Nightx1"), "40");
}

/// No league may get an earlier one's number, since games use it to look up what their players have done in a league.
TEST_F(WarServer, GivesNoLeagueTheNumberOfAnEarlierOne)
{
    std::map<std::string, int64_t> begun;
    Json night = EveryNight(start.UnixSeconds() - 10 * 86400);
    const auto look = [&] {
        Json::Items running = ::Ask(server, "leagues/username/Ann/running")["leagues"].AllItems();
        std::erase_if(running, [](const Json& league) { return !league["league_id"].Text().starts_with("Night"); });
        EXPECT_LE(running.size(), 1u);
        for (const Json& league : running) {
            const int64_t begins = league["start_time_timestamp"].Int64();
            const auto known = begun.emplace(league["league_id"].Text(), begins).first;
            EXPECT_EQ(known->second, begins) << known->first;
        }
    };
    constexpr int day = 24 * 60;
    int now = 1;
    for (const int hours : {24, 30, 24, 12, 48}) {
        night.Set("everyHours", hours);
        night.Set("lastsHours", hours);
        if (hours == 12) night.Set("first", start.UnixSeconds() + now * 60);
        server.SetLeagues(Json::Items{night});
        for (int i = 0; i < 6; ++i, now += day / 2) {
            GoTo(now);
            look();
        }
    }
    EXPECT_GT(begun.size(), 12u);
}

// --- Clocks and late points

/// The servers' clock was ahead for a moment, so the war ended too early. In the end, messages and rewards must follow
/// the real result.
TEST_F(WarServer, IsSettledAnewWhereTheClockWasAhead)
{
    BeginWar();
    const auto ratingOf = [&](const char* who) {
        return ::Ask(server, "groups/clan/" + clans[who])["clan"]["profile_scores"]["x9"].Double();
    };
    GoTo(25);
    const Json early = server.Player("Di")["inbox"][0];
    EXPECT_EQ(LetterTo("Di"), "Cy's 140:270 Ann's 1:2");
    EXPECT_EQ(ratingOf("Cy"), 0.0);
    Fight("Di", "150.0000399993101"); // the clock is still ahead
    GoTo(16);
    EXPECT_EQ(LetterTo("Di"), "0 letters") << "nobody has won yet";
    EXPECT_EQ(ratingOf("Ann"), 0.0);
    GoTo(25);
    EXPECT_EQ(LetterTo("Di"), "Cy's 290:270 Ann's 2:2");
    EXPECT_EQ(server.Player("Di")["inbox"][0]["rwd_id"], early["rwd_id"]) << "a game that had it gets no second one";
    EXPECT_GT(ratingOf("Cy"), 0.0);
    EXPECT_EQ(ratingOf("Ann"), 0.0);
    EXPECT_EQ(PlaceOf("Cy", "Season%3Ax10"), "1 with 290");
    EXPECT_EQ(PlaceOf("Ann", "Season%3Ax10"), "2 with 270");
    const Json feed = ::Ask(server, "groups/clan/" + clans["Bo"] + "/activities", "Bo")["activities"];
    EXPECT_EQ(std::ranges::count_if(feed.AllItems(),
                                    [](const Json& told) { return told["extra_data"]["tag"].Text() == "16~Warx0"; }),
              1);
}

TEST_F(WarServer, FindsRivalsAnewWhereTheClockWasAhead)
{
    const std::vector<std::string> owners{"Ann", "Cy", "Eve", "Guy"};
    for (const std::string& owner : owners) Found(owner, owner + "2");
    for (const char* owner : {"Ann", "Cy"}) Ask("userParticipate/participate", owner);
    GoTo(13);
    (void)Ask("fetchOpponentInfo", "Ann");
    GoTo(2);
    for (const char* owner : {"Eve", "Guy"}) Ask("userParticipate/participate", owner);
    GoTo(5);
    for (const std::string& owner : owners) EXPECT_FALSE(Ask("fetchOpponentInfo", owner)["clanId"].Text().empty());
}

/// Players get some time after a league's end to report their points. Then the places are paid, and must not change any
/// more.
TEST_F(WarServer, KeepsThePlacesOfALeagueHoweverLateSomebodyTellsMore)
{
    server.SetLeagues(Json::Items{Json::Members{{"id", "Cup"}, {"first", start.UnixSeconds()}, {"lastsMinutes", 60}}});
    const auto tell = [&](const char* who, const char* points) {
        Tell(server, std::string("scores/profile/username/") + who + "/set", {{"league_id", "Cup"}, {"points", points}},
             who);
    };
    for (const char* who : {"Ann", "Bo", "Cy"}) Tell(server, std::string("profile/username/") + who + "/new", {}, who);
    tell("Ann", "50");
    tell("Bo", "30");
    GoTo(70); // the clock is ahead
    tell("Bo", "40");
    GoTo(30);
    EXPECT_EQ(PlaceOf("Bo", "Cup%3Apoints"), "2 with 40");
    GoTo(60); // a second after the end
    tell("Ann", "60");
    GoTo(62);
    tell("Bo", "90");
    tell("Cy", "70");
    EXPECT_EQ(PlaceOf("Ann", "Cup%3Apoints"), "1 with 60");
    EXPECT_EQ(PlaceOf("Bo", "Cup%3Apoints"), "1 with 90") << "Bo's own place, had the points come in time";
    EXPECT_EQ(PlaceOf("Cy", "Cup%3Apoints"), "1 with 70");
    EXPECT_EQ(PlaceOf("Ann", "Cup%3Apoints"), "1 with 60") << "nobody's place changes because of it";
}

/// The machine's clock is ahead by months when the servers start, and is put right soon afterwards. Leagues must still
/// end in time.
TEST_F(WarServer, SettlesLeaguesInTimeThoughTheClockWasAheadAtItsStart)
{
    const Json cup = Json::Members{{"id", "Cup"}, {"first", start.UnixSeconds()}, {"lastsMinutes", 60}};
    const TemporaryFolder folder;
    ASSERT_TRUE(Files::Write(folder / "shared/leagues.json", Json(Json::Items{cup}).Write()));
    const auto tell = [](const BackendServer& to, const std::string& who, const char* points) {
        Tell(to, "profile/username/" + who + "/new", {}, who);
        Tell(to, "scores/profile/username/" + who + "/set", {{"league_id", "Cup"}, {"points", points}}, who);
    };
    tell(BackendServer({.folder = folder.Path()}), "Ann", "50");
    GoTo(200'000);
    (void)::Ask(BackendServer({.folder = folder.Path()}), "profile/username/Ann");
    GoTo(30);
    const BackendServer servers({.folder = folder.Path()});
    tell(servers, "Bo", "30");
    GoTo(62);
    tell(servers, "Bo", "90"); // too late to count
    const Json board = ::Ask(servers, "leaderboards/user/username/Ann?lb_id=Cup%3Apoints")["leaderboards"]["score"];
    EXPECT_EQ(board["you"]["rank_global"].Int(), 1);
}

/// Each war and each cage tournament is a league of its own. Many players take part in all of them every evening, and
/// the servers must keep all results.
TEST_F(WarServer, KeepsWhatEachHasInTheWeeksLeaguesOfTheGamesCalendar)
{
    constexpr int wars = 110;
    LeagueCalendar calendar;
    calendar.LoadPackaged();
    std::vector<std::string> running;
    for (const LeagueCalendar::Round& round : calendar.RoundsAround(start.UnixSeconds()))
        if (round.GetPeriod().begins <= start.UnixSeconds() && round.GetPeriod().ends > start.UnixSeconds() + 3600)
            running.push_back(round.Id());
    ASSERT_GT(running.size(), 5u);
    Tell(server, "profile/username/Ann/new", {}, "Ann");
    const auto tell = [&](const std::string& league) {
        Tell(server, "scores/profile/username/Ann/set", {{"league_id", league}, {"points", "5"}}, "Ann");
    };
    std::ranges::for_each(running, tell);
    server.SetLeagues(Json::Items{Json::Members{
        {"id", "Five"}, {"first", start.UnixSeconds() - wars * 300}, {"everyMinutes", 5}, {"lastsMinutes", 5}}});
    for (int i = 0; i < wars; ++i) tell("Fivex" + std::to_string(i));
    const Json kept = server.Player("Ann")["league_scores"];
    EXPECT_EQ(kept.Count(), 100u);
    for (const std::string& league : running) EXPECT_TRUE(kept.Has(league)) << league;
}

/// Points won in time may arrive some seconds late, and members may leave the alliance meanwhile. The points must still
/// count for that alliance.
TEST_F(WarServer, KnowsWhoBelongedToAnAllianceWhenAnEventEnded)
{
    server.SetLeagues(Json::Items{EveryNight(start.UnixSeconds())});
    Found("Ann", "Bo");
    Found("Cy", "Di");
    const auto win = [&](const char* who, const char* points) {
        Tell(server, std::string("scores/profile/username/") + who + "/set",
             {{"league_id", "Nightx0"}, {"x11", points}}, who);
    };
    win("Ann", "30");
    win("Cy", "40");
    GoTo(24 * 60); // the event's end
    Leave("Bo");
    Tell(server, "groups/clan/" + clans["Cy"] + "/user/username/Bo/join", {}, "Bo");
    win("Bo", "20");
    win("Ann", "35"); // won in the last fight before the end
    GoTo(24 * 60 + 1);
    for (const auto& [who, score] : {std::pair("Ann", 35.0), {"Bo", 35.0}, {"Cy", 40.0}, {"Di", 40.0}}) {
        const Json own = ::Ask(server, std::string("leaderboards/user/username/") + who +
                                           "?lb_id=Nightx0%3Aall")["leaderboards"]["score"]["you"];
        EXPECT_EQ(own["clan_id"].Text(), clans[who]) << who;
        EXPECT_EQ(own["score"].Double(), score) << who;
    }
}

/// A member saw an event's end and changed alliances. Then the clock was put back, and the event went on. The member's
/// points must count for both alliances.
TEST_F(WarServer, CountsForBothAlliancesIfTheClockIsPutBackAfterSomebodyHasChanged)
{
    server.SetLeagues(Json::Items{EveryNight(start.UnixSeconds())});
    Found("Ann", "Bo");
    Found("Cy", "Di");
    const auto win = [&](const char* points) {
        Tell(server, "scores/profile/username/Bo/set", {{"league_id", "Nightx0"}, {"x11", points}}, "Bo");
    };
    const auto standing = [&](const char* who) {
        const std::string path = std::string("leaderboards/user/username/") + who + "?lb_id=Nightx0%3Aall";
        const Json own = ::Ask(server, path)["leaderboards"]["score"]["you"];
        return (own["clan_id"].Text() == clans["Ann"] ? "Ann's " : "Cy's ") + std::to_string(own["score"].Int());
    };
    win("50");
    constexpr int end = 24 * 60;
    GoTo(end);
    Leave("Bo");
    Tell(server, "groups/clan/" + clans["Cy"] + "/user/username/Bo/join", {}, "Bo");
    GoTo(end - 1);
    win("20"); // in each alliance, a game counts the member's points from 0
    GoTo(end);
    win("30");
    GoTo(end + 1);
    EXPECT_EQ(standing("Ann"), "Ann's 50");
    EXPECT_EQ(standing("Bo"), "Ann's 50");
    EXPECT_EQ(standing("Cy"), "Cy's 30");
}

TEST_F(WarServer, ForgetsFirstWhatEndedFirst)
{
    constexpr int more = 120, day = 24 * 60;
    server.SetLeagues(Json::Items{
        EveryNight(start.UnixSeconds()),
        Json::Members{{"id", "Hour"}, {"first", start.UnixSeconds()}, {"everyMinutes", 10}, {"lastsMinutes", 10}}});
    Found("Ann", "Bo");
    const auto set = [&](const std::string& league, const char* score) {
        Tell(server, "scores/profile/username/Bo/set", {{"league_id", league}, {score, "70"}}, "Bo");
    };
    set("Nightx0", "x11");
    GoTo(day + 1);
    for (int turn = 0; turn < more; ++turn) set("Hourx" + std::to_string(turn), "x1");
    const Json kept = server.Player("Bo")["league_scores"];
    EXPECT_EQ(kept["Nightx0"]["x11"].Double(), 70.0) << "it is over since a minute";
    EXPECT_EQ(kept.Count(), 100u);
}

TEST_F(WarServer, LetsAPlayerWhoChangesSidesBeginAnew)
{
    BeginWar();
    Leave("Di");
    clans["Di"] = clans["Ann"];
    Tell(server, "groups/clan/" + clans["Di"] + "/user/username/Di/join", {}, "Di");
    const std::string board = "leaderboards/user/username/Di?lb_id=Warx0%3Ax10&user.groups.clan.id=" + clans["Ann"];
    EXPECT_EQ(::Ask(server, board)["leaderboards"]["score"]["total_entries"].Int(), 2)
        << "what Di won for the former alliance shouldn't count for the new one";
    Fight("Di", "110.0000599993101");
    GoTo(25);
    EXPECT_EQ(LetterTo("Di"), "Ann's 380:140 Cy's 3:1")
        << "Di should get one letter, from the side for which Di fought last";
    EXPECT_EQ(Ask("fetchWarResult", "Cy")["lbScore"].Double(), 140.0);
}

/// While a player is out of the alliance, the server must refuse their points: their game repeats the report once they
/// are back.
TEST_F(WarServer, TakesNoPointsFromFormerMembers)
{
    BeginWar();
    Leave("Di");
    const auto tell = [&] {
        const Form fight{{"league_id", "Warx0"}, {"x10", "110.0000599993101"}};
        return ErrorOf(Tell(server, "scores/profile/username/Di/set", fight, "Di"));
    };
    EXPECT_EQ(tell(), "E_NO_SIDE");
    Tell(server, "groups/clan/" + clans["Di"] + "/invites", {{"users", R"([{"mode":"username","id":"Di"}])"}}, "Cy");
    Tell(server, "groups/clan/" + clans["Di"] + "/user/username/Di/join", {}, "Di");
    EXPECT_EQ(tell(), "");
    GoTo(25);
    EXPECT_EQ(Ask("fetchWarResult", "Cy")["lbScore"].Double(), 250.0);
}

TEST_F(WarServer, CountsNoPointsBeforeTheBattle)
{
    Found("Ann", "Bo");
    Found("Cy", "Di");
    for (const char* owner : {"Ann", "Cy"}) Ask("userParticipate/participate", owner);
    const auto tell = [&](const char* packed) {
        const Form fight{{"league_id", "Warx0"}, {"x10", packed}};
        return ErrorOf(Tell(server, "scores/profile/username/Bo/set", fight, "Bo"));
    };
    for (const int minute : {1, 8}) {
        GoTo(minute);
        EXPECT_EQ(tell("+0"), "") << "games tell this to see the board";
        EXPECT_EQ(tell("+40"), "E_SCORE");
        EXPECT_EQ(tell("150.0000199993101"), "E_SCORE");
    }
    EXPECT_EQ(server.Player("Bo")["league_scores"]["Warx0"]["x10"].Double(), 0.0);
    GoTo(13);
    EXPECT_EQ(tell("150.0000199993101"), "");
}

/// A node that the alliance has captured can't be attacked again, even if a friend's game doesn't know this yet: the
/// leaderboard only shows each member's last node.
TEST_F(WarServer, TakesNoFightsThatAreAddedToOthers)
{
    BeginWar();
    const auto kept = [&] { return server.Player("Bo")["league_scores"]["Warx0"]["x10"].Double(); };
    const double before = kept();
    for (const char* change : {"+1", "-4.9999", "+0"}) Fight("Bo", change);
    EXPECT_EQ(kept(), before);
}

TEST_F(WarServer, LetsNobodyFightForANodeThatTheirAllianceHasCaptured)
{
    BeginWar();
    const auto attack = [&](const std::string& who, int node) {
        const std::string packed = Text::Exact(FightScore{.node = node, .attempts = 1, .isInFight = true}.Pack());
        const Form fight{{"league_id", "Warx0"}, {"x10", packed}};
        return ErrorOf(Tell(server, "scores/profile/username/" + who + "/set", fight, who));
    };
    EXPECT_EQ(attack("Ann", 3), "") << "she goes on to the next one";
    EXPECT_EQ(attack("Bo", 1), "E_NODE_WON") << "Ann has captured it";
    EXPECT_EQ(attack("Bo", 4), "");
    EXPECT_EQ(attack("Di", 2), "") << "only the other side has captured it";
}

TEST_F(WarServer, CountsWhatANodeIsWorthInWarsOfTheCalendar)
{
    BeginWar();
    Fight("Di", "4095.0000399993101");
    Fight("Di", "4095.0099999993101"); // the map has no node 99, so the fight doesn't count
    Fight("Cy", "0.0000499993101");    // Cy wins a node for 0 points, so Di can't win it any more
    GoTo(25);
    EXPECT_EQ(Ask("fetchWarResult", "Di")["lbScore"].Double(), 390.0);
    // a league's number so large that the time computed from it would overflow to the present
    const Json ahead = Json::Members{{"leagueId", "Warx153722867280912930"}};
    EXPECT_EQ(Ask("userParticipate/participate", "Ann", ahead).Int(), 1001);
}

/// A guest who enlists a made-up alliance once more isn't the one who has enlisted it.
TEST_F(WarServer, KeepsAMadeUpAllianceInTheWarOfItsGuests)
{
    AddRats(Json::Members{{"rat", "x"}});
    const std::string rats = Tell(server, "groups/clan/search", {{"query", "name=rats"}})["clans"][0]["id"].Text();
    for (const std::string who : {"Ann", "Eve"}) {
        Tell(server, "profile/username/" + who + "/new", {}, who);
        clans[who] = rats;
        Tell(server, "groups/clan/" + rats + "/user/username/" + who + "/join", {}, who);
        EXPECT_EQ(Ask("userParticipate/participate", who)["status"].Text(), "1");
    }
    const Json out = Json::Members{{"status", "0"}};
    EXPECT_EQ(Ask("userParticipate/update", "Ann", out)["status"].Text(), "1") << "Eve wants to fight";
    EXPECT_EQ(Ask("userParticipate/update", "Ann", out).Int(), 1004);
    EXPECT_EQ(Ask("userParticipate/update", "Eve", out)["status"].Text(), "0");
}

/// A made-up alliance is the rival in another alliance's war, while real members play an event in it. Their results
/// must stay.
TEST_F(WarServer, LeavesWhatPeopleDoInAMadeUpAlliance)
{
    AddRats(Json::Members{{"rat", "x"}});
    Found("Ann", "Bo");
    Tell(server, "profile/username/Eve/new", {}, "Eve");
    clans["Eve"] = Tell(server, "groups/clan/search", {{"query", "name=rats"}})["clans"][0]["id"].Text();
    const std::string kept = "storage/groups/clan/" + clans["Eve"] + "/latestVersion";
    Tell(server, "groups/clan/" + clans["Eve"] + "/user/username/Eve/join", {}, "Eve");
    Tell(server, kept, SaveOf(R"([{"key":"Night:2:0:_Eve","value":"120"},{"key":"Warx9:_WarMap","value":"old"}])"),
         "Eve");
    Ask("userParticipate/participate", "Ann");
    GoTo(5);
    EXPECT_EQ(Ask("fetchOpponentInfo", "Ann")["clanName"].Text(), "Rats");
    EXPECT_EQ(Ask("userParticipate/get", "Eve")["status"].Text(), "1") << "she may fight, too";
    EXPECT_EQ(::Ask(server, kept + "/keys", "Eve")["keys"].Write(), R"(["Night:2:0:_Eve","Warx0:_MemInfo-rat"])");
}

/// If one real member has joined made-up ones, these defend only the nodes that the real member hasn't taken when the
/// battle begins.
TEST_F(WarServer, LeavesRoomForPlayersWhoJoinMadeUpMembers)
{
    Json defenders = Json::Object();
    for (int node = 0; node < Servers::Wars::nodes; ++node)
        defenders.Set("rat" + std::to_string(node), Defenders({300.0f}, node));
    AddRats(defenders);
    Found("Ann", "Bo");
    Tell(server, "profile/username/Eve/new", {}, "Eve");
    clans["Eve"] = Tell(server, "groups/clan/search", {{"query", "name=rats"}})["clans"][0]["id"].Text();
    const std::string kept = "storage/groups/clan/" + clans["Eve"] + "/latestVersion";
    Tell(server, "groups/clan/" + clans["Eve"] + "/user/username/Eve/join", {}, "Eve");
    const auto guarded = [&] {
        const Json states = ::Ask(server, kept, "Eve")["states"];
        std::multiset<int> nodes;
        for (const Json& state : states.AllItems())
            for (const auto& defender : ActiveMemberInfo("", state["value"].Text()).m_ListOfDefendingCharacters)
                nodes.insert(defender.m_NodeID);
        return nodes;
    };
    Ask("userParticipate/participate", "Ann");
    GoTo(8);
    Ask("fetchOpponentInfo", "Ann");
    std::multiset<int> nodes = guarded();
    EXPECT_EQ(nodes.size(), 7u) << "a team of hers has five";
    int free = 0;
    while (nodes.contains(free)) ++free;
    PutUp("Eve", Defenders({3000.0f}, free));
    GoTo(13);
    Ask("fetchOpponentInfo", "Ann");
    nodes = guarded();
    for (int node = 0; node < Servers::Wars::nodes; ++node) EXPECT_EQ(nodes.count(node), 1u) << node;
}

/// All members report each fight twice and in any order, since answers get lost. Each captured node must count once.
TEST_F(WarServer, CountsEachNodeOnceHoweverManyFightForIt)
{
    constexpr int members = 30;
    const int nodes =
        static_cast<int>(EpisodeData::LoadFromFile("34_AllianceWars/Battlefield")->GetDifficulty(0)->Nodes.size());
    for (const std::string side : {"A", "B"}) {
        Found(side + "0", side + "1");
        for (int i = 2; i < members; ++i) {
            const std::string name = side + std::to_string(i);
            Tell(server, "profile/username/" + name + "/new", {}, name);
            clans[name] = clans[side + "0"];
            Tell(server, "groups/clan/" + clans[name] + "/user/username/" + name + "/join", {}, name);
        }
        Ask("userParticipate/participate", side + "0");
    }
    GoTo(13);
    for (int turn = 0; turn < 2; ++turn)
        for (int i = 0; i < members; ++i)
            for (const std::string side : {"A", "B"}) {
                const int node = i * 7 % (side == "A" ? nodes : nodes - 1); // side B leaves the last node free
                Fight(side + std::to_string(i), Text::Format("110.00{0:000}99993101", node).c_str());
            }
    GoTo(25);
    EXPECT_EQ(Ask("fetchWarResult", "A7")["lbScore"].Double(), 110.0 * nodes);
    EXPECT_EQ(Ask("fetchWarResult", "B29")["lbScore"].Double(), 110.0 * (nodes - 1));
    EXPECT_EQ(Ask("fetchWarResult", "A0")["warResult"].Text(), "win");
    EXPECT_EQ(Ask("fetchWarResult", "B0")["warResult"].Text(), "lose");
}
