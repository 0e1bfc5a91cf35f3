// Kits that heal or revive a fighter, or the whole team, by size.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eHealKitType, NONE = -1, HEAL_KIT, HEAL_KIT_XL, HEAL_KIT_XXL, HEAL_KIT_3XL, REVIVE_KIT, REVIVE_KIT_XL,
           REVIVE_KIT_XXL, REVIVE_KIT_3XL, TEAM_HEAL_KIT, TEAM_HEAL_KIT_XL, TEAM_HEAL_KIT_XXL, TEAM_HEAL_KIT_3XL,
           TEAM_REVIVE_KIT, TEAM_REVIVE_KIT_XL, TEAM_REVIVE_KIT_XXL, TEAM_REVIVE_KIT_3XL, MAX_COUNT)
