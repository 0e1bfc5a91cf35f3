// The way through an event: from the list into the ring, and back to its rewards.
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/ui/UiRoot.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/kinds/eMoveType.h"
#include "game/matches/KilledWhileWinning.h"
#include "game/matches/StoryRoad.h"
#include "game/reports/HeardReports.h"
#include "modes/events/CampaignEventProgressionData.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "modes/quests/QuestSystemManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/passes/BeltBonusList.h"
#include "player/passes/VipPassManager.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/Warehouse.h"
#include "roster/kinds/eShowType.h"
#include "roster/teams/TeamSystem.h"
#include "screens/allianceevents/PanelPopupAlliancePlayerBonus.h"
#include "screens/events/PanelMenuCampaignEventDataObject.h"
#include "screens/events/PanelMenuCampaignEventObject.h"
#include "screens/events/PanelMenuCampaignEvents.h"
#include "screens/events/PanelMenuEventTypeSelection.h"
#include "screens/events/PanelMenuEvents.h"
#include "screens/events/PanelMenuEventsObject.h"
#include "screens/events/PanelPopupUnlockingConditions.h"
#include "screens/frame/PanelMenuLocked.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/team/PanelMenuSquadSelectObject.h"
#include "screens/team/builder/PanelMenuSquadSelectOpponentObject.h"
#include "screens/team/popups/PanelPopupEntryCriteria.h"
#include "screens/team/popups/PanelPopupRewards.h"
#include "screens/team/popups/PanelPopupTitleOffer.h"
#include "screens/tutorial/PanelTutorial.h"
#include "support/Frames.h"
#include "ui/framework/Guide.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelMenuRewardObject.h"

#include <gmock/gmock.h>

using namespace StoryRoad;
using testing::Contains;
using testing::HasSubstr;
using testing::IsSupersetOf;

namespace {

constexpr UIManager::MenuState EVENTS = UIManager::MenuState::EVENTS;

const PanelMenuEvents& Events() { return *Scenes::FindComponent<PanelMenuEvents>(); }
const PanelMenuCampaignEvents& Campaigns() { return *Scenes::FindComponent<PanelMenuCampaignEvents>(); }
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
        const auto& kinds = *Scenes::FindComponent<PanelMenuEventTypeSelection>();
        if (kinds.panelMain->IsActive()) UiPlayer::Click(*kinds.objButtonEvent);
        Rest(1.5f);
    }
    static void GoBack()
    {
        UiPlayer::Click(*UiRoot::Get().Object().FindDeep("backButton"));
        Rest(1.5f);
    }
    static void EndEvent()
    {
        const auto event = GameManager::m_instance->m_PvEEvent;
        event->league->SetStatus(QV_LeagueStatus::Completed);
        EventManager::OnEventStatusChanged(event, QV_LeagueStatus::Started);
        Rest();
    }
    /// Opens the first event's map as a player of level 3.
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

/// The list of events when a server's table has no categories for them, and so no tabs.
class EventsWithoutTabs : public EventRoad
{
protected:
    void SetUp() override
    {
        ASSERT_TRUE(Files::Write(m_update / ("QuovaneGamesData/game_variable_api_files/cdn_files/"
                                             "31_EventsSubNavigationInfo/PvEEventsSubNavigationMenuList.txt"),
                                 "{}"));
        Resources::AddRoot(m_update.Path());
        EventRoad::SetUp();
    }
    TemporaryFolder m_update;
};

}

TEST_F(EventsWithoutTabs, StandInOneList)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    ToEvents();
    EXPECT_TRUE(Events().GetEventObject(0)->IsOpen());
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

/// A server may send the event only after the player has opened the list of events. Until then, the player's way
/// through it must be kept.
TEST_F(EventRoad, KeepsTheWayThroughAnEventThatIsToCome)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    for (const bool isKnown : {true, false}) {
        EventManager::Current().Load(isKnown ? Json::Members{{"Served_1", "{}"}} : Json::Members());
        EventTeam().m_id = "Served_1";
        EventTeam().m_bTeamEditOptionEnabled = false;
        ToEvents();
        EXPECT_EQ(EventTeam().m_id, isKnown ? "Served_1" : "");
        EXPECT_EQ(EventTeam().m_bTeamEditOptionEnabled, !isKnown);
        EXPECT_EQ(PopupManager::GetInstance()->GetPopupActive(), !isKnown)
            << "the player should be told of an event's end, and only then";
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        Rest();
    }
}

TEST_F(EventRoad, TellsByWhichRulesAFightWillGo)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    ToEvents();
    UiPlayer::Click(Events().GetEventObject(0)->Object());
    Way()->Episode()->GetDifficulty(0)->Nodes.front().m_nodeFightList.front().m_matchType = eMatchType::NoDQ;
    Rest(1.5f);
    UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
    Rest(1.5f);
    UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonPreview");
    Rest(1.5f);
    // This is only a preview: a press doesn't enter the node, but shows what it asks for.
    UiPlayer::Click(*PanelMenuNodeSelect::Get()->GetNodeObject(0), "objButton");
    ASSERT_TRUE(PanelTooltip::IsActive());
    EXPECT_THAT(UiPlayer::TextOf(*Scenes::FindComponent<PanelTooltip>(), "labelTooltip"), HasSubstr("a chair"));
}

/// No map may cost more energy than the player can have, or nobody could ever enter it.
TEST_F(EventRoad, NeverAsksForMoreEnergyThanThereIsRoomFor)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    const ModeSpecificEnergy& energy =
        PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(eGameMode::PVE_EVENT);
    const std::string most = std::to_string(energy.m_MaxEnergyLevel);
    ToEvents();
    const auto map = PvEProgressionData::Of(Events().GetEventObject(0)->Shown())->Episode();
    map->m_traversalCost = energy.m_MaxEnergyLevel + 1;
    UiPlayer::Click(Events().GetEventObject(0)->Object());
    Rest(1.5f);
    const PanelMenuEpisodeSelectObject& card = *PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0);
    EXPECT_EQ(UiPlayer::TextOf(card, "labelEnergyRequired"), most);
    UiPlayer::Click(card, "buttonSelect");
    Rest(1.5f);
    EXPECT_EQ(UiPlayer::TextOf(*PanelMenuSquadSelectTeam::Get(), "labelEnergy"), most);
    CommitTeam();
    EXPECT_EQ(energy.m_EnergyLevel, 0);
    EXPECT_EQ(PanelMenuNodeSelect::Get()->GetNodeObject(1)->labelNode->Text(), most);
}

TEST_F(EventRoad, SomebodyWaitsAtAFightWhoseMapNamesNobody)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    ToEvents();
    const auto map = PvEProgressionData::Of(Events().GetEventObject(0)->Shown())->Episode();
    map->GetDifficulty(0)->Nodes.front().m_nodeFightList.front().m_opponentList.clear();
    UiPlayer::Click(Events().GetEventObject(0)->Object());
    Rest(1.5f);
    UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
    Rest(1.5f);
    CommitTeam();
    ASSERT_NO_FATAL_FAILURE(Fight(0, true, EVENTS));
    CloseAll();
    EXPECT_EQ(Way()->m_currentNodeIndex, 1);
}

TEST_F(EventRoad, TellsHowMuchStrongerItsOpponentsHaveBecome)
{
    ToMap();
    Way()->CurrentMap()->m_replayIterationIndex = 2;
    for (const bool doGrow : {false, true}) {
        GameManager::m_instance->m_PvEEvent->EnableDifficultyScaling = doGrow;
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        Rest();
        ToEvents();
        EXPECT_EQ(UiPlayer::IsShown(*PanelMenuNodeSelect::Get(), "buttonCompletions"), doGrow);
        Popups::Open<PanelPopupRewards>(*Way()->Episode()->GetDifficulty(0), Way()->GetPlace(), Way().get());
        const auto prizes = PopupManager::GetInstance()->GetPopup<PanelPopupRewards>();
        const auto* prize = prizes->Object().GetInChildren<PanelMenuRewardObject>();
        EXPECT_EQ(prize->objClaimed->IsActive(), !doGrow) << "each time it pays";
        prizes->ClosePopup(true);
        Rest();
    }
    UiPlayer::Click(*PanelMenuNodeSelect::Get(), "buttonCompletions");
    Rest(0.5f);
    UiPlayer::Picture("event_completions");
    const auto told = PopupManager::GetInstance()->GetPopup<PanelPopupAlliancePlayerBonus>();
    ASSERT_TRUE(told);
    EXPECT_EQ(UiPlayer::TextOf(*told, "labelDiffRatings"), "+20%");
    EXPECT_FLOAT_EQ(Way()->GetOpponentMultiplier(0), 1.2f);
}

TEST_F(EventRoad, LeadsFromTheListToItsPrizes)
{
    HeardReports heard;
    ToMap();
    ASSERT_EQ(Events().State(), eMapStep::SELECT_NODE);
    UiPlayer::Picture("event_map");
    EXPECT_TRUE(UiPlayer::IsShown(*PanelMenuNodeSelect::Get(), "labelTime"))
        << "the event comes again, but the player should see when this way through it ends";
    EXPECT_THAT(heard.TakeNames(), Contains("Events_Begin"));
    const int64_t before = PlayerData::Current().m_wallet.Cash();
    Fight(0, true, EVENTS);
    Rest(5.0f);
    EXPECT_EQ(PanelMenuNodeSelect::Get()->GetNodeObject(1)->Status(), eStatus::UNLOCKED);
    EXPECT_TRUE(Scenes::FindComponent<PanelMenuPlayer>()->backButton->IsActive()) << "to other events";
    EXPECT_GT(PlayerData::Current().m_wallet.Cash(), before);
    EXPECT_THAT(heard.TakeNames(), IsSupersetOf({"Events_Node_Selection", "Events_Fight_Start", "Events_Fight_End",
                                                 "Events_Fight_Reward_Others"}));

    // Lets the player pass all nodes up to the last one.
    const int last = static_cast<int>(Way()->Episode()->GetDifficulty(0)->Nodes.size()) - 1;
    while (Way()->m_currentNodeIndex < last) Way()->PassNode();
    Way()->nodeProgress.reset();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    ToEvents();
    for (int slot : {0, 1}) EventTeam().SetHealthForSlot(1.0e9f, slot);
    UiPlayer::Click(PanelMenuNodeSelect::Get()->GetNodeObject(last)->objButton->Object());
    Rest(2.0f);
    const auto* narration = PanelMenuNarration::Get();
    ASSERT_TRUE(narration && narration->GetActive()) << "the last one says something first";
    EXPECT_FALSE(narration->labelDialogue->Text().empty());
    UiPlayer::Picture("event_greeting");
    Listen();
    FightFrom(*PanelMenuSquadSelect::Get(), true, EVENTS);
    Rest(6.0f);
    UiPlayer::Picture("event_won");
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopupActive()) << "the player should be told what the victory brings";
    CloseAll();
    EXPECT_EQ(Events().State(), eMapStep::SELECT_EPISODE);
    EXPECT_TRUE(EventTeam().m_bTeamEditOptionEnabled);
    EXPECT_TRUE(Way()->IsOpen(1));
    EXPECT_THAT(heard.TakeNames(), IsSupersetOf({"Events_Difficulty_Reward_Others", "Event_Difficulty_Complete"}));
    UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
    Rest(0.5f);
    UiPlayer::Picture("event_again");
    const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question) << "its big prize doesn't come a second time";
    UiPlayer::Click(*question->objButtonPositive);
    Rest(1.5f);
    EXPECT_EQ(Events().State(), eMapStep::SELECT_TEAM);
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    ASSERT_EQ(Events().State(), eMapStep::SELECT_EPISODE);
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    EndEvent();
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive()) << "that is no news to who is through with it";
}

TEST_F(EventRoad, OffersHelpAfterADefeat)
{
    ModeProgression::IsNewcomer = [] { return false; };
    ToMap();
    Fight(0, false, EVENTS);
    Rest(2.0f);
    UiPlayer::Picture("event_lost");
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive())
        << "a new player should be offered no sale after a defeat";
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
    for (int slot : {0, 1}) EventTeam().SetHealthForSlot(1.0e9f, slot);
    Fight(0, false, EVENTS);
    Rest(2.0f);
    const auto offer = PopupManager::GetInstance()->GetPopup<PanelPopupUpgradeOffer>();
    ASSERT_TRUE(offer);
    UiPlayer::PressEnter(); // skips the animation in which the offer's items appear and its price falls
    UiPlayer::Picture("event_lost_offer");
    UiPlayer::Click(*offer->buttonClose);
    Rest();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    ToEvents();
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive()) << "once is enough";
}

TEST_F(EventRoad, FreesTheTeamWhenTheEventEnds)
{
    ToMap();
    ASSERT_FALSE(EventTeam().m_bTeamEditOptionEnabled);
    EndEvent();
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupOk>())
        << "the player should be told that the event has ended";
    UiPlayer::Picture("event_ended");
    EXPECT_TRUE(EventTeam().m_bTeamEditOptionEnabled);
    EXPECT_EQ(Events().State(), eMapStep::OVERVIEW);
    EXPECT_FALSE(GameManager::m_instance->m_PvEEvent);
}

/// While the player chooses a difficulty, a server gives the event a map that only later versions have. The player must
/// be able to leave.
TEST_F(EventRoad, LetsThePlayerLeaveAnEventWithoutAMap)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    ToEvents();
    const EventManager::EventPtr event = Events().GetEventObject(0)->Shown();
    UiPlayer::Click(Events().GetEventObject(0)->Object());
    Rest(1.5f);
    ASSERT_EQ(Events().State(), eMapStep::SELECT_EPISODE);
    event->missionData = event->missionForAll = "OfALaterVersion";
    event->m_PvEMode = nullptr;
    EventManager::OnEventsAdded();
    Rest();
    EXPECT_EQ(Events().State(), eMapStep::OVERVIEW);
}

/// An event seemed to be over, because the clock was ahead or the event was prolonged later. The player must be able to
/// go on at the same node. Choosing a new team must cost the energy that the button shows.
TEST_F(EventRoad, GoesOnAtTheSameNodeThoughItSeemedToBeOver)
{
    ToMap();
    Fight(0, true, EVENTS);
    Rest(5.0f);
    ASSERT_TRUE(Way()->EnterNode(1));
    const EventManager::EventPtr event = GameManager::m_instance->m_PvEEvent;
    EndEvent();
    PopupManager::GetInstance()->DeactivatePopup();
    event->league->SetStatus(QV_LeagueStatus::Started);
    EventManager::OnEventStatusChanged(event, QV_LeagueStatus::Completed);
    Rest();
    PanelMenuEvents::OnSelectEventEvent(event);
    Rest(1.5f);
    UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
    Rest(1.5f);
    const ModeSpecificEnergy& energy =
        PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(eEnergyMode::DEFAULT);
    const int before = energy.m_EnergyLevel;
    ASSERT_TRUE(PanelMenuSquadSelectTeam::Get()->buttonEnergy->IsActive());
    CommitTeam();
    ASSERT_EQ(Events().State(), eMapStep::SELECT_NODE);
    EXPECT_EQ(Way()->m_currentNodeIndex, 1);
    EXPECT_EQ(std::to_string(before - energy.m_EnergyLevel), PanelMenuSquadSelectTeam::Get()->labelEnergy->Text());
}

/// The event ends while a lesson allows no button but the one that heals, which disappears with the event. The player
/// must still get home.
TEST_F(EventRoad, EndsDuringALesson)
{
    ToMap();
    for (int slot = 0; slot < EventTeam().Count(); ++slot)
        if (EventTeam().GetCharacterForSlot(slot)) EventTeam().SetHealthForSlot(1.0f, slot);
    Enter(0);
    GameManager::Manager<TutorialProgressionData>()->ResetTutorial(eTutorial::HEAL_1);
    TutorialManager::teaches = true;
    const auto& lesson = *UiRoot::Get().Object().GetInChildren<PanelTutorial>(true);
    const auto points = [&lesson] { return lesson.shadeAbove->Object().IsActive() && lesson.animInput->IsActive(); };
    for (int taps = 0; taps < 40 && !points(); ++taps) {
        std::this_thread::sleep_for(std::chrono::milliseconds(50)); // the lesson's lines fade in by the real clock
        Rest(0.5f);
        if (lesson.objSkip->IsActive()) UiPlayer::Click(*lesson.objSkip);
    }
    ASSERT_TRUE(points());
    EndEvent();
    PopupManager::GetInstance()->DeactivatePopup();
    Rest(5.0f);
    EXPECT_FALSE(Guide::current->HoldsMenu());
}

TEST_F(EventRoad, ANewTeamReadsWhomItWillMeetAndNotWhoIsBeatenAlready)
{
    ToMap();
    const std::shared_ptr<PvEProgressionData> way = Way();
    EpisodeDifficulty& map = *way->Episode()->GetDifficulty(0);
    const size_t all = map.GetAllOpponents().size(), first = map.Nodes.front().GetAllOpponentsList().size();
    ASSERT_GT(first, 0u);
    way->PassNode();
    way->nodeProgress.reset();
    PvEProgressionData::ReleaseTeam(EventTeam());
    UIManager::GetInstance()->OnInput_Back();
    Rest(1.5f);
    ASSERT_EQ(Events().State(), eMapStep::SELECT_TEAM);
    UiPlayer::Picture("event_team_on_the_way");
    const PanelMenuSquadSelectTeam& builder = *PanelMenuSquadSelectTeam::Get();
    size_t told = 0;
    for (const auto& gender : {builder.oppMale, builder.oppFemale})
        told += static_cast<size_t>(std::stoi(gender->labelCount->Text().substr(1)));
    EXPECT_EQ(told, all - first);
}

TEST_F(EventRoad, LeadsFromABannerIntoItsEvent)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    const auto events = EventManager::Current().GetEvents(eGameMode::PVE_EVENT, QV_LeagueStatus::Started);
    const auto open = std::ranges::find_if(
        events, [](const auto& event) { return event->IsOpenToPlayer() && event->modeData.CanEnter(); });
    ASSERT_NE(open, events.end());
    PanelMenuEventTypeSelection::ShowEvent((*open)->league->id);
    Rest(1.5f);
    UiPlayer::Picture("event_of_banner");
    EXPECT_EQ(Events().State(), eMapStep::SELECT_EPISODE);
}

TEST_F(EventRoad, TellsAtABannerThatAnotherEventIsRunning)
{
    ToMap();
    const auto mine = GameManager::m_instance->m_PvEEvent;
    const auto follow = [](const EventData& event) {
        PanelMenuEventTypeSelection::ShowEvent(event.league->id);
        Rest(1.0f);
        UiPlayer::Picture("event_elsewhere");
        return PopupManager::GetInstance()->GetPopup<PanelPopupOk>();
    };
    EXPECT_FALSE(follow(*mine));
    const auto events = EventManager::Current().GetEvents(eGameMode::PVE_EVENT, QV_LeagueStatus::Started);
    const auto other = std::ranges::find_if(events, [&](const auto& each) { return each != mine; });
    ASSERT_NE(other, events.end());
    const auto told = follow(**other);
    ASSERT_TRUE(told);
    EXPECT_THAT(UiPlayer::TextOf(*told, "labelInfo"), HasSubstr(mine->league->name));
    EXPECT_EQ(Events().State(), eMapStep::SELECT_NODE);
}

TEST_F(EventRoad, LeadsBackToTheKindsFromTheInbox)
{
    ToMap();
    const auto& kinds = *Scenes::FindComponent<PanelMenuEventTypeSelection>();
    const auto lookIntoInbox = [] {
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SOCIAL);
        Rest();
        GoBack();
    };
    lookIntoInbox();
    EXPECT_TRUE(PanelMenuNodeSelect::Get()->GetActive());
    GoBack();
    ASSERT_TRUE(kinds.panelMain->IsActive());
    lookIntoInbox();
    EXPECT_TRUE(kinds.panelMain->IsActive());
    UiPlayer::Click(*kinds.objButtonCampaign);
    Rest(1.5f);
    lookIntoInbox();
    EXPECT_TRUE(Campaigns().IsOpen())
        << "the campaigns should stay open, although the player is on the way through another event";
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    UIManager::OnMenuUITransitionEvent(EVENTS);
    Rest(1.5f);
    EXPECT_TRUE(PanelMenuNodeSelect::Get()->GetActive()) << "the player should come back to the way through the event";
}

TEST_F(EventRoad, LeadsBackToTheListOnceItIsGivenUp)
{
    ToMap();
    UiPlayer::Click(*PanelMenuNodeSelect::Get(), "buttonQuit");
    Rest(0.5f);
    const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question);
    UiPlayer::Click(*question->objButtonNegative);
    Rest();
    EXPECT_EQ(Events().State(), eMapStep::SELECT_EPISODE);
    EXPECT_TRUE(EventTeam().m_bTeamEditOptionEnabled);
    const PanelMenuEpisodeSelectObject& second = *PanelMenuEpisodeSelect::Get()->GetEpisodeObject(1);
    EXPECT_FALSE(second.IsOpen());
    EXPECT_EQ(UiPlayer::TextOf(second, "labelLocked"), "Easy") << "it opens once the first one is won";
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    EXPECT_EQ(Events().State(), eMapStep::OVERVIEW);
    UiPlayer::Click(Events().GetEventObject(0)->Object());
    Rest();
    UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
    Rest(1.5f);
    CommitTeam();
    EXPECT_EQ(Events().State(), eMapStep::SELECT_NODE) << "the player should be able to begin the event anew";
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::STORY);
    Rest();
    EXPECT_NE(Story().State(), eMapStep::SELECT_NODE) << "the story isn't on that way";
    ToEvents();
    EXPECT_EQ(Events().State(), eMapStep::SELECT_NODE);
    EXPECT_TRUE(PanelMenuNodeSelect::Get()->GetActive());
}

static void Relist()
{
    EventManager::OnEventsAdded();
    Rest();
}

/// Events may ask for a VIP pass of a certain stage, or for a certain last move, although no packaged event does.
TEST_F(EventRoad, MayBeForVipsAndAskForALastMove)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    ToEvents();
    const PanelMenuEventsObject& card = *Events().GetEventObject(0);
    ModeData& rules = card.Shown()->modeData;
    rules.vip_pass = true;
    Relist();
    UiPlayer::Picture("event_for_vips");
    EXPECT_FALSE(card.IsOpen());
    EXPECT_TRUE(Events().vipPassInfo->IsActive());
    VipPassManager& pass = *PlayerData::Current().m_vipPassManager;
    pass.UpdateVipPass({.productId = "com.quovanegames.kravix.vip_pass_basic",
                        .storeSubscriptionExpTime = GameManager::TimeInSeconds() + 864000});
    rules.stageUnlockLevel = 1;
    Relist();
    UiPlayer::Picture("event_of_a_stage");
    EXPECT_FALSE(card.IsOpen());
    EXPECT_FALSE(Events().vipPassInfo->IsActive()) << "the player has the pass, so nothing should advertise it";
    rules.stageUnlockLevel = 0;
    Relist();
    ASSERT_TRUE(card.IsOpen());

    PvEProgressionData::Of(card.Shown())->Episode()->GetDifficulty(0)->Nodes[0].m_exitEligibility.winMoveType = {
        eMoveType::SPECIAL_MOVE};
    ToMap();
    ASSERT_EQ(Events().State(), eMapStep::SELECT_NODE);
    const auto isTold = [] {
        Rest();
        const bool isThere = static_cast<bool>(PopupManager::GetInstance()->GetPopup<PanelPopupOk>());
        PopupManager::GetInstance()->DeactivatePopup();
        Rest();
        return isThere;
    };
    UiPlayer::Click(*PanelMenuNodeSelect::Get(), "buttonWish");
    UiPlayer::Picture("event_last_move");
    EXPECT_TRUE(isTold());
    Fight(0, true, EVENTS);
    EXPECT_TRUE(isTold()) << "it ended in another way";
    EXPECT_EQ(Way()->m_currentNodeIndex, 0);

    pass.ExpireSubscriptionVipPass();
    Rest(1.0f);
    UiPlayer::Picture("event_pass_lapsed");
    EXPECT_TRUE(isTold());
    EXPECT_EQ(Events().State(), eMapStep::OVERVIEW);
    EXPECT_TRUE(EventTeam().m_bTeamEditOptionEnabled);
}

/// An event for one class admits only wrestlers of that class to the list and the team.
TEST_F(EventRoad, AdmitsOnlyWrestlersWhomTheEventAsksFor)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    ToEvents();
    PanelMenuSubNavigation::OnAttemptSubNavigationEvent(2);
    Rest();
    UiPlayer::Picture("events_of_a_class");
    const auto event = Events().GetEventObject(0)->Shown();
    ASSERT_EQ(event->category, "CLASS");
    UiPlayer::Click(*Events().GetEventObject(0), "objInfoEligibility");
    Rest(0.5f);
    ASSERT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupEntryCriteria>());
    UiPlayer::Picture("event_rules");
    PopupManager::GetInstance()->DeactivatePopup();
    Rest();
    UiPlayer::Click(Events().GetEventObject(0)->Object());
    Rest(1.5f);
    UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
    Rest(1.5f);
    UiPlayer::Picture("event_team_of_a_class");
    const CharacterDetails::Squad team = EventTeam().GetCharacterListForTeam();
    // the team has only one wrestler, since a new player has one man and one woman, of different classes
    ASSERT_EQ(team.size(), 1u);
    EXPECT_TRUE(event->modeData.GetEligible(*team.front()));
    CommitTeam();
    Fight(0, true, EVENTS);
    EXPECT_EQ(Way()->m_currentNodeIndex, 1);
}

/// Events of a show pay shards for the show's loot case, as the screen says where the player chooses a show.
TEST_F(EventRoad, OfAShowBringsShardsForItsCase)
{
    auto ofShows = EventManager::Current().GetEvents(eGameMode::PVE_EVENT, QV_LeagueStatus::None);
    std::erase_if(ofShows, [](const auto& event) { return event->modeData.entry.showTypeList.empty(); });
    ASSERT_FALSE(ofShows.empty());
    for (const auto& event : ofShows) {
        const bool isTorvel = event->modeData.entry.showTypeList.front() == eShowType::TORVEL;
        const int itsCase = static_cast<int>(isTorvel ? GachaType::COLLECTION_TORVEL : GachaType::COLLECTION_SKELDA);
        const auto way = PvEProgressionData::MakeForOther(event);
        ASSERT_TRUE(way);
        for (const EpisodeDifficulty& difficulty : way->Episode()->m_difficulty)
            EXPECT_TRUE(std::ranges::any_of(difficulty.m_difficultyReward.m_ItemList, [&](const RewardItem& item) {
                return item.m_ItemCategory == eItemCategory::GACHA_SHARDS && item.m_subType1 == itsCase;
            })) << event->league->name;
    }
}

/// Free agents may enter the event while their contract works. The store sells these contracts.
TEST_F(EventRoad, LetsFreeAgentsInWhileTheirContractWorks)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 3;
    auto ofShows = EventManager::Current().GetEvents(eGameMode::PVE_EVENT, QV_LeagueStatus::None);
    std::erase_if(ofShows, [](const auto& event) { return event->modeData.entry.showTypeList.empty(); });
    for (const auto& [key, who] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary()) {
        CharacterDetails withContract(*who);
        withContract.m_iCountAppliedFreeAgent = 1;
        withContract.m_IsFreeAgentTypeActive = true;
        const auto opens = [&](const auto& event) {
            return !event->modeData.GetEligible(*who) && event->modeData.GetEligible(withContract);
        };
        EXPECT_TRUE(!who->m_IsAuthority || std::ranges::any_of(ofShows, opens))
            << who->GetNameDisplay() << " has nothing of a contract";
    }

    const auto event = *std::ranges::find(ofShows, QV_LeagueStatus::Started, &EventData::Status);
    event->modeData.entry.showTypeList = {eShowType::ZOMBIE};
    player.AddedCharactersToOwnedList(eCharacterNames::Baker, eRarity::STAR_1, 1, "");
    const auto baker = player.GetOwnedCharacter(eCharacterNames::Baker, eRarity::STAR_1);
    ToEvents();
    const auto enter = [&] {
        PanelMenuEvents::OnSelectEventEvent(event);
        Rest(1.5f);
        const bool isRefused = PopupManager::GetInstance()->GetPopup<PanelPopupEntryCriteria>() != nullptr;
        PopupManager::GetInstance()->DeactivatePopup();
        Rest();
        return !isRefused;
    };
    EXPECT_FALSE(enter());
    ASSERT_TRUE(baker->ApplyFreeAgent());
    baker->m_character->m_IsFreeAgentTypeActive = false;
    EXPECT_FALSE(enter()) << "Baker rests after the contract, and shouldn't be let in";
    baker->m_character->m_IsFreeAgentTypeActive = true;
    EXPECT_TRUE(enter());
    UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
    Rest(1.5f);
    CommitTeam();
    baker->m_character->m_IsFreeAgentTypeActive = false;
    EXPECT_TRUE(enter()) << "Baker is on the way through the event already, and may go on";
    EXPECT_EQ(Events().State(), eMapStep::SELECT_NODE);
}

/// All open events must have a team for the player, even if the player's best characters are all women.
TEST_F(EventRoad, ProposesATeamForEachOfItsFights)
{
    constexpr int tabs = 3, best = 4;
    using enum eCharacterNames;
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 15;
    for (const eCharacterNames name : {Juniper, Comet, Granite, Thistle, Mantis}) {
        player.AddedCharactersToOwnedList(name, eRarity::STAR_5, 1, "");
        player.GetOwnedCharacterDetails(name, eRarity::STAR_5)->InitCharacterDetailsForRankAndLevel(best, 4);
    }
    for (const eCharacterNames name : {Falcon, Baker, Oak})
        player.AddedCharactersToOwnedList(name, eRarity::STAR_1, 1, "");
    int events = 0;
    ToEvents();
    for (int tab = 0; tab < tabs; ++tab)
        for (size_t place = 0;; ++place) {
            EventTeam().Reset();
            PanelMenuSubNavigation::OnAttemptSubNavigationEvent(tab);
            Rest();
            const auto cards = Events().Object().GetAllInChildren<PanelMenuEventsObject>();
            if (place >= cards.size()) break;
            if (!cards[place]->IsOpen()) continue;
            const std::string name = cards[place]->Shown()->league->id;
            UiPlayer::Click(cards[place]->Object());
            Rest(1.5f);
            UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
            Rest(1.5f);
            const CharacterDetails::Squad team = EventTeam().GetCharacterListForTeam();
            CharacterDetails::Squad idle = team;
            for (const EpisodeNode& node : Way()->Episode()->GetDifficulty(0)->Nodes)
                for (const NodeFight& fight : node.m_nodeFightList) {
                    const auto fits = [&](const CharacterDetails* who) {
                        return who->GetCharacterGender(fight.GetFightGender()) ||
                               fight.GetFightGender() == eFightGender::MIX;
                    };
                    const int opponents = static_cast<int>(fight.Opponents().size());
                    EXPECT_GE(std::ranges::count_if(team, fits),
                              FightBase::GetFightPlayers(fight.m_fightType, opponents))
                        << name << ", node " << node.m_id + 1;
                    if (node.HasFight()) std::erase_if(idle, fits);
                }
            EXPECT_THAT(idle, testing::IsEmpty()) << name << " has no fight for them";
            ++events;
            GoBack(); // goes back to the screen with the event's difficulties
            GoBack(); // goes back to the list of events
        }
    EXPECT_GE(events, tabs);
}

/// A challenge asks for a wrestler of the class "powerhouse". The player has one, but could also choose somebody else,
/// and must be told whom the challenge asks for.
TEST_F(EventRoad, TellsWhomAChallengeAsksFor)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 15;
    QuestSystemManager::Current().Update();
    ToEvents();
    ASSERT_EQ(Events().GetEventObject(0)->Shown()->eventTag, "OpenRing");
    UiPlayer::Click(Events().GetEventObject(0)->Object());
    Rest(1.5f);
    UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
    Rest(1.5f);
    RewardAnalyser::ProcessItem(ItemInfo::Of(eItemCategory::CHARACTERS, static_cast<int>(eCharacterNames::Falcon),
                                             static_cast<int>(eRarity::STAR_1), 1),
                                1, "");
    constexpr int place = 2;
    EventTeam().SetCharacterForSlot(
        PlayerData::Current().GetOwnedCharacter(eCharacterNames::Falcon, eRarity::STAR_1)->m_character, place);
    UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
    Rest();
    UiPlayer::Picture("challenge_team");
    const auto ready = PopupManager::GetInstance()->GetPopup<PanelPopupOk>();
    ASSERT_TRUE(ready);
    UiPlayer::Click(*ready, "buttonCenter");
    Rest(1.5f);
    ASSERT_EQ(Events().State(), eMapStep::SELECT_NODE);

    Enter(0);
    const auto slots = PanelMenuSquadSelect::Get()->gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectObject>();
    UiPlayer::Click(slots[place]->Object());
    Rest();
    UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonFight");
    Rest();
    UiPlayer::Picture("challenge_fighter");
    const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question);
    UiPlayer::Click(*question, "buttonLeft");
    Rest();
    EXPECT_TRUE(PanelMenuSquadSelect::Get()->IsWaiting());
}

/// Checks what the first town's list of rewards says about those for completing the town. They are paid twice;
/// `timesLeft` is how often the player can still get them.
static void TellsHowOftenItPays(int timesLeft)
{
    UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonRewards");
    Rest(0.5f);
    UiPlayer::Picture(Text::Format("campaign_pays_{0}", timesLeft));
    const auto prizes = PopupManager::GetInstance()->GetPopup<PanelPopupRewards>();
    ASSERT_TRUE(prizes);
    EXPECT_EQ(UiPlayer::TextOf(*prizes, "labelFightRewards"),
              timesLeft > 1 ? Texts::Format("k_POP_REWARDS_EPISODE_TIMES", timesLeft)
                            : Texts::Get("k_POP_REWARDS_EPISODE_COMPLETION"));
    prizes->ClosePopup(true);
    Rest(0.5f);
}

/// Checks that the game warns of a team that lacks a character for the next event.
static void WarnsOfTeam(const CampaignEventProgressionData& campaign)
{
    auto& next = const_cast<CampaignEventData&>(*campaign.GetConditions(1));
    const CampaignEventData written = std::exchange(next, {});
    next.m_ClassValue = eCharacterColors::SHOWMAN;
    UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
    Rest();
    UiPlayer::Picture("campaign_warning");
    const auto warning = PopupManager::GetInstance()->GetPopup<PanelPopupUnlockingConditions>();
    ASSERT_TRUE(warning);
    UiPlayer::Click(*warning, "buttonLeft");
    Rest();
    EXPECT_EQ(Campaigns().State(), eMapStep::SELECT_TEAM);
    next = written;
}

static void RestoreTeam()
{
    for (int slot : {0, 1}) PlayerData::Current().m_teamSystem->m_campaignEventTeam.SetHealthForSlot(1.0e9f, slot);
}

/// Comes back to the map with a rested team, in front of the node that the test has chosen.
static void ComeBackTo(CampaignEventProgressionData& campaign)
{
    campaign.nodeProgress.reset();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    UIManager::OnMenuUITransitionEvent(EVENTS);
    Rest(1.5f);
    RestoreTeam();
}

/// A fight is won, but not in the way that its node asks for: the player is paid, and stays before the node.
static void PaysForAnyWin(CampaignEventProgressionData& campaign)
{
    EpisodeNode& node = *campaign.Episode()->GetDifficulty(0)->GetNode(campaign.m_currentNodeIndex);
    const Reward written = std::exchange(node.m_nodeFightList.front().m_reward,
                                         Reward({RewardItem(eItemCategory::CURRENCY, int(eCurrency::Gold), -1, 7)}));
    node.m_exitEligibility.winMoveType = {eMoveType::SPECIAL_MOVE};
    const int64_t before = PlayerData::Current().m_wallet.Gold();
    Fight(node.m_id, true, EVENTS);
    CloseAll();
    EXPECT_GE(PlayerData::Current().m_wallet.Gold() - before, 7);
    EXPECT_EQ(campaign.m_currentNodeIndex, node.m_id);
    EXPECT_EQ(campaign.CurrentMap()->GetNodeData(node.m_id)->m_status, eStatus::UNLOCKED);
    node.m_exitEligibility.winMoveType.clear();
    node.m_nodeFightList.front().m_reward = written;
    RestoreTeam();
}

/// Trains the player's wrestlers, and returns the name of the map on which they meet their next opponents.
static std::string MetByTheTrained()
{
    EventData& event = *GameManager::m_instance->m_CampaignEvent;
    for (const auto& [id, owned] : PlayerData::Current().m_ownedCharacters) owned->m_character->m_CharRating = 1000;
    event.ChooseGroup();
    return event.missionData;
}

/// If there are more maps than fit on the screen, the list must show the card of the map on which the player goes on.
TEST_F(EventRoad, GoesOnWhereThePlayerSeesIt)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
    ToEvents();
    UiPlayer::Click(Events().GetEventObject(0)->Object());
    Rest(1.5f);
    const int before = Screen::Width();
    Screen::SetSize(Screen::Height(), Screen::Height());
    Rest(0.5f);
    const PanelMenuEpisodeSelect::Opening opening{.progression = Way(),
                                                  .describe = [](int) { return PanelMenuEpisodeSelect::Card(); }};
    PanelMenuEpisodeSelect::EnableDifficultySelect(const_cast<PanelMenuEvents&>(Events()), opening, Way()->Episode(),
                                                   [](int) {});
    Rest(1.5f);
    UiPlayer::Picture("difficulties_narrow");
    const auto* list = PanelMenuEpisodeSelect::Get();
    const auto isSeen = [&](int card) {
        const float x = UiRoot::WorldToScreen(list->GetEpisodeObject(card)->buttonSelect->Object().Position()).x;
        return x > 0.0f && x < static_cast<float>(Screen::Width());
    };
    EXPECT_TRUE(list->GetEpisodeObject(2)->buttonSelect->isMain);
    EXPECT_TRUE(isSeen(2));
    EXPECT_FALSE(isSeen(0));
    Screen::SetSize(before, Screen::Height());
}

/// The player goes from a campaign's card through a chapter and its events, up to all rewards.
TEST_F(EventRoad, LeadsThroughACampaign)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 3;
    UIManager::OnMenuUITransitionEvent(EVENTS);
    Rest(1.5f);
    UiPlayer::Picture("event_types");
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuEventTypeSelection>()->objButtonCampaign);
    Rest(1.5f);
    const auto& card = static_cast<const PanelMenuCampaignEventObject&>(*Campaigns().GetEventObject(0));
    UiPlayer::Picture("campaigns");
    UiPlayer::Click(card.GetSeasonObject(1)->Object());
    Rest(0.3f);
    EXPECT_EQ(Campaigns().State(), eMapStep::OVERVIEW) << "the first chapter isn't through";
    UiPlayer::Click(card.Object()); // leads to the chapter that is due
    Rest(1.5f);
    UiPlayer::Picture("campaign_events");
    EXPECT_FALSE(PanelTooltip::IsActive()) << "its card has gone";
    const auto campaign = CampaignEventProgressionData::Of(GameManager::m_instance->m_CampaignEvent);
    ASSERT_TRUE(campaign);

    const int64_t before = PlayerData::Current().m_wallet.Gold();
    const std::string met = GameManager::m_instance->m_CampaignEvent->missionData;
    for (int event = 0; event < 3; ++event) {
        ASSERT_EQ(Campaigns().State(), eMapStep::SELECT_EPISODE) << event;
        ASSERT_TRUE(campaign->IsOpen(event)) << event;
        const auto& town = *PanelMenuEpisodeSelect::Get()->GetEpisodeObject(event);
        EXPECT_TRUE(town.buttonSelect->isMain) << event;
        if (event < 2) TellsHowOftenItPays(2 - event);
        UiPlayer::Click(town, "buttonSelect");
        Rest(1.5f);
        if (event == 0) WarnsOfTeam(*campaign);
        CommitTeam();
        ASSERT_EQ(Campaigns().State(), eMapStep::SELECT_NODE) << event;
        const int last = static_cast<int>(campaign->Episode()->GetDifficulty(event)->Nodes.size()) - 1;
        while (campaign->m_currentNodeIndex < last) campaign->PassNode();
        ComeBackTo(*campaign);
        if (event == 0) PaysForAnyWin(*campaign);
        Fight(last, true, EVENTS);
        Rest(6.0f);
        UiPlayer::Picture(Text::Format("campaign_won_{0}", event));
        CloseAll();
        if (event == 2) CloseAll();
        if (event == 0) {
            EXPECT_EQ(MetByTheTrained(), met) << "training pays until the chapter is through";
        }
    }
    EXPECT_EQ(campaign->m_episodes[0].m_status, eStatus::COMPLETED);
    EXPECT_GE(PlayerData::Current().m_wallet.Gold() - before, 50) << "the first chapter ends the campaign";
    EXPECT_EQ(Campaigns().State(), eMapStep::OVERVIEW);
    EXPECT_TRUE(campaign->IsChapterOpen(1));
    const std::string saved = campaign->Pack();
    const int paid = std::exchange(campaign->difficultyCostData, 0);
    campaign->Load(saved);
    EXPECT_TRUE(paid != 0 && campaign->difficultyCostData == paid) << "what is paid once stays paid";
    EXPECT_NE(MetByTheTrained(), met);
}

/// A map must pay the rewards that its list of prizes shows. The test plays the second chapter of a campaign, once
/// without and once with a belt, since a belt gives more.
TEST_F(EventRoad, PaysWhatItHasPromised)
{
    const auto textsOf = [](const std::vector<ItemInfo>& items) {
        std::vector<std::string> texts;
        for (const ItemInfo& item : items) texts.push_back(item.ToString());
        return texts;
    };
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 30;
    UIManager::OnMenuUITransitionEvent(EVENTS);
    Rest(1.5f);
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuEventTypeSelection>()->objButtonCampaign);
    Rest(1.5f);
    const auto& card = static_cast<const PanelMenuCampaignEventObject&>(*Campaigns().GetEventObject(0));
    const auto campaign = CampaignEventProgressionData::Of(card.Shown());
    campaign->m_episodes[0].m_status = eStatus::COMPLETED;
    UiPlayer::Click(card.GetSeasonObject(1)->Object());
    Rest(1.5f);
    UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
    Rest(1.5f);
    CommitTeam();
    for (const bool hasBelt : {false, true}) {
        if (hasBelt) PlayerData::Current().m_activeBeltBonusList->AddBeltBonus(eGameMode::CAMPAIGN_EVENT);
        while (!campaign->Episode()->GetDifficulty(0)->GetNode(campaign->m_currentNodeIndex)->HasFight())
            campaign->PassNode();
        ComeBackTo(*campaign);
        const PanelMenuSquadSelect& prefight = Enter(campaign->m_currentNodeIndex);
        UiPlayer::Click(prefight, "buttonMore");
        UiPlayer::Click(prefight, "buttonRewards");
        Rest(0.5f);
        UiPlayer::Picture(hasBelt ? "prizes_champion" : "prizes");
        const auto prizes = PopupManager::GetInstance()->GetPopup<PanelPopupRewards>();
        ASSERT_TRUE(prizes);
        std::vector<ItemInfo> promised;
        for (const auto* item : prizes->Object().GetAllInChildren<PanelMenuItemObject>())
            if (item->Info() && item->Object().IsActive()) promised.push_back(*item->Info());
        prizes->ClosePopup(true);
        Rest(0.5f);
        FightFrom(prefight, true, EVENTS);
        const std::vector<ItemInfo> paid = ModeProgression::outcome.Items();
        // Leaves out the last rewards, which are only for a champion.
        if (!hasBelt) promised.resize(std::min(promised.size(), paid.size()));
        EXPECT_EQ(textsOf(promised), textsOf(paid)) << hasBelt;
        CloseAll();
    }
}

// --- Killed at any moment

/// The prizes on the maps of all events that the player takes part in.
static std::map<std::string, std::vector<std::string>> PrizesOnMaps()
{
    std::map<std::string, std::vector<std::string>> prizes;
    for (const EventManager::EventPtr& event : EventManager::Current().All()) {
        const auto way = event->bIsSelected ? PvEProgressionData::Of(event) : nullptr;
        if (!way) continue;
        for (const EpisodeDifficulty& map : way->Episode()->m_difficulty)
            for (const EpisodeNode& node : map.Nodes) {
                std::vector<RewardItem> items = node.m_nodeReward.m_ItemList;
                for (const NodeFight& fight : node.m_nodeFightList)
                    std::ranges::copy(fight.m_reward.m_ItemList, std::back_inserter(items));
                for (const RewardItem& item : items)
                    if (item.IsAlwaysGiven()) prizes[event->league->id].push_back(item.Pack());
            }
    }
    return prizes;
}

TEST_F(EventRoad, AMapPromisesTheSameAfterARestartAndALevel)
{
    ToMap();
    for (const eGameMode mode : {eGameMode::PVE_EVENT, eGameMode::CAMPAIGN_EVENT})
        for (const auto& event : EventManager::Current().GetEvents(mode, QV_LeagueStatus::Started))
            EventManager::Current().SelectEvent(event);
    const auto before = PrizesOnMaps();
    ASSERT_GT(before.size(), 3u);
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 30;
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA | eSave::MY_PLAYER);
    GameManager::Manager<PlayerSaveData>()->Save(true, false, true);
    GameManager::m_instance->RelaunchGame();
    ASSERT_TRUE(RunFramesUntil([] { return !GameManager::IsInitializationComplete(); }, 10.0));
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::INTRO_TOUCH));
    const auto now = PrizesOnMaps();
    EXPECT_EQ(now, before);
}

/// Plays the endless event from its start to its end, again and again.
TEST_F(EventRoad, DISABLED_WinsForEver)
{
    const auto wins = [] { return PlayerProgressionData::Current().m_pveCommonData.CurrentWinStreak; };
    KilledWhileWinning::Diary diary;
    diary.Tell("start", wins());
    const auto events = EventManager::Current().GetEvents(eGameMode::PVE_EVENT, QV_LeagueStatus::Started);
    const auto event = *std::ranges::find_if(events, [](const auto& each) { return each->IsEndlessEvent; });
    ASSERT_TRUE(EventManager::Current().SelectEvent(event));
    const auto way = PvEProgressionData::Of(event);
    for (;;) {
        if (way->m_currentDifficultyIndex < 0 || way->CurrentMap()->m_status == eStatus::COMPLETED)
            way->EnterDifficulty(0, [](bool isThere) { ASSERT_TRUE(isThere); });
        PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(way->Mode()).AttemptRefillEnergy();
        ASSERT_TRUE(way->EnterNode(way->m_currentNodeIndex));
        const std::shared_ptr<EpisodeNode> node = way->PrepareNode(way->m_currentNodeIndex);
        way->Episode()->GetDifficulty(0)->m_difficultyReward =
            way->Episode()->GetDifficulty(0)->m_completionReward = {};
        if (node->HasFight()) {
            node->m_nodeFightList.front().m_reward = KilledWhileWinning::Chip();
            GameManager::Manager<PlayerSaveData>()->Save(way->HandleWin().isUrgent, false, false);
        } else {
            way->PassNode();
        }
        UiPlayer::RunFrames();
        diary.Tell("won", wins());
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

TEST_F(EventRoad, KilledAtAnyMomentNothingIsPaidTwiceOrLost)
{
    KilledWhileWinning::Kill("EventRoad.DISABLED_WinsForEver");
}
