// The props for a move in the ring: chairs, tables, ladders.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eModifierTypes, NONE, Table_Slam, Ladder_Splash, Mat_RingBreak,
           Ladder_Prize, // hangs above the ring, for the fighter who gets there first
           // The cages around the ring. Cage_Top has a roof; Cage_StarPanels is used if there are women in both teams,
           // and Cage_Star otherwise.
           Cage_Top = 42, Cage_Star = 93, Cage_StarPanels = 134, MAX = 296)
