// The moments of a component's life, as a set of flags. Components in this folder have such a set, which says when they
// work.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(LoopEvent, Never = 0, Created = 1, Enabled = 2, Started = 4, FixedStep = 8, Frame = 16, LateFrame = 32,
           Disabled = 64, Destroyed = 128)

constexpr LoopEvent operator|(LoopEvent a, LoopEvent b)
{
    return static_cast<LoopEvent>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr bool Contains(LoopEvent moments, LoopEvent moment) { return (moments | moment) == moments; }
