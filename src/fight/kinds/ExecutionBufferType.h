// When a move that was asked for early may begin.
#pragma once

#include "engine/base/Enum.h"

enum class ExecutionBufferType : int
{
    OnlyMoveLinks,
    AnyMove,
    NoBuffer
};
const EnumTable& NamesOf(ExecutionBufferType);
