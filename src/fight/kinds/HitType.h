// How a hit comes in.
#pragma once

#include "engine/base/Enum.h"

enum class HitType : int
{
    Mid,
    Low,
    Overhead,
    Launcher,
    HighKnockdown,
    MidKnockdown,
    KnockBack,
    Sweep
};
const EnumTable& NamesOf(HitType);
