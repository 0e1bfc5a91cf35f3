// How long the pauses between a move's hits are.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(Sizes, None, Small, Medium, High)
