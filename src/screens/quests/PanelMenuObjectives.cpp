/*
 * Runs a screen whose tabs share one task list, except for the drills, which have a panel of their
 * own. m_state holds the current tab. ShowTabs decides which tabs exist and may move m_state to
 * another one, so it runs before ChangeState, which marks quests as visited, reports the tab and
 * fills the list. LoadTasks builds the rows anew from the current quest and achievement data, so
 * handlers of changes simply call it again. Waiting times in the season tab are followed by a
 * repeated call while the screen is open.
 */
#include "screens/quests/PanelMenuObjectives.h"

#include "backend/LeagueSource.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "game/GameManager.h"
#include "items/kinds/eCurrency.h"
#include "items/tables/ItemTables.h"
#include "modes/events/AllianceEvents.h"
#include "modes/events/EventData.h"
#include "modes/events/EventManager.h"
#include "modes/quests/AchivementManager.h"
#include "modes/quests/QuestCallbackManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "screens/boards/EventBoards.h"
#include "screens/drills/PanelMenuObjectivesTraining.h"
#include "screens/frame/CurrencyLimits.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/quests/PanelPopupDailyQuest.h"
#include "screens/store/PanelMenuStore.h"
#include "services/analytics/Reports.h"
#include "shop/PlatformStore.h"
#include "social/season/SeasonStanding.h"
#include "ui/framework/Badge.h"
#include "ui/framework/HomeClickTracker.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/lists/UIListWrap.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelPopupInfoList.h"

#include <algorithm>
#include <set>

using enum eObjectivesState;
using eQuestType::CHALLENGES_SINGLE_OBJ_QUEST, eQuestType::SINGLE_OBJ_QUEST;

LISTED_COMPONENT(PanelMenuObjectives);

static int EventLevel() { return GameVariables::Instance().PvEEventUnlockLevel; }
// Below this level the challenges tab stays visible, but its list is empty and a text names the
// level.
static bool AreChallengesClosed() { return PlayerData::Level() < GameVariables::Instance().ChallengesUnlockLevel; }

using EventQuest = QuestSystemManager::EventQuest;
static QuestSystemManager& Quests() { return QuestSystemManager::Current(); }

void PanelMenuObjectives::Describe(Fields& f)
{
    PanelTaskList::Describe(f);
    MEMBERS(f, panelTraining, &PanelMenuObjectives::FollowDays);
    SKIPPED(f, m_state, m_isEarly, m_hoursToLastDay);
}

void PanelMenuObjectives::ShowObjectives(eObjectivesState tab)
{
    MenuScreens::Use<PanelMenuObjectives>([tab](PanelMenuObjectives& screen) {
        // Stored first, because a screen that is still closed reads its tab from here when it
        // opens.
        screen.m_state = tab;
        if (UIManager::GetStateMenu() != UIManager::MenuState::OBJECTIVES)
            return UIManager::OnMenuUITransitionEvent(UIManager::MenuState::OBJECTIVES);
        // ShowTabs may replace a tab that has no quests, so m_state is passed on below instead of
        // the requested tab.
        screen.ShowTabs();
        screen.ChangeState(screen.m_state);
    });
}

void PanelMenuObjectives::ShowQuests(eQuestType type)
{
    // Daily and beginner quests have a popup of their own. The other types lead to a tab, and
    // types without a case of their own lead to the general quests.
    switch (type) {
    case eQuestType::DAILY_QUEST:
    case eQuestType::BEGINNER_QUEST:
        Popups::Open<PanelPopupDailyQuest>(type);
        return;
    case eQuestType::SEASON_PASS_QUEST:
        return ShowObjectives(SEASON);
    case CHALLENGES_SINGLE_OBJ_QUEST:
        return ShowObjectives(EXCURSION_QUEST);
    case eQuestType::ALLIANCE_QUEST:
        return ShowObjectives(eObjectivesState::ALLIANCE_QUEST);
    default:
        return ShowObjectives(QUEST);
    }
}

void PanelMenuObjectives::InitializePanel()
{
    PanelTaskList::InitializePanel();
    panelTraining->Initialize(false);
}

void PanelMenuObjectives::PrepareEnablePanel(bool instant)
{
    PanelTaskList::PrepareEnablePanel(instant);
    if (GameManager::Mode() == eGameMode::TRAINING) { // the player comes back from a drill, so its tab is opened again
        m_state = TRAINING;
        // Resets the mode, or the next opening would lead to the drills again.
        GameManager::SetMode(eGameMode::NONE);
    }
    LeagueSource::Current().CheckForNewLeagues();
    // seasons aren't open to the player yet, so the screen begins with achievements
    const bool isEarly = PlayerData::Level() < EventLevel();
    // Changes the tab only if the player has crossed the level since the last opening and m_state
    // is still the starting tab of the other side. A player who has just reached the level moves
    // from achievements to the season, while one who was on the quest tab stays there.
    if (std::exchange(m_isEarly, isEarly) != isEarly && m_state == (isEarly ? SEASON : ACHIEVEMENTS))
        m_state = isEarly ? ACHIEVEMENTS : SEASON;
    ShowTabs();
    ChangeState(m_state);
    sinceFilled.Add(QuestSystemManager::OnChanged, this, &PanelMenuObjectives::UpdateTasks);
    // A new level can open the challenges, and the season tab's text for an empty list depends on
    // the level, too.
    sinceFilled.Add(XpLevels::OnLevelsGained, this, [this](int, int) { UpdateTasks(); });
    sinceFilled.Add(QV_AsyncMultiplayer::OnUpdateProfileScoresSuccessEvent, this, [this](const auto&...) {
        // asks the servers for the standings again, since they have the player's latest points by now
        if (m_state == ALLIANCE_QUEST) AskStandings();
    });
    // Saves happen for many reasons; the list is rebuilt only if achievements changed and are on
    // view.
    sinceFilled.Add(PlayerSaveData::OnChanged, this, [this](eSave changed) {
        if (m_state == ACHIEVEMENTS && Has(changed, eSave::ACHIEVEMENT)) LoadTasks();
    });
    // PrepareDisablePanel cancels the call by this name, so the two strings must match.
    CallLater("FollowDays", 1.0f, 1.0f);
}

/// Updates the tabs and tasks, since quests may begin and end while the screen is open.
void PanelMenuObjectives::UpdateTasks()
{
    // If ShowTabs keeps the tab, refilling the list is enough. ChangeState would also report the
    // tab and scroll, which is right only if the player ends up on another one.
    const eObjectivesState before = m_state;
    ShowTabs();
    if (m_state == before)
        LoadTasks();
    else
        ChangeState(m_state);
}

void PanelMenuObjectives::PrepareDisablePanel(bool)
{
    CancelCalls("FollowDays");
    // Closes the drills and shows the list object again, so the next opening starts from the same
    // arrangement whatever tab was open.
    ShowDrills(false);
}

// --- Tabs

void PanelMenuObjectives::ShowDrills(bool isShown)
{
    scrollTasks->Object().SetActive(!isShown);
    // ChangeState calls this for every tab, so the panel is enabled or disabled only if its state
    // really differs.
    if (isShown != panelTraining->IsOpen()) isShown ? panelTraining->Enable(false) : panelTraining->Disable(true);
}

// These lists define which types belong to which tab. Labels, badges, visits, reports and rows all
// use them, so a type added here takes effect in all of these places.
static constexpr std::initializer_list<eQuestType> quests{SINGLE_OBJ_QUEST, eQuestType::NONE};
static constexpr std::initializer_list<eQuestType> challenges{CHALLENGES_SINGLE_OBJ_QUEST};
static constexpr std::initializer_list<eQuestType> ofAlliance{eQuestType::ALLIANCE_QUEST};

/// Returns how many quests the player hasn't looked at; -1 if there are no quests at all.
static int NewQuestCount(std::initializer_list<eQuestType> types)
{
    // The first quest found lifts the count from -1 to 0 before it is added. One visited quest
    // gives 0, and one visited with one new quest gives 1.
    int count = -1;
    for (eQuestType type : types)
        for (const auto* quest : Quests().GetAllValidQuests(type))
            count = std::max(count, 0) + (quest->quest->m_QuestVisited ? 0 : 1);
    return count;
}

static void SetVisited(std::initializer_list<eQuestType> types)
{
    for (eQuestType type : types)
        for (const auto* quest : Quests().GetAllValidQuests(type)) Quests().SetVisited(*quest);
}

void PanelMenuObjectives::ShowTabs()
{
    // The labels must stand in the order of eObjectivesState, because m_state is used as an index
    // into them. An empty label marks a tab that isn't available. Challenges that are closed by
    // level keep their label, so that the player can find out when they open.
    const PanelMenuSubNavigation::Labels tabs{
        Texts::Get("k_OBJ_NAV_SEASON"),
        NewQuestCount(quests) < 0 ? "" : Texts::Get("k_OBJ_NAV_QUESTS"),
        NewQuestCount(challenges) < 0 && !AreChallengesClosed() ? "" : Texts::Get("k_OBJ_NAV_CHALLENGES"),
        QuestSystemManager::IsInAlliance() && NewQuestCount(ofAlliance) >= 0 ? Texts::Get("k_OBJ_NAV_ALLIANCE") : "",
        Texts::Get("k_OBJ_NAV_ACHIEVEMENTS"),
        Texts::Get("k_OBJ_NAV_TRAINING")};
    // The last quest of a tab may have ended while it was selected. The season tab is the fallback
    // because its label doesn't depend on there being quests.
    if (tabs[static_cast<size_t>(m_state)].empty()) m_state = SEASON;
    PanelMenuSubNavigation::OnSubNavigationNavEvent(
        static_cast<int>(m_state), tabs, [this](int tab) { return ChangeState(static_cast<eObjectivesState>(tab)); });
}

static void ShowBadges()
{
    const int ofSeason = Badge::Of(Quests().GetSeasonQuestClaimCount(), Quests().GetSeasonQuestBadgeCount());
    // Closed challenges get no badge even if there are new ones, since the player can't take part
    // yet. Achievements aren't in this list.
    for (auto [tab, count] : {std::pair{SEASON, ofSeason},
                              {QUEST, Badge::Dot(NewQuestCount(quests))},
                              {EXCURSION_QUEST, AreChallengesClosed() ? 0 : Badge::Dot(NewQuestCount(challenges))},
                              {ALLIANCE_QUEST, Badge::Dot(NewQuestCount(ofAlliance))},
                              {TRAINING, Badge::Dot(PanelMenuObjectivesTraining::IsNew())}})
        PanelMenuSubNavigation::OnRefreshSubNavigationBadgeCount(static_cast<int>(tab), count);
}

static void ReportTab(eObjectivesState tab)
{
    if (tab == QUEST) Reports::Record("OnSocialQuest");
    const bool isThere = Quests().GetValidSeasonQuest();
    // Counts the quests of all three groups, not just those on the quest tab, though only the
    // report for that tab uses the number.
    size_t count = 0;
    for (const auto& types : {quests, challenges, ofAlliance})
        for (eQuestType type : types) count += Quests().GetAllValidQuests(type).size();
    if (tab == SEASON)
        Reports::Record("SeasonQuestIcon", {{"section", "Season"},
                                            {"season", isThere ? "Yes" : "No"},
                                            {"quests", ""},
                                            {"pass", PlayerData::HasSeasonPass() ? "Yes" : "No"}});
    if (tab == QUEST)
        Reports::Record("SeasonQuestIcon",
                        {{"section", "Quest"}, {"season", ""}, {"quests", std::to_string(count)}, {"pass", ""}});
}

/// Asks the servers for the standings again, since other players may have won points.
void PanelMenuObjectives::AskStandings()
{
    // Each answer arrives on its own and refills the list. By then the player may have switched
    // tabs, so the callback checks m_state first.
    for (const EventQuest* quest : Quests().GetAllValidQuests(eQuestType::ALLIANCE_QUEST))
        SeasonStanding::RequestStanding(quest->event, Bind(this, [this](const QV_GameScore&) {
                                            if (m_state == ALLIANCE_QUEST) LoadTasks();
                                        }));
}

bool PanelMenuObjectives::ChangeState(eObjectivesState tab)
{
    m_state = tab;
    if (tab == ACHIEVEMENTS) {
        QuestCallbackManager::VisitSection(eQuestVisitSectionType::ACHIEVEMENTS);
        HomeClickTracker::CountClick(&ClickData::Achievements);
    }
    // Visits are recorded before LoadTasks, which sets the badges; otherwise the badge of the tab
    // just opened would still count its quests as new.
    if (tab == SEASON) SetVisited({eQuestType::SEASON_PASS_QUEST});
    if (tab == QUEST) SetVisited(quests);
    // Closed challenges stay unvisited, so their badge can appear once the level is reached.
    if (tab == EXCURSION_QUEST && !AreChallengesClosed()) SetVisited(challenges);
    if (tab == ALLIANCE_QUEST) {
        SetVisited(ofAlliance);
        AskStandings();
    }
    ReportTab(tab);
    // The drills and the list trade places before the list is filled, and scrolling comes last
    // because it needs the new rows.
    ShowDrills(tab == TRAINING);
    LoadTasks();
    ScrollToNext();
    return true;
}

// --- The list

/// Describes the next reward for points in an event, and how many points are missing.
static TaskView PointsOf(const std::shared_ptr<EventData>& event)
{
    const char* format = AllianceEvents::IsAllianceEvent(*event) ? "k_OBJ_ALLIANCE_POINTS" : "k_OBJ_POINTS";
    // The callback holds a shared pointer to the event, which keeps the event alive as long as the
    // row can be clicked.
    TaskView view{.text = Texts::Format(format, event->league->name),
                  .redirect =
                      [event] {
                          Reports::Record("OnQuestButton", {{"tab", "Rewards"}});
                          EventBoards::ShowRewards(event);
                      },
                  .redirectText = Texts::Get("k_PREFIGHT_REWARDS")};
    // A negative index is treated as the first reward. Past the last reward, the row keeps only
    // its text and its button.
    const auto next = static_cast<size_t>(std::max(event->currentRewardIndex, 0));
    if (next >= event->progressRewards.size()) return view;
    const RwdData& reward = event->progressRewards[next];
    // A negative score counts as 0.
    const double score = std::max(event->Score(), 0.0), needed = reward.Limit();
    view.progress = Texts::Fill("{0:n0}/{1:n0}", score, needed);
    // The check avoids a division by zero and leaves the value at its default. 250 of 1000 points
    // give 0.25, and 1200 of 1000 are capped at 1.0, though the text above still shows the full
    // score.
    if (needed > 0.0) view.value = static_cast<float>(std::min(score / needed, 1.0));
    view.rewards = {reward.rewards.begin(), reward.rewards.end()};
    view.isClaimed = reward.bRewarded();
    return view;
}

static TaskView PlaceIn(const std::shared_ptr<EventData>& event)
{
    TaskView view{.text = Texts::Format("k_OBJ_PLACE", event->league->name),
                  .redirect =
                      [event] {
                          Reports::Record("OnQuestButton", {{"tab", "Leaderboards"}});
                          EventBoards::ShowLeaderboard(event);
                      },
                  .redirectText = Texts::Get("k_VS_BOARD")};
    const QV_GameScores* scores = EventBoards::ScoresOf(*event);
    // Without scores, or without an entry for the player, the row has no place to show but still
    // links to the leaderboard.
    if (!scores || !scores->you) return view;
    const auto rank = static_cast<float>(scores->you->rank), all = static_cast<float>(scores->totalEntries);
    view.progress = Texts::Fill("{0:n0}/{1:n0}", scores->you->rank, scores->totalEntries);
    // The better the rank, the fuller the bar: of 100 entries, rank 1 gives (100 - 1 + 1) / 100 =
    // 1.0 and rank 100 gives 0.01.
    view.value = (all - rank + 1.0f) / all;
    return view;
}

/// Returns the quests of these types. Quests for holders of the VIP pass are included, since no other screen shows
/// them.
static std::vector<const EventQuest*> QuestsOf(eObjectivesState tab, std::initializer_list<eQuestType> types)
{
    std::vector<const EventQuest*> quests;
    for (eQuestType type : types)
        for (const EventQuest* quest : Quests().GetAllValidQuests(type)) quests.push_back(quest);
    const auto place = EventManager::OrderOf(EnumText(tab));
    // The sort is stable, so quests with equal places stay in the order of the types and, within a
    // type, in the order of the quest system.
    std::ranges::stable_sort(quests, {}, [&](const EventQuest* quest) { return place(*quest->event); });
    return quests;
}

static std::vector<TaskView> TasksOf(const std::vector<const EventQuest*>& quests)
{
    std::vector<TaskView> tasks;
    for (const EventQuest* quest : quests) {
        // Quests with several tasks earn points towards a reward, so a row for these points comes
        // before the tasks. The type NONE gets a row for the player's place as well.
        if (!quest->quest->IsSingleTask()) tasks.push_back(PointsOf(quest->event));
        if (quest->quest->m_eQuestType == eQuestType::NONE) tasks.push_back(PlaceIn(quest->event));
        for (const TaskBase& task : quest->quest->m_QuestTasks) {
            TaskView& view = tasks.emplace_back(TaskView::Of(task, task.m_TaskDefn.m_BasicRwds));
            // Claimed tasks get no end time, since there is nothing left to hurry for.
            if (!view.isClaimed) view.end = quest->event->league->EndTime();
            if (quest->event->m_isTeamSelect) view.info = "k_TASK_INFO_SIDE";
            // A single task has no row for its event above it, so the event's name goes before the
            // text. The progress from TaskView::Of is kept, whereas tasks of larger quests have
            // theirs replaced below.
            if (quest->quest->IsSingleTask()) {
                view.text = quest->event->league->name + ": " + view.text;
                continue;
            }
            view.text = Texts::Format("k_OBJ_TASK_POINTS", view.text, task.m_TaskDefn.m_RwdPoints);
            // The count is rounded down, so that an unfinished task doesn't read as finished: 9.7
            // of 10 shows as 9/10, while the bar gets 0.97.
            view.progress = Texts::Fill("{0:n0}/{1:n0}", std::floor(task.TaskCount()), task.TaskMax());
            view.value = static_cast<float>(task.TaskCount() / task.TaskMax());
        }
    }
    return tasks;
}

/// Returns the achievements so that the next step of each ladder, such as "Talent scout 2", comes before later steps.
static std::vector<const AchivementBase*> NextStepsFirst()
{
    std::vector<const AchivementBase*> all;
    // The pointers refer to the manager's own list, so the result is for immediate use and mustn't
    // be kept across changes to that list.
    for (const AchivementBase& each : AchivementManager::Current().m_achListWithProgress) all.push_back(&each);
    std::ranges::stable_sort(all, {}, &AchivementBase::Order);
    std::set<std::string> ladders;
    // A ladder is the name without its trailing digits, and insert succeeds just for its first
    // open step. If "Scout1" is complete and "Scout2" and "Scout3" are open, the first two go to
    // the front and "Scout3" behind them. The predicate remembers ladders it has seen, so it
    // depends on the sort above.
    std::ranges::stable_partition(all, [&](const AchivementBase* each) {
        const std::string name = each->Name();
        return each->IsComplete() || ladders.insert(name.substr(0, name.find_last_not_of("0123456789") + 1)).second;
    });
    return all;
}

std::vector<TaskView> PanelMenuObjectives::Achievements()
{
    // Uses no state of the screen, so NearestPrize can call it while the screen is closed.
    std::vector<TaskView> tasks;
    for (const AchivementBase* each : NextStepsFirst()) {
        const RewardItem gold(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Gold), -1, each->GoldReward());
        // Capped for display: a count of 130 with a threshold of 100 reads 100/100.
        const int count = std::min(each->Count, each->Threshold());
        tasks.push_back({.text = each->GetAchHeadingText() + ": " + each->GetAchObjectiveText(),
                         .progress = Texts::Fill("{0:n0}/{1:n0}", count, each->Threshold()),
                         .value = each->Progress(),
                         .rewards = {ItemInfo(gold)},
                         .isClaimed = each->IsComplete(),
                         .info = each->InfoKey()});
    }
    return tasks;
}

/// Sorts tasks: first those that can be claimed, then the open ones, then the finished ones.
static std::vector<TaskView> OpenFirst(std::vector<TaskView> tasks)
{
    // Achievements come without a claim callback, so they fall into the last two groups. The
    // stable sort keeps the order from NextStepsFirst within each group.
    std::ranges::stable_sort(tasks, {}, [](const TaskView& task) { return task.claim ? 0 : task.isClaimed ? 2 : 1; });
    return tasks;
}

void PanelMenuObjectives::LoadTasks()
{
    // Clears the title of the previous tab. Season sets its own while it builds the rows, so this
    // has to come first.
    ShowTitle("");
    ShowBadges();
    switch (m_state) {
    case SEASON: // in the order of the days, which the player expects
        // Season returns no rows if there is no valid season. The text then names the required
        // level to players below it, and tells the others that no season is running.
        return ShowTasks(Season(), PlayerData::Level() < EventLevel() ? Texts::Format("k_OBJ_FROM_LEVEL", EventLevel())
                                                                      : Texts::Get("k_OBJ_SEASON_INACTIVE"));
    case QUEST:
        return ShowTasks(OpenFirst(TasksOf(QuestsOf(m_state, quests))), "");
    case EXCURSION_QUEST:
        // While challenges are closed, the list stays empty even if there are quests, and the text
        // gives the level.
        return ShowTasks(AreChallengesClosed() ? Tasks() : OpenFirst(TasksOf(QuestsOf(m_state, challenges))),
                         Texts::Format("k_UNLOCK_AT_LEVEL", GameVariables::Instance().ChallengesUnlockLevel));
    case ALLIANCE_QUEST:
        // These tasks aren't regrouped, so the row with an event's points stays directly above its
        // tasks.
        return ShowTasks(TasksOf(QuestsOf(m_state, ofAlliance)), "");
    case TRAINING:
        return ShowTasks({}, "");
    default:
        return ShowTasks(OpenFirst(Achievements()), "");
    }
}

/// Returns the hours until the tasks of this day open; 0 if they are open.
static int64_t HoursUntil(const TaskBase& day)
{
    constexpr int64_t hour = 3600;
    // Rounds up, so that a day never reads as open too early: 1 second gives 1 hour, 3600 seconds
    // give 1 and 3601 give 2. Times in the past give 0.
    return std::max<int64_t>(day.m_UnlockTimeStamp - GameManager::TimeInSeconds() + hour - 1, 0) / hour;
}
/// Returns the hours until the tasks of the season's last day open. When this number changes, the waiting times that
/// the screen shows have changed, too, and it must be filled again.
static int64_t HoursToLastDay(const EventQuest& season)
{
    const std::vector<TaskBase>& days = season.quest->m_QuestTasks;
    // Relies on the days being stored in order, with the latest at the end.
    return days.empty() ? 0 : HoursUntil(days.back());
}

/// Says when the tasks of this day open.
static std::string Wait(const TaskBase& day)
{
    constexpr int64_t wholeDay = 24;
    const int64_t wait = HoursUntil(day);
    // Season takes an empty text to mean that the day isn't locked.
    if (wait == 0) return {};
    // More than 48 hours are rounded to the nearest day: 60 hours give (60 + 12) / 24 = 3 days and
    // 49 give 2. Exactly 48 are still shown as hours.
    return wait > 2 * wholeDay ? Texts::Format("k_OBJ_IN_DAYS", (wait + wholeDay / 2) / wholeDay)
                               : Texts::Format("k_OBJ_IN_HOURS", wait);
}

/// Describes the season pass. Only the stores of phones can confirm such a subscription, so it isn't for sale on other
/// platforms.
static TaskView AboutPass()
{
    return {.text = Texts::Get("k_OBJ_SEASON_PASS"),
            .redirect =
                [] {
                    Reports::Record("SeasonPassIcon", {{"section", "Get_Pass"}});
                    const auto* pass = ItemTables::Current().m_subscriptionKravixPassCollection.Find(
                        &SubscriptionKravixPass::m_isActive, true);
                    // Without an active pass in the tables or a store that can sell it, the button
                    // explains the pass instead.
                    if (pass && PlatformStore::Current().IsAvailable())
                        return PanelMenuStore::ShowStoreProduct(pass->m_OfferId);
                    PanelPopupInfoList::OpenForSeasonPass();
                },
            .redirectText = Texts::Get("k_OBJ_SEASON_PASS_MORE")};
}

static std::vector<RewardItem> Rewards(const TaskBase& day, bool withPass)
{
    // Works on a copy, since the bonus is appended to it. Bonus rewards come after the basic ones,
    // and Season gives their number as outOfReach if the player lacks the pass.
    std::vector<RewardItem> rewards = day.m_TaskDefn.m_BasicRwds;
    const std::vector<RewardItem>& bonus = day.m_TaskDefn.m_BonusRwds;
    if (withPass) rewards.insert(rewards.end(), bonus.begin(), bonus.end());
    return rewards;
}

/// Updates the list when a day's tasks open, even if the computer was asleep at that time.
void PanelMenuObjectives::FollowDays()
{
    const EventQuest* season = Quests().GetValidSeasonQuest();
    // The list is rebuilt only when the rounded hours change, not at every call. LoadTasks leads
    // to Season, which stores the new number and so ends the difference.
    if (m_state == SEASON && season && HoursToLastDay(*season) != m_hoursToLastDay) LoadTasks();
}

PanelMenuObjectives::Tasks PanelMenuObjectives::Season()
{
    const QuestSystemManager::EventQuest* season = Quests().GetValidSeasonQuest();
    if (!season) return {};
    ShowTitle(season->event->league->name, season->event->league->EndTime());
    const bool hasPass = PlayerData::HasSeasonPass();
    // if the player neither has the pass nor can buy it, its rewards aren't shown
    const bool canHave = hasPass || PlatformStore::Current().IsAvailable();
    Tasks tasks;
    for (const TaskBase& day : season->quest->m_QuestTasks) {
        // Taken before the row is added, so it equals the day's position in m_QuestTasks. ClaimDay
        // uses it to find the day again.
        const size_t index = tasks.size();
        // The reference is valid only until the next row is added, because the vector may then
        // move its contents. The view has to be completed within this pass.
        TaskView& view = tasks.emplace_back(TaskView::Of(day, Rewards(day, canHave)));
        if (canHave && !hasPass) view.outOfReach = day.m_TaskDefn.m_BonusRwds.size();
        view.text = Texts::Format("k_OBJ_SEASON_PASS_DAY", index + 1, view.text);
        if (day.CanClaim(hasPass)) // even if the day is to come again, because the clock was put back
            view.claim = [this, index] { ClaimDay(index); };
        else
            view.locked = Wait(day);
        // A day that still has to be waited for gets no redirect, since its task can't be worked
        // on yet.
        if (!view.locked.empty()) view.redirect = {};
    }
    // FollowDays compares against this number, so it must be stored each time the waiting times
    // are written.
    m_hoursToLastDay = HoursToLastDay(*season);
    // Added after the days, so that their indexes still match the quest's tasks.
    if (!hasPass) tasks.push_back(AboutPass());
    return tasks;
}

void PanelMenuObjectives::ClaimDay(size_t day)
{
    // CurrencyLimits receives this as a callback that may run later, so it captures the day's
    // index and looks up the season again instead of keeping a pointer. If the season is gone by
    // then, nothing is claimed.
    auto claim = [this, day] {
        const QuestSystemManager::EventQuest* season = Quests().GetValidSeasonQuest();
        if (!season) return;
        PanelMenuPlayer::OnToggleTallyEvent(false);
        const std::vector<RewardItem> rewards = Quests().Claim(*season, day);
        ScrollAfterClaim();
        PanelPopupItemReward::ShowRewards(Texts::Get("k_TASK_DONE"), {rewards.begin(), rewards.end()});
    };
    // The season may also have ended since the row was built, in which case the click does
    // nothing. The warning covers the bonus only if the player has the pass, unlike the rows,
    // which also show a bonus that is merely for sale.
    if (const QuestSystemManager::EventQuest* season = Quests().GetValidSeasonQuest())
        CurrencyLimits::WarnOfLimits(Rewards(season->quest->m_QuestTasks[day], PlayerData::HasSeasonPass()),
                                     Bind(this, claim));
}
