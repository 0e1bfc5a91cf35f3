// Whether a move can be blocked.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eCardBlockableType, UNBLOCKABLE, BLOCKABLE, TAG_TRANSITION)
