#include "backend/clans/QV_ClanPerformanceRewards.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "services/platform/Device.h"

#include <algorithm>

using Manager = QV_AsyncMultiplayer;

static constexpr std::string_view prefix = "PERFRWD::", separator = "|<|";
static constexpr const char *newOne = "PERFRWD::New::",
                            *newOnes = "PERFRWD::NewMultiple::", // locks
                                *expiredOnes = "PERFRWD::Expired::";

static std::string KeyOf(const std::string& rwd_id) { return std::string(prefix) + rwd_id; }

// --- One of them

QV_ClanReward QV_ClanReward::Create(const std::string& unique_id, const std::string& data, const std::string& rwd_type,
                                    int64_t expiryTimestamp)
{
    return {.id = unique_id.empty() ? Device::NewId() : unique_id,
            .type = rwd_type,
            .customData = data,
            .expireOn = expiryTimestamp};
}

std::string QV_ClanReward::Pack() const
{
    std::string packed;
    for (const std::string& part : {id, std::to_string(expireOn), customData, type}) packed.append(part) += separator;
    return packed;
}

QV_ClanReward QV_ClanReward::Load(const std::string& data)
{
    std::vector<std::string> parts = Text::Split(data, separator);
    parts.resize(4);
    return {.id = parts[0], .type = parts[3], .customData = parts[2], .expireOn = Text::ToInt64(parts[1]).value_or(0)};
}

bool QV_ClanReward::IsExpired() const { return TimeRemaining() < 0; }

int64_t QV_ClanReward::TimeRemaining() const
{
    return expireOn < 1 || !Manager::IsTimerInitialized() ? 0 : expireOn - Manager::TimeInSeconds();
}

// --- All that the clan has

void QV_ClanPerformanceRewards::Initialize(const std::string& clan_id)
{
    if (IsValid()) return;
    m_clanId = clan_id;
    const auto follow = [this](const auto&... told) { OnClanSavedDataEvent(told...); };
    m_savedData.push_back(Manager::OnGetClanSavedDataSuccessEvent.Connect(follow));
    m_savedData.push_back(Manager::OnUpdateClanSavedDataSuccessEvent.Connect(follow));
}

void QV_ClanPerformanceRewards::Clear()
{
    m_savedData.clear();
    m_round.clear();
    m_clanId.clear();
    busyKey.clear();
    tempRewardIds.clear();
    tempData.clear();
    rewards.clear();
}

const QV_ClanReward* QV_ClanPerformanceRewards::GetReward(const std::string& rwd_id) const
{
    const auto reward = std::ranges::find(rewards, rwd_id, &QV_ClanReward::id);
    return reward == rewards.end() ? nullptr : &*reward;
}

std::vector<QV_ClanReward> QV_ClanPerformanceRewards::GetRewards(const std::string& rwd_type,
                                                                 const std::string& rwd_prefix) const
{
    std::vector<QV_ClanReward> found;
    std::ranges::copy_if(rewards, std::back_inserter(found), [&](const QV_ClanReward& reward) {
        return reward.type == rwd_type && reward.id.starts_with(rwd_prefix);
    });
    return found;
}

void QV_ClanPerformanceRewards::AddRewards(const std::vector<QV_ClanReward>& rwds, bool bSyncToServer,
                                           bool bSkipCallback, const std::string& tag)
{
    if (!IsValid() || (bSyncToServer && !Manager::IsNetworkAvailable())) return;
    Ids added;
    for (const QV_ClanReward& reward : rwds) {
        const std::string key = KeyOf(reward.id);
        if (reward.id.empty() || GetReward(reward.id) || tempData.contains(key)) continue;
        if (bSyncToServer && reward.IsExpired()) continue;
        added.push_back(reward.id);
        if (bSyncToServer)
            tempData[key] = reward.Pack();
        else
            rewards.push_back(reward);
    }
    if (added.empty()) return;
    if (!bSyncToServer) {
        if (!bSkipCallback) OnRewardsAdded(added, true, tag);
        return;
    }
    // What is under way already is written together with them.
    tempRewardIds.insert(tempRewardIds.end(), added.begin(), added.end());
    WriteUnder(tempRewardIds.size() == 1 ? newOne + added.front() : newOnes);
}

void QV_ClanPerformanceRewards::Update()
{
    constexpr int64_t longestRound = 100, pause = 10; // seconds
    if (!IsValid()) return;
    const int64_t since = Manager::TimeInSeconds() - busyTimestamp;
    if (!busyKey.empty() && since > longestRound) OnFailed(busyKey);
    if (!busyKey.empty() || since < pause || !Manager::IsNetworkAvailable()) return;
    for (const QV_ClanReward& reward : rewards)
        if (reward.IsExpired()) tempData[KeyOf(reward.id)] = "";
    if (!tempData.empty()) WriteUnder(expiredOnes);
}

// --- Changes for all members

void QV_ClanPerformanceRewards::WriteUnder(const std::string& key)
{
    Manager* backend = Manager::Instance();
    if (!backend) return;
    ReleaseLock();
    busyKey = key;
    busyTimestamp = Manager::TimeInSeconds();
    const auto fail = [this](const auto&... told) { OnFailed(std::get<sizeof...(told) - 1>(std::tie(told...))); };
    m_round.push_back(Manager::OnAcquireClanLockSuccessEvent.Connect(
        [this, backend](const QV_ClanLock*, const std::string& locked, const std::string&) {
            if (locked == busyKey) backend->UpdateClanSavedData(tempData, busyKey);
        }));
    m_round.push_back(Manager::OnAcquireClanLockFailureEvent.Connect(fail));
    m_round.push_back(Manager::OnUpdateClanSavedDataFailureEvent.Connect(fail));
    m_round.push_back(Manager::OnNetworkFailureEvent.Connect(fail));
    m_round.push_back(Manager::OnServerErrorEvent.Connect(fail));
    constexpr int64_t seconds = 60;
    backend->AcquireLock(std::string(key), seconds, key);
}

void QV_ClanPerformanceRewards::ReleaseLock()
{
    if (busyKey.empty()) return;
    m_round.clear();
    const std::string key = std::exchange(busyKey, {});
    if (Manager::IsNetworkAvailable()) Manager::Instance()->ReleaseLock(key, false, key);
}

void QV_ClanPerformanceRewards::OnFailed(const std::string& tag)
{
    if (busyKey.empty() || tag != busyKey) return;
    const Ids failed = std::exchange(tempRewardIds, {});
    tempData.clear();
    ReleaseLock();
    if (!failed.empty()) OnRewardsAdded(failed, false, {});
}

void QV_ClanPerformanceRewards::OnClanSavedDataEvent(const std::shared_ptr<QV_Clan>& clan, const Texts& data,
                                                     const std::string& tag)
{
    if (!clan || clan->id != m_clanId) return;
    const bool isOwn = !busyKey.empty() && tag == busyKey;
    Ids added, expired;
    bool hasChanged = false;
    for (const auto& [key, value] : data) {
        if (!key.starts_with(prefix) || value.empty() || GetReward(key.substr(prefix.size()))) continue;
        rewards.push_back(QV_ClanReward::Load(value));
        rewards.back().id = key.substr(prefix.size());
        hasChanged = true;
    }
    std::erase_if(rewards, [&](const QV_ClanReward& reward) {
        const auto kept = data.find(KeyOf(reward.id));
        if (kept != data.end() && !kept->second.empty()) return false;
        if (isOwn && reward.IsExpired()) expired.push_back(reward.id);
        return hasChanged = true;
    });
    // Whoever hears of it may leave the clan.
    if (isOwn) {
        added = std::exchange(tempRewardIds, {});
        tempData.clear();
        ReleaseLock();
    }
    if (!expired.empty()) OnRewardExpired(expired);
    if (!added.empty()) OnRewardsAdded(added, true, {});
    if (hasChanged) OnRefreshRewards();
}
