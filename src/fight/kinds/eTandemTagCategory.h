// Whether a joint tag move works with any partner, or only with certain characters.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eTandemTagCategory, Generic, CharacterSpecific)
