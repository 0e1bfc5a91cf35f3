/*
 * Names the difficulties by number. INSANE is 3, but EPIC, LEGENDARY and UNDISPUTED come before
 * INSANE_4, so INSANE_4 is 7 and INSANE_9 is 12.
 */
#include "items/kinds/eDifficulty.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(eDifficulty)
{
    static const EnumTable names{{"EASY", 0},      {"MEDIUM", 1},    {"HARD", 2},       {"INSANE", 3},
                                 {"EPIC", 4},      {"LEGENDARY", 5}, {"UNDISPUTED", 6}, {"INSANE_4", 7},
                                 {"INSANE_5", 8},  {"INSANE_6", 9},  {"INSANE_7", 10},  {"INSANE_8", 11},
                                 {"INSANE_9", 12}, {"MAX", 13}};
    return names;
}
