// How a fighter wins by a quick-time event: by a pin, or by a hold in which the opponent gives up.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eQTEType, NONE, PIN_DOWN, SUBMISSION_TAPOUT)
