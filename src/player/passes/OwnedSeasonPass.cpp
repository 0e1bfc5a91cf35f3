#include "player/passes/OwnedSeasonPass.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"

#include <algorithm>

static bool IsLevelTooLow() { return PlayerData::Level() < GameVariables::Instance().PvEEventUnlockLevel; }

const SeasonPass* OwnedSeasonPass::GetActiveSeasonPass() { return IsLevelTooLow() ? nullptr : Running(); }

const SeasonPass* OwnedSeasonPass::Running()
{
    for (const SeasonPass& pass : ItemTables::Current().m_SeasonPassCollection)
        if (pass.GetValid(GameManager::TimeInSeconds())) return &pass;
    return nullptr;
}

bool OwnedSeasonPass::GetSubscriptionKravixPassActive(eSubscriptionKravixPassType pass)
{
    if (IsLevelTooLow()) return false;
    return std::ranges::any_of(
        ItemTables::Current().m_subscriptionKravixPassCollection, [&](const SubscriptionKravixPass& it) {
            eSubscriptionKravixPassType type = it.m_eSubscriptionKravixPassType;
            return it.m_isActive && (type == pass || type == eSubscriptionKravixPassType::SUBSCRIPTION_PASS_2);
        });
}

bool OwnedSeasonPass::IsSubscriptionSeasonPassActive(int64_t now) const
{
    if (m_SubscriptionEndTime >= now) return true;
    for (const SubscriptionKravixPass& pass : ItemTables::Current().m_subscriptionKravixPassCollection) {
        const SavedSubscription* subscription = PlayerProgressionData::Subscription(pass.m_OfferId);
        if (subscription && subscription->IsStoreSubscriptionValid) return true;
    }
    return false;
}

int64_t OwnedSeasonPass::LastsUntil() const
{
    const int64_t season = m_eSeasonPassType == eSeasonPassType::NONE ? 0 : m_EndTime;
    return std::max({int64_t{0}, season, m_SubscriptionEndTime});
}

void OwnedSeasonPass::Take(const SeasonPass& pass)
{
    m_eSeasonPassType = pass.m_eSeasonPassCollectionType;
    m_StartTime = pass.m_StartTime;
    m_EndTime = pass.m_EndTime;
    m_NameKey = pass.m_NameKey;
    m_PassUniqueID = pass.m_PassUniqueID;
}

void OwnedSeasonPass::Pack(PackedText& f)
{
    f(m_eSeasonPassType);
    f(m_StartTime);
    f(m_EndTime);
    f(m_NameKey);
    f(m_PassUniqueID);
    f(m_SubscriptionEndTime);
}
std::string OwnedSeasonPass::Pack() const { return PackedText::Write("|", *this); }
bool OwnedSeasonPass::Load(const std::string& text) { return text.empty() || PackedText::Read(text, "|", *this); }
