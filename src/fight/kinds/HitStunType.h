// What the length of a stun counts.
#pragma once

#include "engine/base/Enum.h"

enum class HitStunType : int
{
    FrameAdvantage,
    Frames,
    Seconds
};
const EnumTable& NamesOf(HitStunType);
