// Eight players found alliances, join and leave them, change names, give, enlist, defend, attack and win points, day
// after day, while answers get lost, and servers restart or hear nobody for days. The test keeps its own accounts of
// what each alliance and each member must have. For a longer run:
//     SEED=7 STEPS=5000 build/backend_tests --gtest_filter=AllianceWeek.*
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "server/GameServers.h"
#include "server/starters/Starters.h"
#include "social/war/FightScore.h"
#include "support/Asked.h"
#include "support/Dice.h"
#include "support/servers/ServerCalls.h"

#include <atomic>
#include <deque>
#include <gtest/gtest.h>
#include <set>

namespace {

constexpr int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
constexpr int64_t begin = 1'704'067'200; // when the first league of each kind begins

struct Turn
{
    std::string id;
    int64_t start, end;
};
Turn TurnOf(const char* league, int64_t every, int64_t now)
{
    const int64_t number = (now - begin) / every, start = begin + number * every;
    return {league + ("x" + std::to_string(number)), start, start + every};
}
Turn NightAt(int64_t now) { return TurnOf("LongNight", day, now); }
Turn SeasonAt(int64_t now) { return TurnOf("AllianceSeason", 7 * day, now); }
Turn WarAt(int64_t now) { return TurnOf("War", 30 * minute, now); }

struct Someone
{
    // the name with which the player began; other players' requests use it even after the player has changed it
    std::string name;
    std::string clan;                            // id of the player's alliance; empty if there is none
    std::map<std::string, int64_t> returns = {}; // when the player may return to each alliance that they have left
};

class AllianceWeek : public testing::Test
{
protected:
    void SetUp() override
    {
        DateTime::SetClock([this] { return DateTime::FromUnixSeconds(static_cast<double>(now)); });
        Starters::WriteLeagues(folder.Path());
        // Nobody plays sets here, by whose nodes the servers would know each member's points.
        const std::string leagues = folder.Path() + "/shared/leagues.json";
        const std::string table = Text::Replace(Files::Read(leagues).ValueOr(""), "EVENT_SET", "COOP");
        ASSERT_TRUE(Files::Write(leagues, table));
        Restart();
        for (const char* name : {"Ann", "Bo", "Cy", "Di", "Eve", "Flo", "Gus", "Hal"}) {
            people.push_back({.name = name});
            Must(people.back(), "profile/username/" + people.back().name + "/new");
        }
    }
    void TearDown() override
    {
        if (HasFailure()) ADD_FAILURE() << "on the way: " << Text::Join(std::vector(way.begin(), way.end()), "\n  ");
        DateTime::SetClock({});
    }
    void Restart()
    {
        server.reset();
        server = std::make_unique<GameServers>(ServerOptions{.folder = folder.Path()});
    }
    int Draw(int count) { return std::uniform_int_distribution(0, count - 1)(dice); }
    Someone& Anybody() { return people[static_cast<size_t>(Draw(static_cast<int>(people.size())))]; }
    void Note(const std::string& deed)
    {
        constexpr size_t most = 25;
        const int64_t time = now - begin;
        way.push_back(Text::Format("day {0}, {1:00}:{2:00}: ", time / day, time % day / hour, time % hour / minute) +
                      deed);
        if (way.size() > most) way.pop_front();
    }

    // --- Requests of games

    Json Send(const std::string& device, const HttpRequest& request) { return Ask(*server, device, request); }
    static Json Ask(GameServers& servers, const std::string& device, HttpRequest request)
    {
        request.headers.Add("Device-Key", device);
        return Json::Parse(servers.Answer(request).body).ValueOr(Json());
    }
    /// Sends a request that changes something. If there is a second server for comparison, it gets the same request and
    /// must answer alike.
    Json Do(const std::string& device, const HttpRequest& request)
    {
        const Json told = Send(device, request);
        if (unasked) EXPECT_EQ(ErrorOf(Ask(*unasked, device, request)), ErrorOf(told)) << device << " " << request.path;
        return told;
    }
    Json Get(const std::string& path, const std::string& query = {}, const std::string& device = {})
    {
        return Send(device, {.method = "GET", .path = "/v1/app/kravix/" + path, .query = query});
    }
    /// Sends some requests twice, as a game does when the first answer is lost.
    Json Post(const Someone& who, const std::string& path, Form fields)
    {
        fields.push_back({"once", std::to_string(++questions)});
        HttpRequest request{.method = "POST", .path = "/v1/app/kravix/" + path};
        for (const WebField& field : fields) request.body += field.name + "=" + Encoding::ToUrl(field.value) + "&";
        request.headers.Add("Content-Type", "application/x-www-form-urlencoded");
        if (Draw(12) == 0) (void)Send(who.name, request);
        return Do(who.name, request);
    }
    bool May(const Someone& who, const std::string& path, const Form& fields = {})
    {
        return ErrorOf(Post(who, path, fields)).empty();
    }
    void Must(const Someone& who, const std::string& path, const Form& fields = {})
    {
        EXPECT_EQ(ErrorOf(Post(who, path, fields)), "") << who.name << " " << path;
    }
    void Score(const Someone& who, const std::string& league, const char* score, const std::string& value)
    {
        Must(who, "scores/profile/username/" + who.name + "/set", {{"league_id", league}, {score, value}});
    }
    Json AskWar(const Someone& who, const std::string& what)
    {
        const Json more = Json::Members{{"userName", who.name}, {"clanId", who.clan}, {"leagueId", WarAt(now).id}};
        const HttpRequest request{.method = "POST", .path = "/qvgamesapi/" + what, .body = more.Write()};
        return what.ends_with("participate") ? Do(who.name, request) : Send(who.name, request);
    }

    // --- What players do

    static std::string In(const std::string& clan, const Someone& who)
    {
        return "groups/clan/" + clan + "/user/username/" + who.name;
    }
    void Enter(Someone& who, const std::string& clan)
    {
        who.clan = clan;
        members[clan].insert(who.name);
        // the player's game usually sets a first score in the season, unless the request is lost
        if (Draw(6) > 0) Score(who, SeasonAt(now).id, "x11", "+0");
    }
    void Leave(Someone& who)
    {
        who.returns[who.clan] = now + 8 * hour;
        members[who.clan].erase(who.name);
        if (members[who.clan].empty()) members.erase(who.clan);
        who.clan.clear();
    }
    void ComeOrGo(Someone& who)
    {
        if (!who.clan.empty()) {
            Note(who.name + " leaves " + who.clan);
            Must(who, In(who.clan, who) + "/leave");
            return Leave(who);
        }
        const bool founds = members.empty() || Draw(5) == 0;
        // while two groups of servers are compared, nobody founds an alliance, since each group would give it another
        // id
        if (founds && unasked) return;
        if (founds) {
            const Form form{{"name", "Alliance " + std::to_string(questions)}};
            const std::string clan =
                Post(who, "groups/clan/user/username/" + who.name + "/new", form)["clan"]["id"].Text();
            ASSERT_FALSE(clan.empty());
            Note(who.name + " founds " + clan);
            founded.push_back(clan);
            return Enter(who, clan);
        }
        // sorted by age: the alliances' ids differ in each run, so the random choice would differ, too
        std::vector<std::string> open;
        std::ranges::copy_if(founded, std::back_inserter(open),
                             [&](const auto& id) { return members.contains(id) && who.returns[id] <= now; });
        if (open.empty()) return;
        const std::string clan = open[static_cast<size_t>(Draw(static_cast<int>(open.size())))];
        Note(who.name + " joins " + clan);
        Must(who, In(clan, who) + "/join");
        Enter(who, clan);
    }
    void RemoveSomebody(const Someone& who)
    {
        Someone& other = Anybody();
        if (who.clan.empty() || other.clan != who.clan || &other == &who) return;
        if (!May(who, In(who.clan, who) + "/remove", {{"user:mode", "username"}, {"user:id", other.name}})) return;
        Note(who.name + " removes " + other.name);
        Leave(other);
    }
    void TakeAnotherName(const Someone& who)
    {
        const std::string name = Draw(3) == 0 ? who.name : who.name + std::to_string(Draw(5));
        Note(who.name + " is called " + name);
        Must(who, "profile/username/" + who.name, {{"attrib:username", name}});
        called[who.name] = name;
    }
    void GiveOrSpend(const Someone& who)
    {
        if (who.clan.empty()) return;
        const int amount = 1 + Draw(50);
        const bool gives = Draw(3) > 0;
        const std::string path = "wallet/groups/clan/" + who.clan + (gives ? "/credit" : "/debit");
        if (May(who, path, {{"currency_2", std::to_string(amount)}})) treasuries[who.clan] += gives ? amount : -amount;
    }
    void WinPoints(const Someone& who)
    {
        if (who.clan.empty()) return;
        const double points = 10.0 * (1 + Draw(4));
        const std::string night = NightAt(now).id, season = SeasonAt(now).id;
        Note(Text::Format("{0} wins {1} for {2}", who.name, points, who.clan));
        for (const std::string& league : {night, season}) brought[league][who.clan][who.name] += points;
        for (const std::string& each : {who.clan, who.name}) altogether[each] += 2 * points;
        for (const std::string& league : {night, season})
            Score(who, league, "x11", std::to_string(brought[league][who.clan][who.name]));
    }
    void GoToWar(const Someone& who)
    {
        if (who.clan.empty()) return;
        const Turn war = WarAt(now);
        const int64_t since = now - war.start;
        if (since <= 6 * minute) return void(AskWar(who, "userParticipate/participate"));
        if (AskWar(who, "fetchOpponentInfo")["data"].IsNull()) return;
        if (since > 7 * minute && since < 13 * minute) {
            Note(who.name + " defends " + who.clan);
            const std::string key = war.id + ":_MemInfo-" + who.name;
            Must(who, "storage/groups/clan/" + who.clan + "/latestVersion",
                 SaveOf(R"([{"key":")" + key + R"(","value":"x"}])"));
            defenders.insert({who.clan, who.name});
        } else if (since > 13 * minute && since < 25 * minute) {
            Note(who.name + " attacks for " + who.clan);
            const FightScore score{.points = 100.0, .node = Draw(12), .isWon = Draw(3) > 0, .attempts = 1};
            Score(who, war.id, "x10", Text::Exact(score.Pack()));
            fighters[war.id].insert(who.name);
        }
    }
    void LetTimePass()
    {
        const int how = Draw(100);
        LetPass(how == 0 ? 3 * day : how < 4 ? (1 + Draw(10)) * hour : how < 60 ? Draw(4 * 60) : 0);
    }
    void LetPass(int64_t seconds)
    {
        // seconds after an event's end for which the servers still take points that were won in time
        constexpr int onItsWay = 46;
        const int64_t before = now, battle = WarAt(before).start + 13 * minute, end = NightAt(before).end;
        now += seconds;
        if (now >= end && Draw(2) == 0) now = end + Draw(onItsWay);
        // the war's battle begins: all who have placed defenders take part in it
        if (before <= battle && now > battle) {
            for (const Someone& who : people)
                if (defenders.contains({who.clan, who.name})) fighters[WarAt(before).id].insert(who.name);
            defenders.clear();
        }
        for (const Turn& league : {NightAt(before), SeasonAt(before)})
            if (now >= league.end) ended.push_back({league, people});
    }
    void TakeStep()
    {
        LetTimePass();
        Someone& who = Anybody();
        const int what = Draw(30);
        if (what < 3)
            ComeOrGo(who);
        else if (what < 4)
            RemoveSomebody(who);
        else if (what < 8)
            GiveOrSpend(who);
        else if (what < 14)
            WinPoints(who);
        else if (what < 15)
            Draw(2) == 0 ? Restart() : TakeAnotherName(who);
        else
            GoToWar(who);
    }

    void Live(int steps)
    {
        for (int step = 0; step < steps && !HasFailure(); ++step) {
            TakeStep();
            if (step % 5 == 0) LookAtAlliances();
            LookAtEndedLeague();
        }
    }
    // --- Checks

    double BroughtTo(const std::string& clan, const std::string& league)
    {
        double sum = 0.0;
        for (const auto& [name, points] : brought[league][clan]) sum += points;
        return sum;
    }
    Json RowOf(const std::string& who, const std::string& board)
    {
        return Get("leaderboards/user/username/" + who, "lb_id=" + board)["leaderboards"]["score"]["you"];
    }
    void LookAtAlliances()
    {
        for (const auto& [clan, names] : members) {
            std::set<std::string> told, expected;
            int owners = 0;
            const Json list = Get("groups/clan/" + clan + "/members")["members"];
            for (const Json& member : list.AllItems()) {
                told.insert(member["attribs"]["username"].Text());
                owners += member["is_owner"].Bool();
            }
            for (const std::string& name : names) expected.insert(called.contains(name) ? called[name] : name);
            EXPECT_EQ(told, expected);
            EXPECT_EQ(owners, 1);
            const Json wallet = Get("wallet/groups/clan/" + clan, "", *names.begin())["wallet"]["currencies"];
            EXPECT_EQ(wallet["currency_2"].Int64(), treasuries[clan]);
            EXPECT_EQ(RowOf(*names.begin(), "clans%2Fx11")["score"].Double(), altogether[clan]);
            for (const std::string& name : names) EXPECT_EQ(RowOf(name, "x11")["score"].Double(), altogether[name]);
            for (const std::string& league : {NightAt(now).id, SeasonAt(now).id})
                for (const std::string& name : names) {
                    const double own = brought[league][clan][name];
                    EXPECT_EQ(RowOf(name, league + "%3Aalliance")["score"].Double(), BroughtTo(clan, league)) << league;
                    EXPECT_EQ(RowOf(name, league + "%3Aranked")["score"].Double(), own) << name << " in " << league;
                }
        }
    }
    /// Checks an event's results some hours after its end, whichever alliance the players are in by then.
    void LookAtEndedLeague()
    {
        if (ended.empty() || now < ended.front().first.end + 12 * hour) return;
        const auto [league, then] = ended.front();
        ended.pop_front();
        for (const Someone& who : then) {
            const double sum = who.clan.empty() ? 0.0 : BroughtTo(who.clan, league.id);
            if (sum == 0.0) continue;
            const Json alliance = RowOf(who.name, league.id + "%3Aalliance");
            EXPECT_EQ(alliance["clan_id"].Text(), who.clan) << who.name << " in " << league.id;
            EXPECT_EQ(alliance["score"].Double(), sum) << who.name << " in " << league.id;
            EXPECT_EQ(RowOf(who.name, league.id + "%3Aranked")["score"].Double(),
                      brought[league.id][who.clan][who.name])
                << who.name << " in " << league.id;
        }
    }
    /// Checks that each player has one message for each war in which they took part.
    void LookAtLetters()
    {
        constexpr size_t most = 100;
        for (const Someone& who : people) {
            const auto wars =
                std::ranges::count_if(fighters, [&](const auto& war) { return war.second.contains(who.name); });
            EXPECT_EQ(server->Player(who.name)["inbox"].Count(), std::min(most, static_cast<size_t>(wars))) << who.name;
        }
    }

    /// Starts a second group of servers with a copy of all data, for comparison. They receive the players' changes, but
    /// no requests that only read.
    void BeginApart()
    {
        server.reset();
        std::filesystem::copy(folder.Path(), apart / "all", std::filesystem::copy_options::recursive);
        unasked = std::make_unique<GameServers>(ServerOptions{.folder = apart / "all"});
        Restart();
    }
    void Compare(const std::string& device, const std::string& path, const std::string& query = {})
    {
        const HttpRequest request{.method = "GET", .path = "/v1/app/kravix/" + path, .query = query};
        EXPECT_EQ(Ask(*unasked, device, request).WriteIndented(), Send(device, request).WriteIndented()) << path;
    }
    static std::string LettersOf(const Json& player)
    {
        std::string all;
        for (const Json& letter : player["inbox"].AllItems())
            all += letter["texts"]["English"].Write() + " " + letter["rwd_data"].Text() + "\n";
        return all;
    }
    void LookAtBoth()
    {
        for (const Someone& who : people) {
            EXPECT_EQ(LettersOf(unasked->Player(who.name)), LettersOf(server->Player(who.name))) << who.name;
            for (const std::string& board : {NightAt(now).id + "%3Aalliance", SeasonAt(now).id + "%3Aranked"})
                Compare(who.name, "leaderboards/user/username/" + who.name, "lb_id=" + board);
            if (who.clan.empty()) continue;
            for (const char* part : {"", "/members"}) Compare(who.name, "groups/clan/" + who.clan + part);
        }
    }

    // a request whose answer is always the same
    const HttpRequest roles{.method = "GET", .path = "/v1/app/kravix/groups/clan/roles"};
    std::mt19937 dice = NewDice();
    std::atomic<int64_t> now = begin + 700 * day;
    const TemporaryFolder folder, apart;
    std::unique_ptr<GameServers> server, unasked;
    std::vector<Someone> people;
    std::map<std::string, std::string> called; // each player's present name, by the name with which the player began
    std::vector<std::string> founded;          // ids of alliances, the oldest first
    std::map<std::string, std::set<std::string>> members; // members of each existing alliance
    std::map<std::string, int64_t> treasuries;
    // points by league, alliance, member
    std::map<std::string, std::map<std::string, std::map<std::string, double>>> brought;
    std::map<std::string, double> altogether; // total points of each alliance, and of each member
    // pairs of an alliance and a player who defends it in the next war
    std::set<std::pair<std::string, std::string>> defenders;
    std::map<std::string, std::set<std::string>> fighters;   // players who take part, by war
    std::deque<std::pair<Turn, std::vector<Someone>>> ended; // ended leagues, with all players as they were at the end
    std::deque<std::string> way;
    int questions = 0;
};

}

TEST_F(AllianceWeek, HasWhatEachPlayerHasDone)
{
    Live(Asked("STEPS", 400));
    LetPass(hour);
    LookAtLetters();
}

/// Requests that are repeated or only read, and restarts of the servers, must not change the results.
TEST_F(AllianceWeek, IsNotChangedByLooking)
{
    Live(Asked("STEPS", 400) / 2);
    BeginApart();
    Live(Asked("STEPS", 400) / 2);
    (void)Ask(*unasked, "", roles);
    LetPass(hour);
    LookAtBoth();
}
