#include "engine/data/Files.h"
#include "engine/data/Storage.h"
#include "game/StartedGame.h"
#include "player/PlayerData.h"
#include "services/analytics/QVAnalytics.h"
#include "services/logging/WireLog.h"
#include "services/remotedata/QVPluginsManager.h"
#include "services/utilities/ServiceSettings.h"
#include "support/Frames.h"
#include "support/servers/BackendServer.h"
#include "ui/framework/popups/PanelPopupConsent.h"
#include "ui/framework/popups/PopupManager.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

/// A game that reports to its server what the player does.
class Told : public GameTest
{
protected:
    void SetUp() override
    {
        GameTest::SetUp();
        ServiceSettings::backendInstead = server.Url("");
        WireLog::path = Storage::PathOf("wire.txt");
    }
    void TearDown() override
    {
        WireLog::path.clear();
        GameTest::TearDown();
    }
    static PanelPopupConsent* Question()
    {
        const Ref<PopupManager> popups = PopupManager::GetInstance();
        return popups ? popups->GetPopup<PanelPopupConsent>().Get() : nullptr;
    }
    std::vector<std::string> Names() const
    {
        std::lock_guard guard(lock);
        return names;
    }

    mutable std::mutex lock;
    std::vector<std::string> names; // names of the received events
    BackendServer server{{.hearsReport = [this](const Json& event) {
        std::lock_guard guard(lock);
        names.push_back(event["Name"].Text());
    }}};
};

TEST_F(Told, NothingBeforeThePlayerHasAgreed)
{
    Game::Start();
    Preferences::SetInt("EulaAccepted", 1);
    Scenes::Load(firstScene);
    ASSERT_TRUE(RunFramesUntil([] { return Question(); }, 60.0));
    UiPlayer::RunSeconds(1.0f);
    QVAnalytics::Flush();
    UiPlayer::RunSeconds(1.0f);
    EXPECT_TRUE(Question()) << "the question should wait for the player's answer";
    EXPECT_THAT(Names(), IsEmpty());
    EXPECT_THAT(Files::Read(WireLog::path).ValueOr(""), Not(HasSubstr("EventID")));

    Question()->OnButton_Right();
    ASSERT_TRUE(RunFramesUntil([&] { return !Names().empty(); }));
    EXPECT_THAT(Names(), Contains("gameLaunch"));
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 5, "Test");
    QVAnalytics::Flush();
    ASSERT_TRUE(RunFramesUntil([&] { return testing::Matches(Contains("Wallet_Update"))(Names()); }));
}

TEST_F(Told, NothingAfterANo)
{
    StartGame(); // starts a game whose player has refused to send reports
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 5, "Test");
    QVAnalytics::Flush();
    UiPlayer::RunSeconds(1.0f);
    EXPECT_THAT(Names(), IsEmpty());
    EXPECT_THAT(Files::Read(WireLog::path).ValueOr(""), Not(HasSubstr("analytics")));
    EXPECT_THAT(Storage::List("QVAnalytics"), IsEmpty());
}

TEST_F(Told, WithoutAnAddressNobodyAsksAndNothingIsKept)
{
    ServiceSettings::backendInstead.clear();
    StartGame();
    EXPECT_FALSE(Consent::isNeeded);
    EXPECT_FALSE(QVAnalytics::IsInitialized());
    EXPECT_FALSE(QVPluginsManager::OnQVAEventReceived.Any());
    EXPECT_THAT(Storage::List("QVAnalytics"), IsEmpty());
}
