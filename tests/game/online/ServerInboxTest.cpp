// Messages from the game's servers arrive in the player's inbox once and pay once, whenever the game ends.
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/client/VXManager.h"
#include "engine/data/Files.h"
#include "game/online/AccountRun.h"
#include "player/inbox/PlayerInbox.h"
#include "services/logging/Complaints.h"

// Checks what becomes of a server's messages when the game is killed, restarted or left to another
// player. Each ServerInbox test holds a server, writes messages into its folder and starts the
// game in separate processes, each of which runs one InboxRun test that does the playing and
// checking. DISABLED_ keeps those tests out of an ordinary run, and their result comes back as the
// exit code, 0 for success. Runs that share a device folder are successive starts on one device.
static constexpr int reward = 5000; // gold; more than a new player has

class InboxRun : public AccountRun
{
protected:
    static PlayerInbox& Inbox() { return PlayerInbox::Current(); }
    static bool HasMessage()
    {
        return RunFramesUntil([] { return !Inbox().GetMessages().empty(); }, 20.0);
    }
    // The outer test waits for this file as device / "claims", so the name must be the same in
    // both places.
    static std::string Mark() { return GameProcess::DataFolder() + "/claims"; }
};

class ServerInbox : public testing::Test
{
protected:
    int Run(const char* what, const TemporaryFolder& device) const
    {
        return GameProcess(std::string("InboxRun.DISABLED_") + what, device.Path(), server.Url("")).Wait();
    }
    /// Puts a message into the server's folder, as an operator does.
    void Put(const char* name, const std::string& data, const char* whom = "") const
    {
        Json message = Json::Members{{"rwd_name", "Hello"}, {"description", "Have fun!"}, {"rwd_data", data}};
        message.Set("for", whom);
        // A failed ASSERT leaves only this helper. The calling test is marked as failed, but goes
        // on.
        ASSERT_TRUE(Files::Write(folder / (std::string("inbox/") + name), message.Write()));
    }

    TemporaryFolder folder;
    BackendServer server{{.folder = folder.Path()}};
};

TEST_F(InboxRun, DISABLED_ClaimsUntilItIsEnded)
{
    ASSERT_TRUE(HasMessage());
    // Written before the claim, so that the outer test's delay starts first and a kill after 0 ms
    // can hit the claim at its very beginning.
    ASSERT_TRUE(Files::Write(Mark(), ""));
    Inbox().Claim(Inbox().GetMessages());
    (void)RunFramesUntil([] { return false; }, 60.0);
}

TEST_F(InboxRun, DISABLED_HasItOnce)
{
    (void)RunFramesUntil([] { return false; }, 1.0); // waits until the servers have answered
    Inbox().Claim(Inbox().GetMessages());
    // Whole-number division makes the starting gold irrelevant while it is below 5000: no payment
    // gives 0, one gives 1, and two give at least 10000 / 5000 = 2.
    EXPECT_EQ(Gold() / reward, 1);
}

TEST_F(ServerInbox, PaysOnceWheneverTheGameEnds)
{
    Put("gift.json", "YES,,,,CURRENCY;Gold;;" + std::to_string(reward));
    // The gift is put there once, but each round has a new device, so each kill meets a player who
    // hasn't been paid yet.
    for (const int milliseconds : {0, 150, 1200}) {
        TemporaryFolder device;
        {
            GameProcess claiming("InboxRun.DISABLED_ClaimsUntilItIsEnded", device.Path(), server.Url(""));
            ASSERT_TRUE(RunFramesUntil([&] { return Files::Exists(device / "claims"); }, 60.0));
            std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
        } // kills the game
        // The first start may still have to collect the reward. The second one shows that it was
        // kept and isn't paid again.
        for (const char* start : {"the next one", "the one after it"})
            EXPECT_EQ(Run("HasItOnce", device), 0) << start << ", killed after " << milliseconds;
    }
}

/// New messages must arrive, even if the servers have sent one a day for more than a year.
TEST_F(ServerInbox, GivesWhatIsNewHoweverMuchThereHasBeen)
{
    // Counting from 100 keeps the numbers at three digits, so the 400 names sort by day, and all
    // of them before 2027-001.
    for (int day = 100; day < 500; ++day) Put(("2026-" + std::to_string(day) + ".json").c_str(), "NO,NO,,,");
    Put("2027-001.json", "YES,,,,CURRENCY;Gold;;" + std::to_string(reward));
    EXPECT_EQ(Run("HasItOnce", TemporaryFolder()), 0);
}

TEST_F(InboxRun, DISABLED_FindsItAboveWhatIsOlder)
{
    Inbox().PushLocalRewardData({.rewardName = "Old", .rewardData = "NO,NO,,,", .createdTimeStamp = 1});
    ASSERT_TRUE(RunFramesUntil([] { return Inbox().GetMessages().size() == 2; }, 20.0));
    EXPECT_EQ(Inbox().GetMessages().front()->DisplayTitle(), "Hello");
}
TEST_F(ServerInbox, DatesAMessageByWhenItWasWritten)
{
    Put("gift.json", "YES,,,,CURRENCY;Gold;;1");
    EXPECT_EQ(Run("FindsItAboveWhatIsOlder", TemporaryFolder()), 0);
}

TEST_F(InboxRun, DISABLED_IsMaryAnnOfTheNetwork)
{
    ASSERT_TRUE(SignInAsNew("Mary-Ann Lou"));
    ASSERT_EQ(AsyncGameManager::GetUserName(), "Mary-Ann");
}

/// An operator must be able to address a message by the name that other players see. The servers' own name for this
/// player is a number, which no player ever sees.
TEST_F(ServerInbox, FindsAPlayerByTheShownName)
{
    TemporaryFolder device;
    // The player signs in before the message is written, so that somebody already has this name at
    // the server.
    ASSERT_EQ(Run("IsMaryAnnOfTheNetwork", device), 0);
    Put("gift.json", "YES,,,,CURRENCY;Gold;;" + std::to_string(reward), "Mary-Ann");
    EXPECT_EQ(Run("HasItOnce", device), 0);
}

TEST_F(InboxRun, DISABLED_LeavesTheDeviceToAGuest)
{
    const auto hasPresent = [] {
        return std::ranges::any_of(Inbox().GetMessages(), [](const auto& it) { return it->DisplayTitle() == "Hello"; });
    };
    // The present must have been visible before the player leaves, or its absence afterwards would
    // prove nothing.
    ASSERT_TRUE(RunFramesUntil(hasPresent, 20.0));
    ASSERT_TRUE(AsyncGameManager::GetInstance()->RestartGame({}));
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_FALSE(hasPresent()) << "the guest could collect it";
}
TEST_F(ServerInbox, ShowsNobodyAnothersPresentWhileItsAnswerIsLate)
{
    TemporaryFolder device;
    ASSERT_EQ(Run("IsMaryAnnOfTheNetwork", device), 0);
    Put("gift.json", "YES,,,,CURRENCY;Gold;;" + std::to_string(reward), "Mary-Ann");
    server.StandBetween([](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request);
        // The reply is made at once, for the player who asked, and only then held back. So one
        // meant for Mary-Ann can still be on its way when the guest takes over.
        if (Text::Contains(request.path, "/inbox")) reply.delaySeconds = 5.0;
        return reply;
    });
    EXPECT_EQ(Run("LeavesTheDeviceToAGuest", device), 0);
}

TEST_F(InboxRun, DISABLED_PlaysOnAfterACopyWasMade)
{
    ASSERT_TRUE(SignUp("Oak"));
    ASSERT_TRUE(Saves(4321));
    // Must stand between the two saves: the copy then holds 4321 gold while the game goes on with
    // 7000, and GetsTheCopyBack can tell them apart. The messages refer to the copy by the name
    // "before".
    VXManager::UpdateAppState(VXManager::User, QV_AsyncMultiplayer::savedData, "before", "");
    ASSERT_TRUE(Saves(7000));
}

TEST_F(InboxRun, DISABLED_GetsTheCopyBack)
{
    EXPECT_EQ(Gold(), 7000);
    ASSERT_TRUE(HasMessage());
    ASSERT_EQ(Inbox().GetMessages().size(), 1u) << "one is for somebody else";
    const PlayerInbox::MessagePtr message = Inbox().GetMessages()[0];
    ASSERT_TRUE(RunFramesUntil([&] {
        Inbox().RestoreSave(*message); // does nothing while the save is being sent, so this is repeated
        return GameManager::Manager<PlayerSaveData>()->IsBusySaving;
    }));
    ASSERT_TRUE(IsAtHomeAgain());
    EXPECT_EQ(Gold(), 4321);
}

TEST_F(InboxRun, DISABLED_GoesOnWithIt)
{
    (void)RunFramesUntil([] { return false; }, 1.0);
    EXPECT_EQ(Gold(), 4321);
    EXPECT_TRUE(Inbox().GetMessages().empty())
        << "the message should be gone, or it would take the player back to the earlier save again";
}

TEST_F(ServerInbox, GivesAnEarlierSaveBack)
{
    TemporaryFolder device;
    ASSERT_EQ(Run("PlaysOnAfterACopyWasMade", device), 0);
    Put("others.json", "YES,,,,INBOX_PROGRESSION;before", "Elm");
    Put("back.json", "YES,,,,INBOX_PROGRESSION;before", "Oak");
    Complaints complaints;
    EXPECT_EQ(Run("GetsTheCopyBack", device), 0);
    EXPECT_THAT(complaints.Heard(), testing::HasSubstr("nobody is called \"Elm\""))
        << "the complaint should name the player, whose name may be misspelt";
    EXPECT_EQ(Run("GoesOnWithIt", device), 0);
}
