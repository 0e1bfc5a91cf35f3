// The quick-time event whose result a fighter holds.
#pragma once

#include "engine/base/Enum.h"

enum class eQTEType : int
{
    NONE,
    PIN_DOWN,
    SUBMISSION_TAPOUT
};
const EnumTable& NamesOf(eQTEType);
