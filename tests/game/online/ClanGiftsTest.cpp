// A member asks the clan for something, and another one gives it: each on a separate device.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "backend/clans/QV_ClanActivityItemRequested.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/data/Text.h"
#include "game/online/AccountRun.h"
#include "player/inbox/PlayerInbox.h"
#include "support/Hears.h"
#include "support/servers/ServerCalls.h"

#include <mutex>
#include <set>

class GiftRun : public AccountRun
{
protected:
    static constexpr const char *good = "HEAL_REVIVE_KIT`1`0", *cash = "CURRENCY`1`0";

    static QV_AsyncMultiplayer& Manager() { return *QV_AsyncMultiplayer::Instance(); }
    static QV_Item Item(int64_t count, const char* name = good)
    {
        return Manager().globalInv->CreateItem(name, count).value_or(QV_Item());
    }
    static void SignUp(const char* name)
    {
        ASSERT_TRUE(AccountRun::SignUp(name));
        ASSERT_TRUE(RunFramesUntil([] { return !Manager().globalInv->GetItemID(good).empty(); }));
    }
    /// Waits until the player has this many messages with gifts from Beth, and returns the sum of these gifts.
    static int Given(size_t count)
    {
        const auto messages = [] { return PlayerInbox::Claimable(PlayerInbox::Current().GetMessages()); };
        EXPECT_TRUE(RunFramesUntil([&] { return messages().size() == count; }));
        int given = 0;
        for (const auto& message : messages()) {
            EXPECT_TRUE(Text::Contains(message->DisplayTitle(), "Beth")) << message->DisplayTitle();
            given += message->m_RewardItem.at(0).m_quantity;
        }
        return given;
    }
    static bool IsInClan()
    {
        return RunFramesUntil([] { return Manager().player && Manager().player->HasJoinedClan(); });
    }
};

TEST_F(GiftRun, DISABLED_AsksItsClan)
{
    SignUp("Ann");
    Manager().clans.CreateClan(Json::Members{{"name", "Oak Hill"}, {"membership", "open"}, {"max_member_count", 30}},
                               "");
    ASSERT_TRUE(IsInClan());
    EXPECT_TRUE(Hears(QV_AsyncMultiplayer::OnSendItemRequestsSuccessEvent,
                      [] { Manager().friends.SendItemRequests(Item(3), ItemRequestFrom::Clan, 600, ""); }));
}

TEST_F(GiftRun, DISABLED_GivesWhatItHas)
{
    SignUp("Beth");
    QV_AsyncMultiplayer::Clan clan;
    const Connection finds =
        QV_AsyncMultiplayer::OnSearchClansSuccessEvent.Connect([&](const auto& found, const std::string&) {
            if (!found.empty()) clan = found[0];
        });
    Manager().clans.SearchClans({{"name", "Oak Hill"}}, 5, 0, "");
    ASSERT_TRUE(RunFramesUntil([&] { return clan != nullptr; }));
    Manager().clans.SendClanJoinRequest(clan, ClanRole::member, "", "");
    ASSERT_TRUE(IsInClan());
    Manager().TransferItemGlobalToUserInventory(Item(2), StringIdentifier::DONATION_REPLY_ITEM_TAG);
    const auto requests = [] { return Manager().player->clan->activities.GetActivities(ActivityType::GIFT_REQUESTED); };
    ASSERT_TRUE(RunFramesUntil([&] { return Manager().userInv->GetItem(good) && !requests().empty(); }, 40.0));
    const auto* request = requests()[0]->As<QV_ClanActivityItemRequested>();
    ASSERT_TRUE(request);
    EXPECT_TRUE(Hears(QV_AsyncMultiplayer::OnReplyItemRequestSuccessEvent,
                      [&] { Manager().friends.ReplyItemRequest(Item(2), *request, ""); }));
    EXPECT_TRUE(Hears(QV_AsyncMultiplayer::OnUserInventoryCreditedEvent, [&] {
        Manager().TransferItemGlobalToUserInventory(Item(50, cash), *QV_User::Create("Ann"),
                                                    StringIdentifier::GIFTING_ITEM_TAG);
    }));
}

TEST_F(GiftRun, DISABLED_HasGotIt)
{
    EXPECT_TRUE(RunFramesUntil([] { return Manager().player && Manager().player->gifts.giftList.size() == 1; }));
    EXPECT_EQ(Manager().player->gifts.giftList.at(0).fromUser->userName, "Beth");
    EXPECT_EQ(Given(2), 52);
}

TEST_F(GiftRun, DISABLED_IsEnded)
{
    (void)RunFramesUntil([] { return false; }, 60.0);
}
TEST_F(GiftRun, DISABLED_HasGotTheLastOne) { EXPECT_EQ(Given(3), 59); }
TEST_F(GiftRun, DISABLED_GetsTheOneThatWorksFirst)
{
    EXPECT_EQ(Given(4), 64);
    EXPECT_TRUE(RunFramesUntil([] {
        Loop::Frame(0.1f); // long frames, since the game pauses between its requests
        return PlayerInbox::Current().Expected().empty();
    }));
    EXPECT_EQ(Given(5), 69);
}

class StartOfMember : public GiftRun
{
protected:
    void SetUp() override
    {
        const Connection seen = PopupManager::OnPopupEnableEvent.Connect(
            [&](const std::string& tag, const std::string&) { isToldOfError |= tag == "serverNotice"; });
        GiftRun::SetUp();
    }
    bool isToldOfError = false;
};

TEST_F(StartOfMember, DISABLED_NeedsNoClan)
{
    EXPECT_TRUE(Manager().player->HasJoinedClan());
    EXPECT_FALSE(isToldOfError) << "the player should be told of no error while the game can be played";
}

TEST(ClanGifts, GoFromTheGiverToTheAsker)
{
    BackendServer server{{.isForDevelopment = true}}; // no screen asks for gifts yet
    const std::string item = server.AddItem(Json::Members{{"name", "HEAL_REVIVE_KIT`1`0"}, {"status", "ACTIVE"}});
    const std::string cash = server.AddItem(Json::Members{{"name", "CURRENCY`1`0"}, {"status", "ACTIVE"}});
    TemporaryFolder ann, beth;
    const auto run = [&](const char* what, const TemporaryFolder& device) {
        return GameProcess(std::string("GiftRun.DISABLED_") + what, device.Path(), server.Url("")).Wait();
    };
    ASSERT_EQ(run("AsksItsClan", ann), 0);
    ASSERT_EQ(run("GivesWhatItHas", beth), 0);
    EXPECT_EQ(server.Player("Ann")["items"][item]["units"].Int(), 2);
    EXPECT_EQ(server.Player("Beth")["items"][item]["units"].Int(-1), 0);

    // Ann takes two gifts out of the server's inventory. The answer to the first request is lost.
    std::atomic<int> taken = 0;
    const StandInBetween losesOne(server,
                                  [&taken](const StandInRequest& request, const StandInServer::Handler& answer) {
                                      StandInReply reply = answer(request);
                                      if (request.path.ends_with("/debit") && taken++ == 0) reply.breaksOffAfter = 1;
                                      return reply;
                                  });
    EXPECT_EQ(run("HasGotIt", ann), 0);
    EXPECT_GE(taken, 3) << "the first one was asked for again";
    const auto isTakenOut = [&](const std::string& each) {
        return server.Player("Ann")["items"][each]["units"].Int(-1) == 0;
    };
    EXPECT_TRUE(isTakenOut(item));
    EXPECT_TRUE(isTakenOut(cash));

    // Ann's game is killed after the server has taken a gift out of its inventory, but before the answer arrives.
    const std::string device = LastDeviceAt(server);
    EXPECT_EQ(ErrorOf(Tell(server, "inventory/user/username/Ann/" + cash + "/acquire", {{"units", "7"}}, device)), "");
    server.StandBetween([](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request);
        if (request.path.ends_with("/debit")) reply.delaySeconds = 60.0;
        return reply;
    });
    {
        GameProcess ended("GiftRun.DISABLED_IsEnded", ann.Path(), server.Url(""));
        EXPECT_TRUE(RunFramesUntil([&] { return isTakenOut(cash); }, 60.0));
    }
    server.StandBetween([](const StandInRequest& request, const auto& answer) { return answer(request); });
    EXPECT_EQ(run("HasGotTheLastOne", ann), 0);

    // The servers report an error for the first of two gifts, although they have taken it out.
    for (const std::string& each : {item, cash})
        EXPECT_EQ(ErrorOf(Tell(server, "inventory/user/username/Ann/" + each + "/acquire", {{"units", "5"}}, device)),
                  "");
    std::mutex lock;
    std::set<std::string> asked;
    const StandInBetween stumbles(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        const StandInReply reply = answer(request);
        if (!request.path.ends_with("/debit")) return reply;
        std::lock_guard guard(lock);
        asked.insert(request.path);
        return asked.size() > 1 ? reply : StandInReply{.status = 500};
    });
    EXPECT_EQ(run("GetsTheOneThatWorksFirst", ann), 0);

    // Requests about Ann's clan fail while the game starts.
    server.StandBetween([](const StandInRequest& request, const auto& answer) {
        if (Text::Contains(request.path, "/clan/")) return StandInReply{.status = 500};
        if (Text::Contains(request.path, "inventory")) std::this_thread::sleep_for(std::chrono::milliseconds(500));
        return answer(request);
    });
    EXPECT_EQ(GameProcess("StartOfMember.DISABLED_NeedsNoClan", ann.Path(), server.Url("")).Wait(), 0);
}
