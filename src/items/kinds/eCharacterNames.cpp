/*
 * Pairs wrestlers with numbers that have gaps: Oak is 8 and Juniper is 11.
 */
#include "items/kinds/eCharacterNames.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eCharacterNames)
{
    static const EnumTable names{{"None", -1},  {"Titan", 2}, {"Granite", 3}, {"Baker", 4},    {"Polar", 5},
                                 {"Falcon", 6}, {"Comet", 7}, {"Oak", 8},     {"Juniper", 11}, {"MAX", 357}};
    return names;
}
