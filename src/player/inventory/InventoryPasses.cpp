// How passes affect the inventory: its limits, and the rerolls that come with a season pass. With a reroll, the player
// exchanges the prizes of a loot case for others.
#include "core/balancing/GameVariables.h"
#include "engine/base/Rounding.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/PlayerSaveData.h"

static int64_t Now() { return GameManager::TimeInSeconds(); }

int PlayerInventory::GetSeasonPassInventoryMaxCount(int limit)
{
    if (!PlayerData::HasSeasonPass()) return limit;
    float increase = GameVariables::Instance().m_SeasonPassVariable.m_InventoryIncreasePercentage;
    return RoundDown((1.0f + increase) * static_cast<float>(limit));
}

bool PlayerInventory::GetSeasonPassOwned(eSubscriptionKravixPassType pass) const
{
    return OwnedSeasonPass::GetSubscriptionKravixPassActive(pass) &&
           m_OwnedSeasonPass.IsSubscriptionSeasonPassActive(Now());
}

/// Adapts the inventory's limits when a pass has begun or ended, and reports the change.
void PlayerInventory::OnPassChanged(bool& had, bool has, bool isOnOffer)
{
    if (std::exchange(had, has) == has) return;
    OnSeasonPassChangedEvent(isOnOffer, has);
    has ? OnLimitsRaised() : OnLimitsLowered();
}

void PlayerInventory::OnLimitsRaised()
{
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    MaxClaimStashItems();
}
void PlayerInventory::OnLimitsLowered()
{
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    if (m_ItemsInventory.RemoveExpired(Now())) OnInventoryChangedEvent();
    MoveAllExtraItemsToStash();
}

// --- The pass of a season

void PlayerInventory::AllotSeasonPass(eSeasonPassType pass)
{
    const SeasonPass* record =
        ItemTables::Current().m_SeasonPassCollection.Find(&SeasonPass::m_eSeasonPassCollectionType, pass);
    if (!record) return;
    m_OwnedSeasonPass.Take(*record);
    m_hadSeasonPass = true;
    PlayerSaveData::RefreshProfile();
    OnSeasonPassChangedEvent(OwnedSeasonPass::GetActiveSeasonPass() != nullptr, true);
    OnLimitsRaised();
}

static bool IsSubscriptionOnOffer()
{
    return OwnedSeasonPass::GetSubscriptionKravixPassActive(eSubscriptionKravixPassType::SUBSCRIPTION_PASS_1);
}

void PlayerInventory::ValidateSeasonItems()
{
    UpdateStashItems();
    if (m_ItemsInventory.RemoveExpired(Now())) OnInventoryChangedEvent();
    OwnedSeasonPass& pass = m_OwnedSeasonPass;
    OnPassChanged(m_hadSeasonPass, pass.m_eSeasonPassType != eSeasonPassType::NONE && Now() < pass.m_EndTime,
                  OwnedSeasonPass::GetActiveSeasonPass() != nullptr);
    OnPassChanged(m_hadSubscription, Now() < pass.m_SubscriptionEndTime, IsSubscriptionOnOffer());
    if (pass.m_EndTime <= GameManager::LastDayOfPlay()) pass.m_eSeasonPassType = eSeasonPassType::NONE;
    if (pass.m_SubscriptionEndTime <= GameManager::LastDayOfPlay()) ExpireSubscriptionKravixPass();
}

/// Takes over the season pass's dates from the tables, which may have changed. Rerolls (exchanges of a loot case's
/// prizes) that came with the pass end together with it.
void PlayerInventory::ValidateFromSeasonPassCollection()
{
    const DataTable<SeasonPass>& passes = ItemTables::Current().m_SeasonPassCollection;
    const SeasonPass* own = passes.Find(&SeasonPass::m_eSeasonPassCollectionType, m_OwnedSeasonPass.m_eSeasonPassType,
                                        &SeasonPass::m_PassUniqueID, m_OwnedSeasonPass.m_PassUniqueID);
    if (own && own->m_PassUniqueID > 0) {
        const bool isMoved = own->m_EndTime != m_OwnedSeasonPass.m_EndTime;
        m_OwnedSeasonPass.Take(*own);
        if (isMoved) PlayerSaveData::RefreshProfile();
    }
    auto follow = [&](OwnedStack& reroll) {
        const SeasonPass* pass =
            passes.Find(&SeasonPass::m_eSeasonPassCollectionType, static_cast<eSeasonPassType>(reroll.m_id.subtype1),
                        &SeasonPass::m_PassUniqueID, reroll.m_id.subtype2);
        if (pass && pass->m_PassUniqueID > 0) reroll.m_TimeStamp = pass->m_EndTime;
        return reroll.m_TimeStamp;
    };
    for (const Stack& stack : m_ItemsInventory.StacksOf(eItemCategory::GACHA_REROLL)) follow(*stack);
    for (const Stack& item : m_stash)
        if (item->m_eCategory == eItemCategory::GACHA_REROLL) item->m_Timer.m_TimeInSeconds = follow(*item);
    if (!PlayerData::HasSeasonPass()) MoveAllExtraItemsToStash();
}

// --- Subscriptions

bool PlayerInventory::AllotSubscriptionKravixPass(eSubscriptionKravixPassType pass)
{
    const SubscriptionKravixPass* record = ItemTables::Current().m_subscriptionKravixPassCollection.Find(
        &SubscriptionKravixPass::m_eSubscriptionKravixPassType, pass);
    const SavedSubscription* bought = record ? PlayerProgressionData::Subscription(record->m_OfferId) : nullptr;
    if (!bought || !bought->IsStoreSubscriptionValid) return false;
    UpdateKravixPass(*bought);
    return true;
}

void PlayerInventory::UpdateKravixPass(const SavedSubscription& subscription)
{
    int64_t end = subscription.storeSubscriptionExpTime;
    if (m_OwnedSeasonPass.m_SubscriptionEndTime == end) return;
    m_OwnedSeasonPass.m_SubscriptionEndTime = end;
    PlayerSaveData::RefreshProfile();
    m_hadSubscription = true;
    OnSeasonPassChangedEvent(IsSubscriptionOnOffer(), true);
    OnLimitsRaised();
}

void PlayerInventory::ExpireSubscriptionKravixPass()
{
    if (m_OwnedSeasonPass.m_SubscriptionEndTime == -1) return;
    m_OwnedSeasonPass.m_SubscriptionEndTime = -1;
    PlayerSaveData::RefreshProfile();
    OnPassChanged(m_hadSubscription, false, IsSubscriptionOnOffer());
}

// --- Rerolls

static ItemId RerollOf(const SeasonPass& pass)
{
    return {eItemCategory::GACHA_REROLL, static_cast<int>(pass.m_eSeasonPassCollectionType), pass.m_PassUniqueID};
}

bool PlayerInventory::AddGachaReRoll(eSeasonPassType type)
{
    const SeasonPass* pass =
        ItemTables::Current().m_SeasonPassCollection.Find(&SeasonPass::m_eSeasonPassCollectionType, type);
    if (!pass || !pass->GetValid(Now())) return false;
    if (!m_ItemsInventory.Add(RerollOf(*pass))) {
        AddToStash(RerollOf(*pass), pass->m_EndTime);
        return false;
    }
    m_ItemsInventory.Get(RerollOf(*pass))->m_TimeStamp = pass->m_EndTime;
    return true;
}

bool PlayerInventory::RemoveGachaReroll()
{
    const SeasonPass* pass = OwnedSeasonPass::Running();
    return pass && m_ItemsInventory.Remove(RerollOf(*pass)) > 0;
}

int PlayerInventory::GetGachaRerollCount() const
{
    const SeasonPass* pass = OwnedSeasonPass::Running();
    return pass ? m_ItemsInventory.Count(RerollOf(*pass)) : 0;
}
