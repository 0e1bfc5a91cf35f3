// The rules of a match.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eMatchType, NONE = -1, STANDARD, NoDQ, RANDOM, EVENT_A, CAGE, LADDER, ELIMINATION, SUBMISSION, EVENT_B,
           EVENT_C, MAX)

/// Whether the first fighter to land a signature wins.
constexpr bool IsForSignatures(eMatchType type) { return type == eMatchType::EVENT_A || type == eMatchType::EVENT_B; }
