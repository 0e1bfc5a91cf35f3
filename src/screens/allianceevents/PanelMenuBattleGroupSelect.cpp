/*
 * Guides an alliance through a set: choosing the number of groups, a map for each, checking the
 * price, beginning the set and joining a group. GoTo changes m_state, switches the matching parts
 * on and fills them. The chosen maps aren't stored in the panel but in the m_BattleGroupList of
 * the active set, which Refresh, ForgetChoice and the steps share, so that an empty list means
 * that nothing is chosen yet. Show has to supply the event first, because Sets() dereferences what
 * it finds for it. The number of the group that the player enters or watches goes to m_callback.
 */
#include "screens/allianceevents/PanelMenuBattleGroupSelect.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "fight/texts/GameNames.h"
#include "modes/events/EventData.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "screens/allianceevents/PanelMenuMapSelectObject.h"
#include "screens/boards/PanelPopupEventRewards.h"
#include "screens/team/BestTeam.h"
#include "screens/team/popups/PanelPopupRewards.h"
#include "social/alliance/AllianceManager.h"
#include "social/events/AllianceEventProgressionData.h"
#include "social/season/SeasonStanding.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/Rows.h"

#include <cmath>

using enum eBattleGroupSelect;

LISTED_COMPONENT(PanelMenuBattleGroupSelect);

void PanelMenuBattleGroupSelect::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelEvent, labelStateTitle, labelEventTimer, panelBattleGroupCountSelect, panelBGCountGrid,
            labelEventSetNotStarted, panelCards, scrollCards, gridCards, labelOwn, panelBattleGroupSummary, summaryData,
            labelTotalCost, labelTreasury, buttonHistory, &PanelMenuBattleGroupSelect::OnButton_Count,
            &PanelMenuBattleGroupSelect::OnButton_Next, &PanelMenuBattleGroupSelect::OnButton_History,
            &PanelMenuBattleGroupSelect::OnButton_AllianceRewards);
    SKIPPED(f, m_event, m_callback, m_state, m_selectedBattleGroupCount);
}

PanelMenuBattleGroupSelect* PanelMenuBattleGroupSelect::Get() { return MenuScreens::Get<PanelMenuBattleGroupSelect>(); }

void PanelMenuBattleGroupSelect::Show(PanelBase& mode, const std::shared_ptr<EventData>& event,
                                      std::function<void(int)> callback)
{
    MenuScreens::OpenOver<PanelMenuBattleGroupSelect>(mode, [=](PanelMenuBattleGroupSelect& panel) {
        AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Levels");
        // The event must be set before Enable and Refresh, since both lead to code that reads it.
        panel.m_event = event;
        panel.m_callback = callback;
        panel.Enable(false);
        panel.labelEvent->SetText(event->league->name);
        // Refresh comes first and opens the step for joining or for the count. If a complete
        // choice was kept, it changes no step, and ReturnToChoice then opens the summary.
        panel.Refresh();
        panel.ReturnToChoice();
    });
}

void PanelMenuBattleGroupSelect::InitializePanel()
{
    // These stay connected until the panel is destroyed, not just while it is open, so each
    // handler itself ignores presses during a transition.
    untilDestroyed.Add(OnSelectMapEvent, this, &PanelMenuBattleGroupSelect::OnSelectMap);
    untilDestroyed.Add(OnSelectRewardsEvent, this, &PanelMenuBattleGroupSelect::OnSelectRewards);
    untilDestroyed.Add(OnSelectBattleGroupEvent, this, &PanelMenuBattleGroupSelect::OnSelectBattleGroup);
    // Watching a group uses the same callback as entering it, but without asking to join first.
    untilDestroyed.Add(OnSpectateBattleGroupEvent, this, [this](int group) {
        if (!GetInTransition() && m_callback) m_callback(group);
    });
}

void PanelMenuBattleGroupSelect::PrepareEnablePanel(bool)
{
    sinceFilled.Add(AllianceEventProgressionData::OnChanged, this, [this](const AllianceEventProgressionData& sets) {
        // The addresses are compared because the notice may concern another event's sets. The
        // history is left alone, since Refresh would throw the player out of it when a set runs or
        // nothing is chosen.
        if (m_event && &sets == &Sets() && m_state != BATTLEGROUP_HISTORY) Refresh();
    });
    sinceFilled.Add(AllianceManager::OnClanRefreshed, this, [this](const auto&) { UpdateForRole(); });
    for (auto* told :
         {&QV_AsyncMultiplayer::OnGetClanWalletSuccessEvent, &QV_AsyncMultiplayer::OnClanWalletUpdatedEvent})
        sinceFilled.Add(*told, this, [this](const QV_ClanWallet&, const std::string&) {
            for (PanelMenuMapSelectObject* map : gridCards->Object().GetAllInChildren<PanelMenuMapSelectObject>())
                map->ShowPrice();
            // The prices on the cards are updated in any step, but the summary only while it is
            // shown, as ShowSummary also replaces the title.
            if (m_event && m_state == SELECT_BATTLEGROUP_SUMMARY) ShowSummary();
        });
    // follows the contents of the treasury, which pays for the event's next set
    StartRoutine(AllianceWallet::KeepBalanceUpdated());
}

/// Forgets a choice of maps that isn't complete. A complete one is kept, since the player may only be fetching the
/// money for it.
void PanelMenuBattleGroupSelect::PrepareDisablePanel(bool)
{
    if (m_event && m_state != SELECT_BATTLEGROUP_SUMMARY) ForgetChoice();
}

void PanelMenuBattleGroupSelect::ReturnToChoice()
{
    const EventSetData& set = Sets().ActiveEventSet();
    if (set.HasBegun() || set.m_BattleGroupList.empty()) return;
    // The count isn't kept with the choice, so it is taken from the list, which is complete
    // because PrepareDisablePanel clears unfinished ones. With 4 kept groups it becomes 4, and
    // going back from the summary then starts at map 1 of 4.
    m_selectedBattleGroupCount = set.m_BattleGroupList.size();
    GoTo(SELECT_BATTLEGROUP_SUMMARY);
}

AllianceEventProgressionData& PanelMenuBattleGroupSelect::Sets() const
{
    return *AllianceEventProgressionData::Of(m_event);
}

// --- From step to step

/// Updates the screen when the event's current set (round) has changed. A choice that the player is making is kept.
void PanelMenuBattleGroupSelect::Refresh()
{
    const EventSetData& set = Sets().ActiveEventSet();
    // Counts down to the end of the set while one runs, and otherwise to the end of the whole
    // event.
    labelEventTimer->Show(set.IsRunning() ? set.m_EndTimeStamp : m_event->league->EndTime());
    if (set.IsRunning()) return GoTo(SELECT_BATTLEGROUP_JOIN);
    // A list with entries is a choice in progress, so neither the step nor the entries are
    // touched. Callers that want to leave a step have to empty the list first.
    if (set.m_BattleGroupList.empty()) GoTo(SELECT_BATTLEGROUP_COUNT);
}

void PanelMenuBattleGroupSelect::GoTo(eBattleGroupSelect state)
{
    // Must be set before the Show methods are called, since ShowOwn picks its text by m_state.
    m_state = state;
    panelBattleGroupCountSelect->SetActive(state == SELECT_BATTLEGROUP_COUNT);
    panelBattleGroupSummary->SetActive(state == SELECT_BATTLEGROUP_SUMMARY);
    // Maps, running groups and earlier sets share one panel with one grid, which MakeCards fills
    // anew for each of these steps.
    panelCards->SetActive(state == SELECT_BATTLEGROUP_MAP || state == SELECT_BATTLEGROUP_JOIN ||
                          state == BATTLEGROUP_HISTORY);
    buttonHistory->SetActive(state != BATTLEGROUP_HISTORY && Sets().m_EventSetList.size() > 1);
    ShowOwn();
    if (state == SELECT_BATTLEGROUP_COUNT) ShowCount();
    if (state == SELECT_BATTLEGROUP_MAP) ShowMaps();
    if (state == SELECT_BATTLEGROUP_SUMMARY) ShowSummary();
    if (state == SELECT_BATTLEGROUP_JOIN) ShowGroups();
    if (state == BATTLEGROUP_HISTORY) ShowHistory();
}

bool PanelMenuBattleGroupSelect::GoBack()
{
    PanelMenuBattleGroupSelect* panel = Get();
    // True means that the panel was open and went back a step itself. On false, the caller has to
    // handle going back.
    return panel && panel->GetActive() && panel->OnBattleGroupSelectBack();
}

bool PanelMenuBattleGroupSelect::OnBattleGroupSelectBack()
{
    // These two are the first steps before and during a set, so there is nothing to return to
    // within the panel.
    if (m_state == SELECT_BATTLEGROUP_COUNT || m_state == SELECT_BATTLEGROUP_JOIN) return false;
    const bool wasSummary = m_state == SELECT_BATTLEGROUP_SUMMARY;
    // Drops all chosen maps, not just the last one. From the summary the choice starts over with
    // the same count, while from the maps the emptied list makes Refresh return to the count.
    ForgetChoice();
    wasSummary ? GoTo(SELECT_BATTLEGROUP_MAP) : Refresh();
    return true;
}

/// Forgets the choice of maps for the next set (round of the event). The maps of a running set stay.
void PanelMenuBattleGroupSelect::ForgetChoice()
{
    // Taken by reference, because the list of the set itself has to be emptied and not that of a
    // copy.
    if (EventSetData& set = Sets().ActiveEventSet(); !set.HasBegun()) set.m_BattleGroupList.clear();
}

/// Updates the screen when the player's role in the alliance changes, since only leaders choose.
void PanelMenuBattleGroupSelect::UpdateForRole()
{
    if (!m_event) return;
    const bool isChoosing = m_state == SELECT_BATTLEGROUP_MAP || m_state == SELECT_BATTLEGROUP_SUMMARY;
    // The choice has to go first, since Refresh would otherwise see a list with entries and stay
    // in the step.
    if (isChoosing && !AllianceEventProgressionData::CanActivate()) ForgetChoice(), Refresh();
    // Drawn again in both directions: a new leader gets the buttons, and a former one gets the
    // notice that no set has begun.
    if (m_state == SELECT_BATTLEGROUP_COUNT) ShowCount();
}

// --- The next set, which the alliance's leaders begin

void PanelMenuBattleGroupSelect::ShowCount()
{
    // Members who can't begin a set see a notice in place of the title and the buttons.
    const bool canBegin = AllianceEventProgressionData::CanActivate();
    labelStateTitle->SetText(canBegin ? Texts::Format("k_BATTLEGROUP_COUNT", Sets().ActiveEventSet().id + 1,
                                                      Sets().GroupEpisode()->m_usersPerBattleGroup)
                                      : std::string());
    labelEventSetNotStarted->SetActive(!canBegin);
    panelBGCountGrid->Object().SetActive(canBegin);
    // The buttons already exist in the layout, and only the allowed ones are shown. With five
    // buttons and a m_battleGroupCount of 3, those with index 0 to 2 remain.
    for (int i = 0; i < panelBGCountGrid->Object().ChildCount(); ++i)
        panelBGCountGrid->Object().Child(i).SetActive(i < Sets().GroupEpisode()->m_battleGroupCount);
    panelBGCountGrid->Reposition();
}

void PanelMenuBattleGroupSelect::OnButton_Count(int count)
{
    if (GetInTransition()) return;
    m_selectedBattleGroupCount = static_cast<size_t>(count);
    GoTo(SELECT_BATTLEGROUP_MAP);
}

/// Shows the player's own rating, to compare with what maps require or how earlier sets were rated.
void PanelMenuBattleGroupSelect::ShowOwn()
{
    std::string text;
    if (m_state == SELECT_BATTLEGROUP_MAP || m_state == SELECT_BATTLEGROUP_JOIN)
        text = Texts::Format("k_BATTLEGROUP_OWN_RATING", std::floor(BestTeam::Rating(eGameMode::ALLIANCE_EVENT)));
    // The sign is turned and the fraction cut off, so a result of -12.7 from PrestigeOf would be
    // shown as 12. In steps without a text of their own, the label is emptied.
    const auto worth = static_cast<double>(Sets().GroupEpisode()->m_battleGroupCompletionPoint);
    if (m_state == BATTLEGROUP_HISTORY)
        text =
            Texts::Format("k_EVENT_SET_PRESTIGE_INFO", worth, std::trunc(-EventSetScoring::PrestigeOf(worth, false)));
    labelOwn->SetText(text);
}

void PanelMenuBattleGroupSelect::ShowMaps()
{
    const EventSetData& set = Sets().ActiveEventSet();
    const auto maps = MakeCards<PanelMenuMapSelectObject>(
        "PanelMenuMapSelectObject", static_cast<size_t>(Sets().GroupEpisode()->GetValidDifficultyCount()));
    for (size_t i = 0; i < maps.size(); ++i) {
        // Each card adds its map to its own copy of the set, so that the price is that of the next
        // group while the real choice stays as it is. After two chosen maps, every card shows what
        // its map would cost as the third group.
        EventSetData with = set;
        with.AddBattleGroup(static_cast<int>(i), *Sets().GroupEpisode());
        maps[i]->EnableMap(Sets(), static_cast<int>(i), with.GetCosting(with.m_BattleGroupList.back()));
    }
    PlaceCards();
    // Names the group whose map is being chosen: after one choice out of 3, the numbers are 2 and
    // 3.
    labelStateTitle->SetText(
        Texts::Format("k_BATTLEGROUP_CHOOSE_MAP", set.m_BattleGroupList.size() + 1, m_selectedBattleGroupCount));
}

void PanelMenuBattleGroupSelect::OnSelectMap(int map)
{
    // The check of the step keeps a late press from adding a group beyond the chosen count once
    // the summary is open.
    if (GetInTransition() || m_state != SELECT_BATTLEGROUP_MAP) return;
    EventSetData& set = Sets().ActiveEventSet();
    set.AddBattleGroup(map, *Sets().GroupEpisode());
    // With a count of 3, the second choice leads to the maps again, which also updates their
    // prices, and the third leads to the summary.
    GoTo(set.m_BattleGroupList.size() < m_selectedBattleGroupCount ? SELECT_BATTLEGROUP_MAP
                                                                   : SELECT_BATTLEGROUP_SUMMARY);
}

static std::string CurrencyOf(eCurrency currency)
{
    return GameTexts::GetItemCatName(eItemCategory::CURRENCY, static_cast<int>(currency), 0);
}

void PanelMenuBattleGroupSelect::ShowSummary()
{
    const EventSetData& set = Sets().ActiveEventSet();
    std::vector<std::string> lines;
    // Groups and maps are counted from 0 in the data and from 1 on the screen.
    for (const BattleGroupData& group : set.m_BattleGroupList)
        lines.push_back(Texts::Format("k_BATTLEGROUP_SUMMARY_LINE", group.id + 1, group.m_mapIndex + 1,
                                      AllianceWallet::TextOf(set.GetCosting(group))));
    const int64_t lasts = EventSetData::Duration(m_event->league->endTimeStamp);
    lines.push_back("\n" + Texts::Format("k_BATTLEGROUP_LASTS", EventSetData::MinutesOf(lasts)));
    // Starts as a copy of the price to get its currencies, and then each amount is replaced by the
    // balance. So only currencies that the set costs are listed, and a set without a price leaves
    // the label empty.
    AllianceWallet::Price treasury = set.GetCosting();
    for (auto& [currency, amount] : treasury) amount = static_cast<int>(AllianceWallet::Balance(currency));
    summaryData->SetText(Text::Join(lines, "\n"));
    labelTotalCost->SetText(Texts::Format("k_BATTLEGROUP_TOTAL", AllianceWallet::TextOf(set.GetCosting())));
    labelTreasury->SetText(
        treasury.empty() ? "" : Texts::Format("k_BATTLEGROUP_TREASURY", AllianceWallet::TextOf(treasury)));
    labelStateTitle->SetText(Texts::Format("k_EVENT_SET_NAME", set.id + 1));
}

void PanelMenuBattleGroupSelect::AskForMore(eCurrency missing)
{
    // whether money is still missing for the set (round): another member may have begun it or filled the treasury
    // meanwhile
    const auto isMissing = [this, isHere = StillOpen()] {
        // isHere() has to come first, because the rest reads the panel's event, which may have
        // changed or be gone by the time of the answer.
        return isHere() && !Sets().ActiveEventSet().HasBegun() &&
               AllianceWallet::GetInsufficientCurrency(Sets().ActiveEventSet().GetCosting()) != eCurrency::None;
    };
    Popups::Ask<PanelPopupYesNo>(
        "TREASURY", While(isMissing, IfYes([] { OnTreasuryEvent(); })),
        PanelPopupYesNo::Question{.title = m_event->league->name,
                                  .info = Texts::Format("k_BATTLEGROUP_INSUFFICIENT", CurrencyOf(missing)),
                                  .left = Texts::Get("k_BUTTON_MAYBE"),
                                  .right = Texts::Get("k_ALLIANCE_AL_TREASURY"),
                                  .positive = true});
}

/// Begins the set (a round of the event), which the treasury pays for.
void PanelMenuBattleGroupSelect::OnButton_Next()
{
    if (GetInTransition() || m_state != SELECT_BATTLEGROUP_SUMMARY) return;
    // Checked at the press and not when the summary was drawn, since the treasury may have changed
    // in between.
    const eCurrency missing = AllianceWallet::GetInsufficientCurrency(Sets().ActiveEventSet().GetCosting());
    if (missing != eCurrency::None) return AskForMore(missing);
    Sets().ActivateNewEventSet(Bind(this, [this, isHere = StillOpen()](bool isDone) {
        // another leader may have begun the set (round) first
        const bool hasBegun = isDone || (isHere() && Sets().ActiveEventSet().HasBegun());
        // The failure is reported even if the player has left the screen meanwhile, whereas
        // Refresh needs the screen to be still open.
        if (!hasBegun) PanelNotificationText::AttemptShowText(Texts::Get("k_ALLIANCE_EVENT_NOT_DONE"));
        if (hasBegun && isHere()) Refresh();
    }));
}

// --- The set that runs

void PanelMenuBattleGroupSelect::ShowGroups()
{
    const EventSetData& set = Sets().ActiveEventSet();
    const auto groups =
        MakeCards<PanelMenuBattleGroupSelectObject>("PanelMenuBattleGroupSelectObject", set.m_BattleGroupList.size());
    for (size_t i = 0; i < groups.size(); ++i) groups[i]->EnableGroup(Sets(), set.m_BattleGroupList[i]);
    PlaceCards();
    // Null as long as the player is in no group. The chain below therefore handles that case first
    // and reads Status only in its last two branches.
    const BattleGroupData* own = Sets().CurrentBattleGroup();
    labelStateTitle->SetText(Texts::Get(!own && !Sets().JoinedInTime()                 ? "k_BATTLEGROUP_TOO_LATE"
                                        : !own                                         ? "k_BATTLEGROUP_CHOOSE_GROUP"
                                        : own->Status == eBattleGroupStatus::COMPLETED ? "k_BATTLEGROUP_DONE"
                                                                                       : "k_BATTLEGROUP_JOINED"));
}

static const char* ReasonOf(eJoinBattleGroup answer)
{
    using enum eJoinBattleGroup;
    // Answers without a text of their own end in the general message. Joined would do so too, but
    // OnSelectBattleGroup returns before asking for a reason.
    return answer == NotRunning   ? "k_EVENT_SET_NOT_RUNNING"
           : answer == TooLate    ? "k_BATTLEGROUP_TOO_LATE"
           : answer == OtherGroup ? "k_BATTLEGROUP_OTHER"
           : answer == Full       ? "k_BATTLEGROUP_FULL"
                                  : "k_ALLIANCE_EVENT_NOT_DONE";
}

void PanelMenuBattleGroupSelect::OnSelectBattleGroup(int group)
{
    if (GetInTransition() || m_state != SELECT_BATTLEGROUP_JOIN) return;
    // whether the player has joined the group; false also if the server's answer about joining was lost
    const bool isIn = Sets().m_battleGroupIndex == group && m_event->bIsSelected;
    // Someone who is already in goes straight on, without another request to the server.
    if (isIn) return m_callback(group);
    Sets().JoinBattleGroup(group, Bind(this, [this, group, isHere = StillOpen()](eJoinBattleGroup answer) {
                               // `isHere` is also false if the screen shows another event's groups now
                               if (!isHere()) return;
                               if (answer == eJoinBattleGroup::Joined) return m_callback(group);
                               Popups::Open<PanelPopupOk>(m_event->league->name, Texts::Get(ReasonOf(answer)), false);
                               // The refusal may mean that the set or its groups have changed, so
                               // the cards are filled again behind the popup.
                               Refresh();
                           }));
}

// --- Those that are over, the last one first

void PanelMenuBattleGroupSelect::OnButton_History()
{
    if (GetInTransition()) return;
    // Going back from the history relies on Refresh, which only opens the count if the list is
    // empty. With a choice left in it, the player would stay in the history.
    ForgetChoice();
    GoTo(BATTLEGROUP_HISTORY);
}

void PanelMenuBattleGroupSelect::ShowHistory()
{
    std::vector<const EventSetData*> over;
    // Each set is inserted at the front, which reverses the order: if sets 0 and 1 are over and 2
    // is running, the cards show 1 and then 0. The pointers refer into the list of sets and are
    // used only within this method.
    for (const EventSetData& set : Sets().m_EventSetList)
        if (set.IsExpired()) over.insert(over.begin(), &set);
    const auto cards = MakeCards<PanelMenuBattleGroupHistoryObject>("PanelMenuBattleGroupHistoryObject", over.size());
    for (size_t i = 0; i < cards.size(); ++i) cards[i]->EnableSet(*over[i]);
    PlaceCards();
    labelStateTitle->SetText(Texts::Get("k_EVENT_SET_HISTORY"));
}

// --- Their cards

template <class Card> std::vector<Card*> PanelMenuBattleGroupSelect::MakeCards(const char* layout, size_t count)
{
    SceneObject& cards = gridCards->Object();
    // The grid holds cards of three layouts, so all are hidden first. Otherwise those of the
    // previous step would remain between the new ones.
    for (int i = 0; i < cards.ChildCount(); ++i) cards.Child(i).SetActive(false);
    return Rows::MakeRows<Card>(cards, std::string("03_UI_Assets/Prefabs/Menu/") + layout, count);
}

void PanelMenuBattleGroupSelect::PlaceCards()
{
    // Needed after the cards are made and filled. The order matters: the cards get their places,
    // the scroll view then discards its old bounds, and only after that does it return to the
    // start.
    gridCards->Reposition();
    scrollCards->InvalidateBounds();
    scrollCards->ResetPosition();
}

// --- Rewards

void PanelMenuBattleGroupSelect::OnSelectRewards(int map)
{
    // Only the difficulty is given, as the rewards shown are those of the map as a whole.
    const ModeProgression::Place place{.difficulty = map};
    if (!GetInTransition()) Popups::Open<PanelPopupRewards>(*Sets().GroupEpisode()->GetDifficulty(map), place, nullptr);
}

/// Shows the rewards that whole alliances get for their ranks.
void PanelMenuBattleGroupSelect::OnButton_AllianceRewards()
{
    if (GetInTransition()) return;
    // Keeps its own reference to the event, since the board arrives later, and does nothing if the
    // screen is no longer open for it.
    const auto show = [event = m_event, isOpen = StillOpen()](const QV_GameScores* board) {
        if (!isOpen()) return;
        EventStanding standing;
        // Without a board, or without an own entry on it, the standing keeps its defaults and the
        // popup still opens with the rewards.
        if (board && board->you)
            standing = {.rank = static_cast<double>(board->you->rank),
                        .score = board->you->score,
                        .totalEntries = board->totalEntries};
        Popups::Open<PanelPopupEventRewards>(event, standing);
    };
    SeasonStanding::RequestBoard(*m_event, "alliance", PanelConnecting::WithOverlay(show));
}
