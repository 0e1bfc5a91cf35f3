#include "player/inventory/StackKind.h"

#include <algorithm>

using enum eItemCategory;

static constexpr StackKind kinds[] = {
    {CHAR_LEVELUP_MATERIAL, 0, "1|2|e"},
    {CHAR_RANKUP_MATERIAL, 1, "1_2_q|e"},
    {HEAL_REVIVE_KIT, 2, "1_q|e"},
    {ENERGY_REFILLS, 3, "1_q|e_2"},
    {BOOSTS, 6, "1|q|e|t"},
    {OVERDRIVE_MATERIAL, 8, "1_2_q|e"},
    {SKILL_MATERIAL_SMASH, 9, "1_2_q|e"},
    {SKILL_MATERIAL_STYLE, 10, "1_2_q|e"},
    {ALLIANCE_HEAL_REVIVE_KIT, 11, "1_q|e"},
    {SKILL_MATERIAL_STEAL, 12, "1_2_q|e"},
    {AUTO_WIN_TICKET, 13, "1_q|e", false, false},
    {CHAR_OUTFIT, 14, "1_q|e", false, false},
    {VERSUS_BOOST, 16, "1|q|e|t"},
    {BADGE, 18, "1_1|e|", false, false},
    {GACHA_REROLL, 21, "q|e|1|t|2", true, false},
    {FREE_AGENT, 22, "q|e", true, false},
    {MGR_CONTRACT_MATERIAL, 23, "1|e", true, false},
    {MGR_RANKUP_CARDS, 24, "1_q|e", true, false},
    {TITLE, 25, "1_t|q|e", false, false},
    {PROFILE_ICONS, 26, "1_t|q|e", false, false},
    {VH_TOKEN, 27, "q|e", false, false},
};

std::span<const StackKind> StackKind::All() { return kinds; }

const StackKind* StackKind::Of(eItemCategory category)
{
    auto kind = std::ranges::find(kinds, category, &StackKind::category);
    return kind == std::end(kinds) ? nullptr : &*kind;
}

ItemId StackKind::Normalized(const ItemId& id)
{
    const StackKind* kind = Of(id.category);
    if (!kind) return id;
    ItemId own{id.category, kind->Has('1') ? id.subtype1 : -1, kind->Has('2') ? id.subtype2 : -1};
    if (id.category == ENERGY_REFILLS && (own.subtype2 < 0 || own.subtype2 > 2)) own.subtype2 = 0;
    return own;
}
