#include "fight/hud/manager/ePowerStatsAction.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(ePowerStatsAction)
{
    static const EnumTable names{{"NONE", -1},
                                 {"CHARGE_SUCCESS", 0},
                                 {"BLOCK_SUCCESS", 1},
                                 {"REVERSE_SUCCESS", 2},
                                 {"PARRY_SUCCESS", 3},
                                 {"DODGE_SUCCESS", 4},
                                 {"TAUNT_SUCCESS", 5},
                                 {"SPECIAL_SUCCESS", 6},
                                 {"SIGNATURE_SUCCESS", 7},
                                 {"SUPER_SIGNATURE_SUCCESS", 8},
                                 {"X_NO_COMBO_SUCCESS", 9},
                                 {"MAX", 10}};
    return names;
}
