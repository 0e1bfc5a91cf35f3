// Which fighters may use a move.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eMoveGender, MALE_ONLY, FEMALE_ONLY, COMMON, MAX)
