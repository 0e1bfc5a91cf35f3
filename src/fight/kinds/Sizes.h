// Sizes of forces and pauses.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(Sizes, None, Small, Medium, High)
