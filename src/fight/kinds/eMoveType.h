// The kind of attack that a card has.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eMoveType, NONE = -1, DASH_FOWARD, DASH_BACKWARD, TAP, SWIPE, CHARGE, BLOCK, SPECIAL_MOVE, IDLE, SWIPE_FAR,
           DASH_FORWARD_FAR, UNBLOCKABLE, SIGNATURE, SUPER, TAUNT, TAG_TRANSITION, AUTO_MOVE, MAX)
