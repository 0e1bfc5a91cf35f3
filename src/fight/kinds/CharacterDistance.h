// How far the fighters are from each other.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(CharacterDistance, Any, VeryClose, Close, Mid, Far, VeryFar, Other)
