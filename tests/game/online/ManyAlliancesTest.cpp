// Some people, each with a game of his own, found alliances, come and go, lead, give, talk and fight in whatever runs:
// alone, among strangers, or for their alliance, one after the other or at once, while events begin and end. All
// members see the same in the end, everybody can come and go, and whoever has earned a prize gets it once. For a longer
// one:
//     SEED=7 STEPS=2000 build/game_tests --gtest_filter=ManyAlliances.*
#include "backend/clans/ClanTitle.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "support/ClockAhead.h"
#include "support/Dice.h"
#include "support/GameProcess.h"
#include "support/TemporaryFolder.h"
#include "support/servers/BackendServer.h"

#include <condition_variable>
#include <deque>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <set>

namespace {

constexpr int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
/// Of the first events: tomorrow, since no game's time goes back.
const int64_t begin = (DateTime::UtcNow().UnixSeconds() / day + 1) * day;

/// As the packaged ones, but shorter: there is always one that runs, and one that ends.
struct Plan
{
    const char *of, *id;
    int64_t first, every, lasts; // hours
};
constexpr Plan plans[] = {{"TenForThree", "Strangers", 0, 6, 4},
                          {"TenForThree", "Others", 3, 6, 4},
                          {"TheWall", "Wall", 1, 6, 4},
                          {"LongNight", "Night", 0, 8, 8},
                          {"AllianceSeason", "Season", 0, 24, 24}};

Json Leagues()
{
    const Json packaged = Json::Parse(Resources::ReadFile("services/leagues.json").value_or("")).ValueOr(Json());
    Json all = Json::List();
    for (const Plan& plan : plans) {
        const Json::Items& known = packaged.AllItems();
        Json league = *std::ranges::find(known, plan.of, [](const Json& each) { return each["id"].Text(); });
        league.Set("id", plan.id);
        league.Set("first", begin + plan.first * hour);
        league.Set("everyHours", plan.every);
        league.Set("lastsHours", plan.lasts);
        all.Add(std::move(league));
    }
    return all;
}

struct Person
{
    std::string name;
    TemporaryFolder device;
    std::unique_ptr<GameProcess> game;
    std::optional<Json> deed, told; // which his game hasn't asked for yet, and what it has seen after the last one
    Json seen;

    std::string Alliance() const { return seen["clan"]["id"].Text(); }
    std::string AllianceName() const { return seen["clan"]["name"].Text(); }
};

class ManyAlliances : public testing::Test
{
protected:
    void SetUp() override
    {
        SetClockAhead([this] { return ahead.load(); });
        ahead = static_cast<double>(begin - Now());
        server.SetLeagues(Leagues());
        ASSERT_TRUE(server.OpenChat());
        server.On("POST /deeds", [this](const StandInRequest& request) { return NextDeed(request); });
        for (const char* name : {"Ann", "Bea", "Cid", "Dot"}) people.push_back(std::make_unique<Person>(name));
        for (const auto& who : people)
            who->game =
                std::make_unique<GameProcess>("ToldGame.DISABLED_DoesWhatItIsTold", who->device.Path(), server.Url(""));
        for (const auto& who : people) Hear(*who);
        for (const char* what : {"begin", "sign up"})
            for (const auto& who : people) Do({{who.get(), Deed(what, who->name)}});
    }
    void TearDown() override
    {
        for (const auto& who : people) Tell(*who, Deed("end"));
        for (const auto& who : people) EXPECT_EQ(who->game->Wait(), 0) << who->name;
        if (HasFailure()) ADD_FAILURE() << "on the way:\n  " << Text::Join(std::vector(way.begin(), way.end()), "\n  ");
        DateTime::SetClock({});
    }
    static int64_t Now() { return DateTime::UtcNow().UnixSeconds(); }
    int Draw(size_t count) { return std::uniform_int_distribution(0, static_cast<int>(count) - 1)(dice); }
    template <class List> const auto& OneOf(const List& list) { return list[static_cast<size_t>(Draw(list.size()))]; }

    // --- How their games hear it

    static Json Deed(const std::string& what, const std::string& about = {}, int count = 0)
    {
        return Json::Members{{"do", what}, {"about", about}, {"count", count}};
    }
    StandInReply NextDeed(const StandInRequest& request)
    {
        std::unique_lock lock(m_lock);
        const std::string device = request.headers.Get("Device");
        Person& who = **std::ranges::find(people, device, [](const auto& each) { return each->device.Path(); });
        who.told = Json::Parse(request.body).ValueOr({});
        m_changed.notify_all();
        m_changed.wait(lock, [&] { return who.deed.has_value(); });
        Json deed = *std::exchange(who.deed, std::nullopt);
        deed.Set("ahead", ahead.load());
        return StandInReply::Json(deed.Write());
    }
    void Tell(Person& who, Json deed)
    {
        const std::lock_guard lock(m_lock);
        who.told.reset();
        who.deed = std::move(deed);
        m_changed.notify_all();
    }
    void Hear(Person& who)
    {
        std::unique_lock lock(m_lock);
        while (!m_changed.wait_for(lock, std::chrono::seconds(1), [&] { return who.told.has_value(); }))
            ASSERT_TRUE(who.game->IsRunning()) << who.name << "'s game has ended";
        who.seen = *who.told;
    }

    // --- What they do

    using Deeds = std::vector<std::pair<Person*, Json>>;
    /// All at once.
    void Do(const Deeds& deeds)
    {
        std::vector<Json> before;
        for (const auto& [who, deed] : deeds) {
            Note(fmt::format("{} {} {} {}", who->name, deed["do"].Text(), deed["about"].Text(), deed["count"].Int()));
            before.push_back(who->seen);
            Tell(*who, deed);
        }
        for (const auto& [who, deed] : deeds) Hear(*who);
        for (size_t i = 0; i < deeds.size(); ++i) {
            const auto& [who, deed] = deeds[i];
            EXPECT_FALSE(who->seen["isStuck"].Bool()) << who->name << "'s game waits for ever";
            LookAtMoney(*who, deed, before[i]);
            if (deeds.size() == 1) LookWhereHeIs(*who, deed, before[i]);
            WriteDown(*who, before[i]);
        }
    }
    void AllDo(const std::string& what)
    {
        ahead = ahead + static_cast<double>(minute);
        Deeds deeds;
        for (const auto& who : people) deeds.emplace_back(who.get(), Deed(what));
        Do(deeds);
    }
    void Note(const std::string& deed)
    {
        constexpr size_t most = 40;
        way.push_back(DateTime::UtcNow().ToText("dd HH:mm:ss ") + deed);
        if (way.size() > most) way.pop_front();
    }
    Json Choose(const Person& who)
    {
        const bool isAlone = who.Alliance().empty(), isMember = !isAlone && !IsOfStrangers(who.AllianceName());
        const int luck = Draw(40);
        if (luck < 8 && isMember) return Deed("fight at night", "", Draw(3));
        if (luck < 20) return Deed("fight giants", OneOf(std::array{"Strangers", "Others", "Wall"}), Draw(2));
        if (luck < 22) return Deed("claim");
        if (luck < 23) return Deed("begin anew");
        if (luck < 26) return Deed("look");
        if (luck < 29 && !isAlone) return Deed("leave");
        if (luck < 36 && !isMember) {
            if (!founded.empty() && luck < 34) return Deed("join", OneOf(founded));
            if (isAlone) return Deed("found", founded.emplace_back(fmt::format("Alliance {}", founded.size())));
        }
        if (!isMember) return Deed("look");
        if (luck < 31) return Deed("give", "", 1 + Draw(900));
        if (luck < 34) return Deed("say", fmt::format("Hello {}", ++lines));
        return Deed(OneOf(std::array{"remove", "promote", "demote", "let lead"}),
                    OneOf(who.seen["clan"]["members"].AllMembers()).first);
    }
    void TakeStep()
    {
        const int time = Draw(100);
        ahead = ahead + static_cast<double>(time < 2 ? hour * (1 + Draw(5)) : time < 60 ? Draw(90) : 0);
        std::ranges::shuffle(people, dice);
        Deeds deeds;
        for (int count = Draw(4) == 0 ? 2 : 1; count > 0; --count) {
            Person& who = *people[static_cast<size_t>(count - 1)];
            Do({{&who, Deed("look")}});
            deeds.emplace_back(&who, Choose(who));
        }
        Do(deeds);
    }
    void Live(int steps)
    {
        constexpr int betweenLooks = 20;
        for (int step = 1; step <= steps && !HasFailure(); ++step) {
            TakeStep();
            if (step % betweenLooks == 0) LookAtAll();
            LookAtPrizes();
        }
    }

    // --- What must hold

    static bool IsOfStrangers(const std::string& alliance) { return ClanTitle::IsOfStrangers(alliance); }

    /// He pays for what he does, and for nothing else.
    static void LookAtMoney(const Person& who, const Json& deed, const Json& before)
    {
        constexpr int64_t toFound = 500;
        const std::string what = deed["do"].Text();
        const int64_t price = what == "give" ? deed["count"].Int64() : what == "found" ? toFound : 0;
        EXPECT_GE(who.seen["cash"].Int64(), before["cash"].Int64() - price) << who.name;
        EXPECT_GE(who.seen["gold"].Int64(), before["gold"].Int64()) << who.name;
    }
    /// Nothing keeps him where he is, or out of where others are.
    void LookWhereHeIs(const Person& who, const Json& deed, const Json& before) const
    {
        const std::string what = deed["do"].Text(), about = deed["about"].Text(), now = who.AllianceName();
        const bool isThere = std::ranges::any_of(
            people, [&](const auto& other) { return other.get() != &who && other->AllianceName() == about; });
        if (what == "leave") EXPECT_NE(who.Alliance(), before["clan"]["id"].Text()) << who.name << " can't leave";
        if (what == "join" && isThere) EXPECT_EQ(now, about) << who.name << " can't join";
        if (what == "found" && !IsOfStrangers(now)) EXPECT_EQ(now, about) << who.name << " can't found it";
    }

    static std::string LeagueOf(const std::string& prize) { return prize.substr(0, prize.find(':')); }
    /// "Strangersx3".
    static bool IsOver(const std::string& league)
    {
        const size_t number = league.rfind('x');
        const Plan& plan = *std::ranges::find(plans, league.substr(0, number), &Plan::id);
        const int64_t start = plan.first + plan.every * Text::ToInt64(league.substr(number + 1)).value_or(0);
        return Now() >= begin + (start + plan.lasts) * hour;
    }
    /// What he has earned, and what he was paid.
    void WriteDown(const Person& who, const Json& before)
    {
        if (who.Alliance() != before["clan"]["id"].Text()) LosesWhatIsOpen(who);
        const Json& fight = who.seen["fight"];
        if (fight["helps"].Bool()) earned[{who.name, fight["giant"].Text()}];
        if (fight.Has("set")) earned[{who.name, fight["set"].Text()}];
        if (fight["isPaid"].Bool()) IsPaid(who, fight["giant"].Text());
        for (const Json& letter : who.seen["claimed"].AllItems()) IsPaid(who, letter.Text());
        for (const auto& [giant, state] : who.seen["giants"].AllMembers())
            beaten[{who.Alliance(), giant}] = state["isBeaten"].Bool();
        for (auto& [prize, alliances] : earned)
            if (prize.first == who.name && !who.Alliance().empty() && !IsOver(LeagueOf(prize.second)))
                alliances.insert(who.Alliance());
    }
    /// Whoever leaves an alliance gets nothing for what its members haven't finished.
    void LosesWhatIsOpen(const Person& who)
    {
        std::erase_if(earned, [&](const auto& each) {
            const auto& [name, prize] = each.first;
            const bool isOfAlliance = prize.starts_with("Wall") || prize.starts_with("Night");
            return name == who.name && isOfAlliance && !IsDue(prize);
        });
    }
    void IsPaid(const Person& who, const std::string& prize)
    {
        EXPECT_TRUE(paid.insert({who.name, prize}).second) << who.name << " is paid twice: " << prize;
    }
    /// A set of a night is over an hour after it has begun, whose second stands at its end.
    static bool IsDue(const std::string& prize)
    {
        if (!prize.starts_with("Night")) return IsOver(LeagueOf(prize));
        const std::vector<std::string> parts = Text::Split(prize, ":");
        return parts.size() > 2 && Now() >= Text::ToInt64(parts[2]).value_or(0) + hour;
    }
    /// What is due has come some minutes later, wherever he is by then.
    void LookAtPrizes()
    {
        constexpr int late = 8; // minutes
        const auto isDue = [](const auto& each) { return IsDue(each.first.second); };
        if (std::ranges::none_of(earned, isDue)) return;
        const auto due = earned;
        for (int i = 0; i < late; ++i) AllDo("claim");
        for (const auto& [prize, alliances] : due) {
            if (!IsDue(prize.second)) continue;
            earned.erase(prize);
            const bool isOfNight = prize.second.starts_with("Night");
            if (!isOfNight && (alliances.size() != 1 || !beaten[{*alliances.begin(), prize.second}])) continue;
            const auto first = paid.lower_bound(prize);
            EXPECT_TRUE(first != paid.end() && first->first == prize.first && first->second.starts_with(prize.second))
                << prize.first << " isn't paid " << prize.second;
        }
    }

    /// Some minutes later all know the same.
    void LookAtAll()
    {
        constexpr int late = 5; // minutes
        AllDo("look");
        for (int i = 0; i < late && !Difference().empty(); ++i) AllDo("look");
        EXPECT_EQ(Difference(), "");
    }
    std::string Difference() const
    {
        std::map<std::string, const Person*> first; // of each alliance
        for (const auto& who : people) {
            if (who->Alliance().empty()) continue;
            const Json& clan = who->seen["clan"];
            if (clan["members"][clan["owner"].Text()].Text() != "owner") return "nobody leads with " + who->name;
            for (const auto& other : people)
                if (clan["members"].Has(other->name) != (other->Alliance() == who->Alliance()))
                    return fmt::format("{} is in \"{}\", and {} sees {}", other->name, other->AllianceName(), who->name,
                                       clan.Write());
            const Person& another = *first.try_emplace(who->Alliance(), who.get()).first->second;
            const std::string both = fmt::format(" for {} and {}: ", who->name, another.name);
            if (clan != another.seen["clan"])
                return "their alliance" + both + clan.Write() + " " + another.seen["clan"].Write();
            for (const auto& [giant, state] : who->seen["giants"].AllMembers())
                if (const Json& others = another.seen["giants"][giant]; !others.IsNull() && state != others)
                    return giant + both + state.Write() + " " + others.Write();
        }
        return {};
    }

    using Prize = std::pair<std::string, std::string>; // whose, and "Strangersx3:1" or "Nightx0:(alliance):(second)"
    std::mt19937 dice = NewDice();
    std::atomic<double> ahead = 0.0; // of the machine's clock, in seconds
    BackendServer server;
    std::vector<std::unique_ptr<Person>> people;
    std::vector<std::string> founded;
    int lines = 0;
    std::set<Prize> paid;
    std::map<Prize, std::set<std::string>> earned;              // and in which alliances he was since
    std::map<std::pair<std::string, std::string>, bool> beaten; // giants, by alliance
    std::deque<std::string> way;

private:
    std::mutex m_lock;
    std::condition_variable m_changed;
};

}

TEST_F(ManyAlliances, ShowAllMembersTheSameAndPayThemOnce)
{
    const char* asked = std::getenv("STEPS");
    Live(asked ? std::atoi(asked) : 40);
}
