#include "player/inventory/OwnedStack.h"

#include "engine/data/Text.h"
#include "items/tables/ItemTables.h"
#include "player/inventory/ItemInventory.h"
#include "player/inventory/StackKind.h"

#include <limits>

std::optional<ItemInfo> OwnedStack::Info() const
{
    using enum eItemCategory;
    // no code needs to know how many of these materials the player has
    if (m_eCategory == SKILL_MATERIAL_STYLE) return {};
    bool isBoost = m_eCategory == BOOSTS || m_eCategory == VERSUS_BOOST;
    bool isKit = m_eCategory == HEAL_REVIVE_KIT || m_eCategory == ALLIANCE_HEAL_REVIVE_KIT;
    ItemInfo info(m_eCategory, m_id.subtype1, m_eCategory == GACHA_REROLL ? -1 : m_id.subtype2, 0, 0);
    const int limit = ItemInventory::LimitOf(m_id);
    info.QuantityMax = limit == std::numeric_limits<int>::max() ? 0 : limit;
    if (m_eCategory == TITLE || m_eCategory == PROFILE_ICONS) info.Value = m_id.subtype1;
    if (const ItemRules* rules = ItemTables::Current().Rules(m_id)) {
        info.Value = rules->worth;
        info.Tier = rules->tier;
        if (isBoost || isKit) info.Subtype2 = rules->kind;
    }
    return info;
}

ItemInfo OwnedStack::InfoOfAll() const
{
    ItemInfo info = Info().value_or(ItemInfo(m_eCategory, m_id.subtype1, m_id.subtype2, 0, 0));
    info.Quantity = GetQuantity();
    return info;
}

std::string OwnedStack::Pack(std::string_view layout) const
{
    std::string text;
    for (char part : layout) {
        if (part == '1')
            text += std::to_string(m_id.subtype1);
        else if (part == '2')
            text += std::to_string(m_id.subtype2);
        else if (part == 'q')
            text += std::to_string(GetQuantity());
        else if (part == 'e')
            text += std::to_string(m_Timer.m_TimeInSeconds);
        else if (part == 't')
            text += std::to_string(m_TimeStamp);
        else
            text += part;
    }
    return text;
}

std::shared_ptr<OwnedStack> OwnedStack::Read(const StackKind& kind, std::string_view text, bool& isSound)
{
    ItemId id{kind.category};
    // largest quantity that is read: a damaged save may contain a huge number, and the surplus would go into the stash
    // one by one
    constexpr int64_t most = 9'999;
    int64_t quantity = kind.Has('q') ? 0 : 1, expiry = -1, timeStamp = -1;
    size_t begin = 0;
    for (char part : kind.layout) {
        bool isField = part == '1' || part == '2' || part == 'q' || part == 'e' || part == 't';
        if (!isField || begin > text.size()) continue; // older saves have fewer fields
        size_t end = std::min(text.find_first_of("_|;", begin), text.size());
        std::optional<int64_t> number = Text::ToInt64(text.substr(begin, end - begin));
        begin = end + 1;
        isSound &= number.has_value();
        if (!number && (part == '1' || part == '2')) return nullptr;
        if (part == '1') id.subtype1 = static_cast<int>(*number);
        if (part == '2') id.subtype2 = static_cast<int>(*number);
        if (part == 'q') quantity = number.value_or(0);
        if (part == 'e') expiry = number.value_or(-1);
        if (part == 't') timeStamp = number.value_or(-1);
    }
    isSound &= 0 <= quantity && quantity <= most;
    auto stack = std::make_shared<OwnedStack>(StackKind::Normalized(id));
    stack->SetQuantity(static_cast<int>(std::clamp<int64_t>(quantity, 0, most)));
    stack->m_Timer.m_TimeInSeconds = expiry;
    stack->m_TimeStamp = timeStamp;
    return stack;
}
