// The phase of a move.
#pragma once

#include "engine/base/Enum.h"

enum class CurrentFrameData : int
{
    Any,
    StartupFrames,
    ActiveFrames,
    RecoveryFrames
};
const EnumTable& NamesOf(CurrentFrameData);
