/*
 * Names the materials; a class's material is its number in eCharacterColors plus 1, so BRAWLER is
 * 2.
 */
#include "items/kinds/eRankUpMaterialTypes.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eRankUpMaterialTypes)
{
    static const EnumTable names{{"BASIC", 0},      {"ADVANCED", 1},  {"BRAWLER", 2}, {"WILDCARD", 3}, {"TECHNICAL", 4},
                                 {"POWERHOUSE", 5}, {"HIGHFLYER", 6}, {"SHOWMAN", 7}, {"LAST", 8}};
    return names;
}
