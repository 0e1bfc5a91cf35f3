// The visual effects of a fight.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eVFXName, None, Weak, Medium, Heavy, Block, FX_Trail_Normal = 15, FX_Trail_Heavy = 16,
           FX_Arena_Confetti = 286, FX_Ground_Impact_Normal = 300, FX_Ground_Impact_Heavy = 301,
           FX_Ground_Impact_Light = 302, FX_Ability_Health = 400, FX_Ability_Energy, FX_Ability_Strength,
           FX_Ability_Guard, FX_Ability_Stun,
           FX_Ability_Blow, // shown by an ability in place of a strike's usual effect
           MAX = 524)
