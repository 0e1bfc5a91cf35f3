// The places of an arena where effects play.
#pragma once

#include "engine/base/NamedEnum.h"

// Gives the places for effects consecutive numbers, from Turnbuckles at 0 to MAX at 43, so a place
// inserted midway shifts those after it. In the Ceiling and Jumbotron groups, 2 comes before 1.
NAMED_ENUM(eVFXArenaDocks, Turnbuckles, Ramp1, Ramp2, Ramp3, Ramp4, Stage_L1, Stage_L2, Stage_L3, Stage_L4, Stage_R1,
           Stage_R2, Stage_R3, Stage_R4, Ceiling_L2, Ceiling_L1, Ceiling_C, Ceiling_R2, Ceiling_R1, Stadium_L,
           Stadium_R, LightRig_L1, LightRig_L2, LightRig_L3, LightRig_L4, LightRig_C, LightRig_R1, LightRig_R2,
           LightRig_R3, LightRig_R4, Jumbotron_L2, Jumbotron_L1, Jumbotron_C, Jumbotron_R2, Jumbotron_R1, Smoke,
           Ring_Up, RingSide_L, RingSide_R, RingCenter, Falling_Debris_1, Falling_Debris_2, Falling_Debris_3,
           Falling_Debris_4, MAX)
