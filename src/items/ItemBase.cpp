#include "items/ItemBase.h"

#include <algorithm>
#include <iterator>

int ItemBase::GetItemOrder(eItemCategory category)
{
    using enum eItemCategory;
    static constexpr eItemCategory order[] = {ITEM_BUNDLE,
                                              CHARACTERS,
                                              GACHA,
                                              GACHA_SHARDS,
                                              CURRENCY,
                                              CHAR_RANKUP_MATERIAL,
                                              CHAR_LEVELUP_MATERIAL,
                                              BOOSTS,
                                              HEAL_REVIVE_KIT,
                                              ENERGY_REFILLS,
                                              XP,
                                              OVERDRIVE_MATERIAL,
                                              SKILL_MATERIAL_SMASH,
                                              SKILL_MATERIAL_STEAL,
                                              SKILL_MATERIAL_STYLE,
                                              ALLIANCE_HEAL_REVIVE_KIT,
                                              AUTO_WIN_TICKET,
                                              REWARD_BOX,
                                              ALLIANCE_POINT_MULTIPLIER,
                                              MGR_CONTRACT_MATERIAL,
                                              MGR_RANKUP_CARDS,
                                              TITLE,
                                              VH_TOKEN,
                                              TOKEN};
    constexpr int last = 99;
    auto found = std::ranges::find(order, category == INSTANT_REWARD_BOX ? REWARD_BOX : category);
    return found == std::end(order) ? last : static_cast<int>(found - std::begin(order));
}
