// Tests that a player's progress at one server never counts at another, even if that server pretends to be the first
// one, and that no update of the game loses the player's account.
#include "engine/data/Files.h"
#include "game/online/AccountRun.h"
#include "support/servers/ServerCalls.h"

#include <filesystem>
#include <set>

namespace {

class ServersApart : public testing::Test
{
protected:
    static int Run(const char* what, const TemporaryFolder& device, const BackendServer& server)
    {
        return GameProcess(std::string("AccountRun.DISABLED_") + what, device.Path(), server.Url("")).Wait();
    }
    static int PlayAlone(const TemporaryFolder& device)
    {
        return GameProcess("AccountRun.DISABLED_PlaysWithoutTheServer", device.Path()).Wait();
    }
    static std::set<std::string> KeysHeardBy(const BackendServer& server)
    {
        std::set<std::string> keys;
        for (const StandInRequest& request : server.Requests())
            for (const char* header : {"Device-Key", "Next-Device-Key"})
                if (const std::string key = request.headers.Get(header); !key.empty()) keys.insert(key);
        return keys;
    }
    static bool MayAct(const BackendServer& server, const std::string& key)
    {
        return ErrorOf(Tell(server, "profile/username/Oak", {{"attrib:motto", "stolen"}}, key)).empty();
    }
};

/// A device and its server with data of an earlier version, which told each server the same key.
class BeforeServerKeys : public ServersApart
{
protected:
    BeforeServerKeys()
    {
        for (const char* file : {"Preferences.json", "playback", "device-id", "device-key"})
            std::filesystem::copy(before + file, device / file);
        account = Json::Parse(Files::Read(before + "account.json").ValueOr("")).ValueOr({});
        id = account["player"]["vantorix_id"].Text();
        InDatabase([&](Servers::Documents& documents) {
            for (const char* kind : {"player", "states"}) documents.Make(kind, id) = account[kind];
        });
        EXPECT_EQ(id.size(), 32u);
    }
    void InDatabase(const std::function<void(Servers::Documents&)>& change) const
    {
        Result<Sqlite> database = Sqlite::Open(kept / "servers.db");
        Servers::Documents documents(std::move(*database), {});
        change(documents);
        EXPECT_TRUE(documents.Keep());
    }
    /// Devices that leave an account stay known there for 90 days. Lets this time end at once.
    void MakeLeaveNow() const
    {
        InDatabase([&](Servers::Documents& documents) {
            Json& leaving = Servers::Member(documents.Make("player", id), "leaving");
            EXPECT_EQ(leaving.Count(), 1u);
            const Json devices = Servers::KeysOf(leaving);
            for (const Json& device : devices.AllItems()) leaving.Set(device.Text(), 1);
        });
    }

    const std::string before = "tests/game/online/before/", key = Files::Read(before + "device-key").ValueOr("");
    Json account;
    std::string id; // the player's id at the server
    TemporaryFolder device, kept;
};

}

TEST_F(AccountRun, DISABLED_IsOnAVisit)
{
    EXPECT_TRUE(AsyncGameManager::IsGuest());
    EXPECT_EQ(Gold(), 4321);
}

TEST_F(AccountRun, DISABLED_WinsOnAVisit)
{
    (void)PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Gold, 1000, "won");
    UiPlayer::RunSeconds(1.5f);
}

/// The player has an account at this server only, is logged in, and wins gold. (Another test runs this one in a process
/// of its own.)
TEST_F(AccountRun, DISABLED_WinsThere)
{
    EXPECT_FALSE(AsyncGameManager::IsGuest());
    (void)PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Gold, 1000, "won");
    UiPlayer::RunSeconds(1.5f);
}

class NewAccountRun : public AccountRun
{
protected:
    static void Make(const std::string& name)
    {
        ASSERT_TRUE(Comes<PanelPopupOk>()) << "the player should be told that signing up is possible";
        Shown<PanelPopupOk>()->OnButton_Center();
        UiPlayer::RunSeconds(1.0f);
        EXPECT_TRUE(SignUp(name));
    }
};
TEST_F(NewAccountRun, DISABLED_MakesFir) { Make("Fir"); }
TEST_F(NewAccountRun, DISABLED_MakesOak) { Make("Oak"); }

TEST_F(ServersApart, HearNothingOfEachOther)
{
    BackendServer home, other;
    TemporaryFolder device;
    ASSERT_EQ(Run("MakesAnAccount", device, home), 0);
    ASSERT_EQ(Run("PlaysWithoutAKnownAccount", device, other), 0)
        << "the player should begin at the other servers with a copy";
    EXPECT_FALSE(KeysHeardBy(other).empty());
    for (const std::string& heard : KeysHeardBy(home)) EXPECT_TRUE(MayAct(home, heard));
    for (const std::string& heard : KeysHeardBy(other)) EXPECT_FALSE(MayAct(home, heard));
    EXPECT_EQ(Run("GoesOn", device, home), 0) << "what the player has won at the other servers should stay there";
    EXPECT_EQ(PlayAlone(device), 0);
    EXPECT_EQ(Run("HasWhatWasWonOffline", device, home), 0);
}

TEST_F(ServersApart, AreKnownAgainAtANewAddress)
{
    TemporaryFolder device, kept;
    const auto server = [&] { return std::make_unique<BackendServer>(ServerOptions{.folder = kept.Path()}); };
    ASSERT_EQ(Run("MakesAnAccount", device, *server()), 0);
    for (int move = 0; move < 2; ++move) EXPECT_EQ(Run("GoesOn", device, *server()), 0);
    EXPECT_EQ(PlayAlone(device), 0);
    EXPECT_EQ(Run("HasWhatWasWonOffline", device, *server()), 0)
        << "the server should know the player at its new address";
}

/// The player's server moves to another address, the player tries another server at the old address, and the first
/// server is restored from an older copy. The game must still recognise it.
TEST_F(ServersApart, AreKnownAgainWhereverTheyAreRestored)
{
    TemporaryFolder device, kept, copies;
    BackendServer first;
    {
        GameServers servers{{.folder = kept.Path()}};
        first.GiveWayTo(servers);
        ASSERT_EQ(Run("MakesAnAccount", device, first), 0);
        first.GiveWayTo(first);
    }
    for (const char* copy : {"one", "two"})
        std::filesystem::copy(kept.Path(), copies / copy, std::filesystem::copy_options::recursive);
    BackendServer moved{{.folder = kept.Path()}}, elsewhere{{.folder = copies / "two"}};
    ASSERT_EQ(Run("GoesOn", device, moved), 0);
    ASSERT_EQ(Run("WinsOnAVisit", device, first), 0);
    GameServers restored{{.folder = copies / "one"}};
    moved.GiveWayTo(restored);
    for (int start = 0; start < 2; ++start) EXPECT_EQ(Run("GoesOn", device, moved), 0);
    for (int start = 0; start < 2; ++start) EXPECT_EQ(Run("GoesOn", device, elsewhere), 0);
    BackendServer further;
    further.GiveWayTo(elsewhere);
    EXPECT_EQ(Run("GoesOn", device, further), 0);
}

TEST_F(ServersApart, HaveOneSaveForAllAddressesOfOne)
{
    BackendServer server, again;
    TemporaryFolder device;
    again.GiveWayTo(server);
    ASSERT_EQ(Run("MakesAnAccount", device, server), 0);
    for (const BackendServer* address : {&again, &server, &again}) ASSERT_EQ(Run("GoesOn", device, *address), 0);
    EXPECT_EQ(PlayAlone(device), 0);
    EXPECT_EQ(Run("HasWhatWasWonOffline", device, server), 0);
}

/// Earlier versions remembered only the last address of a server. After an update, the player must find the same
/// progress at all of its addresses.
TEST_F(ServersApart, AreAtOneHomeAfterAnUpdate)
{
    BackendServer server, again;
    TemporaryFolder device;
    again.GiveWayTo(server);
    ASSERT_EQ(Run("MakesAnAccount", device, server), 0);
    ASSERT_EQ(Run("GoesOn", device, again), 0);
    const Json before = Json::Members{{"server", again.Url("").substr(7)}, {"folder", ""}};
    ASSERT_TRUE(Files::Write(device / "home-server.json", before.Write()));
    ASSERT_EQ(Run("GoesOn", device, server), 0);
    EXPECT_EQ(PlayAlone(device), 0);
    EXPECT_EQ(Run("HasWhatWasWonOffline", device, server), 0);
}

/// The player's server has two addresses. For a time, other servers answer at one of them. They must get nothing of the
/// player's progress.
TEST_F(ServersApart, HaveNothingOfEachOtherAtOneAddress)
{
    BackendServer server, again;
    TemporaryFolder device, copy;
    ASSERT_EQ(Run("MakesAnAccount", device, server), 0);
    GameServers others;
    again.GiveWayTo(server);
    ASSERT_EQ(Run("GoesOn", device, again), 0);
    std::filesystem::copy(device.Path(), copy.Path(), std::filesystem::copy_options::recursive);
    again.GiveWayTo(others);
    EXPECT_EQ(Run("PlaysWithoutAKnownAccount", device, again), 0);
    EXPECT_EQ(Run("GoesOn", device, server), 0) << "what the player has won at the other servers should stay there";
    again.GiveWayTo(server);
    EXPECT_EQ(Run("GoesOn", device, again), 0) << "it is back";
    server.GiveWayTo(others);
    EXPECT_EQ(Run("PlaysWithoutAKnownAccount", copy, server), 0);
    EXPECT_EQ(PlayAlone(copy), 0);
}

/// A false server passes on the true server's answers in order to look like it. The game must not take it for the true
/// one.
TEST_F(ServersApart, AreNotKnownByRepeatingWhatTheOtherSays)
{
    BackendServer home, thief;
    TemporaryFolder device;
    ASSERT_EQ(Run("MakesAnAccount", device, home), 0);
    const StandInBetween between(thief, [&](const StandInRequest& request, const StandInServer::Handler&) {
        HttpRequest same = request;
        // names the true server in the request, since it answers only under its own name
        same.headers.Set("Host", home.Url("").substr(7));
        HttpReply reply = home.GameServers::Answer(same);
        return StandInReply{reply.status, std::move(reply.body), std::move(reply.headers)};
    });
    EXPECT_EQ(Run("IsOnAVisit", device, thief), 0);
    for (const std::string& heard : KeysHeardBy(thief)) EXPECT_FALSE(MayAct(home, heard));
}

/// First, another server answers at a new address, where the player tries it. Then the player's own server moves to
/// that address. The game must recognise it there.
TEST_F(ServersApart, AreKnownAgainWhereAnotherOneWasTried)
{
    for (const char* tries :
         {"AccountRun.DISABLED_WinsOnAVisit", "NewAccountRun.DISABLED_MakesFir", "NewAccountRun.DISABLED_MakesOak"}) {
        BackendServer server, address;
        TemporaryFolder device;
        ASSERT_EQ(Run("MakesAnAccount", device, server), 0);
        ASSERT_EQ(GameProcess(tries, device.Path(), address.Url("")).Wait(), 0);
        ASSERT_EQ(PlayAlone(device), 0);
        address.GiveWayTo(server);
        EXPECT_EQ(Run("HasWhatWasWonOffline", device, address), 0) << tries;
    }
}

/// For a while, other servers stood at one of the server's addresses, and the player has made a new account there under
/// the same name. Once the first server is back at this address, the game must recognise it.
TEST_F(ServersApart, AreKnownAgainWhereOthersStoodMeanwhile)
{
    BackendServer server, again;
    GameServers others;
    TemporaryFolder device;
    ASSERT_EQ(Run("MakesAnAccount", device, server), 0);
    again.GiveWayTo(server);
    ASSERT_EQ(Run("GoesOn", device, again), 0);
    again.GiveWayTo(others);
    ASSERT_EQ(GameProcess("NewAccountRun.DISABLED_MakesOak", device.Path(), again.Url("")).Wait(), 0);
    ASSERT_EQ(PlayAlone(device), 0);
    again.GiveWayTo(server);
    EXPECT_EQ(Run("HasWhatWasWonOffline", device, again), 0);
}

/// The player has tried friends' servers at an address. Later, the player's own server has moved to this address, and
/// the friends' servers to another one. The game must not take the friends' servers for the player's own.
TEST_F(ServersApart, AreNotKnownByAnAddressThatWasTheirsBefore)
{
    BackendServer server, address, elsewhere;
    GameServers others;
    TemporaryFolder device;
    ASSERT_EQ(Run("MakesAnAccount", device, server), 0);
    address.GiveWayTo(others);
    ASSERT_EQ(GameProcess("NewAccountRun.DISABLED_MakesOak", device.Path(), address.Url("")).Wait(), 0);
    address.GiveWayTo(server);
    ASSERT_EQ(Run("GoesOn", device, address), 0);
    elsewhere.GiveWayTo(others);
    ASSERT_EQ(Run("WinsThere", device, elsewhere), 0);
    EXPECT_EQ(PlayAlone(device), 0);
}

/// While the player's server was away, another server stood at its address, where somebody else has the player's name.
/// The game must recognise the player's server when it is back.
TEST_F(ServersApart, KnowThePlayerAgainThoughTheNameWasTaken)
{
    BackendServer server, others;
    TemporaryFolder device;
    ASSERT_EQ(Run("MakesAnAccount", device, server), 0);
    Tell(others, "profile/username/Oak/new", {}, "another Oak");
    server.GiveWayTo(others);
    for (int start = 0; start < 2; ++start) ASSERT_EQ(Run("IsOnAVisit", device, server), 0);
    server.GiveWayTo(server);
    for (int start = 0; start < 2; ++start) EXPECT_EQ(Run("GoesOn", device, server), 0);
}

TEST_F(BeforeServerKeys, NobodyLosesAnAccountByTheUpdate)
{
    // a copy of the player's data on a second computer, where the new version of the game starts later
    TemporaryFolder copy;
    std::filesystem::copy(device.Path(), copy.Path(), std::filesystem::copy_options::recursive);
    {
        BackendServer server{{.folder = kept.Path()}};
        for (int start = 0; start < 2; ++start) EXPECT_EQ(Run("GoesOn", device, server), 0);
        EXPECT_TRUE(MayAct(server, key)) << "there an older game still shows it";
        for (int start = 0; start < 2; ++start) EXPECT_EQ(Run("GoesOn", copy, server), 0);
    }
    MakeLeaveNow();
    BackendServer server{{.folder = kept.Path()}};
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Oak/login", {}, key)), "E_ILLEGAL_LOGIN")
        << "the player's game should learn this at once, not later when it has something to keep";
    EXPECT_EQ(Run("GoesOn", device, server), 0);
    EXPECT_FALSE(MayAct(server, key)) << "others may have heard that one";
    EXPECT_EQ(Run("GoesOn", copy, server), 0);
}

/// A friend's server has an older version than the game. Nobody may lose their account there.
TEST_F(BeforeServerKeys, NobodyLosesItWhereTheServerIsOlder)
{
    {
        BackendServer server{{.folder = kept.Path()}};
        server.StandBetween([](const StandInRequest& request, const StandInServer::Handler& answer) {
            StandInRequest known = request;
            known.headers.Set("Next-Device-Key", "");
            StandInReply reply = answer(known);
            if (request.path.ends_with("/login")) reply.body = Text::Replace(reply.body, "\"known\"", "\"\"");
            return reply;
        });
        for (int start = 0; start < 2; ++start) EXPECT_EQ(Run("GoesOn", device, server), 0);
        EXPECT_TRUE(MayAct(server, key));
    }
    BackendServer updated{{.folder = kept.Path()}};
    EXPECT_EQ(Run("GoesOn", device, updated), 0) << "which has another address, too";
}

/// The player tries a friend's server, where somebody else has the same name, and then returns. The account must still
/// be there.
TEST_F(BeforeServerKeys, NobodyLosesItByAVisit)
{
    BackendServer server{{.folder = kept.Path()}}, friends;
    Tell(friends, "profile/username/Oak/new", {}, "another Oak");
    EXPECT_EQ(Run("IsOnAVisit", device, friends), 0);
    EXPECT_FALSE(KeysHeardBy(friends).contains(key));
    for (int start = 0; start < 2; ++start) EXPECT_EQ(Run("GoesOn", device, server), 0);
}

TEST_F(BeforeServerKeys, NobodyBelievesWithoutAProofThatAServerHasMoved)
{
    BackendServer thief;
    ASSERT_EQ(Run("GoesOn", device, BackendServer{{.folder = kept.Path()}}), 0);
    thief.AddPlayer({.attributes = Json::Members{{"username", "Oak"}}});
    thief.StandBetween([](const StandInRequest& request, const StandInServer::Handler& answer) {
        const bool isLogin = request.path.ends_with("/login");
        return isLogin ? StandInReply::Json(R"({"status": "ok", "knows_next_key": true})") : answer(request);
    });
    EXPECT_EQ(Run("WinsOnAVisit", device, thief), 0);
    EXPECT_EQ(PlayAlone(device), 0);
}
