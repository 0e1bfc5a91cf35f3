/*
 * Pairs the kits with their numbers, in the same order as the alliance's kits, so that equal
 * numbers stand for the same effect and size in both tables.
 */
#include "items/kinds/eHealKitType.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eHealKitType)
{
    // The number is the group times 4 plus the size: TEAM_REVIVE_KIT_XL is in group 3 with size 1,
    // hence 13. Inserting a size would shift all later groups.
    static const EnumTable names{{"NONE", -1},
                                 {"HEAL_KIT", 0},
                                 {"HEAL_KIT_XL", 1},
                                 {"HEAL_KIT_XXL", 2},
                                 {"HEAL_KIT_3XL", 3},
                                 {"REVIVE_KIT", 4},
                                 {"REVIVE_KIT_XL", 5},
                                 {"REVIVE_KIT_XXL", 6},
                                 {"REVIVE_KIT_3XL", 7},
                                 {"TEAM_HEAL_KIT", 8},
                                 {"TEAM_HEAL_KIT_XL", 9},
                                 {"TEAM_HEAL_KIT_XXL", 10},
                                 {"TEAM_HEAL_KIT_3XL", 11},
                                 {"TEAM_REVIVE_KIT", 12},
                                 {"TEAM_REVIVE_KIT_XL", 13},
                                 {"TEAM_REVIVE_KIT_XXL", 14},
                                 {"TEAM_REVIVE_KIT_3XL", 15},
                                 {"MAX_COUNT", 16}};
    return names;
}
