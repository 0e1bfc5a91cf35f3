// What the length of a stun counts.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(HitStunType, FrameAdvantage, Frames, Seconds)
