// The versions of a card that a spoken line belongs to.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eVOPlayStages, ALL, NORMAL, MODIFIERS, WEAPONS, MODIFIERS_AND_WEAPONS)
