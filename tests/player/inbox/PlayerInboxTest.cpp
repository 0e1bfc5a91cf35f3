#include "player/inbox/PlayerInbox.h"

#include "items/kinds/eCurrency.h"
#include "player/OnePlayer.h"
#include "player/rewards/RewardAnalyser.h"
#include "support/servers/RemoteDataServer.h"

#include <gmock/gmock.h>

using enum eItemCategory;

class InboxOfAPlayer : public OnePlayer
{
protected:
    static constexpr int gold = static_cast<int>(eCurrency::Gold), cash = static_cast<int>(eCurrency::Cash);
    static constexpr int64_t hour = 3'600'000;

    InboxOfAPlayer() { game.Make<PlayerInbox>(); }

    PlayerInbox& Inbox() { return PlayerInbox::Current(); }
    int64_t Gold() { return Player().m_wallet.Gold(); }
    bool Add(int amount, const std::string& id = {}, int64_t end = 0)
    {
        return RewardAnalyser::AddRewardToInbox(
            {{CURRENCY, gold, -1, amount}}, [] { return Inbox::Words{"Won", "While you were away"}; }, id, end);
    }
    /// Closes the game and starts it again.
    void Restart()
    {
        const Json saved = Inbox().Pack();
        game.Make<PlayerInbox>();
        ASSERT_TRUE(Inbox().Load(saved));
        Inbox().Begin();
    }
};

TEST_F(InboxOfAPlayer, KeepsWhatWasWonUntilItIsClaimedOnce)
{
    ASSERT_TRUE(Add(20, "LEAGUE_7"));
    EXPECT_TRUE(Add(20, "LEAGUE_7")) << "it lies there already";
    ASSERT_TRUE(Add(5));
    Restart();
    const PlayerInbox::Messages messages = Inbox().GetMessages();
    ASSERT_EQ(messages.size(), 2u);
    EXPECT_EQ(Inbox().GetUnreadCount(), 2);
    EXPECT_EQ(Gold(), 0);
    EXPECT_EQ(Inbox().Claim(messages).size(), 2u);
    EXPECT_TRUE(Inbox().Claim(messages).empty());
    EXPECT_EQ(Gold(), 25);
    EXPECT_EQ(Inbox().GetMessages().size(), 2u) << "as claimed, until the next start";
    Restart();
    EXPECT_TRUE(Inbox().GetMessages().empty());
}

TEST_F(InboxOfAPlayer, RemembersWhatWasClaimedWhileTheServerDoesntSendIt)
{
    ASSERT_TRUE(Inbox().Load(*Json::Parse(R"({"lastId":0,"messages":[],"marks":{"77":1}})")));
    EXPECT_EQ(Inbox().Pack()["marks"]["77"].Int(), 1);
}

/// A server may send a message again while a screen shows it or asks a question about it. It must stay the same
/// message.
TEST_F(InboxOfAPlayer, WhatAServerSendsAgainIsTheSameMessage)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    ProjectManager::GetInstance().inboxSystemUrl = server.Url("/inbox");
    const auto answer = [&](const std::string& version) {
        server.Answer(R"({"status":"ok","rewardVersion":")" + version + R"(","rewardResponseList":[{"rwd_id":7,)" +
                          R"("rwd_name":"Gift )" + version + R"(","rwd_data":"YES,,,,CURRENCY;Gold;;20",)" +
                          R"("expire_ts":4000000000000}]})",
                      "/inbox");
        PlayerInbox::AskServer();
        return RunFramesUntil([&] {
            const PlayerInbox::Messages messages = Inbox().GetMessages();
            return messages.size() == 1 && messages[0]->DisplayTitle() == "Gift " + version;
        });
    };
    ASSERT_TRUE(answer("1"));
    const PlayerInbox::Messages shown = Inbox().GetMessages();
    ASSERT_TRUE(answer("2"));
    EXPECT_EQ(Inbox().GetMessages(), shown);
    EXPECT_EQ(Inbox().Claim(Inbox().GetMessages()).size(), 1u);
    EXPECT_TRUE(Inbox().Claim(shown).empty());
    EXPECT_EQ(Gold(), 20);
}

TEST_F(InboxOfAPlayer, ANewMessageIsNeverTakenForAnOldOne)
{
    ASSERT_TRUE(Add(1));
    Inbox().Claim(Inbox().GetMessages());
    now -= 3600; // the clock was an hour ahead, and is put right
    Restart();
    ASSERT_TRUE(Add(2));
    EXPECT_TRUE(Inbox().GetMessageRewardsValid());
}

TEST_F(InboxOfAPlayer, WhatHasExpiredIsHidden)
{
    ASSERT_TRUE(Add(1, "A", now * 1000 + hour));
    EXPECT_FALSE(Add(1, "B", now * 1000 - 1));
    now += 3601;
    const PlayerInbox::Messages messages = Inbox().GetMessages();
    EXPECT_TRUE(messages.empty());
    now -= 3601; // puts the clock right, which was wrong on this device only
    Restart();
    EXPECT_EQ(Inbox().GetMessages().size(), 1u);
}

TEST_F(InboxOfAPlayer, EveryRewardComesOutAsItWentIn)
{
    const std::vector<RewardItem> rewards = {{CURRENCY, cash, -1, 250},
                                             {GACHA, static_cast<int>(GachaType::DAILY), -1, 1},
                                             {CHARACTERS, static_cast<int>(eCharacterNames::Titan), 2, 1},
                                             {ENERGY_REFILLS, 0, 0, 3},
                                             {GACHA_SHARED_KEYS, 0, -1, 4},
                                             {XP, -1, -1, 50}};
    auto message = InboxMessage::Read({.rewardData = InboxMessage::RewardData(rewards, false)});
    ASSERT_TRUE(message);
    ASSERT_EQ(message->m_RewardItem.size(), rewards.size());
    for (size_t i = 0; i < rewards.size(); ++i) {
        EXPECT_TRUE(message->m_RewardItem[i].IsSame(rewards[i])) << i;
        EXPECT_EQ(message->m_RewardItem[i].m_quantity, rewards[i].m_quantity);
    }
}

TEST_F(InboxOfAPlayer, MessagesFromOutsideAreReadWithCare)
{
    auto read = [](std::string data) { return InboxMessage::Read({.rewardData = std::move(data)}); };
    EXPECT_FALSE(read("YES"));
    EXPECT_TRUE(read("YES,,,,CURRENCY;Gold;;abc~HAT;1;;1~GACHA;CASH;;-5")->m_RewardItem.empty());
    EXPECT_LE(read("YES,,,,CURRENCY;Gold;;2000000000")->m_RewardItem.at(0).m_quantity, 10'000'000);
    EXPECT_EQ(read("NO,NO,http://example.invalid,Look,")->m_URL, "");
    EXPECT_EQ(read("NO,NO,https://example.invalid,Look,")->m_URLText, "Look");
    EXPECT_EQ(read("NO,NO,,,,3, Shop ,,YES")->navigate, UIFeedNavigation::EVENTS);
}

/// A message with an empty reward must not offer it. Otherwise, the player could neither claim nor delete the message.
TEST_F(InboxOfAPlayer, NoMessageOffersAnEmptyPresent)
{
    EXPECT_TRUE(Inbox().PushLocalRewardData({.rewardName = "Welcome", .rewardData = "YES,,,,"}));
    Inbox().MarkAsRead(*Inbox().GetMessages().at(0));
    EXPECT_EQ(Inbox().GetUnreadCount(), 0);
    for (const char* gifts : {"HAT;Bowler;;1", "CURRENCY;Cash;;100~HAT;Bowler;;1", "CHARACTERS;Titan;STAR_4;1",
                              "SUBSCRIPTION_KRAVIX_PASS;SUBSCRIPTION_PASS_1;;1"})
        EXPECT_FALSE(InboxMessage::Read({.rewardData = std::string("YES,,,,") + gifts})->shouldShowMessage)
            << "only a newer game knows this gift, which the player would lose by claiming the rest";
}

/// Whatever the player claims or wins on this device, a message for the other device must stay.
TEST_F(InboxOfAPlayer, WhatOnlyAnotherDeviceKnowsWaitsForIt)
{
    Inbox().PushLocalRewardData({.rewardData = "YES,,,,CURRENCY;Gold;;7~CHARACTERS;Titan;STAR_4;1"});
    ASSERT_TRUE(Add(20));
    EXPECT_EQ(Inbox().Claim(Inbox().GetMessages()).size(), 1u);
    RewardAnalyser::ProcessRewardList({{CHARACTERS, 2, static_cast<int>(eRarity::STAR_4), 3}}, 1.0f, "FIGHT");
    Restart();
    EXPECT_TRUE(Inbox().GetMessages().empty());
    const Json kept = Inbox().Pack()["messages"];
    ASSERT_EQ(kept.Count(), 2u);
    EXPECT_THAT(kept.Write(), testing::HasSubstr("CHARACTERS;Titan;STAR_4;3"));
}

TEST_F(InboxOfAPlayer, MessagesReachThoseForWhomTheyAreMeant)
{
    for (auto [window, isShown] : {std::pair{",,", true},
                                   {",1_-1,", true},
                                   {",2_10,", false},
                                   {",5_,", false},
                                   {",,PU", false},
                                   {",,NPU", true}})
        EXPECT_EQ(InboxMessage::Read({.rewardData = "NO,NO,,,,,,,," + std::string(window)})->shouldShowMessage, isShown)
            << window;
}
