// The devices that the game's services tell apart. A desktop counts as an Android device.
#pragma once

#include "engine/base/Enum.h"

enum class Plateform : int
{
    None,
    Android,
    IOS,
    WebGL,
    Amazon,
    TVOS_IOS,
    TIZEN
};
const EnumTable& NamesOf(Plateform);
