// Versus: from the hub to an opponent, into the ring and back.
#include "game/StoryRoad.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "screens/frame/PanelMenuLocked.h"
#include "screens/versus/PanelMenuVersus.h"
#include "screens/versus/PanelMenuVersusMatch.h"
#include "screens/versus/PanelMenuVersusModeObject.h"
#include "screens/versus/PanelMenuVersusProgress.h"

using namespace StoryRoad;

namespace {

constexpr UIManager::MenuState VERSUS = UIManager::MenuState::VERSUS;

const PanelMenuVersus& Hub() { return *Scenes::FindComponent<PanelMenuVersus>(); }

class VersusRoad : public GameTest
{
protected:
    void SetUp() override
    {
        GameTest::SetUp();
        StartGame();
    }
    static void ToVersus()
    {
        UIManager::OnMenuUITransitionEvent(VERSUS);
        Rest(1.5f);
    }
    /// Of who has just come to level 4.
    static void ToOpponent()
    {
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 4;
        ToVersus();
        UiPlayer::Click(Hub().GetModeObject(0)->Object());
        Rest(1.5f);
        UiPlayer::Picture("versus_team");
        UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
        Rest(1.5f);
    }
    /// Into the ring, whatever happens there, and back.
    static void Fight(bool isWon)
    {
        UiPlayer::Click(*Hub().panelMatch, "buttonAccept");
        Rest(1.5f);
        UiPlayer::Picture("versus_prefight");
        bool hasBegun = false;
        const Connection hears = LevelManager::OnFightStart.Connect([&] { hasBegun = true; });
        UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonFight");
        for (int frame = 0; frame < 3000 && !hasBegun; ++frame) UiPlayer::RunFrames();
        ASSERT_TRUE(hasBegun);
        const KRN::Player player = KRN::GetPlayer1(), opponent = KRN::GetPlayer2();
        isWon ? KRN::FireGameEnds(player, opponent) : KRN::FireGameEnds(opponent, player);
        Rest();
        GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
        ASSERT_TRUE(RunUntilMenu(VERSUS));
        Rest(0.5f);
    }
};

}

TEST_F(VersusRoad, OpensWithTheLevel)
{
    ToVersus();
    const auto* locked = Scenes::FindComponent<PanelMenuLocked>();
    ASSERT_TRUE(locked && locked->Object().IsActive());
    EXPECT_EQ(Hub().State(), eVersusState::LOCKED);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    EXPECT_FALSE(locked->Object().IsActive());
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 4;
    ToVersus();
    UiPlayer::Picture("versus_modes");
    EXPECT_FALSE(locked->Object().IsActive());
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::VEXHOLD);
    Rest(1.5f);
    UiPlayer::Picture("versus_cage");
    EXPECT_TRUE(locked->Object().IsActive()) << "tournaments are still to come";
    ToVersus();
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
}

TEST_F(VersusRoad, LeadsFromTheCardToAnOpponentAndBack)
{
    ToOpponent();
    PlayerWallet& wallet = PlayerData::Current().m_wallet;
    ASSERT_EQ(Hub().State(), eVersusState::MATCH);
    UiPlayer::Picture("versus_match");
    EXPECT_EQ(wallet.Cash(), 90) << "a search is paid once";
    const std::string first = Hub().ModeOpponent().oppUser->userName;
    UiPlayer::Click(*Hub().panelMatch, "buttonFindNew");
    Rest();
    EXPECT_EQ(wallet.Cash(), 80);
    EXPECT_NE(Hub().ModeOpponent().oppUser->userName, first);

    Fight(true);
    const PvPStatsData::Record& record = PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.Single;
    EXPECT_EQ(record.WinCount, 1);
    EXPECT_GT(record.RespectPoints, 0);
    EXPECT_GT(wallet.Cash(), 80);
    ASSERT_EQ(Hub().State(), eVersusState::PROGRESS);
    EXPECT_FALSE(UiPlayer::IsShown(*Hub().panelProgress, "buttonNext")) << "first he sees what he has won";
    Rest(1.5f);
    UiPlayer::Picture("versus_tally");
    CloseAll();
    UiPlayer::Picture("versus_won");
    UiPlayer::Click(*Hub().panelProgress, "buttonNext");
    Rest(1.5f);
    EXPECT_EQ(Hub().State(), eVersusState::SELECT_TEAM);
    UiPlayer::Picture("versus_resting");
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
}

TEST_F(VersusRoad, TellsOfADefeat)
{
    ToOpponent();
    Fight(false);
    Rest();
    UiPlayer::Picture("versus_lost");
    EXPECT_EQ(PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.Single.LoseCount, 1);
    UiPlayer::Click(*Hub().panelProgress, "buttonVersus");
    Rest();
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
}
