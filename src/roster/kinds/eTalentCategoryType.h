// The three columns of the talent tree.
#pragma once

#include "engine/base/Enum.h"

enum class eTalentCategoryType : int
{
    OFFENSE,
    DEFENCE,
    SPECIAL
};
const EnumTable& NamesOf(eTalentCategoryType);
