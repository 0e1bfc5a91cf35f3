// Where on the body a box lies.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(HitBoxType, high, low)
