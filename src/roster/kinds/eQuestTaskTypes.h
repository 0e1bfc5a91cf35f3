// What tasks ask the player to do.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eQuestTaskTypes, NONE = -1, FIGHT_WIN_AGAINST_OPP, FIGHT_WIN_FIGHT_TYPE, CHAR_LVL_UP, CHAR_RANK_UP,
           OPEN_LOOTCASE, USE_ITEM, OVERDRIVE_CHAR, GIFT_ITEM, EPISODE_COMPLETION, PERFORM_SPECIALS, INFLICT_DAMAGE,
           COMPLETE_SP_STORY_EPISODE, REACH_LB_RANK, PERFORM_ACTION, EVENT_POINTS, WATCH_AD, QUEST_COMPLETER,
           PLAY_ONE_MATCH, VISIT_SECTION, JOIN_ALLIANCE, CONNECT_TO_FACEBOOK, MAX)

/// What a fighter must do successfully in a fight.
NAMED_ENUM(eTaskAction, NONE, STRIKES_SUCCESS, TAUNT_SUCCESS, PARRY_SUCCESS, DODGE_SUCCESS, BLOCK_SUCCESS, TAG_SUCCESS,
           PIN_BREAK_SUCCESS, MAX)

NAMED_ENUM(eQuestVisitSectionType, NONE, STORE, TEAM_PAGE, MANAGER_TAB, MAIL, ACHIEVEMENTS, SEASON, COLLECTIONS,
           TRIUMPHS, PLAYER_PROFILE, DAILY_LOGIN, DAILY_QUESTS, TALENT_TREE)

/// How a task judges a place in an event: up to a rank, between two ranks, or within a percentage.
NAMED_ENUM(eRankType, None = -1, Rank, RankRange, RankTopPerc, Max)

/// What has raised a character's overdrive: a material, or another copy of the character.
NAMED_ENUM(eOverdriveType, NONE = -1, USE_MATERIAL, USE_DUPLICATE)
