// The unit of a stun's length.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(HitStunType, FrameAdvantage, Frames, Seconds)
