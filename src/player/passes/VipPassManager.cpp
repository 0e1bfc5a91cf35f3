#include "player/passes/VipPassManager.h"

#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/profile/PlayerProfileData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"

using enum eSubscriptionVipPassType;

static constexpr const char* passEnd = "72;";
static constexpr const char* passSep = "66;";

static const SubscriptionVipPass* RecordOf(eSubscriptionVipPassType type)
{
    return ItemTables::Current().m_subscriptionVipPassCollection.Find(&SubscriptionVipPass::m_eSubscriptionVipPassType,
                                                                      type);
}

// --- The pass

Color VipPassManager::ColorOf(eSubscriptionVipPassType pass)
{
    switch (ExtendedToNormal(pass)) {
    case VIP_PASS_BASIC:
        return Color{1.0f, 0.5f, 0.46f};
    case VIP_PASS_PLUS:
        return Color{0.67f, 0.8f, 1.0f};
    case VIP_PASS_PREMIUM:
        return Color{1.0f, 0.96f, 0.19f};
    default:
        return Color();
    }
}

/// Sets the player's pass, and writes it to the public profile, where other players see it.
void VipPassManager::SetPass(eSubscriptionVipPassType type, int64_t endTime)
{
    bool isOther = type != m_type;
    m_type = type;
    m_endTime = endTime;
    auto* profile = GameManager::Manager<PlayerProfileData>();
    if (profile && (profile->VipPassType != static_cast<int>(type) || profile->VipPassExpireTime != endTime)) {
        profile->VipPassType = static_cast<int>(type);
        profile->VipPassExpireTime = endTime;
        PlayerSaveData::RefreshProfile();
    }
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    if (isOther) OnVipPassStateChangedEvent(type);
}

bool VipPassManager::AllotSubscriptionVipPass(eSubscriptionVipPassType type)
{
    const SubscriptionVipPass* record = RecordOf(type);
    const SavedSubscription* bought = record ? PlayerProgressionData::Subscription(record->m_OfferId) : nullptr;
    if (!bought || !bought->IsStoreSubscriptionValid) return false;
    SetPass(type, bought->storeSubscriptionExpTime);
    m_calendar.RestartCalendar();
    return true;
}

void VipPassManager::UpdateVipPass(const SavedSubscription& subscription)
{
    const SubscriptionVipPass* record = ItemTables::Current().m_subscriptionVipPassCollection.Find(
        &SubscriptionVipPass::m_OfferId, subscription.productId);
    SetPass(record ? record->m_eSubscriptionVipPassType : NONE, subscription.storeSubscriptionExpTime);
}

void VipPassManager::ExpireSubscriptionVipPass()
{
    if (m_endTime != -1) SetPass(NONE, -1);
}

bool VipPassManager::CheckSubscriptionVipPass() const
{
    if (m_endTime >= GameManager::TimeInSeconds()) return true;
    const SubscriptionVipPass* record = RecordOf(m_type);
    return record && PlayerProgressionData::Subscription(record->m_OfferId);
}

// --- Benefits

const VipPerks& VipPassManager::Perks() const
{
    static const VipPerks none;
    // once its time is over, the pass rests until the device's store has renewed it
    const bool isOver = m_endTime < GameManager::TimeInSeconds();
    if (m_type == NONE || m_type == MAX || isOver) return none;
    const VipPerks* perks = ItemTables::Current().m_VipPerksDataCollection.Find(&VipPerks::m_eVipPassType, m_type);
    return perks ? *perks : none;
}
float VipPassManager::GetCashPayoutMultiplier() const { return Perks().m_CashPayoutMultiplier; }
float VipPassManager::GetHustlePayoutMultiplier() const { return Perks().m_HustlePayoutMultiplier; }
float VipPassManager::GetVipPointsPayoutMultiplier() const
{
    return Perks().m_eVipPassType == NONE ? 0.0f : Perks().m_VipPointsPayoutMultiplier;
}

// --- Points and stages

static const VipPointStageData* StageOf(int stage)
{
    return ItemTables::Current().m_VipPointsStages.Find(&VipPointStageData::VipStage, stage);
}

int64_t VipPassManager::GetNextVipPoints() const
{
    const VipPointStageData* stage = StageOf(m_stage);
    return stage ? stage->ReqVipPoints : m_points;
}
float VipPassManager::GetCurrentVipStageFactor() const
{
    int64_t next = GetNextVipPoints();
    return next > 0 ? static_cast<float>(m_points) / static_cast<float>(next) : 1.0f;
}
bool VipPassManager::IsNextStageAvailable() const { return StageOf(m_stage) != nullptr; }
int64_t VipPassManager::GetVipPointsLimit(int stage) const
{
    const VipPointStageData* record = StageOf(stage);
    return record ? record->ReqVipPoints : 0;
}

std::vector<RewardItem> VipPassManager::AddVipPoints(int amount)
{
    std::vector<RewardItem> rewards;
    if (Perks().m_eVipPassType == NONE || amount < 1) return rewards;
    if (previousVipStageLevel < 0) CacheXpStageUp();
    m_points += amount;
    m_totalPoints += amount;
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    if (!IsNextStageAvailable()) return rewards;
    for (const VipPointStageData* stage = StageOf(m_stage); stage && m_points >= stage->ReqVipPoints;
         stage = StageOf(++m_stage)) {
        m_points -= stage->ReqVipPoints;
        rewards.insert(rewards.end(), stage->StageLevelUpRewards.begin(), stage->StageLevelUpRewards.end());
    }
    cachedVipStageRewards.insert(cachedVipStageRewards.end(), rewards.begin(), rewards.end());
    OnVIPStagePointChangeEvent();
    if (GameManager* game = GameManager::m_instance)
        game->UpdateProgression(eItemCategory::XP, 0, static_cast<float>(amount));
    return rewards;
}

void VipPassManager::CacheXpStageUp()
{
    previousVipStageLevel = m_stage;
    previousVipPoints = m_points;
    cachedVipStageRewards.clear();
}

// --- The pass's calendar

bool VipPassManager::HasCalendar() const { return Perks().m_VipLoginCalendar; }

std::optional<RewardItem> VipPassManager::GetTodaysReward()
{
    if (!HasCalendar()) return std::nullopt;
    m_calendar.RestartCalendar();
    const auto& rewards = ItemTables::Current().m_vipCalendar->m_vipCalendarData.m_listReward;
    auto day = static_cast<size_t>(m_calendar.m_RewardDay);
    if (!m_calendar.CanCollectTodaysReward() || day >= rewards.size()) return std::nullopt;
    return rewards[day].item;
}

std::optional<RewardItem> VipPassManager::ClaimTodaysReward()
{
    const std::optional<RewardItem> reward = GetTodaysReward();
    if (!reward) return std::nullopt;
    const int day = m_calendar.m_RewardDay + 1;
    // the reward's unique key consists of the player's progress and the time of the last claim
    const std::string key = m_calendar.Pack();
    m_calendar.SetRewardCollected();
    if (!RewardLedger::Current().PayNext("calendar VIP/", key, {*reward}, "VIP_Calender_Reward")) return std::nullopt;
    Reports::Record("OnDailyReward", {{"calendar", "VIP_" + EnumText(m_type)}, {"reward", *reward}, {"day", day}});
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    return reward;
}

// --- Saves

void VipPassManager::Pack(PackedText& f)
{
    f(m_points, 0);
    f(m_totalPoints, 0);
    f(m_stage, 0);
    f.Part([this] { return Text::Format("{0}{2}{1}{2}", static_cast<int>(m_type), m_endTime, passSep); },
           [this](const std::string& text) {
               PackedText pass(text, passSep);
               pass(m_type, NONE);
               pass(m_endTime, -1);
               return pass.IsSound();
           });
    f.Part([this] { return m_calendar.Pack(); }, [this](const std::string& text) { return m_calendar.Load(text); });
}
std::string VipPassManager::Pack() const { return PackedText::Write(passEnd, *this) + passEnd; }
bool VipPassManager::LoadData(const std::string& text)
{
    return text.empty() || PackedText::Read(text, passEnd, *this);
}
