// With whom a tag move of two partners works.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eTandemTagCategory, Generic, CharacterSpecific)
