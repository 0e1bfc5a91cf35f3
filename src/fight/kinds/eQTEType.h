// The quick-time event whose result a fighter holds.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eQTEType, NONE, PIN_DOWN, SUBMISSION_TAPOUT)
