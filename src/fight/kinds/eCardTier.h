// How special a card is. From SP_CHARGE on, it is a special.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eCardTier, NONE, BASIC, SP_CHARGE, SP_SHARED, SP_SIGNATURE, SP_SUPER, TAG_TRANSITION, AUTO_MOVE, MAX)
