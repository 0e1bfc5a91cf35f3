// Enumerations in an episode's records: how its map looks, what it costs, and who speaks before its fights.
#pragma once

#include "engine/base/NamedEnum.h"

/// Which of the written stories is told before an episode's fights.
NAMED_ENUM(eStoryLineTypes, NONE = -1, STORY_1, STORY_2, STORY_3, STORY_4, STORY_5, EVENT_1, EVENT_2, EVENT_3, EVENT_4,
           EVENT_5, EVENT_6, MAX)

/// When an event takes its entry cost.
NAMED_ENUM(eCostDebitFrequencey, ONCE_PER_EVENT, ONCE_PER_DIFFICULTY, EVERY_ENTRY_DIFFICULTY, MAX)

/// On which side of a node its card appears.
NAMED_ENUM(eRoadToGloryCardPivot, NONE, LEFT_OR_UP, RIGHT_OR_DOWN)

NAMED_ENUM(eFinalNodeVisualStyle, NONE, STYLE_1, STYLE_2, STYLE_3)

/// The gender of the characters that a difficulty needs.
NAMED_ENUM(eMatchGenderWarningType, NONE = -1, MALE, FEMALE, MIX, MAX)

/// A node's position on a map that branches.
enum class eBranchNodeType : int
{
    NONE,
    START_NODE,
    END_NODE
};

/// The speaker before a fight: a character by number, or the character in that role.
enum class eSpeakerType : int
{
    RIVAL,
    OPPONENT,
    YOU = 215,
    QUESTION_MARK = 222
};

/// The speaker's line. The values stand for MESSAGE_1 to 10, then GENERIC_1 to 5, then 37 lines about abilities, then
/// MESSAGE_11 to 200.
enum class eMessageType : int
{
    NONE = -1,
    MESSAGE_1 = 0,
    GENERIC_1 = 10,
    ABILITY_1 = 15,
    MESSAGE_11 = 52,
    MAX = 242
};
