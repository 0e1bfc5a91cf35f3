/*
 * Pairs each state's name with its number. The numbers follow the enum's order from 0, so a state
 * inserted there shifts the later ones here.
 */
#include "localmp/session/LocalMpSessionState.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(LocalMpSessionState)
{
    static const EnumTable names{{"Idle", 0},       {"Hosting", 1},       {"Discovering", 2},
                                 {"Connecting", 3}, {"Connected", 4},     {"VersionBlocked", 5},
                                 {"ReadyCheck", 6}, {"InMatch", 7},       {"RematchLobby", 8},
                                 {"Ended", 9},      {"Reconnecting", 10}, {"AwaitingApproval", 11}};
    return names;
}
