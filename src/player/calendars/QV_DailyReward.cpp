#include "player/calendars/QV_DailyReward.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/balancing/GameVariables.h"
#include "core/data/DataTable.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"
#include "services/logging/GameLog.h"

#include <memory>

using namespace QV_DailyRewards;

namespace {

constexpr std::array saves{&GameManager::m_DailyRewardSaveData_Month, &GameManager::m_DailyRewardSaveData_Week,
                           &GameManager::m_DailyRewardSaveData_Holiday, &GameManager::m_DailyRewardSaveData_Beginner};

constexpr std::array groups{&DAILY_REWARD_COHORT::Month, &DAILY_REWARD_COHORT::Week, &DAILY_REWARD_COHORT::Holiday,
                            &DAILY_REWARD_COHORT::Beginner};

bool IsIn(const COHORT_DATA& group, int level, double spent)
{
    constexpr int neverPaid = 1, paid = 2;
    if (level < group.LevelMin || (group.LevelMax >= 0 && level > group.LevelMax)) return false;
    if (group.PlayerSpenderType == neverPaid) return spent <= 0.0;
    if (group.PlayerSpenderType != paid) return true;
    return spent > group.SpendingMin && (group.SpendingMax == 0 || spent <= group.SpendingMax);
}

/// Returns the name of the calendar's file for the group to which the player belongs by level and by money spent; empty
/// if there is none.
std::string GetCohortedRewardSOName(size_t calendar)
{
    double spent = PlayerData::Current().m_totalAmountSpent;
    for (const COHORT_DATA& group : GameVariables::Instance().DailyRewardCohort.*groups[calendar])
        if (IsIn(group, PlayerData::Level(), spent) && !group.RewardDataFileName.empty())
            return group.RewardDataFileName;
    return {};
}

std::string UsualName(size_t calendar)
{
    DataRecord<DailyRewardIndex> index("DailyRewards/DailyRewardIndex.txt");
    index.Load();
    return calendar < index->FileNames.size() ? index->FileNames[calendar] : "";
}

/// Reads a calendar from its file; empty if there is no such file.
QV_RewardData Read(const std::string& name)
{
    const std::string file = "DailyRewards/" + name + ".txt";
    DataRecord<QV_RewardData> rewards(file.c_str());
    if (!name.empty()) rewards.Load();
    return *rewards;
}

QV_DailyRewardManager Load(size_t calendar)
{
    const GameManager* game = GameManager::m_instance;
    const std::string save = game ? game->*saves[calendar] : "";
    std::string group =
        QV_DailyRewardManager::GroupIn(save, GameManager::TimeInSeconds()).value_or(GetCohortedRewardSOName(calendar));
    QV_RewardData rewards = Read(group);
    if (rewards.DailyRewardSetDataCollection.empty()) {
        group.clear();
        rewards = Read(UsualName(calendar));
    }
    QV_DailyRewardManager manager(std::move(rewards), calendar == QV_DailyReward::Beginner, std::move(group));
    if (!manager.LoadString(save))
        GameLog::Error("What was saved of a calendar makes no sense: " + UsualName(calendar));
    return manager;
}

std::unique_ptr<QV_DailyReward>& Instance()
{
    static auto& instance = *new std::unique_ptr<QV_DailyReward>;
    return instance;
}

}

QV_DailyReward::QV_DailyReward() : m_managers{Load(Month), Load(Week), Load(Holiday), Load(Beginner)} {}

QV_DailyReward& QV_DailyReward::Current()
{
    if (!Instance()) Instance().reset(new QV_DailyReward);
    return *Instance();
}
void QV_DailyReward::Reload() { Instance() = nullptr; }

static std::string KeysOf(QV_DailyReward::Calendar calendar)
{
    return Text::Format("calendar {0}/", static_cast<int>(calendar));
}

void QV_DailyReward::Keep(Calendar calendar)
{
    if (GameManager* game = GameManager::m_instance) game->*saves[calendar] = m_managers[calendar].SaveString();
    PlayerSaveData::MarkDirty(eSave::DAILY_REWARD);
}

void QV_DailyReward::SetBeginnerDailyReward()
{
    m_managers[Beginner].Begin(GameManager::TimeInSeconds());
    Keep(Beginner);
}

/// Whether the calendar must wait. The monthly one only begins some days after the game's installation.
static bool IsTooEarly(QV_DailyReward::Calendar calendar, const QV_DailyRewardManager& manager)
{
    return calendar == QV_DailyReward::Month && manager.ClaimedCount() == 0 &&
           GameManager::GetInstallDays() < RemoteSwitches::Get().MonthlyCalenderStartDelay;
}

QV_DailyRewardManager& QV_DailyReward::Get(Calendar calendar)
{
    QV_DailyRewardManager& manager = m_managers[calendar];
    // called only because it updates the calendar to the current time
    manager.RewardsList(GameManager::TimeInSeconds());
    if (QV_AsyncMultiplayer::IsTimerInitialized()) manager.TrustClock();
    if (manager.TakeSaveRequest()) {
        Keep(calendar);
        // rewards that were claimed while the clock was wrong don't count
        RewardLedger::Current().Forget(KeysOf(calendar));
    }
    return manager;
}

bool QV_DailyReward::HasStarted(Calendar calendar)
{
    QV_DailyRewardManager& manager = Get(calendar);
    return !manager.RewardsList(GameManager::TimeInSeconds()).empty() && !IsTooEarly(calendar, manager);
}

std::optional<RewardItem> QV_DailyReward::CurrentReward(Calendar calendar)
{
    QV_DailyRewardManager& manager = Get(calendar);
    return IsTooEarly(calendar, manager) ? std::nullopt : manager.CurrentReward(GameManager::TimeInSeconds());
}

static void ReportClaim(const QV_DailyRewardManager& manager, bool isBeginner, int day, const RewardItem& reward)
{
    Reports::Record("OnDailyReward", {{"calendar", manager.Config().RewardTitle}, {"reward", reward}, {"day", day}});
    if (isBeginner) Reports::Record("BeginnerCalenderClaimed", {{"day", day}, {"reward", reward}});
}

std::optional<RewardItem> QV_DailyReward::ClaimReward(Calendar calendar)
{
    const std::optional<RewardItem> reward = CurrentReward(calendar);
    if (!reward) return std::nullopt;
    QV_DailyRewardManager& manager = m_managers[calendar];
    // the day of the reward; computed before the claim, since the count starts again once the calendar's last reward is
    // claimed
    const int day = manager.ClaimedCount() + 1;
    const std::string key = manager.KeyOfNext();
    manager.ClaimReward(GameManager::TimeInSeconds());
    Keep(calendar);
    if (!RewardLedger::Current().PayNext(KeysOf(calendar), key, {*reward}, "REWARD_DAILY")) return std::nullopt;
    ReportClaim(manager, calendar == Beginner, day, *reward);
    return reward;
}
