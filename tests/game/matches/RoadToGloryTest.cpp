// A character with seven stars opens an event of its own.
#include "backend/LeagueSource.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveMapBase.h"
#include "game/matches/StoryRoad.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "modes/events/RoadToGloryLeagues.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/events/PanelMenuEventTypeSelection.h"
#include "screens/events/PanelMenuEventsObject.h"
#include "screens/events/PanelMenuRTGEvents.h"
#include "screens/nodemap/PanelMenuNodeSelectShardObject.h"
#include "screens/nodemap/popups/PanelPopupWinCondition.h"

using namespace StoryRoad;

namespace {

constexpr UIManager::MenuState EVENTS = UIManager::MenuState::EVENTS;
// Looks the progression up anew at each call, through the event that GameManager holds at that
// moment. The test can thus ask for it again after menus and fights without keeping a pointer of
// its own.
std::shared_ptr<PvEProgressionData> Way() { return PvEProgressionData::Of(GameManager::m_instance->m_RTGEvent); }
// Dereferences what the search finds, so the component must already be in the scene. The test
// calls ToKinds first.
const PanelMenuEventTypeSelection& Kinds() { return *Scenes::FindComponent<PanelMenuEventTypeSelection>(); }
Ref<PanelPopupWinCondition> WinCondition() { return PopupManager::GetInstance()->GetPopup<PanelPopupWinCondition>(); }

// The rest gives the menu time to open before the test reads its buttons through Kinds or presses
// them.
void ToKinds()
{
    UIManager::OnMenuUITransitionEvent(EVENTS);
    Rest(1.5f);
}

class RoadToGloryRoad : public GameTest
{
protected:
    void SetUp() override
    {
        GameTest::SetUp();
        StartGame();
        // Comes after StartGame, so that this level has the last word over whatever the start has
        // put there.
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    }
};

}

TEST_F(RoadToGloryRoad, BeginsWithItsWrestlerAndAsksForTheirMoves)
{
    ToKinds();
    EXPECT_FALSE(Kinds().objButtonRTG->IsActive()) << "nobody has seven stars";
    // Leaves the menu before the character arrives, so that ToKinds below opens it anew and has to
    // decide again whether to show the button.
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    PlayerData::Current().AddedCharactersToOwnedList(eCharacterNames::Polar, eRarity::STAR_7, 1, "");
    const int64_t now = GameManager::TimeInSeconds();
    // Both passes add the league of the same character at the same time, so the second one meets a
    // league that is there already and must give it the name in the new language. English comes
    // last, and the rest of the test runs in it.
    for (const char* language : {"German", "English"}) {
        Texts::SetLanguage(language);
        RoadToGloryLeagues::Current().AddLeagues(LeagueSource::Current(), now);
        EXPECT_EQ(LeagueSource::Current().leagues.GetLeague(RoadToGloryLeagues::IdFor(eCharacterNames::Polar))->name,
                  PlayerData::Current().GetTopCharacters(1).front()->m_character->GetNameDisplay());
    }
    EventManager::Current().Update(now);
    ToKinds();
    UiPlayer::Picture("event_kinds");
    UiPlayer::Click(*Kinds().objButtonRTG);
    Rest(1.5f);
    const auto& road = *Scenes::FindComponent<PanelMenuRTGEvents>();
    UiPlayer::Picture("road");
    UiPlayer::Click(road.GetEventObject(0)->Object());
    Rest(1.5f);
    UiPlayer::Picture("road_team");
    CommitTeam();
    ASSERT_EQ(road.State(), eMapStep::SELECT_NODE);
    Team& team = PlayerData::Current().m_teamSystem->m_rtgEventTeam;
    // Nothing in this test has put Polar into the team, so the road itself must have filled the
    // single slot with its own wrestler.
    ASSERT_EQ(team.GetNonEmptySlotCount(), 1);
    EXPECT_EQ(team.GetCharacterForSlot(0)->m_eNames, eCharacterNames::Polar);
    EXPECT_FALSE(PanelMenuNodeSelect::Get()->shardObject->Object().IsActive()) << "it brings no shards";
    UiPlayer::Picture("road_map");

    PanelMenuEventTypeSelection::ShowEvents(eGameMode::PVE_EVENT);
    Rest(1.5f);
    const auto& events = *Scenes::FindComponent<PanelMenuEvents>();
    UiPlayer::Click(events.GetEventObject(0)->Object());
    Rest(1.5f);
    // Makes sure that the player is on the way through an event before leaving for another menu.
    // From the overview, coming back to the choice of events would prove nothing.
    ASSERT_GT(events.State(), eMapStep::OVERVIEW);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SOCIAL);
    Rest(1.5f);
    UIManager::GetInstance()->OnInput_Back();
    Rest(1.5f);
    EXPECT_TRUE(events.IsOpen()) << "the player should come back to the choice of events, not to the way through one";
    PanelMenuEventTypeSelection::ShowEvents(eGameMode::ROAD_TO_GLORY);
    Rest(1.5f);

    Fight(0, true, EVENTS);
    Rest(5.0f);
    ASSERT_EQ(Way()->m_currentNodeIndex, 1);
    // this node has no fight, but a gift
    UiPlayer::Click(PanelMenuNodeSelect::Get()->GetNodeObject(1)->objButton->Object());
    CloseAll();
    UiPlayer::Click(PanelMenuNodeSelect::Get()->GetNodeObject(2)->objButton->Object());
    Rest();
    ASSERT_TRUE(WinCondition()) << "the player should be told how the fight must end";
    UiPlayer::Picture("win_condition");
    UiPlayer::Click(*WinCondition()->BeginButton);
    Rest(1.5f);
    UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonFight");
    Rest(5.0f);
    EXPECT_TRUE(KRN::p1ControlsScript->GetMyMoveMap()->GetCardToWinWith());
    // Ends the fight without the demanded card having been played. The node therefore doesn't
    // count as passed: the index stays at 2, and the popup with the condition opens once more.
    KRN::FireGameEnds(KRN::GetPlayer1(), KRN::GetPlayer2());
    Rest();
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
    ASSERT_TRUE(RunUntilMenu(EVENTS));
    Rest(2.0f);
    EXPECT_EQ(Way()->m_currentNodeIndex, 2) << "it ended in another way";
    EXPECT_TRUE(WinCondition());
    UiPlayer::Picture("win_condition_missed");
    PopupManager::GetInstance()->DeactivatePopup();
    Rest();

    while (Way()->PassNode());
    EXPECT_TRUE(Way()->IsCompleted()) << "there is nothing to be played again";

    // The leagues of a time long after the event's end. The event is then updated with an earlier time, as if the clock
    // had been set back.
    LeagueSource later;
    const std::string league = RoadToGloryLeagues::IdFor(eCharacterNames::Polar);
    later.Leave(league);
    // This is the time at which the league could be added at the start of the test. The time alone
    // therefore can't be why it stays away now; the completed road must be the reason.
    RoadToGloryLeagues::Current().AddLeagues(later, now);
    EXPECT_FALSE(later.leagues.GetLeague(league)) << "it never comes again";
}
