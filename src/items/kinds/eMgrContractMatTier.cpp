/*
 * Names the contracts by size, from CONTRACT_L at 0 to CONTRACT_4XL at 4.
 */
#include "items/kinds/eMgrContractMatTier.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eMgrContractMatTier)
{
    static const EnumTable names{{"NONE", -1},        {"CONTRACT_L", 0},   {"CONTRACT_XL", 1}, {"CONTRACT_XXL", 2},
                                 {"CONTRACT_3XL", 3}, {"CONTRACT_4XL", 4}, {"MAX", 5}};
    return names;
}
