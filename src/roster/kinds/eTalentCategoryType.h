// The three columns of the talent tree.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eTalentCategoryType, OFFENSE, DEFENCE, SPECIAL)
