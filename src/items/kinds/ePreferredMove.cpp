/*
 * Names the kinds of moves; NONE and ALL come first, so specific kinds start at 2.
 */
#include "items/kinds/ePreferredMove.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(ePreferredMove)
{
    static const EnumTable names{{"NONE", 0},    {"ALL", 1},       {"STRIKE", 2},     {"CHARGE", 3},
                                 {"SPECIAL", 4}, {"SIGNATURE", 5}, {"SUBMISSION", 6}, {"NODQ", 7}};
    return names;
}
