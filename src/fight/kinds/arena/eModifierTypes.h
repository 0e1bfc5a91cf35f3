// The props that stand in the ring for a move: chairs, tables, ladders.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eModifierTypes, NONE, Table_Slam, Ladder_Splash, Mat_RingBreak,
           Ladder_Prize, // hangs above the ring, for whoever gets there first
           // The cages of matches, for those with a roof, of stars, and of stars among whom are women.
           Cage_Top = 42, Cage_Star = 93, Cage_StarPanels = 134, MAX = 296)
