// Games that talk to each other, with the game's own chat server between them.
#include "backend/QV_Player.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "support/ClanPlayers.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class Chat : public ClanPlayers
{
protected:
    void SetUp() override
    {
        ASSERT_TRUE(server.OpenChat());
        ClanPlayers::SetUp();
        QV_ChatHandler::SilentMessagingEnable = QV_ChatHandler::ReConnectEnable = true;
    }

    static QV_ChatHandler& Talk() { return *Manager().chatHandler; }
    static bool IsThere() { return Clan().IsChatConnected(); }
    static std::vector<std::string> Said(const QV_ChatChannel& channel)
    {
        std::vector<std::string> said;
        for (const auto& message : channel.messages) said.push_back(message->fromName + ": " + message->message);
        return said;
    }
    static std::vector<std::string> Feed()
    {
        std::vector<std::string> lines;
        for (const auto& activity : Clan().activities.GetActivities(ActivityType::CLAN_USER_MSG))
            lines.push_back(activity->user->userName + ": " + activity->As<QV_ClanActivityMessage>()->message);
        return lines;
    }
    static bool Hears(size_t lines)
    {
        return RunFramesUntil([=] { return IsThere() && Clan().chatChannel->messages.size() >= lines; });
    }
    /// He has just said something else.
    static void Say(const std::string& text)
    {
        EXPECT_TRUE(RunFramesUntil([&] { return Clan().SendChatMessage(text); })) << text;
    }
};

}

TEST_F(Chat, StandsInTheFeedOfBoth)
{
    const std::unique_ptr<SecondPlayer> second = MeetInForest();
    ASSERT_TRUE(RunFramesUntil([] { return IsThere() && Clan().MembersOnline() == 2; }));
    if (second) Say("Grüße, Elm!");
    ASSERT_TRUE(Hears(1));
    if (!second) Say("Hallo Oak <~> see www.example.com");
    ASSERT_TRUE(Hears(2));
    Loop::Frame(0.001f);
    EXPECT_THAT(Said(*Clan().chatChannel), ElementsAre("Oak: Grüße, Elm!", "Elm: Hallo Oak <~> see ****"));
    EXPECT_EQ(Feed(), Said(*Clan().chatChannel));
    if (second) EXPECT_TRUE(RunFramesUntil([&] { return second->HasEnded(); }) && second->HasPassed());
}
