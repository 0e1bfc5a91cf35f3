/*
 * Maps title rarities to numbers; COMMON to LEGENDARY are 0 to 4, which `LookOf` uses as indices.
 */
#include "items/kinds/eTitleRarity.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eTitleRarity)
{
    static const EnumTable names{{"NONE", -1}, {"COMMON", 0}, {"UNCOMMON", 1},
                                 {"RARE", 2},  {"EPIC", 3},   {"LEGENDARY", 4}};
    return names;
}
