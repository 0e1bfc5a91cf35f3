// When a move that was requested early may begin.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(ExecutionBufferType, OnlyMoveLinks, AnyMove, NoBuffer)
