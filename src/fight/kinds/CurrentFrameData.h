// The phase of a move.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(CurrentFrameData, Any, StartupFrames, ActiveFrames, RecoveryFrames)
