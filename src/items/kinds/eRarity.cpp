/*
 * Pairs each rarity's name with its number; HERO takes 4, so STAR_4 is 3 but STAR_5 is 5.
 */
#include "items/kinds/eRarity.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eRarity)
{
    static const EnumTable names{{"NONE", -1},  {"STAR_1", 0},      {"STAR_2", 1}, {"STAR_3", 2},
                                 {"STAR_4", 3}, {"HERO", 4},        {"STAR_5", 5}, {"STAR_6", 6},
                                 {"STAR_7", 7}, {"RISING_STAR", 8}, {"MAX", 9}};
    return names;
}
