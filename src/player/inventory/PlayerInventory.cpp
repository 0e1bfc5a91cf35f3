#include "player/inventory/PlayerInventory.h"

#include "core/balancing/GameVariables.h"
#include "core/helpers/Utility.h"
#include "engine/base/Contains.h"
#include "game/GameManager.h"
#include "items/ItemEvents.h"
#include "items/tables/ItemTables.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/StackKind.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "services/analytics/Reports.h"
#include "services/utilities/PlayerPrefsManager.h"

using enum eItemCategory;

static constexpr const char* GACHA_PITY_TIMER_COUNT = "gachaPityTimerCnt";

void PlayerInventory::Add(const ItemId& id)
{
    if (!m_ItemsInventory.Add(id) && ItemInventory::IsKnown(id)) AddToStash(id);
}

// --- Boosts

static void ReportCashBoost(const ItemId& id, bool replaces)
{
    const BoostBase* boost =
        ItemTables::Current().m_BoostCollection.Find(&BoostBase::m_eBoostID, eBoostID(id.subtype1));
    if (!boost || !Text::Contains(EnumText(boost->m_eBoostID), "CASH_MULTIPLIER")) return;
    Reports::Record("Cash_Multiplier_Apply", {{"boost", boost->m_eBoostID},
                                              {"percent", boost->m_Param1},
                                              {"seconds", boost->m_ActiveDuration},
                                              {"replaces", replaces}});
}

bool PlayerInventory::UseBoost(const ItemId& id)
{
    const ItemRules* rules = ItemTables::Current().Rules(StackKind::Normalized(id));
    if (!rules || m_ItemsInventory.Remove(id) < 1) return false;
    auto boost = std::make_shared<OwnedStack>(rules->id, 1);
    boost->m_TimeStamp = GameManager::TimeInSeconds() + ItemInventory::SecondsOf(rules->id);
    const auto ended = BoostBase::GetBoostTypesOverridden(static_cast<eBoostType>(rules->kind));
    const bool replaces = id.category == BOOSTS && !GetActiveBoostsOfTypes(ended).empty();
    if (id.category == VERSUS_BOOST)
        m_ItemsInventory.m_versusBoost = {boost, nullptr};
    else
        StartBoost(boost, static_cast<eBoostType>(rules->kind));
    ItemEvents::OnUseItem(rules->id, 1);
    if (id.category == BOOSTS) ReportCashBoost(rules->id, replaces);
    return true;
}

void PlayerInventory::StartBoost(const Stack& boost, eBoostType type)
{
    auto& slots = m_ItemsInventory.m_boosts;
    for (eBoostType other : BoostBase::GetBoostTypesOverridden(type)) slots[static_cast<size_t>(other)] = {};
    if (static_cast<size_t>(type) < slots.size()) slots[static_cast<size_t>(type)] = {boost, nullptr};
    RecomputeCharacters();
}

const BoostBase* PlayerInventory::GetActiveBoostOfType(eBoostType type) const
{
    Stack boost = m_ItemsInventory.GetActive(type);
    return boost ? ItemTables::Current().m_BoostCollection.Find(&BoostBase::m_eBoostID,
                                                                static_cast<eBoostID>(boost->m_id.subtype1))
                 : nullptr;
}

std::vector<const BoostBase*> PlayerInventory::GetActiveBoostsOfTypes(const std::vector<eBoostType>& types) const
{
    std::vector<const BoostBase*> active;
    for (size_t slot = 0; slot < m_ItemsInventory.m_boosts.size(); ++slot) {
        const auto type = static_cast<eBoostType>(slot);
        const BoostBase* boost = Contains(types, type) ? GetActiveBoostOfType(type) : nullptr;
        if (boost) active.push_back(boost);
    }
    return active;
}

const VersusBoostBase* PlayerInventory::GetActiveVersusBoost() const
{
    const Stack& boost = m_ItemsInventory.m_versusBoost.running;
    return boost ? ItemTables::Current().m_VsBoostCollection.Find(&VersusBoostBase::m_eVSBoostID,
                                                                  static_cast<eVSBoostID>(boost->m_id.subtype1))
                 : nullptr;
}

float PlayerInventory::GetActiveBoostFactor(eBoostType type) const
{
    const BoostBase* boost = GetActiveBoostOfType(type);
    return boost ? boost->Factor() : 1.0f;
}

int PlayerInventory::GetOwnedCurrencyBoostCount() const
{
    int count = 0;
    for (const BoostBase& boost : ItemTables::Current().m_BoostCollection)
        if (boost.m_eBoostType == eBoostType::CASH_MULTIPLIER_BOOST)
            count += m_ItemsInventory.Count({BOOSTS, static_cast<int>(boost.m_eBoostID), -1});
    return count;
}

void PlayerInventory::UpdateActiveBoostsTimers()
{
    for (BoostSlot& slot : m_ItemsInventory.m_boosts) {
        if (!slot.UpdateByClock()) continue;
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
        RecomputeCharacters();
        OnBoostExpireEvent();
    }
    if (!m_ItemsInventory.m_versusBoost.UpdateByClock()) return;
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    OnVSBoostExpireEvent();
}

void PlayerInventory::UpdateByClock()
{
    UpdateActiveBoostsTimers();
    m_ItemsInventory.m_LootCases.UpdateTimeGacha();
    ValidateSeasonItems();
}

void PlayerInventory::RecomputeCharacters() const
{
    for (const auto& [key, owned] : PlayerData::Current().m_ownedCharacters)
        owned->m_character->CalculateCharStatsForCurrentRankLevel(true);
}

// --- What loot cases gave

void PlayerInventory::AddRecievedGachaItems(const GachaItem& item)
{
    const std::vector<int>& caps = GameVariables::Instance().GachaCharacterReceivedStarRatingIndex;
    auto rarity = static_cast<size_t>(item.m_subType2);
    if (rarity >= rarities) return;
    std::vector<GachaItem>& received = m_RarityWiseGachaItems[rarity];
    size_t most = rarity < caps.size() ? static_cast<size_t>(std::max(caps[rarity], 0)) : 0;
    received.emplace_back(item.m_ItemCategory, item.m_subType1, item.m_subType2, item.m_quantity);
    while (received.size() > most) received.erase(received.begin());
}

void PlayerInventory::ManageGachaPityCount(const GachaItem& item)
{
    bool isPoor = item.m_subType2 < static_cast<int>(eRarity::STAR_3);
    m_GachaPityCount = isPoor ? m_GachaPityCount + 1 : 0;
}

bool PlayerInventory::HasReceived(const GachaItem& item) const
{
    auto rarity = static_cast<size_t>(item.m_subType2);
    return rarity < rarities &&
           std::ranges::any_of(
               m_RarityWiseGachaItems[rarity], [&](const GachaItem& other) { return other.IsSame(item); });
}

void PlayerInventory::SetUnseenLoot(std::vector<ItemInfo> items)
{
    if (m_unseenLoot.empty() && items.empty()) return;
    m_unseenLoot = std::move(items);
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

// --- Saves

void PlayerInventory::Clear()
{
    m_ItemsInventory.Clear();
    m_stash.clear();
    m_overdue.clear();
    m_OwnedSeasonPass = {};
    m_RarityWiseGachaItems = {};
    m_unseenLoot.clear();
    m_GachaPityCount = 0;
}

/// Writes what the player has recently got from loot cases: "CHARACTERS37;1437;237;1" has the category, the character,
/// the stars, and the quantity.
std::string PlayerInventory::PackReceived() const
{
    std::vector<std::string> entries;
    for (const auto& received : m_RarityWiseGachaItems)
        for (const GachaItem& item : received)
            entries.push_back(Text::Format("{0}37;{1}37;{2}37;{3}", item.m_ItemCategory, item.m_subType1,
                                           item.m_subType2, item.m_quantity));
    return Text::Join(entries, "57;");
}

bool PlayerInventory::LoadReceived(const std::string& text)
{
    bool isSound = true;
    m_RarityWiseGachaItems = {};
    for (const std::string& entry : Text::SplitWithoutEmpty(text, "57;")) {
        std::vector<std::string> parts = Text::Split(entry, "37;");
        parts.resize(4);
        std::optional<int> who = Text::ToInt(parts[1]), rarity = Text::ToInt(parts[2]), count = Text::ToInt(parts[3]);
        isSound &= who && rarity && count;
        if (who && rarity && count)
            AddRecievedGachaItems(GachaItem(Utility::ParseEnum(NONE, parts[0]), *who, *rarity, *count));
    }
    return isSound;
}

static constexpr const char* unseenEnd = "57;";

std::string PlayerInventory::PackUnseen() const
{
    std::vector<std::string> entries;
    for (const ItemInfo& item : m_unseenLoot) entries.push_back(item.Pack());
    return Text::Join(entries, unseenEnd);
}

bool PlayerInventory::LoadUnseen(const std::string& text)
{
    bool isSound = true;
    for (const std::string& entry : Text::SplitWithoutEmpty(text, unseenEnd))
        isSound &= m_unseenLoot.emplace_back().Load(entry);
    return isSound;
}

std::string PlayerInventory::Pack() const
{
    PlayerPrefsManager::SetInt(GACHA_PITY_TIMER_COUNT, m_GachaPityCount);
    std::vector<std::string> parts{m_ItemsInventory.Pack(), PackStash(), PackReceived(), m_OwnedSeasonPass.Pack()};
    if (!m_unseenLoot.empty()) parts.push_back(PackUnseen());
    return Text::Join(parts, "#");
}

bool PlayerInventory::LoadData(const std::string& text)
{
    m_GachaPityCount = PlayerPrefsManager::GetInt(GACHA_PITY_TIMER_COUNT);
    if (text.empty()) return true;
    int pityCount = m_GachaPityCount;
    Clear();
    m_GachaPityCount = pityCount;
    std::vector<std::string> parts = Text::Split(text, "#");
    parts.resize(5);
    bool isSound = m_ItemsInventory.LoadData(parts[0]);
    isSound &= LoadStash(parts[1]);
    isSound &= LoadReceived(parts[2]);
    isSound &= m_OwnedSeasonPass.Load(parts[3]);
    isSound &= LoadUnseen(parts[4]);
    m_hadSeasonPass = m_OwnedSeasonPass.m_eSeasonPassType != eSeasonPassType::NONE;
    m_hadSubscription = m_OwnedSeasonPass.m_SubscriptionEndTime != -1;
    return isSound;
}
