// Which fighters may use a move.
#pragma once

#include "engine/base/Enum.h"

enum class eMoveGender : int
{
    MALE_ONLY,
    FEMALE_ONLY,
    COMMON,
    MAX
};
const EnumTable& NamesOf(eMoveGender);
