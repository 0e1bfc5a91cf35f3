// The servers are killed at random moments while players act on each other. A player who gets no answer asks again, as
// games do.
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "server/GameServers.h"
#include "server/WebFront.h"
#include "support/Asked.h"
#include "support/GameProcess.h"
#include "support/servers/ServerCalls.h"

#include <algorithm>
#include <atomic>
#include <gmock/gmock.h>
#include <random>
#include <thread>

// GoogleTest passes over a test with this prefix unless disabled tests are asked for. The test
// below starts it by name in a process of its own, with the same data folder and port each time.
// It never returns, so the servers run until that process is ended.
TEST(ServerKills, DISABLED_Server)
{
    WebFront front;
    ASSERT_TRUE(front.Open(static_cast<uint16_t>(Text::ToInt(GameProcess::Argument()).value_or(0))));
    GameServers servers({.folder = GameProcess::DataFolder(), .isForDevelopment = true});
    front.Begin([&](const HttpRequest& request) { return servers.Answer(request); });
    while (true) pause();
}

namespace {

constexpr int players = 20, clans = 4;
constexpr int64_t startingGold = 1000, startingItems = 100;

std::string NameOf(int player) { return "Player" + std::to_string(player); }
std::string OwnerOf(int clan) { return "Owner" + std::to_string(clan); }

/// A player who does random things, some of which concern others. Stops only after the last request was answered.
class Someone
{
public:
    Someone(int number, std::string url, std::string item, std::vector<std::string> clanIds)
        : m_name(NameOf(number)), m_url(std::move(url)), m_item(std::move(item)), m_clans(std::move(clanIds)),
          m_random(static_cast<unsigned>(number))
    {}

    // Looks at isOver only between two actions, so an action that has begun is carried through
    // with all its repetitions. The servers must still run when isOver is set, or this would never
    // return.
    void Act(const std::atomic<bool>& isOver)
    {
        while (!isOver) {
            const std::string clan = m_clans[m_random() % clans], amount = std::to_string(1 + m_random() % 20);
            const std::string self = "/username/" + m_name, ofClan = "groups/clan/" + clan + "/user" + self;
            switch (m_random() % 5) {
            case 0:
                Do("gifts" + self + "/send",
                   {{"to", To(NameOf(static_cast<int>(m_random() % players)))}, {"items", Goods(amount)}});
                break;
            case 1: // pays with the player's money, and then gives the same amount to the clan
                // Once the debit is accepted, the amount is in no wallet until a credit is
                // accepted too. So this goes on until some clan takes it, even if isOver is set
                // meanwhile; giving up would leave the final sum of gold short. Each pass reads
                // m_home anew, and thus pays the clan that Join has just entered.
                if (Do("wallet" + self + "/debit", {{"currency_1", amount}}).empty())
                    while (!Do("wallet/groups/clan/" + m_home + "/credit", {{"currency_1", amount}}).empty())
                        Join(clan);
                break;
            case 2:
                Join(clan);
                break;
            case 3:
                Do(ofClan + "/leave");
                break;
            case 4:
                Do("scores/profile" + self + "/set", {{"points", "+1"}});
                // Counts every answer, even a refusal. The sum at the end therefore fits only if
                // each of these requests was accepted and had its effect once.
                ++points;
                break;
            }
        }
    }

    int64_t points = 0;

private:
    /// Lets the clan's owner invite the player, who may have left the clan a moment ago, and joins.
    void Join(const std::string& clan)
    {
        const std::string self = "groups/clan/user/username/" + m_name, ofClan = "groups/clan/" + clan;
        // The ids were collected in the order of the owners, so a clan's index is also its owner's
        // number: m_clans[2] belongs to Owner2.
        const auto number = std::ranges::find(m_clans, clan) - m_clans.begin();
        Do("groups/clan/" + m_home + "/user/username/" + m_name + "/leave");
        Do(ofClan + "/invites", {{"users", To(m_name)}}, OwnerOf(static_cast<int>(number)));
        // Unlike the others, this request isn't repeated. If it brings no invite to the clan,
        // m_home stays as it is, and a player who still has gold to give calls Join again.
        const Json invites = Answer(WebRequest::Get(m_url + self + "/invites"), m_name)["clan_invites"];
        for (const Json& invite : invites.AllItems())
            if (invite["clan"]["id"].Text() == clan &&
                Do(ofClan + "/user/username/" + m_name + "/join", {{"invite_id", invite["id"].Text()}}).empty())
                m_home = clan;
    }
    static std::string To(const std::string& player)
    {
        return Json(Json::Items{Json::Members{{"mode", "username"}, {"id", player}}}).Write();
    }
    std::string Goods(const std::string& count) const
    {
        // The count is written without quotes, as a number. Item "abc" and count "7" give
        // [{"auto_process":true,"item":{"item":"abc","quantity":7}}].
        return R"([{"auto_process":true,"item":{"item":")" + m_item + R"(","quantity":)" + count + "}}]";
    }
    /// Repeats the request until it is answered. Returns why it was refused; empty if it wasn't.
    std::string Do(const std::string& path, Form fields = {}, const std::string& device = {})
    {
        // Drawn before the loop, so that each repetition carries the same value. If the servers
        // were killed after they had done something but before they answered, the repeated request
        // can still be recognised as the same one.
        fields.push_back({"once", m_name + std::to_string(m_random()) + std::to_string(m_random())});
        while (true) {
            const std::string refused =
                ErrorOf(Answer(WebRequest::PostForm(m_url + path, fields), device.empty() ? m_name : device));
            if (refused != "no answer") return refused;
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    }

    std::string m_name, m_url, m_item;
    std::vector<std::string> m_clans;
    // Members are initialised in the order of their declaration, so this must stay below m_clans,
    // which must not be empty. The player isn't in this clan yet; it is merely the first one that
    // gets tried.
    std::string m_home = m_clans[0];
    std::mt19937 m_random;
};

}

TEST(ServerKills, NeitherLoseNorDoubleWhatPlayersDoTogether)
{
    const int kills = Asked("ROUNDS", 5);
    TemporaryFolder folder;
    std::string item;
    std::vector<std::string> clanIds;
    {
        // Lives only in this block, so that the folder is free again before the first process
        // opens it. Nothing is killed yet, which makes the starting amounts certain.
        BackendServer server({.folder = folder.Path(), .isForDevelopment = true});
        item = server.AddItem(Json::Members{{"name", "MEDICINE"}});
        for (int i = 0; i < players; ++i) {
            const std::string name = NameOf(i), self = "username/" + name;
            Tell(server, "profile/" + self + "/new", {}, name);
            Tell(server, "wallet/" + self + "/credit", {{"currency_1", std::to_string(startingGold)}}, name);
            Tell(server, "inventory/user/" + self + "/" + item + "/acquire", {{"units", std::to_string(startingItems)}},
                 name);
        }
        for (int i = 0; i < clans; ++i) { // each clan has an owner who never leaves
            const std::string owner = OwnerOf(i), self = "username/" + owner;
            Tell(server, "profile/" + self + "/new", {}, owner);
            const Form form{{"name", "Clan " + owner}};
            clanIds.push_back(Tell(server, "groups/clan/user/" + self + "/new", form, owner)["clan"]["id"].Text());
        }
    }
    std::string number;
    {
        TcpListener port; // only opened to find a free port
        // Port 0 lets the system choose. The listener closes at the end of the block, and each
        // process then takes the same number, so the players' address stays valid across all
        // restarts.
        ASSERT_TRUE(port.Open({"127.0.0.1", 0}));
        number = std::to_string(port.Port());
    }
    const std::string url = "http://127.0.0.1:" + number + "/v1/app/kravix/";

    std::atomic<bool> isOver = false;
    std::vector<Someone> all;
    // All players must be in the vector before the first thread starts, since the threads keep
    // references to them, and a growing vector would move them.
    for (int i = 0; i < players; ++i) all.emplace_back(i, url, item, clanIds);
    std::vector<std::jthread> threads;
    for (Someone& each : all) threads.emplace_back([&] { each.Act(isOver); });
    std::mt19937 random(1);
    auto server = std::make_unique<GameProcess>("ServerKills.DISABLED_Server", folder.Path(), number);
    for (int i = 0; i < kills; ++i) {
        while (!Answer(WebRequest::Get(url + "timer/current_time")).Has("status")) continue;
        std::this_thread::sleep_for(std::chrono::milliseconds(random() % 400));
        // The old process must be gone before the next one starts. With the assignment below
        // alone, the new one would be started first, while the old one still had the port and the
        // folder.
        server = nullptr;
        server = std::make_unique<GameProcess>("ServerKills.DISABLED_Server", folder.Path(), number);
    }
    isOver = true;
    // Clearing joins the threads, which wait for their last answers, so the servers may end only
    // after this. It also makes it certain that nobody changes the points any more when they are
    // read below.
    threads.clear();
    server = nullptr;

    BackendServer after({.folder = folder.Path(), .isForDevelopment = true});
    double gold = 0.0, points = 0.0;
    int64_t items = 0, told = 0, members = 0;
    for (int i = 0; i < players; ++i) {
        const Json player = after.Player(NameOf(i));
        gold += player["currencies"]["currency_1"].Double();
        items += player["items"][item]["units"].Int64();
        points += player["profile_scores"]["points"].Double();
        told += all[static_cast<size_t>(i)].points;
        members += Ask(after, "profile/username/" + NameOf(i))["groups"].Has("clan");
    }
    for (const std::string& clan : clanIds) {
        const Json seen = Ask(after, "groups/clan/" + clan)["clan"];
        // Takes away the members that the clan counts, without its owner. A clan of an owner and 5
        // players has a count of 6 and takes 5 away, so the sum over all clans is 0 if players and
        // clans agree.
        members -= seen["member_count"].Int64() - 1;
        const std::string owner = seen["owner"]["attribs"]["username"].Text();
        gold += Ask(after, "wallet/groups/clan/" + clan, owner)["wallet"]["currencies"]["currency_1"].Double();
    }
    // Gold only moves between players and clans, and items only between players, so 20 * 1000 gold
    // and 20 * 100 items must still be there. Whole numbers of this size are exact in a double.
    EXPECT_EQ(gold, players * startingGold);
    EXPECT_EQ(items, players * startingItems);
    EXPECT_EQ(points, told);
    EXPECT_EQ(members, 0) << "some player is in a clan that doesn't list this player, or in two clans";
    std::printf("%d kills: %.0f gold, %ld items, %ld points, each once\n", kills, gold, items, told);
}
