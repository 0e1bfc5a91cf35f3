// Whether men, women or both take part in a fight.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eFightGender, MALE, FEMALE, MIX)
