// Through an event: from the list into the ring, and back to what it has paid.
#include "fight/episodes/EpisodeData.h"
#include "game/StoryRoad.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/events/PanelMenuEvents.h"
#include "screens/events/PanelMenuEventsObject.h"
#include "screens/frame/PanelMenuLocked.h"
#include "ui/framework/PanelPopupOk.h"
#include "ui/framework/PanelPopupYesNo.h"

using namespace StoryRoad;

namespace {

constexpr UIManager::MenuState EVENTS = UIManager::MenuState::EVENTS;

const PanelMenuEvents& Events() { return *Scenes::FindComponent<PanelMenuEvents>(); }
Team& EventTeam() { return PlayerData::Current().m_teamSystem->m_pveEventTeam; }
std::shared_ptr<PvEProgressionData> Way() { return PvEProgressionData::Of(GameManager::m_instance->m_PvEEvent); }

class EventRoad : public GameTest
{
protected:
    void SetUp() override
    {
        GameTest::SetUp();
        StartGame();
    }
    static void ToEvents()
    {
        UIManager::OnMenuUITransitionEvent(EVENTS);
        Rest(1.5f);
    }
    static void EndEvent()
    {
        const auto event = GameManager::m_instance->m_PvEEvent;
        event->league->SetStatus(QV_LeagueStatus::Completed);
        EventManager::OnEventStatusChanged(event, QV_LeagueStatus::Started);
        Rest();
    }
    /// Of who has just come to level 3.
    static void ToMap()
    {
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
        ToEvents();
        UiPlayer::Picture("events");
        UiPlayer::Click(Events().GetEventObject(0)->Object());
        Rest(1.5f);
        UiPlayer::Picture("event_difficulties");
        UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
        Rest(1.5f);
        UiPlayer::Picture("event_team");
        CommitTeam();
    }
};

}

TEST_F(EventRoad, OpensWithTheLevel)
{
    ToEvents();
    const auto* locked = Scenes::FindComponent<PanelMenuLocked>();
    ASSERT_TRUE(locked && locked->Object().IsActive());
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    EXPECT_FALSE(locked->Object().IsActive());
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    ToEvents();
    EXPECT_FALSE(locked->Object().IsActive());
    EXPECT_TRUE(Events().GetEventObject(0)->IsOpen());
}

TEST_F(EventRoad, LeadsFromTheListToItsPrizes)
{
    ToMap();
    ASSERT_EQ(Events().State(), eMapStep::SELECT_NODE);
    UiPlayer::Picture("event_map");
    const int64_t before = PlayerData::Current().m_wallet.Cash();
    Fight(0, true, EVENTS);
    Rest(5.0f);
    EXPECT_EQ(PanelMenuNodeSelect::Get()->GetNodeObject(1)->Status(), eStatus::UNLOCKED);
    EXPECT_GT(PlayerData::Current().m_wallet.Cash(), before);

    // He has come as far as the last fight.
    const int last = static_cast<int>(Way()->Episode()->GetDifficulty(0)->Nodes.size()) - 1;
    while (Way()->m_currentNodeIndex < last) Way()->PassNode();
    Way()->nodeProgress.reset();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    ToEvents();
    for (int slot : {0, 1}) EventTeam().SetHealthForSlot(1.0e9f, slot);
    Fight(last, true, EVENTS);
    Rest(6.0f);
    UiPlayer::Picture("event_won");
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopupActive()) << "he is told what he gets";
    CloseAll();
    EXPECT_EQ(Events().State(), eMapStep::SELECT_EPISODE);
    EXPECT_TRUE(EventTeam().m_bTeamEditOptionEnabled);
    EXPECT_TRUE(Way()->IsOpen(1));
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    EndEvent();
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive()) << "that is no news to who is through with it";
}

TEST_F(EventRoad, FreesTheTeamWhenTheEventEnds)
{
    ToMap();
    ASSERT_FALSE(EventTeam().m_bTeamEditOptionEnabled);
    EndEvent();
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupOk>()) << "he is told";
    UiPlayer::Picture("event_ended");
    EXPECT_TRUE(EventTeam().m_bTeamEditOptionEnabled);
    EXPECT_EQ(Events().State(), eMapStep::OVERVIEW);
    EXPECT_FALSE(GameManager::m_instance->m_PvEEvent);
}

TEST_F(EventRoad, LeadsBackToTheListForWhoeverGivesUp)
{
    ToMap();
    UIManager::GetInstance()->OnInput_Back();
    Rest(0.5f);
    const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question);
    UiPlayer::Click(*question->objButtonNegative);
    Rest();
    EXPECT_EQ(Events().State(), eMapStep::SELECT_EPISODE);
    EXPECT_TRUE(EventTeam().m_bTeamEditOptionEnabled);
    UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(1), "buttonSelect");
    Rest(0.5f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupOk>()) << "the first one isn't won";
    PopupManager::GetInstance()->DeactivatePopup();
    Rest();
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    EXPECT_EQ(Events().State(), eMapStep::OVERVIEW);
    UiPlayer::Click(Events().GetEventObject(0)->Object());
    Rest();
    UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
    Rest(1.5f);
    CommitTeam();
    EXPECT_EQ(Events().State(), eMapStep::SELECT_NODE) << "he can begin anew";
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORY);
    Rest();
    EXPECT_NE(Story().State(), eMapStep::SELECT_NODE) << "the story isn't on that way";
    ToEvents();
    EXPECT_EQ(Events().State(), eMapStep::SELECT_NODE);
    EXPECT_TRUE(PanelMenuNodeSelect::Get()->GetActive());
}
