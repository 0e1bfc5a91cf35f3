#include "ui/shared/MenuManager.h"

#include "engine/base/EnumTable.h"

const EnumTable& MenuManager::NamesOf(CameraState)
{
    static const EnumTable names{{"NONE", 0}, {"INTRO", 1}, {"HOME", 2}, {"SQUAD", 3}, {"FIGHT", 5}};
    return names;
}
