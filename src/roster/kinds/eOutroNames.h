// How a winner celebrates: the generic outros first, then those of single characters.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eOutroNames, GENERIC_1, GENERIC_2, GENERIC_3, GENERIC_4, GENERIC_5)
