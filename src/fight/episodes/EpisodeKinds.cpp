// The names of this folder's enumerators.
#include "fight/episodes/EpisodeKinds.h"

#include "engine/base/EnumTable.h"
#include "fight/episodes/eNodeType.h"

// The parameter has no name because its value is never read: its type alone picks the overload.
// The table is a function-local static, so it is built once, on the first call, and later calls
// return a reference to the same one.
const EnumTable& NamesOf(eNodeType)
{
    static const EnumTable names{{"REWARD_ONLY", 0},    {"FIGHT_REWARD", 1},       {"INTERFERENCE", 2},
                                 {"CHOICE_NODE", 3},    {"ALLIANCE_COOP_NODE", 4}, {"ONE_AT_A_TIME", 5},
                                 {"GATE_NODE", 6},      {"REWARD_BOX", 7},         {"EMPTY_NODE", 8},
                                 {"PLACEMENT_NODE", 9}, {"VEXHOLD_FIGHT", 10},     {"INSTANT_REWARD_BOX", 11}};
    return names;
}

const EnumTable& NamesOf(eStoryLineTypes)
{
    // The numbers repeat the enum's own counting, which starts at -1 with NONE; so STORY_1 is 0,
    // EVENT_1 is 5 and MAX is 11. An enumerator inserted in the middle shifts all later values,
    // and these must then be shifted as well.
    static const EnumTable names{{"NONE", -1},   {"STORY_1", 0},  {"STORY_2", 1}, {"STORY_3", 2}, {"STORY_4", 3},
                                 {"STORY_5", 4}, {"EVENT_1", 5},  {"EVENT_2", 6}, {"EVENT_3", 7}, {"EVENT_4", 8},
                                 {"EVENT_5", 9}, {"EVENT_6", 10}, {"MAX", 11}};
    return names;
}

const EnumTable& NamesOf(eCostDebitFrequencey)
{
    static const EnumTable names{
        {"ONCE_PER_EVENT", 0}, {"ONCE_PER_DIFFICULTY", 1}, {"EVERY_ENTRY_DIFFICULTY", 2}, {"MAX", 3}};
    return names;
}

const EnumTable& NamesOf(eRoadToGloryCardPivot)
{
    static const EnumTable names{{"NONE", 0}, {"LEFT_OR_UP", 1}, {"RIGHT_OR_DOWN", 2}};
    return names;
}

const EnumTable& NamesOf(eFinalNodeVisualStyle)
{
    static const EnumTable names{{"NONE", 0}, {"STYLE_1", 1}, {"STYLE_2", 2}, {"STYLE_3", 3}};
    return names;
}

const EnumTable& NamesOf(eMatchGenderWarningType)
{
    static const EnumTable names{{"NONE", -1}, {"MALE", 0}, {"FEMALE", 1}, {"MIX", 2}, {"MAX", 3}};
    return names;
}
