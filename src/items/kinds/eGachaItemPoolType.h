// The pools that loot cases and rewards draw from.
#pragma once

#include "engine/base/Enum.h"

// Numbers the pools. A numbered series after the character pools has a constant just for its first
// pool; the others follow by adding, so the third currency pool is 24 + 2 = 26.
enum class eGachaItemPoolType : int
{
    CHARACTER_POOL_STAR1,
    CHARACTER_POOL_STAR2,
    CHARACTER_POOL_STAR3,
    CHARACTER_POOL_STAR4,
    CHARACTER_POOL_STAR5,
    CHARACTER_POOL_HERO,
    CHAR_LEVELUP_MATERIAL_POOL_1,
    CHAR_RANKUP_MATERIAL_POOL_1 = 12,
    CHAR_RANKUP_SHARDS_POOL_1 = 18,
    CURRENCY_POOL_1 = 24,
    HEAL_REVIVE_KIT_POOL_1 = 34,
    BOOSTS_POOL_1 = 42,
    ENERGY_POOL_1 = 50,
    SKILL_MATERIAL_POOL_1 = 58,
    STORY_RIVAL_POOL = 122,
    MAX = 2449
};
const EnumTable& NamesOf(eGachaItemPoolType);
