// The steps of the guided tutorials.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eTutorial, NONE = -1, GAMEPLAY_1, LOOT_1, STORY_1, GAMEPLAY_2, STORY_2, GAMEPLAY_3, UPGRADE_1, HEAL_1,
           REVIVE_1, TEAM_1, EVENTS_1, VERSUS_1, ALLIANCE_1, ALLIANCE_2, STORY_3, TAG_TEAM, MAX)
