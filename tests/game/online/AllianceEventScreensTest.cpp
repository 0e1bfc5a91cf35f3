// An event that an alliance plays in rounds, called sets, on the screens of the alliance's leader: from its price to a
// won fight.
#include "backend/QV_Player.h"
#include "backend/async/ServerClock.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/flow/TutorialManager.h"
#include "game/RemoteSwitches.h"
#include "game/matches/StoryRoad.h"
#include "game/online/AccountRun.h"
#include "items/OwnedItem.h"
#include "items/eItemCategory.h"
#include "modes/events/EventManager.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/PendingRewards.h"
#include "screens/alliance/PanelMenuAlliance.h"
#include "screens/alliance/PanelMenuAllianceHome.h"
#include "screens/alliance/PanelMenuAllianceInfo.h"
#include "screens/alliance/PanelMenuAllianceProgress.h"
#include "screens/alliance/popups/PanelPopupAllianceLeaderboard.h"
#include "screens/alliance/treasury/PanelMenuAllianceTreasury.h"
#include "screens/allianceevents/PanelMenuAllianceEvents.h"
#include "screens/allianceevents/PanelMenuAllianceEventsObject.h"
#include "screens/allianceevents/PanelMenuAllianceSeasonObject.h"
#include "screens/allianceevents/PanelMenuBattleGroupSelect.h"
#include "screens/allianceevents/PanelMenuMapSelectObject.h"
#include "screens/allianceevents/PanelMenuNodeSelectGroupObject.h"
#include "screens/allianceevents/PanelPopupBattlegroupUserStats.h"
#include "screens/boards/PanelPopupEventRewards.h"
#include "screens/boosts/PanelPopupFeatured.h"
#include "screens/boosts/PanelPopupMultiplier.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupEnergyInfo.h"
#include "screens/nodemap/PanelMenuSquadGiantObject.h"
#include "screens/nodemap/popups/PanelPopupNodePlayers.h"
#include "screens/team/PanelMenuEnergy.h"
#include "screens/team/PanelMenuItems.h"
#include "screens/team/PanelMenuSquadSelectObject.h"
#include "social/alliance/AllianceManager.h"
#include "social/events/AllianceEventProgressionData.h"
#include "social/events/CoopEventProgressionData.h"
#include "social/events/NodeHealth.h"
#include "social/season/AllianceSeason.h"
#include "support/KeyPlayer.h"
#include "support/PadPlayer.h"
#include "support/servers/ServerCalls.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PanelPopupYesNoMaybe.h"
#include "ui/shared/PanelPopupInfoList.h"

using enum eBattleGroupSelect;

namespace {

// Plays alliance events on their real screens, in game processes that plain tests at the end start
// by name against a prepared server. The fixture's helpers each play one stretch of the way and
// mostly rely on the screen where the one before stopped: founding, opening the events, choosing a
// map and a group, choosing a team, then node, fighters and fight. They press buttons or raise
// menu events, wait until the screen reports the expected step, and take pictures on the way. All
// the state lies in the game's own singletons, so the order of the calls matters.
class AllianceEventScreensRun : public AccountRun
{
protected:
    // Runs frames until the condition holds, and returns false if it still doesn't at the limit of
    // 60. Wrap it in ASSERT where the next step would otherwise work on a screen that isn't there.
    template <class Holds> static bool Happens(Holds holds) { return RunFramesUntil(holds, 60.0); }
    // Looks the panel up anew at each call, so no pointer is kept across a change of menus. The
    // alliance menu and the panel must exist, since neither is checked for null or absence.
    static PanelMenuAllianceEvents& Events()
    {
        return *PanelMenuAlliance::Instance()->Object().GetAllInChildren<PanelMenuAllianceEvents>(true).front();
    }
    static PanelMenuBattleGroupSelect& Groups() { return *PanelMenuBattleGroupSelect::Get(); }
    // Get() is tested first, because Groups() dereferences it. The step alone isn't enough: the
    // screen must also have finished its transition and the connecting panel must be gone, so that
    // the next press meets a screen at rest.
    static bool IsAt(eBattleGroupSelect step)
    {
        return Happens([step] {
            return PanelMenuBattleGroupSelect::Get() && Groups().GetActive() && Groups().State() == step &&
                   !Groups().GetInTransition() && !UIManager::GetInstance()->_pnlConnect->Object().IsActive();
        });
    }
    // Rests half a second first, so that the picture shows the screen after its movement.
    static void Show(const std::string& picture)
    {
        StoryRoad::Rest(0.5f);
        UiPlayer::Picture(picture);
    }
    // Waits until the popup has really gone, or the next wait for a popup of this type could be
    // satisfied by the old one. As in the other helpers, a failed ASSERT returns only from the
    // helper, and the caller goes on.
    static void Agree()
    {
        ASSERT_TRUE(Comes<PanelPopupOk>());
        Shown<PanelPopupOk>()->OnButton_Center();
        ASSERT_TRUE(Happens([] { return !Shown<PanelPopupOk>(); }));
    }
    // Leaves the player at level 20 as the leader of a new alliance with at least 1000 in its
    // treasury and no message open. Later checks of prices start from this sum.
    static void Founds()
    {
        ASSERT_TRUE(SignUp("Ann"));
        ASSERT_NO_FATAL_FAILURE(PassTitle());
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
        (void)PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 3000, "test");
        AllianceManager::Instance()->Create({{"name", "Harbour"}, {"tag", "Har"}, {"membership", "open"}});
        // The donation needs an alliance to go to, so the answer to the founding is awaited first.
        ASSERT_TRUE(Happens([] { return AllianceManager::MyClan() != nullptr; }));
        Agree();
        // The 3000 credited before cover this donation. The treasury is then watched until the
        // 1000 have arrived, since it doesn't change at once.
        AllianceManager::Instance()->Donate(eCurrency::Cash, 1000, {{eCurrency::Cash, 1000}});
        ASSERT_TRUE(Happens([] { return AllianceWallet::Balance(eCurrency::Cash) >= 1000; }));
        Agree(); // closes the message by which the alliance thanks the player
    }
    /// Puts the wrestler and the manager who bring more points in this season into the team. Without them, the game
    /// would ask for confirmation.
    static void BringThoseOfTheSeason()
    {
        PlayerData& player = PlayerData::Current();
        (void)player.AddedCharactersToOwnedList(eCharacterNames::Oak, eRarity::STAR_1, 1, "");
        player.m_ownedTeamManagers.AddedTeamMangersToOwnedList(eTeamManagerName::Duchess, 1);
        player.m_teamSystem->m_allianceEventTeam.SetTeamManagerSlot("Duchess");
    }
    // Goes to the alliance menu and then to its events tab. The panel being active isn't enough:
    // the first card must exist too, since callers search the cards right away.
    static void OpenEvents()
    {
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
        UiPlayer::RunSeconds(1.5f);
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(static_cast<int>(eAllianceHomeState::EVENTS));
        ASSERT_TRUE(Happens([] { return Events().GetActive() && Events().GetEventObject(0); }));
        StoryRoad::Rest(1.0f);
    }
    /// Reads the pages that open on the first visit: what a season is, and which wrestlers bring more points.
    static void ReadAboutTheSeason()
    {
        // The loop takes pictures 1 to 6 and presses Next after each, which leads to page 7. That
        // page is shown and closed after the loop, and its picture's name has the number written
        // out, so both must change together.
        constexpr int pages = 7;
        ASSERT_TRUE(Comes<PanelPopupInfoList>());
        for (int page = 1; page < pages; ++page) {
            Show("alliance_season_info_" + std::to_string(page));
            Shown<PanelPopupInfoList>()->OnButton_Next();
        }
        Show("alliance_season_info_7");
        Shown<PanelPopupInfoList>()->OnButton_Close();
        ASSERT_TRUE(Happens([] { return !Shown<PanelPopupInfoList>(); }));
        // The pages came by themselves the first time. The button must bring them back after they
        // were closed.
        UiPlayer::Click(*Events().objSeason, "buttonInfo");
        ASSERT_TRUE(Comes<PanelPopupInfoList>());
        Shown<PanelPopupInfoList>()->OnButton_Close();
        ASSERT_TRUE(Happens([] { return !Shown<PanelPopupInfoList>(); }));
        // Needs a running season, since the pointer is dereferenced unchecked. The popup with the
        // wrestlers is opened directly instead of through a button.
        const EventData& season = *AllianceSeason::activeSeason();
        Popups::Open<PanelPopupFeaturedSuperstar>(season.featuredCharacter, season.featuredSuperstarOffer);
        Show("alliance_season_wrestlers");
        Shown<PanelPopupFeaturedSuperstar>()->OnButton_Close();
        ASSERT_TRUE(Happens([] { return !Shown<PanelPopupFeaturedSuperstar>(); }));
    }
    /// Reads the popup that explains what a multiplier of the alliance's points brings, before the multiplier is used.
    static void ReadWhatAMultiplierBrings()
    {
        // Gives the player one multiplier without starting it, so the popup must show its inactive
        // label with the text for one that is ready.
        ASSERT_TRUE(PendingRewards::Current().AddAlliancePointMultipliers(1, "test"));
        const auto popup = Popups::Open<PanelPopupMultiplier>();
        ASSERT_TRUE(Happens([&] { return popup->labelInactive->Object().IsActive(); }));
        EXPECT_EQ(popup->labelInactive->Text(),
                  "Ready to use: +10% for fights and wrestlers of the season, 60 minutes");
        Show("alliance_multiplier");
        popup->OnButton_Close();
        ASSERT_TRUE(Happens([] { return !Shown<PanelPopupMultiplier>(); }));
    }
    /// Presses the card of the event that is played in sets.
    static void EnterNight()
    {
        // Of the cards, only one whose event has progress in sets is pressed. The return hands on
        // a void call just to skip the failure below. This helper doesn't wait, so callers check
        // with IsAt where the press has led.
        for (PanelMenuAllianceEventsObject* card : Events().Object().GetAllInChildren<PanelMenuAllianceEventsObject>())
            if (AllianceEventProgressionData::Of(card->Shown())) return UiPlayer::Click(card->Object());
        ADD_FAILURE() << "it isn't there";
    }
    /// Opens the list of players on the map: the player is the first there, and hasn't fought yet.
    static void ReadsWhoIsOnTheWay()
    {
        // Needs the team screen of an event to be open, and leaves the list of players open at the
        // end.
        StoryRoad::CommitTeam();
        ASSERT_TRUE(Happens([] { return Events().State() == eMapStep::SELECT_NODE; }));
        StoryRoad::Rest(1.5f);
        UiPlayer::Click(*Scenes::FindComponent<PanelMenuNodeSelectGroupObject>(), "buttonBG_Info");
        ASSERT_TRUE(Comes<PanelPopupNodePlayers>());
        Show("alliance_events_members");
        EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupNodePlayers>(), "labelName"), "Ann");
    }
    // Finds the card by the beginning of its league's id, so an id that goes on after the given
    // name still matches. A card may show no event, which is why Shown() is tested before its
    // league is read.
    static void EnterAlone(const std::string& league)
    {
        for (PanelMenuAllianceEventsObject* card : Events().Object().GetAllInChildren<PanelMenuAllianceEventsObject>())
            if (card->Shown() && card->Shown()->league->id.starts_with(league)) {
                UiPlayer::Click(card->Object());
                return StoryRoad::Rest(3.0f);
            }
        ADD_FAILURE() << league << " isn't there";
    }
    /// Opens an event that each member plays on their own map.
    static void ChooseHomeGround()
    {
        // Ends on the team screen, where the caller commits a team.
        EnterAlone("HomeGround");
        UiPlayer::Click(*PanelMenuEpisodeSelect::Get()->GetEpisodeObject(0), "buttonSelect");
        StoryRoad::Rest(1.5f);
    }
    /// The most expensive map costs more than the treasury has, so the game leads to the treasury.
    static void FindsTheTreasury()
    {
        // Starts and ends on the step where the number of groups is chosen, so that the caller can
        // choose again with another number. Card 3 is the fourth, counted from 0, and the
        // treasury's 1000 don't pay for it.
        Groups().OnButton_Count(1);
        ASSERT_TRUE(IsAt(SELECT_BATTLEGROUP_MAP));
        UiPlayer::Click(ButtonOf<PanelMenuMapSelectObject>(3));
        ASSERT_TRUE(IsAt(SELECT_BATTLEGROUP_SUMMARY));
        UiPlayer::Click(Groups(), "buttonNext");
        ASSERT_TRUE(Comes<PanelPopupYesNo>());
        Show("alliance_events_poor");
        // The right button is the one that leads to the treasury.
        Shown<PanelPopupYesNo>()->OnButton_Right();
        EXPECT_TRUE(Happens([] { return Scenes::FindComponent<PanelMenuAllianceTreasury>() != nullptr; }));
        Show("alliance_events_treasury");
        // Comes back through the tab instead of the back button, so the event is entered afresh.
        // The summary must appear at once, because the choice of number and map was kept.
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(static_cast<int>(eAllianceHomeState::EVENTS));
        ASSERT_TRUE(Happens([] { return Events().GetActive() && Events().State() == eMapStep::OVERVIEW; }));
        StoryRoad::Rest(1.0f);
        EnterNight();
        ASSERT_TRUE(IsAt(SELECT_BATTLEGROUP_SUMMARY)) << "what the player has chosen should be waiting";
        // Each press goes back exactly one step: from the summary to the maps, then from the maps
        // to the number of groups.
        for (const eBattleGroupSelect step : {SELECT_BATTLEGROUP_MAP, SELECT_BATTLEGROUP_COUNT}) {
            UIManager::BackEvent(UIManager::MenuState::ALLIANCE)();
            ASSERT_TRUE(IsAt(step));
        }
    }
    /// The player loses the leader's role while choosing a map, and gets it back. The screen must follow.
    static void FollowsPlayersRole()
    {
        // Changes the role only in the game's own data and announces a refreshed alliance. The
        // server still knows the player as leader, so the purchase later on is accepted.
        const auto become = [](ClanRole role) {
            QV_AsyncMultiplayer::Instance()->player->clanRole = role;
            AllianceManager::OnClanRefreshed(AllianceManager::MyClan());
        };
        // The checks follow without any frame between, so the screen must react while the event is
        // being raised. As a member, the player is thrown back from the maps to the first step.
        become(ClanRole::member);
        EXPECT_EQ(Groups().State(), SELECT_BATTLEGROUP_COUNT);
        EXPECT_TRUE(Groups().labelEventSetNotStarted->IsActive());
        become(ClanRole::owner);
        EXPECT_FALSE(Groups().labelEventSetNotStarted->IsActive());
        // Regaining the role doesn't restore the map step, so the number is chosen again. The
        // caller takes its picture of the maps right after.
        Groups().OnButton_Count(2);
    }
    /// The player leaves for another screen while the points are counted. The window with the points must close.
    static void LeavesWhileTheyCount()
    {
        // Starts the count directly, without a fight. An active close button shows that the window
        // is open, and nobody presses it before the player leaves.
        Events().StartRoutine(Events().panelAllianceProgress->TallyProgress({.title = "Night"}));
        ASSERT_TRUE(Happens([] { return Events().panelAllianceProgress->buttonClose->IsActive(); }));
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        UiPlayer::RunSeconds(1.5f);
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
        ASSERT_TRUE(Happens([] { return Events().GetActive() && !Events().GetInTransition(); }));
        StoryRoad::Rest(1.0f);
        EXPECT_FALSE(Events().panelAllianceProgress->Object().IsActive()) << "nothing would close it any more";
    }
    /// Presses the energy counter, which must lead to refills for this event's energy, not for the story's. Afterwards,
    /// the player must be back on the map.
    static void RefillsItsEnergy()
    {
        constexpr eEnergyMode mode = eEnergyMode::ALLIANCE_EVENTS;
        PlayerData& player = PlayerData::Current();
        // One refill of exactly this mode is added and one point of energy is spent, so there is
        // both something to use and something to refill.
        player.m_inventory->Add({eItemCategory::ENERGY_REFILLS, 1, static_cast<int>(mode)});
        ASSERT_TRUE(player.m_PlayerModeEnergy.GetModeSpecificEnergy(mode).AttemptConsumeEnergy(1));
        UiPlayer::Click(*Scenes::FindComponent<PanelMenuPlayer>(), "widgetEnergy");
        ASSERT_TRUE(Comes<PanelPopupEnergyInfo>());
        UiPlayer::Click(*Shown<PanelPopupEnergyInfo>(), "buttonUse");
        StoryRoad::Rest(1.5f);
        // The title tells which energy the screen refills; a refill screen for the story would
        // carry another one.
        EXPECT_EQ(UiPlayer::TextOf(*Scenes::FindComponent<PanelMenuEnergy>(), "labelTitle"),
                  Texts::Get("k_ALLIANCE_EVENT_ENERGY"));
        UIManager::GetInstance()->OnInput_Back();
        StoryRoad::Rest(1.5f);
        // Back must lead to the map, not to the start of the events.
        EXPECT_EQ(Events().State(), eMapStep::SELECT_NODE);
    }
    // Must be called while the player chooses fighters for node 0, since the lock on that node is
    // what it watches. Leaving for home must release the lock, so that other members aren't kept
    // out, and coming back must take it again.
    static void LooksElsewhere()
    {
        const auto sets = AllianceEventProgressionData::Of(EventManager::EventBeingPlayed(eGameMode::ALLIANCE_EVENT));
        EXPECT_TRUE(sets->HasFightLock(0));
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        StoryRoad::Rest(1.5f);
        EXPECT_FALSE(sets->HasFightLock(0));
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
        EXPECT_TRUE(Happens([&] { return Events().GetActive() && sets->HasFightLock(0); }));
        StoryRoad::Rest(1.5f);
        EXPECT_EQ(Events().State(), eMapStep::SELECT_SQUAD) << "as in the story";
    }
    /// Members who joined the alliance after a set's start must wait for the next set.
    static void ComesAfterItsBegin()
    {
        // Swaps the time at which the player joined and returns the earlier one, so the same
        // lambda can put it back. It then announces a change for each started event that has sets,
        // because the cards would otherwise keep showing the old state.
        const auto join = [](PastMoment when) {
            const PastMoment before = std::exchange(QV_AsyncMultiplayer::Instance()->player->clanJoinedTimeStamp, when);
            for (const auto& event :
                 EventManager::Current().GetEvents(eGameMode::ALLIANCE_EVENT, QV_LeagueStatus::Started))
                if (const auto sets = AllianceEventProgressionData::Of(event)) sets->OnChanged(*sets);
            return before;
        };
        // One second from now lies after the start of any set that is already running, so the
        // player counts as too late.
        const PastMoment before = join(GameManager::TimeInSeconds() + 1);
        const auto& card = *Groups().Object().GetAllInChildren<PanelMenuBattleGroupSelectObject>().front();
        EXPECT_FALSE(card.buttonSelect->Object().IsActive());
        EXPECT_EQ(UiPlayer::TextOf(Groups(), "labelStateTitle"), Texts::Get("k_BATTLEGROUP_TOO_LATE"));
        Show("alliance_events_late");
        // Without this, the group's button would stay hidden and the player couldn't enter the
        // group afterwards.
        join(before);
    }
    /// Checks that the list of prizes shows the same points and place as the cards of the alliance's groups.
    static void ReadsThePrizes()
    {
        // Call this only after a won fight. The check against "0" comes first, because two
        // displays that both show nothing won would also be equal.
        const auto& card = *Groups().Object().GetAllInChildren<PanelMenuBattleGroupSelectObject>().front();
        const std::string points = UiPlayer::TextOf(card, "labelPoints");
        EXPECT_NE(points, "0");
        UiPlayer::Click(Groups(), "buttonRewards");
        ASSERT_TRUE(Comes<PanelPopupEventRewards>());
        Show("alliance_events_prizes");
        EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupEventRewards>(), "labelPoints"), points);
        // The only alliance on this server must be first.
        EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupEventRewards>(), "labelRank"), "1");
        Shown<PanelPopupEventRewards>()->ClosePopup(true);
        StoryRoad::Rest(0.5f);
    }
    /// Lets a set's time end before any member has closed the set. The player then presses this node.
    static void ComesTooLateFor(int node, EventSetData& set)
    {
        // Moves the set's end to this moment while the game still holds the set as the active one.
        // The press on the node must then bring a notice instead of the fighters' screen.
        const int64_t end = std::exchange(set.m_EndTimeStamp, GameManager::TimeInSeconds());
        UiPlayer::Click(PanelMenuNodeSelect::Get()->GetNodeObject(node)->objButton->Object());
        ASSERT_TRUE(Happens([] { return Scenes::FindComponent<PanelNotificationText>() != nullptr; }));
        EXPECT_EQ(UiPlayer::TextOf(*Scenes::FindComponent<PanelNotificationText>(), "labelText"),
                  Texts::Get("k_EVENT_SET_NOT_RUNNING"));
        // The set is needed for the fights that follow, so its real end comes back.
        set.m_EndTimeStamp = end;
    }
    // The map must be showing. The wait for the step also covers the reservation of the node,
    // which happens on the way to the fighters' screen.
    static void ChooseFighters(int node)
    {
        UiPlayer::Click(PanelMenuNodeSelect::Get()->GetNodeObject(node)->objButton->Object());
        ASSERT_TRUE(Happens([] { return Events().State() == eMapStep::SELECT_SQUAD; }));
        StoryRoad::Rest(1.5f);
    }
    /// A hurt wrestler needs a healing item (kit) before the fight, but the alliance's limit for items is used up.
    static void HasNoKitsLeft(int node, AllianceEventProgressionData& sets)
    {
        // A reference into the active set, so the lines below see the game itself count down: 1 at
        // first, still 1 after training material, 0 after a healing kit.
        int& left = sets.ActiveEventSet().ItemsUsage.limit = 1;
        // Raises the event of an item being spent, without opening the item screen or taking
        // anything from the player's stock.
        const auto use = [](eItemCategory what) { OwnedItem::OnItemDebitEvent(ItemInfo::Of(what, 1, 1, 1), 9, 1); };
        use(eItemCategory::CHAR_LEVELUP_MATERIAL);
        EXPECT_EQ(left, 1) << "training should be possible without using up the event's items";
        sets.GetWoundedTeam()->SetHealthForSlot(1.0f, 0);
        ChooseFighters(node);
        Show("alliance_events_hurt");
        UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonHeal");
        StoryRoad::Rest(1.5f);
        Show("alliance_events_last_kit");
        // With one item left, the screen must still offer kits and say that 1 remains.
        EXPECT_EQ(UiPlayer::TextOf(*Scenes::FindComponent<PanelMenuItems>(), "labelLeft"),
                  Texts::Format("k_ITEMS_SET_LEFT", 1));
        UIManager::GoBack();
        StoryRoad::Rest(1.5f);
        use(eItemCategory::HEAL_REVIVE_KIT);
        EXPECT_EQ(left, 0);
        UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonHeal");
        StoryRoad::Rest(1.5f);
        Show("alliance_events_no_kits");
        // At 0, the list must be empty and give the limit as the reason, so the player doesn't
        // think that the stock has run out.
        EXPECT_EQ(UiPlayer::TextOf(*Scenes::FindComponent<PanelMenuItems>(), "labelEmpty"),
                  Texts::Get("k_ITEMS_SET_LIMIT"));
        Team& team = *sets.GetWoundedTeam();
        // Both values are read before they are overwritten with 0. With the whole team beaten and
        // no items allowed, the screen before the fight must name the limit as the reason why no
        // fight is possible.
        const std::vector<float> health = {team.GetHealthForSlot(0), team.GetHealthForSlot(1)};
        for (int slot : {0, 1}) team.SetHealthForSlot(0.0f, slot);
        UIManager::GoBack();
        StoryRoad::Rest(1.5f);
        Show("alliance_events_beaten");
        EXPECT_EQ(PanelMenuSquadSelect::Get()->labelFightInvalid->Text(), Texts::Get("k_ITEMS_SET_LIMIT"));
        // Visits the item screen once more so that the health is restored while the fighters'
        // screen is left. Going back then opens it with a team that can fight.
        UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonHeal");
        StoryRoad::Rest(1.5f);
        for (int slot : {0, 1}) team.SetHealthForSlot(health[static_cast<size_t>(slot)], slot);
        UIManager::GoBack();
        // Waiting for the lock matters, because the caller starts the fight on this node right
        // away.
        ASSERT_TRUE(Happens([&] { return Events().GetActive() && sets.HasFightLock(node); }));
        StoryRoad::Rest(1.5f);
    }
    static void BackToMap()
    {
        StoryRoad::Rest(1.5f);
        // Expects the screen where fighters are chosen, one step after the map.
        UIManager::BackEvent(UIManager::MenuState::ALLIANCE)();
        ASSERT_TRUE(Happens([] { return Events().State() == eMapStep::SELECT_NODE; }));
        StoryRoad::Rest(1.5f);
    }
    /// The player takes too long to choose fighters for the node `place`, and is led back to the map, since another
    /// member may have taken the node. Enter leads to the same node again. The player then goes back once more, and
    /// chooses the node `other`.
    static void FindsBackToNode(int place, int other, const AllianceEventProgressionData& sets)
    {
        // Both nodes must be open, and `place` must not be the one the map would offer first, or
        // the check after Enter would prove nothing.
        ChooseFighters(place);
        // Moves the server's clock on by the whole duration of a reservation, so it runs out at
        // once instead of in real time. The screen must then leave by itself, without a press.
        ServerClock::now += GameVariables::Instance().m_AllianceBGConstants.PrefightLockDurationInSeconds;
        ASSERT_TRUE(Happens([] { return Events().State() == eMapStep::SELECT_NODE; }));
        StoryRoad::Rest(1.5f);
        KeyPlayer().Press(Key::Enter);
        ASSERT_TRUE(Happens([] { return Events().State() == eMapStep::SELECT_SQUAD; }));
        EXPECT_EQ(sets.m_currentNodeIndex, place) << "another one is open, too";
        BackToMap();
        const PanelMenuNodeSelect& map = *PanelMenuNodeSelect::Get();
        // Gathers over all the frames of the change, since a wrong tick might be visible only for
        // a moment and be gone once the next screen is open.
        bool isTickedOff = false;
        UiPlayer::Click(map.GetNodeObject(other)->objButton->Object());
        EXPECT_TRUE(Happens([&] {
            isTickedOff |= map.GetNodeObject(place)->Status() > eStatus::ACTIVE;
            return Events().State() == eMapStep::SELECT_SQUAD;
        }));
        EXPECT_FALSE(isTickedOff) << "nobody has won it";
        BackToMap();
    }
    /// The player loses a fight, but has wounded the opponent, which is worth points. The set ends during the fight.
    static void LosesAtItsEnd()
    {
        const auto sets = AllianceEventProgressionData::Of(EventManager::EventBeingPlayed(eGameMode::ALLIANCE_EVENT));
        // Looks for the first node that can be played, as those already won are closed. The limit
        // of 100 ends the search if none is open.
        int node = 0;
        while (!sets->GetNodePlayable(node)) ASSERT_LT(++node, 100);
        ComesTooLateFor(node, sets->ActiveEventSet());
        // Passes the later node first and the first open one second: if node 1 is the first open
        // one, the player chooses 2, returns to 2 by Enter and then goes to 1. It runs before the
        // reservation time is raised, as it moves the clock by that time.
        FindsBackToNode(node + 1, node, *sets);
        // Seconds for which a node is reserved: more than usual, since the machine may be busy.
        GameVariables::Instance().m_AllianceBGConstants.PrefightLockDurationInSeconds = 600;
        HasNoKitsLeft(node, *sets); // ends on the screen before the fight, without any healing items (kits)
        // Takes half of the opponent's health as the fight starts, so that even a lost fight
        // brings points. The connection ends with this helper and leaves other fights alone.
        const Connection wounds = LevelManager::OnFightStart.Connect([] {
            HealthManager& opponent = *KRN::p2ControlsScript->m_healthManager;
            opponent.DecrementHealthInstantly(0.5f * opponent.m_FullHealth);
        });
        StoryRoad::FightFrom(*PanelMenuSquadSelect::Get(), false, UIManager::MenuState::ALLIANCE);
        ASSERT_TRUE(Happens([] { return Events().panelAllianceProgress->buttonClose->IsActive(); }));
        // The set expires while the window with the points is still open. The screen must hold the
        // message back until the window is closed, which is why the two checks below come before
        // the press on Back.
        AllianceEventProgressionData::OnEventSetExpired(*sets, sets->ActiveEventSet());
        UiPlayer::RunSeconds(0.5f);
        EXPECT_EQ(Events().State(), eMapStep::SELECT_NODE)
            << "the player's points should be counted before the set of events closes";
        EXPECT_FALSE(Shown<PanelPopupOk>());
        UIManager::BackEvent(UIManager::MenuState::ALLIANCE)(); // closes the window with the points
        Agree();                                                // closes the message that the set is over
    }
    // Gives the select button of a card in the grid, counted from 0. Cards of the wanted type
    // exist only in the matching step, so wait with IsAt first; at() throws if there are too few.
    template <class Card> static const SceneObject& ButtonOf(size_t card)
    {
        return Groups().gridCards->Object().GetAllInChildren<Card>().at(card)->buttonSelect->Object();
    }
};

}

// Plays a leader's whole way in one process, since each stretch needs what the one before left
// behind: the treasury pays for the map, the map brings the groups, and the won fight brings the
// points that the list of prizes is checked for.
TEST_F(AllianceEventScreensRun, DISABLED_Plays)
{
    Founds();
    // Set after the founding and before the events are opened, so that the pages about the season
    // appear on this first visit.
    TutorialManager::teaches = true;
    OpenEvents();
    EXPECT_TRUE(Happens([] { return Events().objSeason->Object().IsActive(); }));
    Show("alliance_events");
    ReadAboutTheSeason();
    ReadWhatAMultiplierBrings();
    EnterNight();
    ASSERT_TRUE(IsAt(SELECT_BATTLEGROUP_COUNT));
    Show("alliance_events_count");
    FindsTheTreasury();
    // The visit to the treasury ended on this step with one group chosen. Now two are taken.
    Groups().OnButton_Count(2);
    ASSERT_TRUE(IsAt(SELECT_BATTLEGROUP_MAP));
    FollowsPlayersRole();
    Show("alliance_events_maps");
    EXPECT_EQ(UiPlayer::TextOf(*Groups().gridCards->Object().GetAllInChildren<PanelMenuMapSelectObject>().front(),
                               "labelNeeded"),
              Texts::Format("k_BATTLEGROUP_MADE_FOR", 5));
    // Two maps are pressed 0.3 seconds apart, the first by keyboard and the second by mouse. The
    // screen must still arrive at the summary and stay usable.
    KeyPlayer keys;
    keys.Click(ButtonOf<PanelMenuMapSelectObject>(0));
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Click(ButtonOf<PanelMenuMapSelectObject>(1));
    ASSERT_TRUE(IsAt(SELECT_BATTLEGROUP_SUMMARY));
    Show("alliance_events_summary");
    UiPlayer::Click(Groups(), "buttonNext");
    ASSERT_TRUE(IsAt(SELECT_BATTLEGROUP_JOIN));
    // The treasury held 1000, and two groups on this map cost 500, so 500 must remain.
    EXPECT_TRUE(Happens([] { return AllianceWallet::Balance(eCurrency::Cash) == 500; }));
    Show("alliance_events_groups");
    // Has to come before the player enters a group, since it looks at the button for entering.
    ComesAfterItsBegin();
    PadPlayer().Click(ButtonOf<PanelMenuBattleGroupSelectObject>(0));
    // The first visit to a group leads to the choice of a team. Later visits go straight to the
    // map.
    ASSERT_TRUE(Happens([] { return Events().State() == eMapStep::SELECT_TEAM; }));
    StoryRoad::Rest(1.5f);
    Show("alliance_events_team");
    StoryRoad::CommitTeam();
    ASSERT_TRUE(Happens([] { return Events().State() == eMapStep::SELECT_NODE; }));
    StoryRoad::Rest(1.5f);
    Show("alliance_events_map");
    EXPECT_FALSE(PanelMenuNodeSelect::Get()->buttonQuit->IsActive())
        << "a beaten team would be well again without the round's first aid";
    RefillsItsEnergy();
    ChooseFighters(0);
    Show("alliance_events_prefight");
    // Node 0 has just been reserved by choosing it, which is the state this helper expects.
    LooksElsewhere();
    StoryRoad::FightFrom(*PanelMenuSquadSelect::Get(), true, UIManager::MenuState::ALLIANCE);
    // An active close button means that the window with the points is open and waits for the
    // player.
    ASSERT_TRUE(Happens([] { return Events().panelAllianceProgress->buttonClose->IsActive(); }));
    Show("alliance_events_tally");
    EXPECT_EQ(UiPlayer::TextOf(*Scenes::FindComponent<PanelMenuPlayer>(), "labelCurrencySoft"),
              Texts::Fill("{0:n0}", PlayerData::Current().m_wallet.Cash()))
        << "the player has read in the ring how much was won, so the top bar should include it";
    // The result counts as showing until the window is closed, and the node's new state is checked
    // only after that.
    UiPlayer::Click(*Events().panelAllianceProgress, "buttonClose");
    ASSERT_TRUE(Happens([] { return !Events().IsShowingResult(); }));
    Show("alliance_events_won");
    EXPECT_EQ(PanelMenuNodeSelect::Get()->GetNodeObject(0)->Status(), eStatus::COMPLETED);
    // Opens the same window once more, so the one from the fight must be closed before.
    LeavesWhileTheyCount();
    UIManager::BackEvent(UIManager::MenuState::ALLIANCE)();
    EXPECT_TRUE(IsAt(SELECT_BATTLEGROUP_JOIN));
    Show("alliance_events_joined");
    ReadsThePrizes();
    // The team was committed on the first visit, so this press must skip that step.
    UiPlayer::Click(ButtonOf<PanelMenuBattleGroupSelectObject>(0));
    ASSERT_TRUE(Happens([] { return Events().State() == eMapStep::SELECT_NODE; }));
    StoryRoad::Rest(1.5f);
    LosesAtItsEnd();
    EXPECT_TRUE(IsAt(SELECT_BATTLEGROUP_JOIN));
    // The history belongs to the set that has just ended, so it can be read only now. It lies over
    // the list of groups: the first Back returns to the groups, the second to the overview.
    Groups().OnButton_History();
    EXPECT_EQ(UiPlayer::TextOf(Groups(), "labelOwn"), Texts::Format("k_EVENT_SET_PRESTIGE_INFO", 500, 333));
    UIManager::BackEvent(UIManager::MenuState::ALLIANCE)();
    EXPECT_TRUE(IsAt(SELECT_BATTLEGROUP_JOIN));
    UIManager::BackEvent(UIManager::MenuState::ALLIANCE)();
    EXPECT_TRUE(Happens([] { return Events().State() == eMapStep::OVERVIEW; }));
}

/// A wrestler who brings more points in the season fights for the alliance. Afterwards, this wrestler must rest for as
/// long as the servers say.
TEST_F(AllianceEventScreensRun, DISABLED_LetsAFeaturedOneFight)
{
    Founds();
    // Lets wrestlers tire after a fight. With the switch on, the second half of the test would
    // have nobody at rest.
    RemoteSwitches::Get().DisableAllianceCoolDown = false;
    PlayerData& player = PlayerData::Current();
    // The team must be ready before the events open, or the game would stop at its question about
    // the season's wrestlers.
    BringThoseOfTheSeason();
    OpenEvents();
    ChooseHomeGround();
    StoryRoad::CommitTeam();
    StoryRoad::Rest(1.5f);
    ChooseFighters(0);
    // Counted from 0, so this is the third card of the team. Pressing it puts this wrestler
    // forward for the fight.
    constexpr size_t oak = 2;
    const PanelMenuSquadSelect& prefight = *PanelMenuSquadSelect::Get();
    UiPlayer::Click(prefight.gridTeam->Object().GetAllInChildren<PanelMenuSquadSelectObject>().at(oak)->Object());
    StoryRoad::Rest(1.5f);
    StoryRoad::FightFrom(prefight, true, UIManager::MenuState::ALLIANCE);
    ASSERT_TRUE(Happens([] { return Events().panelAllianceProgress->buttonClose->IsActive(); }));
    Show("alliance_events_featured");
    // 20 + 5 + 15 = 40. A sum of 20 would mean that neither the wrestler nor the manager was
    // counted.
    EXPECT_EQ(UiPlayer::TextOf(*Events().panelAllianceProgress, "labelPointsTotal"), "40 points")
        << "20 for the fight, 5 for the featured wrestler and 15 for that wrestler's manager";
    UiPlayer::Click(*Events().panelAllianceProgress, "buttonClose");
    ASSERT_TRUE(Happens([] { return !Events().IsShowingResult(); }));
    UIManager::BackEvent(UIManager::MenuState::ALLIANCE)();
    ASSERT_TRUE(Happens([] { return Events().State() == eMapStep::OVERVIEW; }));
    StoryRoad::Rest();

    (void)player.AddedCharactersToOwnedList(eCharacterNames::Falcon, eRarity::STAR_1, 1, "");
    // Falcon was added only after the fight and is the one who hasn't fought or been on the team.
    // In this second event, the game must put this rested wrestler on the team by itself.
    EnterAlone("TheWall");
    Show("alliance_events_rested");
    EXPECT_TRUE(
        player.m_teamSystem->m_allianceEventTeam.IsCharacterInTeam(eCharacterNames::Falcon, eRarity::STAR_1, false))
        << "the others rest";
    ReadsWhoIsOnTheWay();
}

/// The player only looks at the map while a friend's game reports a win over a giant, the strong opponent who blocks
/// the way.
TEST_F(AllianceEventScreensRun, DISABLED_SeesAGiantFall)
{
    Founds();
    BringThoseOfTheSeason();
    OpenEvents();
    EnterAlone("TheWall");
    StoryRoad::CommitTeam();
    ASSERT_TRUE(Happens([] { return Events().State() == eMapStep::SELECT_NODE; }));
    StoryRoad::Rest(1.5f);
    const auto event = EventManager::EventBeingPlayed(eGameMode::ALLIANCE_EVENT);
    const auto way = CoopEventProgressionData::Of(event);
    // A copy that plays the part of the friend's game. Changes to it stay out of this game's own
    // targets, so the map can change only through the server.
    CooperativeTargets theirs = way->coopTargets;
    SpendTimeOnFight(); // Carl's
    // Refers into the copy, so what is written here goes out with the copy when it is packed.
    // There must be at least one target.
    CooperativeTarget& giant = theirs.targets.front();
    const PanelMenuNodeSelectObject& node = *PanelMenuNodeSelect::Get()->GetNodeObject(giant.FightIndex);
    // Writes the friend's score into the copy, stores the packed state on the server in the
    // friend's name, and asks this game to fetch it. The friend must be a member by then, which
    // the plain test sees to while this process runs.
    const auto tell = [&](int score, bool isBeaten) {
        giant.UpdatePlayerList({.userName = "Carl", .score = score, .name = "Carl", .bUGEDefeated = isBeaten});
        giant.Status = isBeaten ? CooperativeTarget::eStatus::completed : CooperativeTarget::eStatus::started;
        const Json text = Json::Members{{"key", event->league->id + ":"}, {"value", "8~7~" + theirs.PackCommonData()}};
        const std::string kept = GameProcess::Argument() + "/v1/app/kravix/storage/groups/clan/" +
                                 AllianceManager::MyClan()->id + "/latestVersion";
        EXPECT_EQ(ErrorOf(Answer(WebRequest::PostForm(kept, SaveOf(Json(Json::Items{text}).Write())), "Carl")), "");
        // The refresh isn't waited for here. The callers watch the screen instead, since that is
        // what has to change.
        way->Refresh([](bool) {});
    };
    // Finds the label anew at each call, so the text is right even if the map has rebuilt its
    // objects.
    const auto health = [&] {
        return node.gridFight->Object().GetAllInChildren<PanelMenuSquadGiantObject>().front()->labelHealth->Text();
    };
    // Kept from before the friend's first report. The test compares with this text, so it needs no
    // knowledge of the giant's health.
    const std::string full = health();
    tell(100, false);
    EXPECT_TRUE(Happens([&] { return health() != full; })) << full;
    Show("alliance_events_giant");
    // The score equals the giant's full health as the game computes it, so points and the mark of
    // defeat agree.
    tell(NodeHealth::FullHealth(*way, giant.FightIndex), true);
    EXPECT_TRUE(Happens([&] { return node.widgetItem->Object().IsActive(); }))
        << "the fallen giant should leave its prize to the members who come later";
    EXPECT_FALSE(node.widgetFight->Object().IsActive());
    Show("alliance_events_giant_beaten");
}

/// The player comes later, when a friend has already taken the first node.
TEST_F(AllianceEventScreensRun, DISABLED_ComesLater)
{
    // There is no signing up, because an earlier run with the same folder has already made the
    // account. Skipping the introduction lets the game go straight to the main menu.
    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
    OpenEvents();
    EnterNight();
    // The leader has already chosen number and map, so a member must land directly on the groups.
    ASSERT_TRUE(IsAt(SELECT_BATTLEGROUP_JOIN));
    UiPlayer::Click(ButtonOf<PanelMenuBattleGroupSelectObject>(0));
    ASSERT_TRUE(Happens([] { return Events().State() == eMapStep::SELECT_TEAM; }));
    StoryRoad::Rest(1.5f);
    StoryRoad::CommitTeam();
    EXPECT_TRUE(Happens([] { return Events().State() == eMapStep::SELECT_NODE; }));
    // The first node was won in the leader's run, so its state must have come from the server.
    EXPECT_EQ(PanelMenuNodeSelect::Get()->GetNodeObject(0)->Status(), eStatus::COMPLETED);
}

// Gives the server the game's own events, each begun five seconds ago, so that all of them run
// whatever the date. Each league is changed as a copy and collected in a new list. If the file
// can't be read or parsed, an empty value takes its place, and the tests then fail for want of
// events.
static void HoldLeagues(BackendServer& server)
{
    const Json packaged = Json::Parse(Resources::ReadFile("services/leagues.json").value_or("")).ValueOr(Json());
    Json leagues = Json::List();
    for (Json league : packaged.AllItems()) {
        league.Set("first", DateTime::UtcNow().UnixSeconds() - 5);
        leagues.Add(league);
    }
    server.SetLeagues(leagues);
}

// The folder and the server start empty for each of these tests, so none depends on what another
// has won.
TEST(AllianceEventScreens, LeadFromThePriceToTheReward)
{
    const TemporaryFolder ann;
    BackendServer server;
    HoldLeagues(server);
    EXPECT_EQ(GameProcess("AllianceEventScreensRun.DISABLED_Plays", ann.Path(), server.Url("")).Wait(), 0);
}

TEST(AllianceEventScreens, CountFeaturedWrestlersOfTheSeason)
{
    const TemporaryFolder ann;
    BackendServer server;
    HoldLeagues(server);
    EXPECT_EQ(GameProcess("AllianceEventScreensRun.DISABLED_LetsAFeaturedOneFight", ann.Path(), server.Url("")).Wait(),
              0);
}

TEST(AllianceEventScreens, ShowAGiantFallToAMemberWhoLooksOn)
{
    const TemporaryFolder ann;
    BackendServer server;
    HoldLeagues(server);
    LetFightsLast(server);
    // Not waited for at once: the game runs on while this test adds the friend to its alliance
    // through the same server.
    GameProcess game("AllianceEventScreensRun.DISABLED_SeesAGiantFall", ann.Path(), server.Url(""));
    std::string clan;
    // The alliance appears only when the game has founded it, so the search is repeated until an
    // id comes back. Until then the text is empty.
    const auto isFounded = [&] {
        clan = Tell(server, "groups/clan/search", {{"query", "name=harbour"}})["clans"][0]["id"].Text();
        return !clan.empty();
    };
    EXPECT_TRUE(RunFramesUntil(isFounded, 60.0));
    // The friend's account must exist before it can join, and the join must be done before the
    // game sends the first report about the giant.
    Tell(server, "profile/username/Carl/new", {}, "Carl");
    EXPECT_EQ(ErrorOf(Tell(server, "groups/clan/" + clan + "/user/username/Carl/join", {}, "Carl")), "");
    EXPECT_EQ(game.Wait(), 0);
    // The clock belongs to the whole process, so it is put back for the tests that come after.
    DateTime::SetClock({});
}

// Plays five runs one after another against one server, which keeps the alliance between them. The
// leader's three runs share one folder and the member's two share another, so each comes back with
// the same account. The first four only prepare, so a failure there ends the test at once.
TEST(AllianceEventScreens, LeadALateMemberToWhatIsOpen)
{
    const TemporaryFolder ann, beth;
    BackendServer server;
    HoldLeagues(server);
    LetFightsLast(server);
    const auto run = [&](const std::string& what, const TemporaryFolder& device) {
        return GameProcess(what, device.Path(), server.Url("")).Wait();
    };
    ASSERT_EQ(run("AllianceEventsRun.DISABLED_Founds", ann), 0);
    ASSERT_EQ(run("AllianceEventsRun.DISABLED_BethJoins", beth), 0);
    ASSERT_EQ(run("AllianceEventsRun.DISABLED_BeginsAnother", ann), 0);
    ASSERT_EQ(run("AllianceEventsRun.DISABLED_WinsOne", ann), 0);
    EXPECT_EQ(run("AllianceEventScreensRun.DISABLED_ComesLater", beth), 0);
    DateTime::SetClock({});
}

/// Points won in a group don't count for the season. The screen must say what does.
TEST_F(AllianceEventScreensRun, DISABLED_ReadsWhatBringsSeasonPoints)
{
    Founds();
    // The season arrives some time after the start. Opening the screen before would show it
    // without a season.
    ASSERT_TRUE(Happens([] { return AllianceSeason::activeSeason() != nullptr; }));
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
    const std::string how = Texts::Format("k_ALLIANCE_SEASON_HOW", "Home Ground");
    // The panel may not exist yet while the menu opens, so the pointer is tested in every frame
    // before the text is compared.
    EXPECT_TRUE(Happens([&] {
        const auto* info = Scenes::FindComponent<PanelMenuAllianceInfo>();
        return info && UiPlayer::TextOf(*info, "labelSeasonRank") == how;
    }));
    Show("alliance_home");
}
TEST(AllianceEventScreens, TellWhatBringsSeasonPoints)
{
    const TemporaryFolder ann;
    BackendServer server;
    HoldLeagues(server);
    const std::string run = "AllianceEventScreensRun.DISABLED_ReadsWhatBringsSeasonPoints";
    EXPECT_EQ(GameProcess(run, ann.Path(), server.Url("")).Wait(), 0);
}

/// When the player chooses a team, the game names the wrestlers who would win more points for the alliance's season.
TEST_F(AllianceEventScreensRun, DISABLED_EarnsSeasonPoints)
{
    // Unlike the test with the featured wrestler, this one leaves the season's wrestler and
    // manager out, so the game has a reason to ask.
    Founds();
    ASSERT_TRUE(Happens([] { return AllianceSeason::activeSeason() != nullptr; }));
    OpenEvents();
    ChooseHomeGround();
    StoryRoad::CommitTeam();
    Show("season_warning");
    ASSERT_TRUE(Shown<PanelPopupYesNoMaybe>()) << "nobody in her team brings more";
    // Right shows the wrestlers who would bring more and leaves the team uncommitted. That is why
    // the team is committed again below, and the question must come back.
    Shown<PanelPopupYesNoMaybe>()->OnButton_Right();
    ASSERT_TRUE(Comes<PanelPopupFeaturedSuperstar>());
    Shown<PanelPopupFeaturedSuperstar>()->OnButton_Close();
    StoryRoad::Rest();
    StoryRoad::CommitTeam();
    ASSERT_TRUE(Shown<PanelPopupYesNoMaybe>());
    // Left goes on with the team as it is. Another warning follows, about the team's rating, and
    // has to be answered before the map opens.
    Shown<PanelPopupYesNoMaybe>()->OnButton_Left();
    ASSERT_TRUE(Comes<PanelPopupRatingMismatch>());
    StoryRoad::Rest();
    UiPlayer::Click(*Shown<PanelPopupRatingMismatch>(), "buttonRight");
    ASSERT_TRUE(Happens([] { return Events().State() == eMapStep::SELECT_NODE; }));
    StoryRoad::Rest(1.5f);
    ChooseFighters(0);
    StoryRoad::FightFrom(*PanelMenuSquadSelect::Get(), true, UIManager::MenuState::ALLIANCE);
    const PanelMenuAllianceProgress& tally = *Events().panelAllianceProgress;
    ASSERT_TRUE(Happens([&] { return tally.buttonClose->IsActive(); }));
    Show("season_tally");
    // Only the fight's own 20 points count, without the 5 and 15 that a featured wrestler and
    // manager would add.
    EXPECT_EQ(UiPlayer::TextOf(tally, "labelPointsTotal"), Texts::Format("k_VIP_STAGE_POINTS", 20));
    EXPECT_TRUE(UiPlayer::IsShown(tally, "milestoneObject")) << "the season's next prize";
    // The leaderboard and the manager's popup open over the window with the points. Each is closed
    // before the next press, and the window must still be there to be closed at the end.
    UiPlayer::Click(tally, "buttonLeaderboard");
    ASSERT_TRUE(Comes<PanelPopupAllianceLeaderboard>());
    Show("season_board");
    Shown<PanelPopupAllianceLeaderboard>()->OnButton_Close();
    StoryRoad::Rest();
    UiPlayer::Click(tally, "buttonManagerBonus");
    ASSERT_TRUE(Comes<PanelPopupFeaturedManager>());
    Shown<PanelPopupFeaturedManager>()->OnButton_Close();
    StoryRoad::Rest();
    UiPlayer::Click(tally, "buttonClose");
    EXPECT_TRUE(Happens([] { return !Events().IsShowingResult(); }));
}

TEST(AllianceEventScreens, LeadThroughAMapToTheSeasonsPoints)
{
    const TemporaryFolder ann;
    BackendServer server;
    HoldLeagues(server);
    EXPECT_EQ(GameProcess("AllianceEventScreensRun.DISABLED_EarnsSeasonPoints", ann.Path(), server.Url("")).Wait(), 0);
}
