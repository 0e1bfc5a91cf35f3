// The versus modes: from their first screen to an opponent, into the ring and back.
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/controller/ControlsScript.h"
#include "fight/episodes/EpisodeData.h"
#include "game/matches/KilledWhileWinning.h"
#include "game/matches/StoryRoad.h"
#include "game/reports/HeardReports.h"
#include "items/tables/Boosts.h"
#include "items/tables/Collectables.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventManager.h"
#include "modes/versus/FoundOpponents.h"
#include "modes/versus/PvPRivalProgressionData.h"
#include "modes/versus/VersusMode.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/profile/SummaryData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "roster/synergies/SynergyCollection.h"
#include "roster/teams/TeamSystem.h"
#include "screens/DeepLinks.h"
#include "screens/boards/EventBoards.h"
#include "screens/boards/PanelPopupVexholdLeaderboard.h"
#include "screens/events/PanelPopupNewsEvent.h"
#include "screens/frame/PanelMenuLocked.h"
#include "screens/frame/PanelPopupCurrency.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "screens/profile/PanelPopupPlayerProfileStatObject.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "screens/store/PanelMenuStore.h"
#include "screens/store/PanelMenuStoreItem.h"
#include "screens/team/PanelMenuItemSelectObject.h"
#include "screens/team/PanelMenuSquadSelectVersusTagObject.h"
#include "screens/team/builder/SelectCards.h"
#include "screens/team/popups/PanelPopupTeamInfo.h"
#include "screens/versus/PanelMenuVersus.h"
#include "screens/versus/PanelMenuVersusEventObject.h"
#include "screens/versus/PanelMenuVersusMatch.h"
#include "screens/versus/PanelMenuVersusMatchObject.h"
#include "screens/versus/PanelMenuVersusModeObject.h"
#include "screens/versus/PanelMenuVersusProgress.h"
#include "screens/versus/PanelMenuVersusRivals.h"
#include "screens/versus/PanelMenuVersusStatObject.h"
#include "screens/versus/PanelMenuVexhold.h"
#include "screens/versus/PanelMenuVexholdObject.h"
#include "screens/versus/VersusStats.h"
#include "screens/versus/VexholdPhaseChangeAnimator.h"
#include "support/Frames.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/input/Reach.h"
#include "ui/framework/lists/UIGridWrap.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelPopupInfoList.h"
#include "ui/shared/UserLine.h"

#include <gmock/gmock.h>

using namespace StoryRoad;
using testing::Contains;
using testing::IsSupersetOf;

namespace {

constexpr UIManager::MenuState VERSUS = UIManager::MenuState::VERSUS, RIVALS = UIManager::MenuState::RIVALS,
                               VEXHOLD = UIManager::MenuState::VEXHOLD;

const PanelMenuVersus& Hub() { return *Scenes::FindComponent<PanelMenuVersus>(); }

class VersusRoad : public GameTest
{
protected:
    /// Gives the player a defender, without whom there are no fights against rivals, and others who can attack.
    static void GiveDefender()
    {
        PlayerData& player = PlayerData::Current();
        player.m_XpLevels.m_CurrentXpLevel = 8;
        for (const eCharacterNames name : {eCharacterNames::Falcon, eCharacterNames::Baker, eCharacterNames::Oak})
            player.AddedCharactersToOwnedList(name, eRarity::STAR_1, 1, "");
        const auto defender = player.GetOwnedCharacter(eCharacterNames::Oak, eRarity::STAR_1);
        player.m_teamSystem->m_pvpRivalDefenseTeam.SetCharacterForSlot(defender->m_character, 0);
    }
    const PanelMenuVersusRivals& AcceptRival()
    {
        UIManager::OnMenuUITransitionEvent(RIVALS);
        Rest(1.5f);
        const PanelMenuVersusRivals& screen = *Scenes::FindComponent<PanelMenuVersusRivals>();
        UiPlayer::Click(screen, "buttonFind");
        Rest(1.5f);
        UiPlayer::Click(*screen.panelMatch, "buttonAccept");
        Rest(1.5f);
        return screen;
    }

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
    /// A running event between teams: a free one for everybody, or one with rules and a price. Null if there is none.
    static EventManager::EventPtr Running(bool isFree)
    {
        for (const auto& event : EventManager::Current().GetEvents(eGameMode::PVP_EVENT, QV_LeagueStatus::Started))
            if (isFree != event->modeData.entry.GetValid()) return event;
        return nullptr;
    }
    /// Finds an opponent in an event; without one, in the mode that can always be played.
    static void FindOpponent(const EventManager::EventPtr& event = nullptr)
    {
        ToVersus();
        if (event)
            PanelMenuVersus::OnVersusEventSelectEvent(event);
        else
            UiPlayer::Click(Hub().GetModeObject(0)->Object());
        Rest(1.5f);
        UiPlayer::Picture(event ? "versus_team_of_event" : "versus_team");
        UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
        Rest(1.5f);
    }
    /// Searches for an opponent as a player of level 4.
    static void ToOpponent()
    {
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 4;
        FindOpponent();
    }
    /// Moves a cage tournament to eight minutes before the end of that phase.
    static void GoTo(eVexholdPhases phase, const EventManager::EventPtr& event)
    {
        QV_League& league = *event->league;
        const int64_t length = league.endTimeStamp - league.startTimeStamp;
        league.startTimeStamp -= VexholdProgressionData::Of(event)->EndOf(phase) - GameManager::TimeInSeconds() - 480;
        league.endTimeStamp = league.startTimeStamp + length;
        Rest();
    }
    static void Fight(bool isWon)
    {
        UiPlayer::Click(*Hub().panelMatch, "buttonAccept");
        Rest(1.5f);
        UiPlayer::Picture("versus_prefight");
        FightFrom(*PanelMenuSquadSelect::Get(), isWon, VERSUS);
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
    UIManager::OnMenuUITransitionEvent(VEXHOLD);
    Rest(1.5f);
    EXPECT_TRUE(locked->Object().IsActive()) << "cages open later";
    ToVersus();
    EXPECT_FALSE(locked->Object().IsActive());
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
}

TEST_F(VersusRoad, LeadsFromTheCardToAnOpponentAndBack)
{
    HeardReports heard;
    ToOpponent();
    EXPECT_THAT(heard.TakeNames(), IsSupersetOf({"PvP1_Enter", "PvP1_Add_Superstar", "PvP1_Find_Match"}));
    PlayerWallet& wallet = PlayerData::Current().m_wallet;
    ASSERT_EQ(Hub().State(), eVersusState::MATCH);
    UiPlayer::Picture("versus_match");
    EXPECT_EQ(wallet.Cash(), 90) << "a search is paid once";
    const std::string first = Hub().ModeOpponent().oppUser->userName;
    for (int press = 0; press < 2; ++press) { // the second press comes before the opponent is shown
        UiPlayer::Click(*Hub().panelMatch, "buttonFindNew");
        UiPlayer::RunSeconds(0.35f);
    }
    Rest();
    EXPECT_EQ(wallet.Cash(), 80);
    EXPECT_NE(Hub().ModeOpponent().oppUser->userName, first);
    EXPECT_THAT(heard.TakeNames(), Contains("PvP1_Find_Match_Again"));

    PlayerData& player = PlayerData::Current();
    // changes the player's title, as the profile does, which can be opened above this page
    player.SetActiveTitle(static_cast<eTitle>(2));
    EXPECT_EQ(UiPlayer::TextOf(*Hub().panelMatch->objPlayer->line, "labelTitle"),
              ItemTables::Current().m_TitleCollection.Find(&Title::m_eTitle, static_cast<eTitle>(2))->GetName());
    CharacterDetails& fighter = *player.m_teamSystem->m_pvpEventTeam.GetCharacterForSlot(0);
    // gives the fighter an ability, as a node of the story may do
    fighter.AddDynamicAbility_Revamp({.m_ability = eCharacterAbility::HEALTH_REGEN});
    // adds a better wrestler, who isn't in the team
    player.AddedCharactersToOwnedList(eCharacterNames::Walrus, eRarity::STAR_3, 1, "");
    Fight(true);
    EXPECT_EQ(CharacterAbilities::GetDynamicAbilities_Revamp(fighter).size(), 0u) << "that counts there only";
    EXPECT_THAT(heard.TakeNames(), IsSupersetOf({"PvP1_Fight_Start", "PvP1_Fight_End"}));
    const PvPStatsData::Record& record = PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.Single;
    EXPECT_EQ(record.WinCount, 1);
    EXPECT_GT(record.RespectPoints, 0);
    EXPECT_GT(wallet.Cash(), 80);
    ASSERT_EQ(Hub().State(), eVersusState::PROGRESS);
    EXPECT_EQ(VersusMode::Current().ModeFighter, fighter.Info()) << "who celebrates";
    EXPECT_FALSE(UiPlayer::IsShown(*Hub().panelProgress, "buttonNext"))
        << "the player should see the winnings before going on";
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

TEST_F(VersusRoad, AChosenTeamIsFoundAgainThoughItHasNotFought)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 4;
    player.AddedCharactersToOwnedList(eCharacterNames::Walrus, eRarity::STAR_3, 1, "");
    Team& team = player.m_teamSystem->m_pvpEventTeam;
    ToVersus();
    const auto open = [&] {
        UiPlayer::Click(Hub().GetModeObject(0)->Object());
        Rest(1.5f);
        return team.GetCharacterForSlot(0)->Info();
    };
    const auto leave = [] {
        UIManager::GetInstance()->OnInput_Back();
        Rest(1.5f);
    };
    const SquadInfo proposed = open();
    const auto other = std::ranges::find_if(
        player.m_ownedCharacters, [&](const auto& owned) { return !(owned.second->m_character->Info() == proposed); });
    ASSERT_NE(other, player.m_ownedCharacters.end());
    team.SetCharacterForSlot(other->second->m_character, 0);
    leave();
    EXPECT_EQ(open(), other->second->m_character->Info());
}

TEST_F(VersusRoad, ARestedWrestlerReturnsToTheTeam)
{
    GiveDefender();
    PlayerData& player = PlayerData::Current();
    const auto letAllRest = [&](bool areResting) {
        for (const auto& [key, owned] : player.m_ownedCharacters)
            areResting ? owned->SetPVPCoolDownTimer(PlayerData::Level(), GameManager::TimeInSeconds(), 1.0f)
                       : void(owned->m_PVPCoolDownTimer = {});
    };
    for (const UIManager::MenuState place : {VERSUS, RIVALS}) {
        letAllRest(true);
        if (place == RIVALS)
            AcceptRival();
        else
            ToVersus();
        if (place == VERSUS) UiPlayer::Click(Hub().GetModeObject(0)->Object());
        Rest(1.5f);
        TeamSystem& teams = *player.m_teamSystem;
        Team& team = place == RIVALS ? teams.m_pvpRivalTeam : teams.m_pvpEventTeam;
        ASSERT_TRUE(PanelMenuSquadSelectTeam::Get()->GetActive());
        EXPECT_EQ(team.GetNonEmptySlotCount(), 0);
        UiPlayer::Picture("versus_resting_" + EnumText(place));
        const std::string why = Texts::GetPlain("k_VS_TEAM_RESTS");
        EXPECT_THAT(PanelMenuSquadSelectTeam::Get()->lblTeamDesc->Text(),
                    testing::HasSubstr(why.substr(0, why.find('{'))));
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        Rest();
        letAllRest(false);
        UIManager::OnMenuUITransitionEvent(place);
        Rest(1.5f);
        UiPlayer::Picture("versus_rested_" + EnumText(place));
        EXPECT_GT(team.GetNonEmptySlotCount(), 0);
        CommitTeam();
        EXPECT_FALSE(PanelMenuSquadSelectTeam::Get()->GetActive());
    }
}

TEST_F(VersusRoad, RivalsHaveTheRespectThatTheSeasonsBoardSays)
{
    const EventManager::EventPtr season = VersusMode::Season();
    ASSERT_TRUE(season);
    // lets the season have begun 20 days ago, so that all rivals take part in it by now
    season->league->startTimeStamp = GameManager::TimeInSeconds() - 20 * 24 * 3600;
    GiveDefender();
    UIManager::OnMenuUITransitionEvent(RIVALS);
    Rest(1.5f);
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuVersusRivals>(), "buttonFind");
    Rest(1.5f);
    const PanelMenuVersusMatchObject& rival = *Scenes::FindComponent<PanelMenuVersusMatch>()->objOpponent;
    const QV_GameScores& board = *EventBoards::ScoresOf(*season);
    const auto row = std::ranges::find(board.global, UiPlayer::TextOf(rival, "labelName"), &QV_GameScore::name);
    ASSERT_NE(row, board.global.end());
    EXPECT_EQ(UiPlayer::TextOf(rival, "labelRespect"), Texts::Fill("{0:n0}", row->score));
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

TEST_F(VersusRoad, CountsATeamsWinsInItsEventAndTheSeason)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 7;
    for (const eCharacterNames name : {eCharacterNames::Falcon, eCharacterNames::Baker})
        player.AddedCharactersToOwnedList(name, eRarity::STAR_1, 1, "");
    const EventManager::EventPtr event = Running(true);
    ASSERT_TRUE(event) << "one or the other runs always";
    FindOpponent(event);
    ASSERT_EQ(Hub().State(), eVersusState::MATCH);
    UiPlayer::Picture("versus_match_of_event");
    EXPECT_EQ(static_cast<int>(Hub().ModeOpponent().Team.size()), VersusMode::Current().ModeSlots);
    const int64_t cash = player.m_wallet.Cash();
    HeardReports heard;
    Fight(true);
    EXPECT_THAT(heard.TakeNames(), IsSupersetOf({"PvP_Fight_Start", "Milestone_Achieved", "PvP_Fight_End"}));
    EXPECT_GE(event->Score(), 50.0);
    EXPECT_EQ(event->progressRewardIndex, 0) << "the first prize is for one win";
    EXPECT_GE(player.m_wallet.Cash(), cash + 150);
    ASSERT_TRUE(VersusMode::Season());
    EXPECT_EQ(VersusMode::Season()->Score(), event->Score());
    const SummaryData known = SummaryData::Load(SummaryData::PackPlayerData(player));
    EXPECT_EQ(VersusMode::SeasonRespect(known.Events), VersusMode::SeasonRespect()) << "others see it, too";
    EXPECT_EQ(VersusMode::Current().RecordOf(known.Versus, known.Events).WinCount, 1);
    Rest(6.0f);
    UiPlayer::Picture("versus_tally_of_event");
    CloseAll();
    UiPlayer::Picture("versus_won_event");
    UiPlayer::Click(*Hub().panelProgress, "buttonVersus");
    Rest();
    UiPlayer::Picture("versus_modes_with_points");
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
}

/// In a sponsor's event, all teams are equally strong, and synergies don't count. On other screens, the usual rules
/// must hold again.
TEST_F(VersusRoad, ASponsorsRulesEndWithALookElsewhere)
{
    GiveDefender();
    const EventManager::EventPtr event = Running(true);
    ASSERT_TRUE(EventManager::Current().SelectEvent(event));
    event->m_bSponsored = true;
    ToVersus();
    PanelMenuVersus::OnVersusEventSelectEvent(event);
    Rest(1.5f);
    ASSERT_EQ(Hub().State(), eVersusState::SELECT_TEAM);
    EXPECT_TRUE(SynergyCollection::AreOff());
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    Rest();
    EXPECT_FALSE(SynergyCollection::AreOff())
        << "the sponsor's rules should be over, and the player's squad as good as before";
}

/// From the screen before a fight, the player goes to the items that raise the points for a win, and comes back.
TEST_F(VersusRoad, TellsOfEachOpponentOfATeamWhoseCardIsPressed)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 7;
    for (const eCharacterNames name : {eCharacterNames::Falcon, eCharacterNames::Baker})
        player.AddedCharactersToOwnedList(name, eRarity::STAR_1, 1, "");
    FindOpponent(Running(true));
    UiPlayer::Click(*Hub().panelMatch, "buttonAccept");
    Rest(1.5f);
    const auto rows = PanelMenuSquadSelect::Get()->Object().GetAllInChildren<PanelMenuSquadSelectVersusTagObject>();
    ASSERT_EQ(rows.size(), Hub().ModeOpponent().Team.size());
    for (size_t i = 0; i < rows.size(); ++i) {
        UiPlayer::Click(rows[i]->objSquadOpponent->GetInChildren<PanelMenuSquadObject>()->Object());
        Rest(0.5f);
        const auto popup = PopupManager::GetInstance()->GetPopup<PanelPopUpAbility>();
        ASSERT_TRUE(popup);
        EXPECT_EQ(popup->labelTitle->Text(), Hub().ModeOpponent().Team[i].m_characterDetails->GetNameDisplay());
        CloseAll();
    }
}

TEST_F(VersusRoad, OffersDrinksForMorePointsWhereTeamsFight)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 7;
    for (const eCharacterNames name : {eCharacterNames::Falcon, eCharacterNames::Baker})
        player.AddedCharactersToOwnedList(name, eRarity::STAR_1, 1, "");
    RewardAnalyser::ProcessItem(ItemInfo::Of(eItemCategory::VERSUS_BOOST, 1, 0, 1), 1, "");
    FindOpponent(Running(true));
    UiPlayer::Click(*Hub().panelMatch, "buttonAccept");
    Rest(1.5f);
    UiPlayer::Picture("versus_prefight_of_event");
    UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonMore");
    UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonVersusBoost");
    Rest(1.5f);
    UiPlayer::Picture("versus_drinks");
    const auto& drink = *Scenes::FindComponent<PanelMenuItemSelectObject>();
    // the first press selects the item, the second one uses it
    for (int press = 0; press < 2; ++press) UiPlayer::Click(drink, "buttonUse");
    Rest();
    UiPlayer::Picture("versus_drink_works");
    ASSERT_TRUE(player.m_inventory->GetActiveVersusBoost());
    EXPECT_GT(player.m_inventory->GetActiveVersusBoost()->Factor(), 1.0f);
    UIManager::GetInstance()->OnInput_Back();
    Rest(1.5f);
    EXPECT_TRUE(PanelMenuSquadSelect::Get()->GetActive());
}

TEST_F(VersusRoad, AnEventMayAskForMoneyOnceAndForCertainWrestlers)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 7;
    player.m_wallet.AttemptCredit(eCurrency::Cash, 1000, "test");
    player.AddedCharactersToOwnedList(eCharacterNames::Falcon, eRarity::STAR_1, 1, "");
    player.AddedCharactersToOwnedList(eCharacterNames::Baker, eRarity::STAR_3, 1, "");
    const EventManager::EventPtr event = Running(false);
    ASSERT_TRUE(event);
    const int fee = event->modeData.cost;
    ASSERT_GT(fee, 0);
    const int64_t cash = player.m_wallet.Cash();
    ToVersus();
    UiPlayer::Picture("versus_modes_with_fee");
    const auto answer = [&](const char* button) {
        PanelMenuVersus::OnVersusEventSelectEvent(event);
        Rest();
        const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
        ASSERT_TRUE(question);
        UiPlayer::Click(*question, button);
        Rest(1.5f);
    };
    answer("buttonLeft");
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
    EXPECT_EQ(player.m_wallet.Cash(), cash);
    answer("buttonRight");
    ASSERT_EQ(Hub().State(), eVersusState::SELECT_TEAM);
    EXPECT_EQ(player.m_wallet.Cash(), cash - fee);
    UiPlayer::Picture("versus_team_with_rules");
    EXPECT_GT(player.m_teamSystem->m_pvpEventTeam.GetNonEmptySlotCount(), 0);
    for (const CharacterDetails* member : player.m_teamSystem->m_pvpEventTeam.GetCharacterListForTeam())
        EXPECT_EQ(member->m_characterRarity, eRarity::STAR_1);
    UIManager::GetInstance()->OnInput_Back();
    Rest(1.5f);
    PanelMenuVersus::OnVersusEventSelectEvent(event);
    Rest(1.5f);
    EXPECT_EQ(Hub().State(), eVersusState::SELECT_TEAM) << "the player has paid for the event already";

    PlayerProgressionData::Current()
        .m_PvPProgressionData.m_EventSpecificDataHandler.Of(*event->league, event->mode)
        .m_Winsteak = 6;
    UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
    Rest();
    UiPlayer::Picture("versus_strong_ones");
    const auto warning = PopupManager::GetInstance()->GetPopup<PanelPopupRatingMismatch>();
    ASSERT_TRUE(warning) << "the player should be warned that the team is light for such a streak";
    UiPlayer::Click(*warning, "buttonRight");
    Rest(1.5f);
    ASSERT_EQ(Hub().State(), eVersusState::MATCH);
    EXPECT_FALSE(Hub().ModeOpponent().Team.empty());
    for (const OpponentData& member : Hub().ModeOpponent().Team)
        EXPECT_EQ(member.m_characterDetails->m_characterRarity, eRarity::STAR_1) << "the rules hold for them, too";
}

TEST_F(VersusRoad, AnEndedEventLeavesNobodyInItsTeamBuilder)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 7;
    const EventManager::EventPtr event = Running(true);
    ToVersus();
    PanelMenuVersus::OnVersusEventSelectEvent(event);
    Rest(1.5f);
    ASSERT_EQ(Hub().State(), eVersusState::SELECT_TEAM);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest(1.5f);
    event->league->endTimeStamp = GameManager::TimeInSeconds() - 60;
    EventManager::Current().Update(GameManager::TimeInSeconds());
    ToVersus();
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupOk>())
        << "the player should be told that the event has ended";
    EXPECT_FALSE(MenuScreens::GetOver<PanelMenuSquadSelectTeam>(Hub())) << "the next match has a team of its own";
}

TEST_F(VersusRoad, AnOpponentIsPaidBackAtTheEventsEnd)
{
    GiveDefender();
    const EventManager::EventPtr event = Running(true);
    FindOpponent(event);
    const PlayerWallet& wallet = PlayerData::Current().m_wallet;
    const int64_t cash = wallet.Cash();
    for (int times = 0; times < 2; ++times) {
        UiPlayer::Click(*Hub().panelMatch, "buttonFindNew");
        Rest(1.5f);
    }
    ASSERT_EQ(wallet.Cash(), cash - 20);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest(1.5f);
    event->league->endTimeStamp = GameManager::TimeInSeconds() - 60;
    EventManager::Current().Update(GameManager::TimeInSeconds());
    ToVersus();
    ASSERT_EQ(Hub().State(), eVersusState::MODES);
    EXPECT_EQ(wallet.Cash(), cash - 10)
        << "the player wanted another opponent than the first one, who shouldn't be paid back";
}

/// After a restart, a server may send an event when the player is already on the screen for it. The opponent who was
/// found must still wait there, unless the event has ended.
TEST_F(VersusRoad, AnOpponentWaitsWhoseEventComesLaterUnlessItHasEnded)
{
    GiveDefender();
    const EventManager::EventPtr event = Running(true);
    FindOpponent(event);
    const FoundOpponent found = FoundOpponents::Current().InHub();
    for (const eVersusState expected : {eVersusState::MATCH, eVersusState::MODES}) {
        ASSERT_EQ(Hub().State(), eVersusState::MATCH);
        UIManager::GetInstance()->OnInput_Back();
        Rest();
        UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>(), "buttonRight");
        Rest(1.5f);
        ASSERT_EQ(Hub().State(), eVersusState::MODES);
        FoundOpponents::Current().SetInHub(found);
        if (expected == eVersusState::MODES) event->league->SetStatus(QV_LeagueStatus::Completed);
        EventManager::OnEventsAdded();
        Rest(1.5f);
        EXPECT_EQ(Hub().State(), expected);
    }
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupOk>())
        << "the player should be told that the event has ended";
}

TEST_F(VersusRoad, AnOpponentWaitsWhoseEventComesJustAsTheHubOpens)
{
    GiveDefender();
    const EventManager::EventPtr event = Running(true);
    FindOpponent(event);
    const FoundOpponent found = FoundOpponents::Current().InHub();
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>(), "buttonRight");
    Rest(1.5f);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest(1.5f);
    FoundOpponents::Current().SetInHub(found);
    const std::string id = std::exchange(event->league->id, "not there yet");
    UIManager::OnMenuUITransitionEvent(VERSUS);
    UiPlayer::RunFrames(2);
    ASSERT_TRUE(Hub().GetInTransition() && Hub().State() == eVersusState::MODES);
    event->league->id = id;
    EventManager::OnEventsAdded();
    Rest(1.5f);
    EXPECT_EQ(Hub().State(), eVersusState::MATCH);
}

TEST_F(VersusRoad, AnOpponentIsPaidBackOnceAnotherModeIsChosen)
{
    GiveDefender();
    FindOpponent(Running(true));
    const FoundOpponent found = FoundOpponents::Current().InHub();
    const int64_t cash = PlayerData::Current().m_wallet.Cash();
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>(), "buttonRight");
    Rest(1.5f);
    FoundOpponents::Current().SetInHub(found);
    UiPlayer::Click(Hub().GetModeObject(0)->Object());
    Rest(1.5f);
    ASSERT_EQ(Hub().State(), eVersusState::SELECT_TEAM);
    EXPECT_EQ(PlayerData::Current().m_wallet.Cash(), cash + found.price);
    EXPECT_FALSE(FoundOpponents::Current().InHub().opponent.oppUser);
}

TEST_F(VersusRoad, NobodyGoesOnInAnEventThatEndedDuringTheMatch)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 7;
    for (const eCharacterNames name : {eCharacterNames::Falcon, eCharacterNames::Baker})
        player.AddedCharactersToOwnedList(name, eRarity::STAR_1, 1, "");
    const EventManager::EventPtr event = Running(true);
    FindOpponent(event);
    Fight(false);
    event->league->endTimeStamp = GameManager::TimeInSeconds() - 60;
    EventManager::Current().Update(GameManager::TimeInSeconds());
    Rest();
    CloseAll();
    UiPlayer::Click(*Hub().panelProgress, "buttonNext");
    Rest();
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupOk>())
        << "the player should be told that the event has ended";
}

TEST_F(VersusRoad, ANewSeasonBeginsWithTheMatchDuringWhichItCame)
{
    VersusMode::AddToSeason(5000);
    const EventManager::EventPtr last = VersusMode::Season();
    ASSERT_TRUE(last);
    ToOpponent();
    const Connection hears = LevelManager::OnFightStart.Connect([&] {
        const EventManager::EventPtr next =
            EventManager::Current().GetEvents(eGameMode::PVP_SEASONS, QV_LeagueStatus::UpComing).front();
        last->league->endTimeStamp = next->league->startTimeStamp = GameManager::TimeInSeconds() - 60;
        EventManager::Current().Update(GameManager::TimeInSeconds());
    });
    Fight(true);
    ASSERT_NE(VersusMode::Season(), last);
    const Component& respect = *Hub().gridStats->Object().GetInChildren<PanelMenuVersusStatObject>();
    EXPECT_EQ(UiPlayer::TextOf(respect, "labelStat"), "0");
    Rest(6.0f);
    EXPECT_EQ(UiPlayer::TextOf(respect, "labelStat"), std::to_string(VersusMode::Current().ModePoints));
}

TEST_F(VersusRoad, LeadsThroughARivalsDefenders)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 8;
    for (const eCharacterNames name : {eCharacterNames::Falcon, eCharacterNames::Baker})
        player.AddedCharactersToOwnedList(name, eRarity::STAR_1, 1, "");
    const std::shared_ptr<PvPRivalProgressionData> rivals = PvPRivalProgressionData::Current();
    ToVersus();
    UiPlayer::Click(Hub().GetModeObject(1)->Object());
    Rest(1.5f);
    ASSERT_TRUE(Scenes::FindComponent<PanelMenuVersusRivals>());
    const PanelMenuVersusRivals& screen = *Scenes::FindComponent<PanelMenuVersusRivals>();
    ASSERT_EQ(screen.State(), eMapStep::OVERVIEW);
    UiPlayer::Picture("rivals");
    EXPECT_TRUE(UiPlayer::IsShown(screen, "captain")) << "nobody was chosen, so the game proposes a defender";
    EXPECT_EQ(player.m_teamSystem->m_pvpRivalDefenseTeam.GetNonEmptySlotCount(), 0) << "but the player only looks";
    PlayerData::Current().m_teamSystem->m_pvpRivalDefenseTeam.m_characterSlots[0].m_SlotColor =
        eCharacterColors::HIGHFLYER; // wrestlers of this class are a tenth stronger in the slot
    UiPlayer::Click(screen.gridDefense->Object().Child(0));
    Rest(1.5f);
    const PanelMenuSquadSelectTeam& builder = *PanelMenuSquadSelectTeam::Get();
    UiPlayer::Click(builder.gridTeam->Object().Child(1)); // in the first slot stands the proposed defender
    Rest();
    UiPlayer::Picture("rivals_defense_list");
    UiPlayer::Click(builder.gridList->Object().Child(0)); // the first entry leads to the store
    Rest(1.5f);
    ASSERT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::STORE);
    UIManager::GetInstance()->OnInput_Back();
    Rest(1.5f);
    ASSERT_TRUE(builder.IsOpen()) << "the player was choosing defenders, and should come back to that";
    for (const eCharacterNames name :
         {eCharacterNames::Baker, eCharacterNames::Falcon}) // the one leaves, the other comes
        for (const auto* entry : builder.gridList->Object().GetAllInChildren<PanelMenuSquadSelectListObject>()) {
            EXPECT_NE(entry->Who().ID, eCharacterNames::Juniper) << "only men defend";
            if (entry->Who().ID == name) UiPlayer::Click(entry->Object());
        }
    UiPlayer::Click(builder, "buttonList");
    Rest();
    UiPlayer::Picture("rivals_defense");
    const std::string rating = UiPlayer::TextOf(builder, "labelRatingTotal");
    EXPECT_EQ(rating, "110");
    const auto& defender = *builder.gridTeam->Object().GetInChildren<PanelMenuSquadSelectTeamObject>();
    EXPECT_EQ(UiPlayer::TextOf(defender, "labelRating"), rating);
    UiPlayer::Click(defender.Object());
    Rest();
    UiPlayer::Picture("rivals_defender");
    EXPECT_EQ(PopupManager::GetInstance()->GetPopup<PanelPopupTeamInfo>()->objCard->labelRating->Text(), rating);
    CloseAll();
    UiPlayer::Click(builder, "buttonSelectTeam");
    Rest(1.5f);
    UiPlayer::Picture("rivals_defended");
    EXPECT_EQ(rivals->Income().State(), SquadIncome::eState::ACTIVE);
    EXPECT_EQ(VersusStats::Current()[1].now, rating);

    UiPlayer::Click(screen, "buttonFind");
    Rest(1.5f);
    ASSERT_EQ(screen.State(), eMapStep::SELECT_EPISODE);
    for (const char* label : {"labelDefense", "labelRating"})
        EXPECT_EQ(UiPlayer::TextOf(*Scenes::FindComponent<PanelMenuVersusMatch>()->objPlayer, label), rating) << label;
    UiPlayer::Picture("rivals_match");
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question) << "the player has paid for the rival, and should be asked before losing this opponent";
    UiPlayer::Click(*question, "buttonLeft");
    Rest();
    ASSERT_EQ(screen.State(), eMapStep::SELECT_EPISODE);
    const auto woman = player.GetOwnedCharacter(eCharacterNames::Juniper, eRarity::STAR_1)->m_character;
    player.m_teamSystem->m_pvpRivalTeam.SetCharacterForSlot(woman, 1);
    UiPlayer::Click(*screen.panelMatch, "buttonAccept");
    Rest(1.5f);
    UiPlayer::Picture("rivals_team");
    for (const auto* place : builder.gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectTeamObject>()) {
        EXPECT_FALSE(place->objBonus->Object().IsActive()) << "only a defender's place favours a class";
        EXPECT_NE(place->Who().ID, eCharacterNames::Juniper) << "all defenders are men";
    }
    EXPECT_NE(player.m_teamSystem->m_pvpRivalTeam.m_characterSlots[1].m_characterRef, woman);
    EXPECT_EQ(builder.lblTeamDesc->Text(), Texts::Get("k_NODE_REQ_MEN"));
    CommitTeam();
    ASSERT_EQ(screen.State(), eMapStep::SELECT_NODE);
    UiPlayer::Picture("rivals_map");
    EXPECT_FALSE(UiPlayer::IsShown(*PanelMenuNodeSelect::Get(), "shardObject")) << "no fight here brings any";
    EXPECT_TRUE(rivals->IsPvPRivalSessionOn());
    PvPRivalProgressionData kept;
    EXPECT_TRUE(kept.Load(rivals->Pack()));
    EXPECT_GT(kept.RivalLevel(), 0) << "the map tells it after a restart, too";
    const int64_t cash = player.m_wallet.Cash();
    HeardReports heard;
    for (const int left : {1, 0}) {
        StoryRoad::Fight(rivals->m_currentNodeIndex, true, RIVALS);
        Rest(3.0f);
        UiPlayer::Picture("rivals_won" + std::to_string(left));
        CloseAll();
        EXPECT_EQ(rivals->IsPvPRivalSessionOn(), left > 0);
    }
    UiPlayer::Picture("rivals_done");
    const std::vector<std::string> told = heard.TakeNames();
    EXPECT_THAT(told, IsSupersetOf({"Rival_Fight_Start", "Rival_Fight_Reward_Others", "Rival_Fight_End"}));
    EXPECT_GT(std::ranges::count(told, "Rival_Defeated"), 0);
    EXPECT_EQ(Hub().State(), eVersusState::PROGRESS);
    ASSERT_TRUE(RunFramesUntil([] { return Hub().panelProgress->objButtons->IsActive(); }));
    UiPlayer::Picture("rivals_tally");
    UiPlayer::Click(*Hub().panelProgress, "buttonNext");
    Rest(1.5f);
    EXPECT_EQ(UIManager::GetStateMenu(), RIVALS) << "to the next one";
    EXPECT_GT(player.m_wallet.Cash(), cash + 250);
    const PvPStatsData::Record& record = PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.Rivals;
    EXPECT_EQ(record.WinCount, 1);
    EXPECT_GT(record.RespectPoints, 0);
}

/// The player presses once more in the moment in which the game asks whether to pay with gold. It must ask only once.
TEST_F(VersusRoad, APlayerWithoutCashIsAskedForGoldOnce)
{
    ToOpponent();
    PlayerWallet& wallet = PlayerData::Current().m_wallet;
    wallet.AttemptDebit(eCurrency::Cash, static_cast<int>(wallet.Cash()), "test");
    const auto question = [] { return PopupManager::GetInstance()->GetPopup<PanelPopupCurrency>(); };
    Hub().panelMatch->OnButton_FindNew();
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return question() != nullptr; }, 5.0f));
    Hub().panelMatch->OnButton_FindNew();
    Rest();
    question()->OnButton_Close();
    Rest();
    EXPECT_FALSE(question());
    Hub().panelMatch->OnButton_FindNew();
    Rest();
    EXPECT_TRUE(question()) << "the player may have had a change of mind, and should be asked again";
}

TEST_F(VersusRoad, NewsOfAnEventLeadToItsCardHoweverFarBehindItStands)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
    const auto events = EventManager::Current().GetEvents(eGameMode::PVP_EVENT, QV_LeagueStatus::Started);
    ASSERT_GT(events.size(), 1u);
    // Looks for the last event's card, then for the first one's, then for the last one's again.
    for (const auto& event : {events.back(), events.front(), events.back()}) {
        PanelMenuVersus::ShowModesFor(event->league->id);
        Rest(1.5f);
        const auto cards = Hub().objModes->GetAllInChildren<PanelMenuVersusEventObject>();
        const auto card = std::ranges::find_if(cards, [&](const PanelMenuVersusEventObject* each) {
            return each->labelName->Text() == event->league->name && UiPlayer::IsShown(*each, "buttonEnter");
        });
        ASSERT_NE(card, cards.end());
        for (const char* part : {"buttonEnter", "buttonRewards"}) {
            const SceneObject* seen =
                UiPointer::ObjectAt(Reach::MiddleOf(*UiPlayer::Find(**card, part).Get<TouchArea>()));
            EXPECT_TRUE(seen && seen->IsBelow((*card)->Object())) << event->league->name << part;
        }
    }
}

TEST_F(VersusRoad, AnEventsCardPicturesNamedWrestlersAndItsTitle)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
    const EventManager::EventPtr event = Running(true);
    const auto pictures = [&] {
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        Rest(1.5f);
        PanelMenuVersus::ShowModesFor(event->league->id);
        Rest(1.5f);
        UiPlayer::Picture("versus_named");
        for (const auto* card : Hub().objModes->GetAllInChildren<PanelMenuVersusEventObject>()) {
            if (card->labelName->Text() != event->league->name) continue;
            const SceneObject& grid = card->gridEligibility->Object();
            return std::pair(grid.GetAllInChildren<Sprite>().size(), grid.GetAllInChildren<Picture>().size());
        }
        return std::pair(size_t(99), size_t(99));
    };
    EXPECT_EQ(pictures(), std::pair(size_t(0), size_t(0)));
    event->modeData.entry.characterList = {eCharacterNames::Falcon, eCharacterNames::Baker};
    event->modeData.EligibleForTitle = static_cast<eTitle>(1);
    EXPECT_EQ(pictures(), std::pair(size_t(1), size_t(2)));
}

/// The player has paid for an opponent, who waits. A banner leads to an event in which the same fighters would be used,
/// and the opponent would be lost. So the game must ask first.
TEST_F(VersusRoad, ABannerLeadsToItsEventThoughAnOpponentWaitsElsewhere)
{
    ToOpponent();
    const EventManager::EventPtr event = Running(true);
    const auto follow = [&](bool isNews) {
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        Rest(1.0f);
        if (isNews) {
            PanelPopupNewsEvent::Promote(event, "");
            Rest(1.0f);
            UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupNewsEvent>(), "enterButton");
        } else {
            DeepLinks::Open(UIFeedNavigation::PVP_MODE, {.product = {}, .event = event->league->id});
        }
        Rest(1.5f);
        return PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    };
    for (const auto& [answer, isNews] : {std::pair("buttonLeft", false), {"buttonRight", true}}) {
        EXPECT_EQ(Hub().State(), eVersusState::MATCH);
        const auto question = follow(isNews);
        ASSERT_TRUE(question) << "the player has paid for the opponent, and should be asked before losing this one";
        UiPlayer::Picture("versus_banner");
        UiPlayer::Click(*question, answer);
        Rest(1.0f);
    }
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
    EXPECT_FALSE(follow(false));
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
}

TEST_F(VersusRoad, AnOpponentWaitsWhileSomebodyLooksForRivals)
{
    GiveDefender();
    const EventManager::EventPtr event = Running(true);
    FindOpponent(event);
    ASSERT_EQ(Hub().State(), eVersusState::MATCH);
    AcceptRival();
    ToVersus();
    ASSERT_EQ(Hub().State(), eVersusState::MATCH);
    Fight(true);
    EXPECT_GE(event->Score(), 50.0);
}

TEST_F(VersusRoad, ARivalWaitsWhileSomebodyFightsElsewhere)
{
    GiveDefender();
    AcceptRival();
    const std::string name = PvPRivalProgressionData::Current()->UserName();
    FindOpponent();
    Fight(true);
    Rest(1.5f);
    CloseAll();
    UIManager::OnMenuUITransitionEvent(RIVALS);
    Rest(1.5f);
    UiPlayer::Picture("rivals_waiting");
    const PanelMenuVersusRivals& screen = *Scenes::FindComponent<PanelMenuVersusRivals>();
    ASSERT_EQ(screen.State(), eMapStep::SELECT_EPISODE)
        << "the player has paid for the rival, who should still be waiting";
    EXPECT_EQ(PvPRivalProgressionData::Current()->UserName(), name);
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    UiPlayer::Click(*PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>(), "buttonRight");
    Rest(1.5f);
    EXPECT_EQ(screen.State(), eMapStep::OVERVIEW);
    EXPECT_FALSE(PvPRivalProgressionData::Current()->IsRivalWaiting());
}

/// An opponent was found for a team that has since fought against a rival, and must rest. Another team may then meet
/// the opponent.
TEST_F(VersusRoad, AnOpponentWaitsForAnotherTeamWhereTheFirstMustRest)
{
    GiveDefender();
    FindOpponent();
    const std::string name = Hub().ModeOpponent().oppUser->userName;
    AcceptRival();
    CommitTeam();
    const std::shared_ptr<PvPRivalProgressionData> rivals = PvPRivalProgressionData::Current();
    while (rivals->IsPvPRivalSessionOn()) {
        StoryRoad::Fight(rivals->m_currentNodeIndex, true, RIVALS);
        Rest(3.0f);
        CloseAll();
    }
    ASSERT_EQ(Hub().State(), eVersusState::PROGRESS);
    ASSERT_TRUE(RunFramesUntil([] { return Hub().panelProgress->objButtons->IsActive(); }));
    UiPlayer::Click(*Hub().panelProgress, "buttonVersus");
    Rest(1.5f);
    UiPlayer::Picture("versus_waits_for_another_team");
    ASSERT_EQ(Hub().State(), eVersusState::SELECT_TEAM)
        << "the player has paid for the opponent, who should wait until another team is chosen";
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question);
    UiPlayer::Click(*question, "buttonLeft");
    Rest();
    const int64_t cash = PlayerData::Current().m_wallet.Cash();
    UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
    Rest(1.5f);
    UiPlayer::Picture("versus_met_by_another_team");
    ASSERT_EQ(Hub().State(), eVersusState::MATCH);
    EXPECT_EQ(Hub().ModeOpponent().oppUser->userName, name);
    EXPECT_EQ(PlayerData::Current().m_wallet.Cash(), cash);
}

TEST_F(VersusRoad, AnOpponentWaitsForAnotherWrestlerWhereTheFirstDefends)
{
    GiveDefender();
    FindOpponent();
    TeamSystem& teams = *PlayerData::Current().m_teamSystem;
    const std::shared_ptr<CharacterDetails> chosen = teams.m_pvpEventTeam.m_characterSlots[0].m_characterRef;
    UIManager::OnMenuUITransitionEvent(RIVALS);
    Rest(1.5f);
    teams.m_pvpRivalDefenseTeam.SetCharacterForSlot(chosen, 1);
    ToVersus();
    ASSERT_EQ(Hub().State(), eVersusState::SELECT_TEAM)
        << "the wrestler defends now and can't attack, so the player should choose another one";
    EXPECT_NE(teams.m_pvpEventTeam.MemberInSlot(0)->Info(), chosen->Info());
    UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
    Rest(1.5f);
    EXPECT_EQ(Hub().State(), eVersusState::MATCH);
}

TEST_F(VersusRoad, AnOpponentWaitsWhileSomebodyFightsElsewhere)
{
    GiveDefender();
    FindOpponent();
    ASSERT_EQ(Hub().State(), eVersusState::MATCH);
    const std::string name = Hub().ModeOpponent().oppUser->userName;
    ToMap();
    StoryRoad::Fight(0, false);
    Rest(1.5f);
    CloseAll();
    ToVersus();
    UiPlayer::Picture("versus_waiting");
    ASSERT_EQ(Hub().State(), eVersusState::MATCH)
        << "the player has paid for the opponent, who should still be waiting";
    EXPECT_EQ(Hub().ModeOpponent().oppUser->userName, name);
    Fight(true);
    EXPECT_EQ(PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.Single.WinCount, 1);
    Rest(1.5f);
    CloseAll();
    UiPlayer::Click(*Hub().panelProgress, "buttonVersus");
    Rest();
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
}

TEST_F(VersusRoad, APaidOpponentWaitsThoughTheGameEnds)
{
    GiveDefender();
    const EventManager::EventPtr event = Running(true);
    FindOpponent(event);
    ASSERT_EQ(Hub().State(), eVersusState::MATCH);
    AcceptRival();
    const auto describe = [](const Opponent& opponent) {
        std::string described =
            opponent.oppUser ? opponent.oppUser->name + " " + std::to_string(opponent.Respect) : "nobody";
        for (const OpponentData& member : opponent.Team)
            described += " " + EnumText(member.m_eName) + " " + std::to_string(member.m_characterDetails->m_CharRating);
        return described;
    };
    const std::string opponent = describe(Hub().ModeOpponent()), rival = describe(FoundOpponents::Current().Rival());
    ASSERT_NE(opponent, "nobody");
    ASSERT_NE(rival, "nobody");
    const std::string map = PvPRivalProgressionData::Current()->Episode()->Pack();
    const auto startAgain = [] {
        ASSERT_NO_FATAL_FAILURE(RestartGame());
        ToVersus();
    };

    GameManager::Manager<PlayerSaveData>()->Save(true, false, true);
    ASSERT_NO_FATAL_FAILURE(startAgain());
    UiPlayer::Picture("versus_restarted");
    ASSERT_EQ(Hub().State(), eVersusState::MATCH);
    EXPECT_EQ(describe(Hub().ModeOpponent()), opponent);
    EXPECT_EQ(VersusMode::Current().ModeEvent->league->id, event->league->id);
    UIManager::OnMenuUITransitionEvent(RIVALS);
    Rest(1.5f);
    UiPlayer::Picture("rivals_restarted");
    EXPECT_EQ(Scenes::FindComponent<PanelMenuVersusRivals>()->State(), eMapStep::SELECT_EPISODE);
    EXPECT_EQ(describe(FoundOpponents::Current().Rival()), rival);
    EXPECT_EQ(PvPRivalProgressionData::Current()->Episode()->Pack(), map) << "with its prizes";
    ToVersus();
    UiPlayer::Click(*Hub().panelMatch, "buttonAccept");
    Rest(1.5f);
    ASSERT_NO_FATAL_FAILURE(GoIntoRing(*PanelMenuSquadSelect::Get()));
    ASSERT_NO_FATAL_FAILURE(startAgain());
    ASSERT_EQ(Hub().State(), eVersusState::MATCH) << "in the middle of their match, too";
    EXPECT_EQ(describe(Hub().ModeOpponent()), opponent);
    Fight(true);
    EXPECT_FALSE(FoundOpponents::Current().InHub().opponent.oppUser);
}

/// A player who leaves a rival must look for another one. Otherwise, defenders who were beaten before would still be
/// gone.
TEST_F(VersusRoad, APlayerWhoGivesUpARivalNeedsAnother)
{
    GiveDefender();
    const PanelMenuVersusRivals& screen = AcceptRival();
    CommitTeam();
    ASSERT_EQ(screen.State(), eMapStep::SELECT_NODE);
    UIManager::GetInstance()->OnInput_Back();
    Rest();
    const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question);
    UiPlayer::Click(*question, "buttonRight");
    Rest(1.5f);
    EXPECT_FALSE(PvPRivalProgressionData::Current()->IsPvPRivalSessionOn());
    EXPECT_EQ(screen.State(), eMapStep::OVERVIEW);
}

TEST_F(VersusRoad, LeadsThroughACageTournament)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
    const EventManager::EventPtr event = VexholdProgressionData::FindForPlayer();
    const std::shared_ptr<VexholdProgressionData> cage = VexholdProgressionData::Of(event);
    const auto goTo = [&](eVexholdPhases phase) { GoTo(phase, event); };
    HeardReports heard;
    goTo(eVexholdPhases::Selection);
    UIManager::OnMenuUITransitionEvent(VEXHOLD);
    Rest(1.5f);
    const PanelMenuVexhold& screen = *Scenes::FindComponent<PanelMenuVexhold>();
    UiPlayer::Picture("cage_explained");
    ASSERT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupInfoList>())
        << "the cage should be explained at the player's first visit";
    PopupManager::GetInstance()->DeactivatePopup();
    Rest(1.5f);
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive()) << "the first round was explained, too";
    UiPlayer::Picture("cage_asks");
    for (size_t node = 0; node < 4; ++node) {
        EXPECT_TRUE(UiPlayer::IsShown(*screen.GetNodeObject(node), "objAsk")) << "the next bout asks for a choice";
        UiPlayer::Click(*screen.GetNodeObject(node), "Character_1");
        EXPECT_FALSE(UiPlayer::IsShown(*screen.GetNodeObject(node), "objAsk"));
    }
    Rest();
    UiPlayer::Picture("cage_choice");
    EXPECT_EQ(cage->GetChoice(3), eVexholdPlayerChoice::Character1);
    goTo(eVexholdPhases::QuarterFinals);
    UiPlayer::Picture("cage_banner");
    EXPECT_TRUE(screen.phaseChangeAnimator->IsPlaying());
    Rest(3.0f);
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupOk>())
        << "the player should be told that it is time to fight";
    CloseAll();
    UiPlayer::Picture("cage_fights");
    for (const auto* bout : screen.Object().GetAllInChildren<PanelMenuVexholdObject>())
        if (const std::string first = bout->labelWinRate1->Text(); !first.empty())
            EXPECT_EQ(std::stoi(first) + std::stoi(bout->labelWinRate2->Text()), 100);

    bool hasBegun = false;
    const Connection hears = LevelManager::OnFightStart.Connect([&] { hasBegun = true; });
    for (const bool fights : {false, true}) {
        UiPlayer::Click(*screen.GetNodeObject(0), "objFightButton");
        Rest(1.5f);
        UiPlayer::Picture("cage_prefight");
        ASSERT_TRUE(PanelMenuSquadSelect::Get()->buttonFight->IsActive());
        if (fights) break;
        UIManager::BackEvent(VEXHOLD)();
        Rest(1.5f);
        ASSERT_TRUE(screen.objTournament->IsActive())
            << "the player should come back to the tournament without having fought";
    }
    UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonFight");
    for (int frame = 0; frame < 3000 && !hasBegun; ++frame) UiPlayer::RunFrames();
    ASSERT_TRUE(hasBegun);
    UiPlayer::Picture("cage_ring");
    KRN::FireGameEnds(KRN::GetPlayer1(), KRN::GetPlayer2());
    Rest();
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
    ASSERT_TRUE(RunUntilMenu(VEXHOLD));
    Rest(1.5f);
    UiPlayer::Picture("cage_goals");
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopup<PanelPopupItemReward>())
        << "a little money for the goals that the player has reached with it needs no page";
    CloseAll();
    UiPlayer::Picture("cage_won");
    EXPECT_EQ(cage->justFought, -1) << "its result is stamped";
    cage->justFought = 0;
    Popups::Open<PanelPopupPlayerProfile>();
    Rest(1.0f);
    EXPECT_EQ(cage->justFought, 0) << "the bout is covered";
    CloseAll();
    Rest(1.0f);
    EXPECT_EQ(cage->justFought, -1);
    EXPECT_GT(event->Score(), 10'000.0);
    goTo(eVexholdPhases::SemiFinals);
    Rest(3.0f);
    CloseAll();
    UiPlayer::Picture("cage_semifinals");
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuVexhold>(), "leaderBoardButton");
    Rest();
    UiPlayer::Picture("cage_board");
    const auto board = PopupManager::GetInstance()->GetPopup<PanelPopupVexholdLeaderboard>();
    ASSERT_TRUE(board);
    EXPECT_TRUE(board->userLBObjectParent->IsActive()) << "the player has won a fight, and should be on the board";
    CloseAll();
    const auto all = EventManager::Current().GetEvents(eGameMode::VEXHOLD, QV_LeagueStatus::Started);
    const auto next = std::ranges::find_if(all, [&](const auto& other) { return other != event; });
    ASSERT_NE(next, all.end());
    // another tournament is in its first phase, but the screen must go on with this one, which is nearer to its end
    GoTo(eVexholdPhases::Selection, *next);
    goTo(eVexholdPhases::Results);
    Rest(2.0f);
    UiPlayer::Picture("cage_champion");
    EXPECT_TRUE(cage->Champion());
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuVexhold>(), "buttonNext");
    Rest(1.5f);
    UiPlayer::Picture("cage_next");
    CloseAll();
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuVexhold>()->GetNodeObject(0), "Character_1");
    EXPECT_TRUE(VexholdProgressionData::FindForPlayer()->bIsSelected &&
                VexholdProgressionData::FindForPlayer() != event);
    Popups::Open<PanelPopupPlayerProfile>();
    Rest();
    UiPlayer::Picture("cage_profile");
    const auto stats = Scenes::FindComponent<PanelPopupPlayerProfile>()
                           ->gridStats->Object()
                           .GetAllInChildren<PanelPopupPlayerProfileStatObject>();
    EXPECT_NE(stats.back()->labelStat->Text(), Texts::Get("k_PROFILE_CAGE")) << "none in this one yet";
    CloseAll();
    EXPECT_THAT(heard.TakeNames(), IsSupersetOf({"VH_Player_Selection", "VH_Fight_Start", "VH_Fight_End",
                                                 "VH_LeaderBoard", "VH_Complete"}));
}

TEST_F(VersusRoad, TheCageLendsWrestlersWhomADrinkHelpsButNoOwnCopies)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 8;
    const EventManager::EventPtr event = VexholdProgressionData::FindForPlayer();
    const std::shared_ptr<VexholdProgressionData> cage = VexholdProgressionData::Of(event);
    const auto favouriteOf = [&](int bout) {
        return cage->GetSuperStarForNode(bout, eVexholdPlayerChoice::Character1);
    };
    int bout = 0;
    // skips wrestlers with one star, for whom copies make no difference
    while (favouriteOf(bout)->m_characterRarity == eRarity::STAR_1) ASSERT_LT(++bout, 4);
    const CharacterDetails& lent = *favouriteOf(bout);
    player.AddedCharactersToOwnedList(lent.m_eNames, lent.m_characterRarity, 9, "");
    const ItemId drink{eItemCategory::BOOSTS, static_cast<int>(eBoostID::HP_BOOST_1), -1};
    player.m_inventory->Add(drink);
    ASSERT_TRUE(player.m_inventory->UseBoost(drink));
    GoTo(eVexholdPhases::Selection, event);
    ASSERT_TRUE(cage->Choose(bout, eVexholdPlayerChoice::Character1));
    GoTo(eVexholdPhases::QuarterFinals, event);
    UIManager::OnMenuUITransitionEvent(VEXHOLD);
    for (int popup = 0; popup < 3; ++popup) {
        Rest(4.0f);
        CloseAll();
    }
    UiPlayer::Click(*Scenes::FindComponent<PanelMenuVexhold>()->GetNodeObject(static_cast<size_t>(bout)),
                    "objFightButton");
    Rest(1.5f);
    UiPlayer::Picture("cage_lent");
    const CharacterDetails& shown = *player.m_teamSystem->m_pvpVexholdTeam.GetCharacterForSlot(0);
    EXPECT_FLOAT_EQ(shown.m_CharRating, lent.m_CharRating) << "as the tournament's card says";
    EXPECT_GT(shown.m_Health, lent.m_Health);
    bool hasBegun = false;
    const Connection hears = LevelManager::OnFightStart.Connect([&] { hasBegun = true; });
    UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonFight");
    ASSERT_TRUE(UiPlayer::RunUntil([&] { return hasBegun; }, 60.0f));
    const CharacterDetails& fighter = *KRN::GetControlsScript(1)->m_CharacterDetailsRef;
    EXPECT_FLOAT_EQ(fighter.m_CharRating, shown.m_CharRating);
    EXPECT_FLOAT_EQ(fighter.m_Health, shown.m_Health);
}

TEST_F(VersusRoad, CallsNobodyIntoARoundInWhichNoFightBeginsAnyMore)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
    const EventManager::EventPtr event = VexholdProgressionData::FindForPlayer();
    const std::shared_ptr<VexholdProgressionData> cage = VexholdProgressionData::Of(event);
    GoTo(eVexholdPhases::Selection, event);
    ASSERT_TRUE(cage->Choose(0, eVexholdPlayerChoice::Character1));
    GoTo(eVexholdPhases::QuarterFinals, event);
    for (int64_t* time : {&event->league->startTimeStamp, &event->league->endTimeStamp}) *time -= 450;
    ASSERT_TRUE(cage->IsFightButtonDisabled());
    UIManager::OnMenuUITransitionEvent(VEXHOLD);
    Rest(1.5f);
    CloseAll(); // closes the explanation of the mode
    Rest(4.0f);
    UiPlayer::Picture("cage_too_late");
    EXPECT_FALSE(cage->IsPhaseAnnounced());
}

TEST_F(VersusRoad, TheCageTellsOfUsedUpTriesAndOfALateArrival)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 8;
    player.m_inventory->m_ItemsInventory.Add({eItemCategory::VH_TOKEN}, VexholdProgressionData::retriesPerNode);
    const EventManager::EventPtr event = VexholdProgressionData::FindForPlayer();
    const std::shared_ptr<VexholdProgressionData> cage = VexholdProgressionData::Of(event);
    GoTo(eVexholdPhases::Selection, event);
    ASSERT_TRUE(cage->Choose(0, eVexholdPlayerChoice::Character1));
    GoTo(eVexholdPhases::QuarterFinals, event);
    for (int attempt = 0; attempt < VexholdProgressionData::attemptsPerNode; ++attempt) {
        ASSERT_TRUE(cage->EnterFight(0));
        if (attempt == VexholdProgressionData::retriesPerNode) GoTo(eVexholdPhases::SemiFinals, event);
        cage->HandleLoss();
    }
    UIManager::OnMenuUITransitionEvent(VEXHOLD);
    Rest(1.5f);
    UiPlayer::Picture("cage_came_too_late");
    const auto told = PopupManager::GetInstance()->GetPopup<PanelPopupOk>();
    ASSERT_TRUE(told);
    EXPECT_EQ(UiPlayer::TextOf(*told, "labelInfo"), Texts::Get("k_VH_TOO_LATE"));
    CloseAll();
    GoTo(eVexholdPhases::QuarterFinals, event);
    EXPECT_EQ(Scenes::FindComponent<PanelMenuVexhold>()->labelContextualDesc->Text(), Texts::Get("k_VH_DESC_WAIT"));
}

TEST_F(VersusRoad, TheCageSellsAnotherTryAfterADefeat)
{
    PlayerData& player = PlayerData::Current();
    player.m_XpLevels.m_CurrentXpLevel = 8;
    ItemInventory& items = player.m_inventory->m_ItemsInventory;
    const EventManager::EventPtr event = VexholdProgressionData::FindForPlayer();
    const std::shared_ptr<VexholdProgressionData> cage = VexholdProgressionData::Of(event);
    GoTo(eVexholdPhases::Selection, event);
    ASSERT_TRUE(cage->Choose(0, eVexholdPlayerChoice::Character1));
    GoTo(eVexholdPhases::QuarterFinals, event);
    ASSERT_TRUE(cage->EnterFight(0));
    cage->HandleLoss();
    const auto triesAgain = [] {
        UIManager::OnMenuUITransitionEvent(VEXHOLD);
        CloseAll();
        UiPlayer::Click(*Scenes::FindComponent<PanelMenuVexhold>()->GetNodeObject(0), "objRetryButton");
        Rest();
        const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
        ASSERT_TRUE(question);
        question->OnButton_Right();
        Rest(1.5f);
    };
    triesAgain();
    UiPlayer::Picture("cage_tokens");
    ASSERT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::STORE)
        << "the player has no token, and should come to the store";
    EXPECT_TRUE(
        std::ranges::any_of(Scenes::FindComponent<PanelMenuStore>()->Object().GetAllInChildren<PanelMenuStoreItem>(),
                            [](const auto* tile) { return tile->Item().m_ItemCategory == eItemCategory::VH_TOKEN; }));
    items.Add({eItemCategory::VH_TOKEN}, 2);
    triesAgain();
    FightFrom(*PanelMenuSquadSelect::Get(), true, VEXHOLD);
    EXPECT_EQ(items.Count({eItemCategory::VH_TOKEN}), 1);
    EXPECT_EQ(cage->GetAttempt(0, 1), eFightAttemptState::Won);
}

TEST_F(VersusRoad, ShowsTheFinalPlacesWhenATournamentEnds)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
    const EventManager::EventPtr event = VexholdProgressionData::FindForPlayer();
    ASSERT_TRUE(EventManager::Current().SelectEvent(event));
    UIManager::OnMenuUITransitionEvent(VEXHOLD);
    Rest(3.0f);
    CloseAll();
    Rest(2.0f);
    CloseAll();
    event->league->SetStatus(QV_LeagueStatus::Completed);
    Rest(1.5f);
    UiPlayer::Picture("cage_over");
    EXPECT_TRUE(PopupManager::GetInstance()->GetPopup<PanelPopupVexholdLeaderboard>());
}

TEST_F(VersusRoad, ComesBackFromBeforeAFightWhoseTournamentHasEnded)
{
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
    const EventManager::EventPtr event = VexholdProgressionData::FindForPlayer();
    GoTo(eVexholdPhases::Selection, event);
    ASSERT_TRUE(VexholdProgressionData::Of(event)->Choose(0, eVexholdPlayerChoice::Character1));
    GoTo(eVexholdPhases::QuarterFinals, event);
    UIManager::OnMenuUITransitionEvent(VEXHOLD);
    Rest(5.0f);
    CloseAll();
    Rest(5.0f);
    CloseAll();
    const PanelMenuVexhold& screen = *Scenes::FindComponent<PanelMenuVexhold>();
    UiPlayer::Click(*screen.GetNodeObject(0), "objFightButton");
    Rest(1.5f);
    ASSERT_TRUE(PanelMenuSquadSelect::Get()->IsWaiting());
    event->league->SetStatus(QV_LeagueStatus::Completed);
    Rest(1.5f);
    EXPECT_FALSE(PanelMenuSquadSelect::Get()->GetActive());
    EXPECT_TRUE(screen.objTournament->IsActive()) << "the next one is open";
}

// --- Killed at any moment

/// Beats the defenders of one rival after the other.
TEST_F(VersusRoad, DISABLED_WinsForEver)
{
    constexpr int defenders = 2;
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
    const std::shared_ptr<PvPRivalProgressionData> rivals = PvPRivalProgressionData::Current();
    const auto wins = [&] {
        const PvPStatsData& stats = PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData;
        return stats.Rivals.WinCount * defenders + (rivals->IsPvPRivalSessionOn() ? rivals->m_currentNodeIndex : 0);
    };
    KilledWhileWinning::Diary diary;
    diary.Tell("start", wins());
    MadeUpOpponents opponents(1);
    for (;;) {
        PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(rivals->Mode()).AttemptRefillEnergy();
        if (!rivals->IsPvPRivalSessionOn()) {
            const auto somebody = std::make_shared<QV_User>();
            somebody->userName = "Somebody";
            Opponent rival = opponents.MakeDefense(somebody);
            rival.Team.resize(defenders);
            rivals->SetRival(rival);
            rivals->BeginSession();
        }
        ASSERT_TRUE(rivals->EnterNode(rivals->m_currentNodeIndex));
        const std::shared_ptr<EpisodeNode> node = rivals->PrepareNode(rivals->m_currentNodeIndex);
        rivals->Episode()->GetDifficulty(0)->m_difficultyReward = {};
        node->m_nodeFightList.front().m_reward = KilledWhileWinning::Chip();
        GameManager::Manager<PlayerSaveData>()->Save(rivals->HandleWin().isUrgent, false, false);
        UiPlayer::RunFrames();
        diary.Tell("won", wins());
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

TEST_F(VersusRoad, KilledAtAnyMomentNothingIsPaidTwiceOrLost)
{
    KilledWhileWinning::Kill("VersusRoad.DISABLED_WinsForEver");
}
