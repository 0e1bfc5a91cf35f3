/*
 * Names the classes of fighters; TRANSPERENT takes 0, so the classes run from 1 to 6.
 */
#include "items/kinds/eCharacterColors.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eCharacterColors)
{
    static const EnumTable names{{"TRANSPERENT", 0}, {"BRAWLER", 1},   {"WILDCARD", 2}, {"TECHNICAL", 3},
                                 {"POWERHOUSE", 4},  {"HIGHFLYER", 5}, {"SHOWMAN", 6},  {"MAX", 7}};
    return names;
}
