// Attacks by strangers, new players and cheaters who know the servers' paths but don't use the game.
#include "backend/LeagueCalendar.h"
#include "backend/clans/ClanLockKey.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "engine/net/TcpConnection.h"
#include "server/Limits.h"
#include "server/WebFront.h"
#include "server/WorkTime.h"
#include "services/utilities/Util.h"
#include "social/war/ActiveMemberInfo.h"
#include "support/ClockAhead.h"
#include "support/servers/ServerCalls.h"

#include <gmock/gmock.h>
#include <thread>

namespace {

class AttackedServer : public testing::Test
{
protected:
    void SignUp(const std::vector<std::string>& names)
    {
        for (const std::string& name : names) Tell(server, "profile/username/" + name + "/new", {}, name);
    }
    std::string Do(const std::string& who, const std::string& path, const Form& fields = {})
    {
        return ErrorOf(Tell(server, path, fields, who));
    }
    std::string Found(const std::string& owner)
    {
        return Tell(server, "groups/clan/user/username/" + owner + "/new", {{"name", owner + "'s"}},
                    owner)["clan"]["id"]
            .Text();
    }
    /// Lets the player into the leader's alliance by an invitation. Returns why not; empty if they are in.
    std::string Invite(const std::string& leader, const std::string& who, const std::string& clan)
    {
        Do(leader, "groups/clan/" + clan + "/invites", {{"users", Named(who)}});
        const Json invites = Ask(server, "groups/clan/user/username/" + who + "/invites", who)["clan_invites"];
        return Do(who, "groups/clan/" + clan + "/user/username/" + who + "/join",
                  {{"invite_id", invites[0]["id"].Text()}});
    }
    /// Returns the id of an open alliance with a made-up leader.
    std::string MakeUpAlliance()
    {
        server.AddPlayer({.attributes = Json::Members{{"username", "rat"}}, .isMadeUp = true});
        server.AddClan({.name = "Rats", .membership = "open", .members = {"rat"}, .isMadeUp = true});
        return Tell(server, "groups/clan/search", {{"query", "name=rats"}})["clans"][0]["id"].Text();
    }
    static std::string Named(const std::string& who, size_t times = 1)
    {
        const Json user = Json::Members{{"mode", "username"}, {"id", who}};
        return Json(Json::Items(times, user)).Write();
    }
    static Form SaveNamed(const std::string& key) { return SaveOf(R"([{"key":")" + key + R"(","value":"hi"}])"); }

    BackendServer server{{.isForDevelopment = true}};
};

}

TEST_F(AttackedServer, TakesNothingThatIsLongerThanGamesAllow)
{
    SignUp({"Ann", "Eve"});
    const std::string clan = Found("Ann"), book(100'000, 'a'), line(100, 'a');
    const auto tagged = [](const std::string& tag) {
        return Form{{"name", "Eve's"}, {"attributes", R"({"tag":")" + tag + "\"}"}};
    };
    const auto askFor = [](const std::string& what, const std::string& more = "") {
        const Json thing = Json::Members{{"item", Json::Members{{"item", what}, {"more", more}}}};
        return Form{{"request_from", "users"}, {"items", Json(Json::Items{thing}).Write()}};
    };
    std::string keys = R"([{"key":"0","value":""})", many = "[{}";
    for (int i = 0; i < 10'000; ++i) keys += R"(,{"key":")" + std::to_string(i) + R"(","value":"1"})";
    for (int i = 0; i < 1000; ++i) many += ",{}";
    many += "]";
    const std::string found = "groups/clan/user/username/Eve/new", gift = "gifts/username/Eve/request/new";
    const std::string key = "#OLH#|" + book + "|0|Eve|1";
    EXPECT_EQ(Do("Eve", found, tagged(line)), "E_GROUP_ATTR_VALIDATION_FAILED") << "each of its endings is a key";
    EXPECT_EQ(Do("Eve", found, tagged("EVE")), "");
    EXPECT_EQ(Do("Eve", gift, askFor(book)), "E_GIFT_TOO_LONG") << "all who are asked would keep it";
    EXPECT_EQ(Do("Eve", gift, askFor("Gold", book)), "E_GIFT_TOO_LONG") << "whatever it says of it";
    EXPECT_EQ(Do("Eve", gift, {{"request_from", "users"}, {"items", many}}), "E_FIELD") << "nor many things";
    EXPECT_EQ(Do("Eve", gift, askFor(line)), "");
    EXPECT_EQ(Do("Eve", "profile/username/Eve", {{"attrib:name", std::string(1000, 'a')}}), "E_PROFILE_TOO_LONG")
        << "it stands beside each thing that she gives";
    EXPECT_EQ(Do("Eve", "storage/username/Eve/latest", SaveOf(keys + "]")), "E_FIELD");
    EXPECT_EQ(Do("Eve", "storage/username/Ann/latest", SaveNamed(key)), "E_FIELD") << "in her save";
    EXPECT_EQ(Do("Eve", "storage/username/Ann/v7", SaveNamed("#OLH#|a|0|Eve|1")), "E_ILLEGAL_LOGIN");
    EXPECT_EQ(Do("Eve", "storage/username/Ann/latest", SaveNamed("#OLH#|a|0|Eve|1")), "") << "that is said to her";
}

/// Players must not store whole texts as names of currencies, scores or items, since other players' games load these.
TEST_F(AttackedServer, KeepsNoBooksUnderOtherNames)
{
    SignUp({"Ann", "Eve"});
    const std::string clan = Found("Eve"), book(100'000, 'a'), item = server.AddItem(Json::Members{{"name", "Potion"}});
    const std::string state = Json(Json::Members{{"a", book}}).Write();
    EXPECT_EQ(Do("Eve", "wallet/username/Eve/credit", {{book, "1"}}), "E_FIELD");
    EXPECT_EQ(Do("Eve", "wallet/groups/clan/" + clan + "/credit", {{book, "1"}}), "E_FIELD");
    EXPECT_EQ(Do("Eve", "scores/profile/username/Eve/set", {{book, "1"}}), "E_FIELD");
    EXPECT_EQ(Do("Eve", "scores/profile/username/Eve/set", {{"league_id", book}, {"x1", "1"}}), "E_FIELD");
    EXPECT_EQ(Do("Eve", "inventory/user/username/Eve/" + item, {{"attribs", state}}), "E_ITEM_TOO_LONG");
    EXPECT_EQ(Do("Eve", "storage/groups/clan/" + clan + "/lock", {{"key", book}}), "E_FIELD");
    EXPECT_EQ(Do("Eve", "invites/username/Eve/send", {{"to", Named(book)}}), "E_FIELD");
    EXPECT_LT(server.Player("Eve").Write().size(), 2000u);

    // All games read the news of what players have won again and again.
    Do("Eve", "profile/username/Eve", {{"attrib:device_id", "hers"}});
    const auto newsAfter = [&](const std::string& time, const std::string& word) {
        const Json won =
            Json::Members{{"PlayerName", "Eve"}, {"GachaType", "GOLD"}, {"eRarity", "STAR_3"}, {word, "Oak"}};
        const Json message = Json::Members{{"timeStamp", time}, {"data", won.Write()}};
        const Json sent = Json::Members{{"deviceId", "hers"}, {"data", Json::Items{message.Write()}}};
        const std::string packed = Util::CompressToString(sent.Write()).value_or("");
        (void)WebRequest::Post(server.Url("/ticker/sendMsg"), packed, "text/plain").SendAndWait();
        const std::string news = WebRequest::Get(server.Url("/ticker/getMsg?deviceId=his")).SendAndWait().body;
        return Json::Parse(Util::DecompressToString(news).value_or("")).ValueOr(Json()).Count();
    };
    EXPECT_EQ(newsAfter(std::string(10'000, '1'), "eCharacterNames"), 0u);
    EXPECT_EQ(newsAfter("1", std::string(10'000, 'a')), 0u);
    EXPECT_EQ(newsAfter("1", "eCharacterNames"), 1u);

    // 110 senders store two short chat lines each in Ann's save. All lines together may only take a limited room there,
    // so the servers accept those of the first 100 senders.
    int said = 0;
    for (int i = 0; i < 110; ++i) {
        const std::string name = "Eve" + std::to_string(i);
        SignUp({name});
        std::string lines;
        for (int line = 0; line < 2; ++line)
            lines += (line ? "," : "") + Text::Format(R"({"key":"#OLH#|a|0|{0}|{1}","value":"hi"})", name, line);
        said += Do(name, "storage/username/Ann/latest", SaveOf("[" + lines + "]")).empty();
    }
    EXPECT_EQ(said, 100) << "she needs the room for herself";
}

TEST_F(AttackedServer, KnowsNoNameThatSpeaksForSomebodyElse)
{
    using namespace std::string_literals;
    SignUp({"Ann", "Eve"});
    for (const std::string& name : {"Beth-!username-Beth@players PRIVMSG #kravix :hi"s, "Ann "s, "Ann\0"s,
                                    "Ann\r\nQUIT"s, "Ann\u200b"s, "vh_<1>_easy_7"s, std::string(100, 'a')}) {
        EXPECT_NE(Do("Mal", "profile/username/" + Encoding::ToUrl(name) + "/new"), "") << name;
        EXPECT_NE(Do("Eve", "profile/username/Eve", {{"attrib:username", name}}), "") << name;
    }
    EXPECT_EQ(server.PlayerCount(), 2u);
}

TEST_F(AttackedServer, NamesTheSenderWhateverTheSenderClaims)
{
    SignUp({"Ann", "Bo", "Eve"});
    Do("Eve", "profile/username/Eve", {{"attrib:id", "Ann"}, {"attrib:mode", "guest"}});
    Do("Eve", "gifts/username/Eve/send", {{"to", Named("Bo")}, {"items", R"([{"item":{"item":"Gold"}}])"}});
    Do("Eve", "session/username/Eve/new_completed", {{"oppn:mode", "username"}, {"oppn:id", "Bo"}});
    const Json messages = server.Player("Bo")["messages"];
    ASSERT_EQ(messages.Count(), 2u);
    for (const Json& message : messages.AllItems()) {
        EXPECT_EQ(message["custom"]["from"]["id"].Text(), "Eve") << message["msg"].Text();
        EXPECT_EQ(message["custom"]["from"]["mode"].Text(), "username");
    }
}

TEST_F(AttackedServer, KnowsNoMemberWhomNobodyCanName)
{
    SignUp({"Ann", "Eve"});
    const std::string clan = "groups/clan/" + Found("Ann");
    EXPECT_EQ(Do("Eve", clan + "/user/username/Eve/join"), "");
    EXPECT_EQ(Do("Eve", "profile/username/Eve", {{"attrib:username", ""}}), "E_PROFILE_NAME");
    Do("Eve", "profile/username/Eve/attribs/delete", {{"attrib", "username"}});
    const Form eve{{"user:mode", "username"}, {"user:id", "Eve"}};
    EXPECT_EQ(Do("Ann", clan + "/user/username/Ann/remove", eve), "") << "else she would stay for ever";
    EXPECT_EQ(Ask(server, clan + "/members")["members"].Count(), 1u);
    Tell(server, "profile/guest/7/new", {}, "hers");
    EXPECT_EQ(Do("hers", clan + "/user/guest/7/join"), "E_GROUP_CLAN_PERMISSION_DENIED");
}

/// An event brings strangers together in a group, and the first of them founds the group's alliance. That player must
/// not decide over the others.
TEST_F(AttackedServer, LetsNobodyDecideOverStrangersWhomAnEventBringsTogether)
{
    SignUp({"Ann", "Bo", "Cy", "Eve"});
    const Json size = Json::Members{{"user", Json::Members{{"segment_size", 3}}}};
    const Json configs = Json::Members{{"segmentation", Json::Items{size}}};
    server.SetLeagues(Json::Items{Json::Members{{"id", "7"}, {"configs", configs}}});
    std::string group;
    for (const char* who : {"Eve", "Ann", "Bo"})
        group =
            Tell(server, "leagues/7/join", {{"mode", "username"}, {"id", who}}, who)["segment"]["segment_id"].Text();
    const auto found = [&](const char* who, const std::string& name) {
        return Do(who, std::string("groups/clan/user/username/") + who + "/new",
                  {{"name", name}, {"membership", "closed"}, {"max_member_count", "1"}});
    };
    const std::string unsound = "E_GROUP_ATTR_VALIDATION_FAILED", denied = "E_GROUP_CLAN_PERMISSION_DENIED";
    EXPECT_EQ(found("Cy", "COOP_" + group), unsound)
        << "Cy is in another group of the event and can't found this one's clan";
    EXPECT_EQ(found("Eve", "coop_" + group), unsound) << "a clan of her own, where the others look for theirs";
    EXPECT_EQ(found("Eve", "COOP_" + group), "");
    const std::string clan = Ask(server, "profile/username/Eve", "Eve")["groups"]["clan"]["id"].Text();
    const auto join = [&](const char* who) {
        return Do(who, "groups/clan/" + clan + "/user/username/" + who + "/join");
    };
    EXPECT_EQ(join("Ann"), "") << "they come in, however she has made it";
    EXPECT_EQ(join("Bo"), "");
    EXPECT_EQ(join("Cy"), denied) << "Cy isn't in the group: strangers like Cy could take the places of its members";
    const Form ann{{"user:mode", "username"}, {"user:id", "Ann"}};
    EXPECT_EQ(Do("Eve", "groups/clan/" + clan + "/user/username/Eve/remove", ann), denied);
    EXPECT_EQ(Do("Eve", "groups/clan/" + clan + "/delete", {{"force", "1"}}), denied);
    EXPECT_EQ(Do("Eve", "groups/clan/" + clan, {{"name", "Eve's"}}), denied);
}

TEST_F(AttackedServer, LetsNewcomersDoNothingThatTheirRoleDoesNot)
{
    SignUp({"Ann", "Bo", "Eve"});
    const std::string clan = Found("Ann"), kept = "storage/groups/clan/" + clan + "/latestVersion";
    const auto score = [&](const char* who, const char* name, const char* to) {
        return Do(who, "scores/groups/clan/" + clan + "/user/username/" + who + "/set", {{name, to}});
    };
    for (const char* who : {"Bo", "Eve"}) Do(who, "groups/clan/" + clan + "/user/username/" + who + "/join");
    Do("Bo", "scores/profile/username/Bo/set", {{"hp", "700"}});
    Do("Ann", kept, SaveNamed("PERFRWD::map"));
    Do("Bo", kept, SaveNamed("PERFRWD::his"));

    const std::string denied = "E_GROUP_CLAN_PERMISSION_DENIED";
    EXPECT_EQ(score("Eve", "x9", "2500"), denied) << "wars are paired by it";
    EXPECT_EQ(score("Ann", "x9", "2500"), denied) << "nobody sets it";
    EXPECT_EQ(score("Ann", "x11", "1e15"), denied) << "it would lead all alliances";
    EXPECT_EQ(score("Eve", "hp", "1"), "") << "games of all members tell it";
    EXPECT_EQ(Ask(server, "groups/clan/" + clan)["clan"]["profile_scores"]["hp"].Double(), 700.0) << "as it is";
    EXPECT_EQ(Do("Eve", kept, SaveOf(R"([{"key":"-PERFRWD::map","value":""}])")), denied);
    EXPECT_EQ(Do("Bo", kept, SaveOf(R"([{"key":"-PERFRWD::his","value":""}])")), "");
    for (const std::string& path : {kept, kept + "/keys", "groups/clan/" + clan + "/activities"})
        EXPECT_THAT(Ask(server, path, "Mal").Write(), testing::Not(testing::HasSubstr("map")))
            << "nor do strangers read";
}

/// What is stored must be what was checked, however the request is written.
TEST_F(AttackedServer, StoresNoTextsOfAnAllianceUnchecked)
{
    SignUp({"Ann", "Eve"});
    const std::string clan = Found("Ann"), kept = "storage/groups/clan/" + clan + "/latest";
    Do("Eve", "groups/clan/" + clan + "/user/username/Eve/join", {{"role", "rookie"}});
    const std::string map = R"({"key":"PERFRWD::map","value":"six weeks of work"})",
                      gone = R"({"key":"-PERFRWD::map","value":""})";
    EXPECT_EQ(Do("Ann", kept, SaveOf("[" + map + "]")), "");
    for (const int depth : {1, 30, 98}) {
        const std::string deep = std::string(depth, '[') + std::string(depth, ']');
        EXPECT_EQ(Do("Eve", kept, SaveOf("[" + gone + R"(,{"key":"x","value":)" + deep + "}]")), "E_FIELD") << depth;
    }
    EXPECT_EQ(Do("Eve", kept, SaveOf("[" + map + "]")), "") << "it stays as it is";
    EXPECT_EQ(Do("Eve", kept, SaveOf("[" + gone + "]")), "E_GROUP_CLAN_PERMISSION_DENIED") << "and stays Ann's";
    EXPECT_EQ(Ask(server, kept, "Ann")["states"].Count(), 1u);
}

/// Games would load a picture from any server, which would learn who plays, and from where.
TEST_F(AttackedServer, TellsNobodyOfPicturesElsewhere)
{
    SignUp({"Ann", "Eve"});
    const Form match{{"oppn:mode", "username"},
                     {"oppn:id", "Ann"},
                     {"my_score", "1"},
                     {"oppn_score", "null"},
                     {"result", "win"},
                     {"custom:gameType", "RIVALS"},
                     {"custom:fromPicUrl", "https://eve.example/for-Ann.png"}};
    EXPECT_EQ(Do("Eve", "session/username/Eve/new_completed", match), "");
    EXPECT_EQ(server.Player("Ann")["messages"].Count(), 1u);
    EXPECT_THAT(server.Player("Ann").Write(), testing::Not(testing::HasSubstr("eve.example")));
}

TEST_F(AttackedServer, LetsRemovedMembersStopNoEvents)
{
    // one player alone can't fill the alliance's storage
    const std::vector<std::string> others{"Eve", "Mal", "Mob", "Vic"};
    SignUp({"Ann", "Bo"});
    SignUp(others);
    const std::string clan = Found("Ann"), members = "groups/clan/" + clan + "/user/username/";
    const auto write = [&](const std::string& who, const std::string& key, size_t length = 1) {
        const Json text = Json::Members{{"key", key}, {"value", std::string(length, 'x')}};
        return Do(who, "storage/groups/clan/" + clan + "/latest", SaveOf(Json(Json::Items{text}).Write()));
    };
    Do("Bo", members + "Bo/join");
    for (const std::string& who : others) Do(who, members + who + "/join");
    EXPECT_EQ(write("Bo", "Nightx1:0:0:2", 60'000), "");
    Do("Bo", members + "Bo/leave");
    EXPECT_EQ(write("Eve", "Nightx1:", 600'000), "E_STORAGE_FULL");
    for (const std::string& who : others) EXPECT_EQ(write(who, "Nightx1:0:0:_" + who, 500'000), "");
    EXPECT_EQ(write("Ann", "Nightx1:", 80'000), "") << "one of theirs makes room";
    const auto lock = [&](const char* who) {
        return Do(who, "storage/groups/clan/" + clan + "/lock", {{"key", "Nightx1:0"}, {"timeout", "86400"}});
    };
    EXPECT_EQ(lock("Eve"), "");
    EXPECT_EQ(lock("Ann"), "E_GROUP_STATE_LOCK_FAILED");
    for (const std::string& who : others)
        EXPECT_EQ(Do("Ann", members + "Ann/remove", {{"user:mode", "username"}, {"user:id", who}}), "");
    EXPECT_EQ(lock("Ann"), "");
    EXPECT_EQ(write("Ann", "Nightx1:", 150'000), "");
    const Json keys = Ask(server, "storage/groups/clan/" + clan + "/latest/keys", "Ann")["keys"];
    EXPECT_EQ(keys.Count(), 5u);
    EXPECT_THAT(keys.Write(), testing::HasSubstr("Nightx1:0:0:2")) << "Bo has helped";
}

/// A made-up alliance has no real leader, so every member may spend its money on events: what their next round costs,
/// from what was given since the member has joined.
TEST_F(AttackedServer, KeepsWhatOthersHaveGivenToAMadeUpAlliance)
{
    SignUp({"Ann", "Bo", "Eve"});
    const std::string clan = MakeUpAlliance();
    const auto join = [&](const char* who) { Do(who, "groups/clan/" + clan + "/user/username/" + who + "/join"); };
    const int64_t now = Servers::Now();
    const Json custom = Json::Members{{"mode", "ALLIANCE_EVENT"}, {"subMode", "EVENT_SET"}};
    server.SetLeagues(Json::Items{Json::Members{{"id", "Night"},
                                                {"first", now - 60},
                                                {"lastsHours", 24},
                                                {"configs", Json::Members{{"custom", Json::Items{custom}}}}}});
    const auto pay = [&](const std::string& who, const std::string& what, const char* amount, int rounds = 1,
                         const char* event = "Night:") {
        std::string state = "8~9~";
        for (int i = 0; i < rounds; ++i) {
            const int64_t begin = now + i * int64_t{700};
            state += Text::Format("{0}^{1}^{2}^{3}^0,9,0,0,0,,^^0!0!1!0!0!^|", i + 1 < rounds ? 5 : 1, begin,
                                  begin + 600, i);
        }
        const Json text = Json::Members{{"key", event}, {"value", state}};
        Form form = what == "debit" && rounds > 0 ? SaveOf(Json(Json::Items{text}).Write()) : Form();
        form.push_back({"currency_2", amount});
        return Do(who, "wallet/groups/clan/" + clan + "/" + what, form);
    };
    const std::string denied = "E_GROUP_CLAN_PERMISSION_DENIED";
    join("Ann");
    EXPECT_EQ(pay("Ann", "credit", "700"), "");
    join("Eve");
    EXPECT_EQ(Ask(server, "wallet/groups/clan/" + clan, "Eve")["wallet"]["currencies"]["currency_2"].Double(), 0.0);
    EXPECT_EQ(pay("Eve", "debit", "1"), "E_WALLET_LOW_BALANCE");
    EXPECT_EQ(pay("Ann", "credit", "50"), "");
    EXPECT_EQ(pay("Eve", "debit", "50", 0), denied) << "nothing begins";
    EXPECT_EQ(pay("Eve", "debit", "50", 1, "x:"), denied) << "that is no event";
    EXPECT_EQ(pay("Eve", "debit", "50"), "") << "that is for what they begin together";
    EXPECT_EQ(pay("Ann", "debit", "700"), denied) << "that has begun already";
    EXPECT_EQ(pay("Ann", "credit", "9000"), "");
    EXPECT_EQ(pay("Ann", "debit", "700", 2), denied) << "the last round isn't over";
    SetClockTo(DateTime::FromUnixSeconds(static_cast<double>(now + 700)));
    EXPECT_EQ(pay("Ann", "debit", "9000", 2), denied) << "nothing is as dear";
    EXPECT_EQ(pay("Ann", "debit", "700", 2), "");
    DateTime::SetClock({});
}

/// An event consists of rounds, called sets. Each member of a made-up alliance may start the next set, but not take
/// what others have won before.
TEST_F(AttackedServer, KeepsOthersRewardsAndDefendersInAMadeUpAlliance)
{
    SignUp({"Ann", "Eve"});
    const std::string clan = MakeUpAlliance();
    const auto write = [&](const char* who, const std::string& key, const std::string& text, bool paysToo = false) {
        const std::string path =
            paysToo ? "wallet/groups/clan/" + clan + "/debit" : "storage/groups/clan/" + clan + "/latest";
        return Do(who, path, SaveOf(Json(Json::Items{Json::Members{{"key", key}, {"value", text}}}).Write()));
    };
    const std::pair<const char*, std::string> kept[] = {
        {"PERFRWD::a", "a|<|0|<|"}, {"War:_MemInfo-Ann", ActiveMemberInfo("Ann").Pack()}, {"Night:", "first set"}};
    const std::string denied = "E_GROUP_CLAN_PERMISSION_DENIED";
    for (const char* who : {"Ann", "Eve"}) {
        EXPECT_EQ(Do(who, "groups/clan/" + clan + "/user/username/" + who + "/join"), "");
        for (const auto& [key, text] : kept)
            if (who == std::string("Ann")) EXPECT_EQ(write(who, key, text), "");
    }
    for (const bool paysToo : {false, true}) {
        EXPECT_EQ(write("Eve", "PERFRWD::a", "x", paysToo), denied);
        EXPECT_EQ(write("Eve", "-PERFRWD::a", "", paysToo), denied);
        EXPECT_EQ(write("Eve", "War:_MemInfo-Ann", "x", paysToo), denied);
        EXPECT_EQ(write("Eve", "-Night:", "", paysToo), denied) << "it runs";
        EXPECT_EQ(write("Eve", "Night:", "next set", paysToo), "");
    }
}

TEST_F(AttackedServer, FindsRoomForEventsInAMadeUpAlliance)
{
    const std::string clan = MakeUpAlliance();
    const auto write = [&](const std::string& who, size_t length) {
        const Json text = Json::Members{{"key", "Nightx1:0:0:_" + who}, {"value", std::string(length, 'x')}};
        return Do(who, "storage/groups/clan/" + clan + "/latest", SaveOf(Json(Json::Items{text}).Write()));
    };
    for (const auto& [who, length] : {std::pair("Ann", 50'000),
                                      {"Eve", 510'000},
                                      {"Mal", 510'000},
                                      {"Mob", 510'000},
                                      {"Vic", 510'000},
                                      {"Bo", 100'000}}) {
        SignUp({who});
        EXPECT_EQ(Do(who, "groups/clan/" + clan + "/user/username/" + who + "/join"), "");
        EXPECT_EQ(write(who, static_cast<size_t>(length)), "") << who;
    }
    const std::string keys = Ask(server, "storage/groups/clan/" + clan + "/latest/keys", "Ann")["keys"].Write();
    EXPECT_THAT(keys, testing::AllOf(testing::HasSubstr("Ann"), testing::HasSubstr("Bo")));
}

/// If others have filled a made-up alliance and stopped playing, a new player must still find a place in it.
TEST_F(AttackedServer, FindsAPlaceInAMadeUpAllianceThatOthersHaveFilledAndLeftAlone)
{
    const std::string clan = MakeUpAlliance();
    const auto join = [&](const std::string& who) {
        SignUp({who});
        return Do(who, "groups/clan/" + clan + "/user/username/" + who + "/join");
    };
    EXPECT_EQ(join("Bo"), "");
    for (int i = 0; i < 28; ++i) EXPECT_EQ(join("Mob" + std::to_string(i)), "");
    EXPECT_EQ(join("Ann"), "E_GROUP_MEMBERSHIP_FULL");
    const auto offered = [&] {
        return Tell(server, "groups/clan/search", {{"query", "name=rats"}, {"query", "member_count<30"}})["clans"]
            .Count();
    };
    const DateTime now = DateTime::UtcNow();
    const auto wait = [&](int days) {
        DateTime::SetClock([=] { return now + TimeSpan::FromSeconds(days * 86400.0); });
    };
    wait(10);
    EXPECT_EQ(Do("Bo", "profile/username/Bo/login"), "");
    EXPECT_EQ(offered(), 0u);
    wait(15);
    EXPECT_EQ(offered(), 1u);
    EXPECT_EQ(join("Ann"), "");
    const std::string members = Ask(server, "groups/clan/" + clan + "/members")["members"].Write();
    EXPECT_THAT(members, testing::AllOf(testing::HasSubstr("\"Ann\""), testing::HasSubstr("\"Bo\"")));
    DateTime::SetClock({});
}

TEST_F(AttackedServer, LosesNoGiftAmongJunk)
{
    SignUp({"Ann", "Eve", "Pal"});
    const std::string gift = R"([{"item":{"item":"Gold","quantity":"100"}}])";
    EXPECT_EQ(Do("Eve", "social/graph/username/Eve/friend_requests", {{"friends", Named("Ann", 21)}}), "E_FIELD");
    EXPECT_EQ(Do("Eve", "social/graph/username/Eve/friend_requests", {{"friends", Named("Ann", 20)}}), "");
    EXPECT_EQ(server.Player("Ann")["messages"].Count(), 1u)
        << "Ann should get one friend request, however often the list names Ann";
    const auto fight = [&](int score) {
        const Form match{{"oppn:mode", "username"}, {"oppn:id", "Ann"}, {"my_score", std::to_string(score)}};
        Do("Eve", "session/username/Eve/new_completed", match);
    };
    for (int i = 0; i < 120; ++i) fight(i);
    EXPECT_EQ(Do("Pal", "gifts/username/Pal/send", {{"to", Named("Ann")}, {"items", gift}}), "");
    for (int i = 0; i < 120; ++i) fight(1000 + i);
    const Json waiting = server.Player("Ann")["messages"];
    const auto messageOf = [](const Json& message) { return message["msg"].Text(); };
    const auto before = std::ranges::find(waiting.AllItems(), "gift_received", messageOf) - waiting.AllItems().begin();
    const auto hear = [&](int64_t heard, ptrdiff_t limit) {
        return Ask(server, Text::Format("notifications/username/Ann?heard={0}&limit={1}", heard, limit),
                   "Ann")["notifications"];
    };
    const int64_t heard = hear(0, before)["heard"].Int64();
    fight(2000); // the notification of this fight replaces that of an earlier one, which Ann has already read
    EXPECT_EQ(messageOf(hear(heard, 1)["msgs"][0]), "gift_received");

    const auto fights = [&](const std::string& who, int score, size_t length) {
        Form match{{"oppn:mode", "username"}, {"oppn:id", "Ann"}, {"my_score", std::to_string(score)}};
        match.push_back({"custom:team", std::string(length, 'a')});
        Do(who, "session/username/" + who + "/new_completed", match);
    };
    for (int i = 0; i < 90; ++i) fights("Pal", i, 1);
    for (int i = 0; i < 100; ++i) fights("Eve", i, 30'000);
    const Json told = server.Player("Ann")["messages"];
    EXPECT_LT(told.Write().size(), 2'200'000u);
    EXPECT_LT(server.Player("Ann")["history"].Write().size(), 600'000u) << "each match writes all of it anew";
    const std::string pal = server.Player("Pal")["vantorix_id"].Text();
    EXPECT_EQ(std::ranges::count(told.AllItems(), pal, [](const Json& each) { return each["by"].Text(); }), 91)
        << "she needs no room for what is long";
    EXPECT_EQ(messageOf(hear(heard, 1)["msgs"][0]), "gift_received");
}

/// Eve has created a crowd of accounts at her address, all on Ann's level. Ann must still find other players.
TEST_F(AttackedServer, OffersOpponentsFromManyPlaces)
{
    const auto ask = [&](const std::string& who, const std::string& from, const char* method, const std::string& path,
                         const std::string& fields = {}) {
        HttpRequest request{.method = method, .path = "/v1/app/kravix/" + path, .query = fields, .from = from};
        request.headers.Add("Device-Key", who);
        return Json::Parse(server.GameServers::Answer(request).body).ValueOr({});
    };
    const auto signUp = [&](const std::string& who, const std::string& from) {
        EXPECT_EQ(ErrorOf(ask(who, from, "POST", "profile/username/" + who + "/new")), "");
    };
    constexpr int others = 10, crowd = 200;
    signUp("Ann", "10.0.0.1");
    for (int i = 0; i < others; ++i) signUp("Bo" + std::to_string(i), "10.0.1." + std::to_string(i));
    for (int i = 0; i < crowd; ++i) signUp("Eve" + std::to_string(i), "10.0.0.2");
    const auto offeredOfCrowd = [&](const std::string& who, const std::string& from, const std::string& most) {
        const Json offered =
            ask(who, from, "GET", "lobby/username/" + who + "/random", "compare=level&limit=" + most)["random"]["data"];
        EXPECT_EQ(std::to_string(offered.Count()), most);
        return std::ranges::count_if(offered.AllItems(),
                                     [](const Json& other) { return other["id"].Text().starts_with("Eve"); });
    };
    for (int i = 0; i < 20; ++i) EXPECT_LE(offeredOfCrowd("Ann", "10.0.0.1", "5"), 2);
    EXPECT_GT(offeredOfCrowd("Eve0", "10.0.0.2", "15"), 2) << "friends at one address meet each other";
}

TEST_F(AttackedServer, OffersAlliancesWithPlayersAmongManyEmptyOnes)
{
    const std::string crew = "Crew";
    GameServers::NewClan played{.name = "Friends", .membership = "open"};
    for (int i = 0; i < 6; ++i) {
        server.AddPlayer({.attributes = Json::Members{{"username", crew + std::to_string(i)}}});
        played.members.push_back(crew + std::to_string(i));
    }
    server.AddClan(played);
    for (int i = 0; i < 300; ++i) server.AddClan({.name = "Empty" + std::to_string(i), .membership = "open"});
    for (int i = 0; i < 5; ++i) {
        const Json clans = Ask(server, "groups/clan/list")["clans"];
        const auto isPlayed = [](const Json& clan) { return clan["name"].Text() == "Friends"; };
        EXPECT_EQ(clans.Count(), 50u);
        EXPECT_EQ(std::ranges::count_if(clans.AllItems(), isPlayed), 1) << "once, and each time";
    }
}

TEST_F(AttackedServer, ShowsTheNewestOfManyInvitations)
{
    constexpr size_t most = Servers::Limits::peopleWaiting;
    SignUp({"Ann"});
    for (size_t i = 0; i <= most; ++i) {
        const std::string leader = i < most ? "Mob" + std::to_string(i) : "Bo";
        SignUp({leader});
        EXPECT_EQ(Do(leader, "groups/clan/" + Found(leader) + "/invites", {{"users", Named("Ann")}}), "");
    }
    const Json invitations = Ask(server, "groups/clan/user/username/Ann/invites", "Ann")["clan_invites"];
    EXPECT_EQ(invitations.Count(), most);
    EXPECT_THAT(invitations.Write(), testing::HasSubstr("Bo's"));
    EXPECT_EQ(server.Player("Ann")["profile_scores"]["x8"].Int64(), static_cast<int64_t>(most)) << "as many as wait";
}

TEST_F(AttackedServer, HearsAPlayerAfterACrowdOfStrangers)
{
    SignUp({"Ann"});
    const std::string group = "groups/clan/" + Found("Ann");
    EXPECT_EQ(Do("Ann", group, {{"mode", "username"}, {"id", "Ann"}, {"membership", "closed"}}), "");
    const auto ask = [&](const std::string& who) {
        SignUp({who});
        EXPECT_EQ(Do(who, group + "/user/username/" + who + "/join"), "");
        EXPECT_EQ(Do(who, "social/graph/username/" + who + "/friend_requests", {{"friends", Named("Ann")}}), "");
    };
    const auto wish = [&](const std::string& who) {
        EXPECT_EQ(Do(who, "gifts/username/" + who + "/request/new",
                     {{"users", Named("Ann")}, {"items", R"([{"item":{"item":"Gold","quantity":"1"}}])"}}),
                  "");
    };
    SignUp({"Cy"});
    wish("Cy");
    for (size_t i = 0; i < Servers::Limits::friendRequests; ++i) ask("Mob" + std::to_string(i));
    for (size_t i = 0; i < Servers::Limits::giftRequests; ++i) wish("Mob0");
    ask("Bo");
    wish("Bo");
    for (const std::string& path :
         {group + "/membership/requests?mode=username&id=Ann", std::string("social/graph/username/Ann/friend_requests"),
          std::string("gifts/username/Ann/list?limit=100")})
        EXPECT_THAT(Ask(server, path, "Ann").Write(), testing::HasSubstr(R"("username":"Bo")")) << path;
    EXPECT_THAT(Ask(server, "gifts/username/Ann/list?limit=100", "Ann").Write(),
                testing::HasSubstr(R"("username":"Cy")"))
        << "one player's wishes push out none of others";
}

TEST_F(AttackedServer, LeavesRoomForOthersAmongGifts)
{
    SignUp({"Ann", "Eve", "Pal"});
    const std::string gift = R"([{"item":{"item":"Gold","quantity":"1"}}])";
    const auto give = [&](const char* who, size_t times) {
        return Do(who, std::string("gifts/username/") + who + "/send", {{"to", Named("Ann", times)}, {"items", gift}});
    };
    EXPECT_EQ(give("Eve", 21), "E_FIELD");
    EXPECT_EQ(give("Eve", 20), "");
    EXPECT_EQ(give("Eve", 20), "E_GIFT_NO_ROOM");
    int given = 20;
    for (int i = 0; i < 250; ++i) given += give("Eve", 1).empty();
    EXPECT_GE(given, 20);
    EXPECT_EQ(give("Pal", 1), "");
    EXPECT_EQ(Do("Pal", "social/graph/username/Pal/friend_requests", {{"friends", Named("Ann")}}), "");
    EXPECT_EQ(server.Player("Ann")["messages"].Count(), static_cast<size_t>(given) + 2);
}

TEST_F(AttackedServer, TakesAmountsForWhatTheyAre)
{
    SignUp({"Ann", "Eve"});
    for (const char* amount : {"+5000", "-5000", "", "5x", "nan", "1e999"})
        EXPECT_NE(Do("Eve", "wallet/username/Eve/debit", {{"currency_1", amount}}), "") << amount;
    EXPECT_EQ(server.Player("Eve")["currencies"].Count(), 0u);
    EXPECT_EQ(Do("Eve", "wallet/username/Eve/credit", {{"currency_1", "2.5"}}), "");
}

/// Requests of new members must not damage what all members share. Each row is such a request, and its result.
TEST_F(AttackedServer, LetsNewcomersSpoilNothingThatMembersShare)
{
    SignUp({"Ann", "Bo", "Eve"});
    const auto leagueOf = [](const char* id, const char* mode, const char* kind) {
        const Json custom = Json::Members{{"mode", mode}, {"subMode", kind}};
        return Json(Json::Members{{"id", id},
                                  {"first", Servers::Now() - 600},
                                  {"lastsHours", 1},
                                  {"configs", Json::Members{{"custom", Json::Items{custom}}}}});
    };
    server.SetLeagues(Json::Items{leagueOf("Night", "ALLIANCE_EVENT", "EVENT_SET"),
                                  leagueOf("Giants", "ALLIANCE_EVENT", "COOP"), leagueOf("War", "ALLIANCE_WAR", "")});
    ActiveMemberInfo bo("Bo");
    bo.m_ListOfDefendingCharacters.resize(2);
    bo.m_ListOfDefendingCharacters[1].m_level = 7;
    const std::string ofBo = bo.Pack();
    bo.UpdateNodeIndex(-1, 3);
    const std::string moved = bo.Pack();
    bo.m_ListOfDefendingCharacters.pop_back();
    const std::string fewer = bo.Pack(), expired = "b|<|1|<|", lasting = "a|<|0|<|";

    const std::string clan = Found("Ann"), kept = "storage/groups/clan/" + clan + "/latestVersion";
    const auto write = [&](const char* who, const std::string& key, const std::string& text) {
        return Do(who, kept, SaveOf(Json(Json::Items{Json::Members{{"key", key}, {"value", text}}}).Write()));
    };
    Do("Bo", "groups/clan/" + clan + "/user/username/Bo/join");
    const std::string set =
        Text::Format("8~9~1^{0}^{1}^0^0,9,0,0,0,,^^0!0!1!0!0!^|", Servers::Now(), Servers::Now() + 600);
    EXPECT_EQ(write("Ann", "Night:", set), "");
    for (const auto& [key, text] : {std::pair<std::string, std::string>("War:_MemInfo-Bo", ofBo),
                                    {"PERFRWD::a", lasting},
                                    {"PERFRWD::b", expired}})
        EXPECT_EQ(write("Bo", key, text), "");
    Do("Eve", "groups/clan/" + clan + "/user/username/Eve/join");
    const std::string denied = "E_GROUP_CLAN_PERMISSION_DENIED";
    const std::tuple<std::string, std::string, std::string> deeds[] = {{"Night:", "x", denied},
                                                                       {"-Night:", "", denied},
                                                                       {"Night:", set, ""},
                                                                       {"Night:0:1", "mine", denied},
                                                                       {"Giants:", "one fewer", ""},
                                                                       {"War:_MemInfo-Bo", "x", denied},
                                                                       {"War:_MemInfo-Bo", fewer, denied},
                                                                       {"War:_MemInfo-Bo", moved, ""},
                                                                       {"War:_MemInfo-Bo", fewer, denied},
                                                                       {"War:_MemInfo-Bo", ofBo, denied},
                                                                       {"War:_MemInfo-Al", moved, denied},
                                                                       {"-PERFRWD::a", "", denied},
                                                                       {"PERFRWD::a", "x", denied},
                                                                       {"-PERFRWD::b", "", ""}};
    for (const auto& [key, text, answer] : deeds) EXPECT_EQ(write("Eve", key, text), answer) << key << " " << text;
    EXPECT_EQ(write("Eve", "PERFRWD::c", ""), "");
    EXPECT_EQ(write("Bo", "PERFRWD::c", "his"), "") << "Eve has written nothing there";
    EXPECT_EQ(write("Ann", "War:_MemInfo-BO", moved), denied) << "he has a text already";
    EXPECT_EQ(write("Ann", "War:_MemInfo-Ann", moved), "");
}

/// Whatever other members store or lock, the leaders must still be able to lead the alliance.
TEST_F(AttackedServer, LeavesAnAllianceToThoseWhoLeadIt)
{
    SignUp({"Ann", "Bo", "Eve"});
    const std::string clan = Found("Ann"), path = "groups/clan/" + clan;
    for (const char* who : {"Bo", "Eve"}) EXPECT_EQ(Do(who, path + "/user/username/" + who + "/join"), "");
    const auto change = [&](const char* who, const std::string& name, const std::string& text) {
        return Do(who, path,
                  {{"mode", "username"}, {"id", who}, {"attributes", Json(Json::Members{{name, text}}).Write()}});
    };
    const std::string book(60'000, 'x'), gifts = "1798725600|100|0|0|0|0#0|0|0|0|0|0";
    EXPECT_EQ(change("Eve", "existingEventsData", book), "E_GROUP_ATTR_VALIDATION_FAILED");
    EXPECT_EQ(change("Eve", "_custom_stats_eve", book), "E_GROUP_ATTR_VALIDATION_FAILED");
    EXPECT_EQ(change("Eve", "existingEventsData", "{}"), "");
    EXPECT_EQ(change("Bo", "_custom_stats_bo", gifts), "");
    EXPECT_EQ(change("Ann", "customData", std::string(50'000, 'x')), "") << "that is her room";
    EXPECT_EQ(Do("Eve", "wallet/" + path + "/credit", {{"coin", "1"}}), "E_FIELD");

    const auto lock = [&](const char* who, const char* key) {
        const Json reply = Tell(server, "storage/" + path + "/lock", {{"key", key}, {"timeout", "86400"}}, who);
        return reply["new_lock"].Bool() ? static_cast<int>(reply["lock_time"]["timeout"].Int64() / 60) : -1;
    };
    EXPECT_EQ(lock("Eve", ClanLockKey::membership), 15) << "minutes";
    EXPECT_EQ(lock("Bo", ClanLockKey::membership), -1);
    EXPECT_EQ(lock("Ann", ClanLockKey::membership), 15) << "she is about to remove Eve";
    EXPECT_EQ(lock("Eve", ClanLockKey::membership), -1);
    EXPECT_EQ(lock("Eve", "Nightx1:0"), 15);
    EXPECT_EQ(lock("Ann", "Nightx1:0"), -1) << "Eve fights there";
}

/// Eve and Mal pass a lock on to each other without end. Bo must get it, too, and nobody may lock the fights of
/// another player.
TEST_F(AttackedServer, LetsNobodyKeepOthersOutWithLocks)
{
    SignUp({"Ann", "Bo", "Eve", "Mal"});
    const std::string path = "groups/clan/" + Found("Ann");
    for (const char* who : {"Bo", "Eve", "Mal"}) EXPECT_EQ(Do(who, path + "/user/username/" + who + "/join"), "");
    const auto lock = [&](const std::string& who, const std::string& key, const char* seconds) {
        return Do(who, "storage/" + path + "/lock", {{"key", key}, {"timeout", seconds}});
    };
    const std::string fights = ClanLockKey::ownFights;
    EXPECT_EQ(lock("Eve", fights + "Bo", "900"), "E_GROUP_CLAN_PERMISSION_DENIED") << "Bo couldn't fight anywhere";
    EXPECT_EQ(lock("Bo", fights + "Bo", "600"), "");

    int seconds = 0;
    const DateTime start = DateTime::UtcNow();
    DateTime::SetClock([&] { return start + TimeSpan::FromSeconds(seconds); });
    for (bool hasIt = false; !hasIt && seconds < 3600; seconds += 10) {
        for (const char* who : {"Eve", "Mal"}) lock(who, "Warx1:_EditAccess", "900");
        hasIt = lock("Bo", "Warx1:_EditAccess", "90").empty();
    }
    EXPECT_EQ(seconds, 100) << "Bo should wait no longer than Bo's own lock would last";

    // They give the lock back and take it again, each in turn.
    const auto secondsUntilBoHasIt = [&](const std::string& key, const std::vector<std::string>& who) {
        seconds = 0;
        for (size_t turn = 0; seconds < 3600; seconds += 30, ++turn) {
            if (turn > 0) Do(who[(turn - 1) % who.size()], "storage/" + path + "/unlock", {{"key", key}});
            lock(who[turn % who.size()], key, "900");
            if (lock("Bo", key, "90").empty()) break;
        }
        return seconds;
    };
    EXPECT_EQ(secondsUntilBoHasIt("Warx2:_EditAccess", {"Eve"}), 90) << "she has held it all the time";
    EXPECT_EQ(secondsUntilBoHasIt("Warx3:_EditAccess", {"Eve", "Mal"}), 120) << "Mal might have needed it, once";
    std::vector<std::string> crowd;
    for (int i = 0; i < 40; ++i) crowd.push_back("Eve" + std::to_string(i));
    SignUp(crowd);
    for (const std::string& who : crowd) EXPECT_EQ(Do(who, path + "/user/username/" + who + "/join"), "");
    EXPECT_EQ(secondsUntilBoHasIt("Warx4:_EditAccess", crowd), 900);
    DateTime::SetClock({});
}

/// One member fills as much of the alliance's shared storage as possible. The other members must still have room.
TEST_F(AttackedServer, LeavesEachMemberRoomForLocksGiftsAndTexts)
{
    SignUp({"Ann", "Bo", "Eve"});
    const std::string path = "groups/clan/" + Found("Ann");
    for (const char* who : {"Bo", "Eve"}) EXPECT_EQ(Do(who, path + "/user/username/" + who + "/join"), "");
    const auto lock = [&](const char* who, const std::string& key) {
        return Do(who, "storage/" + path + "/lock", {{"key", key}, {"timeout", "900"}}).empty();
    };
    int locks = 0;
    for (int i = 0; i < 600; ++i) locks += lock("Eve", "Nightx1:" + std::to_string(i));
    EXPECT_GE(locks, 20) << "enough for all fights of a quarter of an hour";
    EXPECT_TRUE(lock("Ann", ClanLockKey::membership)) << "Ann must be able to remove Eve";
    EXPECT_TRUE(lock("Bo", "Nightx2:1"));
    for (const char* node : {"1", "2", "3"}) EXPECT_TRUE(lock("Ann", std::string("Warx1:_FightAccess:") + node));
    EXPECT_TRUE(lock("Bo", "Warx1:_FightAccess:1")) << "nobody fights for two nodes at a time";
    EXPECT_FALSE(lock("Bo", "Warx1:_FightAccess:3"));
    for (const char* node : {"1", "2", "3"}) EXPECT_TRUE(lock("Ann", std::string("Nightx3:0:0:") + node));
    EXPECT_TRUE(lock("Bo", "Nightx3:0:0:1"));
    EXPECT_FALSE(lock("Bo", "Nightx3:0:0:2")) << "Ann's game may still write what she has won there";

    Form coins;
    for (int i = 10; i < 19; ++i) coins.push_back({"currency_" + std::to_string(i), "1"});
    EXPECT_EQ(Do("Eve", "wallet/" + path + "/credit", coins), "");
    for (auto& coin : coins) coin.name += "0";
    EXPECT_EQ(Do("Eve", "wallet/" + path + "/credit", coins), "");
    EXPECT_EQ(
        Do("Eve", "wallet/" + path + "/credit", {{"currency_20", "1"}, {"currency_21", "1"}, {"currency_22", "1"}}),
        "E_WALLET_FULL");
    for (const char* currency : {"currency_1", "currency_2", "currency_5"})
        EXPECT_EQ(Do("Bo", "wallet/" + path + "/credit", {{currency, "1"}}), "") << currency;

    const auto write = [&](const char* who, int from, int count) {
        Json texts = Json::List();
        for (int i = from; i < from + count; ++i)
            texts.Add(Json::Members{{"key", "PERFRWD::" + std::to_string(i)}, {"value", "x"}});
        return Do(who, "storage/" + path + "/latest", SaveOf(texts.Write()));
    };
    EXPECT_EQ(write("Eve", 0, 4900), "E_STORAGE_FULL") << "texts are also limited by their number";
    EXPECT_EQ(write("Eve", 0, 1000), "");
    EXPECT_EQ(write("Bo", 5000, 100), "");
}

TEST_F(AttackedServer, LosesNoNewsOfAnAllianceAmongThoseOfOneMember)
{
    SignUp({"Ann", "Bo", "Eve"});
    const std::string path = "groups/clan/" + Found("Ann");
    for (const char* who : {"Bo", "Eve"}) Do(who, path + "/user/username/" + who + "/join");
    const auto post = [&](const char* who, const std::string& text) {
        const std::string data = Json(Json::Members{{"text", text}}).Write();
        return Do(who, path + "/activities", {{"type", "CLAN_CUSTOM_MSG"}, {"extra_data", data}});
    };
    EXPECT_EQ(post("Bo", "hello"), "");
    std::atomic seconds = 0;
    SetClockAhead([&] { return seconds.load(); });
    for (int i = 0; i < 250; ++i, seconds += 3) EXPECT_EQ(post("Eve", std::string(i < 100 ? 1 : 10'000, 'x')), "");
    const std::string news = Ask(server, path + "/activities?since=1", "Ann").Write();
    EXPECT_THAT(news, testing::HasSubstr("hello"));
    EXPECT_LT(news.size(), 1'200'000u) << "each member's game asks for it";
    DateTime::SetClock({});
}

/// The feed is shown as news on each member's screen.
TEST_F(AttackedServer, BelievesNoNewsThatTheSenderCannotKnow)
{
    SignUp({"Ann", "Eve"});
    const std::string path = "groups/clan/" + Found("Ann");
    Do("Eve", path + "/user/username/Eve/join");
    const auto post = [&](const char* who, const char* type, const std::string& tag) {
        const std::string data = Json(Json::Members{{"customData", tag + " by " + who}, {"tag", tag}}).Write();
        EXPECT_EQ(Do(who, path + "/activities", {{"type", type}, {"extra_data", data}}), "");
    };
    const std::string warLost = "16~Warx1", rankUp = "10";
    for (const char* who : {"Ann", "Eve"}) {
        post(who, "CLAN_CUSTOM_MSG", warLost);
        post(who, "CLAN_CUSTOM_MSG", rankUp);
        post(who, "CLAN_EVENT_START", "Nightx1");
        post(who, "CLAN_INFO_UPDATED", "Info");
    }
    const std::string news = Ask(server, path + "/activities?since=1", "Ann").Write();
    for (const char* told : {"10 by Ann", "10 by Eve", "Nightx1 by Ann", "Info by Ann"})
        EXPECT_THAT(news, testing::HasSubstr(told));
    for (const char* invented : {"Warx1", "Nightx1 by Eve", "Info by Eve"})
        EXPECT_THAT(news, testing::Not(testing::HasSubstr(invented)));
    for (int i = 0; i < 100; ++i) post("Eve", "CLAN_CUSTOM_MSG", rankUp);
    const size_t all = Ask(server, path + "/activities?since=1", "Ann")["activities"].Count();
    EXPECT_GE(all, 25u) << "she may have opened several cases with ten wrestlers";
    EXPECT_LT(all, 45u);
}

/// Each message about an invitation covers the screen of whoever plays.
TEST_F(AttackedServer, AsksNobodyIntoAnAllianceWithoutEnd)
{
    SignUp({"Ann", "Eve"});
    for (int i = 0; i < 10; ++i) {
        const std::string clan = "groups/clan/" + Found("Eve");
        for (int again = 0; again < 10; ++again) EXPECT_EQ(Do("Eve", clan + "/invites", {{"users", Named("Ann")}}), "");
        EXPECT_EQ(Do("Eve", clan + "/user/username/Eve/leave"), "");
    }
    const size_t told = Ask(server, "notifications/username/Ann", "Ann")["notifications"]["msgs"].Count();
    EXPECT_GE(told, 1u);
    EXPECT_LE(told, 3u);
}

/// Games don't let players return for eight hours, unless they are invited.
TEST_F(AttackedServer, KeepsOutWhomAnOpenAllianceHasRemoved)
{
    SignUp({"Ann", "Eve"});
    const std::string clan = Found("Ann"), path = "groups/clan/" + clan;
    const auto join = [&] { return Do("Eve", path + "/user/username/Eve/join"); };
    const Form eve{{"user:mode", "username"}, {"user:id", "Eve"}};
    EXPECT_EQ(join(), "");
    EXPECT_EQ(Do("Ann", path + "/user/username/Ann/remove", eve), "");
    EXPECT_EQ(join(), "E_GROUP_CLAN_PERMISSION_DENIED");
    for (int i = 0; i < 60; ++i) Do("Eve", "groups/clan/" + Found("Eve") + "/user/username/Eve/leave");
    EXPECT_EQ(join(), "E_GROUP_CLAN_PERMISSION_DENIED") << "whatever she has founded and left since";
    EXPECT_EQ(Invite("Ann", "Eve", clan), "");
    EXPECT_EQ(Do("Ann", path + "/user/username/Ann/remove", eve), "");
    SetClockAhead([] { return 8 * 3600.0; });
    EXPECT_EQ(join(), "");
    DateTime::SetClock({});
}

/// An event's price is paid from the treasury, so whoever has a fortune there needs no members who give.
TEST_F(AttackedServer, HasNoTreasuryBeyondWhatGamesCanHold)
{
    SignUp({"Ann", "Bo"});
    const std::string clan = Found("Ann"), path = "wallet/groups/clan/" + clan;
    const auto give = [&](const char* currency, const char* amount) {
        return Do("Bo", path + "/credit", {{currency, amount}});
    };
    EXPECT_EQ(Do("Bo", "groups/clan/" + clan + "/user/username/Bo/join"), "");
    for (const char* currency : {"currency_1", "currency_2", "currency_3", "currency_4", "currency_5", "currency_9"}) {
        EXPECT_EQ(give(currency, "999999"), "") << currency;
        EXPECT_EQ(give(currency, "1000000000000000"), "E_TREASURY_FULL") << currency;
    }
    EXPECT_EQ(give("currency_2", "999999999"), "") << "all the cash that a player can have";
}

TEST_F(AttackedServer, TellsOthersLittleOfAnAlliance)
{
    SignUp({"Ann", "Eve"});
    const Json much = Json::Members{{"tag", "EVE"},
                                    {"_custom_stats_eve", std::string(300, '1')},
                                    {"junk", std::string(60'000, 'x')},
                                    {"customData", "12|3|4|7"}};
    const Form form{{"name", "Eve's"}, {"attributes", much.Write()}};
    EXPECT_EQ(Do("Eve", "groups/clan/user/username/Eve/new", form), "");
    const std::string clan = Ask(server, "profile/username/Eve", "Eve")["groups"]["clan"]["id"].Text();
    Do("Eve", "scores/groups/clan/" + clan + "/user/username/Eve/set", {{"e1", "7"}});
    EXPECT_EQ(Ask(server, "groups/clan/" + clan, "Eve")["clan"]["attributes"], much) << "members need all";
    for (const char* path : {"groups/clan/list", "leaderboards?lb_id=clans/e1"}) {
        const std::string told = Ask(server, path, "Ann").Write();
        EXPECT_LT(told.size(), 3000u) << "a list has hundreds of alliances";
        EXPECT_THAT(told, testing::AllOf(testing::HasSubstr("EVE"), testing::HasSubstr("12|3|4|7")));
    }
}

TEST_F(AttackedServer, KeepsNoAnswersToMereQuestions)
{
    TemporaryFolder folder;
    BackendServer kept{{.folder = folder.Path()}};
    Tell(kept, "profile/username/Eve/new", {}, "Eve");
    for (int i = 0; i < 3; ++i) Ask(kept, "wallet/username/Eve?once=" + std::to_string(i), "Eve");
    Tell(kept, "wallet/username/Eve/credit", {{"currency_1", "1"}, {"once", "7"}}, "Eve");
    Result<Sqlite> database = Sqlite::Open(folder.Path() + "/servers.db");
    ASSERT_TRUE(database);
    EXPECT_EQ((*database->Run("select count(*) from documents where kind = 'done'"))[0][0].Int64(), 1);
}

TEST_F(AttackedServer, BelievesNoScoreThatNobodyCanHaveWon)
{
    SignUp({"Eve"});
    const Json cup = Json::Members{{"id", "Cup"}, {"first", Servers::Now() - 3600}, {"lastsHours", 24}};
    const Json next = Json::Members{{"id", "Next"}, {"first", Servers::Now() + 3600}, {"lastsHours", 24}};
    const Json daily =
        Json::Members{{"id", "Daily"}, {"first", Servers::Now() - 90'000}, {"everyHours", 24}, {"lastsHours", 24}};
    server.SetLeagues(Json::Items{cup, next, daily});
    const auto tell = [&](const char* league, const char* points) {
        return Do("Eve", "scores/profile/username/Eve/set", {{"league_id", league}, {"points", points}});
    };
    EXPECT_EQ(tell("Cup", "900000000000000"), "E_SCORE");
    EXPECT_EQ(tell("Cup", "50000"), "");
    EXPECT_EQ(tell("Cup", "-50001"), "E_SCORE") << "from there, it would be a long way up";
    EXPECT_EQ(tell("Next", "1"), "E_SCORE") << "it hasn't begun";
    EXPECT_EQ(tell("Dailyx1", "1"), "");
    for (const char* later : {"Dailyx2", "Dailyx70", "Dailyx900000"})
        EXPECT_EQ(tell(later, "1"), "E_SCORE") << "nobody can gather points for " << later << " today";

    const std::string clan = Found("Eve");
    Do("Eve", "scores/profile/username/Eve/set", {{"Next:points", "1000000"}});
    Do("Eve", "scores/groups/clan/" + clan + "/user/username/Eve/set", {{"event:x11", "1000000"}});
    for (const char* board : {"Next%3Apoints", "clans/event%3Ax11"})
        EXPECT_EQ(Ask(server, std::string("leaderboards?lb_id=") + board)["leaderboards"]["score"]["all"].Count(), 0u)
            << "a general score that is only called so is none of the league";
}

/// What a member wins counts for the alliance from the moment when the member has joined it.
TEST_F(AttackedServer, BelievesNoPointsForAnAllianceFromBeforeJoining)
{
    SignUp({"Ann", "Eve"});
    const Json board =
        Json::Members{{"lb_id", "all"}, {"lb_target", "groups:clan"}, {"lb_field", "league_scores['x11']"}};
    const Json configs = Json::Members{{"custom", Json::Items{Json::Members{{"mode", "ALLIANCE_SEASONS"}}}},
                                       {"leaderboards", Json::Items{board}}};
    server.SetLeagues(Json::Items{Json::Members{
        {"id", "Season"}, {"first", Servers::Now() - 86'400}, {"lastsHours", 168}, {"configs", configs}}});
    Do("Ann", "groups/clan/user/username/Ann/new", {{"name", "Oaks"}});
    const std::string clan = Ask(server, "profile/username/Ann", "Ann")["groups"]["clan"]["id"].Text();
    const auto tell = [&](const std::string& who, const char* points) {
        return Do(who, "scores/profile/username/" + who + "/set", {{"league_id", "Season"}, {"x11", points}});
    };
    EXPECT_EQ(tell("Eve", "500000"), "") << "she has played all day, for nobody";
    EXPECT_EQ(Do("Eve", "groups/clan/" + clan + "/user/username/Eve/join"), "");
    EXPECT_EQ(tell("Eve", "500000"), "E_SCORE");
    EXPECT_EQ(tell("Eve", "700"), "");
    const auto joinAgain = [&] {
        EXPECT_EQ(Do("Eve", "groups/clan/" + clan + "/user/username/Eve/leave"), "");
        EXPECT_EQ(Invite("Ann", "Eve", clan), "");
    };
    for (int i = 0; i < 3; ++i) {
        joinAgain();
        EXPECT_EQ(tell("Eve", "1400"), "E_SCORE") << "joining again is no fight";
    }
    SetClockAhead([] { return 60.0; });
    joinAgain();
    EXPECT_EQ(tell("Eve", "1400"), "") << "she goes on where she was, and may have fought while she came back";
    EXPECT_EQ(Ask(server, "groups/clan/" + clan, "Ann")["clan"]["profile_scores"]["x11"].Double(), 1400.0);
    DateTime::SetClock({});
}

TEST_F(AttackedServer, CountsPointsOnlyForLeaguesThatItKnows)
{
    SignUp({"Eve"});
    const std::string clan = Found("Eve");
    const Json board =
        Json::Members{{"lb_id", "all"}, {"lb_target", "groups:clan"}, {"lb_field", "league_scores['x11']"}};
    const auto lasts = [&](const char* id, int64_t hours) {
        return Json::Members{{"id", id},
                             {"first", Servers::Now() - 60},
                             {"lastsHours", 24},
                             {"everyHours", hours},
                             {"configs", Json::Members{{"leaderboards", Json::Items{board}}}}};
    };
    const Json night = lasts("Night", 24), friday = lasts("Friday", 0);
    server.SetLeagues(Json::Items{night});
    const auto tell = [&](const std::string& league, const char* points) {
        return Do("Eve", "scores/profile/username/Eve/set", {{"league_id", league}, {"x11", points}});
    };
    for (const char* name : {"Nightx0", "Nightx00", "Nightx+0", "Nightx-0", "Friday"})
        EXPECT_EQ(tell(name, "700"), "") << name << " may be a league of newer games";
    EXPECT_EQ(Ask(server, "groups/clan/" + clan)["clan"]["profile_scores"]["x11"].Double(), 700.0);
    server.SetLeagues(Json::Items{night, friday});
    EXPECT_EQ(Ask(server, "leaderboards?lb_id=Friday%3Ax11")["leaderboards"]["score"]["total_entries"].Int(), 0);
    EXPECT_EQ(tell("Friday", "700"), "");
    EXPECT_EQ(Ask(server, "leaderboards?lb_id=Friday%3Ax11")["leaderboards"]["score"]["total_entries"].Int(), 1);
}

/// Eve fights as well and as often as anybody can, and must be believed in each kind of league. But whoever only comes
/// at the end can't claim the same.
TEST_F(AttackedServer, KnowsWhatEachKindOfLeagueBrings)
{
    GameVariables::Instance().Load();
    SignUp({"Eve", "Ann"});
    struct Kind
    {
        const char *mode, *isSponsored;
        int hours;
        double aDay; // points of a very good player
        const char* invented;
    };
    const Kind kinds[] = {{"PVP_EVENT", "", 84, 400 * 375, "1e8"},
                          {"PVP_EVENT", "true", 168, 600 * 200, "1e8"},
                          {"PVP_SEASONS", "", 240, 400 * 375, "1e9"},
                          {"QUEST", "", 168, 100 * 35, "1e8"},
                          {"ALLIANCE_EVENT", "", 24, 7e6, "1e9"}};
    const int64_t start = Servers::Now();
    const auto idOf = [&](const Kind& kind) { return Text::Format("L{0}", &kind - kinds); };
    Json leagues = Json::List();
    for (const Kind& kind : kinds) {
        const Json custom = Json::Members{{"mode", kind.mode},
                                          {"isSponsored", kind.isSponsored},
                                          {"missionData", "Q<Q>1|0|0|1|20<T>9|0|0|5|10<T>13|0|0|20|5<Q>0"}};
        leagues.Add(Json::Members{{"id", idOf(kind)},
                                  {"first", start},
                                  {"lastsHours", kind.hours},
                                  {"configs", Json::Members{{"custom", Json::Items{custom}}}}});
    }
    server.SetLeagues(leagues);
    const auto tell = [&](const std::string& who, const Kind& kind, const std::string& points) {
        return Do(who, "scores/profile/username/" + who + "/set", {{"league_id", idOf(kind)}, {"points", points}});
    };
    const auto believed = [&](const std::string& who, const Kind& kind) {
        return server.Player(who)["league_scores"][idOf(kind)]["points"].Double();
    };
    constexpr int away = 2; // hours for which her game has no network
    for (int hour = away; hour <= 240; hour += away) {
        SetClockAhead([hour] { return hour * 3600.0 - 60.0; });
        for (const Kind& kind : kinds) {
            if (hour > kind.hours) continue;
            const double won = std::floor(kind.aDay * hour / 24.0);
            EXPECT_EQ(tell("Eve", kind, Text::Exact(won)), "");
            EXPECT_EQ(believed("Eve", kind), won) << kind.mode << " after " << hour << " hours";
            if (hour + away <= kind.hours || kind.hours <= 24) continue;
            EXPECT_EQ(tell("Ann", kind, Text::Exact(won)), "") << "nobody honest is refused";
            EXPECT_LT(believed("Ann", kind), won / 2) << kind.mode << ": she has never been there";
            EXPECT_EQ(tell("Eve", kind, kind.invented), "E_SCORE");
        }
    }
    LeagueCalendar ofGames;
    ofGames.LoadPackaged();
    for (const LeagueCalendar::Round& round : ofGames.RoundsAround(Servers::Now()))
        EXPECT_EQ(Do("Eve", "scores/profile/username/Eve/set", {{"league_id", round.Id()}, {"points", "1e9"}}),
                  "E_SCORE")
            << round.Id();
    DateTime::SetClock({});
}

/// In a cage tournament, only the rounds that have begun bring something: four bouts, two, and the final.
TEST_F(AttackedServer, BelievesNoWinsInACageBeforeItsRounds)
{
    LeagueCalendar ofGames;
    ofGames.LoadPackaged();
    const auto rounds = ofGames.RoundsAround(Servers::Now());
    const auto cage = std::ranges::find_if(rounds, [](const auto& round) { return round.Id().starts_with("Cage_"); });
    ASSERT_NE(cage, rounds.end());
    const auto goTo = [begins = cage->GetPeriod().begins](int minute) {
        SetClockTo(DateTime::FromUnixSeconds(static_cast<double>(begins + minute * 60 + 3)));
    };
    goTo(0);
    SignUp({"Eve"});
    for (const auto& [minute, most] : {std::pair(0, 0), {20, 44'000}, {29, 106'000}, {59, 167'000}}) {
        goTo(minute);
        EXPECT_EQ(Do("Eve", "scores/profile/username/Eve/set", {{"league_id", cage->Id()}, {"points", "1000000"}}), "");
        EXPECT_EQ(server.Player("Eve")["league_scores"][cage->Id()]["points"].Int(), most) << minute;
    }
    DateTime::SetClock({});
}

/// An operation may fail halfway, for example because the memory is full. Then none of its changes may be stored.
TEST_F(AttackedServer, DoesAThingWholeOrNotAtAll)
{
    Result<Sqlite> database = Sqlite::Open("");
    Servers::Documents documents(std::move(*database), {});
    Servers::Operations operations(documents, false);
    const auto write = [](Servers::Call& call) -> HttpReply {
        call.documents.Make("thing", call.parts[0]).Set("is", "there");
        if (call.parts[0] == "half") throw std::bad_alloc();
        return {};
    };
    operations.OnTime([](Servers::Documents& kept) -> int64_t {
        kept.Make("thing", "unfinished");
        throw std::bad_alloc();
    });
    operations.On("POST /*", Servers::Who::IsChecked, write);
    operations.On("GET /*", write);
    const auto isThere = [&](const std::string& method, const std::string& name) {
        const int status = operations.Answer({.method = method, .path = "/" + name}).status;
        // a request that succeeds stores all open changes, so it would store those of the failed one, too
        operations.Answer({.method = "POST", .path = "/other"});
        EXPECT_EQ(status, name == "half" ? 500 : 200);
        return documents.Find("thing", name) != nullptr;
    };
    EXPECT_FALSE(isThere("POST", "half"));
    EXPECT_FALSE(isThere("GET", "whole")) << "who may change something has to be said";
    EXPECT_TRUE(isThere("POST", "whole"));
    EXPECT_FALSE(isThere("GET", "unfinished")) << "and nobody else's question has failed for it";

    int made = 0;
    operations.On("POST /endless/*", Servers::Who::IsChecked, [&made](Servers::Call& call) -> HttpReply {
        while (true) call.documents.Make("thing", "endless" + std::to_string(made++));
    });
    const HttpReply reply = operations.Answer({.method = "POST", .path = "/endless/work"});
    EXPECT_EQ((*Json::Parse(reply.body))["error"]["code_str"].Text(), "E_TOO_MUCH");
    EXPECT_GT(made, 100);
    bool isFirst = true;
    operations.On("POST /slow/*", Servers::Who::IsChecked, [&isFirst](Servers::Call& call) -> HttpReply {
        const double until = Servers::WorkTime() + (std::exchange(isFirst, false) ? 0.3 : 0.0);
        while (Servers::WorkTime() < until) call.documents.CheckWork();
        return {};
    });
    EXPECT_EQ(operations.Answer({.method = "POST", .path = "/slow/start"}).body, "") << "only the first one is slow";
    EXPECT_EQ(documents.CountOf("thing"), 2u) << "half a deed stays";
}

/// Eve's large saves fill the database's log, which the database empties later. The time for this must not count as
/// work for Ann, whose request happens to run then.
TEST(AttackedFolder, ChargesNobodyForWhatStrangersHaveStored)
{
    const TemporaryFolder folder;
    BackendServer server({.folder = folder.Path()});
    const auto recentWork = [&](const std::string& who) {
        return server.RecentOf({.headers = {{"Device-Key", who}}, .from = "127.0.0.1"}).work;
    };
    for (const char* name : {"Ann", "Eve"}) Tell(server, std::string("profile/username/") + name + "/new", {}, name);
    for (int i = 0; i < 100; ++i) {
        const std::string text(1'900'000, static_cast<char>('a' + i % 2));
        Tell(server, "storage/username/Eve/latest", SaveOf(R"([{"key":"a","value":")" + text + "\"}]"), "Eve");
    }
    std::this_thread::sleep_for(std::chrono::seconds(2)); // gives the database time to empty its log
    const double before = recentWork("Ann");
    Tell(server, "profile/username/Ann/login", {}, "Ann");
    EXPECT_LT(recentWork("Ann") - before, 0.005);
}

namespace {

const std::string signIn = "/social/authorize", password = "tulips and rain",
                  signInQuery = "response_type=code&client_id=kravix&code_challenge_method=S256&code_challenge=a&"
                                "redirect_uri=http%3A%2F%2F127.0.0.1%3A9%2Fback";

std::string SignInForm(const std::string& name, const std::string& tried)
{
    return "login=" + Encoding::ToUrl(name) + "&password=" + Encoding::ToUrl(tried);
}

/// Sends the form of the sign-in page from this address. The status is 302 if the password was accepted.
HttpReply SignIn(GameServers& servers, const std::string& name, const std::string& tried, const std::string& from,
                 const std::string& chosen = {})
{
    HttpRequest request{
        .method = "POST", .path = signIn, .query = signInQuery, .body = SignInForm(name, tried), .from = from};
    if (!chosen.empty()) request.body += "&new=" + Encoding::ToUrl(chosen);
    request.headers.Add("Content-Type", "application/x-www-form-urlencoded");
    return servers.Answer(request);
}

}

TEST(AttackedSignIn, PausesGuessesAtANameButNotItsOwner)
{
    GameServers servers;
    const std::string home = "10.0.0.1";
    for (const char* name : {"Ann", "Bo"}) EXPECT_EQ(SignIn(servers, name, password, home).status, 302);
    const auto guess = [&](int i, const std::string& from) {
        return SignIn(servers, i % 2 ? "Ann" : " ann", "guess " + std::to_string(i), from);
    };
    const auto strangerAt = [](int i) { return "10.0.1." + std::to_string(i); };
    for (int i = 0; i < 10; ++i) EXPECT_THAT(guess(i, strangerAt(i)).body, testing::HasSubstr("another password")) << i;
    const HttpReply refused = SignIn(servers, "Ann", password, strangerAt(10));
    EXPECT_EQ(refused.status, 429) << "even the right password isn't tried";
    EXPECT_THAT(refused.body, testing::HasSubstr("Try again in 15 s."));
    EXPECT_EQ(SignIn(servers, "Bo", password, strangerAt(0)).status, 302) << "only Ann's name has to wait";
    EXPECT_EQ(SignIn(servers, "Ann", password, home).status, 302);

    for (int i = 0; i < 10; ++i) EXPECT_EQ(guess(i, home).status, 200);
    EXPECT_EQ(guess(10, home).status, 429) << "somebody at Ann's address guesses, too";
}

/// Mal types wrong passwords for Ann's name whenever he may. The operator gives her a new one.
TEST(AttackedSignIn, LetsTheOwnerInWithTheOperatorsPassword)
{
    GameServers servers;
    servers.AddPlayer({.attributes = Json::Members{{"username", "Ann"}}});
    const std::string home = "10.0.0.1", first = servers.GiveNewPassword("Ann/Ann Miller")->password;
    EXPECT_EQ(SignIn(servers, "Ann Miller", first, home, password).status, 302);
    int guesses = 0;
    const auto guess = [&] {
        for (int i = 0; i < 15; ++i) {
            ++guesses;
            SignIn(servers, "Ann Miller", "guess " + std::to_string(guesses), "10.0.1." + std::to_string(guesses));
        }
    };
    guess();
    const std::string once = servers.GiveNewPassword("Ann")->password, chosen = "daffodils and snow";
    guess();
    EXPECT_EQ(SignIn(servers, "Ann Miller", once, "10.0.2.1", chosen).status, 302) << "on her way home";
    guess();
    EXPECT_EQ(SignIn(servers, "Ann Miller", chosen, "10.0.2.2").status, 429);
    for (const std::string& place : {home, std::string("10.0.2.1")})
        EXPECT_EQ(SignIn(servers, "Ann Miller", chosen, place).status, 302) << place;
}

TEST(AttackedSignIn, GivesNobodyAllNames)
{
    GameServers servers;
    const std::string mals = "10.0.0.1";
    int taken = 0;
    while (taken < 1000 && SignIn(servers, "Name" + std::to_string(taken), password, mals).status == 302) ++taken;
    EXPECT_GE(taken, 300) << "as many may play behind one address";
    EXPECT_LT(taken, 500);
    EXPECT_EQ(SignIn(servers, "Name0", password, mals).status, 302) << "a name that is there already";
    EXPECT_EQ(SignIn(servers, "Ann", password, "10.0.0.2").status, 302);
}

/// Mal tries a usual password for one name after the other. Ann plays at the same address.
TEST(AttackedSignIn, PausesWhoeverGuessesForManyNames)
{
    GameServers servers;
    const std::string school = "10.0.0.1";
    const auto owner = [](int i) { return "Owner" + std::to_string(i); };
    constexpr int names = 60;
    for (int i = 0; i < names; ++i)
        EXPECT_EQ(SignIn(servers, owner(i), password, "10.0.1." + std::to_string(i)).status, 302);
    EXPECT_EQ(SignIn(servers, "Ann", password, school).status, 302);
    int tried = 0;
    for (int i = 0; i < names; ++i) tried += SignIn(servers, owner(i), "usual password", school).status == 200;
    EXPECT_GE(tried, 30) << "hundreds may play there, and some mistype";
    EXPECT_LT(tried, 50);
    EXPECT_EQ(SignIn(servers, owner(0), password, school).status, 429);
    EXPECT_EQ(SignIn(servers, owner(0), password, "10.0.1.0").status, 302);
    EXPECT_EQ(SignIn(servers, "Ann", password, school).status, 302) << "she has signed in there before";
    EXPECT_EQ(SignIn(servers, "Cleo", password, school).status, 302) << "a new player";
}

/// A web server before these would otherwise keep the refusal, and send it to all players in place of the picture.
TEST(AttackedFiles, AreNeverReplacedByARefusal)
{
    GameServers servers;
    EXPECT_EQ(servers.Answer({.method = "GET", .path = "/pictures/Shelves.png", .body = "x"}).status, 400);
    EXPECT_EQ(servers.Answer({.method = "GET", .path = "/pictures/Shelves.png", .query = "a=1&a=2&b=3"}).status, 400);
}

TEST(AttackedSignIn, AcceptsNoNewPasswordThatIsEasyToGuess)
{
    GameServers servers;
    for (const char* easy :
         {"secret", "Password1", "ann miller", "Kravix2027", "12wrestling", "miller1999", "annmiller!"})
        EXPECT_EQ(SignIn(servers, "Ann Miller", easy, "10.0.0.1").status, 200) << easy;
    EXPECT_EQ(SignIn(servers, "Ann Miller", password, "10.0.0.2").status, 302) << "the name was still free";
}

namespace {

/// The parameter says how many seconds the strangers take to send their guesses.
class GuessedPasswords : public testing::TestWithParam<double>
{};

}

/// One thread answers all players, so it must not spend its time on strangers' guesses.
TEST_P(GuessedPasswords, AreCheckedWhileOthersAreAnswered)
{
    constexpr int strangers = 40, names = 8;
    GameServers servers;
    const auto owner = [](int i) { return "Owner" + std::to_string(i % names); };
    const double before = Servers::WorkTime();
    for (int i = 0; i < names; ++i) EXPECT_EQ(SignIn(servers, owner(i), password, "10.0.0.1").status, 302);
    const double ofOne = (Servers::WorkTime() - before) / names;

    double worked = 0.0; // declared before the server, whose thread uses it until the end
    WebFront front("play.example");
    ASSERT_TRUE(front.Open());
    const auto answer = [&](const HttpRequest& request) {
        const double begun = Servers::WorkTime();
        HttpReply reply = servers.Answer(request);
        worked += Servers::WorkTime() - begun;
        return reply;
    };
    front.Begin(answer, [&](const HttpRequest& request) { return servers.RecentOf(request); });
    std::vector<std::shared_ptr<TcpConnection>> lines;
    for (int i = 0; i < strangers; ++i) {
        const std::string form = SignInForm(owner(i), "a wrong on");
        lines.push_back(TcpConnection::Connect("127.0.0.1", front.Port()));
        EXPECT_TRUE(lines.back()->Send("POST " + signIn + "?" + signInQuery + " HTTP/1.1\r\nHost: play.example\r\n" +
                                       "X-Real-IP: 10.0.1." + std::to_string(i) + "\r\n" +
                                       "Content-Type: application/x-www-form-urlencoded\r\n" +
                                       "Content-Length: " + std::to_string(form.size() + 1) + "\r\n\r\n" + form));
        EXPECT_TRUE(lines.back()->Drain(5000));
    }
    std::this_thread::sleep_for(std::chrono::duration<double>(GetParam())); // the last letter comes later
    for (const auto& line : lines) EXPECT_TRUE(line->Send("e") && line->Drain(5000));
    int checked = 0, refused = 0;
    for (const auto& line : lines) {
        EXPECT_TRUE(line->Wait(5000));
        const std::string heard = line->Receive();
        checked += Text::Contains(heard, "another password");
        refused += Text::Contains(heard, " 429 ");
    }
    front.End();
    EXPECT_EQ(checked + refused, strangers);
    EXPECT_GE(checked, 20) << "that many wait for their turn";
    EXPECT_LT(worked, ofOne * checked * 0.7) << "the thread that answers has hashed passwords itself";
}
INSTANTIATE_TEST_SUITE_P(SentAtOnceAndSlowly, GuessedPasswords, testing::Values(0.0, Servers::Limits::givesWayFor));

TEST(AttackedFolder, HasRoomForPlayersThoughStrangersHaveFilledTheDisk)
{
    const TemporaryFolder folder;
    Servers::Documents documents(std::move(*Sqlite::Open("")), {});
    Servers::Operations operations(documents, false);
    operations.On("POST /save/*", Servers::Who::IsChecked, [](Servers::Call& call) -> HttpReply {
        call.documents.Make("save", "one").Set("text", std::string(Text::ToInt(call.parts[0]).value_or(0), 'a'));
        return {};
    });
    operations.On("POST /account", Servers::Who::IsChecked, [](Servers::Call& call) -> HttpReply {
        ++call.accounts;
        return {};
    });
    const auto statusOf = [&](const std::string& path) {
        return operations.Answer({.method = "POST", .path = path}).status;
    };
    EXPECT_EQ(statusOf("/save/200000"), 200);
    // demands more free space than any disk has
    operations.LeaveRoom(folder.Path(), std::numeric_limits<uintmax_t>::max());
    EXPECT_EQ(statusOf("/save/201000"), 200) << "a save that was long before";
    EXPECT_EQ(statusOf("/save/400000"), 429);
    EXPECT_EQ(statusOf("/account"), 429);
    operations.LeaveRoom(folder.Path(), 1);
    EXPECT_EQ(statusOf("/save/400000"), 200);
    EXPECT_EQ(statusOf("/account"), 200);
}
