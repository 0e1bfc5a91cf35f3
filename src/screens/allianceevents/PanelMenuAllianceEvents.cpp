/*
 * Takes the player through an alliance event: from the overview with the season, over the choice
 * of a group or episode and of a team, to the map, the fight and the points earned. It builds on
 * PanelMenuEvents and adds to its steps. Most methods first ask `SetsOfEvent`: events played in
 * sets have groups, shared nodes and rounds that can end at any moment, while the others mostly
 * follow the base class. A set that ends while a result is on screen is kept in `m_endedSet` until
 * `RefreshAfterFight` deals with it.
 */
#include "screens/allianceevents/PanelMenuAllianceEvents.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "game/RemoteSwitches.h"
#include "modes/events/EventManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/Team.h"
#include "screens/alliance/PanelMenuAllianceHome.h"
#include "screens/alliance/PanelMenuAllianceProgress.h"
#include "screens/alliance/popups/PanelPopupAllianceLeaderboard.h"
#include "screens/allianceevents/PanelMenuAllianceSeasonObject.h"
#include "screens/allianceevents/PanelMenuAllianceSeasonPodium.h"
#include "screens/allianceevents/PanelMenuBattleGroupSelect.h"
#include "screens/boosts/PanelPopupFeatured.h"
#include "screens/team/PanelMenuSquadSelect.h"
#include "social/events/AllianceEventProgressionData.h"
#include "social/events/CoopEventProgressionData.h"
#include "social/season/AllianceProgressDisplay.h"
#include "social/season/AllianceSeason.h"
#include "social/season/SeasonStanding.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/input/MenuKeyboard.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/PanelPopupYesNoMaybe.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelMenuAllianceEvents);

using Sets = AllianceEventProgressionData;

void PanelMenuAllianceEvents::Describe(Fields& f)
{
    PanelMenuEvents::Describe(f);
    MEMBERS(f, objSeason, objSeasonComplete, buttonSeasonLeaderboardPrevious, panelAllianceProgress,
            &PanelMenuAllianceEvents::OnButton_SeasonLeaderboardPrevious);
    SKIPPED(f, m_endedSet);
}

// Null if the event isn't played in sets; the methods below branch on that.
std::shared_ptr<Sets> PanelMenuAllianceEvents::SetsOfEvent() const { return Sets::Of(m_event); }

void PanelMenuAllianceEvents::InitializePanel()
{
    PanelMenuEvents::InitializePanel();
    panelAllianceProgress->Initialize(false);
    // These handlers last as long as the panel itself, unlike those in `PrepareEnablePanel`, which
    // are added each time it is filled.
    untilDestroyed.Add(OnAllianceEventsBackEvent, this, &PanelMenuAllianceEvents::OnAllianceEventsBack);
    untilDestroyed.Add(PanelMenuBattleGroupSelect::OnTreasuryEvent, this, [this] {
        // Goes back to the overview first, so that this screen isn't left on a map when the
        // alliance's home turns to the treasury.
        AttemptChangeState(eMapStep::OVERVIEW);
        PanelMenuAllianceHome::OnAllianceHomeSubNavigationEvent(eAllianceHomeState::TREASURY);
    });
}

void PanelMenuAllianceEvents::PrepareEnablePanel(bool instant)
{
    // Takes any arguments, so that one handler fits both events. It does nothing outside the
    // overview, since `LoadSeason` would switch the list of events on over a map.
    const auto refresh = [this](const auto&...) {
        if (State() == eMapStep::OVERVIEW) LoadSeason();
    };
    sinceFilled.Add(EventManager::OnEventsAdded, this, refresh);
    sinceFilled.Add(EventManager::OnEventStatusChanged, this, refresh);
    sinceFilled.Add(Sets::OnEventSetExpired, this, [this](const Sets& sets, const EventSetData& set) {
        // The event is raised for any sets, so it is compared with those of the event on screen.
        if (&sets == SetsOfEvent().get()) OnEventSetExpired(set);
    });
    sinceFilled.Add(Sets::OnPlaceLost, this, [this](const Sets& sets) {
        // Without a place in the group there is no point in choosing a squad, so the player goes
        // back to the map.
        if (&sets == SetsOfEvent().get() && State() == eMapStep::SELECT_SQUAD) ReturnToMap();
    });
    // hides the panel that adds up the points of a fight, in case the player left this screen while it was shown
    panelAllianceProgress->Disable(true);
    PanelMenuEvents::PrepareEnablePanel(instant);
    m_endedSet.reset();
    // Catches a set that ended while the screen was closed. If a result is still to be shown,
    // `RefreshAfterFight` makes this check later.
    if (!IsShowingResult()) LeaveMissingMap();
}

void PanelMenuAllianceEvents::PrepareDisablePanel(bool instant)
{
    if (const std::shared_ptr<Sets> sets = SetsOfEvent()) sets->StopChoosing();
    PanelMenuEvents::PrepareDisablePanel(instant);
}

// --- The running events and the season

void PanelMenuAllianceEvents::ShowOverview()
{
    PanelMenuAllianceHome::OnShowTabsEvent();
    PanelMenuEvents::ShowOverview();
}

void PanelMenuAllianceEvents::LoadEvents()
{
    PanelMenuEvents::LoadEvents();
    LoadSeason();
}

void PanelMenuAllianceEvents::HideOverview()
{
    PanelMenuEvents::HideOverview();
    objSeason->EnableSeason(nullptr);
    HidePodium();
}

// Shows the running season, or the podium of the last one if there is none. The podium is hidden
// and the events are switched on first, because an earlier call may have swapped them. Without a
// season the events stay until the board arrives, and for good if it doesn't.
void PanelMenuAllianceEvents::LoadSeason()
{
    const std::shared_ptr<EventData> season = AllianceSeason::activeSeason();
    objSeason->EnableSeason(season);
    HidePodium();
    panelEvents->SetActive(true);
    if (!season) ShowPodium();
}

/// Shows the best alliances of the last season, while no new season has begun.
void PanelMenuAllianceEvents::ShowPodium()
{
    const std::shared_ptr<EventData> season = AllianceSeason::previousSeason();
    if (!season) return;
    SeasonStanding::RequestBoard(*season, "alliance", Bind(this, [this, season](const QV_GameScores* board) {
        // The answer may come late. It is dropped if it is empty, if the player has gone on from
        // the overview, or if a new season has begun since.
        if (!board || State() != eMapStep::OVERVIEW || AllianceSeason::activeSeason()) return;
        PanelMenuEvents::HideOverview();
        objSeasonComplete->ShowSeason(season->league->name, *board);
        buttonSeasonLeaderboardPrevious->SetActive(true);
    }));
}

void PanelMenuAllianceEvents::HidePodium()
{
    objSeasonComplete->Object().SetActive(false);
    buttonSeasonLeaderboardPrevious->SetActive(false);
}

void PanelMenuAllianceEvents::OnButton_SeasonLeaderboardPrevious()
{
    const std::shared_ptr<EventData> season = AllianceSeason::previousSeason();
    if (season && !GetInTransition()) Popups::Open<PanelPopupAllianceLeaderboard>(season);
}

// --- Into one of them

void PanelMenuAllianceEvents::SelectEvent(const std::shared_ptr<EventData>& event)
{
    const std::shared_ptr<Sets> sets = Sets::Of(event);
    const auto coop = CoopEventProgressionData::Of(event);
    // asks for the other players' progress; the map is updated when the answer comes
    if (coop) coop->Refresh([](bool) {});
    // Without sets the base class does the whole selection. The tabs are hidden only if it really
    // left the overview, since it may also have refused the event.
    if (!sets) {
        PanelMenuEvents::SelectEvent(event);
        if (State() > eMapStep::OVERVIEW) PanelMenuSubNavigation::ShowNoTabs();
        return;
    }
    if (!CheckEntry(event) || !EventManager::Current().SelectEvent(event)) return;
    // Must come before the question, because the answer is dropped unless `m_event` is still this
    // event.
    SetCurrentEvent(event);
    sets->Refresh(Bind(this, [this, event](bool isKnown) {
        // stops if the player has left this screen or chosen another event in the meantime
        if (!GetActive() || State() != eMapStep::OVERVIEW || m_event != event) return;
        if (!isKnown) return PanelNotificationText::AttemptShowText(Texts::Get("k_ALLIANCE_EVENT_NOT_DONE"));
        PanelMenuSubNavigation::ShowNoTabs();
        AttemptChangeState(eMapStep::SELECT_EPISODE);
    }));
}

void PanelMenuAllianceEvents::ShowEpisodes()
{
    // Events with sets offer groups in place of episodes. The choice comes back through
    // `OpenGroup`.
    if (const std::shared_ptr<Sets> sets = SetsOfEvent())
        PanelMenuBattleGroupSelect::Show(*this, m_event, Bind(this, &PanelMenuAllianceEvents::OpenGroup));
    else
        PanelMenuEvents::ShowEpisodes();
}

bool PanelMenuAllianceEvents::ReturnToEpisodes() { return PanelMenuBattleGroupSelect::GoBack(); }

/// Opens the map of the player's own group, or that of another group for a look.
void PanelMenuAllianceEvents::OpenGroup(int group)
{
    const std::shared_ptr<Sets> sets = SetsOfEvent();
    // The group must be set first: the state that the lines below read, such as `IsPreview` and
    // `ShownBattleGroup`, belongs to the group shown.
    sets->ShowBattleGroup(group);
    RefreshData();
    const bool isOver = sets->ShownBattleGroup() && sets->ShownBattleGroup()->Status == eBattleGroupStatus::COMPLETED;
    // The choice of a team is skipped for a look at another group, for a completed map, and if the
    // team can no longer be edited. A player who opens their own unfinished group with an editable
    // team goes to SELECT_TEAM.
    const bool isReady = sets->IsPreview() || isOver || !ModeTeam().m_bTeamEditOptionEnabled;
    AttemptChangeState(isReady ? eMapStep::SELECT_NODE : eMapStep::SELECT_TEAM);
}

PanelMenuNodeSelect::Map PanelMenuAllianceEvents::GetMap() const
{
    PanelMenuNodeSelect::Map map = PanelMenuEvents::GetMap();
    const std::shared_ptr<Sets> sets = SetsOfEvent();
    if (!sets) return map;
    // Group and map count from 0 but are shown from 1: group 0 on map index 2 reads as group 1,
    // map 3.
    if (const BattleGroupData* group = sets->ShownBattleGroup())
        map.subtitle = group->Status == eBattleGroupStatus::COMPLETED
                           ? Texts::Get("k_BATTLEGROUP_DONE")
                           : Texts::Format("k_BATTLEGROUP_MAP", group->id + 1, group->m_mapIndex + 1);
    // The time left is that of the current set, not of the whole event.
    map.end = sets->ActiveEventSet().m_EndTimeStamp;
    map.isPreview = sets->IsPreview();
    return map;
}

/// Returns the season of alliances for which the event's fights count. Events that are played in sets (rounds) count
/// for none.
std::shared_ptr<EventData> PanelMenuAllianceEvents::SeasonOfEvent() const
{
    return SetsOfEvent() ? nullptr : AllianceSeason::activeSeason();
}

void PanelMenuAllianceEvents::PrepareTeamSelect(PanelMenuSquadSelectTeam::Opening& opening) const
{
    PanelMenuEvents::PrepareTeamSelect(opening);
    opening.season = SeasonOfEvent();
    // Lets the team start only from nodes that are still open. Without sets, the base's choice
    // stays.
    if (const std::shared_ptr<Sets> sets = SetsOfEvent()) opening.beginnings = OpenNodes(*sets);
}

/// Warns the player that the team would win fewer points for the alliance, since it has no featured wrestler or
/// manager.
bool PanelMenuAllianceEvents::WarnOfTeam(const std::vector<SquadInfo>& ids,
                                         const PopupManagerButtonDelegate& callback) const
{
    // Returns true if a question was opened, and `callback` then hears of it only if the player
    // goes on regardless. Returns false if there is nothing to warn of.
    const std::shared_ptr<EventData> season = SeasonOfEvent();
    // Without a featured wrestler there is no warning at all, not even about a manager.
    if (!season || !season->featuredCharacter.IsValid()) return false;
    const bool hasWrestler = std::ranges::any_of(
        ids, [&](const SquadInfo& who) { return season->featuredCharacter.Contains(who.ID, who.Rarity); });
    // If the season features no manager, none can be missing.
    const bool hasManager =
        !season->featuredManager.IsValid() || AllianceSeason::CalculateManagerBonus(*season, ModeTeam()) > 0;
    if (hasWrestler && hasManager) return false;
    const auto answer = [season, callback, hasWrestler](const std::string& tag, PopupButtonClick click,
                                                        PopUpBase* popup) {
        if (click == PopupButtonClick::CloseButtonClick) return; // the popup's cross only closes it
        // "Continue" is the left button in both questions, but `callback` gets it as a click on
        // the right one. The popup is passed along and not closed here.
        if (click == PopupButtonClick::LeftButtonClick) return callback(tag, PopupButtonClick::RightButtonClick, popup);
        popup->ClosePopup(true);
        // Only the question with three buttons has a center one, and it leads to the managers. In
        // the question with two, the right button leads to whatever is missing: the managers if
        // the team has a featured wrestler, else the wrestlers.
        if (click == PopupButtonClick::CenterButtonClick || hasWrestler)
            Popups::Open<PanelPopupFeaturedManager>(season->featuredManager);
        else
            Popups::Open<PanelPopupFeaturedSuperstar>(season->featuredCharacter, season->featuredSuperstarOffer);
    };
    const std::string title = Texts::Get("k_FEATURED_TITLE"), goOn = Texts::Get("k_BUTTON_CONTINUE"),
                      wrestlers = Texts::Get("k_FEATURED_WRESTLERS"), managers = Texts::Get("k_FEATURED_MANAGERS");
    // Both are missing, so the player can choose which of the two to look at.
    if (!hasWrestler && !hasManager)
        Popups::Ask<PanelPopupYesNoMaybe>("NoBonus", While(callback.stillHolds, answer),
                                          PanelPopupYesNoMaybe::Question{.title = title,
                                                                         .info = Texts::Get("k_FEATURED_NONE"),
                                                                         .left = goOn,
                                                                         .center = managers,
                                                                         .right = wrestlers});
    else
        Popups::Ask<PanelPopupYesNo>(
            "NoBonus", While(callback.stillHolds, answer),
            PanelPopupYesNo::Question{.title = title,
                                      .info =
                                          Texts::Get(hasWrestler ? "k_FEATURED_NO_MANAGER" : "k_FEATURED_NO_WRESTLER"),
                                      .left = goOn,
                                      .right = hasWrestler ? managers : wrestlers,
                                      .positive = true});
    return true;
}

bool PanelMenuAllianceEvents::IsAdmitted(const CharacterDetails& character) const
{
    if (!PanelMenuEvents::IsAdmitted(character)) return false;
    const auto owned = PlayerData::Current().GetOwnedCharacter(character.m_eNames, character.m_characterRarity);
    // A character the player doesn't own can't be resting, so this check lets it through.
    return !owned || !owned->IsRestingFor(eGameMode::ALLIANCE_EVENT);
}

/// Sends the team out on the map. If other members have begun before, it starts at a node that is still open.
void PanelMenuAllianceEvents::BeginEpisode(const std::vector<SquadInfo>& ids, int energy)
{
    const std::shared_ptr<Sets> sets = SetsOfEvent();
    // An empty list can mean two things, that there are no sets or that all nodes are taken, so
    // the checks below also ask for `sets`.
    const std::vector<int> open = sets ? OpenNodes(*sets) : std::vector<int>();
    // other members have taken all nodes, so the player only sees the map
    if (sets && open.empty()) return AttemptChangeState(eMapStep::SELECT_NODE);
    // Keeps the current node if it can be played. `front()` is valid, since an empty list has
    // returned above.
    if (sets && !sets->GetNodePlayable(sets->m_currentNodeIndex)) sets->m_currentNodeIndex = open.front();
    PanelMenuEvents::BeginEpisode(ids, energy);
}

/// Makes the wrestlers of the team that has set out rest before they can set out again, and tells the other members of
/// the group who is in the team.
void PanelMenuAllianceEvents::OnEpisodeBegun()
{
    PanelMenuEvents::OnEpisodeBegun();
    // The rest can be switched off remotely. Otherwise the owned characters have changed, and
    // their part of the save is marked to be written.
    if (!RemoteSwitches::Get().DisableAllianceCoolDown) {
        PlayerData::Current().SetAllianceCooldowns();
        PlayerSaveData::MarkDirty(eSave::MY_CHARACTERS);
    }
    if (const std::shared_ptr<Sets> sets = SetsOfEvent()) sets->SaveStats();
}

/// Reserves the node, since only one member at a time can fight there.
void PanelMenuAllianceEvents::ReserveNode(const Answer& answer)
{
    const std::shared_ptr<Sets> sets = SetsOfEvent();
    // Without sets there is nothing to reserve, so the answer is yes at once.
    sets ? sets->AcquireLockForFight(m_node, answer) : answer(true);
}

// Tells `answer` whether the fight can start. If `BeginFight` refuses, the node is reserved again
// and the start is tried once more; a second refusal is final.
void PanelMenuAllianceEvents::EnterFight(const Answer& answer)
{
    const std::shared_ptr<Sets> sets = SetsOfEvent();
    if (!sets || sets->BeginFight(m_node)) return answer(true);
    // Keeps the node's number and the sets, since `m_node` and the current event may have changed
    // by the time the reservation is answered.
    const auto begin = [sets, node = m_node, answer](bool isThere) { answer(isThere && sets->BeginFight(node)); };
    sets->AcquireLockForFight(m_node, begin);
}

// --- Out of it

void PanelMenuAllianceEvents::OnAllianceEventsBack()
{
    // An open page of the tally takes the back button for itself, and the map stays as it is.
    if (panelAllianceProgress->ClosePage()) return;
    const std::shared_ptr<Sets> sets = SetsOfEvent();
    const bool isPreview = sets && sets->IsPreview();
    // The counterpart of `OpenGroup`: where the choice of a team was skipped on the way in, the
    // way back must skip it too. In all other cases the usual `OnBack` applies.
    const bool isOnTheWay = State() == eMapStep::SELECT_NODE && (isPreview || !ModeTeam().m_bTeamEditOptionEnabled);
    if (IsBusy() || GetInTransition() || !isOnTheWay) return OnBack();
    // Ends the look at another group by showing the player's own again, before the step changes.
    if (isPreview) sets->ShowBattleGroup(sets->m_battleGroupIndex);
    AttemptChangeState(sets ? eMapStep::SELECT_EPISODE : eMapStep::OVERVIEW);
}

void PanelMenuAllianceEvents::OnEventSetExpired(const EventSetData& set)
{
    // A result on screen isn't interrupted. The set is only noted, and `RefreshAfterFight` leaves
    // it afterwards.
    if (IsShowingResult())
        m_endedSet = set.id;
    else
        LeaveEndedSet(set.id);
}

/// Leaves the map if its set (a round of the event) has ended, or if the server hasn't said yet whether it still runs.
void PanelMenuAllianceEvents::LeaveMissingMap()
{
    const std::shared_ptr<Sets> sets = SetsOfEvent();
    // The comparison relies on the order of `eMapStep`: the steps after SELECT_EPISODE need a
    // group to show.
    if (sets && !sets->ShownBattleGroup() && State() > eMapStep::SELECT_EPISODE)
        AttemptChangeState(eMapStep::SELECT_EPISODE);
}

void PanelMenuAllianceEvents::RefreshAfterFight()
{
    PanelMenuEvents::RefreshAfterFight();
    const std::shared_ptr<Sets> sets = SetsOfEvent();
    // Both notes are cleared as they are read, so each message appears once. `LeaveEndedSet`
    // handles `cameTooLate` itself, hence the `else`, which avoids two popups.
    if (const std::optional<int> ended = std::exchange(m_endedSet, {}))
        LeaveEndedSet(*ended);
    else if (sets && std::exchange(sets->cameTooLate, false))
        Popups::Open<PanelPopupOk>(m_event->league->name, Texts::Get("k_EVENT_SET_TOO_LATE"), false);
    LeaveMissingMap();
}

/// Takes the player out of a set (a round of the event) that has ended, whatever they were doing there.
void PanelMenuAllianceEvents::LeaveEndedSet(int set)
{
    // At the overview the player isn't in a set, so there is nothing to leave and no message.
    if (State() <= eMapStep::OVERVIEW) return;
    Sets::ReleaseTeam(ModeTeam());
    const std::shared_ptr<Sets> sets = SetsOfEvent();
    // If the last fight came too late for the set, that is the message; otherwise it is that the
    // set is over. Sets count from 0, so the set with id 2 is announced as 3.
    const bool isTooLate = sets && std::exchange(sets->cameTooLate, false);
    Popups::Open<PanelPopupOk>(
        m_event->league->name,
        isTooLate ? Texts::Get("k_EVENT_SET_TOO_LATE") : Texts::Format("k_EVENT_SET_OVER", set + 1), false);
    // If the player is already choosing a group, the step wouldn't change, so the choice is built
    // again directly.
    State() == eMapStep::SELECT_EPISODE ? ShowEpisodes() : AttemptChangeState(eMapStep::SELECT_EPISODE);
}

bool PanelMenuAllianceEvents::IsBackToOverview() const { return !SetsOfEvent() && PanelMenuEvents::IsBackToOverview(); }

// Turns the points of a fight into the lines of the tally. The base points get a line even at 0,
// the bonuses only if there are any. With 100 base points, 40 for the superstar, no other bonus
// and a multiplier of 1.5, there are two lines: 100 times 1.5 and 40 times 1.5.
static PanelMenuAllianceProgress::Tally TallyOf(const EventData& event, const AllianceProgressDisplay& earned)
{
    PanelMenuAllianceProgress::Tally tally{.title = event.league->name,
                                           .parts = {},
                                           .season = AllianceSeason::activeSeason(),
                                           .milestone = earned.SeasonMilestone,
                                           .seasonScore = earned.SeasonScore};
    const std::string difficulty =
        EpisodeDifficulty::GetDifficultyText(static_cast<eDifficulty>(earned.DifficultyIndex));
    tally.parts.push_back(
        {Texts::Format("k_ALLIANCE_AL_POINTS_BASE", difficulty), earned.PointsBase, earned.PointsMultiplier});
    // Of the bonuses, just the one for the superstar is multiplied by the difficulty; the others
    // count as they are.
    for (const auto& [title, points, multiplier] :
         {std::tuple("k_ALLIANCE_AL_POINTS_BONUS", earned.PointsBonus, 1.0f),
          {"k_SUPERSTAR_BONUS", earned.PointsSuperstar, earned.PointsMultiplier},
          {"k_MANAGER_BONUS", earned.PointsManagerBonus, 1.0f},
          {"k_ALLIANCE_AL_POINTS_COMPLETE", earned.PointsComplete, 1.0f}})
        if (points > 0) tally.parts.push_back({Texts::Get(title), points, multiplier});
    tally.hasFeaturedWrestler = earned.PointsSuperstar > 0;
    tally.hasFeaturedManager = earned.PointsManagerBonus > 0;
    return tally;
}

Routine PanelMenuAllianceEvents::TallyOfSet(double points)
{
    // Parts of a point are cut off: 12.7 is shown as 12.
    co_await panelAllianceProgress->TallyProgress(
        {.title = Texts::Get("k_BATTLEGROUP_POINTS_FIGHT"),
         .parts = {{Texts::Get("k_BATTLEGROUP_POINTS_HEALTH"), ToInt(std::floor(points))}}});
    // Asked for after the tally, since the sets may have changed while it ran.
    const BattleGroupData* group = SetsOfEvent() ? SetsOfEvent()->CurrentBattleGroup() : nullptr;
    if (group && group->Status == eBattleGroupStatus::COMPLETED)
        PanelNotificationText::AttemptShowText(Texts::Get("k_BATTLEGROUP_DONE"));
}

/// Shows the points for the damage that the opponents took in a lost fight. The alliance gets them even if the player
/// gave up.
Routine PanelMenuAllianceEvents::ShowDefeat()
{
    const std::shared_ptr<Sets> sets = SetsOfEvent();
    // Takes the points out of the sets, so that they are shown once. No entry counts as 0.
    const double points = sets ? std::exchange(sets->earned, {}).value_or(0.0) : 0.0;
    // As a local of the routine, the pause lasts until the tally has ended.
    const MenuKeyboard::Pause pause;
    // Less than one point, such as 0.8, would be shown as 0, so there is no tally.
    if (points >= 1.0) co_await TallyOfSet(points);
}

Routine PanelMenuAllianceEvents::DelayedProgress()
{
    // Taken before the first wait, so that a later call can't show the same points again.
    const auto earned = std::exchange(*AllianceProgressDisplay::earned, {});
    const std::shared_ptr<Sets> sets = SetsOfEvent();
    // Points from a set come first, and the tally for the season is then left out. Unlike in
    // `ShowDefeat`, a result of 0 points is shown too.
    if (const auto points = sets ? std::exchange(sets->earned, {}) : std::nullopt)
        co_await TallyOfSet(*points);
    else if (earned && m_event)
        co_await panelAllianceProgress->TallyProgress(TallyOf(*m_event, *earned));
    // The base's own progress waits until the alliance's tally is done, so they don't overlap.
    co_await PanelMenuEvents::DelayedProgress();
}
