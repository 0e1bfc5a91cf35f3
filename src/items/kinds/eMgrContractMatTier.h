// The size of a manager's contract.
#pragma once

#include "engine/base/Enum.h"

enum class eMgrContractMatTier : int
{
    NONE = -1,
    CONTRACT_L,
    CONTRACT_XL,
    CONTRACT_XXL,
    CONTRACT_3XL,
    CONTRACT_4XL,
    MAX
};
const EnumTable& NamesOf(eMgrContractMatTier);
