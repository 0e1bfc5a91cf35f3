// The materials that a training needs; CHAR_COLOR is the one of the fighter's own class.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eTrainingTypes, BASIC, ADVANCED, CHAR_COLOR, LAST)
