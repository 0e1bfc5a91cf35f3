/*
 * Pairs currencies with the numbers that currency items hold as their first subtype. None is -1,
 * so a subtype of 0 means Gold, not a missing currency.
 */
#include "items/kinds/eCurrency.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eCurrency)
{
    static const EnumTable names{{"None", -1},      {"Gold", 0},      {"Cash", 1},       {"Hustle", 2},
                                 {"MatchChips", 3}, {"InApp", 4},     {"Respect", 5},    {"Reward", 6},
                                 {"Special", 7},    {"Special2", 8},  {"Special3", 9},   {"Special4", 10},
                                 {"Special5", 11},  {"Special6", 12}, {"Currency1", 13}, {"Max", 14}};
    return names;
}
