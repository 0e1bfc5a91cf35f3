#include "player/rewards/PendingRewards.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "core/data/PackedText.h"
#include "engine/base/Contains.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/rewards/AllianceBoostItem.h"
#include "player/save/PlayerSaveData.h"
#include "services/platform/Device.h"
#include "services/remotedata/PluginsManager.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;

static constexpr std::string_view pendingFieldEnd = "`!`";

bool PendingReward::IsOverBy(int64_t time) const { return expiryTimestamp >= 1 && expiryTimestamp < time; }
bool PendingReward::IsExpired() const { return IsOverBy(GameManager::TimeInSeconds()); }

void PendingReward::Pack(PackedText& f)
{
    f(id);
    f.Part([this] { return itemInfo.Pack(); }, [this](const std::string& text) { return itemInfo.Load(text); });
    f(timestamp, 0);
    f(expiryTimestamp, 0);
    f(source);
    f(data);
    f.SkipField(); // the text ends with a separator, so an empty field follows
}

PendingRewards::PendingRewards()
{
    m_listening.push_back(
        QV_ClanPerformanceRewards::OnRewardsAdded.Connect([this](const auto& ids, bool isDone, const auto&) {
            for (const std::string& id : ids)
                if (isDone) RemoveReward(id);
        }));
}

PendingRewards& PendingRewards::Current()
{
    if (auto* pending = GameManager::Manager<PendingRewards>()) return *pending;
    static PendingRewards& nobody = *new PendingRewards;
    nobody.m_Rewards.clear();
    return nobody;
}

static bool CanWait() { return PluginsManager::GetVariableValue("ENABLE_PENDING_REWARDS") != "0"; }

// --- One reward

const PendingReward* PendingRewards::GetReward(const std::string& id) const
{
    const auto found = std::ranges::find(m_Rewards, id, &PendingReward::id);
    return found == m_Rewards.end() ? nullptr : &*found;
}

void PendingRewards::AddReward(PendingReward reward)
{
    if (!CanWait() || reward.id.empty() || reward.IsExpired()) return;
    if (const PendingReward* known = GetReward(reward.id)) {
        if (!known->IsExpired()) return;
        RemoveReward(reward.id);
    }
    m_Rewards.push_back(std::move(reward));
    PlayerSaveData::MarkDirty(eSave::PENDING_REWARDS);
}

void PendingRewards::RemoveReward(const std::string& id)
{
    if (std::erase_if(m_Rewards, [&](const PendingReward& reward) { return reward.id == id; }) > 0)
        PlayerSaveData::MarkDirty(eSave::PENDING_REWARDS);
}

// --- Rewards for the player's alliance

bool PendingRewards::AddAlliancePointMultipliers(int count, const std::string& source)
{
    const std::shared_ptr<QV_Clan> clan = Backend::PlayersClan();
    if (!clan) return false;
    const auto* kind = ItemTables::Current().m_AlliancePointMultiplierCollection.Find(
        &AlliancePointMultiplierItem::m_eAlliancePointMultiplierItemType, 0);
    const int64_t now = GameManager::TimeInSeconds();
    std::vector<PendingReward> rewards;
    for (int i = 0; i < count; ++i)
        rewards.push_back({.id = Device::NewId(),
                           .itemInfo = ItemInfo::Of(eItemCategory::ALLIANCE_POINT_MULTIPLIER, 0, -1, 1),
                           .timestamp = now,
                           .expiryTimestamp = now + (kind ? kind->m_InventoryExpiryTimeValue : 0),
                           .source = source,
                           .data = clan->id});
    for (const PendingReward& reward : rewards) AddReward(reward);
    Share(*clan, rewards);
    return true;
}

void PendingRewards::Share(QV_Clan& clan, const std::vector<PendingReward>& rewards)
{
    std::vector<QV_ClanReward> shared;
    for (const PendingReward& reward : rewards) {
        AllianceBoostItem boost;
        boost.m_ID = reward.id;
        boost.m_EndTimeStamp = reward.expiryTimestamp;
        boost.m_UserName = Backend::userName;
        boost.m_DisplayName = Backend::Instance()->player->name;
        shared.push_back(
            QV_ClanReward::Create(reward.id, boost.Pack(), AllianceBoostItem::RewardType(), reward.expiryTimestamp));
    }
    clan.rewards.AddRewards(shared, true, false, {});
}

void PendingRewards::ClaimRewards()
{
    const std::shared_ptr<QV_Clan> clan = Backend::PlayersClan();
    if (m_Rewards.empty() || !Backend::IsNetworkAvailable() || !Backend::IsInitialized() || !CanWait()) return;
    const std::vector<AllianceBoostItem> running =
        clan ? AllianceBoostItem::Of(*clan) : std::vector<AllianceBoostItem>();
    const auto isThere = [&](const PendingReward& reward) {
        return clan->rewards.GetReward(reward.id) ||
               std::ranges::find(running, reward.id, &AllianceBoostItem::m_ID) != running.end();
    };
    std::vector<PendingReward> due;
    std::vector<std::string> over;
    for (const PendingReward& reward : m_Rewards) {
        if (reward.IsExpired())
            over.push_back(reward.id);
        else if (reward.itemInfo.Item == eItemCategory::ALLIANCE_POINT_MULTIPLIER)
            !clan || reward.data != clan->id || isThere(reward) ? over.push_back(reward.id) : due.push_back(reward);
    }
    for (const std::string& id : over) RemoveReward(id);
    if (!due.empty()) Share(*clan, due);
}

// --- Saves

Json PendingRewards::Pack() const
{
    Json saved = Json::Object();
    for (const PendingReward& reward : m_Rewards)
        if (!reward.IsOverBy(GameManager::LastDayOfPlay()) && CanWait())
            saved.Set(std::to_string(saved.Count()), PackedText::Write(pendingFieldEnd, reward));
    return saved;
}

bool PendingRewards::Load(const Json& saved)
{
    m_Rewards.clear();
    bool isSound = saved.IsObject();
    for (const auto& [place, text] : saved.AllMembers()) {
        PendingReward reward;
        isSound &= text.IsText() && PackedText::Read(text.Text(), pendingFieldEnd, reward);
        if (!reward.id.empty()) m_Rewards.push_back(std::move(reward));
    }
    return isSound;
}
