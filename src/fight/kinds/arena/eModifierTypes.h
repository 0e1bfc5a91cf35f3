// The props for a move in the ring: chairs, tables, ladders.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eModifierTypes, NONE, Table_Slam, Ladder_Splash, Mat_RingBreak,
           Ladder_Prize, // hangs above the ring, for the fighter who gets there first
           // The cages of matches: with a roof, for stars, and for stars including women.
           Cage_Top = 42, Cage_Star = 93, Cage_StarPanels = 134, MAX = 296)
