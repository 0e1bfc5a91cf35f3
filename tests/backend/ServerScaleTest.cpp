// For tools/proof: compares servers that have many accounts, with data like those of real players, to servers with only
// a few accounts.
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "server/GameServers.h"
#include "support/Asked.h"

#include <chrono>
#include <fstream>
#include <gmock/gmock.h>
#include <unistd.h>

namespace {

double SecondsOf(const std::function<void()>& what)
{
    const auto start = std::chrono::steady_clock::now();
    what();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// Calls the servers directly, so no connection is part of the measured times. The fields go into
// the query even for a POST, so callers must write them percent-encoded.
HttpReply Ask(GameServers& servers, const std::string& who, const std::string& method, const std::string& path,
              const std::string& fields = {})
{
    return servers.Answer(
        {.method = method, .path = "/v1/app/kravix/" + path, .query = fields, .headers = {{"Device-Key", who}}});
}

std::string NameOf(int number) { return "Player" + std::to_string(number); }

// Everything follows from the account's number, so each run gets the same data. Extras and summary
// alone are 4500 characters for each account, about 450 MB for 100,000 of them. 100 accounts found
// 34 alliances, and 100,000 found 3334.
void Fill(GameServers& servers, int accounts)
{
    const std::string extras(1500, 'x'), summary(3000, 'y');
    for (int i = 0; i < accounts; ++i) {
        const std::string name = NameOf(i);
        Json scores = Json::Members{{"level", 1 + i % 50}, {"xp", i * 7 % 99'991}};
        // x1 is the number modulo 5003, and the search for opponents below names it with the range
        // 0 to 50. That range holds 51 of 100 accounts, and about 1000 of 100,000.
        for (int x = 1; x <= 20; ++x) scores.Set("x" + std::to_string(x), (i * x) % 5003);
        servers.AddPlayer(
            {.attributes =
                 Json::Members{{"username", name}, {"first_name", name}, {"device_id", name}, {"extras", extras}},
             .scores = scores,
             .save = Json::Members{{"summary", summary}}});
        const std::string self = "username/" + name;
        // 31 and 100,003 have no common divisor, so no two of up to 100,003 accounts have the same
        // points. Account 3226 has 100,006 % 100,003 = 3.
        Ask(servers, name, "POST", "scores/profile/" + self + "/set",
            "league_id=Summer&points=" + std::to_string(i * 31 % 100'003));
        Ask(servers, name, "POST", "profile/" + self + "/login"); // a login registers the player's device
        // founds enough alliances to fill a page of their list, however many accounts there are
        if (i % (accounts > 1000 ? 30 : 3) == 0)
            Ask(servers, name, "POST", "groups/clan/user/" + self + "/new",
                "name=Clan" + std::to_string(i) + "&max_member_count=30");
    }
}

int64_t MegabytesInUse()
{
    std::ifstream status("/proc/self/statm"); // read as a stream, since the system gives the file's size as 0
    int64_t all = 0, used = 0;
    // Both numbers count pages; the second one is the memory that is really present. With pages of
    // 4096 bytes, 25,600 pages are 100 MB.
    status >> all >> used;
    return used * getpagesize() / (1 << 20);
}

}

TEST(ServerScale, DISABLED_ManyAccountsAreAsQuickAsAFew)
{
    struct Case
    {
        const char* name;
        std::function<void(GameServers&, const std::string& who)> ask;
    };
    const Case cases[] = {
        {"login",
         [](GameServers& servers, const std::string& who) {
             Ask(servers, who, "POST", "profile/username/" + who + "/login");
             Ask(servers, who, "GET", "profile/username/" + who);
         }},
        {"board",
         [](GameServers& servers, const std::string& who) {
             Ask(servers, who, "GET", "leaderboards/user/username/" + who + "/Summer:points/nearby");
         }},
        {"opponents",
         [](GameServers& servers, const std::string& who) {
             Ask(servers, who, "GET", "lobby/username/" + who + "/random",
                 "compare=level&delta=3&limit=5&target_field=x1&target_range=%5B%220%22%2C%2250%22%5D");
         }},
        {"alliances",
         [](GameServers& servers, const std::string& who) {
             Ask(servers, who, "POST", "groups/clan/search",
                 "query=membership%3Dopen&query=member_count%3C30&limit=20");
         }},
        {"alliance by name", [](GameServers& servers, const std::string& who) {
             // Of the names that Fill gives, only Clan0 contains "lan0", however many accounts
             // there are. So matches can't fill the page of 20.
             Ask(servers, who, "POST", "groups/clan/search", "query=name~%3Dlan0&limit=20");
         }}};

    const int many = Asked("ROUNDS", 100'000);
    std::map<std::string, std::map<int, double>> milliseconds;
    for (const int accounts : {100, many}) {
        TemporaryFolder folder;
        { // this server is closed again, so that those below start with the data on the disk
            GameServers servers({.folder = folder.Path()});
            Fill(servers, accounts);
        }
        std::unique_ptr<GameServers> servers;
        const auto startThem = [&] { servers = std::make_unique<GameServers>(ServerOptions{folder.Path()}); };
        const double start = SecondsOf(startThem);
        // Must come before the next start, since startThem creates the new servers before it lets
        // go of the old ones. It also closes the database before the line below writes to it.
        servers.reset();
        // SQLite leaves user_version to the application. The second start finds it changed, which
        // the report calls an update; that time is only printed, while the first one has a limit.
        ASSERT_TRUE(Sqlite::Open(folder.Path() + "/servers.db")->Run("pragma user_version = 1"));
        const double update = SecondsOf(startThem);
        for (const Case& each : cases) {
            constexpr int times = 500;
            each.ask(*servers, NameOf(0)); // the first request reads the rankings from the disk, so it isn't measured
            // 1000 / 500 * seconds gives the milliseconds for one call: 0.25 s for all 500 are 0.5
            // ms each. The factor 7919 shares no divisor with 100 or 100,000, so the calls go to
            // each of 100 accounts five times, or to 500 different ones of 100,000.
            milliseconds[each.name][accounts] = 1000.0 / times * SecondsOf([&] {
                                                    for (int i = 0; i < times; ++i)
                                                        each.ask(*servers, NameOf(i * 7919 % accounts));
                                                });
        }
        std::printf("%d accounts: %ld MB in use, started in %.2f s, after an update in %.2f s\n", accounts,
                    MegabytesInUse(), start, update);
        EXPECT_LT(start, 5.0);
        EXPECT_LT(MegabytesInUse(), 1500);
    }
    constexpr double unnoticed = 1.0;
    for (const auto& [name, times] : milliseconds) {
        std::printf("%s: %.2f ms with 100 accounts, %.2f ms with %d\n", name.c_str(), times.at(100), times.at(many),
                    many);
        // Very short times vary too much to be compared by their ratio, so anything below 1 ms
        // passes. With 0.2 ms for 100 accounts the limit is 1 ms, with 0.8 ms it is 1.6 ms.
        EXPECT_LT(times.at(many), std::max(2.0 * times.at(100), unnoticed)) << name;
    }
}
