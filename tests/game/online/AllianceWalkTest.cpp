// The walk through the menus of somebody who leads an alliance: its events and wars begin and end around him. For a
// longer one:
//     SEED=7 STEPS=20000 build/game_tests --gtest_filter=AllianceWalk.*
#include "backend/clans/QV_Clan.h"
#include "game/MenuWalk.h"
#include "server/starters/Starters.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/AllianceWallet.h"

class AllianceWalk : public MenuWalk
{
protected:
    AllianceWalk()
    {
        modes.assign(5, UIManager::MenuState::ALLIANCE);
        modes.push_back(UIManager::MenuState::VERSUS);
        ServiceSettings::backendInstead = m_server.Url("");
        Starters::AddTo(m_server);
    }
    void Begin() override
    {
        ServiceSettings::backendInstead = m_server.Url("");
        AccountRun::Begin();
        ASSERT_TRUE(SignUp("Carl"));
        UIManager::SetIntroComplete(true);
        ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
        for (const eCurrency currency : {eCurrency::Gold, eCurrency::Cash})
            PlayerData::Current().m_wallet.AttemptCredit(currency, 50'000, "test");
        AllianceManager::Instance()->Create({{"name", "Harbour"}, {"tag", "Har"}, {"membership", "open"}});
        ASSERT_TRUE(RunFramesUntil([] { return AllianceManager::MyClan() != nullptr; }));
        AllianceManager::Instance()->Donate(eCurrency::Cash, 9000, {{eCurrency::Cash, 9000}});
        ASSERT_TRUE(RunFramesUntil([] { return AllianceWallet::Balance(eCurrency::Cash) >= 9000; }));
    }
    bool IsWaiting() const override { return QV_AsyncMultiplayer::IsBusy(); }
    void OnTimePassed() override { QV_AsyncMultiplayer::Instance()->GetCurrentTime(""); }

private:
    struct Leagues : TemporaryFolder
    {
        Leagues() { Starters::WriteLeagues(Path()); }
    };
    const Leagues m_leagues;
    BackendServer m_server{{.folder = m_leagues.Path()}};
};

TEST_F(AllianceWalk, OfALeaderLeadsNowhereWrong) { Walk(); }
