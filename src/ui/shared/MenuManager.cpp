#include "ui/shared/MenuManager.h"

#include "engine/base/EnumTable.h"

const EnumTable& MenuManager::NamesOf(CameraState)
{
    static const EnumTable names{{"NONE", 0},          {"INTRO", 1},       {"HOME", 2},       {"SQUAD", 3},
                                 {"SQUAD_UPGRADE", 4}, {"FIGHT", 5},       {"LOOT", 6},       {"DEFAULT", 7},
                                 {"LOOT_OUTER", 8},    {"LOOT_SCREEN", 9}, {"LOOT_INNER", 10}};
    return names;
}

const EnumTable& MenuManager::NamesOf(eLockerRoomVFX)
{
    static const EnumTable names{{"NONE", -1}, {"LEVELUP", 0}, {"RANKUP", 1}, {"OVERDRIVE", 2}, {"UNLOCK", 3}};
    return names;
}
