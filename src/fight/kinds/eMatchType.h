// The rules of a match.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eMatchType, NONE = -1, STANDARD, NoDQ, RANDOM, EVENT_A, CAGE, LADDER, ELIMINATION, SUBMISSION, EVENT_B,
           EVENT_C, MAX)
