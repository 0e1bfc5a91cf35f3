// The size of a manager's contract.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eMgrContractMatTier, NONE = -1, CONTRACT_L, CONTRACT_XL, CONTRACT_XXL, CONTRACT_3XL, CONTRACT_4XL, MAX)
