// Kinds that an episode's records name: how its map looks, what it costs, and who talks before its fights.
#pragma once

#include "engine/base/NamedEnum.h"

/// Whose story is told.
NAMED_ENUM(eStoryLineTypes, NONE = -1, STORY_1, STORY_2, STORY_3, STORY_4, STORY_5, EVENT_1, EVENT_2, EVENT_3, EVENT_4,
           EVENT_5, EVENT_6, MAX)

/// When an event takes its entry cost.
NAMED_ENUM(eCostDebitFrequencey, ONCE_PER_EVENT, ONCE_PER_DIFFICULTY, EVERY_ENTRY_DIFFICULTY, MAX)

/// On which side of a node its card appears.
NAMED_ENUM(eRoadToGloryCardPivot, NONE, LEFT_OR_UP, RIGHT_OR_DOWN)

NAMED_ENUM(eFinalNodeVisualStyle, NONE, STYLE_1, STYLE_2, STYLE_3)

/// Of which gender somebody is needed for a difficulty.
NAMED_ENUM(eMatchGenderWarningType, NONE = -1, MALE, FEMALE, MIX, MAX)

/// Where a node stands on a map that branches.
enum class eBranchNodeType : int
{
    NONE,
    START_NODE,
    END_NODE
};

/// Who talks before a fight: characters by their own numbers, or whoever has that part.
enum class eSpeakerType : int
{
    RIVAL,
    OPPONENT,
    YOU = 215,
    QUESTION_MARK = 222
};

/// What he says. From 0 on: MESSAGE_1 to 10, GENERIC_1 to 5, those about abilities, and MESSAGE_11 to 200.
enum class eMessageType : int
{
    NONE = -1,
    MESSAGE_1 = 0,
    GENERIC_1 = 10,
    ABILITY_1 = 15,
    MESSAGE_11 = 52,
    MAX = 242
};
