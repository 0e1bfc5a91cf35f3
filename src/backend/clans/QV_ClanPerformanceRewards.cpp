#include "backend/clans/QV_ClanPerformanceRewards.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanRewardKey.h"
#include "backend/clans/ClanWrite.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "services/platform/Device.h"

#include <algorithm>

using Manager = QV_AsyncMultiplayer;

static constexpr std::string_view prefix = ClanRewardKey::prefix, separator = "|<|";

static std::string IdOf(const std::string& key) { return key.substr(prefix.size()); }

// --- One reward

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

// --- All rewards of the clan

void QV_ClanPerformanceRewards::Initialize(const std::string& clan_id)
{
    if (IsValid()) return;
    m_clanId = clan_id;
    const auto follow = [this](const std::shared_ptr<QV_Clan>& clan, const Texts& data, const std::string&) {
        OnClanSavedDataEvent(clan, data);
    };
    m_savedData.push_back(Manager::OnGetClanSavedDataSuccessEvent.Connect(follow));
    m_savedData.push_back(Manager::OnUpdateClanSavedDataSuccessEvent.Connect(follow));
}

void QV_ClanPerformanceRewards::Clear()
{
    m_savedData.clear();
    m_clanId.clear();
    m_changes = nullptr;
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
        const std::string key = ClanRewardKey::Of(reward.id);
        const bool isWaiting = m_changes && (m_changes->waiting.contains(key) || m_changes->underWay.contains(key));
        if (reward.id.empty() || GetReward(reward.id) || isWaiting || (bSyncToServer && reward.IsExpired())) continue;
        added.push_back(reward.id);
        if (!bSyncToServer) {
            rewards.push_back(reward);
            continue;
        }
        if (!m_changes) m_changes = std::make_shared<Changes>();
        m_changes->waiting[key] = reward.Pack();
    }
    if (added.empty()) return;
    if (bSyncToServer)
        Write();
    else if (!bSkipCallback)
        OnRewardsAdded(added, true, tag);
}

void QV_ClanPerformanceRewards::Update()
{
    constexpr int64_t pause = 10; // seconds between two requests that remove expired rewards
    const bool isBusy = m_changes || Manager::TimeInSeconds() - m_writtenOn < pause;
    if (!IsValid() || isBusy || !Manager::IsNetworkAvailable()) return;
    Changes changes;
    for (const QV_ClanReward& reward : rewards)
        if (reward.IsExpired()) changes.waiting[ClanRewardKey::Of(reward.id)] = "";
    if (changes.waiting.empty()) return;
    m_changes = std::make_shared<Changes>(std::move(changes));
    Write();
}

// --- Changes for all members

/// Asks for the lock, and then writes all changes that have come up until then. Later changes are written afterwards.
void QV_ClanPerformanceRewards::Write()
{
    if (!m_changes->underWay.empty()) return;
    m_changes->underWay = std::exchange(m_changes->waiting, {});
    std::vector<std::string> keys;
    for (const auto& [key, text] : m_changes->underWay) keys.push_back(key);
    const std::weak_ptr<Changes> known = m_changes; // null once the player has left the clan
    const auto merge = [known](const Texts&) {
        const std::shared_ptr<Changes> changes = known.lock();
        if (!changes) return Texts();
        for (const auto& [key, text] : std::exchange(changes->waiting, {})) changes->underWay[key] = text;
        return changes->underWay;
    };
    ClanWrite::Run(std::string(prefix), keys, merge, [this, known](bool isWritten) {
        if (!known.expired()) OnWritten(isWritten);
    });
}

void QV_ClanPerformanceRewards::OnWritten(bool isWritten)
{
    Ids added, expired;
    for (const auto& [key, text] : std::exchange(m_changes->underWay, {}))
        (text.empty() ? expired : added).push_back(IdOf(key));
    m_writtenOn = Manager::TimeInSeconds();
    m_changes->waiting.empty() ? m_changes.reset() : Write();
    // raised last, since a listener may make the player leave the clan
    if (isWritten && !expired.empty()) OnRewardExpired(expired);
    if (!added.empty()) OnRewardsAdded(added, isWritten, {});
}

void QV_ClanPerformanceRewards::OnClanSavedDataEvent(const std::shared_ptr<QV_Clan>& clan, const Texts& data)
{
    if (!clan || clan->id != m_clanId) return;
    bool hasChanged = false;
    for (const auto& [key, value] : data) {
        if (!key.starts_with(prefix) || value.empty() || GetReward(IdOf(key))) continue;
        rewards.push_back(QV_ClanReward::Load(value));
        rewards.back().id = IdOf(key);
        hasChanged = true;
    }
    hasChanged |= std::erase_if(rewards, [&](const QV_ClanReward& reward) {
                      const auto kept = data.find(ClanRewardKey::Of(reward.id));
                      return kept == data.end() || kept->second.empty();
                  }) > 0;
    if (hasChanged) OnRefreshRewards();
}
