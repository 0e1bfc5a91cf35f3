// The height of a box on the body.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(HitBoxType, high, low)
