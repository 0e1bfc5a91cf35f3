/*
 * Pairs boosts with their numbers. NONE is 0 here, not -1, so a zero value means no boost, and
 * real boosts run from 1 to 23.
 */
#include "items/kinds/eBoostID.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eBoostID)
{
    // The super boosts 1 to 6 have the same numbers as their classes in eCharacterColors. An XL
    // boost is its plain form plus 4: HP_BOOST_1 is 8 and HP_BOOST_XL_1 is 12. A cash multiplier's
    // number is 14 plus the digit in its name, so CASH_MULTIPLIER_9 is 23.
    static const EnumTable names{{"NONE", 0},
                                 {"SUPER_BOOST_BRAWLER_1", 1},
                                 {"SUPER_BOOST_WILDCARD_1", 2},
                                 {"SUPER_BOOST_TECHNICAL_1", 3},
                                 {"SUPER_BOOST_POWERHOUSE_1", 4},
                                 {"SUPER_BOOST_HIGHFLYER_1", 5},
                                 {"SUPER_BOOST_SHOWMAN_1", 6},
                                 {"XP_BOOST_1", 7},
                                 {"HP_BOOST_1", 8},
                                 {"ATK_BOOST_1", 9},
                                 {"SUPER_BOOST_1", 10},
                                 {"XP_BOOST_XL_1", 11},
                                 {"HP_BOOST_XL_1", 12},
                                 {"ATK_BOOST_XL_1", 13},
                                 {"SUPER_BOOST_XL_1", 14},
                                 {"CASH_MULTIPLIER_1", 15},
                                 {"CASH_MULTIPLIER_2", 16},
                                 {"CASH_MULTIPLIER_3", 17},
                                 {"CASH_MULTIPLIER_4", 18},
                                 {"CASH_MULTIPLIER_5", 19},
                                 {"CASH_MULTIPLIER_6", 20},
                                 {"CASH_MULTIPLIER_7", 21},
                                 {"CASH_MULTIPLIER_8", 22},
                                 {"CASH_MULTIPLIER_9", 23},
                                 {"MAX", 24}};
    return names;
}
