/*
 * Supplies the fixed table that pairs each name with its number, built on first use.
 */
#include "services/platform/Plateform.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(Plateform)
{
    static const EnumTable table{{"None", 0},   {"Android", 1},  {"IOS", 2},  {"WebGL", 3},
                                 {"Amazon", 4}, {"TVOS_IOS", 5}, {"TIZEN", 6}};
    return table;
}
