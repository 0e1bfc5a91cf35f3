#include "player/calendars/QV_DailyReward.h"

#include "core/data/DataTable.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "services/logging/GameLog.h"

#include <memory>

using namespace QV_DailyRewards;

namespace {

constexpr std::array saves{&GameManager::m_DailyRewardSaveData_Month, &GameManager::m_DailyRewardSaveData_Week,
                           &GameManager::m_DailyRewardSaveData_Holiday, &GameManager::m_DailyRewardSaveData_Beginner};

QV_DailyRewardManager Load(size_t calendar)
{
    DataRecord<DailyRewardIndex> index("DailyRewards/DailyRewardIndex.txt");
    index.Load();
    const std::vector<std::string>& names = index->FileNames;
    std::string file = calendar < names.size() ? "DailyRewards/" + names[calendar] + ".txt" : "";
    DataRecord<QV_RewardData> rewards(file.c_str());
    if (!file.empty()) rewards.Load();
    QV_DailyRewardManager manager(*rewards, calendar == QV_DailyReward::Beginner);
    const GameManager* game = GameManager::m_instance;
    if (game && !manager.LoadString(game->*saves[calendar]))
        GameLog::Error("What was saved of a calendar makes no sense: " + file);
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

/// The month waits until the player knows the game.
static bool IsTooEarly(QV_DailyReward::Calendar calendar, const QV_DailyRewardManager& manager)
{
    return calendar == QV_DailyReward::Month && manager.ClaimedCount() == 0 &&
           GameManager::GetInstallDays() < RemoteSwitches::Get().MonthlyCalenderStartDelay;
}

std::optional<RewardItem> QV_DailyReward::ClaimReward(Calendar calendar, float factor)
{
    int64_t now = GameManager::TimeInSeconds();
    QV_DailyRewardManager& manager = m_managers[calendar];
    std::optional<RewardItem> reward = manager.CurrentReward(now);
    if (!reward || IsTooEarly(calendar, manager)) return std::nullopt;
    manager.ClaimReward(now);
    Keep(calendar);
    RewardAnalyser::ProcessRewardItem(*reward, factor, "REWARD_DAILY");
    return reward;
}
