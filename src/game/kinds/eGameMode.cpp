/*
 * Gives the table that links the modes of a fight with their names and numbers.
 */
#include "game/kinds/eGameMode.h"

#include "engine/base/EnumTable.h"

// The argument has no name because its value isn't used: its type alone selects this overload.
const EnumTable& NamesOf(eGameMode)
{
    // The numbers follow the order of the enumerators in the header, from 0 for NONE to 21 for
    // MAX. A mode that is added there needs its entry here, and one added in the middle shifts all
    // later numbers.
    static const EnumTable names{{"NONE", 0},
                                 {"STORY_MODE", 1},
                                 {"PVE_EVENT", 2},
                                 {"PVP_DEFENSE", 3},
                                 {"PVP_EVENT", 4},
                                 {"PVP_RIVAL", 5},
                                 {"QUEST", 6},
                                 {"ALLIANCE_DEFENSE", 7},
                                 {"ALLIANCE_EVENT", 8},
                                 {"ALLIANCE_RIVAL", 9},
                                 {"PVP_SEASONS", 10},
                                 {"ALLIANCE_SEASONS", 11},
                                 {"ALLIANCE_WAR", 12},
                                 {"ALLIANCE_WAR_SEASONS", 13},
                                 {"COLLECTION", 14},
                                 {"PVP_RAID", 15},
                                 {"CAMPAIGN_EVENT", 16},
                                 {"VEXHOLD", 17},
                                 {"ROAD_TO_GLORY", 18},
                                 {"TRAINING", 19},
                                 {"LOCAL_MULTIPLAYER", 20},
                                 {"MAX", 21}};
    return names;
}
