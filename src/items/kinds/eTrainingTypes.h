// What a training asks for; CHAR_COLOR is the material of the fighter's own class.
#pragma once

#include "engine/base/Enum.h"

enum class eTrainingTypes : int
{
    BASIC,
    ADVANCED,
    CHAR_COLOR,
    LAST
};
const EnumTable& NamesOf(eTrainingTypes);
