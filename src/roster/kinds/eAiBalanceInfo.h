// The styles in which the computer plays a wrestler.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eAiBalanceInfo, NONE, B1_Normal, B2_Aggro, B3_Defensive, B4_Wild, B5_TEST, B6_FTUE_1, B7_FTUE_2, B8_Perfect,
           BC_Brawler, BC_Wildcard, BC_Technician, BC_Powerhouse, BC_HighFlyer, BC_Showman, MAX)
