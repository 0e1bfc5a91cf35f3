// The partners with whom a joint tag move works.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eTandemTagCategory, Generic, CharacterSpecific)
