// Several players, each with their own game, and one of them with two devices, found alliances, open and close them,
// invite others, join, leave, lead, give, chat and fight in every running event: alone, in groups of strangers, for
// their alliance, and against another one. They act one after the other or at once, while events, wars, days and
// seasons begin and end, and while the servers are sometimes away. In the end all members must see the same, everybody
// must get in where they may and out again, and each prize and gift must arrive exactly once. For a longer run:
//     SEED=7 STEPS=2000 build/game_tests --gtest_filter=ManyAlliances.*
#include "backend/clans/ClanTitle.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "player/Donations.h"
#include "support/Asked.h"
#include "support/ClockAhead.h"
#include "support/Dice.h"
#include "support/GameProcess.h"
#include "support/servers/ServerCalls.h"

#include <condition_variable>
#include <deque>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <set>

namespace {

constexpr int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
/// The beginning of the first events: tomorrow, since the games' clocks must not go back.
const int64_t begin = (DateTime::UtcNow().UnixSeconds() / day + 1) * day;

/// When an event begins and ends: like the packaged ones, but shorter, so that there is always one that runs and one
/// that ends.
struct Plan
{
    const char *of, *id;
    int64_t first, every, lasts; // first beginning, time between two beginnings, and duration, all in seconds
};
constexpr Plan plans[] = {
    {"TenForThree", "Strangers", 0, 6 * hour, 4 * hour},   {"TenForThree", "Others", 3 * hour, 6 * hour, 4 * hour},
    {"TheWall", "Wall", 1 * hour, 6 * hour, 4 * hour},     {"LongNight", "Night", 0, 8 * hour, 8 * hour},
    {"AllianceSeason", "Season", 0, 24 * hour, 24 * hour}, {"War", "War", 0, 50 * minute, 35 * minute}};
constexpr int64_t untilBattle = 18; // minutes from a war's beginning to its battle

Json Leagues()
{
    const Json packaged = Json::Parse(Resources::ReadFile("services/leagues.json").value_or("")).ValueOr(Json());
    Json all = Json::List();
    for (const Plan& plan : plans) {
        const Json::Items& known = packaged.AllItems();
        Json league = *std::ranges::find(known, plan.of, [](const Json& each) { return each["id"].Text(); });
        league.Set("id", plan.id);
        league.Set("first", begin + plan.first);
        for (const auto& [name, lasts] : {std::pair("every", plan.every), {"lasts", plan.lasts}}) {
            league.Remove(std::string(name) + "Hours");
            league.Set(std::string(name) + "Minutes", lasts / minute);
        }
        if (plan.id == std::string("War")) {
            league.Set("phases", Json::Members{{"enlist_end_ts", 10},
                                               {"match_end_ts", 11},
                                               {"defense_end_ts", untilBattle},
                                               {"war_end_ts", 32},
                                               {"reward_end_ts", 35}});
            league.Set("pays", Json::Items{Json::Members{{"from", 0}, {"part", "CURRENCY;Gold;;20"}}});
        }
        all.Add(std::move(league));
    }
    return all;
}

struct Device
{
    TemporaryFolder data;
    std::unique_ptr<GameProcess> game;
    // `deed`: what the game is to do, until it picks this up; `told`: what the game has reported after its last deed
    std::optional<Json> deed, told;
};

struct Person
{
    std::string name;
    Json seen = {};
    std::unique_ptr<Device> inHand = std::make_unique<Device>(), other = {};

    std::string Alliance() const { return seen["clan"]["id"].Text(); }
    std::string AllianceName() const { return seen["clan"]["name"].Text(); }
    bool Leads() const
    {
        const std::string& role = seen["clan"]["members"][name].Text();
        return role == "owner" || role == "co_leader";
    }
};

class ManyAlliances : public testing::Test
{
protected:
    void SetUp() override
    {
        SetClockAhead([this] { return ahead.load(); });
        ahead = static_cast<double>(begin - Now());
        server.SetLeagues(Leagues());
        for (const auto& [item, what] : Donations::Load().KnownToServers())
            server.AddItem(Json::Members{{"name", item}, {"status", "ACTIVE"}});
        ASSERT_TRUE(server.OpenChat());
        server.StandBetween([this](const StandInRequest& request, const StandInServer::Handler& answer) {
            const bool isLost = request.path != "/deeds" && request.path != "/fight" && Time::RealSinceBoot() < backAt;
            return isLost ? Lose(request, answer) : answer(request);
        });
        server.On("POST /deeds", [this](const StandInRequest& request) { return NextDeed(request); });
        server.On("/fight", [this](const StandInRequest&) {
            constexpr double lasts = 40.0; // seconds
            ahead = ahead + lasts;
            return StandInReply{};
        });
        for (const char* name : {"Ann", "Bea", "Cid", "Dot"}) people.push_back(std::make_unique<Person>(name));
        for (const auto& who : people) Start(*who->inHand);
        for (const auto& who : people) Hear(*who);
        for (const char* what : {"begin", "sign up"})
            for (const auto& who : people) Do({{who.get(), Deed(what, who->name)}});
        GetSecondDevice(*people.front());
    }
    void Start(Device& device) const
    {
        device.game =
            std::make_unique<GameProcess>("ToldGame.DISABLED_DoesWhatItIsTold", device.data.Path(), server.Url(""));
    }
    void GetSecondDevice(Person& who)
    {
        Do({{&who, Deed("sign in", who.name)}});
        Do({{&who, Deed("put down")}});
        who.other = std::exchange(who.inHand, std::make_unique<Device>());
        Start(*who.inHand);
        Hear(who);
        who.seen = {};
        for (const char* what : {"begin", "sign in"}) Do({{&who, Deed(what, who.name)}});
    }
    void TearDown() override
    {
        for (Device* device : Devices()) Tell(*device, Deed("end"));
        for (const Device* device : Devices()) EXPECT_EQ(device->game->Wait(), 0);
        if (HasFailure()) ADD_FAILURE() << "on the way:\n  " << Text::Join(std::vector(way.begin(), way.end()), "\n  ");
        DateTime::SetClock({});
    }
    static int64_t Now() { return DateTime::UtcNow().UnixSeconds(); }
    int Draw(size_t count) { return std::uniform_int_distribution(0, static_cast<int>(count) - 1)(dice); }
    template <class List> const auto& OneOf(const List& list) { return list[static_cast<size_t>(Draw(list.size()))]; }

    std::vector<Device*> Devices() const
    {
        std::vector<Device*> all;
        for (const auto& who : people)
            for (const auto& device : {std::cref(who->inHand), std::cref(who->other)})
                if (device.get()) all.push_back(device.get().get());
        return all;
    }

    // --- Sending deeds to the games

    static Json Deed(const std::string& what, const std::string& about = {}, int count = 0)
    {
        return Json::Members{{"do", what}, {"about", about}, {"count", count}};
    }
    StandInReply NextDeed(const StandInRequest& request)
    {
        std::unique_lock lock(m_lock);
        const std::vector<Device*> all = Devices();
        Device& device = **std::ranges::find(all, request.headers.Get("Device"),
                                             [](const Device* each) { return each->data.Path(); });
        device.told = Json::Parse(request.body).ValueOr({});
        m_changed.notify_all();
        m_changed.wait(lock, [&] { return device.deed.has_value(); });
        Json deed = *std::exchange(device.deed, std::nullopt);
        deed.Set("ahead", ahead.load());
        return StandInReply::Json(deed.Write());
    }
    /// Answers each request with a failure. Every second time, the servers have carried out the request all the same,
    /// so that only their answer is lost.
    StandInReply Lose(const StandInRequest& request, const StandInServer::Handler& answer)
    {
        if (++lost % 2 == 0) (void)answer(request);
        return {.status = 503};
    }
    void Tell(Device& device, Json deed)
    {
        const std::lock_guard lock(m_lock);
        device.told.reset();
        device.deed = std::move(deed);
        m_changed.notify_all();
    }
    void Hear(Person& who)
    {
        std::unique_lock lock(m_lock);
        while (!m_changed.wait_for(lock, std::chrono::seconds(1), [&] { return who.inHand->told.has_value(); }))
            ASSERT_TRUE(who.inHand->game->IsRunning()) << who.name << "'s game has ended";
        who.seen = *who.inHand->told;
    }

    // --- The players' deeds

    using Deeds = std::vector<std::pair<Person*, Json>>;
    /// Lets several players do something at the same time. `away`: seconds for which the servers are away meanwhile.
    void Do(const Deeds& deeds, double away = 0.0)
    {
        backAt = Time::RealSinceBoot() + away;
        if (away > 0.0) Note(fmt::format("the servers are away for {} s", away));
        std::vector<Json> before;
        for (const auto& [who, deed] : deeds) {
            Note(fmt::format("{} {} {} {}", who->name, deed["do"].Text(), deed["about"].Text(), deed["count"].Int()));
            before.push_back(who->seen);
            asked.insert({who->name, deed["about"].Text()});
            Tell(*who->inHand, deed);
        }
        for (const auto& [who, deed] : deeds) Hear(*who);
        backAt = 0.0;
        for (size_t i = 0; i < deeds.size(); ++i) {
            const auto& [who, deed] = deeds[i];
            EXPECT_FALSE(who->seen["isStuck"].Bool()) << who->name << "'s game waits for ever";
            LookAtMoney(*who, deed, before[i]);
            if (deeds.size() == 1 && away == 0.0) LookAtAlliance(*who, deed, before[i]);
            WriteDown(*who, before[i]);
            if (deed["do"].Text() == "remove") NotesRemoval(deed["about"].Text());
        }
    }
    void AllDo(const std::string& what)
    {
        constexpr double aWhile = 50.0; // seconds by which the clocks of all players are set forward
        ahead = ahead + aWhile;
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
    /// Whether the current war needs this player: at first a leader who enlists the alliance, later any member.
    static bool IsWanted(const Person& who)
    {
        const Json& war = who.seen["war"];
        const std::string& phase = war["phase"].Text();
        return phase == "ENLISTING" ? who.Leads() && !war.Has("league") : war.Has("rival") && phase != "RESULT";
    }
    Json LeadsIt(const Person& who)
    {
        constexpr int most = 4;
        const Json& asking = who.seen["asking"];
        if (asking.Count() > 0) return Deed(Draw(3) > 0 ? "let in" : "turn away", OneOf(asking.AllItems()).Text());
        if (Draw(2) == 0) return Deed("change", OneOf(std::array{"open", "closed"}), 1 + Draw(most));
        return Deed("invite", OneOf(people)->name);
    }
    Json Choose(const Person& who)
    {
        const bool isAlone = who.Alliance().empty(), isMember = !isAlone && !IsOfStrangers(who.AllianceName());
        if (isMember && IsWanted(who) && Draw(3) > 0) return Deed("go to war", "", Draw(3));
        if (!isMember && who.seen["invited"].Count() > 0 && Draw(2) == 0)
            return Deed("accept", OneOf(who.seen["invited"].AllItems()).Text());
        if (isMember && who.Leads() && Draw(6) == 0) return LeadsIt(who);
        const int luck = Draw(40);
        if (luck < 8 && isMember) return Deed("fight at night", "", Draw(3));
        if (luck < 20) return Deed("fight giants", OneOf(std::array{"Strangers", "Others", "Wall"}), Draw(2));
        if (luck < 22) return Deed("claim");
        if (luck < 23) return Deed("begin anew");
        if (luck < 26) return Deed("look");
        if (luck < 29 && !isAlone) return Deed("leave");
        if (luck < 36 && !isMember) {
            if (!founded.empty() && luck < 33) return Deed("join", OneOf(founded));
            if (isAlone) return Deed("found", founded.emplace_back(fmt::format("Alliance {}", founded.size())));
        }
        if (!isMember) return Deed("look");
        if (luck < 31) return Deed("give", "", 1 + Draw(900));
        if (luck < 33) return Deed("say", fmt::format("Hello {}", ++lines));
        const std::string& member = OneOf(who.seen["clan"]["members"].AllMembers()).first;
        if (luck < 36 && member != who.name) return Deed("send", member);
        return Deed(OneOf(std::array{"remove", "promote", "demote", "let lead"}), member);
    }
    /// Lets the player go on with the other device, whose game must begin with what was done on the first one.
    void TakeOtherDevice(Person& who)
    {
        Do({{&who, Deed("put down")}});
        std::swap(who.inHand, who.other);
        Do({{&who, Deed("begin anew")}});
    }
    void TakeStep()
    {
        const int time = Draw(100);
        const int64_t away = Draw(4) == 0 ? day * (1 + Draw(3)) : hour * (1 + Draw(5));
        ahead = ahead + static_cast<double>(time < 2 ? away : time < 60 ? Draw(50) : 0);
        std::ranges::shuffle(people, dice);
        Deeds deeds;
        for (int count = Draw(4) == 0 ? 2 : 1; count > 0; --count) {
            Person& who = *people[static_cast<size_t>(count - 1)];
            if (who.other && Draw(8) == 0) TakeOtherDevice(who);
            Do({{&who, Deed("look")}});
            deeds.emplace_back(&who, Choose(who));
        }
        constexpr int longest = 30; // tenths of a second for which the servers may be away
        Do(deeds, Draw(10) == 0 ? 0.1 * Draw(longest) : 0.0);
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

    // --- Checks

    static bool IsOfStrangers(const std::string& alliance) { return ClanTitle::IsOfStrangers(alliance); }

    /// Checks that the player has paid for this deed, and for nothing else.
    void LookAtMoney(const Person& who, const Json& deed, const Json& before)
    {
        constexpr int64_t toFound = 500, ofGift = 10;
        const std::string what = deed["do"].Text();
        const int64_t price = what == "give"    ? deed["count"].Int64()
                              : what == "send"  ? ofGift
                              : what == "found" ? toFound
                                                : 0;
        if (what == "send" && who.seen["cash"] != before["cash"]) ++gifts[deed["about"].Text()].sent;
        EXPECT_GE(who.seen["cash"].Int64(), before["cash"].Int64() - price) << who.name;
        EXPECT_GE(who.seen["gold"].Int64(), before["gold"].Int64()) << who.name;
    }
    /// After the player has tried to leave an alliance or to enter an open one, checks that this has succeeded.
    void LookAtAlliance(const Person& who, const Json& deed, const Json& before) const
    {
        const std::string what = deed["do"].Text(), about = deed["about"].Text(), now = who.AllianceName();
        if (what == "leave") EXPECT_NE(who.Alliance(), before["clan"]["id"].Text()) << who.name << " can't leave";
        if (what == "found" && !IsOfStrangers(now)) EXPECT_EQ(now, about) << who.name << " can't found it";
        if (what == "join" || what == "accept") LookWhetherJoiningIsAllowed(who, about, what == "accept");
        if (what == "let in" || what == "turn away") LookWhetherItIsDone(who, about, what == "let in");
    }
    /// After the player has tried to join an alliance, checks that this succeeded only if it was allowed: there must be
    /// room, and a closed alliance must have invited the player.
    void LookWhetherJoiningIsAllowed(const Person& who, const std::string& name, bool isInvited) const
    {
        const auto there = std::ranges::find_if(
            people, [&](const auto& other) { return other.get() != &who && other->AllianceName() == name; });
        if (there == people.end()) return;
        const Json alliance = AtServers("groups/clan/" + (*there)->Alliance())["clan"];
        const bool isOpen = isInvited || alliance["membership"].Text() == "open", isIn = who.AllianceName() == name;
        const int64_t members = alliance["member_count"].Int64(), room = alliance["max_member_count"].Int64();
        EXPECT_TRUE(isIn ? isOpen && members <= room : !isOpen || members >= room)
            << who.name << (isIn ? " is in " : " can't join ") << alliance.Write();
    }
    /// Checks that the player's answer to somebody who has asked to join had its effect.
    void LookWhetherItIsDone(const Person& who, const std::string& asker, bool letsIn) const
    {
        const Json alliance = AtServers("groups/clan/" + who.Alliance())["clan"];
        const std::string present = AllianceOf(asker);
        const bool isIn = present == who.Alliance(), isFull = alliance["member_count"] == alliance["max_member_count"];
        const bool cantCome = isFull || (!isIn && !present.empty());
        if (!letsIn || !cantCome) EXPECT_EQ(isIn, letsIn) << asker << " for " << who.name << ": " << alliance.Write();
    }
    /// Id of the alliance in which the servers have the player with this name.
    std::string AllianceOf(const std::string& name) const
    {
        return AtServers("profile/username/" + name)["groups"]["clan"]["id"].Text();
    }
    Json AtServers(const std::string& path) const { return Ask(server, path); }

    static constexpr const char* place = "AR"; // suffix of the prize for the alliance's place in a season: "Seasonx3AR"
    static std::string LeagueOf(const std::string& prize)
    {
        return prize.substr(0, std::min(prize.find(':'), prize.find(place)));
    }
    /// For a league such as "Strangersx3", its plan and the time at which it begins.
    static std::pair<const Plan&, int64_t> PlanOf(const std::string& league)
    {
        const size_t number = league.rfind('x');
        const Plan& plan = *std::ranges::find(plans, league.substr(0, number), &Plan::id);
        return {plan, begin + plan.first + plan.every * Text::ToInt64(league.substr(number + 1)).value_or(0)};
    }
    static bool IsOver(const std::string& league)
    {
        const auto [plan, start] = PlanOf(league);
        return Now() >= start + plan.lasts;
    }
    /// Notes what the player has earned, and what was paid.
    void WriteDown(const Person& who, const Json& before)
    {
        if (who.Alliance() != before["clan"]["id"].Text()) {
            LosesWhatIsOpen(who);
            const std::string& alliance = who.AllianceName();
            EXPECT_TRUE(alliance.empty() || IsOfStrangers(alliance) || asked.contains({who.name, alliance}))
                << who.name << " is in " << alliance << " without having asked for it";
        }
        const Json& fight = who.seen["fight"];
        if (fight["helps"].Bool()) earned[{who.name, fight["giant"].Text()}];
        if (fight.Has("set")) earned[{who.name, fight["set"].Text()}];
        if (fight["isPaid"].Bool()) IsPaid(who, fight["giant"].Text());
        if (who.seen["season"]["helps"].Bool()) earned[{who.name, who.seen["season"]["league"].Text() + place}];
        for (const Json& letter : who.seen["claimed"].AllItems()) {
            const std::string& what = letter["what"].Text();
            if (Text::Contains(what, " war"))
                ++wars[who.name].told;
            else if (Text::Contains(what, "has sent you"))
                gifts[who.name].come += letter["count"].Int();
            else
                IsPaid(who, what);
        }
        WriteDownWar(who);
        for (const auto& [giant, state] : who.seen["giants"].AllMembers())
            beaten[{who.Alliance(), giant}] = state["isBeaten"].Bool();
        for (auto& [prize, alliances] : earned)
            if (prize.first == who.name && !who.Alliance().empty() && !IsOver(LeagueOf(prize.second)))
                alliances.insert(who.Alliance());
    }
    /// Notes in which wars the player takes part: for certain if the player attacks or is still in the alliance when
    /// the battle begins, otherwise perhaps.
    void WriteDownWar(const Person& who)
    {
        std::map<std::string, War::Part>& parts = wars[who.name].parts;
        for (auto& [league, part] : parts) {
            // the player has left the alliance, perhaps before the battle, perhaps later
            if (part.alliance != who.Alliance()) part.alliance.clear();
            part.isSure |= !part.alliance.empty() && Now() >= PlanOf(league).second + untilBattle * minute;
        }
        const Json& fight = who.seen["fight"];
        if (fight.Has("defends")) parts[fight["defends"].Text()].alliance = who.Alliance();
        if (fight.Has("attacks")) parts[fight["attacks"].Text()].isSure = true;
    }
    /// Notes if the player was removed from the alliance. The player's own game may hear of it much later.
    void NotesRemoval(const std::string& name)
    {
        const auto who = std::ranges::find_if(people, [&](const auto& each) { return each->name == name; });
        if (AllianceOf(name) != (*who)->Alliance()) LosesWhatIsOpen(**who);
    }
    /// Removes the rewards that a player loses by leaving an alliance: those for what its members haven't finished.
    void LosesWhatIsOpen(const Person& who)
    {
        std::erase_if(earned, [&](const auto& each) {
            const auto& [name, prize] = each.first;
            const bool isOfAlliance = !prize.starts_with("Strangers") && !prize.starts_with("Others");
            return name == who.name && isOfAlliance && !IsDue(prize);
        });
    }
    void IsPaid(const Person& who, const std::string& prize)
    {
        EXPECT_TRUE(paid.insert({who.name, prize}).second) << who.name << " is paid twice: " << prize;
    }
    /// Whether the prize is due by now. A set of the event "Night" ends an hour after its beginning, whose time is the
    /// last part of the prize's name.
    static bool IsDue(const std::string& prize)
    {
        if (!prize.starts_with("Night")) return IsOver(LeagueOf(prize));
        const std::vector<std::string> parts = Text::Split(prize, ":");
        return parts.size() > 2 && Now() >= Text::ToInt64(parts[2]).value_or(0) + hour;
    }
    /// Checks that prizes have come some minutes after they were due, whatever alliance the player is in by then.
    void LookAtPrizes()
    {
        constexpr int late = 13; // rounds of 50 seconds after which a prize is late
        const auto isDue = [](const auto& each) { return IsDue(each.first.second); };
        const auto isOver = [](const auto& each) {
            return std::ranges::any_of(each.second.parts, [](const auto& part) { return IsOver(part.first); });
        };
        if (std::ranges::none_of(earned, isDue) && std::ranges::none_of(wars, isOver)) return;
        auto due = earned;
        // keeps those that are due now, since others may become due during the wait
        std::erase_if(due, [&](const auto& each) { return !isDue(each); });
        for (int i = 0; i < late; ++i) AllDo("claim");
        for (const auto& [prize, alliances] : due) {
            earned.erase(prize);
            const bool isOfNight = prize.second.starts_with("Night"), isOfSeason = prize.second.ends_with(place);
            if (!isOfNight && alliances.size() != 1) continue;
            if (!isOfNight && !isOfSeason && !beaten[{*alliances.begin(), prize.second}]) continue;
            const auto first = paid.lower_bound(prize);
            EXPECT_TRUE(first != paid.end() && first->first == prize.first && first->second.starts_with(prize.second))
                << prize.first << " isn't paid " << prize.second;
        }
        for (const auto& [name, gift] : gifts) EXPECT_EQ(gift.come, gift.sent) << "presents for " << name;
        for (auto& [name, war] : wars) {
            std::erase_if(war.parts, [&war](const auto& part) {
                if (!IsOver(part.first)) return false;
                ++war.most;
                war.least += part.second.isSure;
                return true;
            });
            EXPECT_TRUE(war.told >= war.least && war.told <= war.most)
                << name << " was in " << war.least << " to " << war.most << " wars, and is told of " << war.told;
        }
    }

    /// Checks that, after some minutes, all members of an alliance see the same members, opponents, season and war.
    void LookAtAll()
    {
        constexpr int late = 6; // after so many rounds of 50 seconds, the games of all members must agree
        AllDo("look");
        for (int i = 0; i < late && !Difference().empty(); ++i) AllDo("look");
        EXPECT_EQ(Difference(), "");
    }
    std::string Difference() const
    {
        std::map<std::string, const Person*> first; // one member of each alliance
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
            if (const Json &season = who->seen["season"], &theirs = another.seen["season"];
                season["league"] != theirs["league"] || season["points"] != theirs["points"])
                return "the season" + both + season.Write() + " " + theirs.Write();
            if (const std::string apart = DifferenceInWar(*who, another); !apart.empty()) return apart;
        }
        return {};
    }

    /// Returns what `who` sees of the war in another way than `friendly`, who is in the same alliance, or than the
    /// rival's members; empty if they agree.
    std::string DifferenceInWar(const Person& who, const Person& friendly) const
    {
        const Json& war = who.seen["war"];
        if (war != friendly.seen["war"])
            return fmt::format("the war for {} and {}: {} {}", who.name, friendly.name, war.Write(),
                               friendly.seen["war"].Write());
        for (const auto& other : people) {
            const Json& theirs = other->seen["war"];
            if (other->Alliance().empty() || other->Alliance() != war["rival"].Text() ||
                theirs["phase"] != war["phase"])
                continue;
            if (theirs["rival"].Text() != who.Alliance() || theirs["taken"] != war["lost"] ||
                theirs["points"] != war["rivalsPoints"])
                return fmt::format("the war for {} and the rival {}: {} {}", who.name, other->name, war.Write(),
                                   theirs.Write());
        }
        return {};
    }

    struct War
    {
        struct Part
        {
            // the alliance for which the player has placed defenders in this war; empty once the player has left it
            std::string alliance;
            bool isSure = false;
        };
        std::map<std::string, Part> parts; // the player's part in each war that isn't over, by league
        // Counts of wars that are over. `least`: wars in which the player certainly took part; `most`: also those in
        // which this isn't certain, since the player left the alliance; `told`: messages about wars that the player has
        // got.
        int least = 0, most = 0, told = 0;
    };
    // A player's name, and what the player won: "Strangersx3:1" for beating a giant, one of the strongest opponents of
    // the league "Strangersx3"; "Nightx0:(alliance):(second)" for the set that this alliance began at this second.
    using Prize = std::pair<std::string, std::string>;
    std::mt19937 dice = NewDice();
    std::atomic<double> ahead = 0.0;  // seconds by which the test's clock is ahead of the machine's
    std::atomic<double> backAt = 0.0; // real time in seconds until which the servers lose all requests
    std::atomic<int> lost = 0;

private:
    std::mutex m_lock;
    std::condition_variable m_changed;

protected:
    BackendServer server;
    std::vector<std::unique_ptr<Person>> people;
    std::vector<std::string> founded;
    int lines = 0;
    // `asked`: rewards that players have claimed; `paid`: rewards that players have received
    std::set<Prize> asked, paid;
    // earned rewards, with the alliances that the player has been in since
    std::map<Prize, std::set<std::string>> earned;
    // whether an alliance has beaten a giant (one of an event's strongest opponents), by the alliance's id and the
    // giant's
    std::map<std::pair<std::string, std::string>, bool> beaten;
    std::map<std::string, War> wars; // each player's wars, by the player's name
    struct Gifts
    {
        int sent = 0, come = 0;
    };
    std::map<std::string, Gifts> gifts; // the gifts that each player receives, by the player's name
    std::deque<std::string> way;
};

}

TEST_F(ManyAlliances, ShowAllMembersTheSameAndPayThemOnce) { Live(Asked("STEPS", 30)); }
