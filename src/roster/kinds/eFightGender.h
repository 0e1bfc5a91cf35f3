// Who takes part in a fight.
#pragma once

#include "engine/base/Enum.h"

enum class eFightGender : int
{
    MALE,
    FEMALE,
    MIX
};
const EnumTable& NamesOf(eFightGender);
