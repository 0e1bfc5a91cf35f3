// The result of a quick-time event that a fighter has.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eQTEType, NONE, PIN_DOWN, SUBMISSION_TAPOUT)
