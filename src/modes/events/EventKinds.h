// The kinds of events and quests; the kinds of versus events are in eVersusMode. The data of leagues uses these names.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(ePvEEventMode, NONE = -1, CLASS, SUPERSTAR, SHOW, SEASONAL, SPECIAL, LEGENDS, CHAMPIONS, COOP,
           SINGLE_DIFFICULTY, EVENT_SET, MAX)

NAMED_ENUM(eQuestType, NONE, SEASON_PASS_QUEST, SINGLE_OBJ_QUEST, CHALLENGES_SINGLE_OBJ_QUEST, ALLIANCE_QUEST,
           DAILY_QUEST, BEGINNER_QUEST, MAX)
