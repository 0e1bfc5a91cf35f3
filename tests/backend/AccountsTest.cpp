// Whose an account is, and what others learn of its player.
#include "engine/data/Files.h"
#include "engine/data/Sqlite.h"
#include "engine/data/TemporaryFolder.h"
#include "support/ClockAhead.h"
#include "support/servers/ServerCalls.h"
#include "support/servers/Talker.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::HasSubstr;
using testing::Not;

/// Everything that others can be told of players: each question is asked by a stranger.
static std::vector<std::string> AllToldOf(const std::string& player, BackendServer& server)
{
    const std::string path = "username/" + player;
    std::vector<std::string> told;
    const std::string asked[] = {
        "profile/" + path,          "scores/profile/" + path,       "leaderboards/user/" + path + "?lb_id=level",
        "leaderboards?lb_id=level", "leaderboards?lb_id=clans/x11", "lobby/username/Eve/random",
        "groups/clan/list"};
    for (const std::string& question : asked) told.push_back(Ask(server, question, "Eve").Write());
    for (const Form& query : {Form{{"query", "username=" + player}}, {{"query", "level>=0"}}})
        told.push_back(Tell(server, "profile/search", query, "Eve").Write());
    return told;
}

// The values that must stay private contain SECRET or 4711, so one look for these two marks covers
// each answer, whatever its layout is.
TEST(Accounts, TellOthersOnlyWhatTheyMayKnow)
{
    BackendServer server({.isForDevelopment = true});
    Tell(server, "profile/username/Eve/new", {}, "Eve");
    Tell(server, "profile/username/Zoe/new",
         {{"attrib:name", "Zoe"},
          {"attrib:first_name", "SECRET"},
          {"attrib:last_name", "SECRET"},
          {"attrib:extras", "her successes"},
          {"attrib:what a game may add", "SECRET"}},
         "Zoe");
    Tell(server, "scores/profile/username/Zoe/set", {{"level", "7"}, {"x12", "4711"}}, "Zoe");
    Tell(server, "groups/clan/user/username/Zoe/new",
         {{"name", "Oaks"}, {"attributes", R"({"tag":"OAK","what a game may add":"SECRET"})"}}, "Zoe");
    for (const std::string& told : AllToldOf("Zoe", server))
        EXPECT_THAT(told, Not(testing::AnyOf(HasSubstr("SECRET"), HasSubstr("4711"))));
    // Without this, empty answers would pass the check above.
    EXPECT_THAT(Ask(server, "profile/username/Zoe", "Eve").Write(), HasSubstr("her successes"));
    // Zoe has stored SECRET as her first name; a stranger gets her name in its place, so that the
    // field isn't missing for games that read it.
    EXPECT_EQ(Ask(server, "profile/username/Zoe", "Eve")["attribs"]["first_name"].Text(), "Zoe")
        << "games show some players by this";
    // Zoe's own device still gets the private values, which also shows that they were stored at
    // all.
    EXPECT_THAT(Ask(server, "profile/username/Zoe", "Zoe").Write(), HasSubstr("SECRET"));
}

// A search tells a hidden value even if the answer doesn't contain it: who asks for x12>=4000 and
// then for x12>=5000 knows that 4711 lies between. So hidden values mustn't work as a filter or as
// a leaderboard.
TEST(Accounts, AreFoundAndSortedOnlyByWhatOthersMayKnow)
{
    BackendServer server({.isForDevelopment = true});
    for (const char* name : {"Zoe", "Eve"}) Tell(server, std::string("profile/username/") + name + "/new", {}, name);
    Tell(server, "profile/username/Zoe",
         {{"attrib:device_id", "hers"}, {"attrib:name", "Zoe"}, {"attrib:first_name", "Miller"}}, "Zoe");
    Tell(server, "scores/profile/username/Zoe/set", {{"level", "7"}, {"x12", "4711"}}, "Zoe");
    const auto isFoundBy = [&](const char* query) {
        return Tell(server, "profile/search", {{"query", query}}, "Eve")["count"].Int() > 0;
    };
    // These show that the search works. Case doesn't matter for names, a tilde finds a part of the
    // value, and 7 itself counts for level>=7.
    for (const char* open : {"username=zoe", "username~zo", "level>=7"}) EXPECT_TRUE(isFoundBy(open)) << open;
    // "anybody" is the key with a number for the address where somebody plays
    for (const char* secret :
         {"anybody>=0", "x12>=0", "device_id=hers", "device_id~her", "first_name~mill", "joined>=0"})
        EXPECT_FALSE(isFoundBy(secret)) << secret;
    // Hidden values asked for as leaderboards have to look like boards without entries, in each of
    // three ways: the board, Zoe's own place, and the places near hers.
    for (const char* board : {"anybody", "x12", "username~", "device"}) {
        const std::string path = "leaderboards", of = path + "/user/username/Zoe/" + board;
        for (const Json& told : {Ask(server, path + "?lb_id=" + board)["leaderboards"]["score"],
                                 Ask(server, of + "/entry"), Ask(server, of + "/nearby")["leaderboards"]["score"]}) {
            EXPECT_EQ(told["total_entries"].Int(), 0) << board;
            EXPECT_EQ(told["you"].Count(), 0) << board;
        }
    }
    EXPECT_EQ(Ask(server, "leaderboards?lb_id=level")["leaderboards"]["score"]["total_entries"].Int(), 1);
}

/// When a login is refused, a game looks for its player by the id, since the name may have changed. It then plays as
/// whomever it finds, and Mal would get all that it saves.
TEST(Accounts, AreFoundByTheirOwnIdsOnly)
{
    BackendServer server;
    Tell(server, "profile/username/Mal/new", {}, "Mal");
    Tell(server, "profile/username/Zoe/new", {}, "Zoe");
    const std::string zoes = Ask(server, "profile/username/Zoe", "Mal")["vantorix_id"].Text();
    // Mal stores Zoe's id as an attribute with the same name as the search term. The search has to
    // compare with the accounts' real ids, or it would find him, too.
    Tell(server, "profile/username/Mal", {{"attrib:vxid", zoes}}, "Mal");
    const Json found = Tell(server, "profile/search", {{"query", "vxid=" + zoes}}, "Zoe");
    ASSERT_EQ(found["count"].Int(), 1);
    EXPECT_EQ(found["profiles"][0]["attribs"]["username"].Text(), "Zoe");
}

/// Mal calls himself by Zoe's id, which everybody may read, and asks the operator what the servers know of him.
TEST(Accounts, AreNeverMeantByTheirIdInAnothersName)
{
    BackendServer server;
    Tell(server, "profile/username/Zoe/new", {{"attrib:email", "SECRET"}}, "Zoe");
    Tell(server, "profile/username/Mal/new", {}, "Mal");
    const std::string zoes = Ask(server, "profile/username/Zoe", "Mal")["vantorix_id"].Text();
    // An id can't become a username, neither for a new player nor by renaming one, because both
    // would make it ambiguous whom a path means.
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/" + zoes + "/new", {}, "Mal's second")), "E_PROFILE_EXISTS");
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Mal", {{"attrib:username", zoes}}, "Mal")), "E_PROFILE_EXISTS");
    // As a mere display name the id is accepted, but his username is added, with or without the
    // prefix "id:".
    for (const std::string& wanted : {zoes, "id:" + zoes}) {
        Tell(server, "profile/username/Mal", {{"attrib:name", wanted}}, "Mal");
        EXPECT_EQ(Ask(server, "profile/username/Mal", "Zoe")["attribs"]["name"].Text(), wanted + " (Mal)");
    }
    // A bare id isn't taken as one: the operator has to write "id:" before it, so that a name and
    // an id can't be mixed up.
    EXPECT_FALSE(server.TellAbout(zoes));
    EXPECT_THAT(server.TellAbout("id:" + zoes)->Write(), HasSubstr("SECRET")) << "others may be shown as Zoe, too";
}

/// For an evening, Tom can play as Beth on his device. He wants the name to which her friends write.
TEST(Accounts, KeepTheNameThatEverybodyKnows)
{
    BackendServer server;
    double days = 0.0;
    // The clock reads days each time it is asked, so each later assignment moves the servers'
    // time.
    SetClockAhead([&] { return days * 86400.0; });
    Tell(server, "profile/username/Beth/new", {}, "Beth");
    // Beth has had her name for thirty days before she changes it; the names after it last 0.001
    // days each, about 86 seconds.
    days = 30.0;
    std::string name = "Beth";
    for (int i = 0; i < 50; ++i) {
        const std::string next = "other_" + std::to_string(i);
        EXPECT_EQ(ErrorOf(Tell(server, "profile/username/" + name, {{"attrib:username", next}}, "Beth")), "");
        name = next;
        days += 0.001;
    }
    // Beth is the oldest of fifty former names. Keeping just the latest ones would give it away.
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Beth/new", {}, "Tom")), "E_PROFILE_EXISTS");
    int free = 0;
    // other_49 is the current name, so the loop ends before it. Of the 49 earlier ones 30 are free
    // and 19 still reserved, which bounds how many names one player can block.
    for (int i = 0; i < 49; ++i)
        free += ErrorOf(Tell(server, "profile/username/other_" + std::to_string(i) + "/new", {}, "Tom")).empty();
    EXPECT_EQ(free, 30) << "hardly anybody knows these, and he could take as many as he wants";
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/" + name, {{"attrib:username", "Beth"}}, "Beth")), "");
}

/// A game whose save is gone asks for the accounts of its device. Every server that it has ever tried knows the
/// device's id, so Mal may know it, too.
TEST(Accounts, AreFoundedByDevicesOnly)
{
    BackendServer server;
    const Form zoes{{"attrib:device_id", "Zoe's phone"}};
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Zoe/new", zoes, "")), "E_ILLEGAL_LOGIN");
    const std::string mal = "profile/username/Mal", login = mal + "/login";
    Tell(server, mal + "/new", zoes, "Mal");
    // the account's only keys seem to be earlier ones, which the servers forget after some months
    for (const auto& [key, next] : {std::pair("Mal", "Mal's next"), {"Mal's next", "Mal"}}) {
        // The login goes out under one key and announces the next. After the two rounds Mal's key
        // has been replaced and then taken up again, so it's both an earlier key and the current
        // one.
        WebRequest change = WebRequest::PostForm(server.Url("/v1/app/kravix/" + login), {});
        change.headers.Add("Next-Device-Key", next);
        EXPECT_EQ(ErrorOf(Answer(std::move(change), key)), "");
    }
    SetClockAhead([] { return 100 * 86400.0; });
    // Both logins come when the earlier keys are due to be forgotten. If that also removed the
    // current key, the account would have none left, and the next device to ask could take it
    // over.
    Tell(server, login, {}, "Mal");
    Tell(server, login, {}, "");
    EXPECT_EQ(Tell(server, "profile/search", {{"query", "device_id=Zoe's phone"}}, "Zoe")["count"].Int(), 0);
    EXPECT_EQ(ErrorOf(Tell(server, login, {}, "Zoe")), "E_ILLEGAL_LOGIN") << "all that she saves would be his";
}

/// Eve wants to look like Zoe, who leads the alliance.
TEST(Accounts, NeverLookLikeAnotherPlayers)
{
    BackendServer server;
    Tell(server, "profile/username/Zoe/new", {{"attrib:name", "Zoe"}}, "Zoe");
    const auto error = [&](const std::string& name) {
        return ErrorOf(Tell(server, "profile/username/" + Encoding::ToUrl(name) + "/new", {}, "Eve"));
    };
    // Each mixes or replaces Latin letters with lookalikes from elsewhere in Unicode. They are
    // refused as names that can't be used, with another error than the Greek name below, which
    // counts as taken.
    for (const char* mixed : {"Zоe", "Zօe", "Zⲟe", "Zᴏe", "Ｚｏｅ", "𝐙𝐨𝐞"})
        EXPECT_EQ(error(mixed), "E_PROFILE_NAME") << mixed;
    EXPECT_EQ(error("ΖΟΕ"), "E_PROFILE_EXISTS") << "in Greek letters";
    EXPECT_EQ(error("Зоя"), "");
    // This also creates the profile that shownAs changes below.
    EXPECT_EQ(error("Eve"), "");
    const auto shownAs = [&](const std::string& wanted) {
        Tell(server, "profile/username/Eve", {{"attrib:name", wanted}, {"attrib:display_name", "FirstName"}}, "Eve");
        return Ask(server, "profile/username/Eve", "Zoe")["attribs"]["name"].Text();
    };
    EXPECT_EQ(shownAs("Queen Eve"), "Queen Eve");
    // Case, a space at the end, a lookalike letter and an invisible character make no difference
    // to the eye, so her username is added to each.
    for (const char* same : {"Zoe", "zoe ", "Zоe", "Zoe\u3164"}) EXPECT_EQ(shownAs(same), std::string(same) + " (Eve)");
    EXPECT_EQ(Ask(server, "profile/username/Zoe", "Eve")["attribs"]["name"].Text(), "Zoe");

    Tell(server, "profile/username/Zoe", {{"attrib:username", "Joy"}, {"attrib:name", "Joy"}}, "Zoe");
    EXPECT_EQ(shownAs("Zoe"), "Zoe (Eve)") << "her friends remember her by that name";
    ASSERT_TRUE(server.Forget("Joy"));
    EXPECT_EQ(shownAs("Joy"), "Joy (Eve)");
}

namespace {

/// Signs in through the browser's page as a game does, and lets the device use the account's player.
class AccountsWithPasswords : public testing::Test
{
protected:
    /// Returns the token; empty if the password isn't accepted. `fields`: further fields of the page's form.
    std::string TokenFor(const std::string& name, const std::string& password, const Form& fields = {})
    {
        // The server also plays the game's return address, and records the requests to it.
        server.On("/back", StandInReply{});
        // The page gets only the SHA-256 hash of the verifier. The verifier itself follows with
        // the code, which proves that both requests come from the same device.
        const std::string verifier = "what only this device knows", back = server.Url("/back");
        Form form{{"login", name}, {"password", password}};
        form.insert(form.end(), fields.begin(), fields.end());
        // A test may sign in many times, so a new request to /back, and not its mere presence,
        // tells whether the password was accepted.
        const size_t before = server.Requests("/back").size();
        page =
            WebRequest::PostForm(
                server.Url("/social/authorize?response_type=code&client_id=kravix&state=a&code_challenge_method=S256&"
                           "code_challenge=" +
                           Encoding::ToUrlBase64(Digest::Sha256(verifier)) + "&redirect_uri=" + Encoding::ToUrl(back)),
                form)
                .SendAndWait()
                .body;
        // No redirect came: the page was shown again, and its text stays in page for the tests.
        if (server.Requests("/back").size() == before) return {};
        // Relies on the code being the first field that the redirect carries.
        code = server.Requests("/back").back().Fields()[0].second;
        return Answer(WebRequest::PostForm(server.Url("/social/token"), {{"code", code},
                                                                         {"code_verifier", verifier},
                                                                         {"redirect_uri", back},
                                                                         {"client_id", "kravix"}}))["access_token"]
            .Text();
    }
    std::string IdOf(const std::string& token)
    {
        WebRequest who = WebRequest::Get(server.Url("/social/me"));
        who.headers.Add("Authorization", "Bearer " + token);
        return Answer(std::move(who))["id"].Text();
    }
    /// Whether the device may use the token's account from now on.
    bool Opens(const std::string& token, const std::string& device)
    {
        // Not a mere question: on success the servers remember that this device has shown the
        // account's token. The path holds Zoe's account, so tokens of other accounts need a
        // request of their own.
        return ErrorOf(Tell(server, "social/graph/fb/" + zoes + "/token", {{"token", token}}, device)).empty();
    }
    bool MayPlayAsZoe(const std::string& device)
    {
        // Crediting the wallet needs the right to play as Zoe, so the error, or its absence,
        // answers the question.
        return ErrorOf(Tell(server, "wallet/username/Zoe/credit", {{"currency_1", "1"}}, device)).empty();
    }
    /// Signs in on the device with an account, and links Zoe's player to it.
    bool LinksZoeTo(const std::string& name, const std::string& password, const std::string& device)
    {
        // Needs the right password. Otherwise the account would be empty, and the last request
        // would unlink Zoe's player instead of linking it.
        const std::string token = TokenFor(name, password), account = IdOf(token);
        // The device has to show the token first, as the servers don't accept a link to an account
        // that it hasn't proved.
        Tell(server, "social/graph/fb/" + account + "/token", {{"token", token}}, device);
        return ErrorOf(Tell(server, "profile/username/Zoe", {{"attrib:fbid", account}}, device)).empty();
    }
    void SetUp() override
    {
        Tell(server, "profile/username/Zoe/new", {}, "phone");
        // Nobody has this name yet. Without the field "new" in the form, the first sign-in founds
        // the account with the password that is given.
        const std::string token = TokenFor("Zoe Miller", old);
        zoes = IdOf(token);
        EXPECT_TRUE(Opens(token, "phone"));
        EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Zoe", {{"attrib:fbid", zoes}}, "phone")), "");
    }

    static constexpr const char *old = "correct horse", *next = "battery staple";
    BackendServer server{{.isForDevelopment = true}}; // these also let players delete attributes
    std::string zoes, page, code;
};

}

// A new password has to cut off what the old one gave: devices that were let in, tokens that were
// issued, and proofs that a device has shown.
TEST_F(AccountsWithPasswords, LoseWhatTheOldPasswordHasOpenedWithANewOne)
{
    const std::string stolen = TokenFor("Zoe Miller", old);
    EXPECT_TRUE(Opens(stolen, "thief's"));
    EXPECT_TRUE(MayPlayAsZoe("thief's"));
    EXPECT_TRUE(MayPlayAsZoe("phone"));

    EXPECT_EQ(TokenFor("Zoe Miller", "guessed it", {{"new", next}, {"again", next}}), "");
    EXPECT_EQ(TokenFor("Zoe Miller", old, {{"new", next}, {"again", "battery stable"}}), "");
    EXPECT_TRUE(MayPlayAsZoe("thief's")) << "the password is still the old one";
    const std::string token = TokenFor("Zoe Miller", old, {{"new", next}, {"again", next}});
    // The phone, too, has to show a token of the new password before it may play again.
    EXPECT_TRUE(Opens(token, "phone"));
    EXPECT_TRUE(MayPlayAsZoe("phone"));
    EXPECT_FALSE(MayPlayAsZoe("thief's"));
    EXPECT_FALSE(Opens(stolen, "thief's"));
    EXPECT_EQ(IdOf(stolen), "");
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Mal/new", {{"attrib:fbid", zoes}}, "thief's")), "E_INVALID_TOKEN")
        << "the device's earlier proof";
    EXPECT_EQ(TokenFor("Zoe Miller", old), "");
    EXPECT_TRUE(
        Tell(server, "profile/username/Zoe/login", {}, "thief's")["error"]["extra_data"]["has_new_password"].Bool())
        << "on Zoe's own second device, the game says why she has to sign in again";
    EXPECT_FALSE(Tell(server, "profile/username/Zoe/login", {}, "x")["error"]["extra_data"].Has("has_new_password"));
}

/// A thief knows the old password, and wants to keep Zoe's progress when she changes it.
TEST_F(AccountsWithPasswords, CantBeHiddenFromTheirNextPassword)
{
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old), "thief's"));
    const std::string zoe = "profile/username/Zoe";
    // Tries several ways to blur the trace: deleting the link, emptying it together with the note
    // of the former account, and emptying or deleting that note alone. The servers have to
    // remember by themselves that Zoe's account belongs to this player.
    Tell(server, zoe + "/attribs/delete", {{"attrib", "fbid"}}, "thief's");
    Tell(server, zoe, {{"attrib:fbid", ""}, {"attrib:former_fbid", ""}}, "thief's");
    Tell(server, zoe, {{"attrib:former_fbid", ""}}, "thief's");
    Tell(server, zoe + "/attribs/delete", {{"attrib", "former_fbid"}}, "thief's");
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old, {{"new", next}, {"again", next}}), "phone"));
    EXPECT_TRUE(MayPlayAsZoe("phone"));
    EXPECT_FALSE(MayPlayAsZoe("thief's"));
}

/// Zoe signs out on her phone, and plays on there and on a laptop. Her tablet, where she has begun anew, is linked to
/// the same account. Later she sells the phone.
TEST_F(AccountsWithPasswords, OpenAllTheirPlayersAgainAfterANewPassword)
{
    int days = 0;
    SetClockAhead([&] { return days * 86400.0; });
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old), "laptop"));
    days = 2;
    // From here on Zoe's player is linked to no account; her account is just a former one. It
    // still has to lead to her.
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Zoe", {{"attrib:fbid", ""}}, "phone")), "");
    Tell(server, "profile/username/Zoe2/new", {}, "tablet");
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old), "tablet"));
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Zoe2", {{"attrib:fbid", zoes}}, "tablet")), "");
    const std::string second = "correct again";
    // The password goes from old to second and then to next. The laptop is let in again after the
    // first change, so the second round shows that a renewed permission ends as well.
    for (const auto& [before, chosen] : {std::pair<std::string, std::string>(old, second), {second, next}}) {
        const std::string token = TokenFor("Zoe Miller", before, {{"new", chosen}, {"again", chosen}});
        for (const char* device : {"phone", "laptop"}) EXPECT_FALSE(MayPlayAsZoe(device)) << device;
        // The account now has Zoe2 as its linked player, and nevertheless opens Zoe.
        EXPECT_TRUE(Opens(token, "laptop"));
        EXPECT_TRUE(MayPlayAsZoe("laptop"));
    }
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", next), "phone")) << "it wasn't sold after all";
    EXPECT_TRUE(MayPlayAsZoe("phone"));
}

/// Ben has signed in on Zoe's phone for a minute, and has a player of his own at home.
TEST_F(AccountsWithPasswords, OfFriendsNeitherOpenThePlayerNorEndTheOwnDevices)
{
    const std::string secret = "a friend's secret";
    Tell(server, "profile/username/Mia/new", {}, "Mia's phone");
    const std::string bens = TokenFor("Ben Miller", secret), ben = IdOf(bens);
    const auto opens = [&](const std::string& token, const std::string& device) {
        return ErrorOf(Tell(server, "social/graph/fb/" + ben + "/token", {{"token", token}}, device)).empty();
    };
    const auto mayPlayAsMia = [&](const std::string& device) {
        return ErrorOf(Tell(server, "wallet/username/Mia/credit", {{"currency_1", "1"}}, device)).empty();
    };
    ASSERT_TRUE(opens(bens, "Mia's phone"));
    for (const std::string& account : {ben, std::string()})
        EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Mia", {{"attrib:fbid", account}}, "Mia's phone")), "");
    ASSERT_TRUE(opens(bens, "Ben's"));
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Ben/new", {{"attrib:fbid", ben}}, "Ben's")), "");
    // The tablet has shown Ben's token, which mustn't be enough for a player to whom his account
    // was linked for a moment.
    ASSERT_TRUE(opens(bens, "Ben's tablet"));
    EXPECT_FALSE(mayPlayAsMia("Ben's tablet"));
    EXPECT_FALSE(server.GiveNewPassword("Mia")) << "she would get Ben's account";
    // Ben's new password ends the permissions that his old one gave, but Mia's phone had its own
    // before he came.
    EXPECT_NE(TokenFor("Ben Miller", secret, {{"new", next}, {"again", next}}), "");
    EXPECT_TRUE(mayPlayAsMia("Mia's phone"));
    EXPECT_FALSE(mayPlayAsMia("Ben's"));
}

/// A friend signs in on Zoe's phone with an account of his own, and the game asks whether he continues as Zoe. He
/// presses the wrong button.
TEST_F(AccountsWithPasswords, LeadTheirOwnersBackToAPlayerWhomAFriendHasTaken)
{
    const std::string bens = IdOf(TokenFor("Ben Miller", "a friend's secret"));
    // Signs in as Zoe on the new phone or as Ben on the old one, links her player to that account,
    // and returns whether the servers have stored the link. The clock still calls its function
    // after link has returned, so days is copied.
    const auto link = [&](const std::string& account, int days) {
        SetClockAhead([days] { return days * 86400.0; });
        const bool isZoes = account == zoes;
        const std::string token = TokenFor(isZoes ? "Zoe Miller" : "Ben Miller", isZoes ? old : "a friend's secret");
        Tell(server, "social/graph/fb/" + account + "/token", {{"token", token}}, isZoes ? "new phone" : "phone");
        Tell(server, "profile/username/Zoe", {{"attrib:fbid", account}}, isZoes ? "new phone" : "phone");
        return server.Player("Zoe")["attribs"]["fbid"].Text() == account;
    };
    const auto formers = [&] { return server.Player("Zoe")["attribs"]["former_fbid"].Text(); };
    // Ben's link replaces Zoe's, and hers becomes the former one. Linking his again changes
    // nothing about that.
    EXPECT_TRUE(link(bens, 2));
    EXPECT_EQ(formers(), zoes);
    EXPECT_TRUE(link(bens, 2));
    EXPECT_TRUE(link(zoes, 2)) << "she finds herself on a new phone";
    EXPECT_EQ(formers(), "") << "he had her for minutes";

    // This time Ben's link lasts from day 3 to day 5, long enough to be remembered as a former
    // one, unlike the one that was replaced on the same day.
    EXPECT_TRUE(link(bens, 3));
    EXPECT_TRUE(link(zoes, 5));
    EXPECT_EQ(formers(), bens);
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old, {{"new", next}, {"again", next}}), "new phone"));
    EXPECT_EQ(formers(), "") << "a new password ends what other accounts open, too";
    EXPECT_FALSE(MayPlayAsZoe("phone"));
}

/// The friend has pressed the wrong button, and later chooses a new password for himself.
TEST_F(AccountsWithPasswords, StayTheOwnersWhateverAFriendDoesWithHisOwn)
{
    const std::string secrets[] = {"a friend's secret", "a friend's second", "a friend's third"};
    double hours = 1.0;
    SetClockAhead([&] { return hours * 3600.0; });
    for (const int visit : {0, 1}) {
        SCOPED_TRACE(visit == 0 ? "on Zoe's first day" : "after a month");
        EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Zoe", {{"attrib:fbid", ""}}, "phone")), "");
        ASSERT_TRUE(LinksZoeTo("Ben Miller", secrets[visit], "phone"));
        // Half an hour passes between Ben's link and his new password. The second visit starts at
        // 1 + 0.5 + 720 = 721.5 hours, about a month later.
        hours += 0.5;
        const std::string &chosen = secrets[visit + 1], laptop = "laptop " + chosen;
        EXPECT_NE(TokenFor("Ben Miller", secrets[visit], {{"new", chosen}, {"again", chosen}}), "");
        EXPECT_TRUE(MayPlayAsZoe("phone"));
        // The token is accepted in both rounds, but on the first day it doesn't open Zoe's player:
        // her account was linked for an hour or so, too short to tell the owner from a guest.
        // After a month it does.
        EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old), laptop));
        EXPECT_EQ(MayPlayAsZoe(laptop), visit == 1) << "she might be the guest";
        // On the phone, which may still play as Zoe, she can link her account again; then the same
        // sign-in on the laptop opens the player.
        if (visit == 0) EXPECT_TRUE(LinksZoeTo("Zoe Miller", old, "phone"));
        EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old), laptop));
        EXPECT_TRUE(MayPlayAsZoe(laptop));
        hours += 30 * 24;
    }
    EXPECT_THAT(server.GiveNewPassword("Zoe").Error(), HasSubstr(R"("Zoe/Zoe Miller", "Zoe/Ben Miller")"))
        << "Ben would lose his password if the servers were wrong";
    EXPECT_EQ(server.GiveNewPassword("Zoe/Zoe Miller")->name, "Zoe Miller");
}

/// Zoe doesn't notice for a month what a friend has done on her first day.
TEST_F(AccountsWithPasswords, StayTheOwnersHoweverLongAFriendsIsThere)
{
    const std::string secret = "a friend's secret", second = "a friend's second";
    double days = 0.0;
    SetClockAhead([&] { return days * 86400.0; });
    ASSERT_TRUE(LinksZoeTo("Ben Miller", secret, "phone"));
    days = 30.0;
    // Ben's account has been linked for thirty days by now and Zoe's for moments only, so the
    // length of time alone can't decide whose player it is.
    EXPECT_NE(TokenFor("Ben Miller", secret, {{"new", second}, {"again", second}}), "");
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old), "phone"));
    EXPECT_TRUE(MayPlayAsZoe("phone")) << "there she gets in again";
    EXPECT_TRUE(LinksZoeTo("Zoe Miller", old, "phone"));
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old), "tablet"));
    EXPECT_TRUE(MayPlayAsZoe("tablet"));
    EXPECT_NE(TokenFor("Zoe Miller", old, {{"new", next}, {"again", next}}), "");
    for (const char* device : {"phone", "tablet"}) EXPECT_FALSE(MayPlayAsZoe(device)) << "a thief may have it";
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", next), "phone"));
    EXPECT_TRUE(MayPlayAsZoe("phone"));
    EXPECT_THAT(server.TellAbout("Zoe")->Write(),
                testing::AllOf(HasSubstr("Zoe Miller"), Not(HasSubstr("Ben Miller"))));
    ASSERT_TRUE(server.Forget("Zoe"));
    // The empty field "new" keeps the page from founding an account for an unknown name. Without
    // it, the second call would get a token for a fresh account, although Zoe's is gone.
    EXPECT_NE(TokenFor("Ben Miller", second, {{"new", ""}}), "") << "his password is still there";
    EXPECT_EQ(TokenFor("Zoe Miller", next, {{"new", ""}}), "");
}

/// Ben has seen the game on Mia's phone for an evening, before she had an account. She plays there for months.
TEST_F(AccountsWithPasswords, OpenNothingToAGuestWhoCameBeforeTheOwner)
{
    const std::string mia = "profile/username/Mia", secret = "a friend's secret", second = "a friend's second";
    double days = 0.0;
    SetClockAhead([&] { return days * 86400.0; });
    const auto mayPlayAsMia = [&](const std::string& device) {
        return ErrorOf(Tell(server, "wallet/username/Mia/credit", {{"currency_1", "1"}}, device)).empty();
    };
    const auto signIn = [&](const char* name, const std::string& password, const std::string& device) {
        const std::string token = TokenFor(name, password), account = IdOf(token);
        Tell(server, "social/graph/fb/" + account + "/token", {{"token", token}}, device);
        return account;
    };
    Tell(server, mia + "/new", {}, "Mia's");
    const std::string ben = signIn("Ben Miller", secret, "Mia's");
    for (const std::string& account : {ben, std::string()}) Tell(server, mia, {{"attrib:fbid", account}}, "Mia's");
    days = 1.0;
    EXPECT_EQ(ErrorOf(Tell(server, mia + "/login", {}, "Mia's")), "");
    signIn("Ben Miller", secret, "Ben's tablet");
    EXPECT_FALSE(mayPlayAsMia("Ben's tablet")) << "she has no account yet, and plays on";
    // Her first account comes a day after Ben's, so being the first one linked doesn't make an
    // account the owner's.
    const std::string miller = signIn("Mia Miller", old, "Mia's");
    EXPECT_EQ(ErrorOf(Tell(server, mia, {{"attrib:fbid", miller}}, "Mia's")), "");
    days = 200.0;
    signIn("Ben Miller", secret, "Ben's");
    EXPECT_FALSE(mayPlayAsMia("Ben's"));
    EXPECT_NE(TokenFor("Ben Miller", secret, {{"new", second}, {"again", second}}), "");
    EXPECT_TRUE(mayPlayAsMia("Mia's"));
    signIn("Mia Miller", old, "Mia's laptop");
    EXPECT_TRUE(mayPlayAsMia("Mia's laptop"));
}

/// A thief's device says that its key replaces another one, to be no longer known as let in by Zoe's account.
TEST_F(AccountsWithPasswords, StillEndTheThiefsDeviceAfterItHasChangedItsKey)
{
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old), "thief's"));
    // The login comes under the key "unknown" and names as its next key one that Zoe's account has
    // already let in. The servers accept it, but have to keep in mind how that key got its
    // permission.
    WebRequest login = WebRequest::PostForm(server.Url("/v1/app/kravix/profile/username/Zoe/login"), {});
    login.headers.Add("Next-Device-Key", "thief's");
    EXPECT_EQ(ErrorOf(Answer(std::move(login), "unknown")), "");
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old, {{"new", next}, {"again", next}}), "phone"));
    EXPECT_FALSE(MayPlayAsZoe("thief's"));
}

/// Zoe has once signed in on Mia's phone. Later, Mia asks the operator for help, and names Zoe's account.
TEST_F(AccountsWithPasswords, AreNeverGivenToSomebodyElse)
{
    const std::string mia = "profile/username/Mia";
    Tell(server, mia + "/new", {}, "Mia's");
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old), "Mia's"));
    Tell(server, "profile/username/Zoe", {{"attrib:fbid", ""}}, "Mia's");
    // Links Mia's player to Zoe's account for a moment. It leaves a trace, which mustn't suffice
    // for a claim to the account.
    for (const std::string& account : {zoes, std::string()}) Tell(server, mia, {{"attrib:fbid", account}}, "Mia's");
    EXPECT_FALSE(server.GiveNewPassword("Mia/Zoe Miller"));
    EXPECT_NE(TokenFor("Zoe Miller", old), "");
    // The name isn't taken, so an account is founded for Mia with a password for one use. If the
    // call failed, both values would be empty and the checks would report it.
    const auto [once, name] = server.GiveNewPassword("Mia/Mia of the Hills").ValueOr({});
    EXPECT_EQ(name, "Mia of the Hills") << "an account of her own";
    EXPECT_NE(TokenFor("Mia of the Hills", once, {{"new", next}, {"again", next}}), "");
}

/// Ben has signed in on Mia's phone before she had an account of her own.
TEST_F(AccountsWithPasswords, AreTheOwnersIfTheOperatorSaysSo)
{
    const std::string mia = "profile/username/Mia", phone = "Mia's phone";
    Tell(server, mia + "/new", {}, phone);
    const auto link = [&](const std::string& who) {
        return ErrorOf(Tell(server, mia, {{"attrib:fbid", SignInAs(server, who, phone)}}, phone));
    };
    // Both accounts have now been linked to Mia's player within moments, so the servers can't tell
    // which is hers, and the operator has to name one.
    for (const char* who : {"Ben Miller", "Mia Miller"}) EXPECT_EQ(link(who), "");
    EXPECT_FALSE(server.GiveNewPassword("Mia"));
    EXPECT_EQ(link("Mia Miller"), "") << "nothing has changed yet";
    // Case doesn't matter in the name that the operator types. The choice also settles the
    // question, so the next call needs no account's name.
    EXPECT_EQ(server.GiveNewPassword("Mia/mia miller")->name, "Mia Miller");
    EXPECT_EQ(server.GiveNewPassword("Mia")->name, "Mia Miller") << "Ben's leads to her no more";
}

/// Mal knows Zoe's password, and links an account of his own to her player.
TEST_F(AccountsWithPasswords, CantBecomeAThievesByWaiting)
{
    const std::string secret = "a thief's secret", second = "a thief's second";
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old), "thief's"));
    EXPECT_TRUE(LinksZoeTo("Mal Miller", secret, "thief's"));
    // This device gets in by Mal's account alone, the other one also by Zoe's; both have to lose
    // access in the end.
    EXPECT_TRUE(LinksZoeTo("Mal Miller", secret, "thief's tablet"));
    // The empty name just unlinks; the second round unlinks once more and then links Mal's account
    // anew, so that it stands there for the sixty days that follow.
    for (const char* account : {"", "Mal Miller"}) {
        Tell(server, "profile/username/Zoe", {{"attrib:fbid", ""}}, "thief's tablet");
        if (*account) EXPECT_TRUE(LinksZoeTo(account, secret, "thief's tablet"));
    }
    SetClockAhead([] { return 60 * 86400.0; });
    EXPECT_NE(TokenFor("Mal Miller", secret, {{"new", second}, {"again", second}}), "");
    EXPECT_TRUE(MayPlayAsZoe("phone"));
    EXPECT_TRUE(LinksZoeTo("Mal Miller", second, "thief's tablet"));
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old, {{"new", next}, {"again", next}}), "phone"));
    EXPECT_TRUE(MayPlayAsZoe("phone"));
    EXPECT_FALSE(MayPlayAsZoe("thief's"));
    // Mal's password is right, so the sign-in works; it's the link to Zoe that is refused now.
    EXPECT_FALSE(LinksZoeTo("Mal Miller", second, "thief's tablet"));
}

// The operator's password is good for one thing, choosing a new one, and giving it ends what the
// old password opened.
TEST_F(AccountsWithPasswords, OpenToNobodyWithoutTheOperatorsPassword)
{
    const auto [once, name] = server.GiveNewPassword("Zoe").ValueOr({});
    EXPECT_EQ(name, "Zoe Miller");
    EXPECT_FALSE(MayPlayAsZoe("phone")) << "a thief may have used it";
    for (const char* guessed : {old, "mallory was here"}) EXPECT_EQ(TokenFor("Zoe Miller", guessed), "");
    EXPECT_EQ(TokenFor("Zoe Miller", once), "") << "it is only for choosing a new one";
    EXPECT_THAT(page, HasSubstr("works only once"));
    EXPECT_EQ(TokenFor("Zoe Miller", once, {{"new", once}, {"again", once}}), "");
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", once, {{"new", next}, {"again", next}}), "phone"));
    EXPECT_TRUE(MayPlayAsZoe("phone"));
    EXPECT_EQ(TokenFor("Zoe Miller", once, {{"new", old}, {"again", old}}), "");
    EXPECT_NE(TokenFor("Zoe Miller", next), "");
    EXPECT_FALSE(server.GiveNewPassword("Nobody")) << "there is nobody to give one to";
}

/// Mal takes a name that others would like to have, and never plays.
TEST_F(AccountsWithPasswords, AreFreeAgainIfNobodyPlaysWithThem)
{
    double days = 0.0;
    SetClockAhead([&] { return days * 86400.0; });
    const std::string mals = "what only Mal knows";
    // The first sign-in founds the account, the second one sets a password that nobody else knows.
    // No player is ever linked to it.
    EXPECT_NE(TokenFor("Mia", old), "");
    EXPECT_NE(TokenFor("Mia", old, {{"new", mals}, {"again", mals}}), "");
    days = 30.0;
    EXPECT_NE(TokenFor("somebody", old), "");
    // A free name would be founded with whatever password is given, so an empty token shows that
    // the name is still taken.
    EXPECT_EQ(TokenFor("Mia", next), "") << "games remember the account for 60 days, and may still begin to use it";
    for (const int later : {61, 70}) {
        days = later;
        EXPECT_NE(TokenFor("newcomer " + std::to_string(later), old), "");
    }
    EXPECT_NE(TokenFor("Mia", next), "");
    // Zoe's account has been used as little by now, but a player is linked to it. The wrong
    // password is refused and the old one works, so it's still the same account.
    EXPECT_EQ(TokenFor("Zoe Miller", next), "");
    EXPECT_NE(TokenFor("Zoe Miller", old), "");
}

/// The page sends the field "new" even if it is empty. So who mistypes the name doesn't get another account unasked.
TEST_F(AccountsWithPasswords, AreOnlyFoundedOnThePageByWhoTypesThePasswordTwice)
{
    EXPECT_EQ(TokenFor("Zoe <Muller>", old, {{"new", ""}}), "");
    EXPECT_THAT(page, testing::AllOf(HasSubstr("Nobody has this name yet"), HasSubstr("Zoe &lt;Muller&gt;")));
    EXPECT_EQ(TokenFor("Zoe Muller", "", {{"new", next}, {"again", "something"}}), "");
    EXPECT_NE(TokenFor("Zoe Muller", "", {{"new", next}, {"again", next}}), "");
    EXPECT_NE(TokenFor("Zoe Muller", next, {{"new", ""}}), "");
}

/// Over a slow connection, a double click sends the page's form twice, and the browser shows the second answer.
TEST_F(AccountsWithPasswords, AreOpenedByAFormThatIsSentTwice)
{
    for (const int sent : {1, 2}) {
        // In the second round the account exists already, and in the line below the old password
        // is no longer valid. Both forms still succeed, as the password they choose is the current
        // one.
        EXPECT_NE(TokenFor("Zoe Muller", "", {{"new", old}, {"again", old}}), "") << sent;
        EXPECT_NE(TokenFor("Zoe Miller", old, {{"new", next}, {"again", next}}), "") << sent;
    }
    EXPECT_EQ(TokenFor("Zoe Miller", old), "");
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", next), "phone"));
}

/// Zoe's sister Elm plays on the same phone, and has once signed in with Zoe's account.
TEST_F(AccountsWithPasswords, StayWholeWhenTheOperatorForgetsASister)
{
    const std::string elm = "profile/username/Elm", zoe = "profile/username/Zoe";
    // The account goes from Zoe to Elm and back, all on one phone, so both players have been
    // linked to it.
    Tell(server, zoe, {{"attrib:fbid", ""}}, "phone");
    Tell(server, elm + "/new", {{"attrib:fbid", zoes}}, "phone");
    Tell(server, elm, {{"attrib:fbid", ""}}, "phone");
    Tell(server, zoe, {{"attrib:fbid", zoes}}, "phone");
    EXPECT_THAT(server.TellAbout("Elm")->Write(), Not(HasSubstr("zoe.miller")));
    EXPECT_THAT(server.TellAbout("Zoe")->Write(), HasSubstr("zoe.miller"));
    ASSERT_TRUE(server.Forget("Elm"));
    EXPECT_TRUE(Opens(TokenFor("Zoe Miller", old), "tablet"));
    EXPECT_TRUE(MayPlayAsZoe("tablet"));
}

namespace {

/// Zoe plays with Ben, talks, and leaves traces in documents of many kinds. All that she writes begins with "SAID".
class KnownPlayer : public testing::Test
{
protected:
    // GoogleTest's ASSERT macros can't be used in a constructor, so failures here are reported
    // with EXPECT and the setup goes on.
    KnownPlayer()
    {
        EXPECT_TRUE(server.OpenChat());
        Tell(server, "profile/username/Zoe/new", {{"attrib:device_id", "SAID device"}}, "Zoe");
        for (const char* name : {"Ben", "Cleo"})
            Tell(server, std::string("profile/username/") + name + "/new", {}, name);
        Tell(server, "profile/username/Zoe", {{"attrib:fbid", SignInAs(server, "Zoe Miller", "Zoe")}}, "Zoe");
        const std::string clan =
            Tell(server, "groups/clan/user/username/Ben/new", {{"name", "Oaks"}}, "Ben")["clan"]["id"].Text();
        const std::string its = "groups/clan/" + clan;
        for (const char* name : {"Cleo", "Zoe"})
            EXPECT_EQ(ErrorOf(Tell(server, its + "/user/username/" + name + "/join", {}, name)), "");
        // Such keys end in the player's name in lower case. The second one merely begins like
        // Zoe's, and has to survive when she is forgotten.
        Tell(server, its,
             {{"attributes", R"({"_custom_stats_zoe":"SAID gifts","_custom_stats_zoe_2":"gifts of another Zoe"})"}},
             "Ben");
        Tell(server, its + "/activities",
             {{"type", "CLAN_CUSTOM_MSG"}, {"extra_data", R"({"msg":"SAID in the feed"})"}}, "Zoe");
        Form shared = SaveOf(R"([{"key":"PERFRWD::note","value":"SAID to all members"}])");
        Tell(server, "storage/" + its + "/latestVersion", shared, "Zoe");
        // Zoe writes into Ben's storage, so part of what she said lies in a document that isn't
        // hers. Ben's own save follows with another key and leaves her entry there.
        Tell(server, "storage/username/Ben/latest",
             SaveOf(R"([{"key":"#OLH#|#Private|0|Zoe|1","value":"SAID while Ben was away"}])"), "Zoe");
        Tell(server, "storage/username/Ben/latest", SaveOf(R"([{"key":"gameData","value":"Ben's, with |Zoe| in it"}])"),
             "Ben");
        Tell(server, "storage/username/Zoe/latest", SaveOf(R"([{"key":"gameData","value":"SAID save"}])"), "Zoe");
        Tell(server, "invites/username/Zoe/send", {{"to", R"([{"mode":"email","id":"SAID@people.example"}])"}}, "Zoe");
        Tell(server, "social/graph/username/Zoe/friend_requests", {{"friends", R"([{"mode":"username","id":"Ben"}])"}},
             "Zoe");
        Tell(server, "notifications/username/Ben/post",
             {{"sender:mode", "username"}, {"sender:id", "Zoe"}, {"msg", "SAID"}}, "Zoe");
        Tell(server, "session/username/Zoe/new_completed",
             {{"oppn:mode", "username"}, {"oppn:id", "Ben"}, {"result", "win"}, {"custom:a", "SAID"}}, "Zoe");
        // Zoe's name between bars in a match of others is no trace of her. It has to stay.
        Tell(server, "session/username/Cleo/new_completed",
             {{"oppn:mode", "username"}, {"oppn:id", "Ben"}, {"result", "win"}, {"custom:a", "7||Zoe|Ben met Cleo"}},
             "Cleo");
        Talker zoe(server, "Zoe", "Zoe"), ben(server, "Ben", "Ben");
        for (Talker* each : {&zoe, &ben}) each->Say("JOIN #" + clan);
        // In IRC, 366 ends the list of a channel's members. Waiting for it makes sure that both
        // have joined before somebody speaks; otherwise Ben could miss the line to the clan.
        EXPECT_TRUE(zoe.Hears(" 366 ") && ben.Hears(" 366 "));
        for (const std::string& to : {"#" + clan, std::string("user-Ben-")})
            zoe.Say("PRIVMSG " + to + " :<>>-1<:|:>SAID-<<>");
        // Asked twice because Zoe has sent two lines, one to the clan and one to Ben alone.
        EXPECT_TRUE(ben.Hears("SAID") && ben.Hears("SAID"));
        ben.Say("PRIVMSG #" + clan + " :<>>-2<:|:>Hi Zoe, says Ben-<<>");
        EXPECT_TRUE(zoe.Hears("says Ben"));
    }
    /// Everything in the database, as its kind, id and text.
    std::string AllStored() const
    {
        std::string all;
        // Reads the file directly, past the servers' own answers, so that leftovers show which no
        // request would return.
        Result<Sqlite> database = Sqlite::Open(folder / "data/servers.db");
        const Result<Sqlite::Rows> rows = database->Run("select kind, id, text from documents");
        for (const Sqlite::Row& row : *rows) all += row[0].Text() + " " + row[1].Text() + " " + row[2].Text() + "\n";
        return all;
    }

    // The folder has to be declared before the server, which gets its path. It's also destroyed
    // after it, so the database isn't removed while it is in use.
    TemporaryFolder folder;
    BackendServer server{{.folder = folder / "data", .isForDevelopment = true}};
};

}

TEST_F(KnownPlayer, IsToldEverythingAndForgottenOnRequest)
{
    const std::string log = folder / "server.log", bens = "2027-01-02 12:00:00 Ben  Wallet\n";
    ASSERT_TRUE(
        Files::Write(log, "2027-01-02 12:00:00 Zoe  Wallet\n" + bens + "2027-01-02 12:00:00 Ben/Zoe  Wallet\n"));
    // Read before Zoe is forgotten, since afterwards nobody could say which ids to look for.
    const std::string id = server.Player("Zoe")["vantorix_id"].Text(),
                      account = server.Player("Zoe")["attribs"]["fbid"].Text();
    const std::string told = server.TellAbout("Zoe")->Write();
    for (const char* said :
         {"in the feed", "to all members", "while Ben was away", "save", "gifts", "@people.example", "device", "-<<>"})
        EXPECT_THAT(told, HasSubstr(std::string("SAID") + (*said == '@' || *said == '-' ? "" : " ") + said));
    EXPECT_THAT(told, HasSubstr("Ben/Zoe  Wallet"));
    Tell(server, "profile/username/Cleo", {{"attrib:name", "Zoe"}}, "Cleo");
    EXPECT_FALSE(server.TellAbout("Cleo")->Has("log")) << "she only wants to be called so, too";
    for (const char* others : {"says Ben", "another Zoe", "Ben met Cleo"}) EXPECT_THAT(told, Not(HasSubstr(others)));
    EXPECT_FALSE(server.TellAbout("Zoey"));

    ASSERT_TRUE(server.Forget("Zoe"));
    const std::string left = AllStored();
    for (const std::string& mark :
         {std::string("SAID"), id, account, std::string("username-Zoe@"), std::string(R"("username":"Zoe")")})
        EXPECT_THAT(left, Not(HasSubstr(mark)));
    for (const char* others : {"says Ben", "Ben's, with |Zoe| in it", "another Zoe", "Ben met Cleo"})
        EXPECT_THAT(left, HasSubstr(others));
    EXPECT_EQ(Files::Read(log).ValueOr(""), bens);
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/zoe/new", {}, "Mal")), "E_PROFILE_EXISTS")
        << "Mal would hear what others write to Zoe";
}

TEST(Accounts, KeepWhatPlayersHaveToldASponsorForEightWeeks)
{
    constexpr int64_t day = 86400;
    BackendServer server;
    const Json configs = Json::Members{{"custom", Json::Items{Json::Members{{"isSponsored", "true"}}}},
                                       {"leaderboards", Json::Items{Json::Members{{"lb_id", "points"}}}}};
    // The league began a day ago and lasts two, so it's running during the test.
    server.SetLeagues(Json::Items{Json::Members{
        {"id", "Cup"}, {"first", DateTime::UtcNow().UnixSeconds() - day}, {"lastsHours", 48}, {"configs", configs}}});
    Tell(server, "profile/username/Zoe/new", {}, "Zoe");
    const auto tell = [&](const std::string& path, const std::string& what) {
        WebRequest told =
            WebRequest::Post(server.Url("/qvgamesapi/" + path),
                             R"({"vxUserName":"Zoe","vxLeagueId":"Cup",)" + what + "}", "application/json");
        EXPECT_EQ(Answer(std::move(told), "Zoe")["status"].Text(), "ok");
    };
    tell("leaguePromo", R"("name":"Z","email":"z@z","mob":"1")");
    // The game claims far more than it can have reached. The next request sets the score that
    // really counts in the league.
    tell("setLeaguePromoScore",
         R"("score":"99999999","fightWinCount":"99999","lbId":"Cup:points","totalFightTime":"1")");
    Tell(server, "scores/profile/username/Zoe/set", {{"league_id", "Cup"}, {"points", "200"}}, "Zoe");
    const Json result = server.Player("Zoe")["sponsors"]["Cup"];
    EXPECT_EQ(result["score"].Text(), "200") << "the sponsor learns the score in the league";
    EXPECT_EQ(result["fightWinCount"].Text(), "1") << "there was no time for more";
    const auto isKeptAfter = [&](int days) {
        // The days are copied, as the clock still calls the function later. The request after it
        // gives the servers an occasion to drop old data under the new time.
        SetClockAhead([days] { return static_cast<double>(days * day); });
        (void)Ask(server, "timer/current_time");
        return server.Player("Zoe")["sponsors"].Has("Cup");
    };
    // Eight weeks are 56 days, so 50 are within them and 60 are past.
    for (const int days : {0, 50}) EXPECT_TRUE(isKeptAfter(days)) << days;
    EXPECT_FALSE(isKeptAfter(60));
}

/// The first versions had no passwords, and knew a name with a space behind it as another account.
TEST(Accounts, OfTheFirstVersionsAreFoundForSomeWeeksByWhoeverTypesTheirName)
{
    TemporaryFolder folder;
    const std::string mias = "047011046145139"; // made of "mia "
    {
        // The earlier servers are gone at the end of this block, before the next one opens their
        // database.
        GameServers earlier({.folder = folder.Path()});
        earlier.AddPlayer({.attributes = Json::Members{{"username", "Mia_1"}, {"fbid", mias}}});
    }
    {
        Result<Sqlite> database = Sqlite::Open(folder / "servers.db");
        ASSERT_TRUE(database->Run("delete from documents where kind = 'shared' and id = 'first passwords'"));
    }
    BackendServer server({.folder = folder.Path()});
    SetClockAhead([] { return 100.0 * 86400.0; });
    const WebResponse late =
        WebRequest::PostForm(server.Url("/social/authorize?response_type=code&client_id=kravix&code_challenge_method="
                                        "S256&code_challenge=a&redirect_uri=http%3A%2F%2F127.0.0.1%3A9%2Fback"),
                             {{"login", "Mia "}, {"password", "a long secret"}})
            .SendAndWait();
    EXPECT_THAT(late.body, HasSubstr("no password"))
        << "nobody has chosen one in time, so the operator has to give one";
    // An empty function gives back the real time. Within the weeks both spellings lead to the id
    // that was made of "mia " with its space.
    DateTime::SetClock({});
    for (const char* typed : {"Mia ", "mia"}) EXPECT_EQ(SignInAs(server, typed, "phone"), mias) << typed;
}
