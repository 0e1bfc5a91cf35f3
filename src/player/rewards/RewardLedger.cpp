#include "player/rewards/RewardLedger.h"

#include "core/data/PackedText.h"
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "services/logging/GameLog.h"
#include "services/platform/Device.h"

#include <algorithm>

RewardLedger& RewardLedger::Current()
{
    if (auto* ledger = GameManager::Manager<RewardLedger>()) return *ledger;
    static RewardLedger& nobodys = *new RewardLedger;
    nobodys.m_paid.clear();
    return nobodys;
}

std::vector<RewardLedger::Prize> RewardLedger::Unpaid(const std::vector<Prize>& prizes) const
{
    std::vector<Prize> unpaid;
    for (const Prize& prize : prizes)
        if (!IsPaid(prize.key) && std::ranges::find(unpaid, prize.key, &Prize::key) == unpaid.end())
            unpaid.push_back(prize);
    return unpaid;
}

static RewardLedger::Rewards AllOf(const std::vector<RewardLedger::Prize>& prizes)
{
    RewardLedger::Rewards all;
    for (const RewardLedger::Prize& prize : prizes) all.insert(all.end(), prize.rewards.begin(), prize.rewards.end());
    return all;
}

/// Pays the rewards, but notes their keys first, since giving a reward may lead back here. Both are saved in the same
/// write.
RewardLedger::Rewards RewardLedger::PayOnce(const std::vector<Prize>& prizes, const std::string& source)
{
    const std::vector<Prize> due = Unpaid(prizes);
    for (const Prize& prize : due) MarkAsPaid(prize.key);
    Rewards paid = AllOf(due);
    RewardAnalyser::ProcessRewardList(paid, 1.0f, source);
    if (!due.empty()) PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    return paid;
}

RewardLedger::Rewards RewardLedger::PayOnce(const std::vector<Prize>& prizes, const Letter& letter)
{
    const std::vector<Prize> due = Unpaid(prizes);
    Rewards paid = AllOf(due);
    if (!RewardAnalyser::AddRewardToInbox(paid, letter.write, letter.id, letter.until)) return {};
    for (const Prize& prize : due) MarkAsPaid(prize.key);
    return paid;
}

bool RewardLedger::PayOnce(const std::string& key, const Rewards& rewards, const std::string& source)
{
    if (IsPaid(key)) return false;
    PayOnce({{key, rewards}}, source);
    return true;
}

bool RewardLedger::PayOnce(const std::string& key, const Rewards& rewards, const Letter& letter)
{
    return !PayOnce({{key, rewards}}, letter).empty();
}

bool RewardLedger::PayNext(const std::string& beginning, const std::string& key, const Rewards& rewards,
                           const std::string& source)
{
    if (IsPaid(beginning + key)) return false;
    Forget(beginning);
    return PayOnce(beginning + key, rewards, source);
}

void RewardLedger::MarkAsPaid(const std::string& key, const std::string& what)
{
    if (IsPaid(key) && (what.empty() || m_paid[key] == what)) return;
    m_paid[key] = what;
    PlayerSaveData::MarkDirty(eSave::PENDING_REWARDS);
}

std::map<std::string, std::string> RewardLedger::PaidUnder(const std::string& beginning) const
{
    std::map<std::string, std::string> paid;
    for (auto it = m_paid.lower_bound(beginning); it != m_paid.end() && it->first.starts_with(beginning); ++it)
        paid.emplace(it->first.substr(beginning.size()), it->second);
    return paid;
}

void RewardLedger::Forget(const std::string& key)
{
    const auto isMeant = [&](const std::string& paid) {
        return key.ends_with('/') ? paid.starts_with(key) : paid == key;
    };
    const auto first = m_paid.lower_bound(key);
    auto last = first;
    while (last != m_paid.end() && isMeant(last->first)) ++last;
    if (first == last) return;
    m_paid.erase(first, last);
    PlayerSaveData::MarkDirty(eSave::PENDING_REWARDS);
}

// --- Saves

void RewardLedger::PackPaid(PackedText& f, const std::string& key)
{
    bool isPaid = Current().IsPaid(key);
    f.Flag(isPaid);
    if (f.IsReading() && isPaid) Current().MarkAsPaid(key);
}

Json RewardLedger::Pack() const { return Json::Members(m_paid.begin(), m_paid.end()); }

// the key that stands in a ledger until the server's copy of the save has replaced the lost one
static constexpr const char* lost = "lost";

bool RewardLedger::IsLost() const { return IsPaid(lost); }
bool RewardLedger::IsLostSince(int64_t time) const
{
    const auto loss = m_paid.find(lost);
    return loss != m_paid.end() && time < Text::ToInt64(loss->second).value_or(0);
}

bool RewardLedger::IsLostIn(const Json& ledger, const std::string& version)
{
    constexpr const char* first = "26.365.1731"; // the first version with a ledger
    return ledger.IsNull() ? Device::VersionCode(version) >= Device::VersionCode(first) : ledger.Has(lost);
}

bool RewardLedger::Load(const Json& saved)
{
    m_paid.clear();
    if (saved.IsNull()) {
        GameLog::Warn("The save has lost its list of paid rewards: all that was reached counts as paid");
        MarkAsPaid(lost, std::to_string(DateTime::UtcNow().UnixMilliseconds()));
        return true;
    }
    for (const auto& [key, what] : saved.AllMembers()) m_paid[key] = what.Text();
    return saved.IsObject();
}
