// The kinds of versus matches, in which the player fights against the teams of other players.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eVersusMode, NONE = -1, SINGLE, TAG, RIVALS, THREEVTHREE, VEXHOLD)
