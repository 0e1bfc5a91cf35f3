// Accounts that the servers have from the start, so that two windows can show at once what players do together.
#include "engine/data/Files.h"
#include "game/online/AccountRun.h"
#include "server/starters/Starters.h"
#include "services/logging/Complaints.h"

#include <gmock/gmock.h>

// Makes ready accounts by having real game processes play against a test server, and keeps what
// the server then knows of each as JSON under "content/". The disabled tests are the parts that
// such a process plays: GameProcess starts one by name with a device folder and a server's
// address, and its exit code tells the outer test whether it passed. The player's name reaches the
// signing-up part through the environment variable STARTER. The tests of leagues need no game
// process: they change the servers' files and look at what Starters and GameServers make of them.
TEST_F(AccountRun, DISABLED_BecomesAStarter)
{
    // STARTER must be set, since a std::string can't be made from the null that getenv returns
    // otherwise.
    const std::string name = std::getenv("STARTER");
    ASSERT_TRUE(SignUp(name));
    PlayerData& player = PlayerData::Current();
    while (player.m_XpLevels.GetCurrentXpLevel() < 8) player.m_XpLevels.AddXp(10);
    for (const auto& [currency, amount] : {std::pair(eCurrency::Cash, 25'000), {eCurrency::Hustle, 2'000}})
        (void)player.m_wallet.AttemptCredit(currency, amount, "start");
    EXPECT_TRUE(Saves(1'500));
    // The account is saved before signing in and again afterwards, so that the server's latest
    // states come from the signed-in player.
    SignIn(name);
    EXPECT_TRUE(RunFramesUntil([] { return !AsyncGameManager::CanSignIn(); }));
    EXPECT_TRUE(Saves(1'500));
}

/// Records the accounts' saves again. Rarely needed, since the game can read older saves.
TEST(StarterAccounts, DISABLED_AreRecorded)
{
    for (const std::string name : {"Ann", "Beth"}) {
        BackendServer server;
        TemporaryFolder device;
        // The 1 overwrites an earlier value. With 0, Beth's turn would still find "Ann" here.
        setenv("STARTER", name.c_str(), 1);
        // Stops before anything is written, so a failed run can't replace a good recording.
        ASSERT_EQ(GameProcess("AccountRun.DISABLED_BecomesAStarter", device.Path(), server.Url("")).Wait(), 0);
        const Json known = server.Player(name);
        Json save = Json::Object();
        // Keeps just the value of each state, without what the server notes around it.
        for (const auto& [key, state] : known["states"]["latest"].AllMembers()) save.Set(key, state["value"]);
        Json attributes = known["attribs"];
        // These belong to the device that made the recording, while the account is to be played on
        // others.
        for (const char* ofDevice : {"vxid", "device_id", "qv_device_id"}) attributes.Remove(ofDevice);
        Json account = Json::Members{{"attributes", attributes}, {"scores", known["profile_scores"]}};
        account.Set("money", known["currencies"]);
        account.Set("save", save);
        ASSERT_TRUE(Files::Write("content/" + Starters::FileOf(name), account.WriteIndented()));
    }
}

TEST_F(AccountRun, DISABLED_PlaysAsAStarter)
{
    SignIn("Ann");
    ASSERT_TRUE(Comes<PanelPopupProfileSelect>());
    Shown<PanelPopupProfileSelect>()->OnButton_Left();
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Ann");
    EXPECT_EQ(PlayerData::Current().m_XpLevels.m_CurrentXpLevel, 8);
    // A lower bound, because the 25,000 were credited on top of whatever a new player has.
    EXPECT_GE(PlayerData::Current().m_wallet.Balance(eCurrency::Cash), 25'000);
}

// Doesn't sign in itself, so it must run in a device folder where PlaysAsAStarter has already done
// so.
TEST_F(AccountRun, DISABLED_IsStillTheStarter)
{
    EXPECT_TRUE(RunFramesUntil([] { return QV_AsyncMultiplayer::IsInitialized(); })) << "a stranger to the servers";
    EXPECT_EQ(AsyncGameManager::GetUserName(), "Ann");
}

TEST(StarterLeagues, JoinThoseThatAreThereAlready)
{
    const TemporaryFolder servers;
    const std::string path = servers.Path() + "/shared/leagues.json";
    // Each league becomes its id, its name and a space, so {"id": "Own"} gives "Own ". Text that
    // can't be parsed gives "". All calls share one folder, so what one call leaves there affects
    // the next.
    const auto idsAfter = [&](const std::string& before) {
        EXPECT_TRUE(Files::Write(path, before));
        Starters::WriteLeagues(servers.Path());
        std::string ids;
        const Json leagues = Json::Parse(Files::Read(path).ValueOr("")).ValueOr(Json());
        for (const Json& league : leagues.AllItems()) ids += league["id"].Text() + league["name"].Text() + " ";
        return ids;
    };
    // The owner's two leagues stay in front and unchanged. "WarOurs" shows that an offered league
    // is skipped if its id is already there.
    const std::string all = "Own WarOurs SmallCircleSmall Circle KettleCupIron Kettle Cup WarSeasonWar Season "
                            "LongNightThe Long Night HomeGroundHome Ground TheWallThe Wall TenForThreeTen for Three "
                            "AllianceSeasonAlliance Season ";
    EXPECT_EQ(idsAfter(R"([{"id": "Own"}, {"id": "War", "name": "Ours"}])"), all);
    EXPECT_EQ(idsAfter(R"([{"id": "Own"}])"), "Own ")
        << "leagues that the servers' owner has taken out shouldn't come back";
    const std::string notes = servers.Path() + "/shared/leagues-offered";
    // the file is incomplete, because the disk was full or the machine was switched off
    EXPECT_TRUE(Files::Write(notes, "{"));
    // With the notes unreadable, every league may be offered again, but a second one with the id
    // "War" would show up as "WarAlliance War".
    EXPECT_EQ(idsAfter(R"([{"id": "War", "name": "Ours"}])").find("WarAlliance War"), std::string::npos) << "twice";
    EXPECT_EQ(idsAfter("[{half"), "");
    EXPECT_EQ(Files::Read(path).ValueOr(""), "[{half") << "somebody still writes it";
    EXPECT_TRUE(Files::Delete(path));
    Starters::WriteLeagues(servers.Path());
    EXPECT_TRUE(Text::Contains(Files::Read(path).ValueOr(""), "Alliance War"))
        << "the servers' owner has deleted the file, and should get the leagues of the new version";
}

/// Returns the messages that servers print for their owner if their file of leagues contains these.
static std::string ToldOf(const Json& leagues)
{
    const TemporaryFolder servers;
    EXPECT_TRUE(Files::Write(servers / "shared/leagues.json", leagues.Write()));
    // Must exist before the servers start, to hear what they print while starting.
    Complaints complaints;
    const GameServers started({.folder = servers.Path()});
    return complaints.Heard();
}

TEST(StarterLeagues, TellTheirAuthorWhatIsWrong)
{
    const TemporaryFolder servers;
    Starters::WriteLeagues(servers.Path());
    const Json starters = Json::Parse(Files::Read(servers / "shared/leagues.json").ValueOr("")).ValueOr(Json());
    // Unchanged leagues cause no message, so whatever is heard below comes from the slip.
    EXPECT_EQ(ToldOf(starters), "");

    // the first league that new servers get, an event with prizes; each case below puts one mistake into it
    const std::string first = starters[0].Write();
    const auto toldAfter = [&](const std::string& what, const std::string& slip) {
        // Without this check, a text that the league no longer contains would leave it unchanged,
        // and the case would test nothing.
        EXPECT_TRUE(Text::Contains(first, what));
        return ToldOf(Json::Items{Json::Parse(Text::Replace(first, what, slip)).ValueOr(Json())});
    };
    EXPECT_THAT(toldAfter("\"id\"", "\"Id\""), testing::HasSubstr("no \"id\""));
    EXPECT_THAT(toldAfter("\"lastsHours\"", "\"lastHours\""), testing::HasSubstr("never runs"));
    EXPECT_THAT(toldAfter("\"first\":1", "\"first\":1000"), testing::HasSubstr("never runs")) << "milliseconds";
    EXPECT_THAT(toldAfter("\"leaderboards\"", "\"boards\""), testing::HasSubstr("never shown"));
    EXPECT_THAT(toldAfter("\"qty\"", "\"quantity\""), testing::HasSubstr("gives nothing"));
    EXPECT_THAT(toldAfter("PVP_EVENT", "PVP_EVNT"), testing::HasSubstr("no \"mode\""));
    EXPECT_THAT(toldAfter("score;>=;50", "score >= 50"), testing::HasSubstr("\"progressRewards\" makes no sense"));
    EXPECT_THAT(toldAfter("\"Gold\"", "\"Gould\""), testing::HasSubstr("gives what there isn't"));
    // Two leagues with the same id must be reported: this week's event would seem over to players of last week's.
    EXPECT_THAT(ToldOf(Json::Items{starters[0], starters[0]}), testing::HasSubstr("SmallCircle\" twice"));
}

TEST(StarterAccounts, CanBePlayedBySigningInWithTheirNames)
{
    BackendServer server;
    Starters::AddAccounts(server);
    TemporaryFolder device, other;
    const auto run = [&](const char* what, const TemporaryFolder& on) {
        return GameProcess(std::string("AccountRun.DISABLED_") + what, on.Path(), server.Url("")).Wait();
    };
    EXPECT_EQ(run("PlaysAsAStarter", device), 0);
    EXPECT_EQ(run("PlaysAsAStarter", other), 0);
    // Goes back to the first device after another one has signed in to the same account: the first
    // must still know its player.
    EXPECT_EQ(run("IsStillTheStarter", device), 0);
}
