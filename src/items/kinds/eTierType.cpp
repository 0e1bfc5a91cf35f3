/*
 * Maps tier names to numbers; NONE is 0, so TIER_1 to TIER_7 have their own tier as number.
 */
#include "items/kinds/eTierType.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eTierType)
{
    static const EnumTable names{{"NONE", 0},   {"TIER_1", 1}, {"TIER_2", 2}, {"TIER_3", 3}, {"TIER_4", 4},
                                 {"TIER_5", 5}, {"TIER_6", 6}, {"TIER_7", 7}, {"MAX", 8}};
    return names;
}
