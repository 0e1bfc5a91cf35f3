/*
 * Pairs the alliance's kits with their numbers in a table that is built on the first call and then
 * shared; the unnamed parameter merely selects the overload.
 */
#include "items/kinds/eAllianceHealKitType.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eAllianceHealKitType)
{
    // Four groups (heal, revive, team heal, team revive) have four sizes each, so the number is
    // the group times 4 plus the size: ALLIANCE_TEAM_HEAL_KIT_XXL is 2 * 4 + 2 = 10. MAX_COUNT is
    // one past the last kit.
    static const EnumTable names{{"NONE", -1},
                                 {"ALLIANCE_HEAL_KIT", 0},
                                 {"ALLIANCE_HEAL_KIT_XL", 1},
                                 {"ALLIANCE_HEAL_KIT_XXL", 2},
                                 {"ALLIANCE_HEAL_KIT_3XL", 3},
                                 {"ALLIANCE_REVIVE_KIT", 4},
                                 {"ALLIANCE_REVIVE_KIT_XL", 5},
                                 {"ALLIANCE_REVIVE_KIT_XXL", 6},
                                 {"ALLIANCE_REVIVE_KIT_3XL", 7},
                                 {"ALLIANCE_TEAM_HEAL_KIT", 8},
                                 {"ALLIANCE_TEAM_HEAL_KIT_XL", 9},
                                 {"ALLIANCE_TEAM_HEAL_KIT_XXL", 10},
                                 {"ALLIANCE_TEAM_HEAL_KIT_3XL", 11},
                                 {"ALLIANCE_TEAM_REVIVE_KIT", 12},
                                 {"ALLIANCE_TEAM_REVIVE_KIT_XL", 13},
                                 {"ALLIANCE_TEAM_REVIVE_KIT_XXL", 14},
                                 {"ALLIANCE_TEAM_REVIVE_KIT_3XL", 15},
                                 {"MAX_COUNT", 16}};
    return names;
}
