// What a training asks for; CHAR_COLOR is the material of the fighter's own class.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eTrainingTypes, BASIC, ADVANCED, CHAR_COLOR, LAST)
