// What waits for the player at a node of an episode's map.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eNodeType, REWARD_ONLY, FIGHT_REWARD, INTERFERENCE,
           CHOICE_NODE,        // the player chooses one of two fights
           ALLIANCE_COOP_NODE, // all members of an alliance wear the opponent down
           ONE_AT_A_TIME, GATE_NODE, REWARD_BOX, EMPTY_NODE, PLACEMENT_NODE, VEXHOLD_FIGHT, INSTANT_REWARD_BOX)
