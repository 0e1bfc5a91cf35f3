// The versions of a card (plain, with props, with weapons) for which a voice line was recorded.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eVOPlayStages, ALL, NORMAL, MODIFIERS, WEAPONS, MODIFIERS_AND_WEAPONS)
