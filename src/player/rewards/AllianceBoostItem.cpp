#include "player/rewards/AllianceBoostItem.h"

#include "backend/clans/QV_Clan.h"
#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"

#include <cmath>
#include <ranges>

bool AllianceBoostItem::IsExpired() const { return bExpired || m_EndTimeStamp < GameManager::TimeInSeconds(); }

bool AllianceBoostItem::IsDead() const
{
    return m_DeadTimeStamp < 1 ? IsExpired() : m_DeadTimeStamp < GameManager::TimeInSeconds();
}

int64_t AllianceBoostItem::TimeRemaining() const
{
    return bExpired ? 0 : m_EndTimeStamp - GameManager::TimeInSeconds();
}

/// Returns the kind of boost in the tables; null if there is none.
static const AlliancePointMultiplierItem* KindOf(const AllianceBoostItem& boost)
{
    return ItemTables::Current().m_AlliancePointMultiplierCollection.Find(
        &AlliancePointMultiplierItem::m_eAlliancePointMultiplierItemType, boost.m_Subtype1);
}

bool AllianceBoostItem::IsPossible() const
{
    const AlliancePointMultiplierItem* kind = KindOf(*this);
    return !kind || m_EndTimeStamp - m_StartTimeStamp <= kind->m_ValidActiveTimeValue;
}

/// Starts the boost. It is kept for some time after its end, so that no device can start it a second time.
bool AllianceBoostItem::Activate()
{
    constexpr float keptLonger = 1.5f;
    const AlliancePointMultiplierItem* kind = KindOf(*this);
    if (IsExpired() || m_eState != State::INACTIVE || !kind) return false;
    m_eState = State::ACTIVE;
    m_StartTimeStamp = GameManager::TimeInSeconds();
    m_EndTimeStamp = m_StartTimeStamp + kind->m_ValidActiveTimeValue;
    const auto longest = static_cast<float>(kind->m_InventoryExpiryTimeValue + kind->m_ValidActiveTimeValue);
    m_DeadTimeStamp = m_StartTimeStamp + std::llround(std::trunc(longest * keptLonger));
    return true;
}

// --- The saved text, for example "1|<id>|23|0|-1|1766640000|1766643600|ann|Ann|0|1767029400"

void AllianceBoostItem::Pack(PackedText& f)
{
    f(m_eState, State::NONE);
    f(m_ID);
    f(m_eItemCategory, eItemCategory::NONE);
    f(m_Subtype1, 0);
    f(m_Subtype2, 0);
    f(m_StartTimeStamp, 0);
    f(m_EndTimeStamp, 0);
    f(m_UserName);
    f(m_DisplayName);
    bool isOver = bExpired || (!f.IsReading() && IsExpired());
    f.Flag(isOver);
    bExpired = isOver;
    f(m_DeadTimeStamp, 0);
}

std::string AllianceBoostItem::Pack() const
{
    // writes a copy: the function that writes a boost also marks it as expired if its time is over, and this boost must
    // stay as it is
    AllianceBoostItem copy = *this;
    return PackedText::Write("|", copy);
}

AllianceBoostItem AllianceBoostItem::Load(const std::string& text)
{
    AllianceBoostItem item;
    if (!text.empty()) PackedText::Read(text, "|", item);
    return item;
}

std::vector<AllianceBoostItem> AllianceBoostItem::LoadList(const std::string& text)
{
    constexpr size_t most = 100;
    std::vector<AllianceBoostItem> items;
    for (const std::string& entry : Text::SplitWithoutEmpty(text, "#"))
        if (items.size() < most) items.push_back(Load(entry));
    return items;
}

std::string AllianceBoostItem::PackList(const std::vector<AllianceBoostItem>& items)
{
    return PackedText::List("#", items | std::views::filter([](const auto& item) { return !item.IsDead(); }));
}

std::vector<AllianceBoostItem> AllianceBoostItem::Of(const QV_Clan& clan)
{
    const auto shared = clan.savedData.find(sharedKey);
    return shared == clan.savedData.end() ? std::vector<AllianceBoostItem>() : LoadList(shared->second);
}
