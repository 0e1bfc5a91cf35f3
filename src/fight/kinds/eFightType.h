// The size of the teams, and whether the fight is for a title.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eFightType, NONE = -1, FIGHT_1v1, FIGHT_1v1_TITLE, FIGHT_TAG, FIGHT_TAG_TITLE, FIGHT_3v3, FIGHT_1v1_MODIFIED,
           FIGHT_TITLE_MODIFIED, FIGHT_SURPRISE, FIGHT_HANDICAP, FIGHT_3v3_TAG, FIGHT_3v3_TAG_TITLE, FIGHT_1v3_HANDICAP,
           FIGHT_2v3_HANDICAP, FIGHT_2v2_MIX_TAG, FIGHT_1v1_VEXHOLD, MAX)
