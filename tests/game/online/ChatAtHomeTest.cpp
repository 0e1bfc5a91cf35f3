// Whoever may chat is there while he is at home, without doing anything for it, and is left in peace while he fights.
#include "backend/chat/QV_ChatHandler.h"
#include "backend/client/VXManager.h"
#include "game/online/AccountRun.h"

using Backend = QV_AsyncMultiplayer;

class ChatAtHome : public AccountRun
{
protected:
    static bool IsThere()
    {
        return Backend::Instance()->chatHandler && Backend::Instance()->chatHandler->IsConnected();
    }
};

TEST_F(ChatAtHome, DISABLED_BeginsAtHisLevelAndRestsInFights)
{
    ASSERT_TRUE(SignUp("Ann"));
    EXPECT_FALSE(RunFramesUntil(IsThere, 0.5)) << "he hasn't met anybody yet";
    PlayerData::Current().m_XpLevels.AddXp(100'000);
    ASSERT_TRUE(RunFramesUntil(IsThere, 20.0));
    EXPECT_TRUE(QV_ChatHandler::SilentMessagingEnable && QV_ChatHandler::ReConnectEnable);

    GameManager::OnStateChanged(eGameState::GAME, eGameState::MENU);
    EXPECT_FALSE(QV_ChatHandler::SilentMessagingEnable || QV_ChatHandler::ReConnectEnable);
    GameManager::OnStateChanged(eGameState::MENU, eGameState::GAME);
    EXPECT_TRUE(QV_ChatHandler::SilentMessagingEnable && QV_ChatHandler::ReConnectEnable);
}

TEST(ChatInTheGame, BeginsAtHisLevelAndRestsInFights)
{
    BackendServer server;
    ASSERT_TRUE(server.OpenChat());
    const TemporaryFolder ann;
    EXPECT_EQ(GameProcess("ChatAtHome.DISABLED_BeginsAtHisLevelAndRestsInFights", ann.Path(), server.Url("")).Wait(),
              0);
}
