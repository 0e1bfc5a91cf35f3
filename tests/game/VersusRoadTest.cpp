// Versus: from the hub to an opponent, into the ring and back.
#include "game/StoryRoad.h"
#include "modes/events/EventManager.h"
#include "modes/versus/VersusMode.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "screens/frame/PanelMenuLocked.h"
#include "screens/versus/PanelMenuVersus.h"
#include "screens/versus/PanelMenuVersusEventObject.h"
#include "screens/versus/PanelMenuVersusMatch.h"
#include "screens/versus/PanelMenuVersusModeObject.h"
#include "screens/versus/PanelMenuVersusProgress.h"

using namespace StoryRoad;

namespace {

constexpr UIManager::MenuState VERSUS = UIManager::MenuState::VERSUS;

// Looks the panel up anew at each call, so the tests keep no reference of their own to it. The
// result is dereferenced unchecked, so the game must be started first.
const PanelMenuVersus& Hub() { return *Scenes::FindComponent<PanelMenuVersus>(); }

class VersusRoad : public GameTest
{
protected:
    void SetUp() override
    {
        GameTest::SetUp();
        StartGame();
    }
    // Callers read the hub's state straight after this, so the rest belongs to the step: the
    // transition gets its time before anything is checked or clicked.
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
        // Connected before the click, so that a start during the click counts too. The lambda
        // writes to a local of this function; hears is declared after hasBegun and is therefore
        // destroyed before it.
        const Connection hears = LevelManager::OnFightStart.Connect([&] { hasBegun = true; });
        UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonFight");
        // Stops at the first start heard. The limit of 3000 rounds turns a fight that never begins
        // into a failed check instead of a hanging test.
        for (int frame = 0; frame < 3000 && !hasBegun; ++frame) UiPlayer::RunFrames();
        ASSERT_TRUE(hasBegun);
        const KRN::Player player = KRN::GetPlayer1(), opponent = KRN::GetPlayer2();
        // The winner goes first: with isWon the player's WinCount rises, otherwise his LoseCount.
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
    // A new player is still below the level that Versus asks for, so this first visit has to show
    // the lock.
    ToVersus();
    const auto* locked = Scenes::FindComponent<PanelMenuLocked>();
    ASSERT_TRUE(locked && locked->Object().IsActive());
    EXPECT_EQ(Hub().State(), eVersusState::LOCKED);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    EXPECT_FALSE(locked->Object().IsActive());
    // Raised while the hub is left, then the hub is entered again: the same lock panel must now
    // stay hidden.
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 4;
    ToVersus();
    UiPlayer::Picture("versus_modes");
    EXPECT_FALSE(locked->Object().IsActive());
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
    // The level is already high enough here, so this lock has nothing to do with it. Going back to
    // Versus must hide it again and find the modes as before.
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
    // One search costs 10, as the step from 90 to 80 below shows. Paid twice on the way here, it
    // would already have left 80.
    EXPECT_EQ(wallet.Cash(), 90) << "a search is paid once";
    // A copy of the name, not a reference, since the next search replaces the opponent and the two
    // names are compared afterwards.
    const std::string first = Hub().ModeOpponent().oppUser->userName;
    UiPlayer::Click(*Hub().panelMatch, "buttonFindNew");
    Rest();
    EXPECT_EQ(wallet.Cash(), 80);
    EXPECT_NE(Hub().ModeOpponent().oppUser->userName, first);

    Fight(true);
    const PvPStatsData::Record& record = PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.Single;
    EXPECT_EQ(record.WinCount, 1);
    EXPECT_GT(record.RespectPoints, 0);
    // 80 was left after the second search, so anything above it was earned by the win.
    EXPECT_GT(wallet.Cash(), 80);
    ASSERT_EQ(Hub().State(), eVersusState::PROGRESS);
    EXPECT_FALSE(UiPlayer::IsShown(*Hub().panelProgress, "buttonNext")) << "first he sees what he has won";
    Rest(1.5f);
    UiPlayer::Picture("versus_tally");
    CloseAll();
    UiPlayer::Picture("versus_won");
    // Next leads on to choosing a team for another fight, and from there one step back ends at the
    // modes.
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
    // Unlike buttonNext, this one skips the choice of a team and goes straight to the modes.
    UiPlayer::Click(*Hub().panelProgress, "buttonVersus");
    Rest();
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
}

TEST_F(VersusRoad, CountsATeamsWinsInItsEventAndTheSeason)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 7;
    for (const eCharacterNames name : {eCharacterNames::Falcon, eCharacterNames::Baker})
        player.AddedCharactersToOwnedList(name, eRarity::STAR_1, 1, "");
    const EventManager::Events running =
        EventManager::Current().GetEvents(eGameMode::PVP_EVENT, QV_LeagueStatus::Started);
    // Exactly one event must be running, since the scores checked below are read from the first in
    // the list.
    ASSERT_EQ(running.size(), 1u) << "one or the other runs always";
    const EventManager::EventPtr event = running.front();
    ToVersus();
    // Which of the two places holds the running event is not fixed, so the one that shows its
    // button is entered.
    for (size_t i = 0; i < 2; ++i)
        if (UiPlayer::IsShown(*Hub().GetEventObject(i), "buttonEnter"))
            UiPlayer::Click(*Hub().GetEventObject(i), "buttonEnter");
    Rest(1.5f);
    UiPlayer::Picture("versus_team_of_event");
    UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
    Rest(1.5f);
    ASSERT_EQ(Hub().State(), eVersusState::MATCH);
    UiPlayer::Picture("versus_match_of_event");
    EXPECT_EQ(static_cast<int>(Hub().ModeOpponent().Team.size()), VersusMode::Current().ModeSlots);
    // Read once the opponent is found, so that nothing spent on the way here blurs what the win
    // pays.
    const int64_t cash = player.m_wallet.Cash();
    Fight(true);
    EXPECT_GE(event->Score(), 50.0);
    EXPECT_EQ(event->progressRewardIndex, 0) << "the first prize is for one win";
    // A lower bound: 150 must come in, and other rewards of the same win may add to it.
    EXPECT_GE(player.m_wallet.Cash(), cash + 150);
    ASSERT_TRUE(VersusMode::Season());
    // This is the first win for both, so event and season must show the same total.
    EXPECT_EQ(VersusMode::Season()->Score(), event->Score());
    // Rests far longer than after a plain match, where 1.5 is enough before the tally is pictured.
    Rest(6.0f);
    UiPlayer::Picture("versus_tally_of_event");
    CloseAll();
    UiPlayer::Picture("versus_won_event");
    UiPlayer::Click(*Hub().panelProgress, "buttonVersus");
    Rest();
    UiPlayer::Picture("versus_modes_with_points");
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
}
