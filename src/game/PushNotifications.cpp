// Notifications that may bring players back. They are planned whenever the player leaves the game.
#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "game/WholeGame.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "modes/quests/DailyQuestManager.h"
#include "modes/versus/PvPRivalProgressionData.h"
#include "modes/versus/VexholdProgressionData.h"
#include "player/LocalPushNotificationManager.h"
#include "player/PlayerData.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/calendars/TimedEventsManager.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "services/remotedata/PluginsManager.h"
#include "shop/offers/OfferManager.h"

static constexpr int64_t hour = 3600, day = 24 * hour;

/// Returns how long it takes until the player's energy is full. The next unit arrives when the current waiting time
/// ends; each further unit takes a whole period.
static int64_t SecondsUntilFull(const ModeSpecificEnergy& energy)
{
    int missing = energy.m_MaxEnergyLevel - energy.m_EnergyLevel;
    return missing < 1 ? 0 : energy.m_waitSec + int64_t{energy.EnergyFillingSecs()} * (missing - 1);
}

/// Plans notifications for the next days, in case the player doesn't come back.
static void PlanIdleDays(const LocalPushNotificationManager& manager)
{
    using enum LP_TYPE;
    constexpr LP_TYPE days[] = {PLAYER_IDLE_1_DAY, PLAYER_IDLE_2_DAY, PLAYER_IDLE_3_DAY, PLAYER_IDLE_4_DAY,
                                PLAYER_IDLE_5_DAY, PLAYER_IDLE_6_DAY, PLAYER_IDLE_7_DAY};
    std::string group = "GROUP_" + manager.IdleGroup(GameManager::GetInstallDays()) + "_";
    for (int i = 0; i < static_cast<int>(std::size(days)); ++i) {
        std::string name = "IDLE_DAY" + std::to_string(i + 1);
        LocalPushNotificationManager::Schedule(days[i], (i + 1) * day, "k_LOCAL_PUSH_" + group + name,
                                               "k_LOCAL_PUSH_" + name + "_TITLE");
    }
    LocalPushNotificationManager::Schedule(EVERY_THREE_DAY, 3 * day, "k_LOCAL_PUSH_IDLE_3DAYS_OFFER");
}

/// Plans a notification in four hours if the first item of the stash expires after that, but within a day.
static void PlanStash(const PlayerInventory& inventory)
{
    if (inventory.GetStashList().empty()) return;
    constexpr int64_t notice = 4 * hour;
    int64_t left = inventory.GetStashList()[0]->m_Timer.m_TimeInSeconds - GameManager::TimeInSeconds();
    if (notice < left && left < day)
        LocalPushNotificationManager::Schedule(LP_TYPE::STASH_ITEMS_EXPIRED, notice, "k_LOCAL_PUSH_STASH_EXPIRE");
}

/// Plans a notification for the next reward of each calendar.
static void PlanDailyRewards()
{
    QV_DailyReward& rewards = QV_DailyReward::Current();
    auto wait = [&](QV_DailyReward::Calendar calendar) {
        return rewards.Get(calendar).SecondsToWait(GameManager::TimeInSeconds());
    };
    LocalPushNotificationManager::Schedule(LP_TYPE::DAILY_REWARD_WEEKLY, wait(QV_DailyReward::Week),
                                           "k_LOCAL_PUSH_7DAY_DAILY_REWARDS");
    LocalPushNotificationManager::Schedule(LP_TYPE::DAILY_REWARD_MONTHLY, wait(QV_DailyReward::Month),
                                           "k_LOCAL_PUSH_DAILY_REWARDS");
}

/// Seconds until there are new tasks: at midnight UTC, or at the time that a remote variable names for the time zone
/// UTC+5:30.
static int64_t SecondsUntilNewTasks()
{
    const std::optional<TimeSpan> time = TimeSpan::Parse(PluginsManager::GetVariableValue("DAILY_QUEST_PN_TIME"));
    if (!time) return static_cast<int64_t>(TimedEventsManager().GetTimeTillNextDayInSeconds_UTC());
    const DateTime now = DateTime::UtcNow().WithOffset(330);
    const DateTime next = now.Date() + *time;
    return static_cast<int64_t>((next - now).TotalSeconds()) + (next > now ? 0 : day);
}

static void PlanTasksAndMessages()
{
    constexpr int64_t wait = 4 * hour;
    if (PlayerInbox::Current().GetMessageRewardsValid())
        LocalPushNotificationManager::Schedule(LP_TYPE::UNCOLLECTED_REWARDS, wait, "k_LOCAL_PUSH_INBOX_REWARD");
    if (DailyQuestManager::Current().GetQuest(eQuestType::DAILY_QUEST))
        LocalPushNotificationManager::Schedule(LP_TYPE::DAILY_QUEST, SecondsUntilNewTasks(),
                                               "k_LOCAL_PUSH_DAILY_QUEST_DESC", "k_LOCAL_PUSH_DAILY_QUEST_TITLE");
}

/// Plans a notification for the time when the player's defenders have earned their maximum.
static void PlanDefendersFull()
{
    const SquadIncome& income = PvPRivalProgressionData::Current()->Income();
    if (income.State() == SquadIncome::eState::ACTIVE)
        LocalPushNotificationManager::Schedule(LP_TYPE::RIVAL_REWARD_READY, income.End() - GameManager::TimeInSeconds(),
                                               "k_LOCAL_PUSH_RIVAL_REWARD");
}

/// Plans two notifications about the end of a road to glory (an event for one wrestler). If several are open, the one
/// that lasts longest counts.
static void PlanRoadEnd()
{
    constexpr auto kind = eGameMode::ROAD_TO_GLORY;
    const RTG_DATA& config = GameVariables::Instance().m_RTG_DATA;
    auto* notifications = GameManager::Manager<LocalPushNotificationManager>();
    for (const LP_TYPE type : {LP_TYPE::ROAD_TO_GLORY_END, LP_TYPE::ROAD_TO_GLORY_END1})
        // removes earlier notifications about the end of a road to glory (an event), since the player may have
        // completed it
        LocalPushNotificationManager::CancelNotification(type);
    int64_t left = 0;
    std::string name;
    for (const auto& event : EventManager::Current().GetEvents(kind, QV_LeagueStatus::Started)) {
        const int64_t remaining = event->league->TimeRemaining(GameManager::TimeInSeconds());
        const auto way = PvEProgressionData::Of(event);
        if (!way || way->IsCompleted() || remaining <= left) continue;
        left = remaining;
        name = event->league->name;
    }
    const auto plan = [&](LP_TYPE type, float hours, const char* title, const char* text) {
        notifications->SetNotification(type, left - ToInt(hours) * hour,
                                       Texts::Fill(Texts::GetPlain(title), name, ToInt(hours) * hour / day),
                                       Texts::GetPlain(text));
    };
    plan(LP_TYPE::ROAD_TO_GLORY_END, config.EventEndPNTimer_1, "k_LOCAL_PUSH_RTG_EVENT_END_TITLE",
         "k_LOCAL_PUSH_RTG_EVENT_END");
    plan(LP_TYPE::ROAD_TO_GLORY_END1, config.EventEndPNTimer_2, "k_LOCAL_PUSH_RTG_EVENT_END_TITLE1",
         "k_LOCAL_PUSH_RTG_EVENT_END1");
}

/// Plans the notifications about the player's cage tournament and later ones. Each notification tells of one moment,
/// such as the start, and is planned for the first tournament in which that moment is still to come.
static void PlanCages()
{
    using enum eVexholdPhases;
    using enum LP_TYPE;
    const VH_DATA& hours = GameVariables::Instance().m_VH_DATA;
    const int64_t now = GameManager::TimeInSeconds();
    EventManager::Events events = EventManager::Current().GetEvents(eGameMode::VEXHOLD, QV_LeagueStatus::UpComing);
    if (const auto own = VexholdProgressionData::FindForPlayer()) {
        std::erase_if(events, [&](const auto& event) { return event->league->StartTime() < own->league->EndTime(); });
        events.push_back(own);
    }
    std::vector<std::shared_ptr<VexholdProgressionData>> cages;
    for (const auto& event : events)
        if (const auto cage = VexholdProgressionData::Of(event); cage && event->IsPlayerLevelEligible())
            cages.push_back(cage);
    const auto plan = [&](LP_TYPE type, const char* name, float lead, const auto& momentOf) {
        LocalPushNotificationManager::CancelNotification(type);
        int64_t first = 0;
        for (const auto& cage : cages) {
            const int64_t wait = momentOf(*cage) - now + static_cast<int64_t>(lead * static_cast<float>(hour));
            if (wait > 0 && (first == 0 || wait < first)) first = wait;
        }
        LocalPushNotificationManager::Schedule(type, first, std::string("k_LOCAL_PUSH_VH_") + name);
    };
    const auto start = [](const VexholdProgressionData& cage) { return cage.StartOf(Selection); };
    const auto choice = [](const VexholdProgressionData& cage) { return cage.EndOf(Selection); };
    // notifications about a phase's end are only for players who have backed somebody in the tournament
    const auto end = [](eVexholdPhases phase) {
        return [phase](const VexholdProgressionData& cage) { return cage.Event().bIsSelected ? cage.EndOf(phase) : 0; };
    };
    plan(VEXHOLD_SELECTION_PHASE_START, "SELECTION_PHASE_START", -hours.SelectionPhaseStartPNTimerHrs, start);
    plan(VEXHOLD_SELECTION_PHASE_STARTED, "SELECTION_PHASE_STARTED", hours.SelectionPhaseStartedPNTimerHrs, start);
    plan(VEXHOLD_SELECTION_PHASE_END, "SELECTION_PHASE_END", -hours.SelectionPhaseEndPNTimerHrs, choice);
    plan(VEXHOLD_QUARTERFINAL_PHASE, "QUARTER_PHASE_END", -hours.QuaterFinalPhasePNTimerHrs, end(QuarterFinals));
    plan(VEXHOLD_SEMIFINAL_PHASE, "SEMI_PHASE_END", -hours.SemiFinalPhasePNTimerHrs, end(SemiFinals));
    plan(VEXHOLD_FINAL_PHASE, "FINAL_PHASE_END", -hours.FinalPhasePNTimerHrs, end(Finals));
    plan(VEXHOLD_RESULT_PHASE, "RESULT_PHASE_END", -hours.ResultPhasePNTimerHrs, end(Results));
}

/// Plans two notifications about the starter pack: after a day, and before the offer's last hour.
static void PlanStarterPack()
{
    for (LP_TYPE type : {LP_TYPE::STARTER_PACK_HALF_TIME, LP_TYPE::STARTER_PACK_LAST_DAY})
        // the player may have bought the pack, so earlier notifications are removed
        LocalPushNotificationManager::CancelNotification(type);
    const std::optional<OfferManager::RunTime> pack = OfferManager::Instance().GetStarterPackTime();
    if (!pack || pack->whole < day) return;
    LocalPushNotificationManager::Schedule(LP_TYPE::STARTER_PACK_HALF_TIME, day - pack->passed,
                                           "k_LOCAL_PUSH_STARTER_PACK1", "k_LOCAL_PUSH_STARTER_PACK_TITLE1");
    LocalPushNotificationManager::Schedule(LP_TYPE::STARTER_PACK_LAST_DAY, pack->whole - hour - pack->passed,
                                           "k_LOCAL_PUSH_STARTER_PACK2", "k_LOCAL_PUSH_STARTER_PACK_TITLE2");
}

void WholeGame::SetPushNotifications() const
{
    auto* notifications = Manager<LocalPushNotificationManager>();
    // does nothing before the player's data is loaded
    if (!notifications || !notifications->HasConfig() || !PlayerData::Exists()) return;
    const ModeSpecificEnergy& energy =
        PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(eEnergyMode::DEFAULT);
    LocalPushNotificationManager::Schedule(LP_TYPE::ENERGY_REFILL, SecondsUntilFull(energy), "k_LOCAL_PUSH_ENERGY");
    PlanIdleDays(*notifications);
    PlanStash(*PlayerData::Current().m_inventory);
    PlanDailyRewards();
    PlanTasksAndMessages();
    PlanRoadEnd();
    PlanDefendersFull();
    PlanCages();
    PlanStarterPack();
}
