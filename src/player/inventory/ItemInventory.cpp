#include "player/inventory/ItemInventory.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "items/ItemEvents.h"
#include "items/tables/ItemTables.h"
#include "player/inventory/PlayerInventory.h"
#include "player/inventory/StackKind.h"
#include "player/save/PlayerSaveData.h"
#include "services/logging/GameLog.h"

#include <limits>

using enum eItemCategory;

// --- Stacks

/// Returns the limit without a pass; the highest number for titles and icons, which aren't limited.
static int PlainLimitOf(const ItemId& id)
{
    const GameVariables& variables = GameVariables::Instance();
    if (id.category == GACHA_REROLL) return variables.m_SeasonPassVariable.m_MaxGachaReRollCount;
    if (id.category == FREE_AGENT) return variables.m_FreeAgentConfigData.m_FreeAgentMaterialMaxCount;
    if (id.category == TITLE || id.category == PROFILE_ICONS) return std::numeric_limits<int>::max();
    if (id.category == BADGE) return 1;
    const ItemRules* rules = ItemTables::Current().Rules(id);
    return rules ? rules->most : 0;
}

int ItemInventory::LimitOf(const ItemId& id)
{
    const StackKind* kind = StackKind::Of(id.category);
    int limit = PlainLimitOf(StackKind::Normalized(id));
    return kind && kind->growsWithPass ? PlayerInventory::GetSeasonPassInventoryMaxCount(limit) : limit;
}

bool ItemInventory::IsKnown(const ItemId& id)
{
    bool hasNoTable = id.category == GACHA_REROLL || id.category == FREE_AGENT;
    return StackKind::Of(id.category) && (hasNoTable || ItemTables::Current().Rules(StackKind::Normalized(id)));
}

/// Whether the player may get `count` more of an item. There is always room for an item that the player doesn't have.
static bool HasRoom(const ItemId& id, int held, int count)
{
    bool isStack = StackKind::Of(id.category)->Has('q');
    return (isStack && held == 0) || ItemInventory::LimitOf(id) - held >= count;
}

OwnedStack* ItemInventory::Get(const ItemId& id) const
{
    auto stack = m_stacks.find(StackKind::Normalized(id));
    return stack == m_stacks.end() ? nullptr : stack->second.get();
}

ItemInventory::Stack& ItemInventory::Place(const ItemId& id)
{
    Stack& stack = m_stacks[id];
    if (!stack) stack = std::make_shared<OwnedStack>(id);
    m_overdue.erase(id);
    return stack;
}

bool ItemInventory::Add(const ItemId& id, int quantity)
{
    ItemId own = StackKind::Normalized(id);
    if (quantity < 1) return false;
    if (!IsKnown(own)) {
        GameLog::Error("There is no " + EnumText(own.category) + " " + std::to_string(own.subtype1) + " to be given");
        return false;
    }
    int held = Count(own);
    if (!HasRoom(own, held, 1)) return false;
    Place(own)->SetQuantity(held + std::min(quantity, std::numeric_limits<int>::max() - held));
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    return true;
}

bool ItemInventory::CheckAdd(const ItemId& id, int count) const
{
    ItemId own = StackKind::Normalized(id);
    return IsKnown(own) && HasRoom(own, Count(own), count);
}

int ItemInventory::Count(const ItemId& id) const
{
    const OwnedStack* stack = Get(id);
    return stack ? stack->GetQuantity() : 0;
}

int ItemInventory::Remove(const ItemId& id, int quantity)
{
    OwnedStack* stack = Get(id);
    int taken = stack ? std::clamp(quantity, 0, stack->GetQuantity()) : 0;
    if (taken < 1) return 0;
    stack->SetQuantity(stack->GetQuantity() - taken);
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    return taken;
}

bool ItemInventory::Consume(const ItemId& id)
{
    if (Remove(id) < 1) return false;
    ItemEvents::OnUseItem(StackKind::Normalized(id), 1);
    return true;
}

std::vector<ItemInventory::Stack> ItemInventory::StacksOf(eItemCategory category) const
{
    std::vector<Stack> stacks;
    for (const auto& [id, stack] : m_stacks)
        if (id.category == category && stack->GetQuantity() > 0) stacks.push_back(stack);
    return stacks;
}

std::vector<ItemInfo> ItemInventory::GetItems(eItemCategory category) const
{
    std::vector<ItemInfo> items;
    for (const Stack& stack : StacksOf(category)) items.push_back(stack->InfoOfAll());
    return items;
}

static bool IsOverBy(int64_t time, const OwnedStack& stack)
{
    int64_t badgeEnds = stack.m_Timer.m_TimeInSeconds;
    return (stack.m_eCategory == BADGE && 0 <= badgeEnds && badgeEnds < time) ||
           (stack.m_eCategory == GACHA_REROLL && stack.m_TimeStamp <= time);
}

bool ItemInventory::RemoveExpired(int64_t now)
{
    auto take = [](OrderedMap<ItemId, Stack>& from, const auto& matches) {
        std::vector<Stack> taken;
        for (auto entry = from.begin(); entry != from.end();)
            if (matches(*entry->second)) {
                taken.push_back(entry->second);
                entry = from.erase(entry);
            } else {
                ++entry;
            }
        return taken;
    };
    const std::vector<Stack> over = take(m_stacks, [&](const OwnedStack& it) { return IsOverBy(now, it); });
    const std::vector<Stack> back = take(m_overdue, [&](const OwnedStack& it) { return !IsOverBy(now, it); });
    for (const Stack& stack : over) m_overdue[stack->m_id] = stack;
    for (const Stack& stack : back) m_stacks[stack->m_id] = stack;
    take(m_overdue, [](const OwnedStack& it) { return IsOverBy(GameManager::LastDayOfPlay(), it); });
    if (!over.empty() || !back.empty()) PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    return !over.empty() || !back.empty();
}

// --- Boosts

int64_t ItemInventory::SecondsOf(const ItemId& boost)
{
    const ItemTables& tables = ItemTables::Current();
    if (boost.category == VERSUS_BOOST) {
        auto* versus = tables.m_VsBoostCollection.Find(&VersusBoostBase::m_eVSBoostID, eVSBoostID(boost.subtype1));
        return versus ? ToInt(versus->m_ActiveDuration) : 0;
    }
    auto* own = tables.m_BoostCollection.Find(&BoostBase::m_eBoostID, eBoostID(boost.subtype1));
    return own ? ToInt(own->m_ActiveDuration) : 0;
}

bool BoostSlot::UpdateByClock()
{
    auto isOverBy = [](const auto& boost, int64_t time) { return boost && boost->m_TimeStamp < time; };
    if (const auto& boost = running ? running : ended)
        if (const int64_t lasts = ItemInventory::SecondsOf(boost->m_id); lasts > 0)
            QVAsyncTimer::CorrectExpiry(boost->m_TimeStamp, before, lasts);
    int64_t now = GameManager::TimeInSeconds();
    bool ends = isOverBy(running, now), goesOn = ended && !running && !isOverBy(ended, now);
    if (ends || goesOn) std::swap(running, ended);
    if (ends) running = nullptr;
    if (isOverBy(ended, GameManager::LastDayOfPlay())) ended = nullptr;
    return ends || goesOn;
}

ItemInventory::Stack ItemInventory::GetActive(eBoostType type) const
{
    auto index = static_cast<size_t>(type);
    return index < m_boosts.size() ? m_boosts[index].running : nullptr;
}

// --- Saves

void ItemInventory::Clear()
{
    m_stacks.clear();
    m_overdue.clear();
    m_unread.clear();
    m_boosts = {};
    m_versusBoost = {};
    m_LootCases.Clear();
}

namespace {

// Numbers of the sections in the saved inventory that contain something other than stacks of items.
enum Section : int
{
    OwnedCases = 4,
    TimedCases = 5,
    RunningBoosts = 7,
    RunningVersusBoost = 17,
    Keys = 20,
    FreeAgents = 22,
    Sections = 28
};

constexpr std::string_view noBoost = "NA";

std::string PackBoost(const BoostSlot& slot)
{
    const ItemInventory::Stack& boost = slot.running ? slot.running : slot.ended;
    if (!boost) return std::string(noBoost);
    const std::string text = boost->Pack(StackKind::Of(BOOSTS)->layout);
    return slot.before > 0 ? text + "|" + std::to_string(slot.before) : text;
}
bool LoadBoost(BoostSlot& slot, eItemCategory category, const std::string& text)
{
    constexpr size_t ofStack = 4; // number of fields in a written stack
    bool isSound = true;
    if (text.empty() || Text::Contains(text, noBoost)) return true;
    slot.running = OwnedStack::Read(*StackKind::Of(category), text, isSound);
    if (const std::vector<std::string> fields = Text::Split(text, "|"); fields.size() > ofStack)
        slot.before = Text::ToInt64(fields[ofStack]).value_or(-1);
    return isSound;
}

const StackKind* KindIn(int section)
{
    auto kind = std::ranges::find(StackKind::All(), section, &StackKind::section);
    return kind == StackKind::All().end() ? nullptr : &*kind;
}

}

/// Returns the stacks of this category as they are saved. These include stacks that have expired by the game's clock:
/// they are kept, since the clock may be wrong.
std::vector<ItemInventory::Stack> ItemInventory::SavedStacksOf(eItemCategory category) const
{
    std::vector<Stack> stacks = StacksOf(category);
    for (const auto& [id, stack] : m_overdue)
        if (id.category == category) stacks.push_back(stack);
    return stacks;
}

std::string ItemInventory::PackSection(int section) const
{
    if (section == OwnedCases) return m_LootCases.PackOwned();
    if (section == TimedCases) return m_LootCases.PackTimed();
    if (section == Keys) return m_LootCases.PackKeys();
    if (section == RunningVersusBoost) return PackBoost(m_versusBoost);
    if (section == FreeAgents) return std::to_string(Count({FREE_AGENT}));
    std::vector<std::string> entries;
    if (section == RunningBoosts)
        for (const BoostSlot& slot : m_boosts) entries.push_back(PackBoost(slot));
    if (const StackKind* kind = KindIn(section))
        for (const Stack& stack : SavedStacksOf(kind->category))
            for (int i = kind->Has('q') ? stack->GetQuantity() - 1 : 0; i < stack->GetQuantity(); ++i)
                entries.push_back(stack->Pack(kind->layout));
    auto unread = m_unread.find(section);
    return unread == m_unread.end() ? Text::Join(entries, ";") : unread->second;
}

std::string ItemInventory::Pack() const
{
    std::vector<std::string> sections;
    for (int section = 0; section < Sections; ++section) sections.push_back(PackSection(section));
    return Text::Join(sections, "~");
}

bool ItemInventory::LoadSection(int section, const std::string& text)
{
    bool isSound = true;
    if (section == OwnedCases) return m_LootCases.LoadOwned(text);
    if (section == TimedCases) return m_LootCases.LoadTimed(text);
    if (section == Keys) return m_LootCases.LoadKeys(text);
    if (section == RunningVersusBoost) return LoadBoost(m_versusBoost, VERSUS_BOOST, text);
    std::vector<std::string> entries = Text::SplitWithoutEmpty(text, ";");
    if (section == RunningBoosts) {
        for (size_t i = 0; i < std::min(entries.size(), m_boosts.size()); ++i)
            isSound &= LoadBoost(m_boosts[i], BOOSTS, entries[i]);
        return isSound;
    }
    const StackKind* kind = KindIn(section);
    if (!kind && !text.empty()) m_unread[section] = text;
    for (const std::string& entry : kind ? entries : std::vector<std::string>()) {
        Stack read = OwnedStack::Read(*kind, entry, isSound);
        if (!read) continue;
        Stack& own = m_stacks[read->m_id];
        // older saves contain each item of a stack separately: adds them up
        if (own) read->SetQuantity(read->GetQuantity() + own->GetQuantity());
        own = read;
    }
    return isSound;
}

bool ItemInventory::LoadData(const std::string& text)
{
    bool isSound = true;
    std::vector<std::string> sections = text.empty() ? std::vector<std::string>() : Text::Split(text, "~");
    for (size_t i = 0; i < sections.size(); ++i) isSound &= LoadSection(static_cast<int>(i), sections[i]);
    return isSound;
}
