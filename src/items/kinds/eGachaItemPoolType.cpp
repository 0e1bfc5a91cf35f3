/*
 * Names the pools by number, mostly as numbered series that are laid end to end.
 */
#include "items/kinds/eGachaItemPoolType.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eGachaItemPoolType)
{
    // Each series starts where the one before ends: CURRENCY_POOL_ has 10 pools from 24 on, so
    // HEAL_REVIVE_KIT_POOL_ starts at 34. Lengthening one would make it overlap the next.
    static const EnumTable names = EnumTable{{"CHARACTER_POOL_HERO", 5}, {"MAX", 2449}}
                                       .AddNumbered("CHARACTER_POOL_STAR", 5, 0)
                                       .AddNumbered("CHAR_LEVELUP_MATERIAL_POOL_", 6, 6)
                                       .AddNumbered("CHAR_RANKUP_MATERIAL_POOL_", 6, 12)
                                       .AddNumbered("CHAR_RANKUP_SHARDS_POOL_", 6, 18)
                                       .AddNumbered("CURRENCY_POOL_", 10, 24)
                                       .AddNumbered("HEAL_REVIVE_KIT_POOL_", 8, 34)
                                       .AddNumbered("BOOSTS_POOL_", 8, 42)
                                       .AddNumbered("ENERGY_POOL_", 8, 50);
    return names;
}
