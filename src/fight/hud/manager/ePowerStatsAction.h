// The actions for which a team's manager gets points.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(ePowerStatsAction, NONE = -1, CHARGE_SUCCESS, BLOCK_SUCCESS, REVERSE_SUCCESS, PARRY_SUCCESS, DODGE_SUCCESS,
           TAUNT_SUCCESS, SPECIAL_SUCCESS, SIGNATURE_SUCCESS, SUPER_SIGNATURE_SUCCESS,
           X_NO_COMBO_SUCCESS, // a certain number of strikes in a row
           MAX)
