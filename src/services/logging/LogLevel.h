// The importance of log records.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(LogLevel, Trace = 0, Debug = 1, Info = 2, Warn = 3, Error = 4,
           None = 99 // only for minimums: lets nothing pass
)
