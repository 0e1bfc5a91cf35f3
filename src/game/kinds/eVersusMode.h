// How players meet in versus.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eVersusMode, NONE = -1, SINGLE, TAG, RIVALS, THREEVTHREE, VEXHOLD)
