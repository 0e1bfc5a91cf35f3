/*
 * Pairs loot case kinds with their numbers, which are written out because they jump, as from 14 to
 * 1191, and must agree with the enum.
 */
#include "items/kinds/GachaType.h"

#include "engine/base/EnumTable.h"

const EnumTable& NamesOf(GachaType)
{
    static const EnumTable names{
        {"HOURLY", 0},        {"DAILY", 1},           {"STORY_SHARDS", 2},       {"EVENT_SHARDS", 3},
        {"VERSUS_SHARDS", 4}, {"ALLIANCE_SHARDS", 5}, {"MAIN_EVENT", 6},         {"PREMIUM_SHARDS", 11},
        {"FTUE1", 13},        {"FTUE2", 14},          {"HOURLY_UPGRADED", 1191}, {"DAILY_UPGRADED", 1192},
        {"MAX", 2781}};
    return names;
}
