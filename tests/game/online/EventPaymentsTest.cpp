// If a remote switch is on, the reward of an event's node waits until the server has the player's save.
#include "fight/episodes/EpisodeData.h"
#include "game/RemoteSwitches.h"
#include "game/online/AccountRun.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "player/inventory/PlayerInventory.h"
#include "ui/framework/popups/PanelPopupYesNo.h"

namespace {

/// A started game whose player is on the map of an event that is always open.
class EventPaymentsRun : public AccountRun
{
protected:
    void Begin() override
    {
        AccountRun::Begin();
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 30;
        RemoteSwitches::Get().IsCompletionRewardCallback = true;
    }
    /// Passes the nodes with chests, which are claimed at once. Returns the next node with a fight.
    static int GoToFight(PvEProgressionData& way)
    {
        for (;;) {
            const int node = way.m_currentNodeIndex;
            EXPECT_TRUE(way.EnterNode(node));
            if (way.Episode()->GetDifficulty(0)->GetNode(node)->HasFight()) return node;
            EXPECT_TRUE(way.PassNode());
        }
    }
    static std::shared_ptr<PvEProgressionData> Way()
    {
        for (const auto& event : EventManager::Current().GetEvents(eGameMode::PVE_EVENT, QV_LeagueStatus::Started)) {
            // skips all but the weekly events, of which one always runs
            if (!Text::Contains(event->league->id, "Week")) continue;
            const auto way = PvEProgressionData::Of(event);
            if (way->CurrentMap()) return way;
            EXPECT_TRUE(EventManager::Current().SelectEvent(event));
            way->EnterDifficulty(0, [](bool isThere) { EXPECT_TRUE(isThere); });
            return way;
        }
        return nullptr;
    }
    static int64_t Cash() { return PlayerData::Current().m_wallet.Cash(); }
    /// The player's shards for loot cases, of which each fight brings some.
    static int Shards()
    {
        return PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases.GetGachaShards(GachaType::EVENT_SHARDS);
    }
    /// Waits for the payment and then shows the results, as at the end of a fight.
    Routine ShowResults(std::shared_ptr<ModeProgression> way)
    {
        bool goesOn = true;
        co_await way->AwaitPayment(goesOn);
        hasResults = goesOn;
    }
    void Win(const std::shared_ptr<PvEProgressionData>& way)
    {
        ModeProgression::outcome = way->HandleWin();
        GameManager::m_instance->StartRoutine(ShowResults(way));
    }

    std::optional<bool> hasResults;
};

class EventPayments : public testing::Test
{
protected:
    int Run(const char* what)
    {
        return GameProcess(std::string("EventPaymentsRun.DISABLED_") + what, device.Path(), server.Url("")).Wait();
    }
    BackendServer server;
    TemporaryFolder device;
};

}

TEST_F(EventPaymentsRun, DISABLED_IsPaidOnceTheServerKnows)
{
    ASSERT_TRUE(SignUp("Oak"));
    ASSERT_NO_FATAL_FAILURE(PassTitle());
    RemoteSwitches::Get().IsCompletionRewardCallback = true;
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 30;
    const auto way = Way();
    ASSERT_TRUE(way);
    const int first = GoToFight(*way);
    const int64_t before = Cash();
    Win(way);
    EXPECT_EQ(Cash(), before);
    EXPECT_EQ(way->m_currentNodeIndex, first);
    ASSERT_TRUE(RunFramesUntil([&] { return hasResults.has_value(); }));
    EXPECT_EQ(hasResults, true);
    EXPECT_GT(Cash(), before);
    EXPECT_FALSE(ModeProgression::outcome.Items().empty()) << "and its results are shown";
    EXPECT_EQ(way->m_currentNodeIndex, first + 1);

    const int second = GoToFight(*way);
    (void)way->HandleWin(); // the game ends before the servers have answered
    EXPECT_EQ(way->m_currentNodeIndex, second);
    GameManager::Manager<PlayerSaveData>()->SaveMarkedSections();
    Preferences::SetInt("shardsBefore", Shards());
    Preferences::SetInt("node", second);
}

TEST_F(EventPaymentsRun, DISABLED_IsPaidAfterARestart)
{
    const auto way = Way();
    ASSERT_TRUE(way);
    EXPECT_TRUE(RunFramesUntil([&] { return way->m_currentNodeIndex > Preferences::GetInt("node"); }));
    EXPECT_GT(Shards(), Preferences::GetInt("shardsBefore"));
}

/// The server doesn't accept the save with the player's win, so the player goes back to the node before.
TEST_F(EventPaymentsRun, DISABLED_TakesTheStepBack)
{
    const auto way = Way();
    ASSERT_TRUE(way);
    const int node = GoToFight(*way);
    const int64_t before = Cash();
    Win(way);
    for (const bool isAgain : {true, false}) {
        ASSERT_TRUE(Comes<PanelPopupYesNo>());
        UiPlayer::Picture("event_payment_waits");
        isAgain ? Shown<PanelPopupYesNo>()->OnButton_Left() : Shown<PanelPopupYesNo>()->OnButton_Right();
        ASSERT_TRUE(RunFramesUntil([] { return !Shown<PanelPopupYesNo>(); }));
    }
    ASSERT_TRUE(RunFramesUntil([&] { return hasResults.has_value(); }));
    EXPECT_EQ(hasResults, false);
    EXPECT_EQ(Cash(), before);
    EXPECT_TRUE(way->GetNodeActive(node)) << "the player should be able to fight at this node again";
}

TEST_F(EventPayments, WaitForTheServer)
{
    ASSERT_EQ(Run("IsPaidOnceTheServerKnows"), 0);
    ASSERT_EQ(Run("IsPaidAfterARestart"), 0);
    server.StandBetween([](const StandInRequest& request, const StandInServer::Handler& answer) {
        const bool isSave = request.method == "POST" && Text::Contains(request.path, "storage/");
        return isSave ? StandInReply{.status = 500} : answer(request);
    });
    EXPECT_EQ(Run("TakesTheStepBack"), 0);
}
