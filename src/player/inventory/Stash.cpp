// The stash: items that the player got after reaching a limit. They stay there until the player has room for them or
// sells them, or until they expire.
#include "core/balancing/GameVariables.h"
#include "engine/base/Contains.h"
#include "engine/base/Rounding.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/inventory/StackKind.h"
#include "player/passes/VipPassManager.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"
#include "services/logging/GameLog.h"

#include <algorithm>
#include <functional>

static int64_t DefaultExpiry()
{
    return GameManager::TimeInSeconds() + GameVariables::Instance().StashItemExpiryTimeInMins * 60;
}

void PlayerInventory::OnStashChanged()
{
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    OnStashChangedEvent();
}

void PlayerInventory::AddToStash(const ItemId& id, int64_t until)
{
    auto item = std::make_shared<OwnedStack>(StackKind::Normalized(id), 1);
    item->m_Timer.m_TimeInSeconds = until > 0 ? until : DefaultExpiry();
    if (id.category == eItemCategory::GACHA_REROLL) item->m_TimeStamp = until;
    m_stash.push_back(std::move(item));
    OnStashChanged();
}

// --- Taking things out again

/// Whether the item can no longer be claimed. The right to draw another reward from a loot case (GACHA_REROLL) ends
/// with its season.
static bool HasEnded(const OwnedStack& item)
{
    return item.m_eCategory == eItemCategory::GACHA_REROLL && item.m_TimeStamp <= GameManager::TimeInSeconds();
}

bool PlayerInventory::CheckClaimStashItem(const OwnedStack& item, int count) const
{
    return !HasEnded(item) && m_ItemsInventory.CheckAdd(item.m_id, count);
}

std::vector<ItemId> PlayerInventory::CheckClaimStashItems(const std::vector<Stack>& chosen) const
{
    std::vector<ItemId> tooMuch;
    for (const Stack& item : chosen) {
        const auto isAlike = [&](const Stack& other) { return other->m_id == item->m_id; };
        const auto count = static_cast<int>(std::ranges::count_if(chosen, isAlike));
        if (!CheckClaimStashItem(*item, count) && !Contains(tooMuch, item->m_id)) tooMuch.push_back(item->m_id);
    }
    return tooMuch;
}

bool PlayerInventory::Claim(const OwnedStack& item)
{
    if (HasEnded(item) || !m_ItemsInventory.Add(item.m_id, item.GetQuantity())) return false;
    if (item.m_TimeStamp > 0) m_ItemsInventory.Get(item.m_id)->m_TimeStamp = item.m_TimeStamp;
    Reports::Record("OnStashItemClaimed", {{"item", item.m_id}});
    return true;
}

/// Returns each index once, the highest first: if the items are removed in this order, the other indices stay valid.
static std::vector<size_t> FromLast(std::vector<size_t> places)
{
    std::ranges::sort(places, std::greater<>());
    places.erase(std::ranges::unique(places).begin(), places.end());
    return places;
}

void PlayerInventory::ClaimStashItems(std::vector<size_t> places)
{
    for (size_t place : FromLast(std::move(places)))
        if (place < m_stash.size() && Claim(*m_stash[place]))
            m_stash.erase(m_stash.begin() + static_cast<ptrdiff_t>(place));
    OnStashChanged();
}

void PlayerInventory::MaxClaimStashItems()
{
    std::erase_if(m_stash, [this](const Stack& item) { return Claim(*item); });
    OnStashChanged();
}

int PlayerInventory::CheckSellStashItem(const OwnedStack& item)
{
    const GameVariables& variables = GameVariables::Instance();
    if (item.m_eCategory == eItemCategory::GACHA_REROLL)
        return variables.m_SeasonPassVariable.m_GachaReRollSellingCostInCash;
    if (item.m_eCategory == eItemCategory::FREE_AGENT)
        return variables.m_FreeAgentConfigData.m_FreeAgentMaterialSellingCost;
    const ItemRules* rules = ItemTables::Current().Rules(item.m_id);
    return rules && item.m_eCategory != eItemCategory::CHAR_OUTFIT ? rules->sellingCost : 0;
}

int PlayerInventory::SellingPrice(int worth) const
{
    const int boosted = RoundDown(worth, GetActiveBoostFactor(eBoostType::CASH_MULTIPLIER_BOOST));
    return RoundDown(boosted, PlayerData::Current().m_vipPassManager->GetCashPayoutMultiplier());
}

int PlayerInventory::SellStashItems(std::vector<size_t> places)
{
    int worth = 0;
    std::vector<Stack> sold;
    for (size_t place : FromLast(std::move(places))) {
        if (place >= m_stash.size()) continue;
        sold.push_back(m_stash[place]);
        worth += CheckSellStashItem(*m_stash[place]);
        m_stash.erase(m_stash.begin() + static_cast<ptrdiff_t>(place));
    }
    const int paid = SellingPrice(worth);
    PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, paid, "StashTrade");
    Reports::Record("OnStashSell", {{"sold", sold}});
    OnStashChanged();
    return worth;
}

// --- What is too old, and what is too much

static auto IsOverBy(int64_t time)
{
    return [time](const PlayerInventory::Stack& item) { return item->m_Timer.m_TimeInSeconds <= time; };
}

void PlayerInventory::UpdateStashItems()
{
    int64_t now = GameManager::TimeInSeconds();
    if (now < 1) return;
    auto move = [](std::vector<Stack>& from, std::vector<Stack>& to, const auto& matches) {
        auto stay = std::ranges::stable_partition(from, std::not_fn(matches));
        std::ranges::move(stay, std::back_inserter(to));
        from.erase(stay.begin(), stay.end());
        return !stay.empty();
    };
    const size_t overdue = m_overdue.size();
    bool hasChanged = move(m_stash, m_overdue, IsOverBy(now));
    for (size_t i = overdue; i < m_overdue.size(); ++i)
        Reports::Record("OnStashItemExpired", {{"item", m_overdue[i]->m_id}});
    hasChanged |= move(m_overdue, m_stash, std::not_fn(IsOverBy(now)));
    hasChanged |= std::erase_if(m_overdue, IsOverBy(GameManager::LastDayOfPlay())) > 0;
    if (hasChanged) OnStashChanged();
}

void PlayerInventory::MoveAllExtraItemsToStash()
{
    for (const StackKind& kind : StackKind::All()) {
        if (!kind.movesToStash) continue;
        for (const Stack& stack : m_ItemsInventory.StacksOf(kind.category)) {
            int tooMany = stack->GetQuantity() - ItemInventory::LimitOf(stack->m_id);
            if (!ItemTables::Current().Rules(stack->m_id)) continue;
            for (int i = 0; i < tooMany && m_ItemsInventory.Remove(stack->m_id) > 0; ++i) AddToStash(stack->m_id);
        }
    }
}

// --- The save: "3;2;0;1|1700000000", a category and what the inventory would write, with other separators.

static std::string LayoutInStash(const StackKind& kind) { return Text::Replace(kind.layout, "_", ";"); }

std::string PlayerInventory::PackStash() const
{
    std::vector<std::string> entries;
    for (const std::vector<Stack>* items : {&m_stash, &m_overdue})
        for (const Stack& item : *items)
            entries.push_back(std::to_string(static_cast<int>(item->m_eCategory)) + ";" +
                              item->Pack(LayoutInStash(*StackKind::Of(item->m_eCategory))));
    return Text::Join(entries, "~");
}

bool PlayerInventory::LoadStash(const std::string& text)
{
    bool isSound = true;
    for (const std::string& entry : Text::SplitWithoutEmpty(text, "~")) {
        std::optional<int> category = Text::ToInt(entry.substr(0, entry.find(';')));
        const StackKind* kind = StackKind::Of(static_cast<eItemCategory>(category.value_or(0)));
        Stack item = kind && Text::Contains(entry, ";")
                         ? OwnedStack::Read(*kind, std::string_view(entry).substr(entry.find(';') + 1), isSound)
                         : nullptr;
        isSound &= item != nullptr;
        if (!item) continue;
        if (item->m_Timer.m_TimeInSeconds <= 0) item->m_Timer.m_TimeInSeconds = DefaultExpiry();
        (IsOverBy(GameManager::TimeInSeconds())(item) ? m_overdue : m_stash).push_back(std::move(item));
    }
    if (m_stash.size() > static_cast<size_t>(std::max(RemoteSwitches::Get().StashInventoryClearLimit, 0))) {
        GameLog::Warn("The stash held too much and was cleared: " + std::to_string(m_stash.size()));
        Reports::Record("OnStashCleared", {{"removed", m_stash.size()}});
        m_stash.clear();
    }
    return isSound;
}
