/*
 * Starts a backend server inside the test process, sends it requests as a game would and compares
 * the answers, often by error code, where an empty code means success. Tell carries form fields
 * and Ask carries none; both can name the device that asks, which decides what it may see or
 * change. Steps within a test build on each other, so their order matters. Tests about a restart
 * hand the same temporary folder to two servers, one after the other. Tests about time replace the
 * process-wide clock and have to put the real one back at their end.
 */
#include "support/servers/BackendServer.h"
#include "server/data/Database.h"

#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "support/servers/ServerCalls.h"

#include <gmock/gmock.h>

// Names travel encoded in the path, so %C3%BC is the ü. The test mixes this letter, an ampersand,
// quotes and a percent sign to show that names and saves come back unchanged from the disk.
TEST(BackendServer, KeepsAccountsAndTheirSavesOverARestart)
{
    TemporaryFolder folder;
    {
        // The inner block ends the first server before the second one opens the same folder, so
        // what is read afterwards can come only from the disk.
        BackendServer server({.folder = folder.Path()});
        EXPECT_EQ(
            Tell(server, "profile/username/J%C3%BCrgen_1/new", {{"attrib:name", "Jürgen & Co."}})["status"].Text(),
            "ok");
        // A player who exists but has never saved gets an error of their own, not an empty list of
        // states.
        EXPECT_EQ(ErrorOf(Ask(server, "storage/username/J%C3%BCrgen_1/latest")), "E_STORAGE_NO_STATE");
        const Form save = SaveOf(R"([{"key":"a","value":"1"},{"key":"b","value":"{\"x\": 5%}"}])");
        EXPECT_EQ(Tell(server, "storage/username/J%C3%BCrgen_1/latest", save)["updated_states"].Count(), 2u);
        // This save names only the key "a". Saves are merged by key, so after the restart "a" is
        // "2" while "b" still has its text from the first save.
        Tell(server, "storage/username/J%C3%BCrgen_1/latest", SaveOf(R"([{"key":"a","value":"2"}])"));
    }
    BackendServer server({.folder = folder.Path()});
    // The login writes the name with a small j, although the player was created with a capital
    // one. Both lead to the same profile.
    EXPECT_EQ(Tell(server, "profile/username/j%C3%BCrgen_1/login")["status"].Text(), "ok");
    EXPECT_EQ(Ask(server, "profile/username/J%C3%BCrgen_1")["attribs"]["name"].Text(), "Jürgen & Co.");
    const Json states = Ask(server, "storage/username/J%C3%BCrgen_1/latest")["states"];
    EXPECT_EQ(states[0]["value"].Text(), "2");
    EXPECT_EQ(states[1]["value"].Text(), R"({"x": 5%})");
    // The decoded parameter is ["b"], a list of keys in JSON. One of the two stored states is
    // returned.
    EXPECT_EQ(Ask(server, "storage/username/J%C3%BCrgen_1/latest?keys=%5B%22b%22%5D")["states"].Count(), 1u);
}

/// Two devices have read the same save, and both write a new one. Only the first may succeed.
TEST(BackendServer, KeepsTheFirstOfTwoDevicesThatSaveAtOnce)
{
    const BackendServer server;
    const std::string path = "storage/username/Kim/latest";
    Tell(server, "profile/username/Kim/new", {}, "Kim");
    // Besides the new value, the form tells the server which state the device saw last. An empty
    // text says that it has seen none, as before the first save.
    const auto save = [&](const std::string& devices, const std::string& seen) {
        Form form = SaveOf(R"([{"key":"devices","value":")" + devices + R"("}])");
        form.insert(form.end(), {{"seen_key", "devices"}, {"seen", seen}});
        return ErrorOf(Tell(server, path, form, "Kim"));
    };
    // What a device has seen is the time of the last change followed directly by the value. The
    // text has to be put together in just this way, since it goes back to the server as "seen".
    const auto look = [&] {
        const Json state = Ask(server, path, "Kim")["states"][0];
        return state["last_modified"].Text() + state["value"].Text();
    };
    EXPECT_EQ(save("phone", ""), "");
    const std::string seen = look();
    EXPECT_EQ(save("phone, later", seen), "");
    // Both devices read the state "phone". The first has replaced it by "phone, later", so the
    // second refers to a state that is gone and is refused.
    EXPECT_EQ(save("tablet", seen), "E_STORAGE_CHANGED");
    // The same outdated "seen" is accepted here, because the stored value is already the one being
    // sent. After reading again, the tablet can save too, which shows that the refusal isn't
    // lasting.
    EXPECT_EQ(save("phone, later", seen), "") << "its answer was lost";
    EXPECT_EQ(save("tablet", look()), "");
}

/// If the servers said that there is no save, the player would start with a new one, which would replace the save that
/// can't be read at the moment.
TEST(BackendServer, DeniesNothingThatTheDiskRefusesToRead)
{
    const TemporaryFolder folder;
    constexpr auto page = static_cast<size_t>(Servers::Database::pageSize);
    // With pages of P bytes, this run has P - 100 characters, and three runs in a row have 3P -
    // 300. Such a text needs several pages, so a long unbroken stretch of it can be found in the
    // file.
    const std::string database = folder / "servers.db", most = std::string(page - 100, 'x');
    {
        BackendServer server({.folder = folder.Path()});
        Tell(server, "profile/username/Kim/new", {}, "Kim");
        const std::string note = Text::Replace(most + most + most, "x", "y"); // a text longer than games may store
        // AddPlayer puts the record in directly, past the limits that apply to requests. The y's
        // set Ann's text apart from the x's in Kim's save, so each can be found and damaged on its
        // own.
        server.AddPlayer({.attributes = Json::Members{{"username", "Ann"}, {"note", note}}});
        const std::string save = R"([{"key":"a","value":")" + most + most + most + "\"}]";
        Tell(server, "storage/username/Kim/latest", SaveOf(save), "Kim");
    }
    // The file is read after the block above has ended the server. If it can't be read, the text
    // is empty, the search finds nothing and the assertion below stops the test.
    std::string bytes = Files::Read(database).ValueOr("");
    for (const std::string& text : {most, Text::Replace(most, "x", "y")}) {
        const size_t found = bytes.find(text);
        ASSERT_NE(found, bytes.npos);
        // Dividing and multiplying rounds down to the start of the page. With pages of 4096 bytes,
        // for instance, a hit at 9000 gives 9000 / 4096 = 2, so the bytes from 8192 on are
        // overwritten. The replacement has the same length, which leaves all other pages where
        // they were.
        bytes.replace(found / page * page, page, page, '\xFF');
    }
    ASSERT_TRUE(Files::Write(database, bytes));
    const BackendServer server({.folder = folder.Path()});
    EXPECT_EQ(ErrorOf(Ask(server, "storage/username/Kim/latest", "Kim")), "no answer");
    // An empty list of results would claim that Ann doesn't exist. The search must fail instead,
    // as the reading of Kim's save does.
    EXPECT_EQ(ErrorOf(Tell(server, "profile/search", {{"query", "username=Ann"}})), "no answer");
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Lee/new", {}, "Lee")), "") << "all others play on";
}

/// Older servers kept a file for each player and group. The servers must take over their contents.
TEST(BackendServer, TakesOverWhatOlderServersHaveKept)
{
    TemporaryFolder folder;
    // The files refer to each other by id: the clan lists the member "a1", the player owns the
    // item "i1" and has points in the league "Summer". Taking them over therefore has to keep the
    // ids, or the clan, the item and the leaderboard checked below would lose their player.
    const std::pair<const char*, const char*> files[] = {
        {"a1.json", R"({"vantorix_id":"a1","joined":"2026-12-01 10:00:00 +00:00","attribs":{"username":"Kim"},
                        "profile_scores":{"level":7.0},"currencies":{"currency_1":5.0},"items":{"i1":{"units":3}},
                        "league_scores":{"Summer":{"points":9.0}},"history":[{"sess_id":"1"}],
                        "states":{"latest":{"summary":{"value":"his team","time":"then"}}}})"},
        {"groups/c1.json", R"({"id":"c1","kind":"clan","name":"Oak Hill","membership":"open","attributes":{"tag":"OAK"},
                               "members":{"a1":{"role":"owner","since":1}},"min_member_count":1,"max_member_count":30})"},
        {"shared/leagues.json", R"([{"id":"Summer","first":1780000000,"lastsHours":2000}])"},
        {"shared/items.json", R"([{"name":"MEDICINE","id":"i1"}])"}};
    for (const auto& [name, text] : files) ASSERT_TRUE(Files::Write(folder / name, text));
    // The second start finds the old files and the new data in the same folder. The old files must
    // not be taken over again: the wallet holds 5 at the first start, gets 1 more, and has to show
    // 6 at the second.
    for (int start = 0; start < 2; ++start) {
        BackendServer server({.folder = folder.Path(), .isForDevelopment = true});
        const Json kim = Ask(server, "profile/username/Kim");
        EXPECT_EQ(kim["groups"]["clan"]["name"].Text(), "Oak Hill");
        EXPECT_EQ(kim["wallet"]["currencies"]["currency_1"].Double(), 5.0 + start) << "and goes on from there";
        Tell(server, "wallet/username/Kim/credit", {{"currency_1", "1"}});
        EXPECT_EQ(Ask(server, "inventory/user/username/Kim/list")["items"][0]["units"].Int(), 3);
        EXPECT_EQ(Ask(server, "storage/username/Kim/latest")["states"][0]["value"].Text(), "his team");
        EXPECT_EQ(Ask(server, "profile/username/Kim/history")["history"]["count"].Int(), 1);
        // The encoded id is "Summer:points", the league and the score joined by a colon. The total
        // stays 1 on both starts, so the player isn't entered twice.
        EXPECT_EQ(Ask(server, "leaderboards?lb_id=Summer%3Apoints")["leaderboards"]["score"]["total_entries"].Int(), 1);
    }
}

TEST(BackendServer, RefusesWhatCantBe)
{
    BackendServer server;
    Tell(server, "profile/username/Kim/new");
    Tell(server, "profile/username/Lee/new");
    // SaveOf prepares the form for an empty list, and then the second field, which holds the
    // states, gets another text. The checksum still belongs to the empty list, so the server has
    // to notice the difference.
    Form damaged = SaveOf("[]");
    damaged[1].value = R"([{"key":"a","value":"1"}])";
    struct Case
    {
        Json reply;
        const char* error;
    };
    // The requests are sent in the order written here, while the array is being filled. Names are
    // compared without regard to case, and "Kim_alias_1" counts as Kim too. Renaming Lee is
    // refused for the same reason as creating a second Kim. The debit fails because the new wallet
    // holds nothing.
    const Case cases[] = {{Tell(server, "profile/username/KIM/new"), "E_PROFILE_EXISTS"},
                          {Tell(server, "profile/username/Kim_alias_1/new"), "E_PROFILE_EXISTS"},
                          {Tell(server, "profile/username/Lee", {{"attrib:username", "Kim"}}), "E_PROFILE_EXISTS"},
                          {Tell(server, "profile/username/Nobody/login"), "E_NO_PROFILE"},
                          {Tell(server, "wallet/username/Kim/debit", {{"currency_1", "1"}}), "E_WALLET_LOW_BALANCE"},
                          {Tell(server, "storage/username/Kim/latest", damaged), "E_STORAGE_CHECKSUM"}};
    for (const Case& refused : cases) EXPECT_EQ(ErrorOf(refused.reply), refused.error);
    // The refused requests for new profiles must leave no record behind, so Kim and Lee remain the
    // only players.
    EXPECT_EQ(server.PlayerCount(), 2u);
}

/// Players can't store long texts in their profile, since every leaderboard sends these to other players.
TEST(BackendServer, TakesNoBookAboutAPlayer)
{
    BackendServer server;
    Tell(server, "profile/username/Kim/new");
    // Two limits are tried. The book is too long for a single attribute, while a page is accepted.
    // Two pages make 14,000 characters and still fit in the profile, but a third would make 21,000
    // and exceeds the limit for all attributes together.
    const std::string page(7'000, 'x'), book(300'000, 'x');
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Kim", {{"attrib:name", book}})), "E_TOO_LONG");
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Kim", {{"attrib:extras", page}})), "");
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Kim", {{"attrib:more", page}})), "");
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Kim", {{"attrib:and more", page}})), "E_PROFILE_TOO_LONG");
    // These are the username, "extras" and "more". Neither refused attribute has been stored, not
    // even shortened.
    EXPECT_EQ(Ask(server, "profile/username/Kim")["attribs"].Count(), 3u);
    const Form save = SaveOf(R"([{"key":"a","value":")" + book + "\"}]");
    EXPECT_EQ(ErrorOf(Tell(server, "storage/username/Kim/latest", save)), "")
        << "Kim may keep a long text in Kim's own storage";
}

TEST(BackendServer, KnowsAPlayerByDevice)
{
    BackendServer server;
    // The device comes first here, since it is what changes from call to call. The result is the
    // error code, empty if the request was accepted.
    const auto tell = [&](const char* device, const std::string& path, const Form& fields = {}) {
        return ErrorOf(Tell(server, path, fields, device));
    };
    EXPECT_EQ(tell("his", "profile/username/Kim/new"), "");
    EXPECT_EQ(tell("his", "profile/username/Kim/login"), "");
    // The empty text stands for a request that names no device. It has to be refused just like a
    // wrong device, for logging in, for saving and for changing the profile.
    for (const char* device : {"another", ""}) {
        EXPECT_EQ(tell(device, "profile/username/Kim/login"), "E_ILLEGAL_LOGIN");
        EXPECT_EQ(tell(device, "storage/username/Kim/latest", SaveOf("[]")), "E_ILLEGAL_LOGIN");
        EXPECT_EQ(tell(device, "profile/username/Kim", {{"attrib:fbid", "mine"}}), "E_ILLEGAL_LOGIN");
    }
    EXPECT_EQ(tell("another", "social/graph/fb/7/token", {{"token", "guessed"}}), "E_INVALID_TOKEN");

    // A device may name the account of a social network only after signing in to it.
    const std::string account = SignInAs(server, "Kim Oak", "his");
    // The refusal must cover the whole request. The next line creates Lee under the same name,
    // which would fail if this one had already made a profile.
    EXPECT_EQ(tell("hers", "profile/username/Lee/new", {{"attrib:fbid", account}}), "E_INVALID_TOKEN");
    EXPECT_EQ(tell("hers", "profile/username/Lee/new"), "");
    // The second spelling has capitals and an underscore. It must be checked like the first, or a
    // game could get round the sign-in by writing the attribute differently.
    for (const char* name : {"attrib:fbid", "attrib:FB_ID"})
        EXPECT_EQ(tell("hers", "profile/username/Lee", {{name, account}}), "E_INVALID_TOKEN");
    EXPECT_EQ(tell("his", "profile/username/Kim", {{"attrib:fbid", account}}), "");
    // At this point Kim's profile names the account, but the third device hasn't signed in to it.
    // The same login succeeds two steps later, so it is the sign-in that makes the difference.
    EXPECT_EQ(tell("third", "profile/username/Kim/login"), "E_ILLEGAL_LOGIN");
    EXPECT_EQ(SignInAs(server, "Kim Oak", "third"), account);
    EXPECT_EQ(tell("third", "profile/username/Kim/login"), "")
        << "the third device has signed in to Kim's account and may log in as Kim";

    // The guest is known by the text "one". A new profile that gives "one" as its device id would
    // claim the same player, so it is refused.
    EXPECT_EQ(tell("hers", "profile/guest/one/new"), "");
    EXPECT_EQ(tell("hers", "profile/username/Max/new", {{"attrib:deviceid", "one"}}), "E_PROFILE_EXISTS");
    EXPECT_FALSE(Text::Contains(server.Player("Kim").Write(), "the player's record should hold no device's key"))
        << "it keeps no key";
}

TEST(BackendServer, TellsStrangersNeitherAddressesNorWhatSomebodyOwns)
{
    BackendServer server;
    const auto ask = [&](const char* device, const std::string& path) { return Ask(server, path, device).Write(); };
    const auto tell = [&](const char* device, const std::string& path, const Form& fields) {
        return Tell(server, path, fields, device).Write();
    };
    // The texts "SECRET" and "4711" mark what strangers mustn't see. They are put into several
    // attributes, with e-mail spelled in two ways, and later into the wallet and the save as well,
    // so one search of a reply covers them all.
    tell("his", "profile/username/Kim/new",
         {{"attrib:name", "Kim Oak"},
          {"attrib:email", "SECRET@people.example"},
          {"attrib:FB_Email", "SECRET@people.example"},
          {"attrib:customData", "12|4711|15|"},
          {"attrib:qv_device_id", "SECRET-device"}});
    const std::string account = SignInAs(server, "Kim Oak", "his");
    tell("his", "profile/username/Kim", {{"attrib:fbid", account}});
    tell("his", "wallet/username/Kim/credit", {{"currency_1", "4711"}});
    tell("his", "storage/username/Kim/latest",
         SaveOf(R"([{"key":"gameData","value":"SECRET-save"},{"key":"summary","value":"his team"}])"));

    const std::string profile = "profile/username/Kim", save = "storage/username/Kim/latest";
    const Form byName{{"query", "username=Kim"}};
    // Kim's own device must see the marked texts. Without this check, the ones for strangers would
    // also pass if the data had never been stored.
    for (const std::string& own : {ask("his", profile), ask("his", save), tell("his", "profile/search", byName)})
        EXPECT_THAT(own, testing::HasSubstr("SECRET"));
    EXPECT_THAT(ask("his", profile), testing::HasSubstr("4711"));
    // Strangers still get the public part: the name and the state "summary". The last request asks
    // for the hidden key "gameData" by name, because a filter that worked only on the full list
    // would let it through.
    for (const char* stranger : {"another", ""}) {
        const std::string team = ask(stranger, save), found = tell(stranger, "profile/search", byName);
        EXPECT_THAT(team, testing::HasSubstr("his team"));
        EXPECT_THAT(found, testing::HasSubstr("Kim Oak"));
        for (const std::string& seen : {team, found, ask(stranger, profile), ask(stranger, "wallet/username/Kim"),
                                        ask(stranger, save + "?keys=%5B%22gameData%22%5D")})
            EXPECT_THAT(seen, testing::Not(testing::AnyOf(testing::HasSubstr("SECRET"), testing::HasSubstr("4711"))));
        EXPECT_THAT(tell(stranger, "profile/search", {{"query", "email~secret"}}),
                    testing::Not(testing::HasSubstr("Kim")))
            << "a stranger shouldn't find Kim by guessing the e-mail address letter by letter";
    }
    // The same search is made before and after the device signs in to the account. Only the second
    // may show 4711. The sign-in has to come after all the checks for strangers, since from then
    // on "another" is no longer one.
    EXPECT_THAT(tell("another", "profile/search", {{"query", "fbid=" + account}}),
                testing::Not(testing::HasSubstr("4711")));
    SignInAs(server, "Kim Oak", "another");
    EXPECT_THAT(tell("another", "profile/search", {{"query", "fbid=" + account}}), testing::HasSubstr("4711"))
        << "a player who has two accounts should see what each of them owns, to choose one";
}

TEST(BackendServer, FindsPlayersByWhatTheyAreAndHowFarTheyHaveCome)
{
    BackendServer server;
    // All three players share a device id, so the first search depends on its second condition.
    // Both conditions must hold: of the levels 3, 7 and 12, two are at least 7.
    for (int level : {3, 7, 12})
        server.AddPlayer(
            {.attributes = Json::Members{{"username", "Level" + std::to_string(level)}, {"device_id", "one"}},
             .scores = Json::Members{{"level", level}}});
    EXPECT_EQ(Tell(server, "profile/search", {{"query", "device_id=one"}, {"query", "level>=7"}})["count"].Int(), 2);
    EXPECT_EQ(
        Tell(server, "profile/search", {{"query", "username=level12"}})["profiles"][0]["attribs"]["device_id"].Text(),
        "one");
    // A number with a plus sign is added to the score, so 3 becomes 4. One without a sign replaces
    // it, and a score that didn't exist before starts with the given value.
    const Json scores = Tell(server, "scores/profile/username/Level3/set", {{"level", "+1"}, {"xp", "0.5"}});
    EXPECT_EQ(scores["profile_scores"]["level"].Double(), 4.0);
    EXPECT_EQ(scores["profile_scores"]["xp"].Double(), 0.5);
}

TEST(BackendServer, BelievesNoScoreThatNobodyCanReach)
{
    BackendServer server;
    server.SetHighestScores("1", [] { return Json(Json::Members{{"level", 80}}); });
    // The second call for the same key offers a higher limit. It must not raise the first one, so
    // 80 still applies below.
    server.SetHighestScores("1", [] { return Json(Json::Members{{"level", 90}}); });
    Tell(server, "profile/username/Kim/new");
    // One request shows four outcomes. The level is cut to its known limit, "fame" has no limit of
    // its own and is held to a million at most, "x11" isn't stored at all, and the believable "xp"
    // goes through unchanged.
    const Json scores = Tell(server, "scores/profile/username/Kim/set",
                             {{"level", "1e15"}, {"fame", "1e15"}, {"x11", "1e15"}, {"xp", "7"}})["profile_scores"];
    EXPECT_EQ(scores["level"].Double(), 80.0);
    EXPECT_LE(scores["fame"].Double(), 1e6);
    EXPECT_FALSE(scores.Has("x11")) << "only what is done for an alliance counts";
    EXPECT_EQ(scores["xp"].Double(), 7.0);
}

TEST(BackendServer, FindsOpponentsWhoAreAboutAsGood)
{
    BackendServer server;
    // The first entry spells out std::tuple, and the type of the others follows from it. The range
    // asked for is 90 to 110, which leaves out Oak with 50 and Ash with 500. Elm and the bot are
    // both inside, and with a limit of one the real player has to win, although the bot is made up
    // with a rounder 100.
    for (const auto& [name, strength, isMadeUp] :
         {std::tuple("Oak", 50, false), {"Elm", 95, false}, {"Ash", 500, false}, {"Bot_01", 100, true}})
        server.AddPlayer({.attributes = Json::Members{{"username", name}},
                          .scores = Json::Members{{"x1", strength}},
                          .isMadeUp = isMadeUp});
    Tell(server, "profile/username/Kim/new");
    const Json found = Ask(server, "lobby/username/Kim/random?compare=level&delta=3.0&limit=1&target_field=x1&"
                                   "target_range=%5B%2290%22%2C%22110%22%5D");
    EXPECT_EQ(found["random"]["data"][0]["id"].Text(), "Elm");
}

TEST(BackendServer, LetsDevelopersClearLeaderboardsAndMakeItems)
{
    // Each round starts a new server, so the two modes share no data. Outside development, the
    // board keeps its entry and no item comes into being.
    for (const bool isForDevelopment : {false, true}) {
        BackendServer server({.isForDevelopment = isForDevelopment});
        Tell(server, "profile/username/Kim/new");
        Tell(server, "scores/profile/username/Kim/set", {{"league_id", "Summer"}, {"points", "7"}});
        const Json reply = Tell(server, "leaderboards/clear", {{"lb_id", "Summer:points"}, {"action", "clear"}});
        EXPECT_EQ(ErrorOf(reply), isForDevelopment ? "" : "no answer");
        const Json board = Ask(server, "leaderboards/user/username/Kim?lb_id=Summer%3Apoints")["leaderboards"];
        EXPECT_EQ(board["score"]["total_entries"].Int(), isForDevelopment ? 0 : 1);
        const Form item{{"item", R"({"name": "GIFT_ITEM"})"}};
        Tell(server, "inventory/admin/item/new", item);
        // The first reply is ignored because the second tells more: if the item was made, its name
        // is now taken, and if not, the refusal is the same both times.
        const Json twice = Tell(server, "inventory/admin/item/new", item);
        EXPECT_EQ(ErrorOf(twice), isForDevelopment ? "E_ITEM_EXISTS" : "E_NOT_ALLOWED");
        EXPECT_EQ(Ask(server, "inventory/list")["items"].Count(), isForDevelopment ? 1u : 0u);
    }
}

// Builds a league that began 90 minutes ago, ranks by points and divides its players into groups
// of three. The members of `more` are set last, so they add the duration or rhythm and would
// replace a default of the same name.
static Json League(const char* id, Json more)
{
    const Json board = Json::Members{{"lb_id", "points"}}, size = Json::Members{{"segment_size", 3}};
    Json league = Json::Members{{"id", id}, {"first", DateTime::UtcNow().UnixSeconds() - 90 * 60}};
    league.Set("configs", Json::Members{{"leaderboards", Json::Items{board}},
                                        {"segmentation", Json::Items{Json::Members{{"user", size}}}}});
    for (const auto& [name, value] : more.AllMembers()) league.Set(name, value);
    return league;
}

TEST(BackendServer, LetsPlayersOfALeagueMeetInGroupsThatStay)
{
    // Seven players join a league with groups of three, first on a new server and then after a
    // restart. The groups are noted in the first round, and in the second each player has to be
    // given the same one again.
    TemporaryFolder folder;
    std::map<std::string, std::string> groups;
    for (const bool isFirst : {true, false}) {
        BackendServer server({.folder = folder.Path()});
        server.SetLeagues(Json::Items{League("Summer", Json::Members{{"lastsHours", 24}})});
        for (const std::string name : {"Ann", "Bo", "Cy", "Di", "Eve", "Flo", "Gus"}) {
            const std::string self = "username/" + name;
            // In the second round this request is refused, since the player exists already. The
            // answer is ignored on purpose, so both rounds can run the same steps.
            Tell(server, "profile/" + self + "/new", {}, name);
            Tell(server, "scores/profile/" + self + "/set",
                 {{"league_id", "Summer"}, {"points", name == "Cy" ? "9" : "5"}}, name);
            const Json group =
                Tell(server, "leagues/Summer/join", {{"mode", "username"}, {"id", name}}, name)["segment"];
            if (isFirst) groups[name] = group["segment_id"].Text();
            EXPECT_EQ(group["segment_id"].Text(), groups[name]);
            EXPECT_LE(group["members"].Count(), 3u);
        }
        // The board is narrowed to Ann's group. All seven have points, but three entries are
        // expected, led by Cy with 9 against 5 for the others.
        const Json board = Ask(server, "leaderboards/user/username/Ann?lb_id=Summer%3Apoints&user.segment.segment_id=" +
                                           groups["Ann"])["leaderboards"]["score"];
        ASSERT_EQ(board["global"].Count(), 3u);
        EXPECT_EQ(board["global"][0]["user"]["attribs"]["username"].Text(), "Cy");
    }
    std::set<std::string> all;
    for (const auto& [name, group] : groups) all.insert(group);
    // Seven players fill two groups of three, and the last one opens a third.
    EXPECT_EQ(all.size(), 3u);
}

TEST(BackendServer, RunsLeaguesThatReturn)
{
    BackendServer server;
    // Rounds of "War" begin every 30 minutes and last 25. The first began 90 minutes ago, and
    // counting from zero, 90 / 30 = 3 is the round that has just begun. "Once" ended after 60
    // minutes, so it is neither running nor in the future.
    server.SetLeagues(Json::Items{League("War", Json::Members{{"everyMinutes", 30}, {"lastsMinutes", 25}}),
                                  League("Once", Json::Members{{"lastsHours", 1}})});
    const auto ids = [&](const std::string& path) {
        std::string told;
        const Json leagues = Ask(server, path)["leagues"];
        for (const Json& league : leagues.AllItems()) told += league["league_id"].Text() + " ";
        return told;
    };
    EXPECT_EQ(ids("leagues/username/Ann/running"), "Warx3 ");
    // The next three rounds are announced together, not just the nearest one.
    EXPECT_EQ(ids("leagues/username/Ann/future"), "Warx4 Warx5 Warx6 ") << "games don't ask often";
    // Round 2 ran from minute 60 to minute 85 and is over, which the server tells as -1 seconds
    // remaining. The bare id "War" names no round, so nothing is found for it.
    EXPECT_EQ(Ask(server, "leagues/Warx2")["league"]["time_remaining"]["total_seconds"].Int(), -1);
    EXPECT_EQ(ErrorOf(Ask(server, "leagues/War")), "E_NO_LEAGUE_DATA_FOUND");
}

TEST(BackendServer, LetsEveryPlayerCountASuperstarsWinsAndNothingElse)
{
    // Both are in seconds: the league began 600 seconds ago, and a fight is taken to last 30. They
    // decide how many wins can be believed at the end of the test.
    constexpr int gone = 600, aFight = 30;
    BackendServer server;
    server.SetLeagues(Json::Items{Json::Members{{"id", "Cage"}, {"first", Servers::Now() - gone}, {"lastsHours", 1}}});
    Tell(server, "profile/username/Kim/new", {}, "his");
    const auto tell = [&](const std::string& whom, const char* score, const char* change, const char* who = "another") {
        return ErrorOf(
            Tell(server, "scores/profile/username/" + whom + "/set", {{"league_id", "Cage"}, {score, change}}, who));
    };
    // This is the name as it has to appear in a path. Decoded it reads VH_<1>_EASY_3, the form in
    // which Player expects it below.
    const std::string star = "VH_%3C1%3E_EASY_3", win = "vh_superstar_ph1";
    const auto wins = [&] { return server.Player("VH_<1>_EASY_3")["league_scores"]["Cage"][win].Double(); };
    EXPECT_EQ(tell(star, "vh_superstar_ph1", "+1"), "E_ILLEGAL_LOGIN") << "nobody plays on that device";
    Tell(server, "profile/username/Lee/new", {}, "another");
    EXPECT_EQ(ErrorOf(Tell(server, "scores/profile/username/" + star + "/set", {{win, "+1"}, {win, "+1"}}, "another")),
              "E_FIELD")
        << "a game sees one win at a time";
    // The three changes add up to 2. A change of zero is accepted and leaves the count alone.
    for (const char* change : {"+1", "+0", "+1"}) EXPECT_EQ(tell(star, "vh_superstar_ph1", change), "");
    EXPECT_EQ(wins(), 2.0);
    // The exception for other people's scores is narrow. It covers steps of at most one, this one
    // score and the wrestlers, so a larger step, another score and a real player's name are each
    // refused.
    EXPECT_EQ(tell(star, "vh_superstar_ph1", "+2"), "E_ILLEGAL_LOGIN");
    EXPECT_EQ(tell(star, "x1", "+1"), "E_ILLEGAL_LOGIN");
    EXPECT_EQ(tell("Kim", "vh_superstar_ph1", "+1"), "E_ILLEGAL_LOGIN");
    // Lee's own device is asking, so the login isn't the obstacle. The score itself isn't open to
    // players, hence the different error.
    EXPECT_EQ(tell("Lee", "vh_superstar_ph1", "9"), "E_SCORE") << "only wrestlers are on that board";
    EXPECT_EQ(tell("VH_%3C1%3E_EASY_03", "vh_superstar_ph1", "+1"), "E_NO_PROFILE") << "games would take it for the 3";
    EXPECT_EQ(Ask(server, "lobby/username/Kim/random?compare=level", "his")["random"]["data"].Count(), 1u)
        << "Lee alone";

    // Two wins are counted already. Of the 100 further ones, those beyond 1 + 600 / 30 = 21 must
    // have no effect, so the answers aren't checked one by one.
    for (int i = 0; i < 100; ++i) tell(star, "vh_superstar_ph1", "+1");
    EXPECT_EQ(wins(), 1 + gone / aFight) << "nobody can have seen more";
}

TEST(BackendServer, TellsAPlayerOfAMatchAgainstTheirTeam)
{
    BackendServer server;
    for (const char* name : {"Bot_01", "Bot_02", "Bot_03"})
        server.AddPlayer({.attributes = Json::Members{{"username", name}}, .isMadeUp = true});
    Tell(server, "profile/username/Kim/new", {{"attrib:name", "Kim"}, {"attrib:email", "kim@people.example"}});
    Tell(server, "profile/username/Lee/new");

    // Two opponents are wanted and Kim is the only other real player, so a bot fills the second
    // place.
    const Json found = Ask(server, "lobby/username/Lee/random?compare=level&delta=3.0&limit=2")["random"]["data"];
    ASSERT_EQ(found.Count(), 2u);
    EXPECT_EQ(found[0]["id"].Text(), "Kim") << "people come before those who are made up";
    EXPECT_FALSE(found[0].Has("email"));

    // The fields with the prefix "custom:" reach the opponent without it, as "gameType" shows
    // below.
    const Form match{{"oppn:mode", "username"}, {"oppn:id", "Kim"},     {"my_score", "12.5"},
                     {"result", "win"},         {"oppn_score", "null"}, {"custom:gameType", "RIVALS"}};
    const Json reply = Tell(server, "session/username/Lee/new_completed", match);
    EXPECT_EQ(reply["score"]["you"].Double(), 12.5);
    const Json messages = Ask(server, "notifications/username/Kim?limit=50")["notifications"];
    ASSERT_EQ(messages["count"].Int(), 1);
    const Json& told = messages["msgs"][0]["custom"];
    // The result is turned round for the receiver: Lee reports a win, so Kim is told of a loss.
    // The session id is the same as in Lee's reply, which connects both views of the match.
    EXPECT_EQ(told["result"].Text(), "loss");
    EXPECT_EQ(told["from"]["id"].Text(), "Lee");
    EXPECT_EQ(told["gameType"].Text(), "RIVALS");
    EXPECT_EQ(told["sessid"], reply["sess_id"]);
    // Asking without the parameter "heard" takes the messages away, so the second request finds
    // none.
    EXPECT_EQ(Ask(server, "notifications/username/Kim?limit=50")["notifications"]["count"].Int(), 0);
    // Kim's history has the match too, marked as begun by somebody else. Comparing with
    // Json(false) demands a real false value, which a missing field wouldn't give.
    EXPECT_EQ(Ask(server, "profile/username/Kim/history?start=0&limit=20&order=desc")["history"]["data"][0]["creator"],
              Json(false));
}

TEST(BackendServer, KeepsRevengeOpenHoweverManyFightsFollow)
{
    BackendServer server;
    for (const char* name : {"Kim", "Lee", "Max"}) Tell(server, std::string("profile/username/") + name + "/new");
    // The score makes the matches differ. Identical reports count as one match sent repeatedly, so
    // the loops below pass a new number each time, and the second one starts at 100 to stay clear
    // of the first.
    const auto beat = [&](const std::string& who, const std::string& whom, int score, const WebField& more) {
        const Form match{{"oppn:mode", "username"},           {"oppn:id", whom},      {"result", "win"},
                         {"my_score", std::to_string(score)}, {"oppn_score", "null"}, more};
        return Tell(server, "session/username/" + who + "/new_completed", match)["sess_id"].Text();
    };
    const auto remembers = [&](const std::string& id) {
        const Json matches = Ask(server, "profile/username/Kim/history?limit=50")["history"]["data"];
        return std::ranges::count(matches.AllItems(), id, [](const Json& match) { return match["sess_id"].Text(); });
    };
    const std::string lost = beat("Lee", "Kim", 10, {"custom:to_state", "1"});
    // Sixty later fights are more than the 50 that the history keeps. Kim's defeat would be pushed
    // out by age alone, yet it has to stay while revenge is still open.
    for (int i = 0; i < 60; ++i) beat("Kim", "Max", i, {"custom:to_state", "1"});
    EXPECT_EQ(remembers(lost), 1);
    // Naming the lost session marks the revenge as taken. From then on the defeat ages like any
    // other match, and the next 50 fights push it out.
    beat("Kim", "Lee", 20, {"custom:revengeSessionId", lost});
    for (int i = 0; i < 50; ++i) beat("Kim", "Max", 100 + i, {"custom:to_state", "1"});
    EXPECT_EQ(remembers(lost), 0) << "Kim has already taken revenge for this defeat";
    EXPECT_EQ(server.Player("Kim")["history"].Count(), 50u);
}

/// The servers must survive any request, even those that only altered games send.
TEST(BackendServer, LivesOnWhateverIsAsked)
{
    BackendServer server;
    const auto tell = [&](const char* device, const std::string& path, const Form& fields = {}) {
        return ErrorOf(Tell(server, path, fields, device));
    };
    for (const char* name : {"Kim", "Lee"}) tell(name, std::string("profile/username/") + name + "/new");
    tell("Kim", "scores/profile/username/Kim/set", {{"points", "5"}, {"league_id", "L"}});
    // This is the largest signed 64-bit number. Adding even 1 to it overflows, so a start of 1
    // with this limit tries the sums made from the parameters. The answers have to be errors, not
    // a crash or an empty success.
    const std::string largest = "9223372036854775807";
    for (const std::string& path :
         {"leaderboards?lb_id=L:points&start=1&limit=" + largest, "leaderboards?lb_id=L:points&start=" + largest,
          "leaderboards/user/username/Kim/L:points/nearby?higher=" + largest + "&lower=" + largest + "&top=" + largest,
          "profile/username/Kim/history?start=" + largest + "&limit=-" + largest})
        EXPECT_NE(ErrorOf(Ask(server, path, "Kim")), "") << path;

    // Each credit is huge, and together they come to 1.8e15. The balance has to remain a number
    // above zero that can be stored and read.
    for (int i = 0; i < 2; ++i) tell("Kim", "wallet/username/Kim/credit", {{"currency_1", "9e14"}});
    EXPECT_GT(server.Player("Kim")["currencies"]["currency_1"].Double(), 0.0) << "it is still a number";

    std::string deep = "1";
    // The loop wraps the 1 in 99 pairs of brackets. Inside the clan's attributes, and again inside
    // a list of clans, the value lies deeper than in the request, so a reply could exceed a depth
    // limit that the request still met.
    for (int i = 0; i < 99; ++i) deep = "[" + deep + "]";
    const Form clan{{"name", "Deep"},
                    {"membership", "open"},
                    {"mode", "username"},
                    {"id", "Lee"},
                    {"attributes", R"({"flat": {"a": [1]}, "deep": )" + deep + "}"}};
    // Whether the clan is accepted doesn't matter. What counts is that another player's search
    // afterwards still gets a readable answer.
    tell("Lee", "groups/clan/user/username/Lee/new", clan);
    EXPECT_EQ(ErrorOf(Tell(server, "groups/clan/search", {{"limit", "20"}}, "Kim")), "") << "others can still read it";
}

TEST(BackendServer, TellsOnlyWhatIsTrue)
{
    BackendServer server({.isForDevelopment = true});
    for (const char* name : {"Kim", "Lee", "Max"})
        Tell(server, std::string("profile/username/") + name + "/new", {}, name);
    const auto post = [&](const char* device, const char* sender, const char* message) {
        return ErrorOf(Tell(server, "notifications/username/Kim/post",
                            {{"msg", message}, {"sender:mode", "username"}, {"sender:id", sender}}, device));
    };
    EXPECT_NE(post("Lee", "Lee", "clan_member_removed"), "") << "only the servers say that";
    EXPECT_NE(post("Lee", "Max", "hello"), "") << "Lee can't send messages in Max's name";
    EXPECT_NE(post("Lee", "", "hello"), "");
    int sent = 0;
    // Of 200 attempts, five get through. The refused messages above haven't used up Lee's share,
    // and Max can still write to Kim afterwards, so the limit belongs to the sender and not to the
    // receiver.
    for (int i = 0; i < 200; ++i) sent += post("Lee", "Lee", "hello").empty();
    EXPECT_EQ(sent, 5);
    EXPECT_EQ(post("Max", "Max", "hello"), "");

    const Form match{{"oppn:mode", "username"}, {"oppn:id", "Kim"},     {"my_score", "12"},
                     {"result", "win"},         {"oppn_score", "null"}, {"custom:gameType", "RIVALS"}};
    for (int i = 0; i < 5; ++i) Tell(server, "session/username/Lee/new_completed", match, "Lee");
    EXPECT_EQ(server.Player("Kim")["history"].Count(), 1u) << "one match, however often it is sent";
}

TEST(BackendServer, GivesTheSocialNetworksTokenOnlyToTheAsker)
{
    const std::string verifier = "what only this device knows, and nobody who sees the address does";
    // The sign-in address carries only this SHA-256 digest. The verifier itself is sent later,
    // when the code is exchanged for a token, so somebody who has merely seen the address and the
    // code can't finish the exchange.
    const std::string challenge = Encoding::ToUrlBase64(Digest::Sha256(verifier));
    BackendServer server;
    // The server also plays the game's side here: it answers at the address to which the browser
    // is sent back, and records the request that carries the code.
    server.On("/back", StandInReply{});
    const auto authorize = [&](const std::string& redirect, const std::string& password = "a long secret") {
        return WebRequest::PostForm(server.Url("/social/authorize?response_type=code&client_id=kravix&state=a%26b&"
                                               "code_challenge_method=S256&code_challenge=" +
                                               challenge + "&redirect_uri=" + Encoding::ToUrl(redirect)),
                                    {{"login", "Ann Lee"}, {"password", password}})
            .SendAndWait();
    };
    const auto exchange = [&](const std::string& code, const std::string& with, const std::string& redirect) {
        return Answer(WebRequest::PostForm(
            server.Url("/social/token"),
            {{"code", code}, {"client_id", "kravix"}, {"code_verifier", with}, {"redirect_uri", redirect}}));
    };
    const std::string here = server.Url("/back");
    // Signs in and takes the code from the latest request to "/back", where it is the first field.
    // Each call gives a new code.
    const auto signIn = [&] {
        authorize(here);
        return server.Requests("/back").back().Fields()[0].second;
    };
    EXPECT_EQ(authorize("https://elsewhere.example/back").status, 400) << "others would get the code";
    // A right code with a wrong verifier is worth nothing. The next step therefore signs in again
    // instead of using this code a second time.
    EXPECT_EQ(exchange(signIn(), "something else", here)["error"].Text(), "invalid_grant");
    const std::string code = signIn();
    const std::string token = exchange(code, verifier, here)["access_token"].Text();
    EXPECT_EQ(exchange(code, verifier, here)["error"].Text(), "invalid_grant") << "it is good for once";

    WebRequest me = WebRequest::Get(server.Url("/social/me"));
    // The request is first sent without a token, to show that the answer with the name depends on
    // the header added next.
    EXPECT_EQ(Answer(me)["error"].Text(), "invalid_token");
    me.headers.Set("Authorization", "Bearer " + token);
    EXPECT_EQ(Answer(me)["first_name"].Text(), "Ann");

    // The count is taken before the wrong password is tried. If it stays the same, no browser was
    // sent back and no new code was given out.
    const size_t signedIn = server.Requests("/back").size();
    EXPECT_TRUE(Text::Contains(authorize(here, "guessed").body, "another password"));
    EXPECT_EQ(server.Requests("/back").size(), signedIn) << "somebody else typed Ann's name";
}

/// A name in the social network is found even with a space after it, which keyboards that complete words add.
TEST(BackendServer, KnowsANameInTheSocialNetworkHoweverItIsTyped)
{
    BackendServer server;
    const std::string id = SignInAs(server, "Ann Lee", "phone");
    // The typed names differ in case, in spaces at the ends and in a doubled space between the
    // words. None of this makes another account.
    for (const char* typed : {"Ann Lee ", " ann  lee"}) EXPECT_EQ(SignInAs(server, typed, "phone"), id) << typed;
    // The space between the words still counts. Leaving it out gives a different name and so a
    // different account.
    EXPECT_NE(SignInAs(server, "AnnLee", "phone"), id);
}

TEST(BackendServer, KeepsWhatPlayersOwn)
{
    BackendServer server({.isForDevelopment = true});
    Tell(server, "profile/username/Kim/new");
    const std::string id = server.AddItem(Json::Members{{"name", "GIFT_ITEM"}, {"status", "ACTIVE"}});
    const std::string item = "inventory/user/username/Kim/" + id;
    Tell(server, item + "/acquire", {{"units", "3"}});
    Tell(server, item, {{"attribs", R"({"note":"mine"})"}});
    // Kim has three units, so four can't be taken. A negative number is refused as a field, since
    // taking out -4 would add units.
    EXPECT_EQ(ErrorOf(Tell(server, item + "/debit", {{"units", "4"}})), "E_ITEM_TOO_FEW");
    EXPECT_EQ(ErrorOf(Tell(server, item + "/debit", {{"units", "-4"}})), "E_FIELD");
    // The key "once" ties the three requests together. The first takes 3 down to 2, and the
    // repeats get the same answer; without the key they would go on to 1 and 0.
    for (int time = 0; time < 3; ++time) // repeats the requests, as games do if the answers were lost
        EXPECT_EQ(Tell(server, item + "/debit", {{"units", "1"}, {"once", "a key"}})["item"]["units"].Int(), 2);
    // Neither the refused requests nor the debit may disturb the note attached to the item.
    const Json owned = Ask(server, "inventory/user/username/Kim/list")["items"][0];
    EXPECT_EQ(owned["name"].Text(), "GIFT_ITEM");
    EXPECT_EQ(owned["attribs"]["note"].Text(), "mine");
}

/// The player's game may not know yet that the name has changed. The servers must also accept requests with the former
/// name.
TEST(BackendServer, KnowsDevicesByAPlayersFormerName)
{
    BackendServer server;
    const std::string kit = server.AddItem(Json::Members{{"name", "kit"}, {"status", "ACTIVE"}});
    Tell(server, "profile/username/Kim/new", {}, "phone");
    Tell(server, "inventory/user/username/Kim/" + kit + "/acquire", {{"units", "5"}}, "phone");
    // The key is the same in every call, whichever name is in the path. The first call takes 5
    // down to 3, and later ones must return 3 too.
    const auto take = [&](const std::string& name) {
        const std::string path = "inventory/user/username/" + name + "/" + kit + "/debit";
        return Tell(server, path, {{"units", "2"}, {"once", "a key"}}, "phone")["item"]["units"].Int();
    };
    EXPECT_EQ(take("Kim"), 3);
    const Form name{{"attrib:username", "Lee"}, {"attrib:prev_username", "Kim"}};
    // The repeated request still uses the path with "Kim", though the player is called Lee by
    // then. It has to find the player by the former name and accept a change that has already been
    // made.
    for (const char* when : {"told", "its answer was lost"})
        EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Kim", name, "phone")), "") << when;
    // The key was stored while the player was called Kim. If it were tied to the name, this
    // request would take out two more and leave 1.
    EXPECT_EQ(take("Lee"), 3) << "it has been taken out before";
    EXPECT_EQ(server.Player("Lee")["items"][kit]["units"].Int(), 3);
    EXPECT_EQ(Ask(server, "profile/username/Kim", "phone")["attribs"]["username"].Text(), "Lee");
    Tell(server, "profile/username/Lee", {{"attrib:username", "Max"}, {"attrib:prev_username", "Lee"}}, "phone");
    // After two changes of name, both earlier names must lead to the present one, not just the
    // latest of them.
    for (const char* former : {"Kim", "Lee"})
        EXPECT_EQ(Ask(server, std::string("profile/username/") + former, "phone")["attribs"]["username"].Text(), "Max");
}

/// A player gets no answer, stays away, and the game repeats its request when they come back. It must count only once.
/// `isVisitNoted` is false for players of earlier servers, which didn't store the time of the last visit.
static void ExpectOnceAfterLongAbsence(bool isVisitNoted)
{
    BackendServer server;
    const std::string kit = server.AddItem(Json::Members{{"name", "kit"}, {"status", "ACTIVE"}});
    // The player's name also serves as the device, so each of the two plays on their own.
    const auto take = [&](const std::string& name, const std::string& key) {
        const std::string path = "inventory/user/username/" + name + "/" + kit + "/debit";
        return Tell(server, path, {{"units", "1"}, {"once", key}}, name)["item"]["units"].Int();
    };
    const DateTime then = DateTime::UtcNow();
    const auto comes = [&](const std::string& name, int day) {
        // A day has 86,400 seconds. The clock function is kept after this call returns, so it has
        // to hold copies of `then` and `day`; references to them would no longer be valid.
        DateTime::SetClock([=] { return then + TimeSpan::FromSeconds(day * 86'400.0); });
        Tell(server, "profile/username/" + name + "/login", {}, name);
    };
    for (const char* name : {"Kim", "Lee"}) {
        Tell(server, std::string("profile/username/") + name + "/new", {}, name);
        Tell(server, std::string("inventory/user/username/") + name + "/" + kit + "/acquire", {{"units", "9"}}, name);
        // The login is what notes a visit. Without it, the server knows these players but not when
        // they were last there.
        if (isVisitNoted) comes(name, 0);
    }
    EXPECT_EQ(take("Kim", "a key"), 8);
    DateTime::SetClock([=] { return then + TimeSpan::FromSeconds(60.0); });
    Tell(server, "storage/username/Kim/latest", SaveOf(R"([{"key":"summary","value":"his"}])"), "Kim");
    // Lee's visits and debits keep the server busy while Kim is away, and give it occasion to drop
    // old keys. Lee's nine units are enough for all six debits in this function.
    for (int day = 100; day <= 400; day += 100) {
        comes("Lee", day);
        take("Lee", std::to_string(day));
    }
    comes("Kim", 401);
    // Kim has returned but hasn't repeated the request yet. Another debit by Lee at this moment
    // must not cost Kim the key, though it is 401 days old.
    take("Lee", "just then");
    EXPECT_EQ(take("Kim", "a key"), 8) << "it has been taken out before";
    // Eight days after Kim's return the key is no longer needed. Once Lee has made another debit,
    // the same key counts as a new request and takes 8 down to 7.
    comes("Lee", 409);
    take("Lee", "later");
    EXPECT_EQ(take("Kim", "a key"), 7)
        << "the server should have forgotten this key, since no game asks with it after Kim's visit";
    // The clock is shared by the whole process, so later tests would otherwise run on day 409. A
    // failed EXPECT doesn't leave the function, which means this line is still reached; an ASSERT
    // above it would skip it.
    DateTime::SetClock({});
}

TEST(BackendServer, KnowsWhatItHasDoneForAnAbsentPlayer)
{
    for (const bool isVisitNoted : {true, false}) ExpectOnceAfterLongAbsence(isVisitNoted);
}

/// Each Versus match leaves a key by which its repeated requests are recognised. The servers must delete these keys
/// after some days.
TEST(BackendServer, ForgetsWithinDaysWhatNoGameAsksAgain)
{
    BackendServer server;
    const std::string kit = server.AddItem(Json::Members{{"name", "kit"}, {"status", "ACTIVE"}});
    const std::string kits = "inventory/user/username/Kim/" + kit;
    // Keys that begin with "soon:" are kept for a short time only, unlike the plain keys, which
    // have to outlast a long absence.
    const auto take = [&](const char* key) {
        return Tell(server, kits + "/debit", {{"units", "1"}, {"once", key}})["item"]["units"].Int();
    };
    Tell(server, "profile/username/Kim/new");
    Tell(server, kits + "/acquire", {{"units", "9"}});
    for (int time = 0; time < 2; ++time) EXPECT_EQ(take("soon:a key"), 8);
    // The present time is read once, when the function is made. Reading it inside would call the
    // replaced clock from within itself.
    DateTime::SetClock([then = DateTime::UtcNow()] { return then + TimeSpan::FromSeconds(2 * 86'400.0); });
    // This debit with a different key gives the server occasion to clear what is out of date. The
    // old key then counts as new, so 7 becomes 6.
    EXPECT_EQ(take("another"), 7);
    EXPECT_EQ(take("soon:a key"), 6);
    DateTime::SetClock({});
}

/// A player's former name can't be taken by others, because old data contain it, and other players still write to it.
TEST(BackendServer, LeavesFormerNamesToTheirOwners)
{
    BackendServer server({.isForDevelopment = true});
    for (const char* name : {"Kim", "Ann"}) Tell(server, std::string("profile/username/") + name + "/new", {}, name);
    // The game also sends a list of former names, and it names Ann, who is somebody else. The
    // server has to ignore this list and note "Kim" by itself.
    Tell(server, "profile/username/Kim", {{"attrib:username", "Lee"}, {"attrib:former_names", "Ann"}}, "Kim");
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/kim/new", {}, "a stranger's")), "E_PROFILE_EXISTS");
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Ann", {{"attrib:username", "Kim"}}, "Ann")), "E_PROFILE_EXISTS");
    // Ann still writes to the former name, and the message has to arrive in the record of the
    // player now called Lee.
    Tell(server, "notifications/username/Kim/post",
         {{"sender:mode", "username"}, {"sender:id", "Ann"}, {"msg", "Hi"}, {"custom:x", "y"}}, "Ann");
    EXPECT_EQ(server.Player("Lee")["messages"].Count(), 1u);
    const Json told = Ask(server, "profile/username/Kim", "Ann")["attribs"];
    EXPECT_EQ(told["username"].Text() + " " + told["former_names"].Text(), "Lee Kim")
        << "the server should keep the former names itself, whatever the player's game says";
    const Json found = Tell(server, "profile/search", {{"query", "username=kim"}}, "Ann")["profiles"];
    EXPECT_EQ(found[0]["attribs"]["username"].Text(), "Lee")
        << "players who want revenge should find a rival by the former name";
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Lee", {{"attrib:username", "Kim"}}, "Kim")), "")
        << "the player may take the former name Kim again";
}

TEST(BackendServer, TellsNewsUntilTheyHaveBeenHeard)
{
    BackendServer server({.isForDevelopment = true});
    for (const char* name : {"Kim", "Lee"}) Tell(server, std::string("profile/username/") + name + "/new", {}, name);
    Tell(server, "notifications/username/Kim/post",
         {{"msg", "hello"}, {"sender:mode", "username"}, {"sender:id", "Lee"}}, "Lee");
    // The parameter "heard" tells the server up to which message the game has received them. The
    // reply has a field of the same name, with the number to send back next time.
    const auto hear = [&](const std::string& heard) {
        return Ask(server, "notifications/username/Kim" + heard, "Kim")["notifications"];
    };
    // With 0 the game confirms nothing, so the message is told again. This way it isn't lost when
    // an answer doesn't arrive.
    for (const char* when : {"told", "its answer was lost"}) EXPECT_EQ(hear("?heard=0")["msgs"].Count(), 1u) << when;
    // The inner request fetches the number, and the outer one confirms it. After that the message
    // is gone for good, and even a request with 0 no longer brings it back.
    EXPECT_EQ(hear("?heard=" + std::to_string(hear("?heard=0")["heard"].Int64()))["msgs"].Count(), 0u);
    EXPECT_EQ(hear("?heard=0")["msgs"].Count(), 0u);
}
