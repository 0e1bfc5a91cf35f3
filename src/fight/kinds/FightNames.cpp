// The names of this folder's enumerators.
#include "engine/base/EnumTable.h"
#include "fight/kinds/eFightType.h"
#include "fight/kinds/eMatchType.h"

// Both tables in these functions start at -1, so neither a row's place nor the number of rows can
// stand in for a value.
const EnumTable& NamesOf(eMatchType)
{
    // The twelve rows run from NONE at -1 to MAX at 10. STANDARD is 0 and thus what a zeroed value
    // reads as. The EVENT rows are not neighbours: EVENT_A is 3, EVENT_B is 8 and EVENT_C is 9, so
    // a range test can't pick them out.
    static const EnumTable names{{"NONE", -1},      {"STANDARD", 0}, {"NoDQ", 1},    {"RANDOM", 2},
                                 {"EVENT_A", 3},    {"CAGE", 4},     {"LADDER", 5},  {"ELIMINATION", 6},
                                 {"SUBMISSION", 7}, {"EVENT_B", 8},  {"EVENT_C", 9}, {"MAX", 10}};
    return names;
}

const EnumTable& NamesOf(eFightType)
{
    // Rows with TITLE in the name are at 1, 3, 6 and 10, and those with HANDICAP at 8, 11 and 12.
    // Code that asks for such a group has to name its members, because no range of numbers holds
    // just them.
    static const EnumTable names{{"NONE", -1},
                                 {"FIGHT_1v1", 0},
                                 {"FIGHT_1v1_TITLE", 1},
                                 {"FIGHT_TAG", 2},
                                 {"FIGHT_TAG_TITLE", 3},
                                 {"FIGHT_3v3", 4},
                                 {"FIGHT_1v1_MODIFIED", 5},
                                 {"FIGHT_TITLE_MODIFIED", 6},
                                 {"FIGHT_SURPRISE", 7},
                                 {"FIGHT_HANDICAP", 8},
                                 {"FIGHT_3v3_TAG", 9},
                                 {"FIGHT_3v3_TAG_TITLE", 10},
                                 {"FIGHT_1v3_HANDICAP", 11},
                                 {"FIGHT_2v3_HANDICAP", 12},
                                 {"FIGHT_2v2_MIX_TAG", 13},
                                 {"FIGHT_1v1_VEXHOLD", 14},
                                 {"MAX", 15}};
    return names;
}
