/*
 * Gives the inbox one good answer and then several bad ones, and checks that the rewards of the
 * good one stay. The server's address is set after the services have started and before the first
 * refresh. Each refresh runs frames until its callback comes, which it does for bad answers too.
 */
#include "services/liveops/Inbox.h"

#include "engine/data/Text.h"
#include "support/servers/RemoteDataServer.h"

static void Refresh()
{
    bool isDone = false;
    Inbox::RefreshServerInboxData([&] { isDone = true; }, "English");
    EXPECT_TRUE(RunFramesUntil([&] { return isDone; }));
}

TEST(Inbox, KeepsTheLastGoodAnswer)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    ProjectManager::GetInstance().inboxSystemUrl = server.Url("/inbox");
    // This time lies in the year 2096. Both expiry times are thus far ahead of the device's clock,
    // and reward 2 is expired only if the server's time is used.
    const int64_t hour = 3'600'000, time = 4'000'000'000'000;
    auto reward = [&](int id, int priority, int64_t expiry) {
        return Text::Format(R"({{"rwd_id":{0},"priority":{1},"expire_ts":{2},"rwd_name":"[b]Hi[/b]",)"
                            R"("rwd_img_url":"http://example.invalid/a.png"}})",
                            id, priority, expiry);
    };
    server.Answer(R"({"status":"OK","sortBy":"Priority","rewardVersion":"7","serverTime":)" + std::to_string(time) +
                      R"(,"rewardResponseList":[)" + reward(1, 2, time + hour) + "," + reward(2, 1, time - hour) + "]}",
                  "/inbox");
    Refresh();
    ASSERT_EQ(Inbox::GetServerRewards("").size(), 2u);
    const Inbox::Reward& first = Inbox::GetServerRewards("")[0];
    EXPECT_EQ(first.rewardId, 2) << "by priority";
    EXPECT_EQ(first.rewardName, "Hi");
    EXPECT_EQ(first.rwdUrl, "");
    EXPECT_TRUE(first.IsExpired()) << "by the server's clock";
    EXPECT_FALSE(Inbox::GetServerRewards("")[1].IsExpired());

    // An error status, broken JSON and an answer without a reward list.
    for (const char* bad :
         {R"({"status":"error","rewardResponseList":[]})", "{", R"({"status":"ok","rewardVersion":"7"})"}) {
        server.Answer(bad, "/inbox");
        Refresh();
        EXPECT_EQ(Inbox::GetServerRewards("").size(), 2u) << bad;
    }
    // The version of the good answer is still sent along after the bad ones.
    EXPECT_THAT(server.Requests("/inbox").back().body, testing::HasSubstr(R"("rewardVersion":"7")"));
}
